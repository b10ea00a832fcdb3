#pragma once
#include "KOVInterface.h"

class KOVGraphicAttributeSet;
class KOVNotification;
KOV_DECLARE_HANDLE(KOV2DBagRep);
KOV_DECLARE_HANDLE(KOVRep);

/// What a part of a representation shows, by the host's numbers.
enum KOVDftVisualObjectTypes : int {
    DftVisualAnnotation = 0,
    DftVisualExtensionLine = 7,
    DftVisualCaret = 18,
    DftVisualPicture = 19, ///< what an empty label shows
    DftVisualText = 26,
    DftVisualOutline = 27,
    DftVisualFrame = 31,
};

class KOVDibVisuToolbox {
public:
    /// The priority of a kind of visual object, 0 to 15: the higher is drawn over the lower.
    static unsigned GiveVisualPriority(KOVDftVisualObjectTypes type);
    static void SetVisualPriority(KOVDftVisualObjectTypes type, KOVGraphicAttributeSet& attributes);
    /// Puts a child before all others, so that they are drawn over it.
    static void AddRepInFirst(const KOV2DBagRep_var& parent, const KOVRep_var& child);
};

class KOVDibVisuEventsToolbox {
public:
    /// Hands a notification to the object's model events; S_FALSE when it has none.
    static HRESULT DispatchNotification(KOVBaseUnknown* object, const KOVNotification& notification);
    /// Announces a modification of the object, seen through an interface.
    static HRESULT DispatchModify(KOVBaseUnknown* object, const IID& interfaceId);
};
