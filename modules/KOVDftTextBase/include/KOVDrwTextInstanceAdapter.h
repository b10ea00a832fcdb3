#pragma once
#include "KOVAnnInstanceAdapter.h"

KOV_DECLARE_HANDLE(KOVIYubParm);
class KOVITextProperties;

// Properties of texts by the names that rules and formulas have for them: "Underline", "Overline", "StrikeThru",
// "Superscript", "Subscript", "Kerning", "FontRatio" and "CharacterSpacing". Any other name answers null and E_FAIL.
KOVIYubParm_var KOVReadNamedProperty(KOVITextProperties& properties, const KOVUnicodeString& name);
HRESULT KOVWriteNamedProperty(KOVITextProperties& properties, const KOVUnicodeString& name, const KOVIValue_var& value);

/// A text as rules and formulas see it. Besides what all annotations have:
///
/// - "TextString", "FrameName", "TextDisplayAtt" ("DftShowValue", "DftShowGlobalBox" or "DftNoshowValue");
/// - "Underline", "Overline", "StrikeThru", "Superscript", "Subscript", "Kerning", "FontRatio", "CharacterSpacing";
/// - only to be read: "Activity", and of its linked values "HavingAttrLink", "AttrLinkStatus" and "AttrLinkValue".
class KOVDrwTextInstanceAdapter : public KOVAnnInstanceAdapter {
public:
    using KOVAnnInstanceAdapter::KOVAnnInstanceAdapter;

protected:
    KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name) override;
    HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value) override;
};
