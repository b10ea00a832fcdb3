/*
 * Draws 2D symbols and checks the result in two ways: as SVG text, compared between screen and
 * paper or between fresh and earlier drawn reps, and through a viewpoint that picks and highlights
 * points. SymbolVisu fills a view with nested symbols and prints the sheet; SymbolExtensionLines
 * reads line ends out of a symbol's rep; SymbolPick sends points of the view through a viewpoint
 * on the sheet and decodes what is hit. Tests usually change the model, update the sheet and then
 * draw. Where a test draws without an update in between, the drawing has to follow the change by
 * itself.
 */
#include "DrawnSymbols.h"
#include "ExpectNear.h"
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnSelectionHelper.h"
#include "KOVAssProjectingMode.h"
#include "KOVDibAnnServices.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVIActivate.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnEltWithEAAttribute.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIAnnSubString.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwTable.h"
#include "KOVImagePath.h"
#include "KOVIOsmExtendable.h"
#include "KOVIPathObject.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVPixelImage.h"
#include "KOVPlacement.h"
#include "KOVPrint.h"
#include "KOVRepPath.h"
#include "KOVVisManager.h"
#include "StubKOVIAnnExtensionBehavior.h"
#include "StubKOVIDftAnnotationAppExtension.h"
#include <functional>

// Of these tests, only ShowsNoPictureWhereAnApplicationForbidsIt makes objects of these two types,
// so the stubs that are tied to them at the end leave the symbols of the other tests alone.
KOV_TEST_TYPE(ExtendedSymbol, "DrwAnnSymbol")
KOV_TEST_TYPE(Application, "AnnShapeElement3D")

namespace {

// Answers true so that a symbol of type ExtendedSymbol may be given the extension that carries
// NoPicture.
class Extensions : public StubKOVIAnnExtensionBehavior<> {
public:
    using StubKOVIAnnExtensionBehavior::StubKOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return true; }
};

/// Allows no picture, as what it isn't asked for answers false.
class NoPicture : public StubKOVIDftAnnotationAppExtension<> {
public:
    using StubKOVIDftAnnotationAppExtension::StubKOVIDftAnnotationAppExtension;
};

/// A framed symbol with a text, a leader and another symbol, which is turned and has a text and a leader too.
class SymbolVisu : public DrawnSymbols {
protected:
    // Handles to what Fill has made, so that a test can change one part and leave the others as
    // they are.
    struct Parts {
        KOVIAnn2DSymbol_var symbol, inner;
        KOVIDrwText_var text, innerText;
        KOVISpecObject_var line;
    };
    Parts Fill() const
    {
        // Positions nest: the outer symbol is placed in the view, its text, line and inner symbol
        // in its content, and the inner text in the content of the inner symbol. A change deep
        // inside therefore has to reach the sheet through two symbols. The master is set after the
        // inner text exists, as it refers to it.
        Parts parts;
        parts.symbol = AddSymbol(view_, {10, 20});
        KOVIDrwTextProperties_var(parts.symbol)->SetFrameType(KOVFrameRectangle);
        AddLeader(parts.symbol, 0, {60, 70});
        const KOVISpecObject_var content = GetContent(parts.symbol);
        parts.text = AddText(content, {3, 5}, "One");
        parts.line = KOVDrawingGeometry(content).AddLine({-5, 1}, {3, 9});
        parts.inner = AddSymbol(content, {5, -8});
        parts.inner->SetOrientation(20);
        parts.innerText = AddText(GetContent(parts.inner), {2, 5}, "In");
        parts.inner->SetMaster(parts.innerText.GetObject());
        AddLeader(parts.inner, 0, {30, -20});
        return parts;
    }
    // The page size is the same for each print, so two pages can be compared as whole strings.
    std::string Print(const KOVRep_var& rep) const { return KOVMakeSVG({rep, 420, 297}); }
    // Takes the rep that the sheet gives for display. It may have been asked for before, so the
    // tests use it to see whether an earlier drawing keeps up with the model.
    std::string PrintScreen() const { return Print(KOVI2DGeoVisu_var(sheet_)->GiveRep()); }
    // Has the sheet build its rep for printing, which serves as the reference for what the screen
    // should show.
    std::string PrintPaper() const { return Print(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()); }
};

