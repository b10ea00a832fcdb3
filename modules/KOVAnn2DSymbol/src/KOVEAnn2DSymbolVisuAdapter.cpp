/*
 * Builds the picture of a 2D symbol for screen, paper and dittos, keeps it current, and translates
 * between picked representations and object paths. BuildSymbolRep takes the content from the
 * toolbox and adds extension lines, leaders and shapes; ModifyRep repeats the steps that a
 * notification calls for or leaves it to the base class. Leaders depend on members set earlier:
 * the frame type before the lines are added, the placement and end length when the anchor points
 * are fetched. DecodeGraphic wraps what was picked inside a symbol, and OpenSelection unwraps it
 * for highlighting.
 */
#include "KOVEAnn2DSymbolVisuAdapter.h"
#include "KOVAnn2DSymbolModify.h"
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnSelectionHelper.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"
#include "KOVDrwTextModify.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIPathObject.h"
#include "KOVISpecObject.h"
#include "KOVITechnoLink.h"
#include "KOVIVisProperties.h"
#include "KOVPlacement.h"
#include "KOVRepPath.h"
#include "KOVSheetView.h"
#include "KOVSymbolFrame.h"
#include "KOVSymbolLeaders.h"
#include "KOVSymbolMaster.h"
#include "KOVTracedObject.h"
#include "KOVVisManager.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIAnnVisuServices.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDrwPrintable.h"
#include <optional>

using Adapter = KOVEAnn2DSymbolVisuAdapter;
using Points = KOVListValKOVMathPoint2D;

namespace {

const KOVTrace Trace("DRW_2DSymbol", "Traces for 2D symbols");

KOVMathTransformation2D Invert(const KOVMathTransformation2D& transformation)
{
    KOVMathTransformation2D inverse;
    transformation.GetInverse(inverse);
    return inverse;
}

/// The corners of a box counter-clockwise from the lower left, where a placement takes them.
void AppendCorners(const KOV2DBoundingBox& box, const KOVMathTransformation2D& placement, Points& points)
{
    // A box from (0, 0) to (4, 2) gives (0, 0), (4, 0), (4, 2), (0, 2) before it is placed. A
    // placement that mirrors turns the order clockwise. The corners are appended, so what the list
    // held stays in front.
    for (const KOVMathPoint2D corner : {KOVMathPoint2D(box.xmin, box.ymin), KOVMathPoint2D(box.xmax, box.ymin),
                                        KOVMathPoint2D(box.xmax, box.ymax), KOVMathPoint2D(box.xmin, box.ymax)})
        points.Append(placement * corner);
}

KOVMathTransformation2D GetPlaceInSymbol(const KOVAnnPlacedBagRep& master)
{
    KOVMathTransformation2D placement;
    master.ComputeContextToLocalTransfo(placement);
    return placement;
}

// Children count from 1, so this is the first one, where KOVFindMasterRep starts to look for the
// master.
KOVRep_var GetContentOf(const KOV2DBagRep& bag) { return bag.GetChildren().GetAt(1); }

/// A path that leads on to what was picked inside a symbol.
KOVPathElement OpenSelection(const KOVPathElement& path)
{
    KOVPathElement open;
    // Elements are copied in their order, and a helper is replaced by the selection it holds:
    // symbol, helper(text, part) becomes symbol, text, part. A helper within such a selection is
    // not opened in turn.
    for (int i = 1; i <= path.GetSize(); ++i) {
        const KOVBaseUnknown_var element = path.GetElement(i);
        const auto* const picked = KOVSysDynamicCast<KOVAnnSelectionHelper>(element.GetObject());
        if (!picked) open.AddChildElement(element);
        for (int k = 1; picked && k <= picked->GetPrivateSelection().GetSize(); ++k)
            open.AddChildElement(picked->GetPrivateSelection().GetElement(k));
    }
    return open;
}

} // namespace

// --- building

