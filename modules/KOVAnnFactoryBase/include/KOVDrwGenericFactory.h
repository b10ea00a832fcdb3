#pragma once
#include "KOVDibViewEltFactoryAdapter.h"
#include "KOVIContainer.h"
#include "KOVISpecObject.h"

/// Base of the factories of all annotation kinds, one for each creation:
///
///     Factory factory(view);
///     KOVNewFeature feature(factory.CreateNewFeatInstance());   // holds null when nothing was created
///     ... the attributes of the kind ...
///     if (Failed(factory.SetInContext(feature.Get(), true))) return E_FAIL;
///     return made = feature.Keep(), S_OK;
///
/// A kind names its startup and applies its style.
class KOVDrwGenericFactory : public KOVDibViewEltFactoryAdapter {
public:
    /// Opens the catalogs of annotations for the target: a view or what stands for one, or a container.
    explicit KOVDrwGenericFactory(KOVBaseUnknown* target);

    KOVBaseUnknown_var GetFactoryTargetView() override;
    virtual KOVISpecObject_var GetStartup() { return nullptr; }
    /// Makes a component active, so that it can be switched off.
    static void CreateActivity(const KOVISpecObject_var& component);
    /// A new feature on the current layer, active, under no view yet.
    KOVISpecObject_var CreateNewFeatInstance();
    /// Puts the feature under the view and announces it. All steps run whatever the others answered; the result has the
    /// bits of all and is negative when one failed.
    virtual HRESULT SetInContext(const KOVISpecObject_var& feature, bool applyStyle);

protected:
    /// Puts a new feature on the current layer. If it is a component, it becomes active.
    void InitInstance(const KOVISpecObject_var& feature);
    /// Where new features are made.
    virtual KOVIContainer_var GetContextContainer();
    virtual HRESULT ApplyStyle(const KOVISpecObject_var& feature) = 0;
    virtual HRESULT Aggregate(const KOVISpecObject_var& feature);
    virtual HRESULT ManageModelEvents(const KOVISpecObject_var& feature);
    virtual HRESULT ManageEventsAndSubscription(const KOVISpecObject_var& feature, bool applyStyle);
    virtual void GetInitSUH(KOVUnicodeString& startupType, KOVUnicodeString& clientId,
                            KOVUnicodeString& catalogName) = 0;
    /// Makes the target out of date with the feature.
    virtual HRESULT DeclareInViewUpdateDependency(const KOVISpecObject_var& feature);

private:
    void PutOnCurrentLayer(const KOVISpecObject_var& feature);

    const KOVBaseUnknown_var target_;
};
