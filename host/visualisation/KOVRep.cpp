#include "KOVRep.h"

void KOVRep::Destroy()
{
    const KOVBaseUnknown_var self(this);
    while (!parents_.IsEmpty()) parents_[1]->RemoveChild(this);
}

void KOVRep::MarkOutdated()
{
    if (std::exchange(outdated_, true)) return;
    for (KOV2DBagRep* parent : parents_) parent->MarkOutdated();
}

void KOV2DBagRep::Adopt(const KOVRep_var& child)
{
    child->parents_.Append(this);
    if (child->outdated_) MarkOutdated();
}

void KOV2DBagRep::InsertChild(int position, const KOVRep_var& child)
{
    if (!child) return;
    children_.InsertAt(position, child);
    Adopt(child);
}

void KOV2DBagRep::RemoveChild(const KOVRep* child)
{
    for (int i = 1; i <= children_.Size(); ++i)
        if (children_[i].Get() == child) {
            children_[i]->parents_.RemoveValue(this);
            children_.RemovePosition(i);
            return;
        }
}

void KOV2DBagRep::ReplaceChild(const KOVRep* child, const KOVRep_var& replacement)
{
    if (!replacement) return RemoveChild(child);
    for (KOVRep_var& each : children_)
        if (each.Get() == child) {
            each->parents_.RemoveValue(this);
            each = replacement;
            Adopt(each);
            return;
        }
}

void KOV2DBagRep::RemoveChildren()
{
    for (const KOVRep_var& child : children_) child->parents_.RemoveValue(this);
    children_.RemoveAll();
}

void KOV2DBagRep::ComputeBoundingElement()
{
    KOV2DBoundingBox box;
    for (const KOVRep_var& child : children_) {
        auto* rep = KOVSysDynamicCast<KOV2DRep>(child.GetObject());
        if (!rep) continue;
        if (rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement();
        box.Join(rep->GetBoundingElement());
    }
    SetBoundingElement(matrix_ * box);
}

void KOVCleanRepsWithoutModel(KOVRep* rep)
{
    auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep);
    if (!bag) return;
    const KOVListValKOVRep_var children = bag->GetChildren();
    for (const KOVRep_var& child : children) {
        if (child->GetIdentificator().IsLost())
            bag->RemoveChild(child.Get());
        else
            KOVCleanRepsWithoutModel(child.Get());
    }
}
