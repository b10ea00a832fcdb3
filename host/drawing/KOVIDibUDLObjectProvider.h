#pragma once
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDibUDLObject);
KOV_DECLARE_HANDLE(KOVIDibUDLObjectProvider);

/// Makes the UDL object of an element.
class KOVIDibUDLObjectProvider : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDibUDLObjectProvider, KOVBaseUnknown)
public:
    virtual HRESULT CreateUDLObject(KOVIDibUDLObject_var& object) = 0;
    virtual void FillUDLObject(const KOVIDibUDLObject_var& object) = 0;
    virtual KOVUnicodeString GetUDLTypeName() = 0;
    /// The placement that a representation of the element has; E_FAIL when the element can't tell.
    virtual HRESULT GetTransformationFromRep(KOVBaseUnknown* representation,
                                             KOVMathTransformation2D& transformation) = 0;
};
