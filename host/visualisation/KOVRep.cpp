/*
 * Keeps the links between bags and their children in both directions and carries marks of outdated
 * nodes up the tree. A child records its place in each bag that holds it, so a bag finds it
 * without searching its own list; every change to that list has to update these places as well. A
 * removed child leaves an empty place, and CloseGaps later moves the others up, renumbers them and
 * rebuilds the list of marked places.
 */
#include "KOVRep.h"
#include "KOVGraphicPrimitive.h"
#include <algorithm>

void KOVRep::Destroy()
{
    // Keeps the node alive in the loop, where the last bag to let go could otherwise delete it.
    // Each RemoveChild shortens the list of parents, which ends the loop.
    const KOVBaseUnknown_var self(this);
    while (!parents_.IsEmpty()) parents_[1]->RemoveChild(this);
}

void KOVRep::MarkOutdated()
{
    // A node that is marked already tells its bags nothing new, so the climb stops here.
    if (std::exchange(outdated_, true)) return;
    for (int i = 1; i <= parents_.Size(); ++i) parents_[i]->NoteOutdated(places_[i]);
}

void KOV2DRep::Impose(KOVGraphicPrimitive& primitive, KOVGraphicAttributeSet& attributes) const
{
    // Areas keep their colour: what stands on them would be lost.
    if (imposed_ && (primitive.IsLine() || KOVSysDynamicCast<KOV2DGeometricTextGP>(&primitive)))
        imposed_->ApplyTo(attributes);
    // Within 4 to 6, a priority of 9 becomes 6 and 2 becomes 4. The lowest must not exceed the
    // highest, as std::clamp requires.
    if (!priorities_.IsAll())
        attributes.SetVisualPriority(
            std::clamp(attributes.GetVisualPriority(), priorities_.lowest, priorities_.highest));
}

const KOVListValKOVRep_var& KOV2DBagRep::GetChildren() const
{
    if (gaps_) CloseGaps();
    return children_;
}

/// Takes over a child that stands at its place already.
void KOV2DBagRep::Adopt(const KOVRep_var& child, int place)
{
    child->parents_.Append(this);
    child->places_.Append(place);
    // MarkOutdated says nothing more for a child marked earlier, so its new bag has to be told
    // here.
    if (child->outdated_) NoteOutdated(place);
}

/// Lets go of a child and answers where it stands; 0 when it is none.
int KOV2DBagRep::Disown(KOVRep* child)
{
    // Takes away one link at a time, from both lists at the same position, since they run in
    // parallel. The bag's own list is left to the caller.
    const int parent = child ? child->parents_.Locate(this) : 0;
    if (!parent) return 0;
    const int place = child->places_[parent];
    child->parents_.RemovePosition(parent);
    child->places_.RemovePosition(parent);
    return place;
}

void KOV2DBagRep::Move(KOVRep* child, int place, int to) const
{
    for (int i = 1; i <= child->parents_.Size(); ++i) // it may stand in the bag twice
        if (child->parents_[i] == this && child->places_[i] == place) {
            child->places_[i] = to;
            return;
        }
}

void KOV2DBagRep::NoteOutdated(int place)
{
    outdated_.Append(place);
    // Rebuilding leaves each marked place once. With 3 children, the seventh entry sets it off.
    if (outdated_.Size() > 2 * children_.Size()) CloseGaps(); // nobody looks, and the same go out of date again
    MarkOutdated();
}

void KOV2DBagRep::CloseGaps() const
{
    gaps_ = 0;
    // The places are about to change, so the list is made anew from the marks of the children.
    outdated_.RemoveAll();
    int last = 0;
    for (int place = 1; place <= children_.Size(); ++place) {
        if (!children_[place]) continue;
        if (++last < place) {
            // Before the handle is moved, which would leave nothing to ask for the child. In A,
            // gap, C, the child C goes from 3 to 2.
            Move(children_[place].Get(), place, last);
            children_[last] = std::move(children_[place]);
        }
        if (children_[last]->outdated_) outdated_.Append(last);
    }
    children_.Resize(last);
}

void KOV2DBagRep::AddChild(const KOVRep_var& child)
{
    if (!child) return;
    children_.Append(child);
    Adopt(child, children_.Size());
}

void KOV2DBagRep::InsertChild(int position, const KOVRep_var& child)
{
    if (!child) return;
    // So that the position counts children as GetChildren shows them, without gaps.
    CloseGaps();
    // From the back, or a child that stands at both 2 and 3 would for a while have two records of
    // 3, and the wrong one could be moved.
    for (int place = children_.Size(); place >= position; --place) Move(children_[place].Get(), place, place + 1);
    children_.InsertAt(position, child);
    // Marked places from the position on move up by one with their children.
    for (int& place : outdated_) place += place >= position;
    Adopt(child, position);
}

void KOV2DBagRep::RemoveChild(KOVRep* child)
{
    const int place = Disown(child);
    if (!place) return;
    // Only after Disown, for giving up the handle may delete the child.
    children_[place] = nullptr;
    // Closes up once more than half are gaps: with 4 places, at the third removal.
    if (2 * ++gaps_ > children_.Size()) CloseGaps();
}

void KOV2DBagRep::ReplaceChild(KOVRep* child, const KOVRep_var& replacement)
{
    if (!replacement) return RemoveChild(child);
    const int place = Disown(child);
    if (!place) return;
    // The place is reused, so the order and the places of the others stay.
    children_[place] = replacement;
    Adopt(replacement, place);
}

void KOV2DBagRep::RemoveChildren()
{
    // Children may outlive the bag and must not keep pointing to it.
    for (const KOVRep_var& child : children_) Disown(child.Get());
    children_.RemoveAll();
    outdated_.RemoveAll();
    gaps_ = 0;
}

KOVListValKOVRep_var KOV2DBagRep::TakeOutdatedChildren()
{
    KOVListValKOVRep_var marked;
    // A noted place may be empty by now, or its child no longer marked. The marks themselves stay
    // until TakeOutdatedMark.
    for (int place : std::exchange(outdated_, {}))
        if (const KOVRep_var child = children_.GetAt(place); child && child->outdated_) marked.Append(child);
    return marked;
}

void KOV2DBagRep::ComputeBoundingElement()
{
    KOV2DBoundingBox box;
    for (const KOVRep_var& child : GetChildren()) {
        auto* rep = KOVSysDynamicCast<KOV2DRep>(child.GetObject());
        if (!rep) continue;
        if (rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement();
        box.Join(rep->GetBoundingElement());
    }
    // The children's boxes are in the bag's frame; the matrix brings their union into that of the
    // holder.
    SetBoundingElement(matrix_ * box);
}

void KOVCleanRepsWithoutModel(KOVRep* rep)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag) return;
    // A list of its own, because RemoveChild changes the bag's while the loop runs.
    const KOVListValKOVRep_var children = bag->GetChildren();
    for (const KOVRep_var& child : children) {
        if (child->GetIdentificator().IsLost())
            bag->RemoveChild(child.Get());
        else
            KOVCleanRepsWithoutModel(child.Get());
    }
}
