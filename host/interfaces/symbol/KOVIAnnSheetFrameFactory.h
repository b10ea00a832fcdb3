#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);
KOV_DECLARE_HANDLE(KOVIAnnSheetFrameFactory);

/// Creates the border of a sheet on the view that holds it, which has the type "DifBackgroundView".
class KOVIAnnSheetFrameFactory : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrameFactory, KOVBaseUnknown)
public:
    /// An empty 2D symbol, to be drawn in its content. The lower left corner of what it shows lies at its position, so
    /// that belongs at the margins of the sheet. S_FALSE, and nothing created, when there is a frame.
    ///
    /// Texts in the lower right corner take the place of the title block that the sheet has by itself.
    virtual HRESULT CreateSheetFrame(KOVIAnnSheetFrame_var& sheetFrame) = 0;
};
