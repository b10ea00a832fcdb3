/*
 * Builds the picture of a text, keeps it in step with changes, and adapts it where it is shown in
 * a ditto. PrivateBuildRep gets the picture from KOVDftTextToolbox, then adds leaders and shapes;
 * ModifyRep sorts notifications into those answered in place and those left to KOVAnnBoxVisuExt. A
 * non-null selector_ means that the text is being edited, and it outlives any single picture:
 * GiveRep ties it to each new one. frameType_ is stored by the build and read by the leader and
 * look methods, so they count on a build having run.
 */
#include "KOVDrwTextVisuExt.h"
#include "KOVAnnExtent.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTextSubStringSelector.h"
#include "KOVCheck.h"
#include "KOVDftTextToolbox.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTextEditNotifications.h"
#include "KOVDrwTextModify.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVMathConstant.h"
#include "KOVSheetView.h"
#include <optional>

namespace {

// The frame, where there is one, is the second child, as positions start at 1. Null comes back for
// a rep that is no 2D bag, and for a bag whose second child is something else, such as a leader.
KOVDrwAnnFrameRep* GetFrame(KOVRep* rep)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    return bag ? KOVSysDynamicCast<KOVDrwAnnFrameRep>(bag->GetChildren().GetAt(2).GetObject()) : nullptr;
}

} // namespace

// A selector still held here means that KOVDrwTextResetEditMode never came, so the edition is
// reported and ended before the members go.
KOVDrwTextVisuExt::~KOVDrwTextVisuExt()
{
    if (!selector_) return;
    KOVCheckMessage("Text edition end notification was not sent");
    StopEditing();
}

// --- building

KOVRep_var KOVDrwTextVisuExt::PrivateBuildRep(int printMode, bool inDitto, int dittoMode, const KOVPathElement* path)
{
    const KOVIDrwText_var text(this);
    // An empty bag stands for "nothing to show", never null: BuildRepInDitto and
    // BuildPrintRepInDitto dereference the result at once, and other methods recognise an inactive
    // text by its lack of children.
    if (!KOVCheckHandle(text)) return KOVDrwCpxText2DBagRep::CreateRep();
    if (IsInactive()) return KOVDrwCpxText2DBagRep::CreateRep();
    Substitute& colour = substituteColor_;
    KOVAnnModelToolbox::GetApplicativeStatusColor(GetImpl(), colour.mode, colour.red, colour.green, colour.blue);

    KOVDrwFrameType frameType = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep =
        KOVDftTextToolbox::BuildTextRep(text, frameType, false, printMode, inDitto, dittoMode, path);
    // Must be stored before the leaders are managed, since AddLeaderEndPoints and
    // GetPointsForLeader take the frame type from the member and not from the rep.
    frameType_ = frameType;
    if (rep->GetChildren().IsEmpty()) return rep;
    ManageLeader(rep);
    ManageShapes(rep);
    return rep;
}

// The selector lets go of the rep before the base class drops it, but is itself kept, so the
// edition goes on: GiveRep ties it to the next picture. The frame content is released last, and
// only where the manager really gave one.
void KOVDrwTextVisuExt::UnreferenceRep()
{
    if (selector_) selector_->AssociateToRep(nullptr);
    KOVAnnBoxVisuExt::UnreferenceRep();
    const KOVIAnnFrameContentManager_var manager(this);
    KOVIAnnFrameContent_var content;
    if (manager && Succeeded(manager->GetFrameContent(content)) && KOVCheckHandle(content))
        (void)KOVCheckSuccess(content->ReleaseContent());
}

void KOVDrwTextVisuExt::ManageTextBoxDisplay(KOVRep* rep)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    const KOVIDrwText_var text(this);
    if (!bag || !KOVCheckHandle(text)) return;
    // Starts as KOVShowValue, so the characters stay unless the text itself asks for the global
    // box or for nothing.
    KOVDftTextBoxDisplay display = KOVShowValue;
    text->GetTextBoxDisplay(display);
    if (display != KOVShowGlobalBox && display != KOVShowNothing) return;
    for (const KOVRep_var& child : bag->GetChildren())
        if (auto* content = KOVSysDynamicCast<KOVDrwComplexTextRep>(child.GetObject())) content->RemoveCharacters();
}