KOVRep_var Adapter::BuildSymbolRep(int printMode, const KOVAnn2DSymbolToolbox::Ditto* ditto)
{
    // An inactive symbol, like one whose picture can't be built, gets an empty representation
    // instead of null. ModifyRep relies on this and tells such a picture by its missing children.
    if (IsInactive()) return KOVDrwCpxText2DBagRep::CreateRep();
    KOVDrwFrameType frameType = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep =
        KOVAnn2DSymbolToolbox::BuildSymbolRep(GetImpl(), printMode, frameType, false, ditto);
    if (!KOVCheckHandle(rep)) return KOVDrwCpxText2DBagRep::CreateRep();
    if (rep->GetChildren().IsEmpty()) return rep;
    const KOVIAnnVisuPriority_var priority(this);
    if (KOVCheckHandle(priority)) priority->GetZBufferMode(zBufferMode_);
    // Must come before AddLines, because the ends of the leaders are calculated with the frame
    // type.
    SetFrameType(frameType);
    AddLines(*rep);
    return rep;
}

/// Without a frame, leaders that may end all around do so as at a rectangle.
void Adapter::SetFrameType(int frameType)
{
    const KOVIDrwEltWithLeader_var element(this);
    bool isExtended = false;
    if (KOVCheckHandle(element)) element->GetExtendedLeaderAnchorPointsAvailability(isExtended);
    // A symbol without a frame but with extended anchor points is stored as a rectangle; one that
    // has a frame keeps its type. The member therefore says how leaders end, not whether a frame
    // is drawn.
    frameType_ = isExtended && frameType == KOVFrameNone ? int(KOVFrameRectangle) : frameType;
}

/// Extension lines, leaders and shapes, as the symbol lies now.
void Adapter::AddLines(KOVDrwCpxText2DBagRep& rep)
{
    AddExtensionLines(rep);
    // Two separate variables, because joining the calls with || would skip the shapes whenever
    // there are leaders.
    const bool hasLeaders = ManageLeader(&rep) > 0, hasShapes = ManageShapes(&rep);
    // The frame itself is left out here; it gets its look in SetLineGraphicAttribute and when the
    // properties change.
    if (hasLeaders || hasShapes) ApplyLookOfFrame(rep, false);
}

/// Leaders and shapes look like the frame.
void Adapter::ApplyLookOfFrame(KOVDrwCpxText2DBagRep& rep, bool withFrame)
{
    const KOVIVisProperties_var properties = KOVGetFrameLines(this);
    // Without a frame to take the look from, leaders and shapes keep the one they have.
    if (!properties) return;
    KOVVisPropertiesValues look;
    for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        properties->GetPropertiesAtt(look, type, KOVGeometryLine);
    const KOVIAnnElementWithShapes_var shapes(this);
    for (const KOVRep_var& child : rep.GetChildren()) {
        // Kept in a variable for the last branch: when the frame isn't to be changed, it falls
        // past the second branch, and without the test there it would be treated as a shape.
        auto* const frame = KOVSysDynamicCast<KOVDrwAnnFrameRep>(child.GetObject());
        if (auto* const leader = KOVSysDynamicCast<KOVDrwLeaderRep>(child.GetObject()))
            leader->ApplyVisProperties(look);
        else if (frame && withFrame)
            frame->ApplyVisProperties(look);
        else if (shapes && !frame)
            shapes->SetShapeLineGraphicAttribute(child.Get(), KOVVPAllLineProperties, look);
    }
}

// --- extension lines

