/*
 * Tests the creation of symbols through the annotation factory, first by the properties of the new
 * objects and then by what is printed of them. The fixture takes the factory interface from the
 * view of its base class, and ExpectSymbol checks what the created symbols have in common. One
 * test uses a second document, whose container is tied at the end of the code to a provider that
 * fails its requests, to see that a failed creation leaves no feature behind. The last test
 * follows one symbol from the factory to an SVG page and on through a change of its text.
 */
#include "DrawnSymbols.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnotVersions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVPrint.h"
#include "StubKOVIAnnContentDefinitionProvider.h"

KOV_TEST_TYPE(StampType, "DrwAnnLabel")

namespace {

/// Makes no content.
class Provider : public StubKOVIAnnContentDefinitionProvider<> {
public:
    using StubKOVIAnnContentDefinitionProvider::StubKOVIAnnContentDefinitionProvider;
    // Both ways of filling a symbol fail here, the default content and the one from a reference,
    // so creation in such a document ends with E_UNEXPECTED.
    HRESULT CreateDefaultContent(const KOVISpecObject_var&) override { return E_FAIL; }
    HRESULT CreateContentFromReference(KOVBaseUnknown*, const KOVISpecObject_var&) override { return E_FAIL; }
};

class SymbolFactory : public DrawnSymbols {
protected:
    /// What every new symbol has.
    static void ExpectSymbol(const KOVIAnn2DSymbol_var& symbol, const char* type, const KOVMathPoint2D& position)
    {
        const KOVISpecObject_var feature = symbol;
        ASSERT_TRUE(feature);
        EXPECT_STREQ(feature->GetType(), type);
        double x = 0, y = 0;
        symbol->GetPosition(x, y);
        EXPECT_EQ(KOVMathPoint2D(x, y), position);
        // A symbol made now has to carry the current version, or it would behave like one of an
        // older document.
        EXPECT_EQ(KOVGetAttribute<int>(feature, KOVKeySetDraftCatalog::DrwAnnSymbolVersion), KOVSince::Current);
        ASSERT_TRUE(symbol->GetGlobalFrame());
        EXPECT_EQ(symbol->GetGlobalFrame()->GetType(), KOVFrameNone);
        // Starts as true, so that a call which writes nothing cannot pass the check for false.
        bool isBlanking = true;
        KOVIDrwEltWithLeader_var(symbol)->IsBlankingLeaderOnBBoxActive(isBlanking);
        EXPECT_FALSE(isBlanking);
    }

