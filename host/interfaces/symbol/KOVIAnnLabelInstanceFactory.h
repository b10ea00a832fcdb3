#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

KOV_DECLARE_HANDLE(KOVIAnnLabelInstanceFactory);

/// Puts labels into a view or a template that follow a definition in another document. Changes of the definition are
/// taken over when the library's `KOVAnnLabelServices` is asked to.
class KOVIAnnLabelInstanceFactory : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnLabelInstanceFactory, KOVBaseUnknown,
                          {0x8FAF4CF6, 0x63B1, 0x4AD4, {0xB1, 0xB7, 0x13, 0xEC, 0x85, 0x73, 0xF3, 0x2C}})
public:
    /// The definition is a symbol or a detail. Position and element may be null.
    virtual HRESULT CreateLabelInstance(const KOVMathPoint2D* position, KOVBaseUnknown* element,
                                        KOVBaseUnknown* definition, KOVBaseUnknown_var& label) = 0;
};