/// What is shown follows each change, to what it would have been if nobody had looked before.
TEST_F(SymbolVisu, FollowsWhatChanges)
{
    using Change = std::function<void(const Parts&)>;
    // Each entry has a name for failure messages and a change to freshly filled parts. An entry
    // must alter the drawing visibly, or the comparison with the page before it fails, and it must
    // leave the outer symbol in place, as the loop deletes that itself.
    const std::pair<const char*, Change> changes[] = {
        {"move", [](const Parts& parts) { parts.symbol->Move(7, -3); }},
        {"turn", [](const Parts& parts) { parts.symbol->SetOrientation(40); }},
        {"scale", [](const Parts& parts) { parts.symbol->SetScale(2, 2); }},
        {"scale with the view",
         [](const Parts& parts) { KOVIDrwTextProperties_var(parts.symbol)->SetScaleMode(KOVScaleApplied); }},
        {"mirror",
         [](const Parts& parts) { KOVIDrwTextProperties_var(parts.symbol)->SetMirroring(KOVMirroringHorizontal); }},
        {"text", [](const Parts& parts) { KOVIDftText_var(parts.text)->SetString("Something longer"); }},
        {"move a text", [](const Parts& parts) { parts.text->Move(20, 10); }},
        {"text inside", [](const Parts& parts) { KOVIDftText_var(parts.innerText)->SetString("Something longer"); }},
        {"move inside", [](const Parts& parts) { parts.innerText->Move(20, 10); }},
        {"move the inner symbol", [](const Parts& parts) { parts.inner->Move(-20, 10); }},
        {"geometry",
         [](const Parts& parts) {
             KOVDrawingGeometry::Move(parts.line, {-10, 10});
         }},
        {"more geometry",
         [](const Parts& parts) {
             KOVDrawingGeometry(GetContent(parts.inner)).AddLine({0, 0}, {30, 30});
         }},
        {"master", [](const Parts& parts) { parts.symbol->SetMaster(parts.text.GetObject()); }},
        {"frame", [](const Parts& parts) { KOVIDrwTextProperties_var(parts.symbol)->SetFrameType(KOVFrameCircle); }},
        {"leader",
         [](const Parts& parts) {
             AddLeader(parts.inner, 0, {-40, -20});
         }},
        {"deletion", [](const Parts& parts) { KOVAnnModelToolbox::DeleteSpec(parts.text.GetObject()); }},
    };
    for (const auto& [name, change] : changes) {
        std::string shown[2];
        // The flag is also the index into shown: the first pass changes symbols that were never
        // drawn, the second draws them first, so that reps from before the change exist.
        for (const bool looksBefore : {false, true}) {
            const Parts parts = Fill();
            sheet_->Update();
            // Without a look this stays empty, and the EXPECT_NE below then only says that
            // something was drawn. With a look it holds the page before the change, which must
            // differ.
            const std::string before = looksBefore ? PrintScreen() : std::string();
            change(parts);
            sheet_->Update();
            shown[looksBefore] = PrintScreen();
            EXPECT_NE(shown[looksBefore], before) << name;
            EXPECT_EQ(shown[looksBefore], PrintPaper()) << name << ", on paper";
            // The next pass fills the view again. A symbol left over would be drawn as well and
            // make the two pages differ.
            KOVAnnModelToolbox::DeleteSpec(parts.symbol.GetObject());
        }
        // Compared as a bool, so that a failure gives the name of the change rather than two whole
        // pages of SVG.
        EXPECT_TRUE(shown[0] == shown[1]) << name;
    }
}

// The symbol is seen twice, in its view and in a ditto of that view. Deleting it has to clear both
// from a viewpoint that has drawn them already, without an update of the sheet.
TEST_F(SymbolVisu, GoesFromDittosToo)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 250, 50), view_, {});
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint);
    // The result is dropped on purpose: the call makes the viewpoint draw the symbol and its
    // ditto, so that there is something to go when the symbol is deleted.
    viewpoint->GetRep();
    KOVAnnModelToolbox::DeleteSpec(symbol.GetObject());
    EXPECT_EQ(Print(viewpoint->GetRep()), PrintPaper());
}

// Turning a label into a plain symbol must not alter its look. The page is taken while the label
// still follows its definition, and both paper and screen have to give the same string afterwards.
TEST_F(SymbolVisu, IsThatOfALabelUntilItIsAPlainSymbol)
{
    const KOVIAnn2DSymbol_var definition = AddSymbol(view_, {10, 20});
    KOVBaseUnknown_var label;
    // Away from the definition at (10, 20), so the page shows both side by side.
    const KOVMathPoint2D place(40, 20);
    ASSERT_EQ(
        KOVIAnnLabelInstanceFactory_var(view_)->CreateLabelInstance(&place, nullptr, definition.GetObject(), label),
        S_OK);
    sheet_->Update();
    const std::string before = PrintScreen();
    EXPECT_EQ(KOVIAnn2DSymbol_var(label)->SynchronizeWithLabelImport(1), S_OK);
    sheet_->Update();
    EXPECT_EQ(PrintPaper(), before);
    EXPECT_EQ(PrintScreen(), before);
}

/// A ditto in the symbol, and one that shows its content.
TEST_F(SymbolVisu, FollowsHowDittosArePlaced)
{
    // The detail holds a note with a leader, and the symbol's content holds a table, so a ditto
    // has to carry more than plain lines to its new place.
    const KOVISpecObject_var detail = drawing_->CreateView(sheet_, "", 250, 50, 1, "DrwDetail"),
                             content = GetContent(AddSymbol(view_, {10, 20}));
    KOVIDrwLeader_var leader;
    KOVIDrwEltWithLeader_var(AddText(detail, {5, 5}, "Note"))->AddLeader(0, {50, 50}, KOVSymbolFilledArrow, leader);
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(content)->CreateTable({3, 40}, 1, 1, {"c"}, table);
    // Both dittos are made before the first pass, as the list is built as a whole: one lies inside
    // the symbol and shows the detail, the other lies in a view and shows the symbol's content,
    // including the first ditto.
    for (const KOVISpecObject_var& ditto :
         {KOVDrawingDitto::Create(content, detail, {}),
          KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 9, 9), content, {})}) {
        sheet_->Update();
        // Draws the ditto at its old place, so that the new placement meets a rep that exists
        // already.
        PrintScreen();
        KOVDrawingDitto::Place(ditto, KOVMathTransformation2D::Rotation(KOVMathO2D, 3) *
                                          KOVMathTransformation2D::Scaling(KOVMathO2D, 2));
        sheet_->Update();
        const std::string shown = PrintScreen();
        // What followed the new placement has to equal what is drawn once the whole sheet is
        // marked outdated. A ditto that kept its old matrix would show up as a difference here.
        KOVVisManager::MarkOutdated(sheet_);
        EXPECT_EQ(shown, PrintScreen());
    }
}

