// Parameters: features of the type "KOVYubParm". Those that live in no document are features without a container.
#include "KOVBinding.h"
#include "KOVFeature.h"
#include "KOVIContainer.h"
#include "KOVILinkableObject.h"
#include "KOVIYubParmFactory.h"
#include "KOVKeysKOVYubList.h"
#include "KOVKeysKOVYubParm.h"
#include "KOVParmNotification.h"
#include "KOVUpdateRun.h"
#include <cmath>

namespace {

namespace Keys = KOVKeySetKOVYubCatalog;

enum ParameterType : int { Boolean, Integer, Real, String, Enumeration, List };
constexpr const char* TypeNames[] = {"Boolean", "Integer", "Real", "String", "Enumeration", "List"};

/// What the faces of a parameter have in common: its attributes.
template <class I> class ParameterFace : public I {
public:
    using I::I;

protected:
    KOVISpecAttrAccess_var Attributes() { return this; }
    bool IsOfType(ParameterType type) { return Attributes()->GetInteger(Keys::KOVYubParmType) == type; }
};

class KOVEYubValue : public ParameterFace<KOVIValue> {
public:
    using ParameterFace::ParameterFace;

    HRESULT AsBoolean(KOVYub::Boolean& value) override
    {
        if (!IsOfType(Boolean)) return E_FAIL;
        value = Attributes()->GetBoolean(Keys::KOVYubParmBoolean) ? KOVYub::True : KOVYub::False;
        return S_OK;
    }
    HRESULT AsInteger(int& value) override
    {
        if (IsOfType(Integer) || IsOfType(Enumeration)) {
            value = Attributes()->GetInteger(Keys::KOVYubParmInteger);
            return S_OK;
        }
        const double real = Attributes()->GetDouble(Keys::KOVYubParmReal);
        if (!IsOfType(Real) || std::abs(real) > INT32_MAX || real != std::trunc(real)) return E_FAIL;
        value = int(real);
        return S_OK;
    }
    HRESULT AsReal(double& value) override
    {
        if (IsOfType(Real))
            value = Attributes()->GetDouble(Keys::KOVYubParmReal);
        else if (IsOfType(Integer))
            value = Attributes()->GetInteger(Keys::KOVYubParmInteger);
        else
            return E_FAIL;
        return S_OK;
    }
    HRESULT AsString(KOVUnicodeString& value) override
    {
        KOVISpecAttrAccess_var attributes = Attributes();
        if (IsOfType(String))
            value = attributes->GetString(Keys::KOVYubParmString);
        else if (IsOfType(Enumeration))
            value = attributes->GetString(Keys::KOVYubParmTexts, attributes->GetInteger(Keys::KOVYubParmInteger));
        else
            return E_FAIL;
        return S_OK;
    }
    KOVUnicodeString GetText() override
    {
        if (IsOfType(Boolean)) return Attributes()->GetBoolean(Keys::KOVYubParmBoolean) ? "true" : "false";
        if (IsOfType(Integer)) return KOVUnicodeString::BuildFromNum(Attributes()->GetInteger(Keys::KOVYubParmInteger));
        if (IsOfType(Real)) return KOVUnicodeString::BuildFromReal(Attributes()->GetDouble(Keys::KOVYubParmReal));
        KOVUnicodeString text;
        if (KOVIList_var list = this)
            for (int i = 1; i <= list->GetSize(); ++i) text += (i > 1 ? "; " : "") + list->GetItem(i)->GetText();
        else
            AsString(text);
        return text;
    }
};

class KOVEYubParm : public ParameterFace<KOVIYubParm> {
public:
    using ParameterFace::ParameterFace;

    KOVUnicodeString Name() override { return Attributes()->GetString(Keys::KOVYubParmName); }
    KOVUnicodeString GetUnit() override { return Attributes()->GetString(Keys::KOVYubParmUnit); }
    KOVIValue_var Value() override { return this; }
    KOVIType_var Type() override
    {
        KOVIType_var type;
        const char* const name = TypeNames[Attributes()->GetInteger(Keys::KOVYubParmType)];
        KOVGlobalFunctions::GetTypeDictionary()->FindType(name, "Parameters", type);
        return type;
    }

