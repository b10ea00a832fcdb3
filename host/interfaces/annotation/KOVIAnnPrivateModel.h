#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnPrivateModel);

/// Attribute of an annotation that a proxy shows, or has shown: how many do.
inline constexpr const char* KOVReferenceCounter = "TagAsReference";

/// What the library keeps about every annotation for itself.
class KOVIAnnPrivateModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnPrivateModel, KOVBaseUnknown,
                          {0x837DD0A9, 0xC7E1, 0x46FB, {0x88, 0xE1, 0xFE, 0x1F, 0x44, 0xCC, 0x5C, 0x24}})
public:
    /// Lets a new annotation follow the orientation of its sheet, where that is switched on.
    virtual void InitSheetOrientation() = 0;
    virtual bool IsSheetOrientationActive() = 0;
    /// One more proxy shows the annotation. Answers how many do; negative for a failure.
    virtual int TagAsReference() = 0;
    /// One proxy less.
    virtual HRESULT UntagAsReference() = 0;
    /// Whether a proxy shows the annotation.
    virtual bool IsTaggedAsReference() = 0;
};
