/*
 * Writes texts, leaders and balloons into the views of the bush, and general notes beside them. A
 * Draughtsman writes a text, picks what is drawn where its leader ends and ties the leader to that
 * element; ShowValues links parameters into a text, and GetWords gives access to some of its
 * characters. AddNotes makes one Draughtsman for the sheet and hands it to a function for each
 * view. What the leaders point at must already be drawn when AddNotes is called, because it is
 * found by picking, not by name.
 */
#include "Notes.h"
#include "Bush.h"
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
    // Both members are initialised before this body runs. The viewpoint has to be attached to the
    // sheet before Find can pick in it.
    explicit Draughtsman(const KOVISpecObject_var& sheet) { manager_->AttachTo(sheet.GetObject(), viewpoint_); }

    // Static because it needs no viewpoint, so the general notes are written without a
    // Draughtsman. Returns a null handle if the text can't be created.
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
    void Point(const KOVIDftText_var& text, const KOVMathPoint2D& head,
               KOVSymbolType symbol = KOVSymbolFilledArrow) const
    {
        // The father of the text is the view it was written in, so the head is given in the
        // coordinates of that view.
        const KOVBaseUnknown_var element = Find(KOVISpecObject_var(text)->GetFather(), head);
        KOVIDftLeader_var leader;
        KOVIDftElementWithLeader_var(text)->AddLeader(0, head, leader, symbol);
        // Comes after AddLeader, which fills in the leader. The tie to the picked element is what
        // lets the leader follow it.
        leader->SetAssociativity(element.GetObject(), KOVLeaderPosition);
    }

    /// What is drawn at a point of a view.
    KOVBaseUnknown_var Find(const KOVISpecObject_var& view, const KOVMathPoint2D& point) const
    {
        // Picking works on the sheet, while callers give points of a view. The transformation of
        // the view takes care of its place, scale and turn, so the same code serves the detail at
        // 2 : 1.
        const KOVMathPoint2D onSheet = KOVIDibPosition2D_var(view)->GetTransformation() * point;
        KOVPickPath picked;
        KOVPathElement path;
        // The pick reaches 0.5 around the point, so a head need not be exactly on a line. If
        // nothing is hit, the path stays as it was constructed and its leaf is returned.
        if (viewpoint_->Pick({float(onSheet.GetX()), float(onSheet.GetY())}, 0.5f, picked))
            manager_->DecodeNextGraphicElement(picked, path);
        return path.GetLeaf();
    }

private:
    KOVVisManager* const manager_ = KOVVisManager::GetVisManager();
    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
};

/// A balloon where a part is fitted, with its item number in the parts list.
void NumberPart(const KOVISpecObject_var& view, int item, const KOVMathPoint2D& fitted, const KOVMathPoint2D& place)
{
    KOVIDftBalloon_var balloon;
    KOVIAnnBalloonFactory_var(view)->CreateBalloon(fitted, place, KOVUnicodeString::BuildFromNum(item), balloon);
}

/// The properties of some characters of a text, found by what they say.
KOVIDftTextProperties_var GetWords(const KOVIDftText_var& text, const KOVUnicodeString& words)
{
    KOVUnicodeString all;
    text->GetString(all);
    // The search counts from 0 and text ranges count from 1, both ends included: "GENERAL NOTES"
    // is found at 0, has 13 characters and gives the range 1 to 13. The words must be in the text.
    const int before = all.SearchSubString(words);
    KOVIDftTextRange_var range;
    text->GetTextRange(range, before + 1, before + words.GetLengthInChar());
    return range;
}

/// Puts values of the bush where the text has a "#", in this order.
void ShowValues(const KOVIDftText_var& text, std::initializer_list<KOVIYubParm_var> values)
{
    // Another interface of the same text, which holds the selection that AddParameterLink works
    // on.
    const KOVIDrwSubString_var caret = text;
    for (const KOVIYubParm_var& value : values) {
        KOVUnicodeString all;
        // Read again for each value, because the one before has taken the place of its "#" and
        // moved what follows. The first "#" left is then the next one to fill, so the text needs
        // as many as there are values, and no value may contain one itself.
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
                           "3. Deliver with items 1 to 3.\n"
                           " 4  Do not paint the bore or the ground face.");
    // Done before any words are looked up, so that the positions found below are those of the
    // finished text. The mass keeps its unit, unlike the values on the views.
    ShowValues(notes, {bush.material, bush.mass});
    notes->SetWrappingWidth(110);
    KOVIDftTextProperties_var(notes)->SetLineSpacing(0.8);
    const KOVIDftTextProperties_var title = GetWords(notes, "GENERAL NOTES"), warning = GetWords(notes, "Do not paint");
    title->SetFontSize(5);
    title->SetBold(true);
    warning->SetItalic(true);
    warning->SetColor(0xB01818FF);
    // This name isn't in the string above but comes with the linked material, which must still
    // have this value here. That is why AddNotes changes the material later.
    GetWords(notes, "EN-GJL-200")->SetFontName("Monospace");

    // The number of the note that flags on the drawing refer to. A flag keeps no distance at its straight side, so the
    // blank belongs to it.
    KOVUnicodeString all;
    notes->GetString(all);
    // The line break is found at p, counted from 0, so it is character p + 1, the blank p + 2 and
    // the "4" p + 3. The range number to number + 1 covers the blank and the "4".
    const int number = all.SearchSubString("\n 4  ") + 2;
    KOVIDrwText_var(notes)->SetParameterOnSubString(PropertyFrame, number, number + 1, KOVFrameRightFlag);
}

