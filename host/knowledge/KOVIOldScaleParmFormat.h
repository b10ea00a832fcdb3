#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIOldScaleParmFormat);

/// A parameter that holds a scale, and old texts show in their own way.
class KOVIOldScaleParmFormat : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIOldScaleParmFormat, KOVBaseUnknown)
public:
    virtual HRESULT GetDisplay(KOVUnicodeString& text) = 0;
};