    HRESULT Valuate(KOVYub::Boolean value) override
    {
        if (!IsOfType(Boolean)) return E_FAIL;
        const bool isTrue = value == KOVYub::True;
        if (Attributes()->GetBoolean(Keys::KOVYubParmBoolean) == isTrue) return S_FALSE;
        Attributes()->SetBoolean(Keys::KOVYubParmBoolean, isTrue);
        return Announce();
    }
    HRESULT Valuate(int value) override
    {
        if (IsOfType(Real)) return Valuate(double(value));
        const bool isPosition =
            IsOfType(Enumeration) && value >= 1 && value <= Attributes()->GetListSize(Keys::KOVYubParmTexts);
        if (!IsOfType(Integer) && !isPosition) return E_FAIL;
        if (Attributes()->GetInteger(Keys::KOVYubParmInteger) == value) return S_FALSE;
        Attributes()->SetInteger(Keys::KOVYubParmInteger, value);
        return Announce();
    }
    HRESULT Valuate(double value) override
    {
        if (!IsOfType(Real)) return E_FAIL;
        if (Attributes()->GetDouble(Keys::KOVYubParmReal) == value) return S_FALSE;
        Attributes()->SetDouble(Keys::KOVYubParmReal, value);
        return Announce();
    }
    HRESULT Valuate(const KOVUnicodeString& value) override
    {
        if (IsOfType(Enumeration)) return Valuate(Attributes()->GetStringList(Keys::KOVYubParmTexts).Locate(value));
        if (!IsOfType(String)) return E_FAIL;
        if (Attributes()->GetString(Keys::KOVYubParmString) == value) return S_FALSE;
        Attributes()->SetString(Keys::KOVYubParmString, value);
        return Announce();
    }

private:
    /// A list has another value too when one of its items has.
    HRESULT Announce()
    {
        const KOVUpdateRun run;
        for (KOVIYubParm_var changed = this; !changed.IsNull(); changed = KOVISpecObject_var(changed)->GetFather()) {
            const KOVHandle<KOVParmNotification> notification(new KOVParmNotification(changed.GetObject()));
            KOVIEventPublisher_var(changed)->Publish(KOVParmNotification::ClassName(), notification.Get());
        }
        return S_OK;
    }
};

class KOVEYubParmEvents : public KOVIParmEvents {
public:
    using KOVIParmEvents::KOVIParmEvents;
    const char* ValueChanged() override { return KOVParmNotification::ClassName(); }
    const char* Deleted() override { return KOVDeleteNotification; }
};

/// A copy that lives in a document.
KOVISpecObject_var Copy(const KOVISpecObject_var& parameter, const KOVIContainer_var& container)
{
    const KOVISpecObject_var copy = container->CreateFeature(KOVIList_var(parameter) ? "KOVYubList" : "KOVYubParm");
    auto toFeature = [](const KOVISpecObject_var& each) { return KOVSysDynamicCast<KOVFeature>(each.GetObject()); };
    toFeature(copy)->CopyAttributes(*toFeature(parameter),
                                    [&](KOVFeature* item, bool) { return toFeature(Copy(item, container)); });
    return copy;
}

class KOVEYubList : public ParameterFace<KOVIList> {
public:
    using ParameterFace::ParameterFace;
    int GetSize() override { return Attributes()->GetListSize(Keys::KOVYubListItems); }
    KOVIValue_var GetItem(int position) override
    {
        return position > 0 ? Attributes()->GetSpecObject(Keys::KOVYubListItems, position) : nullptr;
    }
    /// The items belong to the list. In a document they are copies, since what is given may live in none.
    void SetItems(const KOVListValKOVIValue_var& items)
    {
        const KOVIContainer_var container = KOVISpecObject_var(this)->GetFeatContainer();
        for (const KOVISpecObject_var item : items)
            Attributes()->SetSpecObject(Keys::KOVYubListItems, container ? Copy(item, container) : item);
        if (!container) alive_ = items;
    }

private:
    KOVListValKOVIValue_var alive_; ///< items that nobody else keeps
};

/// Serves a container, or stands alone and makes parameters that live in no document.
class KOVEYubParmFactory : public KOVIYubParmFactory {
public:
    using KOVIYubParmFactory::KOVIYubParmFactory;

