/*
 * Draws the frame, the named fields at its sides and the title block of a sheet, and shows a note
 * that belongs to the model. AddSheetFrame creates one frame symbol in a background view and draws
 * everything into its content, so coordinates there count from the frame's lower left corner, not
 * from that of the sheet. NameFields, AddTitleBlock and the functions they call all draw into this
 * content, with texts made by WriteInSymbol. ShowModelNote stands apart and links a text in space
 * to one on paper.
 */
#include "Sheet.h"
#include "Bush.h"
#include "KOVIAnn2DProxy.h"
#include "KOVIAnn3DProxy.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnProxyFactory.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameFactory.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwSubString.h"
#include "KOVIMBDView.h"
#include "Signs.h"
#include <algorithm>
#include <cstring>

namespace {

constexpr KOVLineLook Thin{1, 1}, Outline{1, 2}, Thick{1, 4}, CentreLine{4, 1};
constexpr double Left = 15, Bottom = 5, Right = 5, Top = 5; ///< margins, one strip wider within
// Width of the band between the outer and the inner line of the frame, which holds the names of
// the fields.
constexpr double Strip = 5;

/// Two sides that face each other, in coordinates of the frame: along them, and across from one to the other.
struct Sides {
    double length, across;
    // Not half the length, as the margins differ: on a sheet 420 mm wide the frame is 400 long,
    // but the middle of the sheet is at 210 - 15 = 195.
    double middle; ///< that of the sheet
    bool areUpright;

