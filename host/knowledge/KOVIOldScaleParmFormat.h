#pragma once
#include "KOVInterface.h"

class KOVUnicodeString;
KOV_DECLARE_HANDLE(KOVIOldScaleParmFormat);

/// A parameter that holds a scale, and old texts show in their own way.
class KOVIOldScaleParmFormat : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIOldScaleParmFormat, KOVBaseUnknown)
public:
    virtual HRESULT GetDisplay(KOVUnicodeString& text) = 0;
};
