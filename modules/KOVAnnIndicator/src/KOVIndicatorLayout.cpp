/*
 * Turns the rows of an indicator set into the drawing of an annotation: frames, symbols, captions
 * and an outline behind them. Build walks the rows from their start points, and each drawing step
 * begins at a shared current end, end_, and moves it to the right, so the order of the steps
 * decides the layout. Shapes are collected on the way and handed to the representation only at the
 * end, outline first, depending on the display mode. Points where leaders may attach and the ends
 * of the rows are written to the representation while the rows are laid out.
 */
#include "KOVIndicatorLayout.h"
#include "KOVCheck.h"
#include "KOVDibVisuToolbox.h"
#include "KOVFont.h"
#include "KOVIAnnIndicatorModel.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVMathConstant.h"
#include "KOVStoredText.h"

namespace {

// The casts are needed because braces refuse a narrowing from double to float.
KOVMathPoint2Df Round(const KOVMathPoint2D& point) { return {float(point.GetX()), float(point.GetY())}; }

/// How far the wedge of a plane reaches out of a row of that height.
float GetWedgeDepth(float height) { return height / 2 * float(std::tan(40 * KOVDegreeToRadian)); }

} // namespace

// The margin is half the text size and is used on both sides of a text: with a size of 3, a
// compartment is 3 wider than its text.
KOVIndicatorLayout::KOVIndicatorLayout(KOVAnnIndicatorSetRep& rep, bool isBold, float textSize,
                                       const KOVIDftAnnDataFromStd_var& standard, const KOVDrwComplexTextVisuData& data)
    : rep_(rep), standard_(standard), data_(data), margin_(textSize / 2)
{
    KOVDibVisuToolbox::SetVisualPriority(DftVisualAnnotation, lineLook_);
    KOVDibVisuToolbox::SetVisualPriority(DftVisualText, textLook_);
    textLook_.SetLineType(1);
    // Bold changes the text only; the frame lines keep their width.
    textLook_.SetWidth(isBold ? 3 : 1);
    for (KOVGraphicAttributeSet* look : {&lineLook_, &textLook_}) look->SetZBufferMode(unsigned(data.zBufferMode));
    symbolStyle_.height = textSize;
    symbolStyle_.spacing = 0.2f;
    symbolStyle_.symbolFont = data.symbolFontMode;
}

HRESULT KOVIndicatorLayout::Build(const KOVIAnnIndicatorSet_var& set, const KOVListValKOVMathPoint2D& rowPoints)
{
    int rows = 0;
    // Each row has an upper and a lower point, and lists count from 1: row 2 uses points 3 and 4.
    // A wrong number of points is refused before any is read.
    if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->GetNbRows(rows)) || !KOVCheckTrue(rowPoints.Size() == 2 * rows))
        return E_UNEXPECTED;
    for (int row = 1; row <= rows; ++row) AddRow(*set, row, Round(rowPoints[2 * row - 1]), Round(rowPoints[2 * row]));
    // Nothing is drawn, yet the row ends and the rows' attach points are already in the
    // representation.
    if (isEmpty_) return S_FALSE;

    // Added before the display mode is looked at, so an annotation that shows nothing still has
    // its outline.
    AddOutline();
    if (data_.textBoxDisplay == KOVShowNothing) return S_OK;
    rep_.AddChild(frames_);
    // Frames stay in this mode, while symbols and captions are left out.
    if (data_.textBoxDisplay == KOVShowGlobalBox) return S_OK;
    rep_.AddChild(symbols_);
    for (const KOVDrwComplexTextRep_var& caption : captions_) rep_.AddChild(caption);
    return S_OK;
}

