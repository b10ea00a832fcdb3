#pragma once
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVTransientPathElementRep);

/// Representations from the top of the scene down to one of them.
class KOVRepPath {
public:
    /// What the path is made for; the values are those of whoever interacts.
    int GetInteractiveContext() const { return context_; }
    void SetInteractiveContext(int context) { context_ = context; }

    int GetSize() const { return reps_.Size(); }
    /// Counted from 1 at the top; null outside the path.
    KOVRep_var GetRep(int position) const { return reps_.GetAt(position); }
    void AddRep(const KOVRep_var& rep) { reps_.Append(rep); }
    void Empty() { reps_.RemoveAll(); }

private:
    KOVListValKOVRep_var reps_;
    int context_ = 0;
};

/// What lies under the cursor, and how far the path has been turned into model objects.
class KOVPickPath : public KOVRepPath {
public:
    /// Position in the path of the representation that is being decoded or was decoded last, 0 before the first.
    int GetCurrentPosition() const { return position_; }
    void SetCurrentPosition(int position) { position_ = position; }
    /// The representation that comes next; null at the end.
    KOVRep_var GetNextRep() const { return GetRep(position_ + 1); }

    /// Index of the picked primitive in the last representation, negative when there is none.
    int GetPrimitive() const { return primitive_; }
    /// Where in the primitive: for a text the character under the pointer, counted from 0, and above 0xFFFF the one
    /// that a caret there stands before.
    int GetId() const { return id_; }
    void SetPrimitive(int primitive, int id) { primitive_ = primitive, id_ = id; }

private:
    int position_ = 0, primitive_ = -1, id_ = 0;
};

/// Shows the end of another path, for as long as something is highlighted.
class KOVTransientPathElementRep : public KOVRep {
    KOV_CLASS(KOVTransientPathElementRep, KOVRep)
public:
    explicit KOVTransientPathElementRep(const KOVRepPath& path) : path_(path) {}
    const KOVRepPath& GetPath() const { return path_; }

private:
    const KOVRepPath path_;
};

/// A picture of what a path highlights, to lie over the scene that the path begins in: its end, or that of each path
/// which it shows.
KOV2DBagRep_var KOVMakeHighlight(const KOVRepPath& path);
