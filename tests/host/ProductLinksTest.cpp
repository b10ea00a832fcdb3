/*
 * Follows a link from a feature in one drawing to an object in another document. LinkTo sets the
 * target, Resolve tells whether it can be reached, and GetStatus compares its present state with
 * the one last copied. Synchronize of the services calls Copy, which stands in for the real
 * copying and lets a test fail it or change things while it runs. Further tests cover changes
 * inside the target, links limited to named attributes, and a document that watches its links.
 */
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDrawingDocument.h"
#include "KOVIAnnLinkListener.h"
#include "KOVIEventPublisher.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIPLOInfo.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVISynchronizeExternal.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwParmExtLink.h"
#include "KOVOmbObjectInContext.h"
#include "KOVOMModule.h"
#include "KOVOsmExternalServices.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include "TestType.h"
#include <functional>
#include <gtest/gtest.h>

KOV_TEST_TYPE(CopyingLink, "DrwParmExtLink")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// The tests never hold a Copy themselves, so they reach it through these variables: copied is the
// result it returns, statusMeanwhile the status it saw while it ran.
int copies = 0, statusMeanwhile = 0;
HRESULT copied = S_OK;

class Copy : public KOVISynchronizeExternal {
public:
    using KOVISynchronizeExternal::KOVISynchronizeExternal;
    HRESULT Synchronize() override
    {
        KOVOsmExternalServices::SynchronizeStatus(this, Keys::DrwParmExtLinkLinkToParm, statusMeanwhile);
        EXPECT_TRUE(KOVOsmExternalServices::IsSynchronizing(this, Keys::DrwParmExtLinkLinkToParm));
        // The nested call returns S_OK without entering Copy again; otherwise this would never
        // end.
        EXPECT_EQ(KOVOsmExternalServices::Synchronize(this, Keys::DrwParmExtLinkLinkToParm), S_OK) << "is under way";
        // Taken out before it runs, so that it acts in one copy only.
        if (const auto act = std::exchange(meanwhile, nullptr)) act();
        // A copy that fails is counted as well.
        return ++copies, copied;
    }
    static inline std::function<void()> meanwhile;
};

/// A link in a drawing to what lies in the document of a part.
class ProductLinks : public testing::Test {
protected:
    ProductLinks() { copies = 0, copied = S_OK; }

    HRESULT LinkTo(KOVBaseUnknown* object)
    {
        KOVIOmbUniversalLink_var link;
        const HRESULT made = KOVOmbCuteUniversalLink::Create(object, link);
        return made == S_OK ? attributes_->SetUniversalLink(Keys::DrwParmExtLinkLinkToParm, link) : made;
    }
    int GetStatus()
    {
        // The tests expect 0 for out of step or 1 for in step, so a 4 that remains shows that
        // nothing was written.
        int status = 4;
        KOVOsmExternalServices::SynchronizeStatus(feature_.GetObject(), Keys::DrwParmExtLinkLinkToParm, status);
        return status;
    }
    HRESULT Synchronize()
    {
        return KOVOsmExternalServices::Synchronize(feature_.GetObject(), Keys::DrwParmExtLinkLinkToParm);
    }
    /// What the link answers: the object in it, or else the status of the link.
    int Resolve()
    {
        PLMIOmbVirtualObjectDescriptor_var descriptor;
        const HRESULT result = KOVSpecLinkServices::GetVODescriptor(feature_.GetObject(), "LinkToParm", descriptor);
        int status = 0;
        // The return code tells why there is no object: 1 if its document isn't loaded, 2 if the
        // document has gone, 3 if the object was removed, 4 if the descriptor was made from no
        // object.
        if (result != S_OK) KOVOmbLinkStatusServices::GetLinkStatusFromRc(result, status);
        EXPECT_EQ(bool(descriptor), result == S_OK);
        return status;
    }

    KOVDrawingDocument_var drawing_{new KOVDrawingDocument}, part_{new KOVDrawingDocument};
    KOVISpecObject_var feature_ = drawing_->GetContainer()->CreateFeature(CopyingLink);
    KOVISpecAttrAccess_var attributes_ = feature_;
    KOVIYubParm_var mass_ = KOVIYubParmFactory_var(part_->GetContainer())->CreateReal("Mass", 2.5, "kg");
};