void KOVIndicatorLayout::AddRow(KOVIAnnIndicatorSet& set, int row, Point upper, Point lower)
{
    int count = 0;
    // Returns before any point is appended. Start and end points have to stay in equal number,
    // since GetOutline pairs them by index.
    if (!KOVCheckSuccess(set.GetNbIndicators(row, count))) return;
    rowStartPoints_.Append(upper);
    rowStartPoints_.Append(lower);
    end_ = {upper, lower, {(upper.x + lower.x) / 2, (upper.y + lower.y) / 2}};

    for (int position = 1; position <= count; ++position) {
        KOVBaseUnknown_var indicator;
        // An indicator that can't be read is skipped and the others are still drawn; one that
        // succeeds is enough for the drawing not to be empty.
        if (KOVCheckSuccess(set.GetIndicator(row, position, indicator)) &&
            KOVCheckSuccess(AddAdjacentIndicator(indicator)))
            isEmpty_ = false;
    }
    KOVBaseUnknown_var indication;
    // A null indication is normal for a row that has none, so it is tested without being reported.
    if (KOVCheckSuccess(set.GetInlineIndication(row, indication)) && indication &&
        KOVCheckSuccess(AddInlineIndication(indication)))
        isEmpty_ = false;

    rep_.rowEndPoints_.Append(end_.upper);
    rep_.rowEndPoints_.Append(end_.lower);
    // Half the number of end points is the number of this row, so the middles of the rows stand
    // first in the list, in row order, before the attach points of the compartments. The first row
    // goes to place 1, the second to 4 / 2 = 2.
    rep_.attachPoints_.InsertAt(rep_.rowEndPoints_.Size() / 2, end_.middle);
}

HRESULT KOVIndicatorLayout::AddAdjacentIndicator(const KOVIAnnAdjacentIndicator_var& indicator)
{
    KOVAnnIndicatorType type{};
    bool hasCaption = false;
    KOVUnicodeString symbol;
    // Everything is asked before the first line is drawn, so an indicator that fails here leaves
    // no part behind.
    if (!KOVCheckHandle(indicator) || !KOVCheckSuccess(indicator->GetType(type)) ||
        !KOVCheckSuccess(indicator->HasCaption(hasCaption)) || !KOVCheckSuccess(indicator->GetSymbol(symbol)))
        return E_UNEXPECTED;

    DrawOpening(type);
    // Measures and places the symbol but leaves the end where it is. The caption is therefore
    // offset by this width, and DrawCompartments then moves the end past both.
    const float symbolWidth = AddSymbol(symbol);
    DrawCompartments(symbolWidth, hasCaption ? AddCaption(indicator, symbolWidth) : 0, true);
    DrawClosing(type);
    // The steps above move only the corners. The middle has to catch up, as the next indicator
    // takes it for the tip of its opening.
    end_.middle.x = end_.upper.x;
    return S_OK;
}

HRESULT KOVIndicatorLayout::AddInlineIndication(const KOVIAnnInlineIndication_var& indication)
{
    if (!KOVCheckHandle(indication)) return E_UNEXPECTED;
    const float width = AddCaption(indication, 0);
    // In this mode the captions are not shown, so a box marks the place of the text. Otherwise
    // only the room for it is taken.
    if (data_.textBoxDisplay == KOVShowGlobalBox)
        DrawCompartments(0, width, false);
    else
        MoveEnd(width);
    end_.middle.x += width;
    return S_OK;
}