void WriteTitle(const KOVISpecObject_var& view, const KOVMathPoint2D& place, const char* title)
{
    const KOVIDftText_var text = Draughtsman::Write(view, place, title, 5);
    const KOVIDftTextProperties_var properties = text;
    // The place is the middle of the title's lower edge, whatever its length; the justification on
    // the next line only centres lines among themselves.
    properties->SetAnchorPoint(KOVAnchorBottomCenter);
    properties->SetJustification(KOVJustifyCenter);
}

void WriteOnFront(const Draughtsman& draughtsman, const BushData& bush, const KOVISpecObject_var& view)
{
    const KOVIDftText_var holes = draughtsman.Write(view, {52, 62}, "# x \u2300# EQUALLY SPACED\nON \u2300#");
    // One text with two leaders, each tied to what is picked at its own hole.
    for (const KOVMathPoint2D& hole : {KOVMathPoint2D(22.7, 37), {41.3, 3.9}}) draughtsman.Point(holes, hole);
    const KOVIDftText_var hub = draughtsman.Write(view, {-70, 60}, "\u2300#");
    // 19.8 times the root of 2 is 28.0, so the head is 28 mm from the axis, up and to the left.
    draughtsman.Point(hub, {-19.8, 19.8});
    for (const KOVIDftText_var& text : {holes, hub}) KOVIDftTextProperties_var(text)->SetUnitDisplayMode(KOVUnitHidden);
    ShowValues(holes, {bush.holes, bush.holeDiameter, bush.holeCircle});
    ShowValues(hub, {bush.hub});
    draughtsman.Point(draughtsman.Write(view, {63, 9}, "FLAT 47 FROM AXIS\nBETWEEN TWO HOLES"), {43.4, -18.8});
    // These letters and the "B" below are repeated in the titles of the section and the flat;
    // change them together.
    for (double y : {65., -59.}) draughtsman.Write(view, {-21, y}, "A", 5);
    draughtsman.Write(view, {56, -24}, "B", 5);
}

void WriteOnSection(const Draughtsman& draughtsman, const BushData& bush, const KOVISpecObject_var& view)
{
    WriteTitle(view, {21, 62}, "A-A");
    draughtsman.Write(view, {20, 39.5}, "Z", 5);
    const KOVIDftText_var inspection = draughtsman.Write(view, {72, 6}, "100 % INSPECTION\nOF \u2300#"),
                          chamfer = draughtsman.Write(view, {60, -38}, "1 x 45\u00B0"),
                          flag = draughtsman.Write(view, {-20, 27}, "4");
    KOVIDftTextProperties_var(inspection)->SetUnitDisplayMode(KOVUnitHidden);
    ShowValues(inspection, {bush.bore});
    const KOVIDftTextProperties_var look = inspection;
    look->SetJustification(KOVJustifyCenter);
    look->SetFrameType(KOVFrameRectangle);
    // The same frame as on the number of note 4 in the general notes, which this flag refers to.
    KOVIDftTextProperties_var(flag)->SetFrameType(KOVFrameRightFlag);
    draughtsman.Point(inspection, {58, 3}, KOVSymbolNone); // on the line of a dimension
    draughtsman.Point(chamfer, {41.5, -16.5});
    draughtsman.Point(flag, {0, 24});

    // Second thoughts, with the notes in sight.
    chamfer->SetString("1 x 45\u00B0\nBOTH ENDS");
    // Items 2 and 3 are numbered here and item 1 on the flat; note 3 names all three.
    NumberPart(view, 2, {4, 37}, {-14, 41});
    NumberPart(view, 3, {30, -26}, {33, -44});
}

/// The letters are as large as in the other views.
void WriteOnDetail(const Draughtsman& draughtsman, const KOVISpecObject_var& view)
{
    WriteTitle(view, {29.6, 43}, "Z (2 : 1)");
    const KOVIDftText_var groove = draughtsman.Write(view, {35.7, 39}, "\u230050 h11 0 -0.16");
    // The blank is part of what is searched: "0" alone would be found first in "50". The words
    // start at 7, counted from 0, which gives the range 8 to 9.
    GetWords(groove, " 0")->SetSuperscript(true);
    GetWords(groove, " -0.16")->SetSubscript(true);
    draughtsman.Point(groove, {29.9, Bush::GrooveRadius});
}

/// The texts stand upright on the sheet.
void WriteOnFlat(const Draughtsman& draughtsman, const KOVISpecObject_var& view)
{
    WriteTitle(view, {24.2, 8.2}, "B");
    NumberPart(view, 1, KOVMathO2D, {-2.6, -23.5});
    const KOVIDftText_var thread = draughtsman.Write(view, {13.5, -15.3}, "M6 10");
    KOVIDftTextRange_var depth;
    // Counted from 1, "M6 " takes 1 to 3, so 4 to 5 is the "10". These numbers depend on the
    // string above.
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
    // Set after the notes are written, because WriteGeneralNotes looks for the former value. The
    // text is linked to the parameter and shows the new one without being written again.
    bush.material->Valuate("EN-GJL-250");
    sheet->Update();
}
