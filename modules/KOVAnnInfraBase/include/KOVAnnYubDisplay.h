/*
 * Forwards the value, its type, the attribute infos and the unit choice unchanged to
 * `KOVDibAnnYubDisplay`, and answers with that call's result.
 */
#pragma once
#include "KOVDibAnnServices.h"

/// The text that shows a knowledge value.
class KOVAnnYubDisplay {
public:
    KOVAnnYubDisplay() = delete;
    static HRESULT GetDisplay(KOVBaseUnknown* value, KOVBaseUnknown* type, const KOVAttributeInfos* attribute,
                              bool showUnit, KOVUnicodeString& text)
    {
        return KOVDibAnnYubDisplay::GetDisplay(value, type, attribute, showUnit, text);
    }
};
