// The caret and the selected characters of a text that is edited in place.
#include "KOVDibVisuToolbox.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwFontAndColorServices.h"

void KOVDrwComplexTextRep::SetEditModeForText(int selectionColour, int caretColour, int start, int end)
{
    isEdited_ = true;
    selectionColour_ = selectionColour;
    caretColour_ = caretColour;
    SetPickingRectangles();
    CreateGunGP(start, end);
}

void KOVDrwComplexTextRep::ResetEditModeForText()
{
    isEdited_ = false;
    ResetGunGP();
    for (int i = 0; std::size_t(i) < charEnds_.size(); ++i) {
        if (auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(i).GetObject())) run->SetPickingRectangle({});
        SetAttribut(i, GetLookUnedited(i));
    }
}

/// How something on a line looks when nobody edits the text: it is picked as the first run is.
KOVGraphicAttributeSet KOVDrwComplexTextRep::GetLookUnedited(int i) const
{
    KOVGraphicAttributeSet look = GetAttribut(i);
    look.SetPicked(GetAttribut(0).IsPicked());
    return look;
}

void KOVDrwComplexTextRep::SetSubStringSelection(int start, int end) { CreateGunGP(start, end); }

/// A pick beside the characters of a line finds the nearest, as far as the text reaches or hides something. Lines and
/// frames at characters, which lie above these, say nothing of the place between them.
void KOVDrwComplexTextRep::SetPickingRectangles()
{
    KOV2DBoundingBox reach = textBox_;
    if (blankingGP_ >= 0) reach.Join(GetGP(blankingGP_)->GetBox());
    int index = 0;
    for (const KOVDrwComplexTextLineDef& line : lines_)
        for (const int end = index + line.gpCount; index < end; ++index)
            if (auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(index).GetObject())) {
                const float direction = run->GetBaseline().first.x < 0 ? -1 : 1, x = run->GetOrigin().x;
                const float left = (reach.xmin - x) * direction, right = (reach.xmax - x) * direction;
                run->SetPickingRectangle(
                    KOV2DBoundingBox{std::min(left, right), std::max(left, right), line.bottom, line.top});
            } else {
                KOVGraphicAttributeSet look = GetAttribut(index);
                look.SetPicked(false);
                SetAttribut(index, look);
            }
}

void KOVDrwComplexTextRep::ResetGunGP()
{
    if (gunGP_ >= 0) RemoveGP(gunGP_);
    gunGP_ = -1;
}

void KOVDrwComplexTextRep::CreateGunGP(int start, int end)
{
    if (!isEdited_) return;
    ResetGunGP();
    const KOVListVal<KOVMathPoint2Df> points = ValuateGunBoundingBox(start, end);
    if (points.Size() < 2) return;

    std::vector<float> flat;
    for (KOVMathPoint2Df point : points) flat.insert(flat.end(), {point.x, point.y});
    const bool isCaret = points.Size() == 2;
    unsigned red, green, blue;
    DecodeRGB(unsigned(isCaret ? caretColour_ : selectionColour_), red, green, blue);
    KOVGraphicAttributeSet look(0xFD040401);
    look.SetColour(red, green, blue, isCaret ? 255 : unsigned(selectionColour_) & 0xFF);
    gunGP_ = GetGPSize();
    if (isCaret) {
        KOVDibVisuToolbox::SetVisualPriority(DftVisualCaret, look);
        look.SetPicked(false); // so that a second click finds the characters again
        AddGP(new KOV2DLineGP(flat.data(), 2), look);
    } else {
        look.SetVisualPriority(unsigned(visuPriority_));
        AddGP(new KOV2DPolygonGP(flat.data(), points.Size(), KOV2DPolygonGP::Selection), look);
    }
}

/// The box of some characters of a run, by their numbers in it, from 1; behind the last character it has no width. The
/// run stands for `length` characters of the text.
KOV2DBoundingBox KOVDrwComplexTextRep::GetBoxOfCharacters(int line, const KOV2DGeometricTextGP& run, int length,
                                                          int from, int to) const
{
    const int size = run.GetText().GetLengthInChar();
    const float space = size > 0 ? run.GetStyle().GetSpacing() * run.GetStyle().height : 0;
    const bool isBehind = from > length || from > size;
    const bool endsBehind = to >= length || to >= size;
    // The next character would stand behind a space.
    const float begin = isBehind ? run.GetWidth() + space : run.GetAdvance(0, from - 1);
    const float end = isBehind ? begin : endsBehind ? run.GetWidth() : run.GetAdvance(0, to) - space;
    const KOV2DGeometricTextGP::UpValues up = run.GetUpValues();
    const KOVDrwComplexTextLineDef& on = lines_[std::size_t(line)];
    const float x = run.GetOrigin().x, y = stackScripts_ ? run.GetOrigin().y : on.origin.y;
    return {x + begin, x + end, y + (stackScripts_ ? up.bottom : on.bottom), y + (stackScripts_ ? up.top : on.top)};
}

KOVListVal<KOVMathPoint2Df> KOVDrwComplexTextRep::ValuateGunBoundingBox(int start, int end) const
{
    if (!isEdited_ || charEnds_.empty()) return {};
    const int total = std::max(charEnds_.back(), 1);
    const bool isCaret = end == 0, isBehindText = isCaret && start > total;
    if (isCaret) end = start;
    if (start > end) std::swap(start, end);
    start = std::clamp(start, 1, total);
    end = std::clamp(end, 1, total);

    // The selected part of each line, from the first to the last that has some.
    std::vector<KOV2DBoundingBox> boxes;
    int index = 0, before = 0;
    for (std::size_t line = 0; line < lines_.size(); ++line) {
        KOV2DBoundingBox box;
        for (const int next = index + lines_[line].gpCount; index < next; ++index) {
            const auto* run = KOVSysDynamicCast<KOV2DGeometricTextGP>(GetGP(index).GetObject());
            const int last = charEnds_[std::size_t(index)];
            if (run && last >= start && before < end)
                box.Join(GetBoxOfCharacters(int(line), *run, last - before, std::max(start - before, 1),
                                            std::min(end, last) - before));
            before = last;
        }
        if (!box.IsEmpty()) boxes.push_back(box);
    }
    if (boxes.empty()) return {};

    const KOV2DBoundingBox &first = boxes.front(), &last = boxes.back();
    if (isCaret) {
        const float x = isBehindText ? last.xmax : first.xmin;
        return {{x, first.ymax}, {x, first.ymin}};
    }
    if (boxes.size() == 1)
        return {{first.xmin, first.ymax}, {first.xmax, first.ymax}, {first.xmax, first.ymin}, {first.xmin, first.ymin}};

    // A staircase: from the first selected character to the end of the lines, from their beginning to the last one.
    const bool areTwo = boxes.size() == 2;
    float right = first.xmax, left = last.xmin;
    for (std::size_t i = 1; i < boxes.size(); ++i) {
        if (areTwo || i + 1 < boxes.size()) right = std::max(right, boxes[i].xmax);
        left = std::min(left, boxes[i].xmin);
    }
    const float upper = areTwo ? first.ymin : last.ymax;
    return {{first.xmin, first.ymax}, {right, first.ymax}, {right, upper},     {last.xmax, upper},
            {last.xmax, last.ymin},   {left, last.ymin},   {left, first.ymin}, {first.xmin, first.ymin}};
}
