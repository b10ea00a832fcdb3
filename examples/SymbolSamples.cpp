/*
 * Draws two rows of samples that place one valve symbol in different ways, once in a view of scale
 * 1 and once in a view of scale 2. MakeRow draws the valve a single time, into the first sample,
 * and hands that symbol as reference to later ones; a pair of valves then serves as reference for
 * an outer symbol. Samples keeps the position of the next sample and remembers the symbols, so
 * that leaders can be added at the end of the row.
 */
#include "SymbolSamples.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwArrowFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftArrow.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSymbolType.h"
#include "Signs.h"

namespace {

KOVIDftText_var Write(const KOVISpecObject_var& view, const KOVMathPoint2D& place, const char* string)
{
    KOVBaseUnknown_var text;
    KOVIAnnTextFactory_var(view)->CreateText(place, text);
    KOVIDftText_var(text)->SetString(string);
    KOVIDftTextProperties_var(text)->SetFontSize(2.5);
    return text;
}

/// A valve with its number, which can be read however the valve is turned, and the way that it lets pass.
void DrawValve(const KOVISpecObject_var& content)
{
    const KOVDrawingGeometry geometry(content);
    // The second and third corners are joined by a diagonal, so the closed outline crosses itself
    // at the origin and shows two triangles, tip to tip.
    geometry.AddPolyline({{-6, -3}, {-6, 3}, {6, -3}, {6, 3}}, true);
    geometry.AddLine({0, 0}, {0, 5}, {1, 1});
    geometry.AddLine({-2, 5}, {2, 5});
    KOVIDftTextProperties_var(Write(content, {0, 9}, "V1"))->SetAnchorPoint(KOVAnchorMiddleCenter);
    KOVIDftArrow_var way;
    KOVDrwArrowFactory(content.GetObject())
        .CreateDftArrow({6, -6}, {-6, -6}, way, KOVSymbolFilledArrow, KOVSymbolNone, nullptr, nullptr);
}

/// One row, with a name below each sample and a leader to each.
class Samples {
public:
    Samples(const KOVISpecObject_var& view, const char* title, double scale) : view_(view), scale_(scale)
    {
        Write(view_, At(-21, 26), title);
    }

    // Appends to shown_ and heads_ together, so that equal indexes mean the same sample, and moves
    // x_ on last, since the symbol, the name and the leader's head use the old value.
    KOVIAnn2DSymbol_var Add(const char* name, const KOVIAnn2DSymbol_var& reference = nullptr)
    {
        const KOVIAnn2DSymbol_var symbol = PlaceSymbol(view_, At(0, 0), reference);
        KOVIDftTextProperties_var(Write(view_, At(0, -24), name))->SetAnchorPoint(KOVAnchorTopCenter);
        shown_.Append(symbol);
        heads_.Append(At(-18, -18));
        x_ += 44;
        return symbol;
    }
    /// Once the symbols are as they stay.
    void AddLeaders() const
    {
        KOVIDftLeader_var leader;
        // Half of a line that is 6 mm long on the sheet at either scale.
        const KOVMathVector2D half(3 / scale_, 0);
        for (int i = 1; i <= shown_.Size(); ++i) {
            KOVDrawingGeometry(view_).AddLine(heads_[i] - half, heads_[i] + half);
            KOVIDftElementWithLeader_var(shown_[i])->AddLeader(0, heads_[i], leader, KOVSymbolFilledArrow);
        }
    }

private:
    // Takes millimetres on the sheet and divides by the scale, so both rows are spaced alike: with
    // x_ at 44 and scale 2, At(0, -24) gives (22, -12).
    KOVMathPoint2D At(double x, double y) const { return {(x_ + x) / scale_, y / scale_}; }

    const KOVISpecObject_var view_;
    const double scale_;
    double x_ = 0;
    KOVListVal<KOVIAnn2DSymbol_var> shown_;
    KOVListValKOVMathPoint2D heads_;
};

void MakeRow(const KOVISpecObject_var& view, const char* title, double scale)
{
    Samples samples(view, title, scale);
    const KOVIAnn2DSymbol_var valve = samples.Add("plain");
    DrawValve(valve->GetContent());
    samples.Add("1.5 times as large", valve)->SetScale(1.5, 1.5);
    samples.Add("turned", valve)->SetOrientation(35);
    KOVIDrwTextProperties_var(samples.Add("mirrored", valve))->SetMirroring(KOVMirroringHorizontal);
    KOVIDrwTextProperties_var(samples.Add("framed", valve))->SetFrameType(KOVFrameRectangle);
    const KOVIAnn2DSymbol_var follows = samples.Add("with the view's scale", valve);
    KOVIDrwTextProperties_var(follows)->SetScaleMode(KOVScaleApplied);

    const KOVIAnn2DSymbol_var pair = samples.Add("two in one");
    const KOVISpecObject_var content = pair->GetContent();
    PlaceSymbol(content, {-8, 0}, valve)->SetOrientation(90);
    PlaceSymbol(content, {8, 0}, valve)->SetScale(0.7, 0.7);
    KOVIDrwTextProperties_var(pair)->SetFrameType(KOVFrameRectangle);
    // Scales multiply and turns add up through the levels: the valve of 0.7 in pair is shown at
    // 0.7 x 0.8 = 0.56, and the one turned by 90 ends at 90 - 30 = 60 degrees.
    const KOVIAnn2DSymbol_var outer = samples.Add("three deep, turned");
    PlaceSymbol(outer->GetContent(), {0, 0}, pair)->SetScale(0.8, 0.8);
    outer->SetOrientation(-30);
    KOVIDrwTextProperties_var(outer)->SetFrameType(KOVFrameRectangle);
    samples.AddLeaders();
}

} // namespace

void MakeSymbolSamples(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet)
{
    // The last number must be the scale of the view, because Samples divides by it.
    MakeRow(drawing->CreateView(sheet, "1 : 1", 48, 240), "In a view at 1 : 1", 1);
    MakeRow(drawing->CreateView(sheet, "2 : 1", 48, 140, 2), "In a view at 2 : 1", 2);
    sheet->Update();
}
