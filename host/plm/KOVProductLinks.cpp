// How objects of the product are named from elsewhere: descriptors, universal links, objects in context.
#include "KOVBinding.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIPLMComponent.h"
#include "KOVIPLOInfo.h"
#include "KOVOmbObjectInContext.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include <vector>

namespace {

KOVIPLMComponent_var GetComponent(const KOVBaseUnknown_var& object)
{
    KOVIPLMComponent_var component;
    KOVPLMComponentInterfacesServices::GetPLMComponentOf(object.GetObject(), component);
    return component;
}

/// The object, unless it has gone or lies in a component that isn't loaded.
KOVBaseUnknown_var Reach(const KOVBaseUnknown_WR& object)
{
    const KOVBaseUnknown_var found = object.Get();
    const KOVIPLMComponent_var component = GetComponent(found);
    return component && !component->IsLoaded() ? nullptr : found;
}

KOVListValKOVBaseUnknown_var List(const std::vector<KOVBaseUnknown_WR>& objects)
{
    KOVListValKOVBaseUnknown_var list;
    for (const KOVBaseUnknown_WR& object : objects) list.Append(object.Get());
    return list;
}

/// What a descriptor keeps: no object is held, and one that has gone still counts as named.
struct Way {
    std::vector<KOVBaseUnknown_WR> path;
    KOVBaseUnknown_WR context, target;

    static bool IsSet(const KOVBaseUnknown_WR& object) { return !(object == KOVBaseUnknown_WR()); }
    bool operator==(const Way&) const = default;
};

class KOVVirtualObjectDescriptor : public PLMIOmbVirtualObjectDescriptor {
public:
    explicit KOVVirtualObjectDescriptor(const Way& way) : way_(way) {}
    const Way& GetWay() const { return way_; }

    HRESULT GetComponents(KOVListValKOVBaseUnknown_var& path) override { return path = List(way_.path), S_OK; }
    HRESULT SetComponents(const KOVListValKOVBaseUnknown_var& path) override
    {
        way_.path.assign(path.begin(), path.end());
        return S_OK;
    }
    HRESULT GetContextObject(KOVBaseUnknown_var& object) override { return object = Reach(way_.context), S_OK; }
    HRESULT SetContextObject(const KOVBaseUnknown_var& object) override { return way_.context = object, S_OK; }
    HRESULT BindTarget(KOVBaseUnknown_var& target) override { return target = Reach(way_.target), S_OK; }
    HRESULT SetTarget(const KOVBaseUnknown_var& target) override { return way_.target = target, S_OK; }
    HRESULT GetLinkParts(const IID& interfaceId, bool& hasPath, bool& hasContext, bool& hasTarget) override
    {
        const KOVBaseUnknown_var target = Reach(way_.target);
        hasPath = !way_.path.empty();
        hasContext = Way::IsSet(way_.context);
        hasTarget = target ? target->HasInterface(interfaceId) : Way::IsSet(way_.target);
        return S_OK;
    }
    HRESULT CheckValidity() override { return way_ == Way() ? E_FAIL : S_OK; }
    HRESULT Compare(const PLMIOmbVirtualObjectDescriptor_var& other) override
    {
        const auto* const same = dynamic_cast<const KOVVirtualObjectDescriptor*>(other.Get());
        return same && way_ == same->way_ ? S_OK : S_FALSE;
    }

private:
    Way way_;
};

class PLMOmbVirtualObjectDescriptorFactory : public PLMIOmbVirtualObjectDescriptorFactory {
public:
    HRESULT CreateDescriptor(const KOVBaseUnknown_var& target, PLMIOmbVirtualObjectDescriptor_var& descriptor) override
    {
        descriptor = new KOVVirtualObjectDescriptor({{}, {}, target});
        return S_OK;
    }
};

class KOVUniversalLink : public KOVIOmbUniversalLink {
public:
    KOVUniversalLink(const Way& way, const KOVListValKOVUnicodeString& attributes)
        : way_(way), component_(GetComponent(GetEnd().Get())), hasComponent_(component_), attributes_(attributes)
    {
    }

    HRESULT GetReferencedObject(KOVBaseUnknown_var& object) override
    {
        object = Reach(GetEnd());
        if (object) return S_OK;
        if (way_ == Way()) return KOVLinkNamesNothing;
        const KOVIPLMComponent_var component = component_.Get();
        if (!component && hasComponent_) return KOVLinkComponentGone;
        return component && !component->IsLoaded() ? KOVLinkNotLoaded : KOVLinkObjectDeleted;
    }
    HRESULT GetDescriptor(PLMIOmbVirtualObjectDescriptor_var& descriptor) override
    {
        return descriptor = new KOVVirtualObjectDescriptor(way_), S_OK;
    }
    const KOVListValKOVUnicodeString& GetAttributes() override { return attributes_; }

private:
    /// What the way leads to: the target, else the context object, else the last component.
    KOVBaseUnknown_WR GetEnd() const
    {
        if (Way::IsSet(way_.target)) return way_.target;
        return Way::IsSet(way_.context) || way_.path.empty() ? way_.context : way_.path.back();
    }