// Appends one name for each group with a symbol, in the order of the groups. Null groups are
// skipped, repeated symbols are repeated in the list, and names already in it stay.
void KOVDrwTextVisuExt::DoGetInfosSymbol(const KOVListPtrKOVDrwTextGroup& groups, KOVListValKOVUnicodeString& names)
{
    for (const KOVDrwTextGroup* group : groups) {
        if (!group || !group->HasSymbol()) continue;
        KOVUnicodeString name;
        group->GetParam(PropertySymbol, name);
        names.Append(name);
    }
}

// --- editing

/// While the text is edited, each change gives it a new picture, which the user goes on with. What is built for others
/// doesn't show that.
KOVRep_var KOVDrwTextVisuExt::GiveRep()
{
    // The text of a cell that changed by itself stays as wide as its table had it.
    const KOVDrwCpxText2DBagRep* const shown = IsOutOfDate() ? GetTextRep() : nullptr;
    // Declared outside the condition so that the context lasts through the base GiveRep below,
    // where the new picture is built. It is set only if the old picture had a cell width and no
    // table is passing its z-buffer mode down at the moment, which a negative mode tells.
    std::optional<KOVDrwCpxText2DBagRep::CellContext> cell;
    if (shown && shown->GetCellWidth() != 0 && KOVDrwCpxText2DBagRep::GetFatherZBufferMode() < 0)
        cell.emplace(shown->GetCellWidth(), KOVDrwCpxText2DBagRep::GetFatherZBufferMode());
    const KOVRep_var rep = KOVAnnBoxVisuExt::GiveRep();
    // Only a picture other than the one the selector knows needs the edit mode set; for the same
    // one the caret and selection are already there.
    if (selector_ && !(selector_->GetRep() == rep)) EditCurrentRep();
    return rep;
}

// Needs a selector: GiveRep and ModifyRep both make sure of it. The association is made even with
// a null rep, so that the selector never keeps pointing to an earlier picture. Without
// KOVIDrwSubString the selection passed on is 0, 0.
void KOVDrwTextVisuExt::EditCurrentRep()
{
    KOVDrwCpxText2DBagRep* rep = GetTextRep();
    selector_->AssociateToRep(rep);
    if (!rep || rep->GetChildren().IsEmpty()) return; // as that of an inactive text
    const KOVIDrwSubString_var characters(this);
    int start = 0, end = 0;
    if (KOVCheckHandle(characters)) characters->GetSelection(start, end, 0);
    rep->SetEditMode(selectionColour_, caretColour_, start, end);
}

// Can be called when nothing is edited, as each step tests what it needs. A picture without
// children is passed over because EditCurrentRep never gave it an edit mode.
void KOVDrwTextVisuExt::StopEditing()
{
    KOVDrwCpxText2DBagRep* rep = GetTextRep();
    if (rep && !rep->GetChildren().IsEmpty()) rep->ResetEditMode();
    if (selector_) selector_->AssociateToRep(nullptr);
    selector_ = nullptr;
}

// --- changes in place

