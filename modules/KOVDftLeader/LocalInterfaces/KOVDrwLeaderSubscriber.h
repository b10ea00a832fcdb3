#pragma once
#include "KOVInterface.h"

class KOVNotification;
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Lets a leader that is attached to something else than an annotation follow it: the leader is built when that
/// changes, and goes with it. An annotation builds and removes its leaders itself. Leaders in space derive from it.
class KOVDrwLeaderSubscriber : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    HRESULT DoConnection();
    HRESULT RemoveConnection();
    bool IsConnected() const { return deletion_ != 0 || modification_ != 0; }
    void OnEventCalled(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification,
                       int callbackId);

protected:
    /// What the leader is attached to, or null.
    virtual KOVISpecObject_var GetFollowedElement();

private:
    KOVBaseUnknown_WR element_;           ///< the leader may be attached elsewhere by the time it lets go
    int deletion_ = 0, modification_ = 0; ///< identifiers of the callbacks, 0 for none
};
