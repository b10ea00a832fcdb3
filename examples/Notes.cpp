#include "Notes.h"
#include "DftAssociativityMode.h"
#include "KOVIAnnApplicativeText.h"
#include "KOVIAnnBalloonFactory.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDftText.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextProperties.h"
#include "KOVMathTransformation2D.h"
#include "KOVPathElement.h"
#include "KOVRepPath.h"
#include "KOVSymbolType.h"
#include "KOVVisManager.h"

namespace {

/// Somebody who looks at the sheet and writes on it.
class Draughtsman {
public:
    explicit Draughtsman(const KOVISpecObject_var& sheet) { manager_->AttachTo(sheet.GetObject(), viewpoint_); }

    static KOVIDftText_var Write(const KOVISpecObject_var& view, const KOVMathPoint2D& place,
                                 const KOVUnicodeString& string, double size = 3.5)
    {
        KOVBaseUnknown_var made;
        if (Failed(KOVIAnnTextFactory_var(view)->CreateText(place, made))) return nullptr;
        const KOVIDftText_var text = made;
        text->SetString(string);
        KOVIDftTextProperties_var(text)->SetFontSize(size);
        return text;
    }

    /// A leader from the text to what is drawn at a point of the view.
    void Point(const KOVIDftText_var& text, const KOVMathPoint2D& head) const
    {
        const KOVBaseUnknown_var element = Find(KOVISpecObject_var(text)->GetFather(), head);
        KOVIDftLeader_var leader;
        KOVIDftElementWithLeader_var(text)->AddLeader(0, head, leader, KOVSymbolType(-1));
        leader->SetAssociativity(element.GetObject(), KOVLeaderPosition);
    }

    /// What is drawn at a point of a view.
    KOVBaseUnknown_var Find(const KOVISpecObject_var& view, const KOVMathPoint2D& point) const
    {
        const KOVMathPoint2D onSheet = KOVIDibPosition2D_var(view)->GetTransformation() * point;
        KOVPickPath picked;
        KOVPathElement path;
        if (viewpoint_->Pick({float(onSheet.GetX()), float(onSheet.GetY())}, 0.5f, picked))
            manager_->DecodeNextGraphicElement(picked, path);
        return path.GetLeaf();
    }

private:
    KOVVisManager* const manager_ = KOVVisManager::GetVisManager();
    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
};

/// Balloons on what is checked in each part.
void NumberFeatures(const KOVISpecObject_var& section)
{
    const struct {
        KOVMathPoint2D feature, place;
    } balloons[] = {{{6, 46}, {-8, 61}}, {{6, 37}, {16, 61}}, {{16, 24}, {38, 56}}, {{36, 0}, {66, 6}}};
    const KOVIAnnBalloonFactory_var factory = section;
    for (int number = 1; const auto& each : balloons) {
        KOVIDftBalloon_var balloon;
        factory->CreateBalloon(each.feature, each.place, KOVUnicodeString::BuildFromNum(number++), balloon);
    }
}

/// A text that follows the sheets and the title of the drawing.
void WriteReference(const KOVISpecObject_var& view, const KOVMathPoint2D& place)
{
    const KOVIDftText_var text = Draughtsman::Write(view, place, ", sheet  of ", 2.5);
    const KOVIDrwSubString_var caret = text;
    const KOVIAnnApplicativeText_var keys = text;
    // From the end on, so that what lies before stays where it is.
    for (const auto& [position, key] : {std::pair{13, "nbSheet"}, {9, "numSheet"}, {1, "Title"}}) {
        caret->SetSelection(position, 0, 0);
        keys->InsertAppKey(key);
    }
    caret->ResetSelection();
}

/// The properties of some characters of a text, found by what they say.
KOVIDftTextProperties_var GetWords(const KOVIDftText_var& text, const KOVUnicodeString& words)
{
    KOVUnicodeString all;
    text->GetString(all);
    const int before = all.SearchSubString(words);
    KOVIDftTextRange_var range;
    text->GetTextRange(range, before + 1, before + words.GetLengthInChar());
    return range;
}

/// Puts values of the bush where the text has a "#", in this order.
void ShowValues(const KOVIDftText_var& text, std::initializer_list<KOVIYubParm_var> values)
{
    const KOVIDrwSubString_var caret = text;
    for (const KOVIYubParm_var& value : values) {
        KOVUnicodeString all;
        text->GetString(all);
        const int place = all.SearchSubString("#") + 1;
        caret->SetSelection(place, place, 0);
        KOVIDrwParmLinks_var(text)->AddParameterLink(value.GetObject());
    }
    caret->ResetSelection();
}

void WriteGeneralNotes(const BushData& bush, const KOVISpecObject_var& view)
{
    const KOVIDftText_var notes =
        Draughtsman::Write(view, {0, 0},
                           "GENERAL NOTES\n"
                           "1. Material #, stress relieved before machining; finished mass #.\n"
                           "2. Remove burrs; break sharp edges 0.3 mm.\n"
                           "3. Surfaces without a symbol Ra 6.3.\n"
                           "4. Do not paint the bore or the ground face.\n"
                           "5. Check 1 to 4 on each part.");
    ShowValues(notes, {bush.material, bush.mass});
    notes->SetWrappingWidth(110);
    KOVIDftTextProperties_var(notes)->SetLineSpacing(0.8);
    const KOVIDftTextProperties_var title = GetWords(notes, "GENERAL NOTES"), warning = GetWords(notes, "Do not paint");
    title->SetFontSize(5);
    title->SetBold(true);
    warning->SetItalic(true);
    warning->SetColor(0xB01818FF);
    GetWords(notes, "EN-GJL-200")->SetFontName("Monospace");

    const KOVIDftText_var inspection = Draughtsman::Write(view, {122, -8}, "100 % INSPECTION\nOF THE BORE");
    const KOVIDftTextProperties_var look = inspection;
    look->SetJustification(KOVJustifyCenter);
    look->SetFrameType(KOVFrameRectangle);
    const KOVIDftText_var certificate = Draughtsman::Write(view, {122, -30}, "CERTIFICATE 3.1\nWITH EACH PART");
    KOVIDftTextProperties_var(certificate)->SetValue(inspection);
}

} // namespace

