#include "KOVTableLeaders.h"
#include "CORBAAny.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVTableAttributes.h"
#include <algorithm>

namespace {

constexpr const char* DeltaValueModes = "DeltaValueModes";

/// A side of the table, in the direction in which its anchor points are numbered.
struct Side {
    KOVDrwTableIndex kind; ///< what ends on it
    bool isBackward;       ///< from the last to the first
};
/// Bottom, right, top, left: a transposed table has the bottom on its right and the top on its left.
constexpr Side Sides[] = {
    {KOVIndexOfColumn, false}, {KOVIndexOfRow, true}, {KOVIndexOfColumn, true}, {KOVIndexOfRow, false}};

int CountPoints(const KOVTableGrid& grid, int side) { return 2 * grid.GetCount(Sides[side].kind) - 1; }

/// The number of the line behind which a line between two others is found again; 0 when both are gone.
int FindBoundary(int one, int next)
{
    if (!one) return next ? next - 1 : 0;
    return next == one - 1 ? next : one;
}

} // namespace

int KOVRenumberTableAnchor(int anchor, const KOVTableGrid& before, const KOVTableGrid& after,
                           const KOVNewLine& getNewLine)
{
    if (anchor <= KOVNbTableCorners) return anchor;
    if (anchor > KOVGetNbTableAnchors(before)) return 0;
    int side = 0, point = anchor - KOVNbTableCorners;
    for (; point > CountPoints(before, side); ++side) point -= CountPoints(before, side);

    // Points in the direction of the displayed lines: 2n - 1 is the middle of line n, 2n the line behind it.
    const KOVDrwTableIndex kind = Sides[side].kind;
    if (Sides[side].isBackward) point = 2 * before.GetCount(kind) - point;
    const int line = (point + 1) / 2;
    const bool isBoundary = point % 2 == 0;
    const int newLine =
        isBoundary ? FindBoundary(getNewLine(kind, line), getNewLine(kind, line + 1)) : getNewLine(kind, line);
    int newPoint = isBoundary ? 2 * newLine : 2 * newLine - 1;

    if (before.IsTransposed() != after.IsTransposed()) side ^= 1;
    if (newPoint < 1 || newPoint > CountPoints(after, side)) return 0;
    if (Sides[side].isBackward) newPoint = 2 * after.GetCount(Sides[side].kind) - newPoint;
    for (int i = 0; i < side; ++i) newPoint += CountPoints(after, i);
    return KOVNbTableCorners + newPoint;
}

namespace {

/// Whether there is one value for each of `count` anchor points, and it is the same for all.
template <class List> bool IsUniform(const List& values, int count)
{
    const auto first = values.begin();
    return int(values.end() - first) == count &&
           std::all_of(first, values.end(), [&](const auto& value) { return value == *first; });
}

/// Moves what is stored for each anchor point to its new number. A new point has what all others have, or else `none`.
template <class List, class Value, class Renumber>
List MoveToNewAnchors(const List& values, int nbBefore, int nbAfter, const Value& none, const Renumber& renumber)
{
    const auto first = values.begin();
    if (IsUniform(values, nbBefore)) return List(nbAfter, *first);
    List moved(nbAfter, none);
    for (int i = 0; i < int(values.end() - first); ++i)
        if (const int anchor = renumber(i + 1)) moved.begin()[anchor - 1] = first[i];
    return moved;
}

} // namespace

