/*
 * Takes a feature and its parts out of their old surroundings and fits them into the new ones, in
 * two halves around a change that the caller makes. The constructor runs Leave while the father is
 * still the old one; the destructor runs Arrive, which finds the new father and hands over to
 * Settle. Between the halves, oldPlaces_, changesDocument_ and followedView_ remember what can't
 * be found out any more after the change. Both halves put their work into steps_, so an error in
 * one step doesn't stop the rest and comes out at the very end. The carried feature may vanish on
 * the way, which is why it is tested for null again and again.
 */
#include "KOVCarriage.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVFeature.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnModif.h"
#include "KOVIContainer.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibComponentActivation.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwUpdateListener.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVLiesIn.h"
#include "KOVTiedElement.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"

namespace {

// The object has to be implemented by a KOVFeature, as the result of the cast is used without a
// test.
KOVFeature& ToFeature(const KOVISpecObject_var& object) { return *KOVSysDynamicCast<KOVFeature>(object.GetObject()); }

/// Whether something in there can follow what lies around it: annotations that lie nowhere yet can't.
bool IsPlace(KOVISpecObject_var place)
{
    if (!place) return false;
    while (const KOVISpecObject_var father = place->GetFather()) place = father;
    // The loop has climbed to the topmost object, and that one decides. A text in a view of a
    // drawing ends at the drawing and can follow; a text without a father is its own top and
    // can't.
    return !place->IsAKindOf("DrwAnnotation") && !place->IsAKindOf("DifSymbolContent");
}

/// Where nobody listens to an annotation, what it does in its new view has time until the next update.
bool HasListeners(const KOVBaseUnknown_var& carried)
{
    const KOVIAnnModif_var annotation = carried;
    // Starts at 1 so that something that is no annotation counts as listened to.
    int count = 1;
    if (annotation) annotation->GetNbModifListeners(count);
    return count > 0;
}

// Begins with the place itself and climbs, so the nearest positioning wins. Null when there is
// none up to the top, or no place at all.
KOVIDftViewPositioning_var FindPositioning(KOVISpecObject_var place)
{
    for (; place; place = place->GetFather())
        if (const KOVIDftViewPositioning_var positioning = place) return positioning;
    return nullptr;
}

} // namespace

KOVCarriage::KOVCarriage(const KOVISpecObject_var& carried, const KOVISpecObject_var& target) : carried_(carried)
{
    if (carried_.IsNull()) return;
    // Collected now, because after the change the chain of fathers leads through the new place.
    for (KOVISpecObject_var place = carried_->GetFather(); place; place = place->GetFather()) oldPlaces_.Append(place);
    // Without a target this stays false, and all the steps that cut ties to another document are
    // left out.
    changesDocument_ = target && !KOVLieInOneDocument(carried_, target);
    if (carried_->IsAKindOf("View") && target) // sheets have no services of their own that tell of that
        for (const KOVISpecObject_var& sheet : {carried_->GetFather(), target})
            steps_.Take([&] { KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(sheet.GetObject()); });
    // An error in Leave must not get out of the constructor: the destructor wouldn't run then, and
    // nothing would ever arrive.
    steps_.Take([this] { Leave(); });
}

KOVCarriage::~KOVCarriage() noexcept(false)
{
    steps_.Take([this] { Arrive(); });
    // An error is passed on only when no exception has come up since the construction, for a
    // second one during unwinding would end the program. If errors_ is 0 and the caller threw
    // meanwhile, the count is 1 here and the errors are dropped; Arrive has run all the same.
    if (std::uncaught_exceptions() == errors_) steps_.End();
}

// The carried feature comes first, its components after it. It must still exist. The list is made
// anew for each pass, since parts may go or be replaced between two of them.
KOVListValKOVISpecObject_var KOVCarriage::ListParts() const
{
    KOVListValKOVISpecObject_var parts{carried_};
    for (const KOVBaseUnknown_var& part : carried_->ListComponents(KOVISpecObject::ClassId())) parts.Append(part);
    return parts;
}

void KOVCarriage::Leave()
{
    const KOVISpecObject_var father = carried_->GetFather();
    const KOVIDftViewPositioning_var positioning = FindPositioning(father);
    // Only S_OK means that it really was an observer. For S_FALSE followedView_ stays empty, and
    // FollowView won't register it anywhere.
    if (positioning && positioning->Unregister(carried_) == S_OK) followedView_ = KOVBaseUnknown_WR(positioning);
    if (changesDocument_) EndAssociations();
    const KOVListValKOVISpecObject_var parts = ListParts();
    for (const KOVISpecObject_var& part : parts) {
        if (const KOVIDrwSubscriber_var subscriber = part) steps_.Take([&] { subscriber->RemoveConnection(); });
        for (const KOVIDrwUpdateListener_var place : oldPlaces_)
            if (place) place->RemoveUpdateDependency(part);
    }
    if (father) KOVIModelEvents_var(father)->DeconnectFrom(carried_.GetObject());
}

/// Points and directions that were taken from an element of the old document are kept as they are now.
void KOVCarriage::EndAssociations()
{
    for (const KOVISpecObject_var& part : ListParts()) {
        const KOVIAnnIsolate_var association = part->IsAKindOf("DrwAssociation") ? part : nullptr;
        if (association && ToFeature(part).NamesOutside(&ToFeature(carried_)))
            steps_.Take([&] { association->Isolate(KOVIsolateFromOtherDocument); });
    }
}

