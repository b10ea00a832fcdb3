// The extensions that the host gives to every feature.
#include "CORBAAny.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVFeature.h"
#include "KOVIAlias.h"
#include "KOVIContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIOsmExtendable.h"
#include "KOVIProperty.h"
#include "KOVITechnoLink.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include <map>

KOVUnicodeString KOVEOsmAlias::GetAlias()
{
    if (!alias_.IsEmpty()) return alias_;
    return KOVUnicodeString(GetImpl()->IsA());
}

KOVUnicodeString KOVDibAliasName(KOVBaseUnknown* object)
{
    KOVIAlias_var alias(object);
    return alias ? alias->GetAlias() : KOVUnicodeString(object ? object->IsA() : "");
}

void KOVSpecLifeCycleObjectExt::remove(int mode) { KOVSysDynamicCast<KOVFeature>(this)->Remove(mode); }

bool KOVSpecLifeCycleObjectExt::GoesWithFather()
{
    const KOVISpecObject_var father = KOVISpecObject_var(this)->GetFather();
    const auto* const feature = KOVSysDynamicCast<KOVFeature>(father.GetObject());
    return feature && feature->IsBeingRemoved();
}

namespace {

class KOVELinkableObject : public KOVILinkableObject {
public:
    using KOVILinkableObject::KOVILinkableObject;
    KOVBaseUnknown_var GetDocument() override
    {
        const KOVIContainer_var container = KOVISpecObject_var(this)->GetFeatContainer();
        return container ? container->GetDocument() : nullptr;
    }
};

class KOVELinkableContainer : public KOVILinkableObject {
public:
    using KOVILinkableObject::KOVILinkableObject;
    KOVBaseUnknown_var GetDocument() override { return KOVIContainer_var(this)->GetDocument(); }
};

class KOVEProperty : public KOVIProperty {
public:
    using KOVIProperty::KOVIProperty;
    bool HasProperty(const char* name) override { return values_.find(name) != values_.end(); }
    HRESULT GetValue(const char* name, CORBAAny& value) override
    {
        const auto found = values_.find(name);
        if (found == values_.end()) return E_FAIL;
        value = found->second;
        return S_OK;
    }
    HRESULT SetValue(const char* name, const CORBAAny& value) override
    {
        const auto found = values_.find(name);
        if (found != values_.end() && found->second == value) return S_OK;
        values_.insert_or_assign(name, value);
        return Announce();
    }
    HRESULT RemoveProperty(const char* name) override { return values_.erase(name) ? Announce() : S_FALSE; }
    void CopyFrom(const KOVIProperty_var& other) override
    {
        auto* source = dynamic_cast<KOVEProperty*>(other.Get());
        if (!source || source->values_ == values_) return;
        values_ = source->values_;
        Announce();
    }

private:
    /// A property is stored with its feature, and taken back with it. One that is still being made goes as a whole.
    HRESULT Announce()
    {
        if (KOVISpecObject_var(this)->GetFather()) KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this);
        return S_OK;
    }

    std::map<std::string, CORBAAny, std::less<>> values_;
};

class KOVEOsmExtendable : public KOVIOsmExtendable {
public:
    using KOVIOsmExtendable::KOVIOsmExtendable;
    HRESULT AddExtension(const KOVBaseUnknown_var& extension) override
    {
        if (!extension) return E_INVALIDARG;
        extensions_.Append(extension);
        return S_OK;
    }
    HRESULT RemoveExtension(const KOVBaseUnknown_var& extension) override
    {
        return extensions_.RemoveValue(extension) ? S_OK : S_FALSE;
    }
    HRESULT ListExtensions(const IID& interfaceId, KOVListValKOVBaseUnknown_var& extensions) override
    {
        extensions.RemoveAll();
        for (const KOVBaseUnknown_var& extension : extensions_)
            if (!extension.IsNull() && extension->HasInterface(interfaceId)) extensions.Append(extension);
        return S_OK;
    }

private:
    KOVListValKOVBaseUnknown_var extensions_;
};

class KOVETechnoLink : public KOVITechnoLink {
public:
    using KOVITechnoLink::KOVITechnoLink;
    KOVBaseUnknown_var GetLink(const char* name) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        if (const KOVISpecAttrKey* key = attributes->GetAttrKey(name)) return attributes->GetSpecObject(key);
        return attributes->GetSpecObject(attributes->GetAttrKey((name + std::string("s")).c_str()), 1);
    }
};

} // namespace

KOV_BOA(KOVILinkableObject, KOVELinkableObject, "KOVFeature")
KOV_BOA(KOVILinkableObject, KOVELinkableContainer, "KOVFeatureContainer")
KOV_BOA(KOVITechnoLink, KOVETechnoLink, "KOVFeature")
KOV_BOA(KOVIAlias, KOVEOsmAlias, "KOVFeature")
KOV_BOA(KOVIProperty, KOVEProperty, "KOVFeature")
KOV_BOA(KOVIOsmExtendable, KOVEOsmExtendable, "KOVFeature")
KOV_BOA(LifeCycleObject, KOVSpecLifeCycleObjectExt, "KOVFeature")
