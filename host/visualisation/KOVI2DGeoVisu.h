#pragma once
#include "KOVInterface.h"
#include "KOVRep.h"
#include "KOVVisPropertiesValues.h"

class KOVNotification;
class KOVPathElement;
class KOVPickPath;
class KOVRepPath;
KOV_DECLARE_HANDLE(KOVI2DGeoVisu);
KOV_DECLARE_HANDLE(KOVIVisProperties);

/// The plane representation of a model object.
class KOVI2DGeoVisu : public KOVBaseUnknown {
    KOV_INTERFACE(KOVI2DGeoVisu, KOVBaseUnknown)
public:
    /// A new representation; null when there is nothing to show.
    virtual KOVRep_var BuildRep() = 0;
    /// The current representation, built when there is none or it is out of date.
    virtual KOVRep_var GiveRep() = 0;
    /// Whether `GiveRep` would answer a representation that it has.
    virtual bool IsRepUpToDate() = 0;
    /// Brings the current representation in line with a notification; false when it has to be built anew.
    virtual bool ModifyRep(const KOVNotification& notification) = 0;
    virtual HRESULT SetRepNotUpToDate() = 0;
    /// Lets go of the current representation and takes it out of the scene.
    virtual void UnreferenceRep() = 0;

    /// Appends the representations of the objects that come after this one in a path.
    virtual HRESULT BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath) = 0;
    /// Appends the representation of this object and, up to the end of a path, of those after it; the last one is drawn
    /// over the scene.
    virtual HRESULT BuildHighlightLook(const KOVPathElement& path, KOVRepPath& repPath) = 0;
    /// Appends the model object that was picked: this one, whose representation the current position of the pick path
    /// is, or what of it was picked. A failure leaves the pick to what lies below.
    virtual HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) = 0;
    /// The model objects whose representations lie in this one.
    virtual KOVListValKOVBaseUnknown_var GetChildrenList() = 0;
};

/// Base of the visualisation extensions: keeps the current representation; a derived class builds it.
///
/// The object's notifications reach `ModifyRep` by themselves. What it leaves open makes the representation out of
/// date; if it lies in the scene, a new one takes its place at once.
class KOVExtIVisu : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;
    ~KOVExtIVisu() override;

    virtual KOVRep_var BuildRep() = 0;
    virtual KOVRep_var GiveRep();
    virtual bool IsRepUpToDate() { return state_ == UpToDate; }
    /// Takes changed graphic properties of the object itself, and of its layer, in place.
    virtual bool ModifyRep(const KOVNotification& notification);
    virtual HRESULT SetRepNotUpToDate();
    virtual void UnreferenceRep();
    virtual HRESULT BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath);
    virtual HRESULT BuildHighlightLook(const KOVPathElement& path, KOVRepPath& repPath);
    virtual HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path);
    virtual KOVListValKOVBaseUnknown_var GetChildrenList();

    /// Nothing is shown of a removed object, whoever still holds it.
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context) override;

    /// Gives a representation the graphic properties of the object; the current one gets them when it's built.
    void SetGraphicAttribut(const KOVRep_var& rep);
    /// Colour, line type and width of the object.
    virtual void GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values);
    /// Gives them to the lines of a representation and of what lies in it, other model objects excepted; fills,
    /// blanking areas and texts stay as they are.
    virtual void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values);
    /// Gives a representation the colour of filled areas; for those that have some.
    virtual void SetMeshGraphicAttribute(KOVRep*, KOVVisPropertyType, const KOVVisPropertiesValues&) {}
    /// Lets everything in the representation of a symbol take over those properties that are inherited.
    virtual void SetAsmGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values);
    /// Hides a representation whose layer isn't shown.
    virtual void SetLayerGraphicAttribute(KOVRep* rep, const KOVVisPropertiesValues& values);

protected:
    /// Whether something here looks different when another object, which lies here with a representation of its own,
    /// was modified.
    virtual bool DependsOn(const KOVBaseUnknown_var&) { return true; }
    /// The current representation as it is; may be null or out of date.
    const KOVRep_var& GetCurrentRep() const { return rep_; }
    bool IsOutOfDate() const { return state_ == OutOfDate; }
    /// For the end of `BuildRep`: a picture for others gets the look of the object at once, its own when it is kept.
    KOVRep_var Finish(const KOVRep_var& rep)
    {
        if (state_ != Building) SetGraphicAttribut(rep);
        return rep;
    }

private:
    friend class KOVVisManager;
    void Refresh();
    void LimitPriority(const KOVRep_var& rep);

    enum { OutOfDate, Building, UpToDate } state_ = OutOfDate;
    std::uint64_t revision_ = 0; ///< the last one before it was built
    KOVRep_var rep_;
};
