#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnFrameContentManager);
KOV_DECLARE_HANDLE(KOVIAnnFrameContent);

/// How a text keeps the object that it shows in its frame.
enum KOVFrameContentMode : int {
    KOVFrameContentLinkInList = 0, ///< in the list of its linked objects
    KOVFrameContentLink = 1,
    KOVFrameContentPicture = 2, ///< a picture of the object as it is now; later changes aren't shown
};
enum KOVFrameContentState : int { KOVFrameContentNone = 0, KOVFrameContentTransient = 1, KOVFrameContentStored = 2 };

/// A text that can show another object in its frame. An object that contains the text, or is the text, is refused.
class KOVIAnnFrameContentManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnFrameContentManager, KOVBaseUnknown)
public:
    /// Shows an object without storing it or keeping it alive; null ends that.
    virtual HRESULT SetTransientFrameContent(const KOVBaseUnknown_var& content) = 0;
    /// The mode is a `KOVFrameContentMode`.
    virtual HRESULT SetFrameContent(const KOVBaseUnknown_var& content, int mode) = 0;
    /// A `KOVFrameContentState`.
    virtual int GetFrameContentState() = 0;
    /// A failure means that the text shows its characters.
    virtual HRESULT GetFrameContent(KOVIAnnFrameContent_var& content) = 0;
};