// Entering and leaving the edit mode is done without an update of the sheet, and the page has to
// stay the same string after each step.
TEST_F(SymbolVisu, LooksTheSameWhileItIsEdited)
{
    const Parts parts = Fill();
    KOVIAnnVisuPriority_var(parts.symbol)->SetVisuPriority(5);
    sheet_->Update();
    const std::string before = PrintScreen();
    parts.symbol->SwitchToEditMode();
    EXPECT_EQ(PrintScreen(), before);
    parts.symbol->ResetEditMode();
    EXPECT_EQ(PrintScreen(), before);

    // What a label keeps of its definition has neither frame nor place, as the label has them.
    const KOVIAnn2DSymbol_var import = Add("AnnLabelImport");
    ASSERT_EQ(import->SetContentFromReference(parts.symbol.GetObject()), S_OK);
    import->SetPosition(50, 60);
    KOVIDrwTextProperties_var(import)->SetFrameType(KOVFrameCircle);
    // Taken after the position and the frame were set. The later move by (5, 7) must not change
    // it, which shows that the place isn't part of what is drawn.
    const std::string kept = Print(Show(import));
    import->SwitchToEditMode();
    EXPECT_EQ(Print(Show(import)), kept);
    import->ResetEditMode();
    import->Move(5, 7);
    EXPECT_EQ(Print(Show(import)), kept);
}

/// Extended attributes have their values on paper in any case.
TEST_F(SymbolVisu, HasOnPaperWhatItsContentHasThere)
{
    // The value is stored under the name and the id that the three texts below refer to, so one
    // entry serves them all.
    KOVDibAnnServices::SetEAAttributeValue("ea_Mass", "id-7", "4 kg");
    const Parts parts = Fill();
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(GetContent(parts.inner))->CreateTable({3, 4}, 1, 1, {"c"}, table);
    KOVBaseUnknown_var cell;
    table->GetCell(1, 1, cell);
    // One text in the outer symbol, one in the inner symbol and one table cell in the inner
    // symbol, hence the count of 3 on a page.
    const KOVBaseUnknown_var texts[] = {parts.text, parts.innerText, cell};
    for (const KOVBaseUnknown_var& text : texts) {
        EXPECT_EQ(KOVIAnnSubString_var(text)->SetEAAttribute("Part", "ea_Mass", "id-7"), S_OK);
        // With the values switched off, the screen shows the placeholder *EA* instead, while paper
        // still has to show the value.
        KOVIAnnPrivateText_var(text)->ForceShowEAValues(false);
    }
    sheet_->Update();
    const auto count = [](const std::string& page, const std::string& string) {
        int found = 0;
        // Each search starts one character after the last hit, so a hit isn't counted twice. The
        // loop ends when find gives npos.
        for (std::size_t at = 0; (at = page.find(string, at)) != page.npos; ++at) ++found;
        return found;
    };
    // The > is the end of the SVG tag before the text, so only texts that begin with the value are
    // counted.
    EXPECT_EQ(count(PrintPaper(), ">4 kg"), 3);
    EXPECT_EQ(count(PrintPaper(), "*EA*"), 0);
    EXPECT_EQ(count(PrintScreen(), "*EA*"), 3);

    // The screen has them too where that isn't switched off, in each place and however often it is drawn.
    for (const KOVIAnnEltWithEAAttribute_var text : texts) EXPECT_EQ(text->ShowEAValues(), S_OK);
    // Shows the content of the outer symbol, and with it the inner one, a second time: 3 texts in
    // 2 places give the 6 below.
    KOVDrawingDitto::Create(drawing_->CreateView(sheet_, "", 9, 9), GetContent(parts.symbol), {});
    // The second pass draws again after the text has moved by 1, so the values also have to
    // survive a redraw. The move by 2 at the end isn't drawn any more.
    for (const double step : {1, 2}) {
        sheet_->Update();
        EXPECT_EQ(count(PrintScreen(), ">4 kg"), 6);
        parts.text->Move(step, 0);
    }
}