    KOVIYubParm_var CreateBoolean(const KOVUnicodeString& name, KOVYub::Boolean value) override
    {
        return Create(name, Boolean, value);
    }
    KOVIYubParm_var CreateInteger(const KOVUnicodeString& name, int value) override
    {
        return Create(name, Integer, value);
    }
    KOVIYubParm_var CreateReal(const KOVUnicodeString& name, double value, const KOVUnicodeString& unit) override
    {
        const KOVIYubParm_var parameter = Create(name, Real, value);
        KOVISpecAttrAccess_var(parameter)->SetString(Keys::KOVYubParmUnit, unit);
        return parameter;
    }
    KOVIYubParm_var CreateString(const KOVUnicodeString& name, const KOVUnicodeString& value) override
    {
        return Create(name, String, value);
    }
    KOVIYubParm_var CreateEnumeration(const KOVUnicodeString& name, const KOVListValKOVUnicodeString& texts,
                                      int position) override
    {
        if (position < 1 || position > texts.Size()) return nullptr;
        const KOVIYubParm_var parameter = Make(name, Enumeration);
        KOVISpecAttrAccess_var(parameter)->SetStringList(Keys::KOVYubParmTexts, texts);
        parameter->Valuate(position);
        return parameter;
    }
    KOVIYubParm_var CreateList(const KOVUnicodeString& name, const KOVListValKOVIValue_var& items) override
    {
        const KOVIYubParm_var parameter = Make(name, List);
        static_cast<KOVEYubList*>(KOVIList_var(parameter).Get())->SetItems(items);
        return parameter;
    }

private:
    KOVIYubParm_var Make(const KOVUnicodeString& name, ParameterType type)
    {
        const KOVIContainer_var container(this);
        const bool isList = type == List;
        const KOVBaseUnknown_var feature =
            container
                ? KOVBaseUnknown_var(container->CreateFeature(isList ? "KOVYubList" : "KOVYubParm"))
                : new KOVFeature(*KOVFeatureType::Find(isList ? "KOVYubVolatileList" : "KOVYubVolatileParm"), nullptr);
        KOVISpecAttrAccess_var attributes = feature;
        attributes->SetString(Keys::KOVYubParmName, name);
        attributes->SetInteger(Keys::KOVYubParmType, type);
        return feature;
    }
    template <class T> KOVIYubParm_var Create(const KOVUnicodeString& name, ParameterType type, const T& value)
    {
        const KOVIYubParm_var parameter = Make(name, type);
        parameter->Valuate(value);
        return parameter;
    }
};

} // namespace

KOV_BOA(KOVIValue, KOVEYubValue, "KOVYubParm")
KOV_BOA(KOVIYubParm, KOVEYubParm, "KOVYubParm")
KOV_BOA(KOVIParmEvents, KOVEYubParmEvents, "KOVYubParm")
KOV_BOA(KOVIList, KOVEYubList, "KOVYubList")
KOV_MASK(KOVILinkableObject, "KOVYubVolatileParm", "KOVYubVolatileList")
KOV_BOA(KOVIYubParmFactory, KOVEYubParmFactory, "KOVFeatureContainer")

bool KOVYub::IsVolatile(const KOVIYubParm_var& parameter) { return !KOVILinkableObject_var(parameter); }

KOVIYubParmFactory_var KOVParmDictionary::GetVolatileFactory()
{
    static const auto& factory = *new KOVIYubParmFactory_var(new KOVEYubParmFactory);
    return factory;
}