namespace {

/// Collects the extension lines of a symbol, or else of those in it, in the frame of its representation.
class ExtensionLines {
public:
    /// False for a symbol that has none to draw. The transformation leads from what the symbol lies in.
    bool Add(const KOVIAnn2DSymbol_var& symbol, const KOVMathTransformation2D& toRep)
    {
        bool adds = false;
        symbol->GetAddExtLine(adds);
        if (!adds) return false;
        double gap = 0, overrun = 0;
        symbol->GetGapAndOverrun(gap, overrun);
        bool hasLine = false;
        KOVMathPoint2D end, start;
        // The line ends at origin_ if a surrounding or earlier symbol has set it, and otherwise at
        // this symbol's own position, which toRep takes into the frame of the representation.
        KOVDftAnnotationToolBox::GetAdditionnalLineForAnnotInLabel(
            symbol, origin_.value_or(toRep * GetPosition(symbol)), toRep, hasLine, end, start, gap, overrun);
        if (hasLine) {
            // The points go in pairs, the end before the start, so four points make two lines.
            points_.Append(end);
            points_.Append(start);
        }
        // Also true when no line is needed at present: the symbol answers for itself, and those
        // inside it aren't searched.
        return true;
    }
    /// The transformation leads from the symbol's content.
    void AddThoseIn(const KOVIAnn2DSymbol_var& symbol, const KOVMathTransformation2D& toRep)
    {
        const KOVIAnnAnnotationSet_var set = symbol;
        KOVListValKOVBaseUnknown_var annotations;
        if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(annotations))) return;
        for (const KOVIAnn2DSymbol_var inner : annotations) {
            // Add comes last in the test, so it isn't called for other annotations or inactive
            // symbols. Where it returns true, the search doesn't go deeper into that symbol.
            if (!inner || Adapter::IsInactive(inner.GetObject()) || Add(inner, toRep)) continue;
            origin_ = toRep * GetPosition(inner); // also for those that come behind it
            const KOVIDibPosition2D_var place = inner;
            // The product is applied from the right: a point of the inner content is first placed
            // in the content around it and from there taken on to the representation.
            if (KOVCheckHandle(place)) AddThoseIn(inner, toRep * place->GetTransformation());
        }
    }
    const Points& GetPoints() const { return points_; }

private:
    static KOVMathPoint2D GetPosition(const KOVIAnn2DSymbol_var& symbol)
    {
        double x = 0, y = 0;
        symbol->GetPosition(x, y);
        return {x, y};
    }

    std::optional<KOVMathPoint2D> origin_; ///< where all lines end that follow
    Points points_;
};

} // namespace

/// A symbol inside another leaves them to that one.
void Adapter::AddExtensionLines(KOVDrwCpxText2DBagRep& rep)
{
    const KOVIAnn2DSymbol_var symbol(this);
    if (!KOVCheckHandle(symbol)) return;
    KOVIAnn2DPresentationContext_var context;
    symbol->Get2DPresentationContext(context);
    if (KOVIAnn2DSymbol_var(context)) return;
    // The old lines go first, so that a repeated call after a move doesn't pile them up, and none
    // remain when there are none to draw any more.
    rep.RemoveExtLine();
    ExtensionLines lines;
    // The symbol's position is given in what it lies in, so the inverse of the representation's
    // matrix leads back: with a matrix that shifts by (10, 5), the position (10, 5) becomes (0,
    // 0). The annotations inside already lie in that frame and start with the identity.
    if (!lines.Add(symbol, Invert(KOVToTransformation(rep.GetMatrix())))) lines.AddThoseIn(symbol, {});
    if (!lines.GetPoints().IsEmpty()) rep.AddExtensionLines(lines.GetPoints());
}

// --- changes

