#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnFrameContentManager);
KOV_DECLARE_HANDLE(KOVIAnnFrameContent);

/// A text that can show another object in its frame. An object that contains the text, or is the text, is refused.
class KOVIAnnFrameContentManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnFrameContentManager, KOVBaseUnknown)
public:
    /// Shows an object without storing it or keeping it alive; null ends that.
    virtual HRESULT SetTransientFrameContent(const KOVBaseUnknown_var& content) = 0;
    /// Mode 0 stores a link to the object, 1 a link as frame content, 2 a picture of it as it is now.
    virtual HRESULT SetFrameContent(const KOVBaseUnknown_var& content, int mode) = 0;
    /// 0 none, 1 transient, 2 stored.
    virtual int GetFrameContentState() = 0;
    /// A failure means that the text shows its characters.
    virtual HRESULT GetFrameContent(KOVIAnnFrameContent_var& content) = 0;
};
