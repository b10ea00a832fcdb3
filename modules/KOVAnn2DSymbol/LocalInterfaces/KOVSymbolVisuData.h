#pragma once
#include "KOVInterface.h"

struct KOVDrwComplexTextVisuData;
KOV_DECLARE_HANDLE(KOVIDrwAnnotationComponent);
KOV_DECLARE_HANDLE(KOVIDrwStandard);

/// Reads all that the picture of a 2D symbol is made from, but its content and its master.
HRESULT KOVReadSymbolVisuData(KOVBaseUnknown* symbol, KOVDrwComplexTextVisuData& data);
/// Reads the frame around a symbol. The standard may be null; `blankingMode` is what the symbol hides behind itself.
void KOVReadSymbolFrame(const KOVIDrwAnnotationComponent_var& symbol, const KOVIDrwStandard_var& standard,
                        int blankingMode, KOVDrwComplexTextVisuData& data);
