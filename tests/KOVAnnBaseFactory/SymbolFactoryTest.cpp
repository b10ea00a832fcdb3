/*
 * Checks how a view makes symbols, by logging the calls that the factory makes on stub
 * implementations. Each stub adds a word or two to a shared log, and TakeLog hands over what has
 * gathered, so one string shows both the steps and their order. The stubs are bound to type names
 * at the end, which is how the factory reaches them through their interfaces. The content provider
 * hangs on the document's container and answers with a shared result, which a test sets to make
 * creation fail.
 */
#include "KOVAnn2DSymbolFactory.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIDrwAnnFrame.h"
#include "StubKOVIAnn2DSymbol.h"
#include "StubKOVIAnnSet.h"
#include "StubKOVIAnnSymbolModel.h"
#include "StubKOVIAnnUpdateImpactable.h"
#include "StubKOVIDrwEltWithLeader.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(StampType, "DrwAnnLabel")

namespace {

/// Makes what symbols show in containers of this class.
constexpr const char* SymbolContainer = "SymbolContainer";
// Both content methods of the provider answer this. It outlives a test, so TearDown has to put
// S_OK back after a failure was set.
HRESULT contentResult = S_OK;

class Provider : public KOVIAnnContentDefinitionProvider {
public:
    using KOVIAnnContentDefinitionProvider::KOVIAnnContentDefinitionProvider;
    HRESULT CreateDefaultContent(const KOVISpecObject_var&) override { return Note("empty"), contentResult; }
    HRESULT CreateContentFromReference(KOVBaseUnknown* reference, const KOVISpecObject_var&) override
    {
        // The comma operator writes the log before the result is given, so a refused content is
        // logged as well.
        return Note(std::string("shows ") + reference->IsA()), contentResult;
    }
};

/// A symbol that notes how it is made.
class Symbol : public StubKOVIAnn2DSymbol<> {
public:
    using StubKOVIAnn2DSymbol::StubKOVIAnn2DSymbol;
    HRESULT SetPosition(double x, double y) override
    {
        // The cast drops fractions and keeps the sign: 3 and -4 become "at 3 -4".
        return Note("at " + std::to_string(int(x)) + " " + std::to_string(int(y))), S_OK;
    }
    void SetGlobalFrame(const KOVIDrwAnnFrame_var& frame) override
    {
        Note(frame->GetType() == KOVFrameNone ? "unframed" : "framed");
    }
};
class SymbolModel : public StubKOVIAnnSymbolModel<> {
public:
    using StubKOVIAnnSymbolModel::StubKOVIAnnSymbolModel;
    HRESULT SetVersion(int version) override { return Note("version " + std::to_string(version)), S_OK; }
};
class SymbolLeaders : public StubKOVIDrwEltWithLeader<> {
public:
    using StubKOVIDrwEltWithLeader::StubKOVIDrwEltWithLeader;
    HRESULT SetBlankingLeaderOnBBoxMode(bool active) override { return Note(active ? "blanks" : "open"), S_OK; }
};
class SymbolSet : public StubKOVIAnnSet<> {
public:
    using StubKOVIAnnSet::StubKOVIAnnSet;
    HRESULT ListAnnotations(KOVListValKOVBaseUnknown_var& annotations) override
    {
        // The set names itself twice, so the dependency step gets a list of two entries, logged as
        // "follows 2".
        return annotations = {this, this}, S_OK;
    }
};
class SymbolUpdate : public StubKOVIAnnUpdateImpactable<> {
public:
    using StubKOVIAnnUpdateImpactable::StubKOVIAnnUpdateImpactable;
    HRESULT AddUpdateDependencies(const KOVListValKOVBaseUnknown_var& features) override
    {
        return Note("follows " + std::to_string(features.Size())), S_OK;
    }
};

class SymbolFactory : public TestDrawing {
protected:
    // The type of the container matters: the provider is bound to this name, and without it the
    // symbols would get no content.
    SymbolFactory() : TestDrawing(new KOVDrawingDocument(SymbolContainer)) {}
    void TearDown() override { contentResult = S_OK; }