bool KOVDrwTextVisuExt::ModifyRep(const KOVNotification& notification)
{
    CleanInsideRep();
    KOVDrwCpxText2DBagRep* rep = GetTextRep();
    // The constness is cast away just for the type tests below; the notification is only read.
    auto* changed = const_cast<KOVNotification*>(&notification);
    if (const auto* look = KOVSysDynamicCast<KOVModifyVisProperties>(changed);
        look && (look->GetPropertyType() == KOVVPColor || look->GetPropertyType() == KOVVPAllLineProperties))
        return false; // the characters have colours of their own
    // This branch doesn't return: the picture is marked as out of date and the notification still
    // goes through the tests below.
    if (KOVSysDynamicCast<KOVModifyLayerFilter>(changed)) {
        const KOVIAnnFrameContentManager_var manager(this);
        if (manager && manager->GetFrameContentState() != KOVFrameContentNone) SetRepNotUpToDate(); // a view has layers
    }
    // Stands before the test for a missing picture, so an edition ends even if the text has none.
    // With a picture the answer is true at once and the base class isn't asked.
    if (KOVSysDynamicCast<KOVDrwTextResetEditMode>(changed)) {
        StopEditing();
        return rep || KOVAnnBoxVisuExt::ModifyRep(notification);
    }
    if (const auto* edit = KOVSysDynamicCast<KOVDrwTextSwitchToEditMode>(changed)) {
        if (!KOVCheckHandle(KOVIDrwSubString_var(this))) return false;
        // The colours are kept in members because EditCurrentRep needs them again for every
        // picture built during the edition.
        edit->GetInfosForGunGP(selectionColour_, caretColour_);
        // Made even when there is no picture yet: false is returned then, and GiveRep starts the
        // edit mode on the first one. A second switch keeps the selector and only takes the new
        // colours.
        if (!selector_) selector_ = new KOVAnnTextSubStringSelector;
        if (rep) EditCurrentRep();
        return bool(rep);
    }
    if (!rep) return KOVAnnBoxVisuExt::ModifyRep(notification);
    if (const auto* move = KOVSysDynamicCast<KOVDrwTextModify>(changed)) return FollowMove(*rep, move->Get3x3Matrix());
    // A change of selection counts only during an edition; otherwise it is left to the base class
    // like any unknown notification.
    if (selector_ && KOVSysDynamicCast<KOVDrwSubStringSelectionChange>(changed)) return ShowSelection(*rep);
    return KOVAnnBoxVisuExt::ModifyRep(notification);
}

bool KOVDrwTextVisuExt::ShowSelection(KOVDrwCpxText2DBagRep& rep)
{
    const KOVIDrwSubString_var characters(this);
    if (!KOVCheckHandle(characters)) return false;
    int start = 0, end = 0;
    characters->GetSelection(start, end, 0);
    rep.SetSubStringSelection(start, end);
    return true;
}

/// The leaders stay where their heads are, and end at the text's new place.
bool KOVDrwTextVisuExt::FollowMove(KOVDrwCpxText2DBagRep& rep, const KOV3x3Matrix& placement)
{
    if (rep.GetChildren().IsEmpty()) return true; // as that of an inactive text
    rep.SetTextPosition(placement.translation.x, placement.translation.y);
    // The matrix has to hold the new position before leaders and shapes are managed, as they
    // follow the text's place.
    rep.UpdateMatrix();
    // Two separate calls, so the shapes are managed whether or not there are leaders. If neither
    // exists, no line look has to be renewed.
    const bool hasLeaders = ManageLeader(&rep) > 0, hasShapes = ManageShapes(&rep);
    const KOVIVisProperties_var properties(this);
    if (!properties || (!hasLeaders && !hasShapes)) return true;
    KOVVisPropertiesValues look;
    GetLineGraphicAttribute(properties.Get(), look);
    // Set to null once a child has been accepted as the shape, so the children after it are tested
    // as leaders only.
    KOVIAnnElementWithShapes_var shapes(this);
    for (const KOVRep_var& child : rep.GetChildren())
        if (auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()))
            leader->ApplyVisProperties(look);
        else if (shapes && shapes->SetShapeLineGraphicAttribute(child.Get(), KOVVPLineType, look))
            shapes = nullptr;
    return true;
}

// --- look

