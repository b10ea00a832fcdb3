#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnModifListener);

/// Hears of the changes of the annotations that it was added to.
class KOVIAnnModifListener : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnModifListener, KOVBaseUnknown)
public:
    virtual void OnAnnMove(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnRotate(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnAddLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnRemoveLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnAnnModifLeader(KOVBaseUnknown* annotation) = 0;
    virtual void OnViewScaleModified(KOVBaseUnknown* annotation) = 0;
};

template <class C, class I = KOVIAnnModifListener> class TIEKOVIAnnModifListener : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    void OnAnnMove(KOVBaseUnknown* annotation) override { this->implementation_->OnAnnMove(annotation); }
    void OnAnnRotate(KOVBaseUnknown* annotation) override { this->implementation_->OnAnnRotate(annotation); }
    void OnAnnAddLeader(KOVBaseUnknown* annotation) override { this->implementation_->OnAnnAddLeader(annotation); }
    void OnAnnRemoveLeader(KOVBaseUnknown* annotation) override
    {
        this->implementation_->OnAnnRemoveLeader(annotation);
    }
    void OnAnnModifLeader(KOVBaseUnknown* annotation) override { this->implementation_->OnAnnModifLeader(annotation); }
    void OnViewScaleModified(KOVBaseUnknown* annotation) override
    {
        this->implementation_->OnViewScaleModified(annotation);
    }
};