bool Adapter::ModifyRep(const KOVNotification& notification)
{
    const KOVTracedScope scope(Trace, "KOVEAnn2DSymbolVisuAdapter::ModifyRep", this);
    if (Trace.IsActive()) Trace.Print("%sNotification is a %s\n", KOVDibIndentation(), notification.IsA());
    CleanInsideRep();
    KOVDrwCpxText2DBagRep* const rep = GetTextRep();
    // Serves only the dynamic casts below; nothing is changed through it.
    auto* const told = const_cast<KOVNotification*>(&notification);
    if (KOVSysDynamicCast<KOVModifyLayerFilter>(told)) {
        const KOVIAnn2DSymbol_var symbol(this);
        KOVListValKOVBaseUnknown_var elements;
        if (KOVCheckHandle(symbol)) symbol->ListSubElements(elements);
        // Each sub-element gets a notification made out for itself, before the base class deals
        // with the one for the symbol.
        for (const KOVI2DGeoVisu_var element : elements)
            if (element) element->ModifyRep(KOVModifyLayerFilter(element.GetObject()));
        return KOVExtIVisu::ModifyRep(notification);
    }
    // Handled before the test for a missing or outdated picture, hence the null test of its own.
    if (KOVSysDynamicCast<KOVModifyVisProperties>(told)) {
        if (rep) ApplyLookOfFrame(*rep, true);
        return KOVExtIVisu::ModifyRep(notification);
    }
    // The branches below change the existing picture in place, which makes sense only if there is
    // one and it isn't out of date.
    if (!rep || IsOutOfDate()) return KOVExtIVisu::ModifyRep(notification);

    if (KOVSysDynamicCast<KOVAnn2DSymbolSubElementModify>(told) ||
        KOVSysDynamicCast<KOVAnn2DSymbolEditStateModify>(told)) {
        if (rep->GetChildren().IsEmpty()) return true; // as that of an inactive symbol
        KOVDrwFrameType frameType = KOVFrameNone;
        // The content is replaced within the same representation. On failure the frame type and
        // the lines are left as they were.
        if (Failed(KOVAnn2DSymbolToolbox::UpdateSymbolRep(*rep, frameType))) return false;
        SetFrameType(frameType);
        AddLines(*rep);
        SetGraphicAttribut(GetCurrentRep()); // the frame is a new one
        return true;
    }
    if (const auto* move = KOVSysDynamicCast<KOVDrwTextModify>(told)) {
        if (rep->GetChildren().IsEmpty() || KOVIAnnLabelImport_var(this)) return true; // that has no place
        const KOVMathPoint2Df position = move->Get3x3Matrix().translation;
        rep->SetTextPosition(position.x, position.y);
        // The matrix has to be renewed before AddLines, because the extension lines are calculated
        // with its inverse. The content isn't built again for a move.
        rep->UpdateMatrix();
        AddLines(*rep);
        return true;
    }
    return KOVExtIVisu::ModifyRep(notification);
}

// --- look

void Adapter::GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values)
{
    KOVExtIVisu::GetLineGraphicAttribute(properties, values);
}

void Adapter::SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values)
{
    KOVExtIVisu::SetLineGraphicAttribute(rep, type, values);
    // After the base class, so that frame, leaders and shapes end up with the look of the frame
    // even where the symbol has another.
    if (KOVDrwCpxText2DBagRep* const symbol = AsText(rep)) ApplyLookOfFrame(*symbol, true);
}

void Adapter::SetAsmGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values)
{
    // The property goes to the content alone, not to the symbol's whole representation; an empty
    // one has no content to take it.
    if (const KOVDrwCpxText2DBagRep* const symbol = AsText(rep); symbol && !symbol->GetChildren().IsEmpty())
        KOVExtIVisu::SetAsmGraphicAttribute(symbol->GetContentRep().Get(), type, values);
}

// --- leaders

HRESULT Adapter::DoGetAnnVersion(int& version)
{
    const KOVIAnnSymbolModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    const HRESULT result = model->GetVersion(version);
    // Version 0 stands for a symbol that never got one and is replaced here, while the result of
    // GetVersion is passed on unchanged.
    if (version == 0) version = KOVSince::UnversionedSymbol;
    return result;
}

HRESULT Adapter::CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                              const KOVDrwLeaderAndArrowVisuData& data)
{
    // A copy, as the data given are const; apart from the one switch they reach the base class as
    // they came.
    KOVDrwLeaderAndArrowVisuData fixed = data;
    fixed.MovableActivated = false;
    return KOVAnnBoxVisuExt::CreateLeader(bag, line, gaps, fixed);
}

