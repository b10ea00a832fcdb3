// What a proxy keeps, and how it ends. An annotation that was made for proxies goes with the last that shows it.
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnReference.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnnPrivateModel.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwTable.h"
#include "KOVIModelEvents.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVSpecLifeCycleObjectExt.h"

namespace {

/// Whether a proxy shows the annotation, other than the given one. Copies of older documents weren't counted, so the
/// annotation is asked for them.
bool IsShown(const KOVIAnnPrivateModel_var& annotation, KOVBaseUnknown* except)
{
    // A tag answers at once; the objects that point at the annotation are searched only when it
    // has none.
    if (annotation->IsTaggedAsReference()) return true;
    for (const KOVISpecObject_var& each : KOVISpecAttrAccess_var(annotation)->GetPointingObjects()) {
        // The excepted proxy may still point at the annotation while it is being changed or
        // removed, so it must not count.
        if (!each->IsAKindOf("AnnProxy") || each == except) continue;
        // The search stops at the first proxy found and tags for that one alone. When two proxies
        // weren't counted, the tag is taken back as one of them goes, and the next search finds
        // the other and tags again.
        annotation->TagAsReference();
        return true;
    }
    return false;
}

/// A proxy no longer shows an annotation. Answers whether no other does either.
bool LetGo(const KOVIAnnPrivateModel_var& annotation, KOVBaseUnknown* proxy)
{
    // Without an annotation the answer is false, so that no caller takes it for one that is free
    // to be deleted.
    if (!annotation) return false;
    // The proxy's own tag has to go before the question, or IsShown would answer true because of
    // it.
    annotation->UntagAsReference();
    return !IsShown(annotation, proxy);
}

/// The text of a cell goes with its table alone.
bool LiesInTable(const KOVISpecObject_var& annotation)
{
    // Climbs to the nearest table or annotation set, whichever comes first. A set ends the search,
    // so a table above it doesn't count, and neither does a chain of fathers that ends without a
    // table.
    KOVISpecObject_var father = annotation->GetFather();
    while (father && !KOVIDrwTable_var(father) && !KOVIAnnSet_var(father)) father = father->GetFather();
    return bool(KOVIDrwTable_var(father));
}

/// Base of the models of proxies: a kind names the two attributes that place it.
class KOVEAnnProxyAdapterMdl : public KOVIAnnProxyModel {
public:
    using KOVIAnnProxyModel::KOVIAnnProxyModel;

    HRESULT SetCurrentVersion() override
    {
        int version = 0;
        if (!KOVCheckSuccess(KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version))) return E_UNEXPECTED;
        const KOVISpecAttrKey* const key = FindKey("Version");
        return key ? KOVWriteAttribute(this, key, version) : E_UNEXPECTED;
    }
    HRESULT GetVersion(int& version) override
    {
        const KOVISpecAttrKey* const key = FindKey("Version");
        return key ? KOVReadAttribute(this, key, version) : E_UNEXPECTED;
    }

    HRESULT SetProxyOf(const KOVBaseUnknown_var& annotation) override
    {
        const KOVISpecAttrKey* const key = FindKey(ProxyOf);
        const KOVISpecObject_var shown = annotation;
        // Null is refused, so a proxy can't be emptied through this method, only pointed at
        // another annotation.
        if (!key || !KOVCheckHandle(shown) || !KOVCheckTrue(!shown.IsNull())) return E_UNEXPECTED;
        const KOVIAnnPrivateModel_var model = shown;
        // One condition for all that can't be shown: what lacks either annotation interface, and
        // the text of a table cell, which a proxy could not keep alive.
        if (!model || !KOVIDrwAnnotation_var(shown) || LiesInTable(shown)) return E_FAIL;
        const KOVISpecObject_var before = KOVGetAttribute<KOVISpecObject_var>(this, key);
        if (before == shown) return S_OK; // it counts once
        // Asked before the tag is set below, which would make every annotation look as if it were
        // shown already.
        const bool isFirst = !IsShown(model, this);
        // Sent only after the refusals above and the case without change, so those calls announce
        // no modification.
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(GetImpl());
        if (!KOVCheckSuccess(KOVWriteAttribute(this, key, shown))) return E_UNEXPECTED;

        const KOVIModelEvents_var events(this);
        // Null when the proxy showed nothing until now. Otherwise the former annotation loses its
        // tag and the event connection, so that both belong to the new one alone.
        if (before) {
            LetGo(before, this);
            events->DeconnectFrom(before.GetObject());
        }
        // Written with the first proxy only; later ones leave the flag as they find it.
        if (isFirst) KOVWriteFlag(shown.GetObject(), KOVWasThereBeforeProxies, true);
        // Pairs with the untagging in LetGo, which runs when the proxy turns to another annotation
        // or is deleted. A tag without its counterpart would keep IsShown true for good.
        model->TagAsReference();
        events->ConnectTo(shown.GetObject());
        return S_OK;
    }
    HRESULT GetProxyOf(KOVBaseUnknown_var& annotation) override
    {
        annotation = nullptr;
        const KOVISpecAttrKey* const key = FindKey(ProxyOf);
        if (!key) return E_UNEXPECTED;
        // A proxy that shows nothing gives null with S_OK, so callers have to test the annotation
        // as well as the result.
        annotation = KOVGetAttribute<KOVISpecObject_var>(this, key);
        return S_OK;
    }

