/*
 * Holds a laid-out text as a flat list of primitives and answers questions about its lines, words
 * and characters. The first primitives, as many as charEnds_ has entries, are the content of the
 * lines in reading order, and gpCount tells how many belong to each line, so methods walk the
 * lines with one running index. Background, box and caret are reached through their own indices,
 * where -1 means none. KOVTextLayout fills the representation once, and later moves must keep
 * primitives, line origins, position and boxes in step.
 */
#include "KOVDrwComplexTextRep.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVPlacedPrimitive.h"
#include "KOVSceneGraph.h"
#include "KOVTextLayout.h"

KOVDrwComplexTextRep_var KOVDrwComplexTextRep::CreateTextRep(const KOVListPtrKOVDrwTextGroup& groups,
                                                             const KOVDrwHeaderGroup& header,
                                                             const KOVIDftAnnDataFromStd_var& standard,
                                                             const KOVGraphicAttributeSet& attributes,
                                                             const KOVDrwComplexTextVisuData& data,
                                                             KOVMathPoint2Df position, bool isSingleSymbol)
{
    const KOVDrwComplexTextRep_var rep = CreateRep();
    // The negated comparison also rejects NaN. A refused text is returned as a representation
    // without layout, not as null.
    for (float value : {position.x, position.y, data.wrappingWidth, data.textScale, data.scaleX, data.scaleY})
        if (!(std::abs(value) < GetDibTolerance(DibFarLimit))) return rep;

    // These members are set before the layout runs, because it works on this very representation.
    // A wrapWidth_ of 0 stands for a text that is not wrapped.
    rep->position_ = position;
    rep->wrapWidth_ = data.wrappingMode != KOVNotWrapped ? data.wrappingWidth : 0;
    rep->visuPriority_ = data.visuPriority;
    rep->zBufferMode_ = data.zBufferMode;
    rep->stackScripts_ = data.textBackField != 0;
    rep->textBoxDisplay_ = data.textBoxDisplay;
    KOVTextLayout(*rep, groups, header, standard, attributes, data, isSingleSymbol).Build();
    return rep;
}

// --- what it tells

HRESULT KOVDrwComplexTextRep::GetMinMaxOnLine(int line, float& min, float& max) const
{
    // Lines are numbered from 1, and a number out of range leaves both results at 0.
    min = max = 0;
    if (!KOVCheckTrue(line >= 1 && line <= GetNbLines())) return E_UNEXPECTED;
    min = lines_[std::size_t(line - 1)].bottom;
    max = lines_[std::size_t(line - 1)].top;
    return S_OK;
}

void KOVDrwComplexTextRep::GetAnchorInfos(float& upper, float& top, float& lower, int anchor) const
{
    // The anchor values fall into three ranges, and the two limits themselves belong to the range
    // above them. Below KOVAnchorTypeLetters the heights are the top of the first line and 0, from
    // there on the capitals and the last descent, and from KOVAnchorTypeFrame on the capitals and
    // the bottom of the text.
    top = firstLineTop_;
    upper = anchor < KOVAnchorTypeLetters ? firstLineTop_ : firstLineCap_;
    lower = anchor < KOVAnchorTypeLetters ? 0 : anchor < KOVAnchorTypeFrame ? -lastLineDescent_ : textBottom_;
}

HRESULT KOVDrwComplexTextRep::GetVisibleLines(KOVListValKOVUnicodeString& lines) const
{
    lines.RemoveAll();
    int index = 0;
    for (const KOVDrwComplexTextLineDef& line : lines_) {
        // A line without text runs still gives an empty string, so that the result has as many
        // entries as there are lines.
        KOVUnicodeString text;
        for (const int end = index + line.gpCount; index < end; ++index)
            if (const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(index).GetObject()))
                text += run->GetText();
        lines.Append(text);
    }
    return S_OK;
}

float KOVDrwComplexTextRep::GetWidestWord() const
{
    float widest = 0;
    int index = 0;
    for (const KOVDrwComplexTextLineDef& line : lines_) {
        float start = line.origin.x; // of the word, which may go on in the next run
        for (const int end = index + line.gpCount; index < end; ++index) {
            const KOVGraphicPrimitive_var gp = GetGP(index);
            const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(gp.GetObject());
            if (!run) { // framed characters stay together, with the others on their line
                // A primitive whose box has no height, such as a horizontal stroke, does not
                // count.
                if (gp->GetBox().GetHeight() > 0) widest = std::max(widest, line.width);
                continue;
            }
            const std::u16string_view text = run->GetText().GetView();
            for (int i = 0; i < int(text.size()); ++i) {
                // A hyphen belongs to the word before it and ends it, while a blank belongs to
                // none. With ten units per character, "ab-c d" reaches 30 at the hyphen, and then
                // "c" and "d" give 10 each, so the widest word is 30.
                const bool isBlank = text[std::size_t(i)] == u' ', isHyphen = text[std::size_t(i)] == u'-';
                const float after = run->GetOrigin().x + run->GetAdvance(0, i + 1);
                if (!isBlank) widest = std::max(widest, after - start);
                if (isBlank || isHyphen) start = after;
            }
        }
    }
    return widest;
}

int KOVDrwComplexTextRep::GetCharLocation(int primitive, int offset) const
{
    // Primitives and offsets count from 0 but characters from 1, so 0 is free to mean that no
    // character was hit. A primitive that is not text is answered by the nearest run before it.
    if (primitive < 0 || std::size_t(primitive) >= charEnds_.size()) return 0;
    while (primitive > 0 && !KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(primitive).GetObject())) --primitive;
    // With charEnds_ {3, 8}, offset 2 in primitive 1 gives 3 + 2 + 1 = 6, and offset 9 is held at
    // 8. A run that stands for no characters gives the one after those before it.
    const int before = primitive > 0 ? charEnds_[std::size_t(primitive - 1)] : 0;
    // What is shown for a value may be longer than the value.
    return std::min(before + offset + 1, std::max(before + 1, charEnds_[std::size_t(primitive)]));
}

