// Dittos follow what becomes of the symbols that they show.
#include "DrawnSymbols.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnLabelInstanceFactory.h"
#include "KOVIAnnSet.h"
#include "KOVIDftArrow.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibApplicativeDelete.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVMathTransformation2D.h"
#include "KOVPlacement.h"
#include "KOVPrint.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include <sstream>

namespace {

// A viewpoint shows the sheet, on which a detail lies beside the main view with one symbol in it.
// Tests make dittos of the detail or of the symbol's contents, change what these show, and compare
// the SVG text that Look returns before and after.
class SymbolsInDittos : public DrawnSymbols {
protected:
    // Members are initialised before this runs, so the detail and its symbol exist already when
    // the viewpoint is attached. What a test adds comes later and has to reach the viewpoint by
    // itself.
    void SetUp() override { KOVVisManager::GetVisManager()->AttachTo(sheet_.GetObject(), viewpoint_); }
    static std::string Draw(const KOVRep_var& rep) { return KOVMakeSVG({rep, 420, 297}); }
    /// The screen, which shows the same as paper and as a screen that is drawn anew.
    std::string Look()
    {
        // The order matters. First comes what the viewpoint holds after the change, then a
        // representation built for paper, and last the screen after the sheet was marked outdated.
        // A change that the viewpoint missed shows as a difference; marking first would hide it.
        const std::string shown = Draw(viewpoint_->GetRep());
        EXPECT_EQ(Draw(KOVIDibPrintGeoVisu_var(sheet_)->BuildRep()), shown);
        KOVVisManager::MarkOutdated(sheet_);
        EXPECT_EQ(Draw(viewpoint_->GetRep()), shown);
        return shown;
    }

