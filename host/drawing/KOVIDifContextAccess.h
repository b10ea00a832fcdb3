#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"

KOV_DECLARE_HANDLE(KOVIDifContextAccess);

/// The placement that a presentation context gives to what it holds.
class KOVIDifContextAccess : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDifContextAccess, KOVBaseUnknown)
public:
    virtual KOVMathTransformation2D GetTransformation() = 0;
};
