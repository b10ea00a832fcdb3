#pragma once
#include "KOVRep.h"

class KOVExtIVisu;
class KOVNotification;
class KOVPathElement;
class KOVPickPath;
class KOVRepPath;
KOV_DECLARE_HANDLE(KOV2DViewpoint);
KOV_DECLARE_HANDLE(KOVISpecObject);

/// Somebody who looks at a model object. Its representation is built as soon as the viewpoint is attached, without a
/// display, and again after each modification, until the viewpoint is detached or gone.
class KOV2DViewpoint : public KOVBaseUnknown {
    KOV_CLASS(KOV2DViewpoint, KOVBaseUnknown)
public:
    ~KOV2DViewpoint() override;
    /// The object's representation; null when there is nothing to show, or nothing to look at.
    KOVRep_var GetRep() const;
    /// What is seen at a point, or no further from it than a tolerance: of several things the one drawn last. False
    /// when there is nothing.
    bool Pick(KOVMathPoint2Df point, float tolerance, KOVPickPath& picked) const;

private:
    friend class KOVVisManager;
    KOVBaseUnknown_WR object_;
    const KOVBaseUnknown* address_ = nullptr; ///< of the object, also when it is gone
};

/// Keeps the scene in line with the model.
class KOVVisManager {
public:
    /// Null in a process without visualisation.
    static KOVVisManager* GetVisManager();
    /// Takes the manager away, and gives it back.
    static void SetAvailable(bool available);

    /// E_FAIL when the object has no plane representation or the viewpoint already looks at one.
    HRESULT AttachTo(KOVBaseUnknown* object, const KOV2DViewpoint_var& viewpoint);
    /// S_FALSE when the viewpoint wasn't attached.
    HRESULT DetachFrom(const KOV2DViewpoint_var& viewpoint);
    /// The current representation of another model object; null when it has none.
    KOVRep_var BuildRep(const KOVModelIdentificator& object);

    /// Turns the next representation of a pick path that shows a model object into that object, or into what of it was
    /// picked, and goes there. E_FAIL when there is no further one.
    HRESULT DecodeNextGraphicElement(KOVPickPath& picked, KOVPathElement& path);
    /// Appends what is drawn over the scene when the end of a path is highlighted, from the object of a representation
    /// on.
    HRESULT BuildHighlightLook(const KOVRep_var& rep, const KOVPathElement& path, KOVRepPath& repPath);
    /// Appends the representations along a path, below the one that the viewpoint looks at.
    HRESULT GenerateRepPathFromPathElement(const KOVPathElement& path, const KOV2DViewpoint_var& viewpoint,
                                           KOVRepPath& repPath);

    /// Hides what lies on a layer, or shows it again. All layers are shown at first.
    static void ShowLayer(unsigned number, bool shown);
    static bool IsLayerShown(unsigned number);
    static bool HasHiddenLayers();

    /// An object has dispatched or received a notification: its representation follows, unless what was modified has
    /// one of its own within. While features are built it is only marked, and what somebody looks at is drawn at the
    /// end.
    static void Notify(KOVBaseUnknown* object, const KOVNotification& notification);
    /// Marks the representations of an object, and of all that belongs to it, as out of date, and with them the leaders
    /// and symbols there, which stand where others are drawn.
    static void MarkOutdated(const KOVISpecObject_var& object);
    /// The representations alone: for whoever measures what it has just changed.
    static void MarkOnlyPictures(const KOVISpecObject_var& object);
    /// The representations of what was changed after they were built, and waits for its update.
    static void MarkPicturesOfChanges(const KOVISpecObject_var& object);
    /// An object got other properties. What shows it takes graphic ones over at once, or is drawn anew at the next
    /// look.
    static void TakeLook(KOVBaseUnknown* object, bool isGraphic = true);

private:
    friend class KOVExtIVisu;
    friend class KOV2DViewpoint;
    /// From when a visualisation has built a representation to its end.
    static void Remember(KOVExtIVisu* visu);
    static void Forget(KOVExtIVisu* visu);
    /// Builds what is out of date in a representation.
    static void RefreshBelow(const KOVRep_var& rep);
    static void RefreshAtEnd();
    /// Those who show an object that lies elsewhere, such as dittos, and those who show them.
    static void TellElsewhere(const KOVISpecObject_var& object, const KOVNotification& notification);
    /// Whether a part, or something that it belongs to below the whole, lies in the scene by itself.
    static bool HasOwnRep(KOVBaseUnknown_var part, const KOVBaseUnknown_var& whole);
};
