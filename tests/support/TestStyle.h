#pragma once
#include "KOVDftStyle.h"

/// A drafting style that has the settings of a text, written as those of the host are:
///
///     element->SetStyle(new TestStyle("Font.Size 5\nText.Frame Circle"), DftStyleKeepMissing, DftStyleOnRequest);
class TestStyle : public KOVDftStyle {
public:
    explicit TestStyle(const std::string& settings, const KOVUnicodeString& type = "Text", int version = 270,
                       const KOVIDrwStandard_var& standard = nullptr)
        : KOVDftStyle(type, "Test", settings_, standard),
          settings_("version " + std::to_string(version) + '\n' + settings)
    {
    }

private:
    const KOVDftValues settings_;
};
