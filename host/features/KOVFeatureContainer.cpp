#include "KOVFeatureContainer.h"
#include "KOVBinding.h"
#include "KOVICatalogManager.h"
#include "KOVMetaClass.h"
#include "KOVSteps.h"
#include "LifeCycleObject.h"

KOVFeatureContainer::KOVFeatureContainer(const char* className, KOVBaseUnknown* document)
    : metaClass_(KOVMetaClass::Define(className, "KOVFeatureContainer", KOVClassKind::Implementation)),
      document_(document)
{
}

KOVFeatureContainer::~KOVFeatureContainer()
{
    while (!features_.empty()) {
        const KOVHandle<KOVFeature> last = features_.back();
        KOVStopErrors([&last] { LifeCycleObject_var(last)->remove(KOVClosed); });
        if (!last.IsNull()) KOVStopErrors([&last] { last->Leave(); }); // whatever its kind made of the end
    }
}

KOVFeature* KOVFeatureContainer::Create(const KOVFeatureType& type)
{
    KOVHandle<KOVFeature> feature(new KOVFeature(type, this));
    feature->place_ = features_.insert(features_.end(), feature);
    return feature.Get();
}

void KOVFeatureContainer::Release(KOVFeature* feature) { features_.erase(feature->place_); }

void KOVFeatureContainer::TakeOver(KOVFeature* feature)
{
    features_.splice(features_.end(), std::exchange(feature->container_, this)->features_, feature->place_);
}

KOVISpecObject_var KOVFeatureContainer::CreateFeature(const char* typeName)
{
    const KOVFeatureType* type = KOVFeatureType::Find(typeName);
    return type ? static_cast<KOVBaseUnknown*>(Create(*type)) : nullptr;
}

KOVListValKOVISpecObject_var KOVFeatureContainer::ListRoots()
{
    KOVListValKOVISpecObject_var roots;
    for (const KOVHandle<KOVFeature>& feature : features_)
        if (!feature->GetFather()) roots.Append(KOVISpecObject_var(feature.GetObject()));
    return roots;
}

namespace {

class KOVECatalogManager : public KOVICatalogManager {
public:
    using KOVICatalogManager::KOVICatalogManager;
    HRESULT OpenCatalog(const char* fileName) override
    {
        if (!KOVFeatureType::HasCatalog(fileName)) return E_FAIL;
        return open_.insert(fileName).second ? S_OK : S_FALSE;
    }
    bool IsOpen(const char* fileName) override { return open_.count(fileName); }

private:
    std::set<std::string> open_;
};

} // namespace

KOV_DEFINE_TYPE("KOVFeatureContainer", "KOVBaseUnknown")
KOV_BOA(KOVICatalogManager, KOVECatalogManager, "KOVFeatureContainer")