// Anchor points and line arrive as placed, are taken back with the inverse, and the line is placed
// again at the end. GetPointsForLeader must have run for the same picture, since it provides the
// placement and the end length used here.
HRESULT Adapter::AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap, const Points& anchorPoints,
                                    const KOVRawColldouble& deltas, const Directions& vectors, Points& line,
                                    int& shoulder, int& usedAnchor)
{
    // The ends are looked for beside what the leaders end at, before it is placed. A ditto may turn that over, where
    // the symbol itself doesn't.
    const KOVMathTransformation2D inverse = Invert(placeForLeaders_);
    Points points;
    Directions directions;
    KOVRawColldouble lengths = deltas, stored;
    for (const KOVMathPoint2D& point : anchorPoints) points.Append(inverse * point);
    // The directions are fetched again as they are before placement. The vectors passed in serve
    // only to check that the number agrees, and the stored lengths are not used: those given as
    // deltas apply.
    KOVListAnchorDeltas(GetImpl(), 0, {}, stored, directions);
    if (directions.Size() != vectors.Size()) return E_FAIL;
    // The lengths are meant as they appear after placement. If this stretches a direction to the
    // size 2, a length of 10 becomes 5 and measures 10 again once placed. A size of 0 leaves the
    // length alone instead of dividing by it, and the shorter of the two lists ends the loop.
    for (int i = 1; i <= std::min(directions.Size(), lengths.Size()); ++i)
        if (const double size = (placeForLeaders_.GetMatrix() * directions[i]).Norm(); size > 0) lengths[i] /= size;
    for (KOVMathPoint2D& point : line) point = inverse * point;
    const HRESULT result = KOVDrwEltWithLeaderToolbox::AddLeaderEndPointsForTextAndLabel(
        KOVIDrwEltWithLeader_var(this), frameType_, anchor, standard, gap, points, lengths, directions, line, shoulder,
        usedAnchor, frameEndLength_);
    // Done whatever the result, so that the caller gets the line back in the frame in which it was
    // passed.
    for (KOVMathPoint2D& point : line) point = placeForLeaders_ * point;
    return result;
}

void Adapter::GetPointsForFrame(const KOV2DBagRep& bag, Points& contour)
{
    // A contour that is already there is kept.
    if (!contour.IsEmpty()) return;
    // The master's box is preferred and goes through its own placement. Only without a master does
    // the box of the whole picture serve, and that one needs no placement.
    if (const KOVAnnPlacedBagRep_var master = KOVFindMasterRep(this, GetContentOf(bag)))
        AppendCorners(master->GetBoundingRect(false), GetPlaceInSymbol(*master), contour);
    else if (const KOVDrwCpxText2DBagRep* const rep = AsText(bag))
        AppendCorners(rep->GetBoundingRect(false), {}, contour);
}

void Adapter::GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool, Points& anchorPoints)
{
    const KOVDrwCpxText2DBagRep* const rep = AsText(bag);
    // With anchor points already given, the method returns before it stores anything, and the
    // placement and end length of the last call stay in force.
    if (!rep || !anchorPoints.IsEmpty()) return;
    const KOVAnnExtent extent =
        KOVGetExtentForLeaders(GetImpl(), *rep, KOVFindMasterRep(this, GetContentOf(bag)), frameType_, standard);
    // Kept for AddLeaderEndPoints, which has to undo the same placement that is applied to the
    // corners here.
    placeForLeaders_ = extent.placement;
    frameEndLength_ = extent.endLength;
    AppendCorners(extent.box, extent.placement, anchorPoints);
}

// --- what is picked and highlighted inside

HRESULT Adapter::BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath)
{
    return KOVAnnBoxVisuExt::BuildRepPath(OpenSelection(path), repPath);
}

