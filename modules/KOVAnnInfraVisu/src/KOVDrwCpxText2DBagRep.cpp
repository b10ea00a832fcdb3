/*
 * Groups the content of an annotation, a text or a picture, with its frame, leaders and extension
 * lines, and places them together by one matrix. The order of the children carries meaning:
 * content is first, a frame comes second, and leaders and extension lines follow. Init builds the
 * group, and Update keeps the content but builds the rest anew. Both read the visualization data
 * into placement_, gather the extent in textBox_ and finish with UpdateMatrix, which derives the
 * matrix from an anchor on the box. Edit calls are passed on to the text and do nothing for a
 * picture.
 */
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDibVisuToolbox.h"
#include "KOVDrwAnnFrameRep.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVDrwLeaderRep.h"

namespace {

KOV2DBoundingBox GetContentBox(const KOV2DRep_var& content)
{
    // The text box of a text can differ from its bounding element, so texts are asked for it
    // directly.
    const auto* text = KOVSysDynamicCast<KOVDrwComplexTextRep>(content.GetObject());
    return text ? text->GetTextBox() : content->GetBoundingElement();
}

bool IsWithinDrawing(std::initializer_list<float> values)
{
    // A NaN fails the comparison and so counts as outside.
    return std::all_of(values.begin(), values.end(),
                       [](float value) { return std::abs(value) < GetDibTolerance(DibFarLimit); });
}

} // namespace

// --- building

void KOVDrwCpxText2DBagRep::ReadPlacement(const KOVDrwComplexTextVisuData& data)
{
    // The placement starts from its defaults, so that nothing from an earlier Update survives in
    // fields that the chosen branch does not set.
    KOVTextPlacement& p = placement_ = {};
    const bool keepsSize = !data.followAnnotationScale;
    // One fixed scale of 0 is enough to switch to free scaling for both directions.
    if (data.fixedScaleX == 0 || data.fixedScaleY == 0) {
        p.textScale = keepsSize ? data.textScale : 1;
        p.scaleX = data.scaleX;
        p.scaleY = data.scaleY;
        // A text that follows the annotation's scale has a textScale of 1, and an equal scale in
        // both directions also goes to otherScale: 2 and 2 give 2, while 2 and 3 leave it at 1.
        const bool isUniform = std::abs(data.scaleX - data.scaleY) < GetDibTolerance(DibRatio);
        p.otherScale = !keepsSize && isUniform ? data.scaleX : 1;
    } else {
        // Without a scale of the annotation, the text keeps its own.
        auto getInverse = [=](float inverse) { return keepsSize && inverse != 0 ? inverse : 1; };
        // With a fixed scale of 3 and an inverse of 0.5, a text that keeps its size gets 1.5 and
        // one that follows the annotation gets 3. An inverse of 0 counts as 1, so that it cannot
        // shrink the text to nothing.
        p.textScale = 0;
        p.fixedWidthScale = data.fixedScaleX * getInverse(data.inverseScaleX);
        p.fixedHeightScale = data.fixedScaleY * getInverse(data.inverseScaleY);
    }
    p.textAngle = data.angle;
    p.viewAngle = data.viewAngle;
    p.position = {data.positionX, data.positionY};
    p.contextPosition = {float(data.contextPositionX), float(data.contextPositionY)};
    p.contextMirror = data.contextMirror;
    p.autoFlip = data.autoFlip;
    p.version = data.version;
    p.orientationReference = data.orientationReference;
    p.mirrorMode = data.mirrorMode;
    p.anchorPoint = data.anchorPoint;

    const KOVDrwFrameData& frame = data.textFrameData;
    // The mode is more than a flag: 1 puts the frame around the given box, 2 makes leaders end at
    // it, and any value but 0 lets it replace the content's box for anchors. The box is not read
    // while the mode is 0, so an old one may remain.
    explicitBoxMode_ = frame.useExplicitBox;
    if (explicitBoxMode_)
        explicitBox_ = {frame.explicitXMin, frame.explicitXMax, frame.explicitYMin, frame.explicitYMax};
}

