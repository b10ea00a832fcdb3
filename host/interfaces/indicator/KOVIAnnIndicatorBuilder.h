#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnIndicatorBuilder);

/// Makes the feature that an indicator made by its class name stands for.
class KOVIAnnIndicatorBuilder : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnIndicatorBuilder, KOVBaseUnknown,
                          {0xA3BAF179, 0xC8BF, 0x4FF5, {0xA8, 0xA8, 0x8E, 0x69, 0x3B, 0x5A, 0xFC, 0xD8}})
public:
    /// Once, in a container; a feature that can't take over what the indicator has is deleted.
    virtual HRESULT Build(KOVBaseUnknown* container) = 0;
    /// Null before.
    virtual KOVBaseUnknown_var GetBuiltFeature() = 0;
    /// Deletes the feature, which found no place; the indicator can be built again.
    virtual void Discard() = 0;
};
