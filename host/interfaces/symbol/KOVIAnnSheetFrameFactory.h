#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);
KOV_DECLARE_HANDLE(KOVIAnnSheetFrameFactory);

/// Creates the border of a sheet on the view that holds it.
class KOVIAnnSheetFrameFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrameFactory, KOVBaseUnknown)
public:
    /// S_FALSE, and nothing created, when there is one.
    virtual HRESULT CreateSheetFrame(KOVIAnnSheetFrame_var& sheetFrame) = 0;
};
