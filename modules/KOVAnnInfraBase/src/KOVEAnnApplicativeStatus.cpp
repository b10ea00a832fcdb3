// What every annotation carries for applications: a status, a lock, and those who want to hear of its changes.
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibObservable.h"
#include "KOVIAnnApplicativeStatus.h"
#include "KOVIAnnLockAccess.h"
#include "KOVIAnnModif.h"
#include "KOVIAnnModifListener.h"
#include "KOVISpecAttrAccess.h"

namespace {

class KOVEAnnApplicativeStatus : public KOVIAnnApplicativeStatus {
public:
    using KOVIAnnApplicativeStatus::KOVIAnnApplicativeStatus;

    HRESULT SetApplicativeStatus(int status) override { return KOVWriteInteger(this, Attribute, status); }

    HRESULT GetApplicativeStatus(int& status) override
    {
        status = 0;
        KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
        const KOVISpecAttrKey* key = attributes->GetAttrKey(Attribute);
        if (!key || !attributes->IsLocalValue(key)) return E_FAIL;
        status = attributes->GetInteger(key);
        return S_OK;
    }

private:
    static constexpr const char* Attribute = "ApplicativeStatus";
};

class KOVEAnnLockAccess : public KOVIAnnLockAccess {
public:
    using KOVIAnnLockAccess::KOVIAnnLockAccess;
    HRESULT GetLockEdition(bool& locked) override { return KOVReadFlag(this, "LockEdition", locked); }
    HRESULT SetLockEdition(bool locked) override { return KOVWriteFlag(this, "LockEdition", locked); }
};

class KOVEAnnModif : public KOVIAnnModif {
public:
    using KOVIAnnModif::KOVIAnnModif;

    HRESULT AddModifListener(KOVBaseUnknown* listener) override
    {
        return IsListener(listener) ? listeners_.Add(listener) : E_UNEXPECTED;
    }
    HRESULT RemoveModifListener(KOVBaseUnknown* listener) override
    {
        return IsListener(listener) ? listeners_.Remove(listener) : E_UNEXPECTED;
    }
    HRESULT GetNbModifListeners(int& count) override
    {
        count = listeners_.GetObservers().Size();
        return S_OK;
    }
    HRESULT GetModifListeners(KOVListValKOVBaseUnknown_var& listeners) override
    {
        listeners = listeners_.GetObservers();
        return S_OK;
    }

private:
    static bool IsListener(KOVBaseUnknown* object)
    {
        return KOVCheckPointer(object) && KOVCheckHandle(KOVIAnnModifListener_var(object));
    }

    KOVDibObservable listeners_;
};

} // namespace

KOV_BOA(KOVIAnnApplicativeStatus, KOVEAnnApplicativeStatus, "DrwAnnotation", "AnnDimension")
KOV_BOA(KOVIAnnLockAccess, KOVEAnnLockAccess, "DrwAnnotation", "DftArrow", "DrwDimSystem", "AnnDimension")
KOV_BOA(KOVIAnnModif, KOVEAnnModif, "DrwAnnotation", "AnnDimension")
