#pragma once
#include "KOV2DGeometry.h"
#include "KOVCollections.h"
#include "KOVGraphicAttributeSet.h"
#include "KOVInterface.h"
#include "KOVVisPropertiesValues.h"
#include <memory>

class KOVGraphicPrimitive;
KOV_DECLARE_HANDLE(KOVRep);
KOV_DECLARE_HANDLE(KOV2DRep);
KOV_DECLARE_HANDLE(KOV2DBagRep);
KOV_DECLARE_HANDLE_LIST(KOVRep);

/// Names the model object behind a representation without keeping it alive.
class KOVModelIdentificator {
public:
    KOVModelIdentificator(KOVBaseUnknown* object = nullptr) : object_(object) {}
    /// Null when the representation has no model, or the model is gone.
    KOVBaseUnknown_var GetId() const { return object_.Get(); }
    /// Whether there was a model that is gone.
    bool IsLost() const { return !object_ && !(object_ == KOVBaseUnknown_WR()); }

private:
    KOVBaseUnknown_WR object_;
};

/// Node of the scene graph. A bag holds its children by reference, and a node knows the bags that hold it.
class KOVRep : public KOVBaseUnknown {
    KOV_CLASS(KOVRep, KOVBaseUnknown)
public:
    const KOVModelIdentificator& GetIdentificator() const { return identificator_; }
    void SetIdentificator(const KOVModelIdentificator& identificator) { identificator_ = identificator; }

    const KOVListPtr<KOV2DBagRep>& GetParents() const { return parents_; }
    /// Takes the node out of every bag that holds it.
    void Destroy();

    /// Says of the node, and so of the bags above, that something in it is built anew when somebody looks.
    void MarkOutdated();
    /// Whether it was marked; it no longer is.
    bool TakeOutdatedMark() { return std::exchange(outdated_, false); }

private:
    friend class KOV2DBagRep;
    KOVModelIdentificator identificator_;
    KOVListPtr<KOV2DBagRep> parents_;
    KOVRawCollint places_; ///< where it lies in each of them
    bool outdated_ = false;
};

/// Plane representation with its bounding element, a box in the frame of the bag that holds it.
class KOV2DRep : public KOVRep {
    KOV_CLASS(KOV2DRep, KOVRep)
public:
    const KOV2DBoundingBox& GetBoundingElement() const { return box_; }
    void SetBoundingElement(const KOV2DBoundingBox& box) { box_ = box; }
    void AddBoundingElement(const KOV2DBoundingBox& box) { box_.Join(box); }
    void ResetBoundingElement() { box_ = {}; }
    /// Sets the bounding element to the box of what the representation holds.
    virtual void ComputeBoundingElement() {}

    /// Attributes of the representation itself; primitives have their own.
    const KOVGraphicAttributeSet& GetGraphicAttributeSet() const { return attributes_; }
    void SetGraphicAttributeSet(const KOVGraphicAttributeSet& attributes) { attributes_ = attributes; }

    /// What everything in the representation takes over when it is drawn, whatever its own attributes are; null for
    /// nothing.
    const KOVVisPropertiesValues* GetImposedProperties() const { return imposed_.get(); }
    void ImposeProperties(const KOVVisPropertiesValues& values)
    {
        imposed_ = std::make_unique<KOVVisPropertiesValues>(values);
    }

    /// The priorities that everything in the representation is drawn within, in its own order. All by default.
    struct Priorities {
        unsigned lowest = 0, highest = 15;
        bool IsAll() const { return lowest == 0 && highest >= 15; }
    };
    const Priorities& GetPriorities() const { return priorities_; }
    void SetPriorities(const Priorities& priorities) { priorities_ = priorities; }
    /// How a primitive in the representation is drawn, by what is imposed on it and by its priorities.
    void Impose(KOVGraphicPrimitive& primitive, KOVGraphicAttributeSet& attributes) const;

    /// A filtered node, with all below it, isn't drawn.
    bool IsFiltered() const { return filtered_; }
    void SetFiltered(bool filtered) { filtered_ = filtered; }

private:
    KOV2DBoundingBox box_;
    KOVGraphicAttributeSet attributes_;
    std::unique_ptr<KOVVisPropertiesValues> imposed_;
    Priorities priorities_;
    bool filtered_ = false;
};

/// Bag of representations, drawn in their order, with a matrix that places them. A child is found, replaced and taken
/// out at the same cost however many there are.
class KOV2DBagRep : public KOV2DRep {
    KOV_CLASS(KOV2DBagRep, KOV2DRep)
public:
    ~KOV2DBagRep() override { RemoveChildren(); }

    /// The list as it is now: it has to be taken anew when a child was added or taken out.
    const KOVListValKOVRep_var& GetChildren() const;
    void AddChild(const KOVRep_var& child);
    void InsertChild(int position, const KOVRep_var& child);
    void RemoveChild(KOVRep* child);
    /// Puts a representation in the place of a child; null takes the child out.
    void ReplaceChild(KOVRep* child, const KOVRep_var& replacement);
    void RemoveChildren();
    /// The children that were marked since somebody asked last.
    KOVListValKOVRep_var TakeOutdatedChildren();

    const KOV3x3Matrix& GetMatrix() const { return matrix_; }
    void SetMatrix(const KOV3x3Matrix& matrix) { matrix_ = matrix; }

    /// The box of the children under the matrix; a child that has none yet is computed first.
    void ComputeBoundingElement() override;

private:
    friend class KOVRep;
    void Adopt(const KOVRep_var& child, int place);
    int Disown(KOVRep* child);
    void Move(KOVRep* child, int place, int to) const;
    void NoteOutdated(int place);
    void CloseGaps() const;

    // Closed up before anybody sees them: a child that is taken out only leaves a gap.
    mutable KOVListValKOVRep_var children_;
    mutable KOVRawCollint outdated_; ///< places of marked children, and of some that no longer are
    mutable int gaps_ = 0;
    KOV3x3Matrix matrix_;
};

/// Bag that stands for one model object as a whole.
class KOV2DFinalBagRep : public KOV2DBagRep {
    KOV_CLASS(KOV2DFinalBagRep, KOV2DBagRep)
};

/// Takes out of a bag, and of the bags below it, what shows model objects that are gone.
void KOVCleanRepsWithoutModel(KOVRep* rep);