HRESULT KOVDrwCpxText2DBagRep::Init(const KOVListPtrKOVDrwTextGroup& groups, const KOVIDftAnnDataFromStd_var& standard,
                                    const KOVGraphicAttributeSet& attributes, const KOVDrwHeaderGroup& header,
                                    const KOVDrwComplexTextVisuData& data, bool blanking, const KOV2DRep_var& content,
                                    const KOVAnnFrameContentBehavior_var& behavior)
{
    ResetBoundingElement();
    // Values out of range give S_OK with no child added, so success does not mean that there is
    // content.
    if (!IsWithinDrawing({data.positionX, data.positionY, data.textScale, data.scaleX, data.scaleY})) return S_OK;
    ReadPlacement(data);
    cellWidth_ = FakeWrapping;
    zBufferMode_ = data.zBufferMode;

    // Given content is used as it is, and the groups are then not laid out.
    if (content) {
        frameContentBehavior_ = behavior;
        AddChild(content);
    } else {
        KOVDrwComplexTextVisuData wrapped = data;
        // A FakeWrapping other than 0 overrides the data: 40 wraps at 40, and -1 turns wrapping
        // off with a width of 0.
        if (FakeWrapping != 0) {
            wrapped.wrappingMode = FakeWrapping > 0 ? KOVWrapped : KOVNotWrapped;
            wrapped.wrappingWidth = std::max(FakeWrapping, 0.0f);
        }
        // The text is laid out at the origin, because the matrix of this bag brings it to its
        // position.
        AddChild(KOVDrwComplexTextRep::CreateTextRep(groups, header, standard, attributes, wrapped, {}));
    }
    textBox_ = GetContentBox(GetContentRep());

    // Without placement there is neither a frame nor a matrix, and the content stays in its own
    // coordinates.
    const bool isPlaced = data.printMode != KOVWithoutPlacement;
    double fontHeight = 0;
    // The font size is needed just for the frames of datum features and targets. It comes from the
    // first group and stays 0 if there is none.
    if ((data.annotationKind == KOVKindDatumFeature || data.annotationKind == KOVKindDatumTarget) && groups.GetAt(1))
        groups[1]->GetParam(PropertyFontSize, fontHeight);
    const KOVDrwAnnFrameRep_var frame =
        isPlaced ? MakeFrame(data.textFrameData, data.annotationKind, float(fontHeight)) : nullptr;
    // A frame becomes a child only when the value is shown. In other modes it is made for its
    // measures alone, which go to the box of the text, and without a frame that box just gets the
    // attributes.
    if (data.textBoxDisplay == KOVShowValue) {
        AddFrame(frame);
    } else if (KOVDrwComplexTextRep* text = GetText()) { // its box takes the place of the frame
        if (frame) textBox_ = frame->GetBoundingRect();
        text->SetVisuBoxData(attributes, frame ? &textBox_ : nullptr);
    }
    if (auto* picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(content.GetObject()); picture && blanking)
        picture->AddBlankingPolygon(data.blankingMode, float(data.blankingMargin));
    // The matrix comes last because the anchor depends on the children and boxes set above.
    return isPlaced ? UpdateMatrix() : S_OK;
}

/// Null for a text without frame.
KOVDrwAnnFrameRep_var KOVDrwCpxText2DBagRep::MakeFrame(const KOVDrwFrameData& data, KOVDrwAnnotationKind kind,
                                                       float fontHeight) const
{
    if (data.frameType == KOVFrameNone) return nullptr;
    // Mode 1 alone puts the frame around the given box. In other modes it surrounds what textBox_
    // holds at this moment, so the content must have been measured before.
    const KOV2DBoundingBox given{data.explicitXMin, data.explicitXMax, data.explicitYMin, data.explicitYMax};
    return KOVDrwAnnFrameRep::CreateFrameRep(explicitBoxMode_ == 1 ? given : textBox_, data, data.outlineAttributes,
                                             kind, fontHeight);
}

void KOVDrwCpxText2DBagRep::AddFrame(const KOVDrwAnnFrameRep_var& frame)
{
    // A null frame is accepted, so callers can pass on the result of MakeFrame unchecked.
    if (!frame) return;
    AddChild(frame);
    textBox_.Join(frame->GetBoundingRect());
}