void KOVDrwTextVisuExt::SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type,
                                                const KOVVisPropertiesValues& values)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag) return;
    const KOVListValKOVRep_var& children = bag->GetChildren();
    // The first child is left alone. Position 2 belongs to the frame if GetFrame finds one, and
    // the rest then starts at 3; otherwise position 2 is already a shape, leader or other child.
    int next = 2;
    if (KOVDrwAnnFrameRep* frame = GetFrame(rep)) {
        // A copy, because the frame's own colour, line type and width mustn't reach the leaders
        // and shapes, which get the values as passed in.
        KOVVisPropertiesValues own = values;
        int version = 0;
        DoGetAnnVersion(version);
        if (const KOVIVisProperties_var properties{this}; properties && HasFrameGraphics(version))
            for (const KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth})
                properties->GetPropertiesAtt(own, each, KOVGeometryLine, KOVPartLeaders);
        // The sign of frameType_ is dropped for the lookup. A line type that belongs to the frame
        // type is set after the properties, or they would overwrite it, and only when line types
        // are being changed: a change of colour leaves it out.
        const unsigned lineType = KOVDrwAnnFrameRep::GetLineTypeOf(KOVDrwFrameType(std::abs(frameType_)));
        if (lineType != 0 && (type == KOVVPLineType || type == KOVVPAllLineProperties)) own.SetLineType(lineType);
        KOVExtIVisu::SetLineGraphicAttribute(frame, type, own);
        next = 3;
    }
    KOVIAnnElementWithShapes_var shapes(this);
    for (int i = next; i <= children.Size(); ++i)
        if (shapes && shapes->SetShapeLineGraphicAttribute(children[i].Get(), type, values))
            shapes = nullptr;
        else if (auto* leader = KOVSysDynamicCast<KOVDrwLeaderRep>(children[i].GetObject()))
            leader->ApplyVisProperties(values);
        else
            KOVExtIVisu::SetLineGraphicAttribute(children[i].Get(), type, values);
}

// Only the frame takes the mesh look; the property type is ignored and a text without frame is
// left as it is.
void KOVDrwTextVisuExt::SetMeshGraphicAttribute(KOVRep* rep, KOVVisPropertyType, const KOVVisPropertiesValues& values)
{
    if (KOVDrwAnnFrameRep* frame = GetFrame(rep)) frame->ApplyMeshVisProperties(values);
}

// --- in dittos

KOVRep_var KOVDrwTextVisuExt::BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
{
    // Has to live until the return, so that it covers both the build and the adaptation that
    // follows.
    const KOVShownElsewhere elsewhere(this, matrix, ditto);
    const KOVRep_var rep = PrivateBuildRep(0, true, mode);
    ModifyRepInDitto(ditto, *rep, matrix, nullptr, mode);
    return rep;
}

// Differs from BuildRepInDitto only in print mode 1 instead of 0.
KOVRep_var KOVDrwTextVisuExt::BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
{
    const KOVShownElsewhere elsewhere(this, matrix, ditto);
    const KOVRep_var rep = PrivateBuildRep(1, true, mode);
    ModifyRepInDitto(ditto, *rep, matrix, nullptr, mode);
    return rep;
}

void KOVDrwTextVisuExt::PlaceInDitto(const KOVIDrwText_var& text, KOVDrwCpxText2DBagRep& rep,
                                     const KOV3x3Matrix& matrix)
{
    int reference = 0, autoFlip = 0, mirrorMode = 0, version = 0;
    text->GetOrientationReference(reference);
    text->GetGlobalParameter(SettingAutoFlip, autoFlip);
    text->GetGlobalParameter(SettingMirroring, mirrorMode);
    text->GetGlobalParameter(SettingAnnotationVersion, version);
    float angle = float(text->GetOrientation() * KOVDegreeToRadian);
    // mirrorMode and angle go in as the text's own values and come back as results. If the
    // computation fails, the rep keeps the mirror and angle it was built with.
    if (Succeeded(KOVDftTextToolbox::ComputeMirrorAndAngle(text, autoFlip != 0, mirrorMode, angle, reference, version,
                                                           mirrorMode, angle))) {
        rep.SetMirror(mirrorMode);
        rep.SetTextAngle(angle);
    }
    KOVDrwScaleMode scaleMode = KOVScaleApplied;
    // The length of the first column is the scale whatever the rotation: a column of (0, 2) gives
    // 2, and the text is scaled by 0.5 to keep its size. A zero length is left out, as it can't be
    // inverted.
    if (const double scale = std::hypot(matrix.first.x, matrix.first.y);
        scale != 0 && Succeeded(KOVIDrwTextProperties_var(this)->GetScaleMode(scaleMode)) &&
        scaleMode == KOVScaleNotApplied)
        rep.SetOtherScale(float(1 / scale));
    // Comes last, to take up mirror, angle and scale together.
    rep.UpdateMatrix();
}

