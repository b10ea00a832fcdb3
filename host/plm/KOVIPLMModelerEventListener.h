#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIPLMModelerEventListener);
KOV_DECLARE_HANDLE(KOVIPLMModelerEventRegister);
KOV_DECLARE_HANDLE(PLMIMacroModelerAccess);

enum KOVPLMEntityType : int { KOVPLMAttributes = 12 };
enum KOVPLMActionType : int { KOVPLMModified = 8 };

/// What a modeler of product data did to some objects.
class KOVPLMModelerEvent {
public:
    KOVPLMModelerEvent(KOVPLMEntityType entityType, KOVPLMActionType actionType,
                       const KOVListValKOVBaseUnknown_var& objects)
        : entityType_(entityType), actionType_(actionType), objects_(objects)
    {
    }
    KOVPLMEntityType GetEntityType() const { return entityType_; }
    KOVPLMActionType GetActionType() const { return actionType_; }
    const KOVListValKOVBaseUnknown_var& GetObjects() const { return objects_; }

private:
    KOVPLMEntityType entityType_;
    KOVPLMActionType actionType_;
    KOVListValKOVBaseUnknown_var objects_;
};

using KOVListValKOVPLMModelerEvent = KOVListVal<KOVPLMModelerEvent>;

/// The events that a listener is told of.
struct KOVPLMModelerEventFilter {
    KOVPLMEntityType entityType = KOVPLMAttributes;
    KOVPLMActionType actionType = KOVPLMModified;
};

/// Hears of what modelers do to product data.
class KOVIPLMModelerEventListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLMModelerEventListener, KOVBaseUnknown)
public:
    virtual const KOVPLMModelerEventFilter& GetEventFilter() = 0;
    virtual void OnModelerEvents(const KOVListValKOVPLMModelerEvent& events) = 0;
};

/// Base of the listeners.
class KOVPLMModelerEventListenerAdaptor : public KOVIPLMModelerEventListener {
public:
    HRESULT SetEventFilter(const KOVPLMModelerEventFilter& filter) { return filter_ = filter, S_OK; }
    const KOVPLMModelerEventFilter& GetEventFilter() override { return filter_; }
    /// Mode 1, the only one here: events are told when the change is complete.
    HRESULT SetCommitMode(int mode) { return mode == 1 ? S_OK : E_NOTIMPL; }

private:
    KOVPLMModelerEventFilter filter_;
};

/// Who listens to which modeler, by its name. Listeners are held weakly and count once for each modeler.
class KOVIPLMModelerEventRegister : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIPLMModelerEventRegister, KOVBaseUnknown)
public:
    virtual HRESULT RegisterListener(const KOVUnicodeString& modeler,
                                     const KOVIPLMModelerEventListener_var& listener) = 0;
    virtual HRESULT UnregisterListener(const KOVUnicodeString& modeler,
                                       const KOVIPLMModelerEventListener_var& listener) = 0;
    /// A modeler tells what it did.
    virtual void Notify(const KOVUnicodeString& modeler, const KOVListValKOVPLMModelerEvent& events) = 0;
};

class KOVPLMModelerEventProvider {
public:
    static HRESULT GetEventRegister(KOVIPLMModelerEventRegister_var& events);
};

/// An object that knows the modeler of its data.
class PLMIMacroModelerAccess : public KOVBaseUnknown {
    KOV_INTERFACE(PLMIMacroModelerAccess, KOVBaseUnknown)
public:
    virtual HRESULT GetModelerName(KOVUnicodeString& modeler) = 0;
};
