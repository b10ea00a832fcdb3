#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftElementWithStyle);
KOV_DECLARE_HANDLE(KOVIDftStyle);

/// Whether values that a style doesn't give stay as they are or become their defaults.
enum DftStyleApplyMode : int { DftStyleKeepMissing = 0, DftStyleDefaultMissing = 1 };
/// On what occasion a style is applied; handed on to whoever writes the values.
enum DftStyleApplyContext : int { DftStyleOnCreation = 0, DftStyleOnRequest = 1 };

/// An element that drafting styles are applied to.
class KOVIDftElementWithStyle : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftElementWithStyle, KOVBaseUnknown)
public:
    /// E_FAIL for a style of another type.
    virtual HRESULT SetStyle(const KOVIDftStyle_var& style, DftStyleApplyMode mode, DftStyleApplyContext context) = 0;
    /// The style types that fit the element.
    virtual HRESULT GetCompliantStyleTypes(KOVListValKOVUnicodeString& types) = 0;
};
