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
#include "KOVIDrwText.h"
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
        KOVIDftElementWithLeader_var(text)->AddLeader(0, head, leader, KOVSymbolAutomatic);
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
    } balloons[] = {{{6, 47}, {-8, 61}}, {{5, 37}, {-14, 41}}, {{14, 22}, {16, 58}}, {{8, 6}, {-14, 10}}};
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
                           "3. Scale 1 : 1 unless marked.\n"
                           "4. Check items 1 to 4 on each part.\n"
                           "5  Do not paint the bore or the ground face.");
    ShowValues(notes, {bush.material, bush.mass});
    notes->SetWrappingWidth(110);
    KOVIDftTextProperties_var(notes)->SetLineSpacing(0.8);
    const KOVIDftTextProperties_var title = GetWords(notes, "GENERAL NOTES"), warning = GetWords(notes, "Do not paint");
    title->SetFontSize(5);
    title->SetBold(true);
    warning->SetItalic(true);
    warning->SetColor(0xB01818FF);
    GetWords(notes, "EN-GJL-200")->SetFontName("Monospace");

    // The number of the note that flags on the drawing refer to.
    KOVUnicodeString all;
    notes->GetString(all);
    const int number = all.SearchSubString("\n5  ") + 2;
    KOVIDrwText_var(notes)->SetParameterOnSubString(PropertyFrame, number, number, KOVFrameRightFlag);
}

void WriteTitle(const KOVISpecObject_var& view, const KOVMathPoint2D& place, const char* title)
{
    const KOVIDftText_var text = Draughtsman::Write(view, place, title, 5);
    const KOVIDftTextProperties_var properties = text;
    properties->SetAnchorPoint(KOVAnchorBottomCenter);
    properties->SetJustification(KOVJustifyCenter);
}

void WriteOnFront(const Draughtsman& draughtsman, const BushData& bush, const KOVISpecObject_var& view)
{
    const KOVIDftText_var holes = draughtsman.Write(view, {52, 62}, "# x \u2300# EQUALLY SPACED\nON \u2300#");
    for (const KOVMathPoint2D& hole : {KOVMathPoint2D(22.7, 37), {41.3, 3.9}}) draughtsman.Point(holes, hole);
    const KOVIDftText_var hub = draughtsman.Write(view, {-70, 60}, "\u2300#");
    draughtsman.Point(hub, {-19.8, 19.8});
    for (const KOVIDftText_var& text : {holes, hub}) KOVIDftTextProperties_var(text)->SetUnitDisplayMode(KOVUnitHidden);
    ShowValues(holes, {bush.holes, bush.holeDiameter, bush.holeCircle});
    ShowValues(hub, {bush.hub});
    draughtsman.Point(draughtsman.Write(view, {63, 9}, "FLAT 47 FROM AXIS\nBETWEEN TWO HOLES"), {43.4, -18.8});
    for (double y : {65., -59.}) draughtsman.Write(view, {-21, y}, "A", 5);
    draughtsman.Write(view, {56, -24}, "B", 5);
}

void WriteOnSection(const Draughtsman& draughtsman, const BushData& bush, const KOVISpecObject_var& view)
{
    WriteTitle(view, {21, 70}, "SECTION A-A");
    draughtsman.Write(view, {20, 39.5}, "Z", 5);
    const KOVIDftText_var bore = draughtsman.Write(view, {60, 17}, "\u2300# H7 +0.025 0");
    draughtsman.Point(bore, {37, 16});
    KOVIDftTextProperties_var(bore)->SetUnitDisplayMode(KOVUnitHidden);
    ShowValues(bore, {bush.bore});
    GetWords(bore, "+0.025")->SetSuperscript(true);
    GetWords(bore, " 0")->SetSubscript(true);

    const KOVIDftText_var inspection = draughtsman.Write(view, {64, 5}, "100 % INSPECTION\nOF THE BORE"),
                          chamfer = draughtsman.Write(view, {58, -24}, "1 x 45\u00B0"),
                          flag = draughtsman.Write(view, {-20, 27}, "5");
    const KOVIDftTextProperties_var look = inspection;
    look->SetJustification(KOVJustifyCenter);
    look->SetFrameType(KOVFrameRectangle);
    KOVIDftTextProperties_var(flag)->SetFrameType(KOVFrameRightFlag);
    draughtsman.Point(inspection, {34, -16});
    draughtsman.Point(chamfer, {41.5, -16.5});
    draughtsman.Point(flag, {0, 24});

    // Second thoughts, with the notes in sight.
    chamfer->SetString("1 x 45\u00B0\nBOTH ENDS");
    NumberFeatures(view);
}

/// The letters are as large as in the other views.
void WriteOnDetail(const Draughtsman& draughtsman, const KOVISpecObject_var& view)
{
    WriteTitle(view, {28, 38.5}, "DETAIL Z\n2 : 1");
    draughtsman.Point(draughtsman.Write(view, {36, 36}, "4 WIDE\n\u230050 h11"), {29.5, 25});
}

/// The texts stand upright on the sheet.
void WriteOnFlat(const Draughtsman& draughtsman, const KOVISpecObject_var& view)
{
    WriteTitle(view, {24.2, 8.2}, "VIEW B");
    const KOVIDftText_var thread = draughtsman.Write(view, {13.5, -15.3}, "M6 10");
    KOVIDftTextRange_var depth;
    thread->GetTextRange(depth, 4, 5);
    depth->InsertSymbol("<DEPTH>", 4);
    draughtsman.Point(thread, {0, -3});
    const KOVIDftText_var mark = draughtsman.Write(view, {-53.5, 48.8}, "LOT NUMBER");
    KOVIDftTextProperties_var(mark)->SetFrameType(KOVFrameRectangle);
    draughtsman.Point(mark, {-11, 6});
}

} // namespace

void AddNotes(const BushData& bush, const KOVISpecObject_var& sheet, const BushViews& views)
{
    const Draughtsman draughtsman(sheet);
    WriteOnFront(draughtsman, bush, views.front);
    WriteOnSection(draughtsman, bush, views.section);
    WriteOnDetail(draughtsman, views.detail);
    WriteOnFlat(draughtsman, views.flat);
    WriteGeneralNotes(bush, views.notes);
    bush.material->Valuate("EN-GJL-250");
    WriteReference(views.notes, {-1, 179});
    sheet->Update();
}
