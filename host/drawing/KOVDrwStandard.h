#pragma once
#include "KOVDftValues.h"
#include "KOVIDrwStandard.h"

KOV_DECLARE_HANDLE(KOVDrwStandard);

/// A drafting standard read from text. Those of the host are files under host/data/standards.
///
/// A company's own standard includes one of them and changes what differs. Its name stays: rules that no parameter
/// holds go by it.
///
/// Extensions that are bound to the type "DrwStandard" belong to it.
class KOVDrwStandard : public KOVIDrwStandard {
    KOV_INTERFACE(KOVDrwStandard, KOVIDrwStandard)
public:
    explicit KOVDrwStandard(std::string_view text) : values_(text) {}
    /// A new standard of the host's data; null when there is none of that name.
    static KOVDrwStandard_var Create(const KOVUnicodeString& name);

    HRESULT GetName(KOVUnicodeString& name) override;
    int GetVersion() override;
    HRESULT GetStringParameter(const char* key, KOVUnicodeString& value) override { return values_.Read(key, value); }
    HRESULT GetIntegerParameter(const char* key, int& value) override { return values_.Read(key, value); }
    HRESULT GetDoubleParameter(const char* key, double& value) override { return values_.Read(key, value); }
    HRESULT GetStringListParameter(const char* key, KOVListValKOVUnicodeString& values) override;
    HRESULT GetNumberOfEntries(const char* node, int& count) override;
    HRESULT GetStringAttribute(const char* path, int entry, KOVUnicodeString& value) override;
    HRESULT GetIntegerAttribute(const char* path, int entry, int& value) override;
    HRESULT GetDoubleAttribute(const char* path, int entry, double& value) override;

private:
    KOVMetaClass* DoGetMetaObject() const override;

    const KOVDftValues values_;
};