/// What tells the kinds apart: planes have a wedge that points at what comes before, a collection plane a circle, a
/// direction an arrow.
void KOVIndicatorLayout::DrawOpening(KOVAnnIndicatorType type)
{
    const float height = end_.GetHeight();
    // Kept from before the end moves: it is where the opening touches what comes before.
    Point tip = end_.middle;
    switch (type) {
    case KOVIntersectionPlane:
    case KOVOrientationPlane:
        // The end moves first, so the lines run from the new corners back to the old middle. A row
        // 10 high has a wedge about 4.2 deep.
        MoveEnd(GetWedgeDepth(height));
        DrawLine({end_.upper, tip, end_.lower});
        break;
    case KOVCollectionPlane: {
        // The centre lies one radius to the right, so the circle touches both its neighbours. For
        // a height of 10 the radius is 3.5 and the end moves by 7.
        const float radius = 0.35f * height;
        frames_->AddGP(new KOV2DArcCircleGP({tip.x + radius, tip.y}, radius, 0, float(KOV2PI)), lineLook_);
        MoveEnd(2 * radius);
        break;
    }
    case KOVDirectionFeature: {
        // For a height of 10 the head takes 5 and the shaft 3.5, so the end moves by 8.5. The
        // shaft starts at the base of the head.
        const float head = height / 2, shaft = 0.35f * height;
        frames_->AddGP(new KOV2DArrowSymbolGP(tip, {-1, 0}, head, std::atan(0.3f), KOVSymbolFilledArrow), lineLook_);
        tip.x += head;
        DrawLine({tip, {tip.x + shaft, tip.y}});
        MoveEnd(head + shaft);
        break;
    }
    default:
        KOVCheckMessage("invalid AdjacentIndicatorType!");
        return;
    }
    // By now the end is where the first compartment begins; its middle and its end are added by
    // MoveEdge.
    rep_.attachPoints_.Append(end_.upper);
    rep_.attachPoints_.Append(end_.lower);
}

void KOVIndicatorLayout::DrawClosing(KOVAnnIndicatorType type)
{
    switch (type) {
    case KOVOrientationPlane: {
        // An orientation plane has a wedge on the right too. It is drawn before the end moves, so
        // that the next indicator starts at its tip.
        const float depth = GetWedgeDepth(end_.GetHeight());
        DrawLine({end_.upper, {end_.upper.x + depth, end_.middle.y}, end_.lower});
        MoveEnd(depth);
        break;
    }
    case KOVIntersectionPlane:
    case KOVCollectionPlane:
    case KOVDirectionFeature:
        break;
    default:
        KOVCheckMessage("invalid AdjacentIndicatorType!");
    }
}

float KOVIndicatorLayout::AddSymbol(const KOVUnicodeString& keyword)
{
    KOVUnicodeString font, symbol;
    // A width of 0 tells DrawCompartments to leave out the symbol's compartment.
    if (!KOVCheckHandle(standard_) || !KOVCheckSuccess(standard_->GetEngSymbolDefinition(keyword, font, symbol)))
        return 0;
    // A copy, so that the font mode set for one symbol does not carry over to the next.
    KOV2DGeometricTextGP::Style style = symbolStyle_;
    if (font == "SYM1.font") style.symbolFont = 1;
    // A blank keeps a text to measure, so the compartment is still drawn.
    if (symbol.IsEmpty()) symbol = " ";
    const KOVHandle<KOV2DGeometricTextGP> text(new KOV2DGeometricTextGP(
        {end_.upper.x + margin_, end_.lower.y + margin_}, symbol, KOVFont::sGetFont(font), style));
    symbols_->AddGP(text, textLook_);
    return text->GetBox().GetWidth() + 2 * margin_;
}

float KOVIndicatorLayout::AddCaption(const KOVIAnnIndicatorModel_var& model, float distance)
{
    if (!KOVCheckHandle(model)) return 0;
    const KOVBaseUnknown_var range = model->GetCaptionTextRange();
    if (!KOVCheckHandle(range)) return 0;
    const KOVStoredText text(range.GetObject());
    // A caption without text takes no room, even where the indicator says that it has one.
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return 0;
    const KOVDrwComplexTextRep_var caption =
        KOVDrwComplexTextRep::CreateTextRep(text.groups, text.GetHeader(), standard_, textLook_, data_,
                                            {end_.upper.x + distance + margin_, end_.lower.y + margin_});
    // Collected here and added by Build, since whether captions are shown depends on the display
    // mode.
    captions_.Append(caption);
    return caption->GetTextBox().GetWidth() + 2 * margin_;
}