void AddNotes(const BushData& bush, const KOVISpecObject_var& sheet, const KOVISpecObject_var& front,
              const KOVISpecObject_var& section, const KOVISpecObject_var& generalNotes)
{
    const Draughtsman draughtsman(sheet);
    auto write = [&](const KOVISpecObject_var& view, const KOVMathPoint2D& place, const char* string,
                     const KOVMathPoint2D& head) {
        const KOVIDftText_var text = Draughtsman::Write(view, place, string);
        draughtsman.Point(text, head);
        return text;
    };
    const KOVIDftText_var holes = write(front, {52, 62}, "# x \u2300# EQUALLY SPACED\nON \u2300#", {22.7, 37}),
                          bore = write(section, {56, 30}, "\u2300# H7", {20, 16}),
                          chamfer = write(section, {58, -20}, "1 x 45\u00B0", {41.5, -16.5}),
                          ground = write(section, {-16, -48}, "GROUND FACE", {0, -30});
    for (double y : {65., -59.}) Draughtsman::Write(front, {-21, y}, "A", 5);
    const KOVIDftText_var title = Draughtsman::Write(section, {21, 70}, "SECTION A-A", 5);
    KOVIDftTextProperties_var(title)->SetAnchorPoint(KOVAnchorBottomCenter);
    for (const KOVIDftText_var& text : {holes, bore})
        KOVIDftTextProperties_var(text)->SetUnitDisplayMode(KOVUnitHidden);
    ShowValues(holes, {bush.holes, bush.holeDiameter, bush.holeCircle});
    ShowValues(bore, {bush.bore});

    // Second thoughts, with the notes in sight.
    bore->Move({0, 12}, DftAssociativityDefault);
    chamfer->SetString("1 x 45\u00B0\nBOTH ENDS");
    ground->SetOrientation(90);
    NumberFeatures(section);
    WriteGeneralNotes(bush, generalNotes);
    bush.material->Valuate("EN-GJL-250");
    WriteReference(generalNotes, {-211, 184});
    sheet->Update();
}