/// What follows something that it came to lie in, or that came to lie in it, would never rest.
void KOVCarriage::EndCircles()
{
    // All ties are gathered before one is changed, from both directions: those among the parts and
    // those that point at a part. One that is both can be listed twice.
    KOVListValKOVISpecObject_var ties;
    for (const KOVISpecAttrAccess_var part : ListParts()) {
        if (part->IsAKindOf("DrwAssociation")) ties.Append(part);
        for (const KOVISpecObject_var& each : part->GetPointingObjects())
            if (each->IsAKindOf("DrwAssociation")) ties.Append(each);
    }
    for (const KOVISpecAttrAccess_var tie : ties) {
        const KOVISpecObject_var owner = KOVISpecObject_var(tie)->GetFather(), element = KOVGetTiedSide(tie);
        // What it led to may be where it lies now, which waits for it.
        for (KOVISpecObject_var place = owner; place; place = place->GetFather())
            KOVIDrwUpdateListener_var(tie)->RemoveUpdateDependency(place);
        const KOVIAnnIsolate_var association = tie;
        if (owner && element && association && KOVWouldFollowItself(owner, element))
            steps_.Take([&] { association->Isolate(KOVIsolateFromAll); });
    }
}

void KOVCarriage::Activate()
{
    for (const KOVISpecObject_var& part : ListParts())
        steps_.Take([&part] {
            if (part.IsNull()) return; // a part that arrived before may have taken its place
            if (const KOVIDibComponentActivation_var activation = part)
                activation->Activate();
            else if (const KOVIDrwSubscriber_var subscriber = part)
                subscriber->DoConnection();
        });
}

void KOVCarriage::Arrive()
{
    const KOVUpdateRun run;
    // Null both for something that was deleted meanwhile and for something that lies in nothing.
    const KOVISpecObject_var father = carried_.IsNull() ? nullptr : carried_->GetFather();
    steps_.Take([&] { Settle(father); });
    // The sheets are told even when the carried feature is gone. oldPlaces_[1] is the father it
    // had at the beginning.
    for (const KOVISpecObject_var& sheet : {oldPlaces_.IsEmpty() ? nullptr : oldPlaces_[1], father})
        if (!sheet.IsNull() && sheet->IsAKindOf("Sheet")) // on which a view is seen, or was before somebody deleted it
            steps_.Take([&] { KOVDibVisuEventsToolbox::DispatchModify(sheet.GetObject(), KOVISpecObject::ClassId()); });
}

// The order matters: old places are left first, then the parts are connected and switched on, and
// only then marked as out of date, so that what happens during activation can't make them look
// finished.
void KOVCarriage::Settle(const KOVISpecObject_var& father)
{
    if (carried_.IsNull()) return;
    KOVListValKOVISpecObject_var left; // places
    // Places that still contain it aren't left. Something that goes from one view to another on
    // the same sheet leaves the first view, but neither the sheet nor the drawing.
    for (const KOVISpecObject_var& place : oldPlaces_)
        if (!place.IsNull() && !KOVLiesIn(carried_, place)) left.Append(place);
    for (const KOVISpecObject_var& part : ListParts()) steps_.Take([&] { ToFeature(part).LeaveAttributesOf(left); });

    for (const KOVISpecObject_var& part : ListParts()) {
        const KOVISpecObject_var place = part->GetFather();
        // Parts deeper inside an element aren't connected to their father here; only the carried
        // feature, views and what lies directly in a view are.
        if (place && (part == carried_ || part->IsAKindOf("View") || place->IsAKindOf("View")))
            KOVIModelEvents_var(place)->ConnectTo(part.GetObject());
    }
    // Something without a father, such as a whole drawing, is judged by itself.
    if (IsPlace(father ? father : carried_)) Activate();
    // Activation may have removed it, and ListParts needs it.
    if (carried_.IsNull()) return;

    for (const KOVISpecObject_var& part : ListParts()) {
        if (changesDocument_) steps_.Take([&] { ToFeature(part).EndForeignReferences(); });
        steps_.Take([&] { part->SetUpToDate(false); });
    }
    if (changesDocument_)
        for (const KOVISpecObject_var& part : ListParts())
            if (const KOVIAnnIsolate_var text = part.IsNull() || !part->IsAKindOf("DrwAnnotation") ? nullptr : part)
                steps_.Take([&text] { text->Isolate(KOVIsolateFromOtherDocument); });
    EndCircles();
    steps_.Take([this] { KOVVisManager::MarkOutdated(carried_); });
    steps_.Take([&] { FollowView(father); });
}

void KOVCarriage::FollowView(const KOVISpecObject_var& place)
{
    const KOVBaseUnknown_var followed = followedView_.Get();
    const KOVIDftViewPositioning_var positioning = followed ? FindPositioning(place) : nullptr;
    const KOVIDftViewPositioningObserver_var observer = carried_;
    if (!positioning || !observer) return;
    positioning->Register(observer);
    // Back in the same view nothing has changed for it, so registering is enough. In another view
    // it hears of the new placement at once, provided that somebody listens to it.
    if (!(positioning == followed) && HasListeners(carried_)) observer->OnPositioningChanged();
}
