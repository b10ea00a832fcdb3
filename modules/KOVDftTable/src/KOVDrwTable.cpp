#include "KOVDrwTable.h"
#include "KOVAnnModelToolbox.h"

int KOVDrwTable::Build()
{
    const int result = KOVDrwAnnotationAdapter::Build();
    KOVAnnModelToolbox::DispatchModify(this);
    return result;
}

// Both are read from the picture of the table; without one the points stay as they are.
void KOVDrwTable::GetTextBox(KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&) {}
HRESULT KOVDrwTable::GetLeaderAnchorPoints(KOVListValKOVMathPoint2D&, KOVRawCollint&) { return E_FAIL; }
