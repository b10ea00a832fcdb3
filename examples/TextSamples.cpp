/*
 * Fills a view with groups of sample texts, each group drawn by a function of its own in a fixed
 * area given by coordinates. Plate holds the view and creates the texts; Sample wraps one text,
 * and its setters return the sample itself, so that a whole sample is written as one chain. A
 * chain starts from the font size set in the constructor and may override it. The groups do not
 * depend on each other's order, but shifting one can make it overlap a neighbour.
 */
#include "TextSamples.h"
#include "KOVAnnFrameFactory.h"
#include "KOVDrawingGeometry.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIContainer.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwText.h"
#include "KOVMath2D.h"
#include <cmath>

namespace {

/// A text in a view, with the short names that samples are written with.
class Sample {
public:
    Sample(const KOVISpecObject_var& view, double x, double y, const char* characters)
    {
        KOVBaseUnknown_var text;
        KOVIAnnTextFactory_var(view)->CreateText(KOVMathPoint2D(x, y), text);
        text_ = text;
        text_->SetStringAt(characters, 0, 0);
        Set(PropertyFontSize, 3.5);
    }
    // Positions count from 1 and include both ends; 0 and 0 stand for the whole text.
    template <class T> Sample& Set(KOVDrwTextProperty property, T value, int start = 0, int end = 0)
    {
        text_->SetParameterOnSubString(property, start, end, value);
        return *this;
    }
    /// Gives a property to each of the words in turn.
    Sample& Set(KOVDrwTextProperty property, int value, const char* word)
    {
        KOVUnicodeString all;
        text_->GetStringAt(all, 0, 0);
        // SearchSubString counts from 0 and positions from 1: in "bold italic" the word italic is
        // found at 5, so start is 6 and the end is 6 + 6 - 1 = 11. The word must occur in the
        // text.
        const int start = all.SearchSubString(word) + 1;
        return Set(property, value, start, start + KOVUnicodeString(word).GetLengthInChar() - 1);
    }
    template <class T> Sample& Set(KOVDrwTextSetting setting, T value)
    {
        text_->SetGlobalParameter(setting, value);
        return *this;
    }
    /// Symbols of the standard, each before a character.
    Sample& Insert(KOVUnicodeChar symbol, int position)
    {
        text_->InsertSymbol(KOVUnicodeString(symbol), position, 0, "");
        return *this;
    }
    Sample& Wrap(double width)
    {
        text_->SetWrappingWidth(KOVWrapped, width);
        return *this;
    }
    Sample& Turn(double angle)
    {
        text_->SetOrientation(angle);
        return *this;
    }
    Sample& Anchor(int point)
    {
        text_->SetAnchorPosition(KOVDrwAnchorPoint(point));
        return *this;
    }
    Sample& Frame(int type)
    {
        const KOVIDrwAnnFrame_var frame =
            KOVAnnFrameFactory::CreateFrame(KOVISpecObject_var(text_)->GetFeatContainer());
        frame->SetFrameType(KOVDrwFrameType(type));
        text_->SetGlobalFrame(frame);
        return *this;
    }

private:
    KOVIDrwText_var text_;
};

// Answers an int, because the Set that looks for a word takes one.
int Colour(unsigned red, unsigned green, unsigned blue)
{
    unsigned packed = 0;
    EncodeRGB(red, green, blue, packed);
    return int(packed);
}

class Plate {
public:
    explicit Plate(const KOVISpecObject_var& view) : view_(view) {}
    Sample Add(double x, double y, const char* characters) const { return Sample(view_, x, y, characters); }
    void AddTitle(double x, double y, const char* title) const
    {
        Add(x, y, title).Set(PropertyFontSize, 2.5).Set(PropertyItalic, 1);
    }
    void Mark(double x, double y) const { KOVDrawingGeometry(view_).AddPoint({x, y}); }

private:
    const KOVISpecObject_var view_;
};

void DrawCharacters(const Plate& plate)
{
    plate.AddTitle(25, 285, "Characters");
    double y = 279;
    for (double size : {2.5, 3.5, 5., 7.}) {
        plate.Add(25, y, "Flange 100 x 12").Set(PropertyFontSize, size);
        // Leaves more room below larger letters: size 2.5 takes 6.25 and size 7 takes 13.9. The
        // loop ends at y = 240.4, from which the rows below are measured.
        y -= 1.7 * size + 2;
    }
    plate.Add(25, y, "bold italic underlined overlined struck")
        .Set(PropertyBold, 1, "bold")
        .Set(PropertyItalic, 1, "italic")
        .Set(PropertyUnderline, 1, "underlined")
        .Set(PropertyOverline, 1, "overlined")
        .Set(PropertyStrikeThru, 1, "struck");
    plate.Add(25, y - 9, "red green blue")
        .Set(PropertyColor, Colour(200, 30, 30), "red")
        .Set(PropertyColor, Colour(20, 130, 40), "green")
        .Set(PropertyColor, Colour(30, 60, 200), "blue");
    plate.Add(80, y - 9, "another font").Set(PropertyFont, "Monospace");
    // Characters 2 and 7 are the digits after each A, and 16 is the 2 at the end.
    plate.Add(25, y - 18, "A1 + A2 = 30 cm2")
        .Set(PropertySubscript, 1, 2, 2)
        .Set(PropertySubscript, 1, 7, 7)
        .Set(PropertySuperscript, 1, 16, 16);
    // The +0.025 takes places 6 to 11 and is raised; the 0 at place 12 is lowered.
    plate.Add(80, y - 18, "40 H7+0.0250")
        .Set(PropertySuperscript, 1, 6, 11)
        .Set(PropertySubscript, 1, 12, 12)
        .Set(SettingTextBackField, 1);
    plate.Add(25, y - 27, "spaced").Set(PropertyCharacterSpacing, 0.4);
    plate.Add(60, y - 27, "narrow").Set(PropertyCharacterScale, 0.6);
    plate.Add(85, y - 27, "slanted").Set(SettingCharSlant, 20.);
    // The symbol further back goes in first; otherwise the one at 5 would push the 20 from place 7
    // to 8.
    plate.Add(25, y - 36, "4 x 9 20").Insert(u'\u21A7', 7).Insert(u'\u2300', 5);
    plate.Add(60, y - 36, "1:50").Insert(u'\u2333', 1);
    plate.Add(85, y - 36, "2 x 45\u00B0").Insert(u'\u2220', 1);
}

// A tab belongs to the word before it.
void DrawTabs(const Plate& plate)
{
    plate.Add(25, 196, "BoltM8 x 25\nNutM8").Set(PropertyTab, 1, "Bolt").Set(PropertyTab, 1, "Nut");
}

void DrawLines(const Plate& plate)
{
    const char* note = "Remove all burrs and break sharp edges. Surfaces without a symbol are left as delivered.";
    plate.AddTitle(150, 285, "Lines");
    double x = 150;
    for (int justification : {KOVJustifyLeft, KOVJustifyCenter, KOVJustifyRight}) {
        plate.Add(x, 274, note).Wrap(45).Set(PropertyJustification, justification).Frame(KOVFrameRectangle);
        // A wrapped text is 45 wide, which leaves 10 to the next one. The unwrapped texts below go
        // on from the last x, 315.
        x += 55;
    }
    plate.Add(x, 274, "Lines that\nstand\nfar apart").Set(SettingLineSpacing, 5.);
    plate.Add(x + 40, 274, "Lines that\nstand\nclose").Set(SettingLineSpacing, 0.5);
}

const char* GetFramedText(int shape)
{
    // These shapes have a line across the middle, so the text needs one line above it and one
    // below.
    return shape == KOVFrameScoredCircle || shape == KOVFrameScoredRectangle ? "A\n12" : "A 12";
}

void DrawFrames(const Plate& plate)
{
    plate.AddTitle(150, 227, "Frames that follow their text, and frames of fixed size");
    for (int fixed : {0, 1})
        for (int shape = KOVFrameRectangle; shape <= KOVFrameParallelogram; ++shape) {
            // Seven shapes to a row and three rows for each pass, so 21 shapes fit before the
            // passes overlap. Shape 9 in the second pass is in column 1 and row 1 + 3 = 4, at
            // (201, 111).
            const int column = (shape - 1) % 7, row = (shape - 1) / 7 + 3 * fixed;
            // Adding KOVFrameFixed to a shape gives its variant of fixed size.
            plate.Add(165 + 36 * column, 211 - 25 * row, GetFramedText(shape))
                .Set(PropertyJustification, KOVJustifyCenter)
                .Anchor(KOVAnchorMiddleCenter)
                .Frame(shape + fixed * KOVFrameFixed);
        }
}

void DrawFramedCharacters(const Plate& plate)
{
    plate.AddTitle(25, 178, "Frames around characters");
    // Counts the samples drawn and not the shapes, so that skipped shapes leave no gap in the
    // grid.
    int count = 0;
    for (int shape = KOVFrameRectangle; shape <= KOVFrameParallelogram; ++shape) {
        if (shape == KOVFrameSticking || shape == KOVFrameNota || shape == KOVFrameScoredRectangle)
            continue;                                // whole texts only
        if (shape == KOVFrameScoredCircle) continue; // would strike out a single line
        // Flags and half oblongs keep no distance at their straight side.
        const bool isStraightLeft = shape == KOVFrameRightFlag || shape == KOVFrameRightOblong,
                   isStraightRight = shape == KOVFrameLeftFlag || shape == KOVFrameLeftOblong;
        // A space inside the frame makes up for the missing distance: places 5 to 7 then hold "
        // A1" or "A1 ", while for the other shapes places 5 and 6 hold just "A1".
        const char* const characters = isStraightLeft ? "see  A1." : isStraightRight ? "see A1 ." : "see A1.";
        plate.Add(25 + 29 * (count % 4), 162 - 16 * (count / 4), characters)
            .Anchor(KOVAnchorMiddleLeft)
            .Set(PropertyFrame, shape, 5, isStraightLeft || isStraightRight ? 7 : 6)
            .Set(SettingSubTextFrame, 1);
        ++count;
    }
}

void DrawPlaces(const Plate& plate)
{
    plate.AddTitle(25, 68, "Turned texts stay legible");
    constexpr double Radius = 8;
    for (int angle = 0; angle < 360; angle += 45) {
        const double radians = angle * KOVPI / 180;
        // The texts start on a circle about (52, 38) and run outward, as they are anchored at
        // their left: the one at 90 degrees starts at (52, 46).
        plate.Add(52 + Radius * std::cos(radians), 38 + Radius * std::sin(radians), "turned")
            .Turn(angle)
            .Anchor(KOVAnchorMiddleLeft);
    }
    plate.AddTitle(240, 68, "Mirrored");
    for (int mirroring = 0; mirroring <= 3; ++mirroring)
        plate.Add(255 + 40 * mirroring, 58, "mirrored")
            .Anchor(KOVAnchorMiddleCenter)
            .Set(SettingAutoFlip, 0)
            .Set(SettingMirroring, mirroring);
    plate.AddTitle(95, 68, "Anchor points");
    for (int anchor = KOVAnchorTopLeft; anchor <= KOVAnchorBottomRight; ++anchor) {
        // The anchor values run down each column first: 6 has (6 - 1) / 3 = 1 and (6 - 1) % 3 = 2,
        // so it lies at (150, 27).
        const double x = 110 + 40 * ((anchor - 1) / 3), y = 55 - 14 * ((anchor - 1) % 3);
        plate.Mark(x, y);
        plate.Add(x, y, "anchor").Anchor(anchor);
    }
}

} // namespace

void MakeTextSamples(const KOVISpecObject_var& view)
{
    const Plate plate(view);
    DrawCharacters(plate);
    DrawTabs(plate);
    DrawLines(plate);
    DrawFrames(plate);
    DrawFramedCharacters(plate);
    DrawPlaces(plate);
}
