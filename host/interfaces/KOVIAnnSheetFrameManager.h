#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnSheetFrame);
KOV_DECLARE_HANDLE(KOVIAnnSheetFrameManager);

/// An object that can have the border of a sheet.
class KOVIAnnSheetFrameManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnSheetFrameManager, KOVBaseUnknown)
public:
    /// Null when there is none.
    virtual KOVIAnnSheetFrame_var GetSheetFrame() = 0;
};

template <class C, class I = KOVIAnnSheetFrameManager> class TIEKOVIAnnSheetFrameManager : public KOVTie<C, I> {
public:
    using KOVTie<C, I>::KOVTie;
    KOVIAnnSheetFrame_var GetSheetFrame() override { return this->implementation_->GetSheetFrame(); }
};