    // Swaps the coordinates for upright sides, so that NameFields is written once for both
    // directions.
    KOVMathPoint2D GetPoint(double along, double from) const
    {
        return areUpright ? KOVMathPoint2D(from, along) : KOVMathPoint2D(along, from);
    }
};

/// Divides the strip into fields of 50 mm from the middle on; the outermost take what is left.
void NameFields(const KOVISpecObject_var& content, const Sides& sides, const char* names)
{
    constexpr double Field = 50;
    const KOVDrawingGeometry geometry(content);
    const int count = int(std::strlen(names));
    for (int i = 0; i < count; ++i) {
        // With 8 names, length 400 and middle 195, the first field would start at 195 - 200 = -5.
        // It is cut at the inner line, so it runs from 5 to 45 and its name stands at 25. The last
        // one runs from 345 to 395, with its name at 370.
        const double start = sides.middle + Field * (i - count / 2),
                     middle = (std::max(start, Strip) + std::min(start + Field, sides.length - Strip)) / 2;
        const char name[] = {names[i], '\0'};
        // The border at which this field starts is the middle of the sheet. An even number of
        // names leaves as many fields on both sides of it.
        const bool isCentringMark = i == count / 2;
        // The first value is the position of the side, the second the direction from there into
        // the sheet.
        for (const auto& [side, inwards] : {std::pair{0., 1}, {sides.across, -1}}) {
            WriteInSymbol(content, sides.GetPoint(middle, side + inwards * Strip / 2), name)
                ->SetAnchorPoint(KOVAnchorMiddleCenter);
            // The first field has its name but no line, since its start would lie at or beyond the
            // end of the frame.
            if (i == 0) continue;
            // An ordinary line crosses the strip, 5 mm; the centring mark is 10 mm long and so
            // reaches 5 mm past the inner line.
            const double end = side + inwards * Strip * (isCentringMark ? 2 : 1);
            geometry.AddLine(sides.GetPoint(start, side), sides.GetPoint(start, end), isCentringMark ? Thick : Thin);
        }
    }
}

// --- title block

/// A field, by its place from the block's lower left corner.
struct Field {
    double x, y, width, height;
    // An empty value makes AddTitleBlock draw the projection symbol in its place.
    const char *label, *value;
    double size = 3.5;
};

// The fields below have to fill this area without gaps, which nothing checks: rows of 10, 14 and
// 10 mm, each 180 wide, such as 124 + 32 + 24. The legend stands on top of the block, so its place
// depends on the height.
constexpr double BlockWidth = 180, BlockHeight = 34;
/// Values in angle brackets are those of the drawing.
constexpr Field Fields[] = {{0, 24, 60, 10, "Legal owner", "Example Works"},
                            {60, 24, 40, 10, "Created by", "A. Miller"},
                            {100, 24, 40, 10, "Approved by", "B. Carter"},
                            {140, 24, 40, 10, "General tolerances", "ISO 2768-mK"},
                            {0, 10, 124, 14, "Title", "<Title>", 5},
                            {124, 10, 32, 14, "Projection", ""},
                            {156, 10, 24, 14, "Scale", "1 : 1"},
                            {0, 0, 60, 10, "Drawing number", "FB-100"},
                            {60, 0, 24, 10, "Revision", "B"},
                            {84, 0, 40, 10, "Date of issue", "2026-03-02"},
                            {124, 0, 32, 10, "Format", "A3"},
                            {156, 0, 24, 10, "Sheet", "<numSheet> / <nbSheet>"}};

/// Writes a text in which a word in angle brackets stands for what the drawing says under that key.
void WriteValue(const KOVISpecObject_var& content, const KOVMathPoint2D& place, KOVUnicodeString value, double size)
{
    KOVListValKOVUnicodeString keys;
    KOVRawCollint positions;
    // Takes the keys out one by one and remembers where each belongs in the text that is left.
    // "<numSheet> / <nbSheet>" gives numSheet at 1, then nbSheet at 4, and leaves " / ". Each "<"
    // needs its ">" after it.
    for (int start; (start = value.SearchSubString("<")) >= 0;) {
        const int end = value.SearchSubString(">");
        keys.Append(value.GetSubString(start + 1, end - start - 1));
        positions.Append(start + 1);
        value = value.GetSubString(0, start) + value.GetSubString(end + 1);
    }
    // The converted string is a temporary that lives until the end of this statement, long enough
    // for the call.
    const KOVIDftTextProperties_var text = WriteInSymbol(content, place, value.ConvertToUTF8().c_str());
    text->SetFontSize(size);
    text->SetAnchorPoint(KOVAnchorBottomLeft);
    const KOVIDrwSubString_var caret = text;
    for (int i = keys.Size(); i >= 1; --i) { // so that what lies before stays where it is
        // Without an end the selection is only a caret, so the key is inserted and nothing is
        // replaced.
        caret->SetSelection(positions[i], 0, 0);
        KOVIAnnApplicativeText_var(text)->InsertAppKey(keys[i]);
    }
    caret->ResetSelection();
}

/// A cone and what is seen of it from the left, drawn at its right: first angle projection.
void DrawProjection(const KOVISpecObject_var& content, const KOVMathPoint2D& centre)
{
    constexpr double Small = 1.75, Large = 3.5, Length = 7, Gap = 2;
    const KOVDrawingGeometry geometry(content);
    auto at = [&](double x, double y) { return centre + KOVMathVector2D(x, y); };
    const double left = -Length - Gap, right = -Gap, circles = Gap + Large;
    geometry.AddPolyline({at(left, -Small), at(right, -Large), at(right, Large), at(left, Small)}, true, Outline);
    for (double radius : {Small, Large}) geometry.AddCircle(at(circles, 0), radius, Outline);
    geometry.AddLine(at(left - 1, 0), at(right + 1, 0), CentreLine);
    geometry.AddLine(at(circles - Large - 1, 0), at(circles + Large + 1, 0), CentreLine);
    geometry.AddLine(at(circles, -Large - 1), at(circles, Large + 1), CentreLine);
}

void AddTitleBlock(const KOVISpecObject_var& content, const KOVMathPoint2D& corner)
{
    const KOVDrawingGeometry geometry(content);
    auto addBox = [&](double x, double y, double width, double height, const KOVLineLook& look) {
        const KOVMathPoint2D start = corner + KOVMathVector2D(x, y);
        const KOVMathVector2D right(width, 0), up(0, height);
        geometry.AddPolyline({start, start + right, start + right + up, start + up}, true, look);
    };
    for (const Field& field : Fields) {
        constexpr double Margin = 1.5;
        addBox(field.x, field.y, field.width, field.height, Thin);
        const KOVMathPoint2D place = corner + KOVMathVector2D(field.x + Margin, field.y);
        WriteInSymbol(content, place + KOVMathVector2D(0, field.height - 1), field.label)->SetFontSize(1.8);
        // Tests the first character, so an empty string counts as no value.
        if (*field.value)
            WriteValue(content, place + KOVMathVector2D(0, Margin / 2), field.value, field.size);
        else
            DrawProjection(content,
                           corner + KOVMathVector2D(field.x + field.width / 2, field.y + field.height / 2 - 1));
    }
    // Drawn last, so that the thick outline lies over the thin sides of the outer fields.
    addBox(0, 0, BlockWidth, BlockHeight, Thick);
}

} // namespace

