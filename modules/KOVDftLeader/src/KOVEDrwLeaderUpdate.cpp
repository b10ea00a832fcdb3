// Leaders in the updates and notifications of a drawing.
#include "KOVAnnDrwUpdateAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwObjectToUpdate.h"
#include "KOVISpecObject.h"
#include "KOVNotification.h"
#include "KOVTracedObject.h"
#include "TIEKOVIDrwUpdateListener.h"
#include "TIEKOVIModelEvents.h"

namespace {

const KOVTrace Trace("DRWUPDATE", "");

class KOVEDrwLeaderDrwUpdate : public KOVAnnDrwUpdateAdapter {
public:
    using KOVAnnDrwUpdateAdapter::KOVAnnDrwUpdateAdapter;

    // Lists what a leader depends on: first its associative position and orientation, then what
    // the services find for leaders. A failure of that last step is only checked, and the list is
    // returned all the same.
    KOVListValKOVISpecObject_var GetListDependencies() override
    {
        const KOVTracedObject self(Trace, this);
        const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVEDrwLeaderDrwUpdate::GetListDependencies", "%s (%#x)\n",
                                                self.Name(), self.Address());
        KOVListValKOVISpecObject_var dependencies;
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return dependencies;
        // The handle conversion is the test: an association without KOVIDrwUpdateObservable is
        // left out.
        for (const KOVBaseUnknown_var& association : {KOVBaseUnknown_var(leader->GetAssociativePosition()),
                                                      KOVBaseUnknown_var(leader->GetAssociativeOrientation())})
            if (KOVIDrwUpdateObservable_var(association))
                KOVDrwUpdateDependenciesServices::Append(association, dependencies);
        (void)KOVCheckSuccess(KOVDrwUpdateDependenciesServices::GetListLeaderDependencies(this, dependencies));
        return dependencies;
    }
};

class KOVEDrwLeaderDrwObjectToUpdate : public KOVIDrwObjectToUpdate {
public:
    using KOVIDrwObjectToUpdate::KOVIDrwObjectToUpdate;
    // Answers with the element that the leader is attached to, or null when this object has no
    // leader interface.
    KOVBaseUnknown_var GetObjectToUpdate() override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->GetAttachElement() : nullptr;
    }
};

/// What owns a leader also draws it, so that it is the owner which is announced as modified.
class KOVEDrwLeaderModelEvents : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;
    // A modification is announced on the father when that is an annotation or a leader, and the
    // inherited dispatch is then skipped. Other notifications, and modifications under another
    // father or none, take the inherited way.
    void Dispatch(const KOVNotification& notification) override
    {
        const KOVISpecObject_var feature(this);
        const KOVISpecObject_var father = feature ? feature->GetFather() : nullptr;
        if (notification.IsAKindOf(KOVModify::ClassName()) &&
            (KOVIDrwAnnotation_var(father) || KOVIDrwLeader_var(father)))
            KOVAnnModelToolbox::DispatchModify(father.GetObject());
        else
            KOVExtIModelEvents::Dispatch(notification);
    }
};

} // namespace

// One class serves "DrwLeader" both as observable and as listener, while the event class is also
// bound to "DrwArrow" and "Ann3DLeader", so a change to its Dispatch reaches all three types.
KOV_BOA(KOVIDrwUpdateObservable, KOVEDrwLeaderDrwUpdate, "DrwLeader")
KOV_TIE(KOVIDrwUpdateListener, KOVEDrwLeaderDrwUpdate, "DrwLeader")
KOV_BOA(KOVIDrwObjectToUpdate, KOVEDrwLeaderDrwObjectToUpdate, "DrwLeader")
KOV_TIE(KOVIModelEvents, KOVEDrwLeaderModelEvents, "DrwLeader", "DrwArrow", "Ann3DLeader")
