#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnFrameContent);
KOV_DECLARE_HANDLE(KOV2DRep);
KOV_DECLARE_HANDLE(KOVAnnFrameContentBehavior);

/// An object that a text can show in its frame in place of its characters: a view, a picture, a symbol.
class KOVIAnnFrameContent : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnFrameContent, KOVBaseUnknown)
public:
    /// Draws the content to fit a width, if one is given and above 0. `reserved` is null. The behaviour stays null for
    /// a content that is placed like a text.
    virtual HRESULT GetContentRep(bool inDitto, int visualPriority, int backPriority, int minimumPriority,
                                  const float* width, void* reserved, KOV2DRep_var& rep,
                                  KOVAnnFrameContentBehavior_var& behavior) = 0;
    /// Told when the text's representation is given up.
    virtual HRESULT ReleaseContent() = 0;
};
