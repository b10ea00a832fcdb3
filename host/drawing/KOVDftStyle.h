#pragma once
#include "KOVDftValues.h"
#include "KOVHostData.h"
#include "KOVIDftStyle.h"
#include "KOVIDrwStandard.h"
#include "KOVUnicodeString.h"

/// A drafting style with values that live longer than itself. Those of the host are files under host/data/styles.
class KOVDftStyle : public KOVIDftStyle {
    KOV_CLASS(KOVDftStyle, KOVIDftStyle)
public:
    KOVDftStyle(const KOVUnicodeString& type, const KOVUnicodeString& name, const KOVDftValues& values,
                const KOVIDrwStandard_var& standard)
        : type_(type), name_(name), values_(values), standard_(standard)
    {
    }

    KOVUnicodeString GetTypeName() override { return type_; }
    KOVUnicodeString GetName() override { return name_; }
    /// Its own, or that of its standard.
    int GetVersion() override;
    KOVIDrwStandard_var GetStandard() override { return standard_; }
    KOVIDftStyleManager_var GetStyleManager() override { return standard_; }

    bool HasNode(const char* key) override { return values_.HasNode(key); }
    HRESULT GetStringValue(const char* key, KOVUnicodeString& value) override { return values_.Read(key, value); }
    HRESULT GetIntegerValue(const char* key, int& value) override { return values_.Read(key, value); }
    HRESULT GetDoubleValue(const char* key, double& value) override { return values_.Read(key, value); }
    HRESULT GetColorValue(const char* key, KOVRawCollint& components) override
    {
        return values_.ReadColor(key, components);
    }

private:
    const KOVUnicodeString type_, name_;
    const KOVDftValues& values_;
    const KOVIDrwStandard_var standard_;
};

/// Which of the styles of a type its new elements receive while none is chosen: "Default", or else the first. Empty
/// when there are none.
KOVUnicodeString KOVGetUsualStyleName(const std::vector<KOVHostFile>& styles);