    // This is an interface of the view itself, which is why view_ becomes the father of the
    // symbols made with it.
    const KOVIAnnBaseFactory_var factory_ = view_;
};

TEST_F(SymbolFactory, MakesLabelsAndOtherSymbols)
{
    KOVIAnn2DSymbol_var symbol;
    // A null reference is valid and gives an empty label at the position.
    ASSERT_EQ(factory_->CreateSymbolFromReference(nullptr, {3, -4}, symbol), S_OK);
    ExpectSymbol(symbol, "DrwAnnLabel", {3, -4});
    EXPECT_TRUE(symbol->IsEmpty());
    EXPECT_TRUE(KOVISpecObject_var(symbol)->GetFather() == view_);

    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    ASSERT_EQ(factory_->CreateSymbolFromReference(hole.GetObject(), {1, 2}, symbol), S_OK);
    ExpectSymbol(symbol, "DrwAnnLabel", {1, 2});
    KOVListValKOVBaseUnknown_var shown;
    EXPECT_EQ(symbol->ListSubElements(shown), S_OK);
    // The list counts from 1, so it must hold its one element before shown[1] is read.
    ASSERT_EQ(shown.Size(), 1);
    EXPECT_STREQ(shown[1]->IsA(), "DifArcCircle");

    // No position is passed, hence (0, 0) below. The handle still holds the last symbol, and this
    // interface replaces it, while the class used next refuses a taken handle.
    ASSERT_EQ(factory_->CreateCustomSymbol(StampType, "", "DraftCatalog.feat", symbol), S_OK);
    ExpectSymbol(symbol, StampType, {0, 0});

    KOVAnn2DSymbolFactory factory(view_.GetObject());
    const KOVCheckLog log;
    EXPECT_EQ(factory.CreateCustomSymbolFromReference(StampType, "", "DraftCatalog.feat", nullptr, symbol),
              E_INVALIDARG)
        << "the handle is taken";
    // Without this the next call would end with E_INVALIDARG again.
    symbol = nullptr;
    ASSERT_EQ(factory.CreateCustomSymbolFromReference(StampType, "", "DraftCatalog.feat", hole.GetObject(), symbol),
              S_OK);
    EXPECT_FALSE(symbol->IsEmpty());
    // The factory object must not keep the custom type of the call before. This call also accepts
    // a handle that is taken.
    ASSERT_EQ(factory.CreateSymbolFromReference(nullptr, {1, 2}, symbol), S_OK);
    EXPECT_STREQ(KOVISpecObject_var(symbol)->GetType(), "DrwAnnLabel") << "a label again";
}

TEST_F(SymbolFactory, LeavesNothingOfASymbolWithoutContent)
{
    const KOVCheckLog log;
    const KOVDrawingDocument_var other(new KOVDrawingDocument("SymbolsWithoutContent"));
    const KOVISpecObject_var view = other->CreateView(other->CreateSheet("Sheet", 420, 297), "View", 0, 0);
    const KOVIAnnBaseFactory_var factory = view;
    KOVIAnn2DSymbol_var symbol;
    // Counted after the sheet and the view are made, so only remains of a failed symbol can change
    // the number.
    const int features = other->GetContainer()->GetNumberOfFeatures();
    EXPECT_EQ(factory->CreateSymbolFromReference(nullptr, {1, 2}, symbol), E_UNEXPECTED);
    EXPECT_EQ(factory->CreateCustomSymbol(StampType, "", "DraftCatalog.feat", symbol), E_UNEXPECTED);
    EXPECT_FALSE(symbol);
    EXPECT_EQ(other->GetContainer()->GetNumberOfFeatures(), features);
    // The document of the fixture does have contents; here it is the type that is refused, as a
    // DrwText is no symbol.
    EXPECT_EQ(factory_->CreateCustomSymbol("DrwText", "", "DraftCatalog.feat", symbol), E_UNEXPECTED);
    EXPECT_FALSE(symbol);
}

/// From the factory to the page: texts, lines and a frame in a view at scale 2, and what follows a change.
TEST_F(SymbolFactory, MakesSymbolsThatAreDrawn)
{
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(factory_->CreateSymbolFromReference(nullptr, {30, 20}, symbol), S_OK);
    KOVDrawingGeometry(GetContent(symbol)).AddLine({0, 0}, {25, 0});
    const KOVIDrwText_var note = AddText(GetContent(symbol), {2, 8}, "Deburr");
    AddText(GetContent(symbol), {2, -3}, "both sides");
    ASSERT_EQ(KOVIDrwTextProperties_var(symbol)->SetFrameType(KOVFrameRectangle), S_OK);
    AddLeader(symbol, 0, {5, 60});

    // Builds the representation anew at each call, so a later page shows what has changed since.
    auto print = [this] { return KOVMakeSVG({KOVIDibPrintGeoVisu_var(sheet_)->BuildRep(), 420, 297}); };
    // The texts are searched for with the brackets of their SVG element, so they must be the whole
    // text of it and not a part of a longer one.
    auto shows = [](const std::string& page, const char* text) { return page.find(text) != std::string::npos; };
    EXPECT_EQ(sheet_->Update(), 0);
    EXPECT_TRUE(KOVISpecObject_var(symbol)->IsUpToDate());
    const std::string page = print();
    EXPECT_TRUE(shows(page, ">Deburr<")) << page;
    EXPECT_TRUE(shows(page, ">both sides<")) << page;

    KOVMathPoint2D p1, p2, p3, p4;
    ASSERT_EQ(symbol->GetFrameBox(p1, p2, p3, p4), S_OK);
    constexpr double ViewScale = 2;
    // The symbol keeps its size on the sheet whatever the view scale is. Its box is about 15 wide
    // in the view, and 15 * 2 = 30 is the 25 of the line with some room around it.
    EXPECT_NEAR((p2.GetX() - p1.GetX()) * ViewScale, 30, 4) << "the frame goes around the line";
    EXPECT_NEAR((p3.GetY() - p1.GetY()) * ViewScale, 20, 5) << "and both texts";

    // The text lies in the content, yet the change has to reach the symbol and make it out of
    // date, or the update below would leave the old text on the page.
    note->SetStringAt("Polish", 0, 0);
    EXPECT_FALSE(KOVISpecObject_var(symbol)->IsUpToDate());
    EXPECT_EQ(sheet_->Update(), 0);
    const std::string changed = print();
    EXPECT_TRUE(shows(changed, ">Polish<"));
    EXPECT_FALSE(shows(changed, ">Deburr<"));
}

} // namespace

// The name must be the one given to KOVDrawingDocument above, since the failing provider is bound
// by it.
KOV_DEFINE_TYPE("SymbolsWithoutContent", "KOVFeatureContainer")
KOV_BOA(KOVIAnnContentDefinitionProvider, Provider, "SymbolsWithoutContent")
