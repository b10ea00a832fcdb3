/*
 * Checks how connecting and disconnecting a text reaches the text itself and, on request, its
 * links. The subscriber bound to both kinds writes only a sign and a type name to a shared log, so
 * the log tells who was reached and in which order. A table of cases then compares the result, the
 * log and the first failed check of each call.
 */
#include "KOVAnnSubscriptionToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwSubscriber.h"
#include "StubKOVIDrwParmLink.h"
#include "StubKOVIDrwParmLinks.h"
#include <gtest/gtest.h>

namespace {

std::string Log;

using PlainLink = StubKOVIDrwParmLink<>;
class SubscribedLink : public PlainLink {
    KOV_CLASS(SubscribedLink, PlainLink)
};

/// A text with a link that can't subscribe between two that can.
using PlainText = StubKOVIDrwParmLinks<>;
class SubscribedText : public PlainText {
    KOV_CLASS(SubscribedText, PlainText)
public:
    KOVListValKOVIDrwParmLink_var GetParmLinks() override
    {
        return {new SubscribedLink, new PlainLink, new SubscribedLink};
    }
};

class Subscriber : public KOVIDrwSubscriber {
public:
    using KOVIDrwSubscriber::KOVIDrwSubscriber;
    HRESULT DoConnection() override { return Note("+"); }
    HRESULT RemoveConnection() override { return Note("-"); }
    bool IsConnected() override { return false; }
    void OnEventCalled(const char*, KOVBaseUnknown*, const KOVNotification*, int) override {}

private:
    HRESULT Note(const char* change)
    {
        Log += change + std::string(GetImpl()->IsA()) + " ";
        // S_FALSE is a success code too. The first case still expects S_OK, so the toolbox must
        // not hand this value on.
        return S_FALSE;
    }
};

TEST(SubscriptionToolbox, ReachesEveryLinkOfATextThatCanSubscribe)
{
    const KOVHandle<SubscribedText> text(new SubscribedText);
    const KOVHandle<PlainText> deaf(new PlainText);
    // With links, the plain link in the middle turns the result into E_UNEXPECTED, yet the log
    // goes on to the third link: one failure must not end the walk.
    const struct {
        HRESULT (*change)(KOVBaseUnknown*, bool);
        KOVBaseUnknown* text;
        bool withLinks;
        HRESULT result;
        const char* log;
        const char* check;
    } cases[] = {
        {KOVAnnSubscriptionToolbox::ConnectText, text.Get(), false, S_OK, "+SubscribedText ", ""},
        {KOVAnnSubscriptionToolbox::ConnectText, text.Get(), true, E_UNEXPECTED,
         "+SubscribedText +SubscribedLink +SubscribedLink ", ""},
        {KOVAnnSubscriptionToolbox::DisconnectText, text.Get(), true, E_UNEXPECTED,
         "-SubscribedText -SubscribedLink -SubscribedLink ", ""},
        {KOVAnnSubscriptionToolbox::ConnectText, deaf.Get(), true, E_UNEXPECTED, "", "SUCCEEDED(hr)"},
        {KOVAnnSubscriptionToolbox::DisconnectText, nullptr, true, E_INVALIDARG, "", "ipTextObj"},
    };
    for (const auto& each : cases) {
        Log.clear();
        // Created anew for each case, so that entry 0 is the first check that failed in this case.
        const KOVCheckLog checks;
        EXPECT_EQ(each.change(each.text, each.withLinks), each.result);
        EXPECT_EQ(Log, each.log);
        EXPECT_EQ(checks.GetFailures().empty() ? "" : checks.GetFailures()[0].expression, each.check);
    }
}

} // namespace

// PlainText and PlainLink are not named here, which is what leaves them unable to subscribe.
KOV_BOA(KOVIDrwSubscriber, Subscriber, "SubscribedText", "SubscribedLink")
