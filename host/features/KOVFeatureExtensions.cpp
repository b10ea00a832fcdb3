// The extensions that the host gives to every feature.
#include "CORBAAny.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVFeature.h"
#include "KOVFeatureValues.h"
#include "KOVIAlias.h"
#include "KOVIContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIOsmExtendable.h"
#include "KOVIProperty.h"
#include "KOVITechnoLink.h"
#include "KOVIVisProperties.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include <algorithm>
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
        return Announce(name);
    }
    HRESULT RemoveProperty(const char* name) override { return values_.erase(name) ? Announce(name) : S_FALSE; }
    void CopyFrom(const KOVIProperty_var& other) override
    {
        auto* source = dynamic_cast<KOVEProperty*>(other.Get());
        if (!source || source->values_ == values_) return;
        values_ = source->values_;
        Announce(nullptr);
    }

    const std::map<std::string, CORBAAny, std::less<>>& GetValues() const { return values_; }

private:
    /// A property is stored with its feature, and taken back with it, which is seen. One that is still being made goes
    /// as a whole. Null stands for all names.
    HRESULT Announce(const char* name)
    {
        const KOVISpecObject_var feature(this);
        KOVSteps steps;
        steps.Take([this] { KOVSysDynamicCast<KOVFeature>(GetImpl())->SignalLook(); });
        if (feature->IsAKindOf("DrwAnnSymbol") && (!name || PlacesContent(name))) {
            steps.Take([&feature] { feature->SetUpToDate(false); });
            steps.Take([&feature] { KOVVisManager::MarkOutdated(feature); });
        }
        const bool isOfLeaders = name && std::string_view(name) == "DeltaValueModes"; // built with what goes with it
        if (!isOfLeaders) steps.Take([&] { KOVVisManager::TakeLook(this, name && KOVIsVisProperty(name)); });
        if (feature->GetFather())
            steps.Take([this] { KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(this); });
        steps.End();
        return S_OK;
    }
    /// Whether a setting of a symbol says how what lies in it is drawn, and where its leaders begin.
    static bool PlacesContent(std::string_view name)
    {
        constexpr std::string_view names[] = {"ActivateSheetOri", "AnchorPosition", "BlankingMode", "MirrorMode",
                                              "ScaleMode"};
        return std::find(std::begin(names), std::end(names), name) != std::end(names);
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

// --- a feature's own values

/// Another text for each value, as far as a hash tells long ones apart.
KOVUnicodeString Describe(const CORBAAny& value)
{
    KOVUnicodeString text;
    std::int16_t small = 0;
    std::uint16_t flag = 0;
    std::int32_t number = 0;
    std::uint32_t bits = 0;
    double real = 0;
    if (value.Extract(text)) return text;
    if (value.Extract(small) || value.Extract(flag) || value.Extract(number) || value.Extract(bits))
        return std::to_string(std::int64_t(small) + flag + number + bits);
    if (value.Extract(real)) return KOVUnicodeString::BuildFromReal(real, 17);
    if (const auto* octets = value.Get<SEQUENCE_octet>()) { // such as a picture
        std::uint64_t hash = 14695981039346656037u;
        for (const std::uint8_t octet : *octets) hash = (hash ^ octet) * 1099511628211u;
        return std::to_string(octets->size()) + ' ' + std::to_string(hash);
    }
    if (const auto* values = value.Get<SEQUENCE_CORBAAny>())
        for (const CORBAAny& each : *values) text += Describe(each) + " ";
    return text;
}

template <class List> KOVUnicodeString DescribeNumbers(const List& values)
{
    KOVUnicodeString text;
    for (const auto value : values) text += KOVUnicodeString::BuildFromReal(value, 17) + " ";
    return text;
}

KOVUnicodeString Describe(KOVISpecAttrAccess& feature, const KOVISpecAttrKey* key)
{
    const bool isList = key->GetKind() == KOVAttributeKind::List;
    KOVUnicodeString text;
    switch (key->GetElementKind()) {
    case KOVAttributeKind::Boolean:
        return feature.GetBoolean(key) ? "1" : "0";
    case KOVAttributeKind::Integer:
        return isList ? DescribeNumbers(feature.GetIntegerList(key)) : std::to_string(feature.GetInteger(key));
    case KOVAttributeKind::Real:
        return isList ? DescribeNumbers(feature.GetDoubleList(key))
                      : KOVUnicodeString::BuildFromReal(feature.GetDouble(key), 17);
    case KOVAttributeKind::String:
        if (!isList) return feature.GetString(key);
        for (const KOVUnicodeString& each : feature.GetStringList(key)) text += each + "\n";
        return text;
    default:
        return {};
    }
}

HRESULT Copy(KOVISpecAttrAccess& from, KOVISpecAttrAccess& to, const KOVISpecAttrKey* key)
{
    if (!from.IsLocalValue(key)) return to.UnsetValue(key);
    const bool isList = key->GetKind() == KOVAttributeKind::List;
    switch (key->GetElementKind()) {
    case KOVAttributeKind::Boolean:
        return to.SetBoolean(key, from.GetBoolean(key));
    case KOVAttributeKind::Integer:
        return isList ? to.SetIntegerList(key, from.GetIntegerList(key)) : to.SetInteger(key, from.GetInteger(key));
    case KOVAttributeKind::Real:
        return isList ? to.SetDoubleList(key, from.GetDoubleList(key)) : to.SetDouble(key, from.GetDouble(key));
    case KOVAttributeKind::String:
        return isList ? to.SetStringList(key, from.GetStringList(key)) : to.SetString(key, from.GetString(key));
    default:
        return E_FAIL;
    }
}

bool NamesFeatures(const KOVISpecAttrKey* key)
{
    return key->GetElementKind() == KOVAttributeKind::Object || key->GetElementKind() == KOVAttributeKind::Link;
}

const KOVEProperty* GetProperties(const KOVBaseUnknown_var& feature)
{
    return dynamic_cast<const KOVEProperty*>(KOVIProperty_var(feature).Get());
}

} // namespace