/// But what is seen there goes first.
TEST_F(SymbolVisu, IsPickedByItsArea)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20}); // its box reaches down from there
    // Runs through the symbol's box, which spans 10 to 15 in x and 18 to 20 in y, so that box and
    // line compete for the same points.
    const KOVISpecObject_var line = geometry_.AddLine({0, 19}, {50, 19});
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    sheet_->Update();
    ASSERT_EQ(KOVVisManager::GetVisManager()->AttachTo(view_.GetObject(), viewpoint), S_OK);
    // The viewpoint picks in its own coordinates. The matrix of its root rep takes points of the
    // view there.
    const KOV3x3Matrix view = KOVSysDynamicCast<KOV2DBagRep>(viewpoint->GetRep().GetObject())->GetMatrix();
    // False if nothing is hit, if the path is too short to have a second rep, or if that rep
    // belongs to another object.
    auto isPicked = [&](const KOVBaseUnknown_var& object, KOVMathPoint2Df point) {
        KOVPickPath picked;
        if (!viewpoint->Pick(view * point, 0.1f, picked)) return false;
        const KOVRep_var rep = picked.GetRep(2); // in the view
        return rep && rep->GetIdentificator().GetId() == object;
    };
    // (14, 18.5) is in the box but half a unit below the line, so the area decides. At (14, 19)
    // the line itself is hit and wins over the box around it, and (14, 10) lies outside the box.
    EXPECT_TRUE(isPicked(symbol, {14, 18.5f}));
    EXPECT_TRUE(isPicked(line, {14, 19}));
    EXPECT_FALSE(isPicked(symbol, {14, 10}));
    symbol->SetBoxSelection(false);
    sheet_->Update();
    EXPECT_FALSE(isPicked(symbol, {14, 18.5f})) << "by its lines alone";
    // On the upper edge of the box, where the symbol is still found without its area.
    EXPECT_TRUE(isPicked(symbol, {14, 20}));
    symbol->SetBoxSelection(true);
    sheet_->Update();
    EXPECT_TRUE(isPicked(symbol, {14, 18.5f}));
}

/// Texts in a turned symbol stand as its version says.
TEST_F(SymbolVisu, FollowsItsVersion)
{
    std::string shown[2];
    for (const bool looksBefore : {false, true}) {
        const Parts parts = Fill();
        parts.symbol->SetOrientation(150);
        // Puts the symbol back to another version first, so that SetVersion has something to
        // change. The turn by 150 is needed too, as the version shows in how texts stand in a
        // turned symbol.
        KOVISpecAttrAccess_var(parts.symbol)->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, 21);
        sheet_->Update();
        const std::string before = looksBefore ? PrintScreen() : std::string();
        EXPECT_EQ(KOVIAnnSymbolModel_var(parts.symbol)->SetVersion(KOVSince::Current), S_OK);
        sheet_->Update();
        shown[looksBefore] = PrintScreen();
        EXPECT_NE(shown[looksBefore], before);
        KOVAnnModelToolbox::DeleteSpec(parts.symbol.GetObject());
    }
    EXPECT_TRUE(shown[0] == shown[1]);
}

// The box is the same for an inactive symbol, measured from its position (10, 20): 5 to the right
// and 2 down.
TEST_F(SymbolVisu, HasItsSizeAlsoWhileItIsInactive)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    const KOVIActivate_var activity = symbol;
    activity->Deactivate();
    // PrintScreen runs between the passes, so the box is asked for once before the symbol was
    // drawn and once after.
    for (int i = 0; i < 2; ++i, PrintScreen()) {
        KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
        symbol->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
        ExpectNear(lowerLeft, {10, 18});
        ExpectNear(upperRight, {15, 20});
    }
}

/// Leaders are drawn like the frame, the content like itself.
TEST_F(SymbolVisu, GivesLeadersTheLookOfItsFrame)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    const KOVIDrwTextProperties_var properties = symbol;
    properties->SetFrameType(KOVFrameRectangle);
    AddLeader(symbol, 0, {60, 70});
    // Counts how often red occurs in the drawing of the symbol alone. Content that took the colour
    // of the frame would raise the count above 2.
    const auto countRed = [&] {
        const std::string svg = Print(Show(symbol));
        int count = 0;
        for (std::size_t at = 0; (at = svg.find("#ff0000", at)) != svg.npos; ++at) ++count;
        return count;
    };
    // In the first pass the symbol is already red when it is first drawn. In the second it is
    // drawn in black in between, so an existing drawing has to change its colour.
    for (const bool isShown : {false, true}) {
        properties->SetFrameColor(0, 0, 0, 255);
        if (isShown) {
            EXPECT_EQ(countRed(), 0);
        }
        properties->SetFrameColor(255, 0, 0, 255);
        EXPECT_EQ(countRed(), 2) << "frame with leader, and the arrow head";
        // A move must not lose the colour of the leader.
        symbol->Move(1, 1);
        EXPECT_EQ(countRed(), 2);
    }
}

/// A frame is drawn with its own lines, whatever its shape, also after the symbol was edited.
TEST_F(SymbolVisu, KeepsTheLookOfItsFrame)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    const KOVIDrwTextProperties_var properties = symbol;
    for (const KOVDrwFrameType type : {KOVFrameRectangle, KOVFrameDiamond, KOVFrameSymPart}) {
        properties->SetFrameType(type);
        properties->SetFrameColor(255, 0, 0, 255);
        sheet_->Update();
        const std::string drawn = Print(Show(symbol));
        EXPECT_NE(drawn.find("#ff0000"), drawn.npos) << type;
        // Dashes have to appear for KOVFrameSymPart and for neither of the other two types, so the
        // comparison checks both directions.
        EXPECT_EQ(drawn.find("dasharray") != drawn.npos, type == KOVFrameSymPart);
        // Goes into the edit mode and straight out again. The drawing afterwards has to equal the
        // one before, colour and dashes included.
        symbol->SwitchToEditMode();
        symbol->ResetEditMode();
        EXPECT_EQ(Print(Show(symbol)), drawn) << type;
    }
}

