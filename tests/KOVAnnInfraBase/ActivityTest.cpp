/*
 * Switches an annotation component off and on through a stored parameter and checks what is shown
 * and who hears of it. The fixture's interfaces belong to one feature in view_, so what a test
 * does through activate_ can be seen through attributes_ and subscriber_. A change of the
 * parameter is heard only while the subscriber is connected to it; the feature then dispatches a
 * notification, which the fixture counts in announcements_. Tests that put in a parameter by hand
 * therefore connect the subscriber before they expect a count. The tests of older documents start
 * from an integer flag, where 1 means inactive.
 */
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAlias.h"
#include "KOVIDibComponentActivation.h"
#include "KOVIDibPrintGeoVisu.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVIEventPublisher.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIYubParm.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVNotification.h"
#include "KOVPrint.h"
#include "KOVTrace.h"
#include "TestDrawing.h"

namespace {

class Activity : public TestDrawing {
protected:
    void SetUp() override
    {
        // Any KOVModelConnexion notification that feature_ dispatches counts, whatever its kind,
        // so an expected count also proves that nothing was announced twice.
        KOVIModelEvents_var(feature_)->GetDispatcher()->AddCallback(
            feature_, KOVModelConnexion,
            [this](const char*, KOVBaseUnknown*, const KOVNotification*, int) { ++announcements_; });
    }
    void SetParameter(const KOVIYubParm_var& parameter)
    {
        attributes_->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag, parameter);
    }
    KOVIYubParm_var GetParameter()
    {
        return attributes_->GetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag);
    }
    int IsInactive()
    {
        // 9 is neither of the two answers, so a call that leaves its argument untouched can't pass
        // for 0 or 1.
        int inactive = 9;
        EXPECT_EQ(activate_->IsInactive(inactive), S_OK);
        return inactive;
    }

    // The order of declaration matters: the interfaces below are taken from feature_ when the
    // fixture is constructed, so it has to come first.
    const KOVISpecObject_var feature_ = AddTo(view_, "Elements", "DftGDT");
    const KOVISpecAttrAccess_var attributes_ = feature_;
    const KOVIActivate_var activate_ = feature_;
    const KOVIDrwSubscriber_var subscriber_ = feature_;
    const KOVIYubParmFactory_var factory_ = container_;
    int announcements_ = 0;
};

TEST_F(Activity, GetsAParameterWhenItIsSwitchedOff)
{
    // Without a parameter, connecting succeeds but leaves the subscriber unconnected, and so there
    // is nothing to remove afterwards.
    EXPECT_EQ(subscriber_->DoConnection(), S_OK);
    EXPECT_FALSE(subscriber_->IsConnected()) << "there is nothing to listen to yet";
    EXPECT_EQ(subscriber_->RemoveConnection(), S_FALSE);
    // A feature without a parameter counts as active. Activating it changes nothing, so no
    // parameter is made for it.
    EXPECT_EQ(activate_->Activate(), S_OK);
    EXPECT_EQ(IsInactive(), 0);
    EXPECT_FALSE(GetParameter());
    // The first real change is announced exactly once, although no test code connects the
    // subscriber again after the failed attempt above.
    EXPECT_EQ(activate_->Deactivate(), S_OK);
    EXPECT_EQ(IsInactive(), 1);
    EXPECT_EQ(announcements_, 1);
    EXPECT_EQ(activate_->Activate(), S_OK);
    EXPECT_EQ(IsInactive(), 0);
    EXPECT_EQ(announcements_, 2);
}

TEST_F(Activity, IsAnnouncedWhenItChanges)
{
    // The path in front of the name doesn't matter: the subscriber accepts a parameter whose last
    // part is Activity.
    SetParameter(factory_->CreateBoolean("Product\\Assembly\\Activity", KOVYub::True));
    EXPECT_EQ(subscriber_->DoConnection(), S_OK);
    // S_FALSE says that the connection was there already. A second one would make the count below
    // 2 instead of 1.
    EXPECT_EQ(subscriber_->DoConnection(), S_FALSE);
    activate_->Deactivate();
    EXPECT_EQ(IsInactive(), 1);
    EXPECT_EQ(announcements_, 1);
    EXPECT_EQ(subscriber_->RemoveConnection(), S_OK);
    // The state still changes without a connection; only the announcement is missing, so the count
    // stays at 1.
    activate_->Activate();
    EXPECT_EQ(IsInactive(), 0);
    EXPECT_EQ(announcements_, 1);

    // A name that merely begins with Activity is not enough: the change of this parameter isn't
    // announced.
    SetParameter(factory_->CreateBoolean("ActivityOfOthers", KOVYub::True));
    subscriber_->DoConnection();
    GetParameter()->Valuate(KOVYub::False);
    EXPECT_EQ(announcements_, 1);
}

TEST_F(Activity, TakesOverTheNumbersOfOlderDocuments)
{
    for (int stored : {0, 1}) {
        const KOVIYubParm_var old = factory_->CreateInteger("InactivationFlag", stored);
        SetParameter(old);
        subscriber_->DoConnection();
        EXPECT_EQ(IsInactive(), stored);
        // The integer has been replaced by a parameter named Activity that gives the same answer,
        // 0 or 1, as the stored number did.
        const KOVIYubParm_var renewed = GetParameter();
        EXPECT_FALSE(renewed == old);
        EXPECT_EQ(renewed->Name(), "Activity");
        EXPECT_EQ(IsInactive(), stored);

        // Counting starts anew in each round, so that only the change of the old parameter, and
        // then that of the new one, are measured.
        announcements_ = 0;
        old->Valuate(5);
        EXPECT_EQ(announcements_, 0);
        // This goes to the opposite of the stored state, because only a real change has to be
        // announced.
        stored ? activate_->Activate() : activate_->Deactivate();
        EXPECT_EQ(announcements_, 1) << "the subscriber went over to the new parameter";
    }
}