std::map<std::string, KOVUnicodeString> KOVDescribeValues(const KOVBaseUnknown_var& feature,
                                                          bool (*isMeant)(const std::string&))
{
    std::map<std::string, KOVUnicodeString> values;
    const auto* const described = KOVSysDynamicCast<KOVFeature>(feature.GetObject());
    const KOVISpecAttrAccess_var attributes = feature;
    const KOVEProperty* const properties = GetProperties(feature);
    if (!described || !attributes || !properties) return values;
    for (const KOVISpecAttrKey* key : described->ListKeys())
        if (!NamesFeatures(key) && attributes->IsLocalValue(key) && (!isMeant || isMeant(key->GetName())))
            values[key->GetName()] = Describe(*attributes, key);
    for (const auto& [name, value] : properties->GetValues())
        if (!isMeant || isMeant(name)) values[name] = Describe(value);
    return values;
}

HRESULT KOVCopyValue(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target, const std::string& name)
{
    const KOVISpecAttrAccess_var from = source, to = target;
    const KOVEProperty* const properties = GetProperties(source);
    const KOVIProperty_var written = target;
    if (!from || !to || !properties || !written) return E_FAIL;
    const auto property = properties->GetValues().find(name);
    if (property != properties->GetValues().end()) return written->SetValue(name.c_str(), property->second);
    if (written->HasProperty(name.c_str())) return written->RemoveProperty(name.c_str());
    const KOVISpecAttrKey *key = from->GetAttrKey(name.c_str()), *const present = to->GetAttrKey(name.c_str());
    if (!key) return present && !NamesFeatures(present) ? to->UnsetValue(present) : E_FAIL;
    if (!present) KOVISpecObject_var(target)->AddAttribute(name.c_str(), key->GetKind(), key->GetElementKind());
    return Copy(*from, *to, key);
}

KOV_BOA(KOVILinkableObject, KOVELinkableObject, "KOVFeature")
KOV_BOA(KOVILinkableObject, KOVELinkableContainer, "KOVFeatureContainer")
KOV_BOA(KOVITechnoLink, KOVETechnoLink, "KOVFeature")
KOV_BOA(KOVIAlias, KOVEOsmAlias, "KOVFeature")
KOV_BOA(KOVIProperty, KOVEProperty, "KOVFeature")
KOV_BOA(KOVIOsmExtendable, KOVEOsmExtendable, "KOVFeature")
KOV_BOA(LifeCycleObject, KOVSpecLifeCycleObjectExt, "KOVFeature")
