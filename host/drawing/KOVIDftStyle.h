#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDftStyle);
KOV_DECLARE_HANDLE(KOVIDftStyleManager);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// Drafting style: the settings that elements of one type receive, by dotted key such as "Text.Justification". Flags
/// are the texts "Yes" and "No". A read that fails leaves the value as it was.
class KOVIDftStyle : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftStyle, KOVBaseUnknown)
public:
    /// What the style is for, as "Text" or "Balloon".
    virtual KOVUnicodeString GetTypeName() = 0;
    virtual KOVUnicodeString GetName() = 0;
    virtual int GetVersion() = 0;
    virtual KOVIDrwStandard_var GetStandard() = 0;
    /// The object that keeps the style: its standard, which also answers `KOVIDrwStandard` and `KOVIDftStandard`.
    virtual KOVIDftStyleManager_var GetStyleManager() = 0;

    /// Whether the style says anything under a key, as "CellStyles.TopRows".
    virtual bool HasNode(const char* key) = 0;
    virtual HRESULT GetStringValue(const char* key, KOVUnicodeString& value) = 0;
    virtual HRESULT GetIntegerValue(const char* key, int& value) = 0;
    virtual HRESULT GetDoubleValue(const char* key, double& value) = 0;
    /// Red, green and blue, from 0 to 255; more or fewer components where the style has no colour.
    virtual HRESULT GetColorValue(const char* key, KOVRawCollint& components) = 0;
};

/// The styles of a drafting standard.
class KOVIDftStyleManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftStyleManager, KOVBaseUnknown)
public:
    /// Name of the style that new elements of a type receive; E_FAIL when the type has none.
    virtual HRESULT GetCurrentStyleName(const KOVUnicodeString& type, KOVUnicodeString& name) = 0;
    /// E_FAIL when the type has no style of that name.
    virtual HRESULT SetCurrentStyleName(const KOVUnicodeString& type, const KOVUnicodeString& name) = 0;
    virtual HRESULT GetStyle(const KOVUnicodeString& type, const KOVUnicodeString& name, KOVIDftStyle_var& style) = 0;
};