TEST_F(SymbolVisu, ShowsAPictureWhileItIsEmpty)
{
    const KOVIAnn2DSymbol_var symbol = AddEmpty(view_, {10, 20});
    KOVIDrwTextProperties_var(symbol)->SetScaleMode(KOVScaleApplied);
    KOVUnicodeString file;
    EXPECT_EQ(KOVGetImagePathName("EmptyLabel.png", file), S_OK);
    const KOVPixelImage_var picture = KOVPixelImage::CreateFromFile(file.ConvertToUTF8());
    int columns = 0, rows = 0;
    picture->GetSize(columns, rows);
    // The expected size follows from the picture file, so another picture needs no new numbers
    // here: 240 columns with a pixel size of 1 would give a width of 7.
    const double width = columns * picture->GetXPixelSize() * 7 / 240,
                 height = rows * picture->GetYPixelSize() * 7 / 240;
    KOVMathPoint2D lowerLeft, lowerRight, upperLeft, upperRight;
    symbol->GetTextBox(lowerLeft, lowerRight, upperLeft, upperRight);
    // The position (10, 20) is the upper left corner of the picture, so the lower right one lies a
    // width to the right and a height down.
    EXPECT_LT(lowerRight.DistanceTo({10 + width, 20 - height}), 1e-4);
    EXPECT_NE(Print(Show(symbol)).find("<image"), std::string::npos);

    // One line is enough for the symbol not to be empty any more, and the picture has to go.
    KOVDrawingGeometry(GetContent(symbol)).AddLine({0, 0}, {1, 1});
    sheet_->Update();
    EXPECT_EQ(Print(Show(symbol)).find("<image"), std::string::npos);
}

TEST_F(SymbolVisu, ShowsNoPictureWhereAnApplicationForbidsIt)
{
    KOVIAnn2DSymbol_var symbol;
    KOVAnn2DSymbolFactory factory(view_.GetObject());
    EXPECT_EQ(factory.CreateCustomSymbol(ExtendedSymbol, "", "DraftCatalog.feat", symbol), S_OK);
    EXPECT_NE(Print(Show(symbol)).find("<image"), std::string::npos);
    // The application answers through NoPicture, whose defaults allow no picture.
    KOVIOsmExtendable_var(symbol)->AddExtension(Make(Application));
    // The symbol was drawn with its picture just above. Marking that rep as outdated makes the
    // next Show build it again, now with the application attached.
    KOVI2DGeoVisu_var(symbol)->SetRepNotUpToDate();
    EXPECT_EQ(Print(Show(symbol)).find("<image"), std::string::npos);
}

/// In a legend a symbol is seen as it is drawn in its own frame.
TEST_F(SymbolVisu, HasAPictureForLegends)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle);
    // The box expected below fits a margin of 1 above and below and 3 at the sides: the content of
    // 10 by 4, from (1, 2) to (11, 6), grows to 16 by 6, from (-2, 1) to (14, 7).
    symbol->GetGlobalFrame()->SetMargins(1, 3);
    symbol->SetOrientation(30);
    symbol->SetScale(3, 3);
    AddLeader(symbol, 0, {60, 70});
    const KOVDrwCpxText2DBagRep_var rep = KOVAnn2DSymbolToolbox::BuildLightSymbolRep(symbol.GetObject());
    ASSERT_TRUE(rep);
    EXPECT_EQ(rep->GetChildren().Size(), 2) << "content and frame";
    ExpectBox(rep->GetBoundingRect(false), {-2, 14, 1, 7});
    // Neither the turn nor the scale is in the rep: with both, this would be 3 * cos 30°, about
    // 2.6. The leader is left out as well, as the two children show.
    EXPECT_FLOAT_EQ(rep->GetMatrix().first.x, 1);
}

/// Extension lines lead from the geometry that a symbol is tied to, past its end, to the symbol.
class SymbolExtensionLines : public SymbolVisu {
protected:
    static void TieTo(const KOVISpecObject_var& line, const KOVIAnn2DSymbol_var& symbol)
    {
        // A gap of 1 and an overrun of 2 are the numbers behind the expected ends in both tests
        // below.
        EXPECT_EQ(symbol->SetAssociativePosition(line.GetObject(), 0, true, KOVAssPositioningBehavior(0),
                                                 KOVAssProjectingMode(0)),
                  S_OK);
        symbol->SetGapAndOverrun(1, 2);
    }
    /// The ends of the lines that a symbol is drawn with, in its view.
    KOVListVal<KOVMathPoint2Df> GetLines(const KOVIAnn2DSymbol_var& symbol) const
    {
        // Updates first, so callers may change the symbol and ask at once. Only direct children of
        // the symbol's rep are read; one that isn't a KOV2DCustomRep gives null, and the loop
        // condition passes over it. Points are taken through the symbol's matrix into the
        // coordinates of its view.
        sheet_->Update();
        KOVListVal<KOVMathPoint2Df> ends;
        const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(Show(symbol).GetObject());
        for (const KOVRep_var& child : bag->GetChildren()) {
            auto* const lines = KOVSysDynamicCast<KOV2DCustomRep>(child.GetObject());
            for (int i = 0; lines && i < lines->GetGPSize(); ++i)
                if (const auto* const line = KOVSysDynamicCast<KOV2DLineGP>(lines->GetGP(i).GetObject()))
                    for (const KOVMathPoint2Df& point : line->GetPoints()) ends.Append(bag->GetMatrix() * point);
        }
        return ends;
    }
};

