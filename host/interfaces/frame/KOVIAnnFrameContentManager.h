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

/// A text that can show another object in its frame. One in which the text itself is seen is refused, and so is a link
/// to one of another document.
///
/// Of several contents that a text has, what it was lent comes first, then what its list names, its link, its picture.
class KOVIAnnFrameContentManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnFrameContentManager, KOVBaseUnknown)
public:
    /// Shows an object without storing it or keeping it alive; null ends that.
    virtual HRESULT SetTransientFrameContent(const KOVBaseUnknown_var& content) = 0;
    /// The mode is a `KOVFrameContentMode`. Null takes out what was set in that mode, and for a picture the links too.
    /// A picture of the drawing that no text names any more goes then, but after a link that was changed only with the
    /// text, as it may be shown elsewhere.
    virtual HRESULT SetFrameContent(const KOVBaseUnknown_var& content, int mode) = 0;
    /// A `KOVFrameContentState`.
    virtual int GetFrameContentState() = 0;
    /// A failure means that the text shows its characters.
    virtual HRESULT GetFrameContent(KOVIAnnFrameContent_var& content) = 0;
};