    const Way way_;
    const KOVBaseUnknown_WR component_;
    const bool hasComponent_;
    const KOVListValKOVUnicodeString attributes_;
};

class KOVPLOInfo : public KOVIPLOInfo {
public:
    using KOVIPLOInfo::KOVIPLOInfo;
    HRESULT GetContext(KOVILinkableObject_var& context) override { return context = context_, S_OK; }
    HRESULT SetContext(const KOVILinkableObject_var& context) override { return context_ = context, S_OK; }
    HRESULT GetLinkableObject(KOVILinkableObject_var& object) override { return object = object_, S_OK; }
    HRESULT SetLinkableObject(const KOVILinkableObject_var& object) override { return object_ = object, S_OK; }
    HRESULT GetLeafObject(KOVBaseUnknown_var& representation) override { return representation = nullptr, S_OK; }
    HRESULT GetProductPath(KOVListValKOVBaseUnknown_var& products) override { return products.RemoveAll(), S_OK; }
    HRESULT Validate() override
    {
        KOVILinkableObject_var context, object;
        GetContext(context);
        GetLinkableObject(object);
        return context && object ? S_OK : E_FAIL;
    }
    HRESULT GetObjectInContext(KOVOmbObjectInContext_var& object) override
    {
        return KOVOmbObjectInContext::CreateObjectInContext({}, context_, object_, object);
    }
    HRESULT CreatePLO(KOVILinkableObject_var& object) override
    {
        KOVOmbObjectInContext_var made;
        const HRESULT result = GetObjectInContext(made);
        object = made;
        return result;
    }

private:
    KOVILinkableObject_var context_, object_;
};

/// An object in context answers for itself how it was picked.
class KOVEObjectInContextInfo : public KOVPLOInfo {
public:
    using KOVPLOInfo::KOVPLOInfo;
    HRESULT GetContext(KOVILinkableObject_var& context) override
    {
        return Get(&KOVOmbObjectInContext::GetContextObject, context);
    }
    HRESULT GetLinkableObject(KOVILinkableObject_var& object) override
    {
        return Get(&KOVOmbObjectInContext::GetTarget, object);
    }
    HRESULT GetObjectInContext(KOVOmbObjectInContext_var& object) override { return object = this, S_OK; }

private:
    HRESULT Get(HRESULT (KOVOmbObjectInContext::*get)(KOVBaseUnknown_var&), KOVILinkableObject_var& found)
    {
        KOVBaseUnknown_var object;
        const HRESULT result = ((*KOVOmbObjectInContext_var(this)).*get)(object);
        found = object;
        return result;
    }
};

class KOVPrdLOFactory : public KOVIPLOInfoFactory {
public:
    HRESULT CreatePLOInfo(KOVIPLOInfo_var& info) override { return info = new KOVPLOInfo, S_OK; }
};

} // namespace

KOV_CREATE(PLMOmbVirtualObjectDescriptorFactory)
KOV_CREATE(KOVPrdLOFactory)
KOV_BOA(KOVIPLOInfo, KOVEObjectInContextInfo, "KOVOmbObjectInContext")

// --- objects in context

HRESULT KOVOmbObjectInContext::CreateObjectInContext(const KOVListValKOVBaseUnknown_var& path,
                                                     const KOVBaseUnknown_var& context,
                                                     const KOVBaseUnknown_var& object, KOVOmbObjectInContext_var& made)
{
    if (!object) return E_INVALIDARG;
    made = new KOVOmbObjectInContext;
    made->path_.assign(path.begin(), path.end());
    made->context_ = context;
    made->target_ = object;
    return S_OK;
}

HRESULT KOVOmbObjectInContext::GetComponents(KOVListValKOVBaseUnknown_var& path) { return path = List(path_), S_OK; }

KOVBaseUnknown_var KOVOmbObjectInContext::GetDocument()
{
    const KOVILinkableObject_var target = target_.Get();
    return target ? target->GetDocument() : nullptr;
}

// --- universal links

HRESULT KOVOmbCuteUniversalLink::Create(KOVBaseUnknown* object, KOVIOmbUniversalLink_var& link)
{
    if (!object) return E_INVALIDARG;
    if (const PLMIOmbVirtualObjectDescriptor_var descriptor = object)
        return CreateSynchroBasedOnAttributesLink(descriptor, {}, link);
    Way way{{}, {}, object};
    if (const KOVOmbObjectInContext_var seen = object) {
        KOVListValKOVBaseUnknown_var path;
        KOVBaseUnknown_var context, target;
        seen->GetComponents(path);
        seen->GetContextObject(context);
        seen->GetTarget(target);
        way = {{path.begin(), path.end()}, context, target};
    }
    link = new KOVUniversalLink(way, {});
    return S_OK;
}

HRESULT
KOVOmbCuteUniversalLink::CreateSynchroBasedOnAttributesLink(const PLMIOmbVirtualObjectDescriptor_var& descriptor,
                                                            const KOVListValKOVUnicodeString& attributes,
                                                            KOVIOmbUniversalLink_var& link)
{
    const auto* const known = dynamic_cast<const KOVVirtualObjectDescriptor*>(descriptor.Get());
    if (!known) return E_INVALIDARG;
    link = new KOVUniversalLink(known->GetWay(), attributes);
    return S_OK;
}

HRESULT KOVOmbLinkStatusServices::GetLinkStatusFromRc(HRESULT code, int& status)
{
    if (code < KOVLinkNotLoaded || code > KOVLinkNamesNothing) return E_FAIL;
    status = int(code - KOVLinkNotLoaded) + 1;
    return S_OK;
}