TEST_F(SymbolExtensionLines, AreDrawnWhereTheyAreSwitchedOn)
{
    const KOVISpecObject_var line = geometry_.AddLine({0, 0}, {20, 0});
    // The ends are the same for both angles, as the line depends on the position of the symbol and
    // not on its turn.
    for (const double angle : {0., 30.}) {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {50, 0});
        symbol->SetOrientation(angle);
        TieTo(line, symbol);
        EXPECT_TRUE(GetLines(symbol).IsEmpty());
        symbol->SetAddExtLine(true);
        const auto ends = GetLines(symbol);
        ASSERT_EQ(ends.Size(), 2);
        // The list counts from 1. The view has scale 2, so the overrun of 2 is 1 in the view, 50 +
        // 1 = 51, and the gap of 1 is 0.5, 20 + 0.5 = 20.5.
        ExpectNear(ends[1], {51, 0}); // lengths are those on the sheet
        ExpectNear(ends[2], {20.5, 0});
    }
}

/// A symbol draws those of the symbols in it, which lie in a frame of their own.
TEST_F(SymbolExtensionLines, OfInnerSymbolsAreDrawnWhereTheseAre)
{
    const auto addTurned = [](const KOVISpecObject_var& place, const KOVMathPoint2D& position) {
        const KOVIAnn2DSymbol_var symbol = AddSymbol(place, position);
        const KOVIDrwTextProperties_var properties = symbol;
        // The anchor is the sum of a type and a position, added as integers and cast back to the
        // enumeration.
        properties->SetAnchorPoint(KOVDrwAnchorPoint(int{KOVAnchorTypeFrameAndOrigin} + KOVAnchorMiddleCenter));
        properties->SetScaleMode(KOVScaleApplied);
        symbol->SetOrientation(90);
        return symbol;
    };
    const KOVIAnn2DSymbol_var outer = addTurned(view_, {10, 20}), inner = AddSymbol(GetContent(outer), {50, 0});
    outer->SetScale(2, 2);
    TieTo(KOVDrawingGeometry(GetContent(outer)).AddLine({0, 0}, {20, 0}), inner);
    inner->SetAddExtLine(true);
    const auto ends = GetLines(outer);
    ASSERT_EQ(ends.Size(), 2);
    // The outer symbol takes a point (x, y) of its content to (10 - 2y, 20 + 2x). Gap and overrun
    // count in that content here: the line runs from 50 + 2 = 52 to 20 + 1 = 21, which gives 20 +
    // 104 = 124 and 20 + 42 = 62.
    ExpectNear(ends[1], {10, 124});
    ExpectNear(ends[2], {10, 62});

    // The line of a symbol deeper inside ends at the one around it.
    KOVAnnModelToolbox::DeleteSpec(inner.GetObject());
    const KOVIAnn2DSymbol_var middle = addTurned(GetContent(outer), {0, 30}), deep = AddSymbol(GetContent(middle), {});
    TieTo(KOVDrawingGeometry(GetContent(middle)).AddLine({20, 0}, {30, 0}), deep);
    deep->SetAddExtLine(true);
    const auto deepEnds = GetLines(outer);
    ASSERT_EQ(deepEnds.Size(), 2);
    // In the middle symbol the line runs from x = -2 to 20 - 1 = 19. Its turn and place take (x,
    // 0) to (0, 30 + x), so to y = 28 and 49 in the outer content, and that gives x = 10 - 56 =
    // -46 and 10 - 98 = -88 in the view.
    ExpectNear(deepEnds[1], {-46, 20});
    ExpectNear(deepEnds[2], {-88, 20});
    // The outer symbol must also drop the line when the symbol it belongs to, two levels down, is
    // switched off.
    KOVIActivate_var(deep)->Deactivate();
    EXPECT_TRUE(GetLines(outer).IsEmpty());
}

/// Objects that are seen on the sheet, where the view lies at (100, 50) with scale 2.
class SymbolPick : public SymbolVisu {
protected:
    // Attached before a test adds anything, so the viewpoint has to take up objects that come
    // later.
    void SetUp() override { ASSERT_EQ(manager_->AttachTo(sheet_.GetObject(), viewpoint_), S_OK); }

