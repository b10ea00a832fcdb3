// The line of a leader: its points, gaps and symbols. Where it starts and what it follows is in
// KOVEDrwLeaderAnchor.cpp.
#include "KOVEDrwLeader.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwLeader.h"
#include "KOVLeaderChange.h"
#include "KOVLeaderGaps.h"
#include "KOVLeaderSide.h"
#include "KOVPointLists.h"
#include "KOVSymbolType.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// The low 24 bits. A stored 0x02000001 is type 1 with 0x02000000 above it.
constexpr int TypeBits = 0xFFFFFF; ///< of the lead angle's type; above them lies the leader's version

} // namespace

// --- attributes

int KOVEDrwLeader::GetInteger(const KOVISpecAttrKey* key) { return KOVGetAttribute<int>(this, key); }

void KOVEDrwLeader::SetInteger(const KOVISpecAttrKey* key, int value) { KOVWriteAttribute(this, key, value); }

// The listeners told are those of the element that the leader is attached to, not the leader's
// own.
void KOVEDrwLeader::TellListeners()
{
    KOVAnnModelToolbox::ManageAnnModifListeners(GetAttachElement().GetObject(), "OnAnnModifLeader");
}

// --- points

int KOVEDrwLeader::GetNbPoints()
{
    const KOVISpecAttrAccess_var attributes(this);
    return KOVCheckHandle(attributes) ? KOVGetLeaderPoints(attributes).GetCount() : 0;
}

KOVListValKOVMathPoint2D KOVEDrwLeader::GetPoints()
{
    const KOVISpecAttrAccess_var attributes(this);
    return KOVCheckHandle(attributes) ? KOVGetLeaderPoints(attributes).GetAll() : KOVListValKOVMathPoint2D();
}

KOVMathPoint2D KOVEDrwLeader::GetPoint(int number)
{
    // Stored points are numbered from 1; number 0 is the end at the element, which is computed on
    // each call and isn't in the lists.
    if (number == 0) return ComputeEnd();
    const KOVISpecAttrAccess_var attributes(this);
    return KOVCheckHandle(attributes) ? KOVGetLeaderPoints(attributes).Get(number) : KOVMathPoint2D();
}

void KOVEDrwLeader::SetPoint(int number, double x, double y)
{
    // Tested before the change is begun, so a move that the build would undo anyway neither asks
    // for leave nor tells anyone.
    if (number == 0 && GetNbPoints() == 1)
        if (const auto orientation = GetAssociativeOrientation())
            if (orientation->GetProjectingMode() == KOVAssProjectingAligned) return; // the build places it

    const KOVLeaderChange change(this);
    // A refused change returns before anything is written. `Tell` is called only at the bottom, so
    // no path that gave up announces a change.
    if (Failed(change.GetResult())) return;
    const KOVISpecAttrAccess_var attributes(this);
    if (number == 0) {
        if (!SlideEnd({x, y})) return;
    } else {
        if (!KOVCheckHandle(attributes) || !KOVGetLeaderPoints(attributes).Set(number, {x, y})) return;
        // Sides are measured again only from the second point on; moving point 1 or the end leaves
        // them as they are.
        if (number >= 2) {
            KOVMeasureSide(this);
            KOVMeasureSides(this);
        }
    }
    change.Tell();
    TellListeners();
}

void KOVEDrwLeader::AddPoint(int after, double x, double y)
{
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return;
    const auto lists = KOVGetLeaderPoints(attributes);
    // Counted before the insertion, because the anchors below are still in the old numbering. With
    // three points and a new one after point 1, anchors 2 and 3 become 3 and 4, anchor 1 stays,
    // and an anchor of 5 lay beyond the line and stays too.
    const int count = lists.GetCount();
    if (!lists.Insert(after, {x, y})) return;
    for (const KOVIDrwLeader_var& hanging : KOVGetLeaders(this)) {
        // One that hangs on a point that was taken away gets it back when the line is drawn again.
        const int anchor = hanging ? hanging->GetStoredAnchorPoint() : 0;
        if (anchor > after && anchor <= count) hanging->SetAnchorPoint(anchor + 1);
    }
    KOVRemoveGap(attributes, 0);
    KOVMeasureSide(this);
    change.Tell();
}

