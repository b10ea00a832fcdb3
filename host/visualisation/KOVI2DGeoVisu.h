#pragma once
#include "KOVInterface.h"
#include "KOVRep.h"

class KOVNotification;
KOV_DECLARE_HANDLE(KOVI2DGeoVisu);

/// The plane representation of a model object.
class KOVI2DGeoVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVI2DGeoVisu, KOVBaseUnknown)
public:
    /// A new representation; null when there is nothing to show.
    virtual KOVRep_var BuildRep() = 0;
    /// The current representation, built when there is none or it is out of date.
    virtual KOVRep_var GiveRep() = 0;
    /// Brings the current representation in line with a notification; false when it has to be built anew.
    virtual bool ModifyRep(const KOVNotification& notification) = 0;
    virtual HRESULT SetRepNotUpToDate() = 0;
};

template <class C, class I = KOVI2DGeoVisu> class TIEKOVI2DGeoVisu : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVRep_var BuildRep() override { return this->implementation_->BuildRep(); }
    KOVRep_var GiveRep() override { return this->implementation_->GiveRep(); }
    bool ModifyRep(const KOVNotification& notification) override
    {
        return this->implementation_->ModifyRep(notification);
    }
    HRESULT SetRepNotUpToDate() override { return this->implementation_->SetRepNotUpToDate(); }
};

/// Base of the visualisation extensions: keeps the current representation; a derived class builds it.
class KOVExtIVisu : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    virtual KOVRep_var BuildRep() = 0;
    virtual KOVRep_var GiveRep();
    virtual bool ModifyRep(const KOVNotification&) { return false; }
    virtual HRESULT SetRepNotUpToDate();

private:
    KOVRep_var rep_;
    bool upToDate_ = false;
};
