#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVISpecAttrKey.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIOmbUniversalLink);
KOV_DECLARE_HANDLE(KOVISpecObject);

KOV_DECLARE_HANDLE(KOVISpecAttrAccess);

/// The attributes of a feature.
///
///     KOVISpecAttrAccess_var attributes(feature);
///     double x = attributes->GetDouble(KOVKeySetDraftCatalog::DrwAnnotationAnnPositionX);
///     attributes->SetInteger(attributes->GetAttrKey("Version"), 30);
///
/// Index 0 is the value of a single attribute, 1 to the size the entries of a list; writing a list at 0 appends.
/// A read without value answers the type's default, or else 0, an empty string or null. A key that the feature does not
/// have, null included, reads the same way; writing it, or a value of another kind, answers E_FAIL. What is answered
/// by reference is valid until the attribute is written again.
class KOVISpecAttrAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVISpecAttrAccess, KOVBaseUnknown)
public:
    /// The key of the feature's attribute with that name, or null.
    virtual const KOVISpecAttrKey* GetAttrKey(const char* name) = 0;
    /// Whether there is a value, on the feature or as its type's default; a list counts from its first entry on.
    virtual bool HasValue(const KOVISpecAttrKey* key) = 0;
    /// Whether the value lies on the feature itself.
    virtual bool IsLocalValue(const KOVISpecAttrKey* key) = 0;
    /// Takes the value away; empties a list.
    virtual HRESULT UnsetValue(const KOVISpecAttrKey* key) = 0;

    virtual int GetInteger(const KOVISpecAttrKey* key, int index = 0) = 0;
    virtual HRESULT SetInteger(const KOVISpecAttrKey* key, int value, int index = 0) = 0;
    virtual bool GetBoolean(const KOVISpecAttrKey* key) = 0;
    virtual HRESULT SetBoolean(const KOVISpecAttrKey* key, bool value) = 0;
    /// All 64 bits of a double are kept as they are.
    virtual double GetDouble(const KOVISpecAttrKey* key, int index = 0) = 0;
    virtual HRESULT SetDouble(const KOVISpecAttrKey* key, double value, int index = 0) = 0;
    virtual const KOVUnicodeString& GetString(const KOVISpecAttrKey* key, int index = 0) = 0;
    virtual HRESULT SetString(const KOVISpecAttrKey* key, const KOVUnicodeString& value, int index = 0) = 0;
    /// A feature put into a component attribute gets the attribute's owner as father; the one that it replaces keeps
    /// its own.
    virtual KOVISpecObject_var GetSpecObject(const KOVISpecAttrKey* key, int index = 0) = 0;
    virtual HRESULT SetSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value, int index = 0) = 0;

    /// Null is no link. What the link names doesn't count as named by the feature: it may change, or go, without the
    /// feature's hearing of it; see KOVOsmExternalServices.h.
    virtual KOVIOmbUniversalLink_var GetUniversalLink(const KOVISpecAttrKey* key) = 0;
    virtual HRESULT SetUniversalLink(const KOVISpecAttrKey* key, const KOVIOmbUniversalLink_var& link) = 0;

    virtual int GetListSize(const KOVISpecAttrKey* key) = 0;
    /// Before the entry at `position`; the size + 1 appends.
    virtual HRESULT InsertSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value, int position) = 0;
    /// Takes one entry out of a list; the feature that it held stays as it is.
    virtual HRESULT RemovePosition(const KOVISpecAttrKey* key, int position) = 0;
    /// Takes a feature out of a list or single attribute; S_FALSE when it isn't there.
    virtual HRESULT RemoveSpecObject(const KOVISpecAttrKey* key, const KOVISpecObject_var& value) = 0;
    /// 1-based, 0 when the list does not hold the feature.
    virtual int GetPositionInList(const KOVISpecAttrKey* key, const KOVISpecObject_var& value) = 0;

    virtual const KOVRawCollint& GetIntegerList(const KOVISpecAttrKey* key) = 0;
    virtual HRESULT SetIntegerList(const KOVISpecAttrKey* key, const KOVRawCollint& values) = 0;
    virtual const KOVRawColldouble& GetDoubleList(const KOVISpecAttrKey* key) = 0;
    virtual HRESULT SetDoubleList(const KOVISpecAttrKey* key, const KOVRawColldouble& values) = 0;
    virtual const KOVListValKOVUnicodeString& GetStringList(const KOVISpecAttrKey* key) = 0;
    virtual HRESULT SetStringList(const KOVISpecAttrKey* key, const KOVListValKOVUnicodeString& values) = 0;
    virtual KOVListValKOVISpecObject_var GetSpecObjectList(const KOVISpecAttrKey* key) = 0;

    /// The features that name this one in an attribute, each once.
    virtual KOVListValKOVISpecObject_var GetPointingObjects() = 0;
};