    // Declaration order is the order of construction: the detail must exist before the symbol that
    // goes into it, and the symbol before its contents can be asked for.
    const KOV2DViewpoint_var viewpoint_ = new KOV2DViewpoint;
    const KOVISpecObject_var detail_ = drawing_->CreateView(sheet_, "Detail", 200, 20, 1, "DrwDetail");
    const KOVIAnn2DSymbol_var symbol_ = AddSymbol(detail_, {1, 2});
    const KOVISpecObject_var content_ = GetContent(symbol_);
};

TEST_F(SymbolsInDittos, VanishWhenDeleted)
{
    KOVDrawingDitto::Create(view_, detail_, {});
    const std::string before = Look();
    KOVIDibApplicativeDelete_var(symbol_)->Delete();
    // Fewer shapes make a shorter text. A mere inequality would also hold if the symbol had just
    // been shifted.
    EXPECT_LT(Look().size(), before.size());
}

TEST_F(SymbolsInDittos, VanishWhenCarriedIntoAnotherDocument)
{
    const KOVISpecObject_var between = drawing_->CreateView(sheet_, "Other", 9, 9, 1);
    // The main view sees the symbol through two dittos, one inside the other, so its loss has to
    // travel both steps.
    KOVDrawingDitto::Create(between, content_, {});
    KOVDrawingDitto::Create(view_, between, {});
    const std::string before = Look();
    const KOVDrawingDocument_var other(new KOVDrawingDocument);
    const KOVISpecObject_var view = other->CreateView(other->CreateSheet("", 420, 297), "", 0, 0, 1);
    // Adding an annotation that already lies somewhere takes it away from there, so nothing is
    // deleted by a call of its own here.
    KOVIAnnSet_var(view)->AddAnnotation(symbol_.GetObject());
    EXPECT_LT(Look().size(), before.size());
}

TEST_F(SymbolsInDittos, LeaveNothingInASymbolWhenTheyFollowedWhatStays)
{
    const KOVIAnn2DSymbol_var outer = AddSymbol(view_, {10, 20}), other = AddSymbol(view_, {50, 60});
    sheet_->Update();
    outer->SetAssociativeOrientation(other.GetObject(), {});
    sheet_->Update();
    const std::string before = Look();
    // The copy is taken from a symbol whose direction follows another one, goes into the very
    // symbol that it was copied from, and leaves for another document before the sheet is updated.
    // The picture must then be the same to the letter.
    const KOVISpecObject_var inner = KOVISpecObject_var(outer)->InstanciateForCopy(container_, "");
    KOVIAnnSet_var(GetContent(outer))->AddAnnotation(inner.GetObject());
    const KOVDrawingDocument_var document(new KOVDrawingDocument);
    const KOVISpecObject_var view = document->CreateView(document->CreateSheet("", 420, 297), "", 0, 0, 1);
    KOVIAnnSet_var(view)->AddAnnotation(inner.GetObject());
    sheet_->Update();
    EXPECT_EQ(Look(), before);
}

TEST_F(SymbolsInDittos, ComeBehindTheOthersWhenTheyComeBack)
{
    // The view is drawn once before the symbols come, so that they reach a picture that exists
    // already.
    Look();
    const KOVIAnn2DSymbol_var first = AddSymbol(view_, {10, 20});
    AddSymbol(view_, {12, 22});
    // The first symbol goes to the detail and returns to the view after the second one, so it is
    // now the last in the view. Look has the proof: order shows in the text, and the screen must
    // agree with a fresh drawing.
    for (const KOVISpecObject_var& place : {detail_, view_}) KOVIAnnSet_var(place)->AddAnnotation(first.GetObject());
    sheet_->Update();
    Look();
}

TEST_F(SymbolsInDittos, AreSeenTwiceWhereTheirDetailHasADittoOfThem)
{
    // The detail has the contents twice, once where the symbol stands and once with their origin
    // at (50, 50). The line added below must therefore appear in both places of the ditto in the
    // main view.
    KOVDrawingDitto::Create(detail_, content_, KOVMathTransformation2D(KOVMathVector2D(50, 50)));
    KOVDrawingDitto::Create(view_, detail_, {});
    const std::string before = Look();
    KOVDrawingGeometry(content_).AddLine({0, 0}, {5, 5});
    EXPECT_NE(Look(), before);
}

/// Beside the symbol lies a cell with the picture of a view that shows it, and a ditto turns both.
TEST_F(SymbolsInDittos, LookTheSameInPicturesOfViews)
{
    AddText(content_, {5, 5}, "in the symbol");
    const KOVISpecObject_var between = drawing_->CreateView(sheet_, "Other", 9, 9, 2);
    KOVDrawingDitto::Create(between, content_, KOVMathTransformation2D::Rotation(KOVMathO2D, 2));
    KOVIDrwTable_var table;
    EXPECT_EQ(KOVIAnnBaseFactory_var(detail_)->CreateTable({30, 30}, 1, 1, {"a"}, table), S_OK);
    // The cell takes the view in place of its letter. The contents are then reached by two ways,
    // through the symbol and through the cell's picture of a ditto that is turned itself.
    EXPECT_EQ(table->SetCellContent(1, 1, between.GetObject()), S_OK);
    KOVDrawingDitto::Create(view_, detail_, KOVMathTransformation2D::Rotation(KOVMathO2D, 2.5));
    sheet_->Update();
    Look();
}

/// What is tied to a symbol, or drawn around it, is seen where the ditto has it, and so is the symbol.
TEST_F(SymbolsInDittos, KeepTheirPlaceSizeAndAngle)
{
    const KOVIAnn2DSymbol_var bySheet = AddSymbol(content_, {3, 4}), following = AddSymbol(detail_, {30, 5});
    bySheet->SetOrientationReference(0);
    KOVIDrwTextProperties_var(following)->SetScaleMode(KOVScaleApplied);
    following->SetOrientation(40);
    // One flipping text goes into the contents of the detail's symbol and of the two others, and
    // the first of them becomes the master of its symbol.
    for (const KOVISpecObject_var& place : {content_, GetContent(bySheet), GetContent(following)}) {
        const KOVIDrwText_var text = AddText(place, {5, 9}, "legible");
        KOVIDrwTextProperties_var(text)->SetAutoFlip(true);
        if (place == content_) symbol_->SetMaster(text.GetObject());
    }
    for (const int anchor : {0, 1, 2, 3, 4}) AddLeader(symbol_, anchor, {-20, 9});
    KOVIDftViewPositioning_var(detail_)->SetPositioning(200, 20, 0.3, 0.5);
    sheet_->Update();

    // Keeps the lines of the SVG that have a stroke, so that shapes can be compared apart from
    // letters, which may be turned over.
    const auto getLines = [](const std::string& page) {
        std::string drawn, line;
        for (std::istringstream lines(page); std::getline(lines, line);)
            if (line.find("stroke=") != line.npos) drawn += line + "\n";
        return drawn;
    };
    const KOVMathTransformation2D twice = KOVMathTransformation2D::Scaling(KOVMathO2D, 2),
                                  turned = KOVMathTransformation2D::Rotation(KOVMathO2D, 0.7),
                                  over = KOVMathTransformation2D::Rotation(KOVMathO2D, 3),
                                  mirrored = KOVMathTransformation2D::Reflection({KOVMathO2D, KOVMathI2D});
    const KOVISpecObject_var ditto = KOVDrawingDitto::Create(view_, detail_, {});
    for (const KOVMathTransformation2D& placement : {twice, turned, turned * twice, over, mirrored, over * mirrored}) {
        KOVDrawingDitto::Place(ditto, placement);
        // The expected picture is made without a ditto: the shapes of the symbols as the detail
        // shows them, under the matrix of the placement.
        const KOV2DBagRep_var asInDetail(new KOV2DBagRep);
        asInDetail->SetMatrix(KOVToMatrix(placement));
        asInDetail->AddChild(Show(symbol_));
        asInDetail->AddChild(Show(following));
        const std::string shown = Draw(KOVI2DGeoVisu_var(ditto)->GiveRep()), expected = Draw(asInDetail);
        EXPECT_EQ(getLines(shown), getLines(expected));
        // A negative determinant means mirrored, and an x that isn't positive means turned past a
        // right angle. A turn by 0.7 gives cos 0.7, about 0.76, and stays legible; a turn by 3
        // gives about -0.99; the reflection keeps x at 1 but has determinant -1.
        const bool isLegible =
            placement.GetMatrix().GetDeterminant() > 0 && (placement * KOVMathPoint2D(1, 0)).GetX() > 0;
        // This asks for a difference as well: where the letters would stand on their heads, a
        // ditto that copied them as they are fails.
        EXPECT_EQ(shown == expected, isLegible) << "letters are turned over";
    }
}

TEST_F(SymbolsInDittos, EndWhereTheyWouldShowThemselves)
{
    const KOVIAnn2DSymbol_var symbol = AddSymbol(view_, {30, 40});
    KOVDrawingDitto::Create(GetContent(symbol), detail_, {});
    const std::string before = Look();
    KOVDrawingDitto::Create(view_, detail_, {});
    EXPECT_NE(Look(), before);
    // This closes the circle: the detail now has the symbol, whose contents have a ditto of the
    // detail. Look has to come to an end, and its three drawings must stop at the same depth.
    KOVIAnnSet_var(detail_)->AddAnnotation(symbol.GetObject());
    Look();
}

/// As they aren't moved there.
TEST_F(SymbolsInDittos, AreNotCopiedIntoWhatTheyShow)
{
    const KOVIAnn2DSymbol_var showsDetail = AddSymbol(view_, {30, 40}), showsLabel = AddSymbol(view_, {50, 60});
    KOVDrawingDitto::Create(GetContent(showsDetail), detail_, {});
    KOVBaseUnknown_var label;
    // The label is an instance of the detail's symbol, so the second symbol shows that one without
    // any ditto.
    KOVIAnnLabelInstanceFactory_var(GetContent(showsLabel))
        ->CreateLabelInstance(nullptr, nullptr, symbol_.GetObject(), label);
    sheet_->Update();
    const std::string before = Look();
    for (const KOVIAnn2DSymbol_var& symbol : {showsDetail, showsLabel}) {
        const KOVCheckLog log;
        KOVIAnn2DSymbol_var copy;
        // Either copy would put into the contents something that shows these same contents. The
        // call must fail and leave the result null, and the symbol must keep the contents object
        // that it had.
        EXPECT_NE(KOVAnn2DSymbolFactory(content_.GetObject()).CreateSymbolFromReference(symbol.GetObject(), {}, copy),
                  S_OK);
        EXPECT_FALSE(copy);
        EXPECT_NE(symbol_->SetContentFromReference(symbol.GetObject()), S_OK);
        EXPECT_TRUE(GetContent(symbol_) == content_);
    }
    sheet_->Update();
    EXPECT_EQ(Look(), before);
}

/// By whatever way something goes from a detail, its dittos hear of it.
TEST_F(SymbolsInDittos, VanishWithAllThatIsTakenAway)
{
    const KOVISpecObject_var between = drawing_->CreateView(sheet_, "Other", 9, 9, 1),
                             small = drawing_->CreateView(sheet_, "Small", 300, 20, 1, "DrwDetail");
    // Without a line in it, a ditto of this detail would show nothing, and its removal couldn't be
    // seen.
    KOVDrawingGeometry(small).AddLine({1, 2}, {3, 4});
    KOVDrawingDitto::Create(between, content_, {});
    KOVDrawingDitto::Create(view_, detail_, {});
    KOVDrawingDitto::Create(view_, between, {});
    // Two places, two ways of removal and seven kinds of element make 28 removals. The elements
    // are made anew for each way, since the pass before has taken its own away. Those in the
    // contents are seen through the symbol and through the dittos of the contents.
    for (const KOVISpecObject_var& place : {detail_, content_})
        for (const bool isRemoved : {true, false}) {
            const KOVIAnnBaseFactory_var factory = place;
            KOVIDftBalloon_var balloon;
            KOVIDrwTable_var table;
            KOVIDftArrow_var arrow;
            factory->CreateDftBalloon({30, 4}, {40, 9}, "7", balloon);
            factory->CreateTable({3, 40}, 1, 2, {"a", "b"}, table);
            factory->CreateDftArrow({60, 0}, {100, 0}, arrow, KOVSymbolFilledArrow, KOVSymbolNone, nullptr, nullptr);
            const KOVListValKOVISpecObject_var elements{AddText(place, {3, 4}, "text"),
                                                        balloon,
                                                        table,
                                                        arrow,
                                                        AddSymbol(place, {7, 8}),
                                                        KOVDrawingGeometry(place).AddLine({1, 2}, {30, 40}),
                                                        KOVDrawingDitto::Create(place, small, {})};
            for (const KOVISpecObject_var& element : elements) {
                sheet_->Update();
                // The type is read while the element still exists, as it names the culprit after
                // the removal. A new picture is taken for each element, so one that goes unnoticed
                // can't hide behind the others.
                const std::string before = Look(), type = element->GetType();
                if (isRemoved)
                    place->RemoveComponent(element);
                else
                    LifeCycleObject_var(element)->remove(KOVDeleted);
                EXPECT_NE(Look(), before) << type;
            }
        }
}

} // namespace