HRESULT KOVDrwCpxText2DBagRep::Update(const KOVDrwComplexTextVisuData& data, bool blanking)
{
    ResetBoundingElement();
    // The content is fetched first, since GetContentRep finds it among the children that are
    // removed below. Leaders and extension lines go with them and must be added again by the
    // caller.
    const KOV2DRep_var content = GetContentRep();
    if (!KOVCheckHandle(content)) return E_UNEXPECTED;
    auto* picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(content.GetObject());
    // The old polygon goes before the content is measured, and a new one is added after that.
    // Otherwise polygons would pile up with each update.
    if (picture) picture->RemoveBlankingPolygon();
    RemoveChildren();
    ResetChildPointer();
    AddChild(content);
    ReadPlacement(data);
    textBox_ = content->GetBoundingElement();

    const bool isPlaced = data.printMode != KOVWithoutPlacement;
    if (isPlaced && data.textBoxDisplay == KOVShowValue) AddFrame(MakeFrame(data.textFrameData, KOVKindText, 0));
    if (picture && blanking) picture->AddBlankingPolygon(data.blankingMode, float(data.blankingMargin));
    return isPlaced ? UpdateMatrix() : S_OK;
}

HRESULT KOVDrwCpxText2DBagRep::ScaleContentToSize(double width, double height)
{
    auto* const picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(GetContentRep().GetObject());
    // A text is not scaled here, and the call still succeeds.
    if (!picture) return S_OK;
    const HRESULT scaled = picture->ScaleContentToSize(width, height);
    // Any result other than S_OK, S_FALSE included, returns before box and matrix are touched.
    if (scaled != S_OK) return scaled;
    textBox_ = picture->GetBoundingElement();
    if (const KOVDrwAnnFrameRep_var frame = GetFrameRep()) textBox_.Join(frame->GetBoundingRect());
    return UpdateMatrix();
}

// --- placement

void KOVDrwCpxText2DBagRep::SetMirror(int mode)
{
    // Other modes are ignored. The matrix does not change until UpdateMatrix runs again.
    if (mode >= 0 && mode <= 3) placement_.mirrorMode = mode;
}

HRESULT KOVDrwCpxText2DBagRep::GetAnchorBox(KOVTextPlacement::Box& anchored) const
{
    if (!KOVCheckTrue(!GetChildren().IsEmpty())) return E_UNEXPECTED;
    const KOV2DRep_var content = GetContentRep();
    if (!KOVCheckHandle(content)) return E_UNEXPECTED;
    const int anchor = placement_.anchorPoint, version = placement_.version;
    // The explicit box goes before the measured one. The frame can still replace either for
    // anchors above KOVAnchorTypeFrame, except that from version AnchorOnExplicitBox on an
    // explicit box stays.
    KOV2DBoundingBox& box = anchored.box = explicitBoxMode_ ? explicitBox_ : GetContentBox(content);
    if (const KOVDrwAnnFrameRep_var frame = GetFrameRep();
        frame && anchor > KOVAnchorTypeFrame && (!explicitBoxMode_ || version < KOVSince::AnchorOnExplicitBox))
        box = frame->GetBoundingRect();

    // The anchors of a text know its lines.
    float top = box.ymax, base = 0, highest = 0;
    const KOVDrwComplexTextRep* text = GetText();
    const bool isOnLetters = anchor > KOVAnchorTypeLetters && anchor < KOVAnchorTypeFrame;
    if (text && anchor < KOVAnchorTypeFrame) text->GetAnchorInfos(top, highest, base, anchor);
    // Mirroring normally happens about the middle of the box. For anchors on letters, versions
    // from 1 up to but not including MirroredAtBox take half the height of the letters: with a box
    // from -2 to 10 and a top of 7 that is 3.5 instead of 4.
    anchored.mirrorY =
        text && isOnLetters && version >= 1 && version < KOVSince::MirroredAtBox ? top / 2 : (box.ymin + box.ymax) / 2;

    KOVMathVector2D vector(1, 0);
    // Anchors 5, 15 and 25 are handed to the content's behavior as 1, 2 and 3, and others as 0.
    // Without a behavior, or if it fails, the anchor is computed from the box.
    const int contentAnchor = anchor == 5 ? 1 : anchor == 15 ? 2 : anchor == 25 ? 3 : 0;
    if (!frameContentBehavior_ || Failed(frameContentBehavior_->GetAnchorVector(contentAnchor, vector)))
        vector = KOVTextPlacement::GetAnchorVector(anchor, box, top, base);
    anchored.anchor = vector;
    return S_OK;
}

template <class Get> HRESULT KOVDrwCpxText2DBagRep::Compute(KOVMathTransformation2D& placement, Get get) const
{
    // The result is reset first, so that a failure leaves a default transformation and not the
    // caller's old one. The member function passed in decides which of the two transformations is
    // computed.
    placement = {};
    KOVTextPlacement::Box box;
    const HRESULT result = GetAnchorBox(box);
    if (Succeeded(result)) placement = (placement_.*get)(box);
    return result;
}

