#include "KOVIModelEvents.h"
#include "KOVBinding.h"
#include "KOVNotification.h"

void KOVExtIModelEvents::Dispatch(const KOVNotification& notification)
{
    KOVIModelFather_var fathers(this);
    if (!fathers) return;
    for (const KOVBaseUnknown_var& father : fathers->GetFathers())
        if (KOVIModelEvents_var events = father) events->Receive(notification);
}

void KOVExtIModelEvents::ConnectTo(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->AddFather(GetImpl());
}

void KOVExtIModelEvents::DeconnectFrom(KOVBaseUnknown* other)
{
    if (KOVIModelFather_var fathers = other) fathers->RemoveFather(GetImpl());
}

void KOVExtIModelEvents::Receive(const KOVNotification& notification) { Dispatch(notification); }

namespace {

class KOVEModelFather : public KOVIModelFather {
public:
    using KOVIModelFather::KOVIModelFather;
    KOVListValKOVBaseUnknown_var GetFathers() override
    {
        KOVListValKOVBaseUnknown_var alive;
        for (const KOVBaseUnknown_WR& father : fathers_)
            if (father) alive.Append(father.Get());
        return alive;
    }
    void AddFather(KOVBaseUnknown* father) override
    {
        if (!fathers_.Locate(KOVBaseUnknown_WR(father))) fathers_.Append(KOVBaseUnknown_WR(father));
    }
    void RemoveFather(KOVBaseUnknown* father) override { fathers_.RemoveValue(KOVBaseUnknown_WR(father)); }

private:
    KOVListValKOVBaseUnknown_WR fathers_;
};

} // namespace

KOV_TIE(KOVIModelEvents, KOVExtIModelEvents, "KOVFeature")
KOV_BOA(KOVIModelFather, KOVEModelFather, "KOVFeature")