void AddSheetFrame(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, double sheetWidth,
                   double sheetHeight)
{
    const KOVISpecObject_var background = drawing->CreateView(sheet, "Background", 0, 0, 1, "DifBackgroundView");
    KOVIAnnSheetFrame_var made;
    KOVIAnnSheetFrameFactory_var(background)->CreateSheetFrame(made);
    const KOVIAnn2DSymbol_var frame = made;
    frame->SetPosition(Left, Bottom); // of its lower left corner

    const KOVISpecObject_var content = frame->GetContent();
    const double width = sheetWidth - Left - Right, height = sheetHeight - Bottom - Top;
    for (const auto& [inset, look] : {std::pair{0., Thin}, {Strip, Thick}})
        KOVDrawingGeometry(content).AddPolyline(
            {{inset, inset}, {width - inset, inset}, {width - inset, height - inset}, {inset, height - inset}}, true,
            look);
    NameFields(content, {width, height, sheetWidth / 2 - Left, false}, "12345678");
    // For the upright sides length and distance change places. Names run from the bottom up, so
    // "F" is lowest and "A" at the top.
    NameFields(content, {height, width, sheetHeight / 2 - Bottom, true}, "FEDCBA");
    // The block fits into the lower right corner of the inner line: for a width of 400 it starts
    // at 400 - 5 - 180 = 215 and ends at 395.
    AddTitleBlock(content, {width - Strip - BlockWidth, Strip});
}

void ShowModelNote(const KOVDrawingDocument_var& drawing, const KOVISpecObject_var& sheet, const KOVMathPoint2D& place)
{
    const KOVISpecObject_var model = drawing->GetContainer()->CreateFeature("DifMBDApplicativeView"),
                             capture = drawing->CreateView(sheet, "Model", place.GetX(), place.GetY(), 1,
                                                           "DifCaptureApplicativeView");
    const KOVIAnnProxyFactory_var proxies = capture;
    KOVIAnn3DProxy_var inSpace;
    proxies->CreateAnn3DProxyText(0.05, 0.95, model, inSpace);
    KOVIDrwAnnotation_var annotation;
    // Gives the text behind the proxy in space. Both strings are set through it, and none through
    // the proxy on paper.
    inSpace->GetProxyOf(annotation);
    const KOVIDftText_var note = annotation;
    note->SetString("MODEL FB-100, REVISION A");
    KOVIDftTextProperties_var(note)->SetFrameType(KOVFrameRectangle);
    KOVIDftTextProperties_var(note)->SetAnchorPoint(KOVAnchorBottomLeft);

    KOVIAnn2DProxy_var onPaper;
    // Made from the proxy in space instead of a text of its own, which is what ties the paper to
    // the model.
    proxies->CreateAnn2DProxyText(0, 0, inSpace, onPaper);
    note->SetString("MODEL FB-100, REVISION B\nDIMENSIONS NOT SHOWN: SEE MODEL"); // the drawing follows
}