HRESULT KOVDrwTextVisuExt::ModifyRepInDitto(KOVBaseUnknown* ditto, KOVRep& rep, const KOV3x3Matrix& matrix,
                                            const KOVNotification*, int)
{
    const KOVIDrwText_var text(this);
    const KOVIVisProperties_var properties(this);
    // PlaceInDitto uses KOVIDrwTextProperties without testing it, and relies on this check.
    if (!KOVCheckHandle(text) || !KOVCheckHandle(KOVIDrwTextProperties_var(this)) || !KOVCheckHandle(properties))
        return S_FALSE;
    KOVDrwCpxText2DBagRep* textRep = AsText(&rep);
    if (!textRep || !textRep->GetContentRep()) return S_FALSE;

    const KOVShownElsewhere elsewhere(this, matrix, ditto);
    // For a text in a table, mirror, angle and scale are left alone; leaders and look are still
    // renewed.
    const bool isPlacedByTable(KOVIDrwTable_var(KOVISpecObject_var(this)->GetFather()));
    if (!isPlacedByTable) PlaceInDitto(text, *textRep, matrix);
    ManageLeader(textRep);
    ManageShapes(textRep);

    // One set of values serves three steps in turn, so their order counts: the lines are drawn
    // first, then the fill colour replaces the line colour for the mesh, then the layer is added.
    // Reading the fill earlier would give the lines its colour.
    KOVVisPropertiesValues values;
    GetLineGraphicAttribute(properties.Get(), values);
    SetLineGraphicAttribute(textRep, KOVVPAllLineProperties, values);
    properties->GetPropertiesAtt(values, KOVVPColor, KOVGeometryFill, KOVPartFill);
    properties->GetPropertiesAtt(values, KOVVPFill, KOVGeometryFill, KOVPartFill);
    SetMeshGraphicAttribute(textRep, KOVVPAllLineProperties, values);
    properties->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone);
    SetLayerGraphicAttribute(textRep, values);
    return S_OK;
}

// --- leaders

HRESULT KOVDrwTextVisuExt::DoGetAnnVersion(int& version)
{
    // On E_UNEXPECTED the version isn't touched, so callers set a starting value, as
    // SetLineGraphicAttribute does with 0.
    const KOVIDrwPrivateText_var text(this);
    return KOVCheckHandle(text) ? text->GetVersion(version) : E_UNEXPECTED;
}

HRESULT KOVDrwTextVisuExt::AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap,
                                              const Points& anchorPoints, const KOVRawColldouble& deltas,
                                              const Directions& vectors, Points& line, int& shoulder, int& usedAnchor)
{
    return KOVDrwEltWithLeaderToolbox::AddLeaderEndPointsForTextAndLabel(
        KOVIDrwEltWithLeader_var(this), frameType_, anchor, standard, gap, anchorPoints, deltas, vectors, line,
        shoulder, usedAnchor, frameEndLength_);
}

// Fills the contour only if it is empty. The slanted outline of the frame is preferred; without
// one, the corners of the bounding rectangle are taken in turn from the lower left: 0 to 10 by 0
// to 4 gives (0,0), (10,0), (10,4), (0,4).
void KOVDrwTextVisuExt::GetPointsForFrame(const KOV2DBagRep& bag, Points& contour)
{
    const KOVDrwCpxText2DBagRep* textRep = AsText(bag);
    if (!textRep || !contour.IsEmpty()) return;
    if (const KOVDrwAnnFrameRep_var frame = textRep->GetFrameRep()) contour = frame->GetSlantedOutline();
    if (!contour.IsEmpty()) return;
    const auto [xmin, xmax, ymin, ymax] = textRep->GetBoundingRect(false);
    contour = {{xmin, ymin}, {xmax, ymin}, {xmax, ymax}, {xmin, ymax}};
}

void KOVDrwTextVisuExt::GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool,
                                           Points& anchorPoints)
{
    const KOVDrwCpxText2DBagRep* textRep = AsText(bag);
    if (!textRep || !anchorPoints.IsEmpty()) return;
    textRep->GetShapeForLeader(frameType_, standard, anchorPoints);
    // Kept for AddLeaderEndPoints, which passes it on. It isn't renewed when the anchor points
    // were already filled, since the method has returned by then.
    frameEndLength_ = KOVGetFrameEndLength(*textRep);
}