// --- placement

void KOVDrwComplexTextRep::PlaceAll(const KOV3x3Matrix& matrix)
{
    // The loop runs over the whole primitive list, not just the characters, so that background,
    // box and caret move along.
    for (int i = 0; i < GetGPSize(); ++i) Modify(i, KOVPlacePrimitive(GetGP(i), matrix));
    for (KOVDrwComplexTextLineDef& line : lines_) line.origin = matrix * line.origin;
    position_ = matrix * position_;
}

void KOVDrwComplexTextRep::SetPosition(KOVMathPoint2Df position)
{
    // PlaceAll moves by the difference to the old position, so position_ must not change before
    // it. Setting it afterwards removes the rounding of that sum.
    PlaceAll(KOV3x3Matrix::Translation(position.x - position_.x, position.y - position_.y));
    position_ = position;
    // The box is derived again from the measures of the layout, and the picking rectangles follow
    // last because they reach as far as this box.
    textBox_ = {position.x, position.x + maxLineExtent_, position.y + textBottom_ + lastLineDescent_,
                position.y + firstLineCap_};
    SetBoundingElement(textBox_);
    if (isEdited_) SetPickingRectangles();
}

void KOVDrwComplexTextRep::SetMatrix(const KOV3x3Matrix& matrix)
{
    PlaceAll(matrix);
    textBox_ = matrix * textBox_;
    // The bounding element is transformed on its own, since it need not equal the text box.
    SetBoundingElement(matrix * GetBoundingElement());
    if (isEdited_) SetPickingRectangles();
}

void KOVDrwComplexTextRep::SetVisuBoxData(const KOVGraphicAttributeSet& attributes, const KOV2DBoundingBox* box)
{
    // Without a box just the look changes. With one, the measures are taken over even if no box
    // primitive exists.
    if (boxGP_ >= 0) SetAttribut(boxGP_, attributes);
    if (!box) return;
    if (boxGP_ >= 0) Modify(boxGP_, new KOV2DRectangleGP({box->xmin, box->ymin}, {box->xmax, box->ymax}, false));
    textBox_ = *box;
    SetBoundingElement(*box);
}

void KOVDrwComplexTextRep::RemoveCharacters()
{
    // Going backwards keeps the indices still to be visited valid. Each stored index above the
    // removed one drops by one: removing 2 turns a boxGP_ of 5 into 4, while -1 stays -1.
    for (int i = int(charEnds_.size()); i-- > 0;) {
        if (!KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(i).GetObject())) continue;
        RemoveGP(i);
        for (int* index : {&blankingGP_, &boxGP_, &gunGP_}) *index -= *index > i;
    }
    charEnds_.clear();
    for (KOVDrwComplexTextLineDef& line : lines_) line.gpCount = 0;
}

// --- for those who only know the host's representations

KOV2DCustomRep_var KOVDrwComplexTextRep::BuildAlternateRep() const
{
    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    auto withZBuffer = [this](KOVGraphicAttributeSet attributes) {
        attributes.SetZBufferMode(unsigned(zBufferMode_));
        return attributes;
    };
    rep->SetGraphicAttributeSet(withZBuffer(GetGraphicAttributeSet()));
    rep->SetBoundingElement(GetBoundingElement());

    // The global box mode copies background and box but no characters. KOVShowNothing leaves at
    // most a background that blanks, and other modes add the characters to it. The caret or
    // selection is never copied, as it lies behind the characters in the list.
    const bool showsBox = textBoxDisplay_ == KOVShowGlobalBox;
    auto* blanking = blankingGP_ >= 0 ? KOVSysDynamicCast<KOV2DPolygonGP>(GetGP(blankingGP_).GetObject()) : nullptr;
    if (blanking && (showsBox || blanking->IsFilled() == KOV2DPolygonGP::Blanking))
        rep->AddGP(blanking, GetAttribut(blankingGP_));
    if (showsBox && boxGP_ >= 0) rep->AddGP(GetGP(boxGP_), GetAttribut(boxGP_));
    if (showsBox || textBoxDisplay_ == KOVShowNothing) return rep;
    for (int i = 0; std::size_t(i) < charEnds_.size(); ++i) {
        KOVGraphicPrimitive_var gp = GetGP(i);
        // What makes a text easy to pick while it is edited stays with the text.
        if (const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(gp.GetObject()))
            gp = new KOV2DGeometricTextGP(*run, run->GetOrigin(), run->GetStyle().angle);
        rep->AddGP(gp, withZBuffer(GetLookUnedited(i)));
    }
    return rep;
}

namespace {

/// Writes a text as the host's own primitives, so that it can be read without this library.
class KOVEDrwComplexTextRepDmuStream : public KOVProtocolDmuStream {
public:
    using KOVProtocolDmuStream::KOVProtocolDmuStream;
    HRESULT Stream(KOVSceneGraphStream& stream) override
    {
        const auto* text = KOVSysDynamicCast<KOVDrwComplexTextRep>(GetImpl());
        // An object of another class fails here instead of writing an empty representation.
        return text ? stream.Write(text->BuildAlternateRep()) : E_FAIL;
    }
};

} // namespace

KOV_BOA(KOVProtocolDmuStream, KOVEDrwComplexTextRepDmuStream, "KOVDrwComplexTextRep")
