#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVISpecAttrKey.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVISpecObject);
KOV_DECLARE_HANDLE(KOVIContainer);

/// A feature.
///
/// A feature is out of date from when it is made, and again as soon as an attribute gets another value, until it is
/// built. With it go the features that depend on it:
///
/// - those that name it in an attribute, as an association names a line or a text a parameter;
/// - so also the feature that it belongs to, and those above. What has nothing to build, such as a view, is only out of
///   date with its components: what names the view doesn't depend on what is drawn in it, unless it shows that;
/// - those that declared it (`KOVIDrwUpdateListener::AddUpdateDependencies`), or that answered it from
///   `KOVIDrwUpdateObservable::GetListDependencies` when they were last built.
///
/// What a build writes makes the features that depend on the built one out of date, not that feature itself.
class KOVISpecObject : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISpecObject, KOVBaseUnknown)
public:
    /// Name of the feature type.
    virtual const char* GetType() = 0;
    /// The feature that owns this one; null at the top.
    virtual KOVISpecObject_var GetFather() = 0;
    virtual KOVIContainer_var GetFeatContainer() = 0;

    /// Computes the feature, whether it is up to date or not; 0 for success, and then it is up to date.
    int Build();
    /// What `Build` runs: nobody else calls it.
    virtual int DoBuild() = 0;
    /// Brings the feature up to date: first what it depends on, then the feature itself, each only when it has to be.
    /// 0 for success; when something that it depends on can't be built, it is built nevertheless, and again at the next
    /// update. May raise a KOVError of its own build.
    virtual int Update(const KOVBaseUnknown_var& domain = nullptr) = 0;
    /// Whether the feature is being updated, and its own build comes after that of its components.
    bool WaitsForBuild();
    virtual bool IsUpToDate(const KOVBaseUnknown_var& domain = nullptr) = 0;
    virtual void SetUpToDate(bool upToDate) = 0;

    /// Adds an attribute to this one feature, unless it has one of that name; answers its key. What is put into one for
    /// components belongs to the feature.
    virtual const KOVISpecAttrKey* AddAttribute(const char* name, KOVAttributeKind kind,
                                                KOVAttributeKind elementKind = KOVAttributeKind::Integer,
                                                bool forComponents = false) = 0;

    /// Deletes a component with all that it owns. The mode is a `KOVRemovalMode`.
    virtual void RemoveComponent(const KOVISpecObject_var& component, int mode = 0) = 0;
    /// Lets go of a component, which belongs to nobody then; a component of something else stays.
    void ReleaseComponent(const KOVISpecObject_var& component);
    /// The components, own and of components, that offer an interface.
    virtual KOVListValKOVBaseUnknown_var ListComponents(const IID& interfaceId) = 0;
    /// Moves a component to the end of a list of another feature, which becomes its father, or into another document:
    /// see KOVCarriage.h. E_FAIL for a target that lies in the component.
    virtual HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                               const KOVISpecAttrKey* targetList) = 0;
    /// A copy with all components, without father; null when it failed.
    virtual KOVISpecObject_var InstanciateForCopy(const KOVIContainer_var& container, const KOVUnicodeString& name) = 0;
};