// A negative number clears the line without visiting the leaders that hang on it. Otherwise those
// leaders are deleted or renumbered first, while the line still has its old points.
void KOVEDrwLeader::RemovePoint(int number)
{
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return;
    const auto lists = KOVGetLeaderPoints(attributes);
    // Leaves early when there is nothing to take away, so that neither gaps nor listeners are
    // touched.
    if (number < 0 ? lists.GetCount() == 0 : !lists.Has(number)) return;
    if (number < 0) {
        lists.RemoveAll();
    } else {
        for (const KOVIDrwLeader_var& hanging : KOVGetLeaders(this)) {
            if (!hanging) continue;
            const int anchor = hanging->GetStoredAnchorPoint();
            // Removing point 2 deletes what hangs on 2 and turns anchors 3 and 4 into 2 and 3.
            // Removing point 1 deletes what hangs on 1 and also on 2, while anchor 3 becomes 2.
            if (anchor == number || (anchor == 2 && number == 1))
                KOVAnnModelToolbox::DeleteSpec(hanging.GetObject());
            else if (anchor > number)
                hanging->SetAnchorPoint(anchor - 1);
        }
        lists.Remove(number);
    }
    KOVRemoveGap(attributes, 0);
    KOVMeasureSide(this);
    change.Tell();
    TellListeners();
}

// --- symbols and angle

/// Numbers that are no symbol draw nothing; a negative one leaves the choice to the standard.
KOVSymbolType KOVEDrwLeader::GetSymbolType()
{
    const int type = GetInteger(Keys::DrwLeaderSymbolType);
    // Only the upper bound is tested, so that negative numbers pass through unchanged.
    return type <= KOVSymbolDoubleFilledArrow ? KOVSymbolType(type) : KOVSymbolNone;
}

void KOVEDrwLeader::SetSymbolType(KOVSymbolType type) { SetInteger(Keys::DrwLeaderSymbolType, type); }

HRESULT KOVEDrwLeader::GetTailSymbol(int& symbol)
{
    symbol = 0;
    const KOVIDrwLeaderModel_var model(this);
    int stored = 0;
    if (!KOVCheckHandle(model) || !KOVCheckSuccess(model->GetTailSymbol(stored)) || !KOVCheckTrue(stored <= 10))
        return E_UNEXPECTED;
    // A negative stored value reads as 0, while one above 10 has already failed with `symbol` left
    // at 0: -1 gives 0 and `S_OK`, 12 gives 0 and `E_UNEXPECTED`.
    symbol = std::max(stored, 0);
    return S_OK;
}

HRESULT KOVEDrwLeader::SetTailSymbol(int symbol)
{
    if (!KOVCheckTrue(symbol >= 0 && symbol <= 10)) return E_INVALIDARG;
    const KOVIDrwLeaderModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    // The element's leaders are dealt with before this leader's own symbol is written. A leader
    // without an element goes straight to its model.
    if (const KOVISpecObject_var element = GetAttachElement()) {
        if (!KOVCheckHandle(KOVISpecAttrAccess_var(element))) return E_UNEXPECTED;
        KOVGiveTailSymbolToLeaders(element);
    }
    return model->SetTailSymbol(symbol);
}

double KOVEDrwLeader::GetLeadAngle() { return KOVGetAttribute<double>(this, Keys::DrwLeaderLeadAngle); }

void KOVEDrwLeader::SetLeadAngle(double angle) { KOVWriteAttribute(this, Keys::DrwLeaderLeadAngle, angle); }

int KOVEDrwLeader::GetLeadAngleType() { return GetInteger(Keys::DrwLeaderLeadAngletype) & TypeBits; }

void KOVEDrwLeader::SetLeadAngleType(int type)
{
    // The version shares this attribute and has to survive. Setting type 3 on 0x02000001 gives
    // 0x02000003, and bits of `type` above the low 24 are cut off so that they can't reach the
    // version.
    const int version = GetInteger(Keys::DrwLeaderLeadAngletype) & ~TypeBits;
    SetInteger(Keys::DrwLeaderLeadAngletype, version | (type & TypeBits));
}

// --- gaps

HRESULT KOVEDrwLeader::AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second)
{
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return change.GetResult();
    KOVListValKOVMathPoint2D line = GetPoints();
    // The stored points lack the end, so it is appended to let a gap lie on the last stretch up to
    // the element. An empty line stays empty.
    if (!line.IsEmpty() && KOVIDrwEltWithLeader_var(GetAnchoringElement())) line.Append(GetPoint(0));
    const HRESULT result = KOVAddGap(this, line, first, second);
    if (Succeeded(result)) change.Tell();
    return result;
}

HRESULT KOVEDrwLeader::RemoveGap(int number)
{
    const KOVLeaderChange change(this, KOVLeaderChange::Allowed);
    if (Failed(change.GetResult())) return change.GetResult();
    const HRESULT result = KOVRemoveGap(this, number);
    // Told only after success; a failed removal gives its result back and announces nothing.
    if (Succeeded(result)) change.Tell();
    return result;
}

HRESULT KOVEDrwLeader::GetNbGaps(int& count) { return KOVGetNbGaps(this, count); }

HRESULT KOVEDrwLeader::GetGaps(KOVRawColldouble& parameters) { return KOVGetGaps(this, parameters); }

KOV_BOA(KOVIDrwLeader, KOVEDrwLeader, "DrwLeader")
