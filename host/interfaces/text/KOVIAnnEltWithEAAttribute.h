#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIAnnEltWithEAAttribute);

/// A text that shows attributes of product objects, each known by its name and the object's identifier.
/// The lists are appended to. Value mode 1 fetches each value anew, 0 takes the characters that the text shows.
class KOVIAnnEltWithEAAttribute : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnEltWithEAAttribute, KOVBaseUnknown)
public:
    virtual HRESULT GetEAValuesOfObject(const KOVUnicodeString& plmId, KOVListValKOVUnicodeString& names,
                                        KOVListValKOVUnicodeString& values) = 0;
    virtual bool HasEAAttribute() = 0;
    virtual HRESULT GetEAAttributes(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                                    KOVListValKOVUnicodeString& values, int valueMode) = 0;
    /// Those that a text template left to be filled in.
    virtual HRESULT GetEATemplates(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                                   KOVListValKOVUnicodeString& values, int valueMode) = 0;
    /// Both, each with its kind ("EAAttribute" or "EATemplate") and the position of its text group.
    virtual HRESULT GetEAElements(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                                  KOVListValKOVUnicodeString& kinds, KOVListValKOVUnicodeString& values,
                                  KOVRawCollint& positions, int valueMode) = 0;
    virtual HRESULT ShowEAValues() = 0;
    /// Turns the attributes into plain text.
    virtual HRESULT IsolateEAValues() = 0;
};