TEST_F(Activity, OfOlderDocumentsIsSeenToChange)
{
    for (const int stored : {0, 1})
        for (const bool isUpToDate : {false, true}) {
            const KOVISpecObject_var text = Add("DrwText");
            KOVIDrwText_var(text)->SetStringAt("bush", 0, 0);
            KOVISpecAttrAccess_var(text)->SetSpecObject(
                KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag,
                KOVISpecObject_var(factory_->CreateInteger("InactivationFlag", stored)));
            // The view has to listen to the text, or it wouldn't learn that its picture is out of
            // date when the text is switched.
            KOVIModelEvents_var(view_)->ConnectTo(text.GetObject());
            // Draws the view and searches the SVG for the string of the text, which therefore must
            // not occur elsewhere in the picture.
            const auto isShown = [&] {
                return KOVMakeSVG({KOVI2DGeoVisu_var(view_)->GiveRep(), 420, 297}).find("bush") != std::string::npos;
            };
            text->SetUpToDate(isUpToDate);
            EXPECT_EQ(isShown(), !stored);
            const KOVIActivate_var activity = text;
            // The first step leaves the stored state and the second returns to it: 0 gives hidden,
            // then shown, and 1 gives shown, then hidden.
            for (const bool shown : {stored == 1, stored == 0}) {
                EXPECT_EQ(shown ? activity->Activate() : activity->Deactivate(), S_OK);
                EXPECT_EQ(isShown(), shown) << stored << isUpToDate;
            }
            // A text left behind would put its string into the picture of the next round and spoil
            // isShown.
            view_->RemoveComponent(text);
        }
}

TEST_F(Activity, OfOlderDocumentsIsNotRenewedByDrawing)
{
    for (const char* type : {"DrwText", "DftBalloon", "DrwAnnSymbol"}) {
        const KOVISpecObject_var annotation = Add(type);
        if (const KOVIDrwText_var text = annotation) text->SetStringAt("bush", 0, 0);
        KOVISpecAttrAccess_var(annotation)
            ->SetSpecObject(KOVKeySetDraftCatalog::DrwAnnotationComponentInactivationFlag,
                            KOVISpecObject_var(factory_->CreateInteger("InactivationFlag", 0)));
        // Building the picture for printing must not replace the old integer, since an annotation
        // that is up to date has to stay so.
        auto expectUpToDateWhenPrinted = [&] {
            KOVIDibPrintGeoVisu_var(sheet_)->BuildRep();
            EXPECT_TRUE(annotation->IsUpToDate()) << type;
        };
        annotation->SetUpToDate(true); // as it was stored
        expectUpToDateWhenPrinted();
        annotation->SetUpToDate(false);
        sheet_->Update();
        expectUpToDateWhenPrinted();
    }
}

TEST_F(Activity, OfTheWholeComponentFollowsTheDrawing)
{
    SetParameter(factory_->CreateBoolean("Activity", KOVYub::True));
    // Switching the whole component also makes and cuts connections: the subscriber's to the
    // parameter and the feature's to one model father.
    const KOVIDibComponentActivation_var activation = feature_;
    EXPECT_EQ(activation->Activate(), S_OK);
    EXPECT_TRUE(subscriber_->IsConnected());
    EXPECT_EQ(KOVIModelFather_var(feature_)->GetFathers().Size(), 1);
    EXPECT_EQ(activation->Deactivate(), S_OK);
    EXPECT_FALSE(subscriber_->IsConnected());
    EXPECT_TRUE(KOVIModelFather_var(feature_)->GetFathers().IsEmpty());
}

TEST_F(Activity, CanBeFollowedInTheTraceOfModelEvents)
{
    KOVIAlias_var(feature_)->SetAlias("Note 1");
    const KOVIModelEvents_var events = feature_;
    const KOVHandle<KOVModify> modified(new KOVModify(view_.GetObject(), KOVBaseUnknown::ClassId(), 1));
    std::string text;
    // The trace writes into a local string from here on, so it has to be redirected again before
    // the test ends.
    KOVTrace::Redirect(&text);
    events->ConnectTo(view_.GetObject());
    events->Receive(*modified);
    // Nothing is written before the trace is activated by name, although the connection and a
    // notification have already passed.
    EXPECT_EQ(text, "");
    KOVTrace::Activate("AnnModelEvents");
    events->Receive(*modified);
    events->DeconnectFrom(view_.GetObject());
    KOVTrace::Activate("AnnModelEvents", false);
    KOVTrace::Redirect(nullptr);
    EXPECT_NE(text.find("KOVAnnModelEventsImpl::Receive"), std::string::npos);
    EXPECT_NE(text.find("Notification is a KOVModify"), std::string::npos);
    // The text after the alias is an address that differs between runs, so the search stops in
    // front of it.
    EXPECT_NE(text.find("deconnecting name=Note 1[@="), std::string::npos) << text;
}

} // namespace