/// Whatever has a picture in a symbol can be highlighted alone.
bool Adapter::IsSubElementSelected(KOV2DBagRep& bag, const KOVPathElement& path, KOVRepPath& repPath)
{
    const KOVPathElement open = OpenSelection(path);
    // What follows this symbol in the opened path is the element to highlight.
    const KOVBaseUnknown_var next = open.GetElement(open.Locate(this) + 1);
    const KOVI2DGeoVisu_var element = next;
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!element || !KOVCheckPointer(manager)) return false;
    // The way to an element leads through the content, so its representation goes into the path
    // first.
    if (const KOVDrwCpxText2DBagRep* const symbol = AsText(bag)) repPath.AddRep(symbol->GetContentRep());
    // Counted after the content was added, so that only growth through the element shows. If the
    // size is 2 here and still 2 afterwards, the path would end at the content and highlight
    // everything in it; it is emptied instead.
    const int before = repPath.GetSize();
    if (!next.IsNull()) manager->BuildHighlightLook(element->GiveRep(), open, repPath);
    if (repPath.GetSize() <= before) repPath.Empty(); // it is gone, or switched off
    return true;
}

namespace {

/// The object that is shown by a representation of a pick path, or by the one behind it.
KOVBaseUnknown_var GetPickedObject(const KOVPickPath& picked, int position)
{
    // The earlier position wins if its representation names an object; null when neither does.
    for (const int each : {position, position + 1})
        if (const KOVRep_var rep = picked.GetRep(each))
            if (const KOVBaseUnknown_var object = rep->GetIdentificator().GetId()) return object;
    return nullptr;
}

/// The published line that was picked in a symbol, or in one of those inside it, with the symbols around it from the
/// inside out; empty when something else was picked.
KOVListValKOVBaseUnknown_var ListPublished(const KOVPickPath& picked, const KOVIAnn2DSymbol_var& symbol)
{
    constexpr int RepsForEachLevel = 3; // symbol, holder of the content, content
    KOVListValKOVBaseUnknown_var chain{symbol};
    KOVIAnn2DSymbol_var innermost = symbol;
    KOVBaseUnknown_var object;
    // If the current position is 1, the first object is looked for at 4 and one inside a nested
    // symbol at 7. The loop ends where no 2D symbol is found, and object then holds what was
    // picked in the innermost one, or null.
    for (int position = picked.GetCurrentPosition() + RepsForEachLevel;; position += RepsForEachLevel) {
        object = GetPickedObject(picked, position);
        const KOVIAnn2DSymbol_var inner = object;
        if (!inner) break;
        // Inserting in front gives the order from the inside out: for B in A, the chain grows from
        // A to B, A, and the published line is put before both at the end.
        chain.InsertAt(1, inner);
        innermost = inner;
    }
    const KOVISpecObject_var shape = object ? innermost->GetPublishedShape() : nullptr;
    // Only the shape published by the innermost symbol counts; an empty list tells DecodeGraphic
    // to stay with the symbol.
    if (!shape || !(shape == object)) return {};
    const KOVITechnoLink_var links = innermost;
    const KOVBaseUnknown_var published = KOVCheckHandle(links) ? links->GetLink("PublishedShape") : nullptr;
    if (!KOVCheckHandle(published)) return {};
    // What enters the chain is the object named by the link, not the shape it was compared by.
    chain.InsertAt(1, published);
    return chain;
}

} // namespace

