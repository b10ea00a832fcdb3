#include "KOVOsmSUHandler.h"
#include "KOVFeatureContainer.h"
#include "KOVIAlias.h"
#include "KOVUnicodeString.h"

KOVOsmSUHandler::KOVOsmSUHandler(const char* type, const char*, const char* catalog) : type_(type), catalog_(catalog) {}

bool KOVOsmSUHandler::IsValid() const { return KOVFeatureType::HasStartup(catalog_, type_); }

HRESULT KOVOsmSUHandler::Instanciate(const KOVIContainer_var& container, const KOVUnicodeString& name,
                                     KOVISpecObject_var& feature) const
{
    feature = nullptr;
    if (!IsValid() || !container) return E_FAIL;
    feature = container->CreateFeature(type_.c_str());
    if (!feature) return E_FAIL;
    if (!name.IsEmpty()) KOVIAlias_var(feature)->SetAlias(name);
    return S_OK;
}

HRESULT KOVOsmSUHandler::RetrieveStartup(KOVISpecObject_var& startup) const
{
    startup = nullptr;
    if (!IsValid()) return E_FAIL;
    startup = static_cast<KOVBaseUnknown*>(new KOVFeature(*KOVFeatureType::Find(type_), nullptr));
    return S_OK;
}

HRESULT KOVSpecIsAStartUp(const KOVISpecObject_var& feature)
{
    return !feature.IsNull() && !feature->GetFeatContainer() ? S_OK : E_FAIL;
}