/// Each has a width of 0 where there is none; the line between them is drawn once.
void KOVIndicatorLayout::DrawCompartments(float symbolWidth, float captionWidth, bool isAttachable)
{
    KOVListVal<Point> line{end_.lower, end_.upper};
    auto add = [&](float width) {
        MoveEdge(end_.upper, width, isAttachable);
        MoveEdge(end_.lower, width, isAttachable);
    };
    if (symbolWidth > 0) {
        const Point upper = end_.upper, lower = end_.lower;
        add(symbolWidth);
        // Runs round the compartment and ends at its upper right corner, where a caption's
        // compartment goes on: right, down and back to the lower right corner. Without a symbol,
        // the starting line from lower to upper is the caption's left side.
        line = {end_.upper, upper, lower, end_.lower, end_.upper};
    }
    if (captionWidth > 0) {
        const Point open = end_.lower;
        add(captionWidth);
        for (const Point& point : {end_.upper, end_.lower, open}) line.Append(point);
    }
    DrawLine(line);
}

void KOVIndicatorLayout::DrawLine(const KOVListVal<Point>& points)
{
    frames_->AddGP(new KOV2DLineGP(points, KOV2DLineGP::Polyline), lineLook_);
}

void KOVIndicatorLayout::MoveEnd(float width) { end_.upper.x += width, end_.lower.x += width; }

/// Leaders may attach to the middle and the end of a compartment.
void KOVIndicatorLayout::MoveEdge(Point& edge, float width, bool isAttachable)
{
    // Two half steps move the edge by the full width: 6 gives points at 3 and 6.
    for (int half = 1; half <= 2; ++half) {
        edge.x += width / 2;
        if (isAttachable) rep_.attachPoints_.Append(edge);
    }
}

/// Up along the beginnings of the rows and down along their ends. It leaves out the rows without indicators above and
/// below the others: they have no width, and the margin around such a line would cut into the next row.
KOVBlankingPolygon KOVIndicatorLayout::GetOutline() const
{
    const KOVListVal<Point>&starts = rowStartPoints_, &ends = rep_.rowEndPoints_;
    // Points come in pairs, so first stays on an upper and last on a lower one, and one row is
    // always left. With three rows and indicators only in the second, first goes from 1 to 3 and
    // last from 6 to 4. Empty rows in between are kept.
    int first = 1, last = starts.Size();
    while (first + 1 < last && starts[first].x == ends[first].x) first += 2;
    while (first + 1 < last && starts[last].x == ends[last].x) last -= 2;

    KOVBlankingPolygon outline;
    auto append = [&outline](Point point) { outline.insert(outline.end(), {point.x, point.y}); };
    // For points 3 and 4 the order is start 4, start 3, end 3, end 4, which goes round without
    // crossing.
    for (int i = last; i >= first; --i) append(starts[i]);
    for (int i = first; i <= last; ++i) append(ends[i]);
    return outline;
}

/// Behind everything else; it can be picked, and hides what lies below unless the annotation shows its background.
void KOVIndicatorLayout::AddOutline()
{
    // Without blanking, the polygon gets no margin and is a plain area.
    const bool isBlanking = data_.blankingMode != 0;
    KOVGraphicAttributeSet look = lineLook_;
    KOVDibVisuToolbox::SetVisualPriority(data_.blankingMode == 3 ? DftVisualFrame : DftVisualOutline, look);
    const KOVBlankingPolygon polygon =
        KOVDrwBlankingToolbox::GetBlankingPolygonFromPoints(GetOutline(), isBlanking ? float(data_.blankingMargin) : 0);
    const KOV2DCustomRep_var rep(new KOV2DCustomRep);
    // The polygon holds x and y in turn, so it has half as many points as numbers.
    rep->AddGP(new KOV2DPolygonGP(polygon.data(), int(polygon.size() / 2),
                                  isBlanking ? KOV2DPolygonGP::Blanking : KOV2DPolygonGP::Area),
               look);
    rep_.AddChild(rep);
    // Takes the points of all the rows that were laid out, also of those that the outline leaves
    // out. Each is a box without size.
    for (const auto* points : {&rowStartPoints_, &rep_.rowEndPoints_})
        for (const Point& point : *points) rep_.AddBoundingElement({point.x, point.x, point.y, point.y});
}