HRESULT KOVDrwCpxText2DBagRep::ComputeTransfo(KOVMathTransformation2D& placement) const
{
    return Compute(placement, &KOVTextPlacement::GetTransformation);
}

HRESULT KOVDrwCpxText2DBagRep::ComputeContextToLocalTransfo(KOVMathTransformation2D& placement) const
{
    return Compute(placement, &KOVTextPlacement::GetTransformationInContext);
}

HRESULT KOVDrwCpxText2DBagRep::UpdateMatrix()
{
    KOVMathTransformation2D placement;
    // On failure the former matrix stays in force.
    if (!KOVCheckSuccess(ComputeTransfo(placement))) return E_UNEXPECTED;
    auto toFloat = [](KOVMathVector2D v) { return KOVMathPoint2Df{float(v.GetX()), float(v.GetY())}; };
    SetMatrix({toFloat(placement.GetMatrix().GetFirstColumn()), toFloat(placement.GetMatrix().GetSecondColumn()),
               toFloat(placement.GetVector())});
    // The bounding element is computed after the matrix is set, so that it can take the new
    // placement into account. Whoever changes the box, frame or placement has to come through
    // here.
    ComputeBoundingElement();
    return S_OK;
}

// --- parts

KOV2DRep_var KOVDrwCpxText2DBagRep::GetContentRep() const
{
    if (GetChildren().IsEmpty()) return nullptr;
    // The lists of children count from 1, so this is the first child.
    KOV2DRep* content = KOVSysDynamicCast<KOV2DRep>(GetChildren()[1].GetObject());
    if (!content) KOVCheckMessage("Unexpected content");
    return content;
}

KOVDrwComplexTextRep* KOVDrwCpxText2DBagRep::GetText() const
{
    return KOVSysDynamicCast<KOVDrwComplexTextRep>(GetChildren().GetAt(1).GetObject());
}

KOVDrwAnnFrameRep_var KOVDrwCpxText2DBagRep::GetFrameRep() const
{
    // If there is no frame, a leader may stand second, and the cast then gives null. A frame
    // therefore has to be added before the first leader.
    return KOVSysDynamicCast<KOVDrwAnnFrameRep>(GetChildren().GetAt(2).GetObject());
}

const KOV2DBoundingBox& KOVDrwCpxText2DBagRep::GetBoundingRect(bool outer) const
{
    // The box of the text already includes a frame that was added as a child.
    return outer && explicitBoxMode_ ? explicitBox_ : textBox_;
}

HRESULT KOVDrwCpxText2DBagRep::GetContentBoundingRect(KOV2DBoundingBox& box) const
{
    if (!KOVCheckTrue(!GetChildren().IsEmpty())) return E_UNEXPECTED;
    const KOV2DRep_var content = GetContentRep();
    if (!KOVCheckHandle(content)) return E_UNEXPECTED;
    // Unlike GetBoundingRect, this leaves an added frame out.
    box = explicitBoxMode_ ? explicitBox_ : GetContentBox(content);
    return S_OK;
}

HRESULT KOVDrwCpxText2DBagRep::GetShapeForLeader(int mode, const KOVUnicodeString& standard,
                                                 KOVListValKOVMathPoint2D& points) const
{
    // The list must come in empty, and it is replaced, not extended.
    if (!KOVCheckTrue(points.IsEmpty())) return E_UNEXPECTED;
    if (mode != 0) {
        const KOVDrwAnnFrameRep_var frame = GetFrameRep();
        // Leaders end at the four corners of the explicit box in mode 2, else of the frame, else
        // of the text box, counterclockwise from the lower left.
        const auto [xmin, xmax, ymin, ymax] = explicitBoxMode_ == 2 ? explicitBox_
                                              : frame               ? frame->GetBoundingRect()
                                                                    : textBox_;
        points = {{xmin, ymin}, {xmax, ymin}, {xmax, ymax}, {xmin, ymax}};
        return S_OK;
    }
    // At the middle of the first line, or along the bottom.
    float y = textBox_.ymin;
    // For a single line between -4 and 10 these standards give y = 3 and others -4. With several
    // lines, the middle is taken from the first line alone.
    if (standard == "ANSI" || standard == "ASME") {
        float bottom = textBox_.ymin, top = textBox_.ymax;
        if (const KOVDrwComplexTextRep* text = GetText(); text && text->GetNbLines() > 1)
            text->GetMinMaxOnLine(1, bottom, top);
        y = (bottom + top) / 2;
    }
    points = {{textBox_.xmin, y}, {textBox_.xmax, y}};
    return S_OK;
}

