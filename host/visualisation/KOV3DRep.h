#pragma once
#include "KOVGraphicAttributeSet.h"
#include "KOVMath3D.h"
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOV2DTo3DRep);
KOV_DECLARE_HANDLE(KOV3DBagRep);
KOV_DECLARE_HANDLE(KOV3DCustomRep);
KOV_DECLARE_HANDLE(KOV3DProjectionBagRep);
KOV_DECLARE_HANDLE(Vis3DBillboardRep);
KOV_DECLARE_HANDLE(Vis3DFixedSizeNodeGroupRep);

/// Bag of representations in space.
class KOV3DBagRep : public KOVRep {
    KOV_CLASS(KOV3DBagRep, KOVRep)
public:
    const KOVListValKOVRep_var& GetChildren() const { return children_; }
    void AddChild(const KOVRep_var& child)
    {
        if (child) children_.Append(child);
    }

private:
    KOVListValKOVRep_var children_;
};

/// Bag that stands for one model object as a whole.
class KOV3DFinalBagRep : public KOV3DBagRep {
    KOV_CLASS(KOV3DFinalBagRep, KOV3DBagRep)
};

/// Bag that stays as large on the screen however near the viewer is.
class Vis3DFixedSizeNodeGroupRep : public KOV3DBagRep {
    KOV_CLASS(Vis3DFixedSizeNodeGroupRep, KOV3DBagRep)
};

/// Bag that has its place in the window rather than in the model.
class KOV3DProjectionBagRep : public KOV3DBagRep {
    KOV_CLASS(KOV3DProjectionBagRep, KOV3DBagRep)
public:
    /// Parts of the window, from the left and from the top.
    KOVMathPoint2Df GetRelativePosition() const { return position_; }
    void SetRelativePosition(float left, float top) { position_ = {left, top}; }
    /// Part of the window that the content takes; 0 leaves its size as it is.
    float GetRelativeScale() const { return scale_; }
    void SetRelativeScale(float scale) { scale_ = scale; }

private:
    KOVMathPoint2Df position_{0, 0};
    float scale_ = 1;
};

/// Bag that turns to the viewer.
class Vis3DBillboardRep : public KOV3DBagRep {
    KOV_CLASS(Vis3DBillboardRep, KOV3DBagRep)
};

/// A plane representation, its one child, laid into a plane in space: its point (a, b) lies at `plane.EvalPoint(a, b)`.
class KOV2DTo3DRep : public KOV3DBagRep {
    KOV_CLASS(KOV2DTo3DRep, KOV3DBagRep)
public:
    KOV2DTo3DRep(const KOV2DBagRep_var& bag, const KOVMathPlane& plane) : plane_(plane) { AddChild(bag); }
    const KOVMathPlane& GetPlane() const { return plane_; }
    /// Whether what has a higher visual priority also lies nearer to the viewer.
    bool Is2DPriorityAsZ() const { return priorityAsZ_; }
    void Set2DPriorityAsZ(bool on) { priorityAsZ_ = on; }

private:
    const KOVMathPlane plane_;
    bool priorityAsZ_ = false;
};

/// Lines in space, each with its attributes; counted from 0.
class KOV3DCustomRep : public KOVRep {
    KOV_CLASS(KOV3DCustomRep, KOVRep)
public:
    struct Line {
        KOVMathPoint from, to;
    };
    int GetGPSize() const { return lines_.Size(); }
    const Line& GetGP(int index) const { return lines_[index + 1].line; }
    const KOVGraphicAttributeSet& GetAttribut(int index) const { return lines_[index + 1].attributes; }
    void SetAttribut(int index, const KOVGraphicAttributeSet& set) { lines_[index + 1].attributes = set; }
    void AddGP(const Line& line, const KOVGraphicAttributeSet& attributes) { lines_.Append({line, attributes}); }

private:
    struct Drawn {
        Line line;
        KOVGraphicAttributeSet attributes;
    };
    KOVListVal<Drawn> lines_;
};
