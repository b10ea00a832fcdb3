#include "KOVDibObservable.h"
#include "KOVIPLMModelerEventListener.h"
#include <map>

namespace {

class KOVPLMModelerEventRegister : public KOVIPLMModelerEventRegister {
public:
    HRESULT RegisterListener(const KOVUnicodeString& modeler, const KOVIPLMModelerEventListener_var& listener) override
    {
        return listeners_[modeler].Add(listener);
    }
    HRESULT UnregisterListener(const KOVUnicodeString& modeler,
                               const KOVIPLMModelerEventListener_var& listener) override
    {
        return listeners_[modeler].Remove(listener);
    }
    void Notify(const KOVUnicodeString& modeler, const KOVListValKOVPLMModelerEvent& events) override
    {
        listeners_[modeler].Tell([&](const KOVIPLMModelerEventListener_var& listener) {
            const KOVPLMModelerEventFilter filter = listener->GetEventFilter();
            KOVListValKOVPLMModelerEvent wanted;
            for (const KOVPLMModelerEvent& event : events)
                if (event.GetEntityType() == filter.entityType && event.GetActionType() == filter.actionType)
                    wanted.Append(event);
            if (!wanted.IsEmpty()) listener->OnModelerEvents(wanted);
        });
    }

private:
    std::map<KOVUnicodeString, KOVDibObservable> listeners_;
};

} // namespace

HRESULT KOVPLMModelerEventProvider::GetEventRegister(KOVIPLMModelerEventRegister_var& events)
{
    // Never destroyed: texts may outlive the statics of any library.
    static const auto& instance = *new KOVIPLMModelerEventRegister_var(new KOVPLMModelerEventRegister);
    events = instance;
    return S_OK;
}
