#pragma once
#include "KOVDftValues.h"
#include "KOVIDrwStandard.h"
#include "KOVMetaClass.h"
#include "StubKOVIDftStyle.h"

/// A drafting style that has the settings of a text, written as those of the host are:
///
///     element->SetStyle(new TestStyle("Font.Size 5\nText.Frame Circle"), DftStyleKeepMissing, DftStyleOnRequest);
class TestStyle : public StubKOVIDftStyle<> {
public:
    explicit TestStyle(const std::string& settings, const char* type = "Text", int version = 270,
                       const KOVIDrwStandard_var& standard = nullptr)
        : values_(settings), type_(type), version_(version), standard_(standard)
    {
    }

    KOVUnicodeString GetTypeName() override { return type_; }
    int GetVersion() override { return version_; }
    KOVIDrwStandard_var GetStandard() override { return standard_; }
    KOVIDftStyleManager_var GetStyleManager() override { return standard_; }
    HRESULT GetStringValue(const char* key, KOVUnicodeString& value) override { return values_.Read(key, value); }
    HRESULT GetIntegerValue(const char* key, int& value) override { return values_.Read(key, value); }
    HRESULT GetDoubleValue(const char* key, double& value) override { return values_.Read(key, value); }
    HRESULT GetColorValue(const char* key, KOVRawCollint& components) override
    {
        KOVRawCollint read(values_.GetSize(key));
        for (int i = 1; i <= read.Size(); ++i)
            if (Failed(values_.Read(key, read[i], i))) return E_FAIL;
        if (read.IsEmpty()) return E_FAIL;
        components = read;
        return S_OK;
    }

protected:
    /// It has the extensions of the host's styles.
    KOVMetaClass* DoGetMetaObject() const override
    {
        static KOVMetaClass* const metaClass = KOVMetaClass::Get("KOVDftStyle");
        return metaClass;
    }

private:
    const KOVDftValues values_;
    const char* const type_;
    const int version_;
    const KOVIDrwStandard_var standard_;
};