void KOVRenumberTableLeaders(KOVBaseUnknown* table, const KOVTableGrid& before, const KOVTableGrid& after,
                             const KOVNewLine& getNewLine)
{
    if (before.GetNbCells() < 1 || after.GetNbCells() < 1) return; // it has no sides
    const int nbBefore = KOVGetNbTableAnchors(before), nbAfter = KOVGetNbTableAnchors(after);
    auto renumber = [&](int anchor) { return KOVRenumberTableAnchor(anchor, before, after, getNewLine); };

    const KOVISpecAttrAccess_var attributes(table);
    const KOVISpecAttrKey* key = KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta;
    const KOVRawColldouble& deltas = attributes->GetDoubleList(key);
    if (nbAfter >= nbBefore && IsUniform(deltas, nbBefore)) {
        // More of the same: a long list is only added to.
        const double delta = deltas[1];
        for (int i = nbBefore; i < nbAfter; ++i) attributes->SetDouble(key, delta);
    } else if (deltas.Size() > KOVNbTableCorners) {
        attributes->SetDoubleList(key, MoveToNewAnchors(deltas, nbBefore, nbAfter, 0., renumber));
    }

    const KOVIProperty_var properties(table);
    CORBAAny value;
    const SEQUENCE_CORBAAny* modes =
        Succeeded(properties->GetValue(DeltaValueModes, value)) ? value.Get<SEQUENCE_CORBAAny>() : nullptr;
    const KOVIAnnLeadersAnchor_var anchors(table);
    if (modes && int(modes->size()) > KOVNbTableCorners) {
        // A long table that has nothing but the modes of its version needn't keep them.
        std::int16_t mode = 0;
        if (anchors && IsUniform(*modes, nbBefore) && modes->front().Extract(mode) &&
            mode == KOVGetDeltaModeOfVersion(*anchors))
            properties->RemoveProperty(DeltaValueModes);
        else
            properties->SetValue(DeltaValueModes,
                                 MoveToNewAnchors(*modes, nbBefore, nbAfter,
                                                  CORBAAny(std::int16_t(KOVAnnLeaderAnchor::DeltaWithoutViewScale)),
                                                  renumber));
    }

    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(KOVIDrwEltWithLeader_var(table)))
        if (const int anchor = leader ? leader->GetStoredAnchorPoint() : 0; anchor > KOVNbTableCorners)
            leader->SetAnchorPoint(renumber(anchor));
}

// --- leaders that change tables

namespace {

KOVTableGrid ReadDisplayedGrid(KOVBaseUnknown* table)
{
    return KOVReadTableGrid(KOVISpecAttrAccess_var(table)).AsDisplayed();
}

void SetStart(const KOVIAnnLeadersAnchor_var& table, int anchor, const KOVAnnLeaderAnchor_var& start)
{
    KOVAnnLeaderAnchor_var present;
    if (!table || Failed(table->GetLeaderAnchor(anchor, present))) return;
    if (present->GetDelta() != start->GetDelta() || present->GetDeltaValueMode() != start->GetDeltaValueMode())
        table->SetLeaderAnchor(anchor, start);
}

} // namespace

KOVTravellingLeaders::KOVTravellingLeaders(KOVBaseUnknown* table) : table_(table), before_(ReadDisplayedGrid(table))
{
    const KOVIAnnLeadersAnchor_var anchors(table);
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(KOVIDrwEltWithLeader_var(table))) {
        KOVAnnLeaderAnchor_var start;
        const int anchor = leader ? leader->GetStoredAnchorPoint() : 0;
        if (anchor > KOVNbTableCorners && anchors) anchors->GetLeaderAnchor(anchor, start);
        if (leader) leaders_.push_back({leader, anchor, start});
    }
}

void KOVTravellingLeaders::Share(const KOVIDrwTable_var& other, const KOVNewLine& stays, const KOVNewLine& goes) const
{
    const KOVTableGrid grid = ReadDisplayedGrid(table_), otherGrid = ReadDisplayedGrid(other.GetObject());
    bool hasSides = false;
    KOVIDrwEltWithLeader_var(other)->GetExtendedLeaderAnchorPointsAvailability(hasSides);
    for (const auto& [leader, anchor, start] : leaders_) {
        const int newAnchor = KOVRenumberTableAnchor(anchor, before_, otherGrid, goes);
        if (KOVRenumberTableAnchor(anchor, before_, grid, stays) || !newAnchor) continue;
        KOVTakeLeader(other.GetObject(), KOVKeySetDraftCatalog::DrwAnnotationComponentLeaderList, leader);
        leader->SetAnchorPoint(hasSides ? newAnchor : 0);
        if (hasSides && start) SetStart(other, newAnchor, start);
    }
    KOVRenumberTableLeaders(table_, before_, grid, stays);
}
