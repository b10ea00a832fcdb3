#include "KOVAnnAttributes.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"

namespace {

constexpr const char* AnnReference = "AnnReference";
constexpr const char* ModifiedInInstance = "ModifiedInInstance";

class KOVEAnnPickableInSymbol : public KOVIAnnPickableInSymbol {
public:
    using KOVIAnnPickableInSymbol::KOVIAnnPickableInSymbol;

    HRESULT GetPickableInSymbol(bool& pickable) override { return KOVReadFlag(this, "PickableInSymbol", pickable); }

    HRESULT SetPickableInSymbol(bool pickable) override
    {
        const HRESULT result = KOVWriteFlag(this, "PickableInSymbol", pickable);
        if (Succeeded(result)) SetAnnReference(nullptr);
        return result;
    }

    KOVUnicodeString GetAnnReference() override { return KOVGetAttribute<KOVUnicodeString>(this, AnnReference); }

    HRESULT SetAnnReference(const KOVBaseUnknown_var& reference) override
    {
        KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes) || !KOVCheckTrue(!reference || !reference.IsNull())) return E_UNEXPECTED;
        KOVUnicodeString uuid;
        if (!KOVCheckSuccess(
                KOVDibFeatPropertiesServices::GetFeatureUUID(reference ? reference.GetObject() : GetImpl(), uuid)))
            return E_UNEXPECTED;
        const KOVISpecAttrKey* key = KOVGetOrAddKey(this, AnnReference, KOVAttributeKind::String);
        return key ? attributes->SetString(key, uuid) : E_UNEXPECTED;
    }

    HRESULT SetModifiedInInstance(int modified) override { return KOVWriteInteger(this, ModifiedInInstance, modified); }

    HRESULT GetModifiedInInstance(int& modified) override
    {
        return KOVReadAttribute(this, ModifiedInInstance, modified);
    }
};

} // namespace

KOV_BOA(KOVIAnnPickableInSymbol, KOVEAnnPickableInSymbol, "DrwText", "DftArrow", "DrwTable")
