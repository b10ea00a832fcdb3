#pragma once
#include "KOVIDrwSubscriber.h"

/// Listens to the component's "Activity" parameter and announces the component as modified when it changes, so that it
/// is shown or hidden, and to where the view lies. The subscribers of 2D symbols, labels and texts derive from it.
class KOVDrwActivitySubscription : public KOVIDrwSubscriber {
public:
    using KOVIDrwSubscriber::KOVIDrwSubscriber;
    /// Also follows the component to another parameter than the one it was connected to.
    HRESULT DoConnection() override;
    HRESULT RemoveConnection() override;
    bool IsConnected() override { return callback_ != 0; }
    void OnEventCalled(const char* event, KOVBaseUnknown* publisher, const KOVNotification* notification,
                       int callbackId) override;

private:
    void FollowPlace();
    void Disconnect();

    int callback_ = 0; ///< 0 while not connected
    KOVBaseUnknown_WR parameter_;
};
