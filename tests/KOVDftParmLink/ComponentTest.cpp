/*
 * Checks how KOVDrwParmLinksServices decides whether two objects lie in the same component, and
 * how that decision shapes the virtual object descriptor it builds. The fixture sets a part with a
 * parameter beside the drawing it inherits, and turns results into single words such as "same" or
 * "fails" so that expectations read as a table. A KOVCheckLog is opened before the calls it is to
 * watch, and its failures tell an ordinary answer from a reported error.
 */
#include "KOVCheck.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVFeatureContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIPLOInfo.h"
#include "KOVIYubParmFactory.h"
#include "KOVOMModule.h"
#include "TestDrawing.h"

namespace {

using Services = KOVDrwParmLinksServices;

/// A document that the product doesn't know.
class Paper : public KOVBaseUnknown {
    KOV_CLASS(Paper, KOVBaseUnknown)
};

/// A drawing, and a part with a parameter.
class Components : public TestDrawing {
protected:
    /// How an object is answered for that was picked in the product structure.
    static KOVIPLOInfo_var Pick(const KOVILinkableObject_var& object)
    {
        void* made = nullptr;
        KOVInstantiateComponent("KOVPrdLOFactory", KOVIPLOInfoFactory::ClassId(), &made);
        const KOVIPLOInfoFactory_var factory(static_cast<KOVIPLOInfoFactory*>(made));
        factory->Release();
        KOVIPLOInfo_var picked;
        factory->CreatePLOInfo(picked);
        picked->SetLinkableObject(object);
        return picked;
    }
    static std::string Compare(const KOVBaseUnknown_var& first, const KOVBaseUnknown_var& second)
    {
        bool same = false;
        const HRESULT result = Services::AreInSameComponent(first, second, same);
        if (result == E_INVALIDARG) return "invalid";
        return Failed(result) ? "fails" : same ? "same" : "other";
    }
    static PLMIOmbVirtualObjectDescriptor_var Describe(const KOVBaseUnknown_var& target)
    {
        PLMIOmbVirtualObjectDescriptor_var descriptor;
        EXPECT_EQ(Services::CreateEmptyDescriptor(descriptor), S_OK);
        descriptor->SetTarget(target);
        return descriptor;
    }

    const KOVDrawingDocument_var part_{new KOVDrawingDocument};
    // Built from part_, which therefore has to be declared above it: members are initialised in
    // the order of declaration.
    const KOVIYubParm_var mass_ = KOVIYubParmFactory_var(part_->GetContainer())->CreateReal("Mass", 2.5, "kg");
    // Equal to mass_ in name, value and unit, but made by the volatile factory instead of in a
    // document, so a different answer comes from where it lives.
    const KOVIYubParm_var volatile_ = KOVParmDictionary::GetVolatileFactory()->CreateReal("Mass", 2.5, "kg");
};

TEST_F(Components, HoldFeaturesContainersAndWhatWasPicked)
{
    const KOVCheckLog log;
    EXPECT_EQ(Compare(view_, sheet_), "same");
    EXPECT_EQ(Compare(container_, view_), "same");
    EXPECT_EQ(Compare(view_, mass_), "other");
    EXPECT_EQ(Compare(part_, Pick(mass_)), "same");
    EXPECT_EQ(log.GetFailures().size(), 0);
    EXPECT_EQ(Compare(view_, volatile_), "fails");
    EXPECT_EQ(Compare(nullptr, view_), "fails");
    EXPECT_NE(log.GetFailures().size(), 0);

    EXPECT_TRUE(Services::IsLinkableInAplmComponent(mass_.GetObject()));
    EXPECT_FALSE(Services::IsLinkableInAplmComponent(volatile_.GetObject()));
}

TEST_F(Components, GiveWayToDocumentsWhileTheHostIsDeveloped)
{
    const KOVHandle<Paper> paper(new Paper), other(new Paper);
    const KOVHandle<KOVFeatureContainer> first(new KOVFeatureContainer("KOVDrwCont", paper.GetObject())),
        second(new KOVFeatureContainer("KOVDrwCont", paper.GetObject())),
        third(new KOVFeatureContainer("KOVDrwCont", other.GetObject()));
    const KOVISpecObject_var text = first->CreateFeature("DrwText");
    const KOVCheckLog log;
    EXPECT_EQ(Compare(text, second), "fails");
    EXPECT_NE(log.GetFailures().size(), 0);

    // The stage outlasts this test, so it is set back at the end; the checks in between are
    // EXPECTs, which go on after a mismatch and so reach that line.
    KOVSetDevelopmentStage(true);
    const KOVCheckLog silent;
    // The same pair failed above: text lies in first, and first and second share one paper, which
    // now counts.
    EXPECT_EQ(Compare(text, second), "same");
    EXPECT_EQ(Compare(text, Pick(third->CreateFeature("DrwText"))), "other");
    EXPECT_EQ(Compare(text, view_), "other") << "only one of them lies in the product";
    EXPECT_EQ(Compare(view_, mass_), "other");
    EXPECT_EQ(Compare(text, volatile_), "invalid");
    EXPECT_EQ(silent.GetFailures().size(), 0);
    KOVSetDevelopmentStage(false);
}

TEST_F(Components, DecideHowAnObjectIsDescribed)
{
    const KOVCheckLog log;
    PLMIOmbVirtualObjectDescriptor_var result;
    bool hasPath = false, hasContext = false, hasTarget = false;
    const PLMIOmbVirtualObjectDescriptor_var source = Describe(mass_);
    source->SetContextObject(part_->GetRoot());
    source->SetComponents({drawing_, part_});

    // view_ and the mass lie in different components, so the source is taken over with its context
    // and path; the part's root lies beside the mass, and S_FALSE marks a descriptor cut down to
    // the target.
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, source, result), S_OK);
    EXPECT_EQ(result->Compare(source), S_OK);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(part_->GetRoot(), source, result), S_FALSE);
    EXPECT_EQ(result->Compare(Describe(mass_)), S_OK) << "the object alone";

    part_->SetLoaded(false);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(part_->GetRoot(), source, result), S_OK);
    result->GetLinkParts(KOVBaseUnknown::ClassId(), hasPath, hasContext, hasTarget);
    EXPECT_TRUE(hasPath && !hasTarget) << "an object out of reach is in no component";
    EXPECT_EQ(log.GetFailures().size(), 0);

    // No target, a volatile target and no host are refused; these calls come last because the log
    // is expected to be empty until here.
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, Describe(nullptr), result), E_INVALIDARG);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(view_, Describe(volatile_), result), E_UNEXPECTED);
    EXPECT_EQ(Services::BuildSuitableVirtualObjectDescriptor(nullptr, source, result), E_INVALIDARG);
}

} // namespace
