#pragma once
#include "KOVIDibUDLObjectProvider.h"

/// Fills the UDL object of an annotation with its identity, type, placement, picture and text appearance. A kind makes
/// the object and names the type.
class KOVAnnUDLObjectProviderAdapter : public KOVIDibUDLObjectProvider {
public:
    using KOVIDibUDLObjectProvider::KOVIDibUDLObjectProvider;
    /// Stops at the first item that can't be had; what was recorded before stays.
    void FillUDLObject(const KOVIDibUDLObject_var& object) override;
    HRESULT GetTransformationFromRep(KOVBaseUnknown* representation, KOVMathTransformation2D& transformation) override;

private:
    HRESULT GetPlacementAndRep(KOVMathTransformation2D& transformation, KOVBaseUnknown_var& representation);
    HRESULT GetViewScale(double& scale);
};