TEST_F(ProductLinks, SayWhyTheirObjectIsOutOfReach)
{
    PLMIOmbVirtualObjectDescriptor_var descriptor;
    // A link that was never set isn't an error, but S_FALSE without a descriptor.
    EXPECT_EQ(KOVSpecLinkServices::GetVODescriptor(feature_.GetObject(), "LinkToParm", descriptor), S_FALSE);
    EXPECT_EQ(LinkTo(nullptr), E_INVALIDARG);

    ASSERT_EQ(LinkTo(mass_.GetObject()), S_OK);
    EXPECT_EQ(Resolve(), 0);
    part_->SetLoaded(false);
    EXPECT_EQ(Resolve(), 1);
    part_->SetLoaded(true);
    EXPECT_EQ(Resolve(), 0);

    KOVISpecObject_var(mass_)->RemoveComponent(mass_);
    EXPECT_EQ(Resolve(), 3);
    ASSERT_EQ(LinkTo(part_.GetObject()), S_OK);
    EXPECT_EQ(Resolve(), 0);
    part_ = nullptr;
    EXPECT_EQ(Resolve(), 2);

    KOVInstantiate<PLMIOmbVirtualObjectDescriptorFactory>("PLMOmbVirtualObjectDescriptorFactory")
        ->CreateDescriptor(nullptr, descriptor);
    ASSERT_EQ(LinkTo(descriptor.GetObject()), S_OK);
    EXPECT_EQ(Resolve(), 4);
}

TEST_F(ProductLinks, TellWhenWhatTheyNameHasChanged)
{
    ASSERT_EQ(LinkTo(mass_.GetObject()), S_OK);
    EXPECT_EQ(GetStatus(), 0) << "never copied";
    // A failed copy must leave the link out of step, though it is one of the two copies counted
    // below.
    copied = E_FAIL;
    EXPECT_EQ(Synchronize(), E_FAIL);
    EXPECT_EQ(GetStatus(), 0);
    copied = S_OK;
    EXPECT_EQ(Synchronize(), S_OK);
    EXPECT_EQ(copies, 2);
    EXPECT_EQ(GetStatus(), 1);
    // Made while the link is in step with 2.5, before the mass changes to 3.
    const KOVISpecObject_var copy = feature_->InstanciateForCopy(drawing_->GetContainer(), "");

    mass_->Valuate(3.0);
    EXPECT_EQ(GetStatus(), 0);
    part_->SetLoaded(false);
    EXPECT_EQ(GetStatus(), 1) << "nothing to be had";
    // Without its object the link doesn't call Copy, and it keeps what it remembers: after
    // loading, the change to 3 shows again.
    EXPECT_EQ(Synchronize(), S_FALSE);
    EXPECT_EQ(copies, 2);
    part_->SetLoaded(true);
    EXPECT_EQ(GetStatus(), 0);

    // GetStatus and Synchronize work on feature_, so from here on they ask the copy.
    feature_ = copy;
    EXPECT_EQ(GetStatus(), 0) << "a copy knows what was copied";
    EXPECT_EQ(Synchronize(), S_OK);
    EXPECT_EQ(GetStatus(), 1);
}

TEST_F(ProductLinks, AreInStepAfterTheCopyOnly)
{
    ASSERT_EQ(LinkTo(mass_.GetObject()), S_OK);
    // A value that Copy has to overwrite with 0, as the link isn't in step before the copying is
    // done.
    statusMeanwhile = 4;
    EXPECT_EQ(Synchronize(), S_OK);
    EXPECT_EQ(statusMeanwhile, 0);
    EXPECT_EQ(copies, 1);
    EXPECT_FALSE(KOVOsmExternalServices::IsSynchronizing(feature_.GetObject(), Keys::DrwParmExtLinkLinkToParm));

    mass_->Valuate(3.0);
    // The state remembered must be that from before the copying. With the one from after it, the
    // change to 4 would be taken for copied and go unnoticed.
    Copy::meanwhile = [this] { mass_->Valuate(4.0); };
    EXPECT_EQ(Synchronize(), S_OK);
    EXPECT_EQ(GetStatus(), 0) << "changed while it was copied";
    // What was remembered belongs to the mass and mustn't count for the part that replaces it as
    // the target.
    Copy::meanwhile = [this] { LinkTo(part_.GetObject()); };
    EXPECT_EQ(Synchronize(), S_OK);
    EXPECT_EQ(GetStatus(), 0) << "another target, never copied";
}

TEST_F(ProductLinks, SeeEveryChangeOfComponents)
{
    const KOVISpecObject_var sheet = part_->CreateSheet("Sheet", 420, 297), view = part_->CreateView(sheet, "", 0, 0),
                             text = part_->GetContainer()->CreateFeature("DrwText"),
                             other = part_->GetContainer()->CreateFeature("DrwText");
    const KOVISpecAttrAccess_var elements = view, string = text;
    // The link names the view, while the strings change in a text inside it, so the comparison has
    // to look into the components.
    elements->SetSpecObject(elements->GetAttrKey("Elements"), text);
    ASSERT_EQ(LinkTo(view.GetObject()), S_OK);
    EXPECT_EQ(Synchronize(), S_OK);
    for (const char* value : {"first", "second", "third"}) { // nobody updates the part meanwhile
        string->SetString(string->GetAttrKey("RTFString"), value);
        EXPECT_EQ(GetStatus(), 0) << value;
        EXPECT_EQ(Synchronize(), S_OK);
        EXPECT_EQ(GetStatus(), 1) << value;
    }
    // The set of components counts too, both when one is put in and when one is removed.
    elements->SetSpecObject(elements->GetAttrKey("Elements"), other);
    EXPECT_EQ(GetStatus(), 0);
    EXPECT_EQ(Synchronize(), S_OK);
    view->RemoveComponent(text);
    EXPECT_EQ(GetStatus(), 0);
}

