#pragma once
#include "KOVIDftElementWithStyle.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIVisProperties);

class KOVDftStyleToolbox {
public:
    /// Applies a style of the standard that the object is drawn by; the type's current style when the name is empty.
    /// E_FAIL when there is no such style, or the object takes none.
    static HRESULT ApplyStyle(KOVBaseUnknown* object, const KOVUnicodeString& type, const KOVUnicodeString& name,
                              DftStyleApplyMode mode, DftStyleApplyContext context);

    /// Writes the colour, line type and thickness that a style has under a prefix ("Graphic") into graphic properties,
    /// for a part of the object, which is a `KOVVisPropertyPart`.
    static HRESULT SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                        const KOVIVisProperties_var& properties, unsigned part);
};