    HRESULT SetPosition(double first, double second) override
    {
        // Both are tested before either is written, so NaN or infinity in the second doesn't leave
        // a new first one behind.
        if (!std::isfinite(first) || !std::isfinite(second)) return E_INVALIDARG;
        const Place place = FindPlace();
        // Testing the second key is enough, as FindPlace looks for it only once it has the first.
        if (!place.second) return E_UNEXPECTED;
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(GetImpl());
        const HRESULT result = KOVWriteAttribute(this, place.first, first);
        return Failed(result) ? result : KOVWriteAttribute(this, place.second, second);
    }
    HRESULT GetPosition(double& first, double& second) override
    {
        const Place place = FindPlace();
        if (!place.second) return E_UNEXPECTED;
        const HRESULT result = KOVReadAttribute(this, place.first, first);
        return Failed(result) ? result : KOVReadAttribute(this, place.second, second);
    }

protected:
    // Both names have to be set, in the order in which SetPosition and GetPosition take their
    // values: x before y in the plane, left before top in space.
    virtual void GetPositionKeys(const char*& first, const char*& second) = 0;

private:
    static constexpr const char* ProxyOf = "IsAProxyOf";

    const KOVISpecAttrKey* FindKey(const char* name)
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* const key = KOVCheckHandle(attributes) ? attributes->GetAttrKey(name) : nullptr;
        // Asserts only when the attributes are there but the name isn't among them; missing
        // attributes have already gone through KOVCheckHandle.
        if (attributes && !key) KOVAnnAssert("ON POINTER ", "NULL handler");
        return key;
    }
    struct Place {
        const KOVISpecAttrKey *first, *second; ///< the second is null when one of them is missing
    };
    Place FindPlace()
    {
        const char *first = nullptr, *second = nullptr;
        GetPositionKeys(first, second);
        const KOVISpecAttrKey* const key = FindKey(first);
        // If "xPos" is missing, "yPos" isn't looked up and both keys are null; if only "yPos" is
        // missing, the first key is set and the second null.
        return {key, key ? FindKey(second) : nullptr};
    }
};

class KOVEAnn2DProxyModel : public KOVEAnnProxyAdapterMdl {
public:
    using KOVEAnnProxyAdapterMdl::KOVEAnnProxyAdapterMdl;

protected:
    void GetPositionKeys(const char*& first, const char*& second) override { first = "xPos", second = "yPos"; }
};

class KOVEAnn3DProxyModel : public KOVEAnnProxyAdapterMdl {
public:
    using KOVEAnnProxyAdapterMdl::KOVEAnnProxyAdapterMdl;

protected:
    void GetPositionKeys(const char*& first, const char*& second) override { first = "LeftRatio", second = "TopRatio"; }
};

class KOVEAnnProxyLifeCycle : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    // The annotation has to be read and let go before the base class removes the proxy, because
    // the link to it is an attribute of the proxy.
    void remove(int mode) override
    {
        KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl());
        const KOVIAnnProxyModel_var model(this);
        KOVBaseUnknown_var annotation;
        if (KOVCheckHandle(model)) model->GetProxyOf(annotation);
        // The order of the conditions matters: LetGo changes the tag, so it must run only for a
        // real deletion and with an annotation at hand.
        const bool isFree = mode == KOVDeleted && annotation && LetGo(annotation, this); // else its document is closed
        // With two proxies of one annotation, removing the first gets false from LetGo and the
        // annotation stays. Removing the second gets true, and the annotation is deleted if it is
        // one that goes with its proxies.
        if (isFree && KOVGoesWithItsProxies(annotation.GetObject()))
            KOVAnnModelToolbox::DeleteSpec(annotation.GetObject());
        KOVSpecLifeCycleObjectExt::remove(mode);
    }
};

// Adds nothing to its base; it is there to be bound to proxies below.
class KOVEAnnProxyVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
};

} // namespace

// The models are bound by kind because their position attributes differ, while life cycle and
// visual properties are bound once, to "AnnProxy".
KOV_DEFINE_INTERFACE(KOVIAnnProxyModel)
KOV_BOA(KOVIAnnProxyModel, KOVEAnn2DProxyModel, "Ann2DProxy")
KOV_BOA(KOVIAnnProxyModel, KOVEAnn3DProxyModel, "Ann3DProxy")
KOV_BOA(LifeCycleObject, KOVEAnnProxyLifeCycle, "AnnProxy")
KOV_BOA(KOVIVisProperties, KOVEAnnProxyVisProperties, "AnnProxy")