TEST_F(ProductLinks, NameAttributesOfWhatADescriptorDesignates)
{
    const KOVIInstanceAttributes_var product = part_;
    const KOVIYubParmFactory_var values = KOVParmDictionary::GetVolatileFactory();
    product->SetValue("Material", values->CreateString("Material", "Bronze"));

    KOVOmbObjectInContext_var seen;
    EXPECT_EQ(KOVOmbObjectInContext::CreateObjectInContext({}, nullptr, nullptr, seen), E_INVALIDARG);
    ASSERT_EQ(KOVOmbObjectInContext::CreateObjectInContext({drawing_}, drawing_, part_, seen), S_OK);
    KOVILinkableObject_var picked;
    EXPECT_EQ(KOVIPLOInfo_var(seen)->GetLinkableObject(picked), S_OK);
    EXPECT_TRUE(picked == part_);
    KOVIOmbUniversalLink_var whole, link;
    ASSERT_EQ(KOVOmbCuteUniversalLink::Create(seen.GetObject(), whole), S_OK);
    PLMIOmbVirtualObjectDescriptor_var way, other;
    ASSERT_EQ(whole->GetDescriptor(way), S_OK);
    // Only the attributes named here are compared: the new Weight leaves the link in step, the new
    // Material doesn't.
    ASSERT_EQ(KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(way, {"Material"}, link), S_OK);
    ASSERT_EQ(attributes_->SetUniversalLink(Keys::DrwParmExtLinkLinkToParm, link), S_OK);

    KOVListValKOVUnicodeString names;
    KOVSpecLinkServices::GetAttributesUsedForSynchro(feature_.GetObject(), "LinkToParm", names);
    EXPECT_EQ(names, KOVListValKOVUnicodeString({"Material"}));
    ASSERT_EQ(KOVSpecLinkServices::GetVODescriptor(feature_.GetObject(), "LinkToParm", other), S_OK);
    EXPECT_EQ(way->Compare(other), S_OK);

    EXPECT_EQ(Synchronize(), S_OK);
    product->SetValue("Weight", values->CreateInteger("Weight", 3));
    EXPECT_EQ(GetStatus(), 1) << "another attribute";
    product->SetValue("Material", values->CreateString("Material", "Steel"));
    EXPECT_EQ(GetStatus(), 0);

    product->SetValue("Material", values->CreateReal("Material", 2.5, "kg"));
    EXPECT_EQ(Synchronize(), S_OK);
    // The number stays 2.5, so comparing numbers alone would miss this change.
    product->SetValue("Material", values->CreateReal("Material", 2.5, "lb"));
    EXPECT_EQ(GetStatus(), 0) << "another unit";
}

TEST_F(ProductLinks, AreWatchedByTheirDocument)
{
    ASSERT_EQ(LinkTo(mass_.GetObject()), S_OK);
    // The feature must be up to date before the mass changes, or the check after that would prove
    // nothing.
    feature_->Update();
    const KOVIAnnLinkListener_var listener = drawing_;
    KOVBaseUnknown_var registration;
    ASSERT_EQ(listener->Register(feature_.GetObject(), Keys::DrwParmExtLinkLinkToParm, registration), S_OK);
    mass_->Valuate(3.0);
    EXPECT_FALSE(feature_->IsUpToDate());

    int updates = 0;
    KOVIEventPublisher_var(feature_)->AddCallback(
        feature_, KOVUpdateEvent, [&](const char*, KOVBaseUnknown*, const KOVNotification*, int) { ++updates; });
    feature_->Update();
    // Finds the feature up to date and publishes no second event.
    feature_->Update();
    EXPECT_EQ(updates, 1);
    EXPECT_EQ(listener->Unregister(registration), S_OK);
    mass_->Valuate(4.0);
    EXPECT_TRUE(feature_->IsUpToDate());
    // A registration is ended with the object that Register returned, not with the feature it was
    // made for.
    EXPECT_EQ(listener->Unregister(feature_), E_INVALIDARG);
}

} // namespace

// Makes Copy the KOVISynchronizeExternal of CopyingLink, the type of feature_, so that the
// services end up in it.
KOV_BOA(KOVISynchronizeExternal, Copy, CopyingLink)