    const KOVIAnnBaseFactory_var factory_ = view_;
};

TEST_F(SymbolFactory, MakesLabelsAndOtherSymbols)
{
    // The steps that follow content and position. They are the same with or without a reference,
    // and for custom types.
    const std::string whole = "version 30 unframed open follows 2 ";
    KOVIAnn2DSymbol_var symbol;
    ASSERT_EQ(factory_->CreateSymbolFromReference(nullptr, {3, -4}, symbol), S_OK);
    EXPECT_EQ(TakeLog(), "empty at 3 -4 " + whole);
    EXPECT_STREQ(KOVISpecObject_var(symbol)->GetType(), "DrwAnnLabel");
    EXPECT_TRUE(KOVISpecObject_var(symbol)->GetFather() == view_);

    const KOVISpecObject_var hole = geometry_.AddCircle({20, 10}, 5);
    // The handle still holds the first symbol, which this method accepts.
    ASSERT_EQ(factory_->CreateSymbolFromReference(hole.GetObject(), {1, 2}, symbol), S_OK);
    EXPECT_EQ(TakeLog(), "shows DifArcCircle at 1 2 " + whole);

    ASSERT_EQ(factory_->CreateCustomSymbol(StampType, "", "DraftCatalog.feat", symbol), S_OK);
    EXPECT_EQ(TakeLog(), "empty " + whole) << "it stays where its startup lies";
    EXPECT_STREQ(KOVISpecObject_var(symbol)->GetType(), StampType);

    KOVAnn2DSymbolFactory factory(view_.GetObject());
    const KOVCheckLog log;
    // Here a handle that still holds a symbol is refused, so it has to be emptied before the next
    // call.
    EXPECT_EQ(factory.CreateCustomSymbolFromReference(StampType, "", "DraftCatalog.feat", nullptr, symbol),
              E_INVALIDARG)
        << "the handle is taken";
    symbol = nullptr;
    ASSERT_EQ(factory.CreateCustomSymbolFromReference(StampType, "", "DraftCatalog.feat", hole.GetObject(), symbol),
              S_OK);
    EXPECT_EQ(TakeLog(), "shows DifArcCircle " + whole);
    // The same factory object has just made a stamp; that type must not stick to it.
    ASSERT_EQ(factory.CreateSymbolFromReference(nullptr, {1, 2}, symbol), S_OK);
    EXPECT_STREQ(KOVISpecObject_var(symbol)->GetType(), "DrwAnnLabel") << "a label again";
}

TEST_F(SymbolFactory, LeavesNothingOfASymbolWithoutContent)
{
    const KOVCheckLog log;
    KOVIAnn2DSymbol_var symbol;
    const int features = container_->GetNumberOfFeatures();
    contentResult = E_FAIL;
    // The provider's E_FAIL reaches the caller as E_UNEXPECTED. The feature count below shows that
    // nothing begun is left behind.
    EXPECT_EQ(factory_->CreateSymbolFromReference(nullptr, {1, 2}, symbol), E_UNEXPECTED);
    EXPECT_EQ(factory_->CreateCustomSymbol(StampType, "", "DraftCatalog.feat", symbol), E_UNEXPECTED);
    EXPECT_EQ(factory_->CreateCustomSymbol("DrwText", "", "DraftCatalog.feat", symbol), E_UNEXPECTED);
    EXPECT_FALSE(symbol);
    EXPECT_EQ(container_->GetNumberOfFeatures(), features);

    // This document is made without naming SymbolContainer, so the provider of this test does not
    // serve it.
    const KOVDrawingDocument_var plain(new KOVDrawingDocument);
    const KOVISpecObject_var view = plain->CreateView(plain->CreateSheet("Sheet", 420, 297), "View", 0, 0);
    EXPECT_EQ(KOVIAnnBaseFactory_var(view)->CreateSymbolFromReference(nullptr, {1, 2}, symbol), E_UNEXPECTED);
}

} // namespace

// Deriving a type of its own leaves plain feature containers without the provider. The symbol
// stubs hang on DrwAnnLabel, and StampType, declared on top of it, gets them too.
KOV_DEFINE_TYPE("SymbolContainer", "KOVFeatureContainer")
KOV_BOA(KOVIAnnContentDefinitionProvider, Provider, SymbolContainer)
KOV_BOA(KOVIAnn2DSymbol, Symbol, "DrwAnnLabel")
KOV_BOA(KOVIAnnSymbolModel, SymbolModel, "DrwAnnLabel")
KOV_BOA(KOVIDrwEltWithLeader, SymbolLeaders, "DrwAnnLabel")
KOV_BOA(KOVIAnnSet, SymbolSet, "DrwAnnLabel")
KOV_BOA(KOVIAnnUpdateImpactable, SymbolUpdate, "DrwAnnLabel")