HRESULT KOVDrwCpxText2DBagRep::AddLeader(const KOVListValKOVMathPoint2D& points, const KOVRawColldouble& gaps,
                                         const KOVDrwLeaderAndArrowVisuData& data,
                                         const KOVIDftAnnDataFromStd_var& standard)
{
    const KOVDrwLeaderRep_var leader = KOVDrwLeaderRep::CreateRep(points, gaps, data, standard);
    // If no leader can be made, the bag stays as it was.
    if (!leader) return E_FAIL;
    AddChild(leader);
    return S_OK;
}

void KOVDrwCpxText2DBagRep::RemoveLeaders(int count)
{
    // The loop walks a copy, since RemoveChild changes the list itself. It starts at the end, so
    // the leaders added last go first, and it stops before the content. From text, frame and three
    // leaders, a count of 2 leaves the first leader.
    const KOVListValKOVRep_var children = GetChildren();
    for (int i = children.Size(); i > 1 && count > 0; --i) {
        if (!KOVSysDynamicCast<KOVDrwLeaderRep>(children[i].GetObject())) continue;
        RemoveChild(children[i].Get());
        --count;
    }
}

void KOVDrwCpxText2DBagRep::AddExtensionLine(const KOVMathPoint2D& from, const KOVMathPoint2D& to)
{
    // One representation, added as a child on first use, collects the extension lines of all
    // calls.
    if (!extensionLines_) AddChild(extensionLines_ = new KOV2DCustomRep);
    const float points[] = {float(from.GetX()), float(from.GetY()), float(to.GetX()), float(to.GetY())};
    KOVGraphicAttributeSet look;
    KOVDibVisuToolbox::SetVisualPriority(DftVisualExtensionLine, look);
    const KOVGraphicPrimitive_var line(new KOV2DLineGP(points, 2));
    extensionLines_->AddGP(line, look);
    extensionLines_->AddBoundingElement(line->GetBox());
}

void KOVDrwCpxText2DBagRep::AddExtensionLines(const KOVListValKOVMathPoint2D& points)
{
    // Points are taken in pairs: five points give lines from 1 to 2 and from 3 to 4, and the last
    // one is ignored.
    for (int i = 2; i <= points.Size(); i += 2) AddExtensionLine(points[i - 1], points[i]);
}

void KOVDrwCpxText2DBagRep::RemoveExtLine()
{
    if (!extensionLines_) return;
    // The primitives count from 0 and are removed from the end, so that the remaining indices stay
    // valid. The emptied representation stays a child and takes the next lines, which is why its
    // bounding element is reset too.
    for (int i = extensionLines_->GetGPSize(); i > 0; --i) extensionLines_->RemoveGP(i - 1);
    extensionLines_->ResetBoundingElement();
}

// --- editing: what a text shows in place of characters stays as it is

void KOVDrwCpxText2DBagRep::SetEditMode(int selectionColour, int caretColour, int start, int end)
{
    if (KOVDrwComplexTextRep* text = GetText()) text->SetEditModeForText(selectionColour, caretColour, start, end);
}

void KOVDrwCpxText2DBagRep::ResetEditMode()
{
    if (KOVDrwComplexTextRep* text = GetText()) text->ResetEditModeForText();
}

void KOVDrwCpxText2DBagRep::SetSubStringSelection(int start, int end)
{
    if (KOVDrwComplexTextRep* text = GetText()) text->SetSubStringSelection(start, end);
}

int KOVDrwCpxText2DBagRep::GetCharLocation(int primitive, int offset) const
{
    const KOVDrwComplexTextRep* text = GetText();
    // For a picture the answer is 0, the same as for a primitive outside the characters.
    return text ? text->GetCharLocation(primitive, offset) : 0;
}

KOVListVal<KOVMathPoint2Df> KOVDrwCpxText2DBagRep::GetGunBoundingBox(int start, int end) const
{
    const KOVDrwComplexTextRep* text = GetText();
    // Characters count from 1, and an end of 0 asks for the caret: 4 and 0 give the two points of
    // a line before the fourth character. A selection gives four points on one line and eight over
    // several. The list is empty for a picture and for a text that is not being edited.
    return text ? text->ValuateGunBoundingBox(start, end) : KOVListVal<KOVMathPoint2Df>();
}