    /// What is seen at a point of the view, below the view.
    KOVListValKOVBaseUnknown_var At(const KOVMathPoint2D& point, int context = 0)
    {
        KOVPickPath picked;
        picked.SetInteractiveContext(context);
        // Cleared first, so that a miss leaves an empty path and an empty result instead of those
        // of the pick before.
        path_ = KOVPathElement();
        // Converts the point to the sheet: (10, 20) in the view becomes (120, 90). The radius of
        // 0.2 there is 0.1 in the view.
        if (viewpoint_->Pick({float(100 + 2 * point.GetX()), float(50 + 2 * point.GetY())}, 0.2f, picked))
            manager_->DecodeNextGraphicElement(picked, path_);
        KOVListValKOVBaseUnknown_var objects;
        // The path counts from 1 and begins with the sheet and the view, so the objects of
        // interest start at 3. A shorter path gives an empty list.
        for (int i = 3; i <= path_.GetSize(); ++i) objects.Append(path_.GetElement(i));
        return objects;
    }
    /// What is highlighted of that, in the view.
    KOV2DBoundingBox GetHighlighted() const
    {
        // Works on path_, so it needs a call of At or a path set by hand before it.
        KOVRepPath reps;
        EXPECT_EQ(manager_->BuildHighlightLook(viewpoint_->GetRep(), path_, reps), S_OK);
        const KOV2DBagRep_var highlight = KOVMakeHighlight(reps);
        highlight->ComputeBoundingElement();
        // The reverse of the conversion in At: the box is shifted back first and then halved, so
        // (120, 90) on the sheet is (10, 20) again.
        return KOV3x3Matrix::Scaling(0.5f, 0.5f) *
               (KOV3x3Matrix::Translation(-100, -50) * highlight->GetBoundingElement());
    }

    const KOV2DViewpoint_var viewpoint_{new KOV2DViewpoint};
    KOVVisManager* const manager_ = KOVVisManager::GetVisManager();
    // The path of the last pick, or one that a test has put together itself. It links At with
    // GetHighlighted.
    KOVPathElement path_;
};

TEST_F(SymbolPick, FindsTheSymbolOrWhatCanBePickedInIt)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    const KOVIDrwText_var text = AddText(GetContent(symbol), {3, 5}, "Mine");
    // Never picked; if more than the chosen text were highlighted, this one would widen the box
    // checked further down.
    AddText(GetContent(symbol), {30, 5}, "Other");
    AddLeader(symbol, 0, {60, 70});
    sheet_->Update();
    KOVMathPoint2D low, p2, p3, high;
    text->GetTextBox(low, p2, p3, high);
    // The text box is given in the content of the symbol. The matrix of the symbol's rep takes its
    // corners to the view, where At expects its points.
    const KOVMathTransformation2D place =
        KOVToTransformation(KOVSysDynamicCast<KOV2DBagRep>(Show(symbol).GetObject())->GetMatrix());
    low = place * low;
    high = place * high;
    const KOVMathPoint2D middle = low.GetMiddle(high);

    EXPECT_TRUE(At(middle) == KOVListValKOVBaseUnknown_var{symbol});
    EXPECT_NEAR(GetHighlighted().ymax, 70, 0.1) << "with its leader";

    KOVIAnnPickableInSymbol_var(text)->SetPickableInSymbol(true);
    const KOVListValKOVBaseUnknown_var objects = At(middle);
    ASSERT_EQ(objects.Size(), 2);
    EXPECT_TRUE(objects[1] == symbol);
    // Outside the edit mode the text comes wrapped in a selection helper behind the symbol, whose
    // private path holds just the text. In the edit mode, at the end of this test, the text itself
    // stands there.
    const auto* const selection = KOVSysDynamicCast<KOVAnnSelectionHelper>(objects[2].GetObject());
    ASSERT_TRUE(selection);
    EXPECT_EQ(selection->GetPrivateSelection().GetSize(), 1);
    EXPECT_TRUE(selection->GetPrivateSelection().GetLeaf() == text);
    KOVRepPath reps;
    EXPECT_EQ(manager_->GenerateRepPathFromPathElement(path_, viewpoint_, reps), S_OK);
    EXPECT_TRUE(reps.GetRep(reps.GetSize()) == KOVI2DGeoVisu_var(text)->GiveRep());
    ExpectBox(GetHighlighted(), {float(low.GetX()), float(high.GetX()), float(low.GetY()), float(high.GetY())});

    symbol->SwitchToEditMode();
    EXPECT_TRUE(At(middle) == (KOVListValKOVBaseUnknown_var{symbol, text}));
    symbol->ResetEditMode();
}

TEST_F(SymbolPick, FindsTheUpperNoteAlsoInWhatWasSentBehind)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    // Two equal notes at the same place, so only the order in which they lie can decide which one
    // is picked.
    const KOVIDrwText_var upper = AddText(GetContent(symbol), {3, 5}, "same"),
                          lower = AddText(GetContent(symbol), {3, 5}, "same");
    for (const KOVIAnnPickableInSymbol_var note : {upper, lower}) note->SetPickableInSymbol(true);
    KOVIAnnVisuPriority_var(lower)->SetVisuPriority(7);
    // The symbol's own priority is once above and once below the 7 of the lower note. Neither may
    // bring that note in front of the other.
    for (const unsigned priority : {12u, 4u}) {
        KOVIAnnVisuPriority_var(symbol)->SetVisuPriority(priority);
        sheet_->Update();
        KOVMathPoint2D low, right, up, high;
        upper->GetTextBox(low, right, up, high);
        const KOVMathTransformation2D place =
            KOVToTransformation(KOVSysDynamicCast<KOV2DBagRep>(Show(symbol).GetObject())->GetMatrix());
        symbol->SwitchToEditMode();
        EXPECT_TRUE(At(place * low.GetMiddle(high)) == (KOVListValKOVBaseUnknown_var{symbol, upper})) << priority;
        symbol->ResetEditMode();
    }
}

