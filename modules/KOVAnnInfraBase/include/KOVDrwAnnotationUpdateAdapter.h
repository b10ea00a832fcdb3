#pragma once
#include "KOVIDrwAnnotationUpdate.h"

/// Base of what tells the update command whether an annotation is up to date, and brings it so.
class KOVDrwAnnotationUpdateAdapter : public KOVIDrwAnnotationUpdate {
public:
    using KOVIDrwAnnotationUpdate::KOVIDrwAnnotationUpdate;
    HRESULT IsAnnotationUpToDate(int& status) override;
    HRESULT AnnotationUpdate() override;

protected:
    virtual HRESULT DoGetUpToDateStatus(int& status) = 0;
    /// Called for an annotation that is out of date.
    virtual HRESULT DoAnnotationUpdate() = 0;

    /// For kinds that have the status of their parts: the first that is out of date decides, and answers false, as the
    /// others needn't be asked then; otherwise any that can't tell.
    static bool AddStatusOf(const KOVIDrwAnnotationUpdate_var& part, int& status);

    // The status and the update of a feature by itself, for kinds that have nothing else to look at.
    virtual HRESULT DoGetFeatureUpToDateStatus(KOVBaseUnknown* feature, int& status);
    virtual HRESULT DoUpdateFeature(KOVBaseUnknown* feature);
};