// Fails only before the symbol has been added to the path, or with the result of the manager.
// Where nothing inside can be selected, the answer is S_OK and the symbol as a whole.
HRESULT Adapter::DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path)
{
    // The two numbers are equal but unrelated: one is an interactive context, the other the steps
    // from the current representation over symbol, holder and content, as in ListPublished.
    constexpr int PullsLeaders = 3, ToElements = 3;
    const KOVIAnn2DSymbol_var symbol(this);
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckHandle(symbol) || !KOVCheckPointer(manager) || !KOVCheckHandle(picked.GetNextRep())) return E_FAIL;
    // In this context a picked leader is refused before the path is touched, so the symbol isn't
    // selected in its place.
    if (picked.GetInteractiveContext() == PullsLeaders &&
        KOVSysDynamicCast<KOVDrwLeaderRep>(picked.GetNextRep().GetObject()))
        return E_FAIL;

    bool isPicked = false;
    const KOVIAnnPickableInSymbol_var element = GetPickedObject(picked, picked.GetCurrentPosition() + ToElements);
    if (element) element->GetPickableInSymbol(isPicked);
    path.AddChildElement(GetImpl());
    KOVIAnnAnnotationSet_var set;
    if (!KOVCheckSuccess(symbol->GetAnnotationSet(set)) || !KOVCheckHandle(set)) return S_OK;

    KOVPickPath below = picked;
    // In edit mode the manager appends the elements directly to the path, without a helper around
    // them. What isn't pickable gives the symbol alone, unless the set is one of templates.
    if (symbol->IsInEditMode())
        return isPicked || KOVIAnnTemplateSet_var(set) ? manager->DecodeNextGraphicElement(below, path) : S_OK;
    if (isPicked) {
        // Outside edit mode the inner path is decoded by itself and added as a single element, so
        // the path holds the symbol and one helper, which OpenSelection takes apart again.
        KOVPathElement selection;
        const HRESULT result = manager->DecodeNextGraphicElement(below, selection);
        path.AddChildElement(new KOVAnnSelectionHelper(selection));
        return result;
    }
    const KOVListValKOVBaseUnknown_var published = ListPublished(picked, symbol);
    if (published.IsEmpty()) return S_OK;
    const KOVIPathObjectFactory_var factory(this);
    const KOVIPathObject_var shape = KOVCheckHandle(factory) ? factory->CreatePathObject(published) : nullptr;
    if (KOVCheckHandle(shape)) path.AddChildElement(shape);
    return S_OK;
}

// --- on the screen and on paper

namespace {

// One class answers for several interfaces; its builders differ in the print mode they pass to
// BuildSymbolRep and in whether a ditto is involved.
class KOVEAnn2DSymbol2DGeoVisu : public Adapter {
public:
    using Adapter::Adapter;
    KOVRep_var BuildRep() override { return Finish(BuildSymbolRep(KOVOnScreen)); }
    KOVRep_var BuildPrintableRep()
    {
        const KOVRep_var rep = BuildSymbolRep(KOVAsPicture);
        SetGraphicAttribut(rep);
        return rep;
    }

    // KOVIDftDittoVisu
    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override
    {
        return BuildInDitto(KOVOnScreen, {ditto, mode}, matrix);
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override
    {
        return BuildInDitto(KOVOnPaper, {ditto, mode}, matrix);
    }

private:
    KOVRep_var BuildInDitto(int printMode, const KOVAnn2DSymbolToolbox::Ditto& ditto, const KOV3x3Matrix& matrix)
    {
        // Must stay a named object: it then lasts until the return and covers both the building
        // and the setting of the look, where a temporary would be gone before either.
        const KOVShownElsewhere elsewhere(this, matrix, ditto.object);
        const KOVRep_var rep = BuildSymbolRep(printMode, &ditto);
        SetGraphicAttribut(rep);
        return rep;
    }
};

// Printing needs a class of its own because it is asked for through BuildRep as well, which in the
// class above builds for the screen.
class KOVEAnn2DSymbolDifPrint : public Adapter {
public:
    using Adapter::Adapter;
    KOVRep_var BuildRep() override
    {
        const KOVRep_var rep = BuildSymbolRep(KOVOnPaper);
        SetGraphicAttribut(rep);
        return rep;
    }
};

} // namespace

// The interfaces for screen, services, dittos and printable pictures lead to the first class, and
// only KOVIDibPrintGeoVisu leads to the one that builds for paper.
KOV_TIE(KOVI2DGeoVisu, KOVEAnn2DSymbol2DGeoVisu, "DrwAnnSymbol")
KOV_TIE(KOVIAnnVisuServices, KOVEAnn2DSymbol2DGeoVisu, "DrwAnnSymbol")
KOV_TIE(KOVIDftDittoVisu, KOVEAnn2DSymbol2DGeoVisu, "DrwAnnSymbol")
KOV_TIE(KOVIDrwPrintable, KOVEAnn2DSymbol2DGeoVisu, "DrwAnnSymbol")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEAnn2DSymbolDifPrint, "DrwAnnSymbol")