TEST_F(SymbolPick, HighlightsWhatIsMeantAndSeenAlone)
{
    constexpr unsigned Hidden = 79;
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    KOVIDrwTable_var table;
    KOVIAnnBaseFactory_var(GetContent(symbol))->CreateTable({30, 5}, 1, 1, {"c"}, table);
    const KOVISpecObject_var inSymbol = AddText(GetContent(symbol), {3, 5}, "Mine"),
                             note = AddText(view_, {90, 5}, "note");
    sheet_->Update();
    // Builds the path by hand as sheet, view and the given objects, without a pick, so it can also
    // name objects that can't be hit. An empty box means that nothing is highlighted, while
    // building the highlight still has to succeed.
    auto isLit = [this](std::initializer_list<KOVBaseUnknown_var> way) {
        path_ = KOVPathElement(sheet_.GetObject());
        path_.AddChildElement(view_);
        for (const KOVBaseUnknown_var& each : way) path_.AddChildElement(each);
        return !GetHighlighted().IsEmpty();
    };
    EXPECT_TRUE(isLit({symbol}));
    const float whole = GetHighlighted().GetWidth();
    EXPECT_TRUE(isLit({symbol, table}));
    EXPECT_LT(GetHighlighted().GetWidth(), whole / 2) << "the table alone";
    for (const KOVISpecObject_var& text : {note, inSymbol}) {
        // The note lies directly in the view, the other text in the symbol, so their paths differ
        // though the checks are the same.
        auto isTextLit = [&] { return text == note ? isLit({note}) : isLit({symbol, text}); };
        EXPECT_TRUE(isTextLit());
        KOVVisPropertiesValues layer;
        layer.SetLayer(Hidden);
        KOVIVisProperties_var(text)->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
        KOVVisManager::ShowLayer(Hidden, false);
        EXPECT_FALSE(isTextLit()) << "on a hidden layer";
        // Layers are shown or hidden through a static call and not per viewpoint, so the layer is
        // switched back on for the checks that follow.
        KOVVisManager::ShowLayer(Hidden, true);
        EXPECT_TRUE(isTextLit());
        KOVIActivate_var(text)->Deactivate();
        sheet_->Update();
        EXPECT_FALSE(isTextLit()) << "switched off";
        // The path now leads to a deleted object, and that has to give an empty highlight as well.
        KOVAnnModelToolbox::DeleteSpec(text.GetObject());
        EXPECT_FALSE(isTextLit()) << "deleted";
    }
}

/// A published line stands at the end of the path, with the symbols around it; what is beside it is the whole symbol.
TEST_F(SymbolPick, FindsThePublishedLine)
{
    // Both symbols are empty at first and the inner one sits at the origin of the outer, so a
    // point (x, y) of the inner content lies at (10 + x, 20 + y) in the view.
    const KOVIAnn2DSymbol_var symbol = AddEmpty(view_, {10, 20}), inner = AddEmpty(GetContent(symbol), {0, 0});
    for (const KOVIAnn2DSymbol_var& each : {symbol, inner})
        KOVIDrwTextProperties_var(each)->SetScaleMode(KOVScaleApplied);
    const KOVDrawingGeometry geometry(GetContent(inner));
    const KOVISpecObject_var line = geometry.AddLine({0, 0}, {20, 0});
    geometry.AddLine({0, -10}, {20, -10});
    EXPECT_EQ(inner->SetPublishedShape(line.GetObject()), S_OK);
    sheet_->Update();

    // (20, 10) is on the second line, which isn't published, so the pick stops at the symbol. (20,
    // 20) is on the published one.
    EXPECT_TRUE(At({20, 10}) == KOVListValKOVBaseUnknown_var{symbol});
    const KOVListValKOVBaseUnknown_var objects = At({20, 20});
    ASSERT_EQ(objects.Size(), 2);
    EXPECT_TRUE(objects[1] == symbol);
    const KOVIPathObject_var shape = objects[2];
    ASSERT_TRUE(shape);
    const KOVPathElement path = shape->GetPath();
    ASSERT_EQ(path.GetSize(), 3);
    EXPECT_TRUE(path.GetElement(1) == symbol);
    EXPECT_TRUE(path.GetElement(2) == inner);
    EXPECT_TRUE(path.GetLeaf() == line);
}

/// Who pulls leaders picks the leader, not its symbol.
TEST_F(SymbolPick, LeavesLeadersToThoseWhoPullThem)
{
    constexpr int PullsLeaders = 3;
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {10, 20});
    AddLeader(symbol, 0, {60, 70});
    sheet_->Update();
    // Just short of the leader's end at (60, 70). In the default context the leader stands for its
    // symbol; in the other one the same point gives no object below the view.
    EXPECT_TRUE(At({59.9, 69.85}) == KOVListValKOVBaseUnknown_var{symbol});
    EXPECT_TRUE(At({59.9, 69.85}, PullsLeaders).IsEmpty());
    // On the left edge of the symbol's box and away from the leader, where the context makes no
    // difference.
    EXPECT_TRUE(At({10, 19}, PullsLeaders) == KOVListValKOVBaseUnknown_var{symbol});
}

} // namespace

// Ties the stubs to the two types declared at the top, so that asking such an object for one of
// these interfaces reaches the stub.
KOV_BOA(KOVIAnnExtensionBehavior, Extensions, ExtendedSymbol)
KOV_BOA(KOVIDftAnnotationAppExtension, NoPicture, Application)
