#pragma once
#include "KOVIDftElementWithStyle.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIVisProperties);
enum KOVSymbolType : int;

/// Base of what applies drafting styles to annotations, tables and arrows.
class KOVDftDressUpObjectElementWithStyle : public KOVIDftElementWithStyle {
public:
    using KOVIDftElementWithStyle::KOVIDftElementWithStyle;
    /// Styles for the object's own type.
    HRESULT GetCompliantStyleTypes(KOVListValKOVUnicodeString& types) override;

protected:
    /// What the styles of the object are for, as "Arrow".
    virtual HRESULT GetObjectType(KOVUnicodeString& type) = 0;
    /// Writes the colour, line type and thickness under a prefix, for a part of the object; 0 is the whole.
    virtual HRESULT SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                         const KOVIVisProperties_var& properties, unsigned part);
    /// The symbol that the standards call by that name; -1 when there is none.
    virtual KOVSymbolType GetSymbolTypeFromEnum(const KOVUnicodeString& name);
};
