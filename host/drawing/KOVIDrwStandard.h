#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// Drafting standard: parameters by dotted key such as "Annotation.Text.LeaderGap", and nodes such as "Frames" whose
/// entries have attributes. A read that fails leaves the value as it was.
class KOVIDrwStandard : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwStandard, KOVBaseUnknown)
public:
    /// The family: "ISO", "ANSI", "ASME" or "JIS". E_FAIL for a standard without name.
    virtual HRESULT GetName(KOVUnicodeString& name) = 0;
    virtual int GetVersion() = 0;

    virtual HRESULT GetStringParameter(const char* key, KOVUnicodeString& value) = 0;
    virtual HRESULT GetIntegerParameter(const char* key, int& value) = 0;
    virtual HRESULT GetDoubleParameter(const char* key, double& value) = 0;
    /// All texts of a parameter that is a list, as "General.AllowedTextFonts".
    virtual HRESULT GetStringListParameter(const char* key, KOVListValKOVUnicodeString& values) = 0;

    /// Number of entries of a node; E_FAIL when there is no such node.
    virtual HRESULT GetNumberOfEntries(const char* node, int& count) = 0;
    // Attribute of an entry, by "Node.Attribute" and the entry's position, counted from 1.
    virtual HRESULT GetStringAttribute(const char* path, int entry, KOVUnicodeString& value) = 0;
    virtual HRESULT GetIntegerAttribute(const char* path, int entry, int& value) = 0;
    virtual HRESULT GetDoubleAttribute(const char* path, int entry, double& value) = 0;
};
