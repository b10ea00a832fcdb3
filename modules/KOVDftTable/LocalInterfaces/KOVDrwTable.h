#pragma once
#include "KOVDrwAnnotationAdapter.h"

/// What a table does as an annotation.
class KOVDrwTable : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;

    const char* GetAnnotationTypeName() { return "AnnTable"; }
    int Build() override;
    void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4);
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) override;
};
