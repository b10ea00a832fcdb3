#pragma once
#include "KOVIModelEvents.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOV2DViewpoint);

/// Somebody who looks at a model object. Its representation is built as soon as the viewpoint is attached, without a
/// display, and again after each modification; the viewpoint lets go of it when it is detached.
class KOV2DViewpoint : public KOVIModelEvents {
    KOV_CLASS(KOV2DViewpoint, KOVIModelEvents)
public:
    const KOVRep_var& GetRep();
    /// How often the representation was built or modified.
    int GetNumberOfRefreshes() const { return refreshes_; }

private:
    friend class KOVVisManager;
    void Dispatch(const KOVNotification&) override {}
    void ConnectTo(KOVBaseUnknown* other) override;
    void DeconnectFrom(KOVBaseUnknown* other) override;
    void Receive(const KOVNotification& notification) override;
    void Refresh();

    KOVBaseUnknown_WR object_;
    KOVRep_var rep_;
    int refreshes_ = 0;
    bool outdated_ = false;
};

class KOVVisManager {
public:
    static KOVVisManager* GetVisManager();

    /// E_FAIL when the object has no plane representation or the viewpoint looks at another one.
    HRESULT AttachTo(KOVBaseUnknown* object, const KOV2DViewpoint_var& viewpoint);
    HRESULT DetachFrom(const KOV2DViewpoint_var& viewpoint);
    /// The representation of another model object; null when it has none.
    KOVRep_var BuildRep(const KOVModelIdentificator& object);
};
