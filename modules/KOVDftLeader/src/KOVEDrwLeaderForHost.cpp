// What the host's generic services ask of a leader: its end, its build, its links, its lines in space, and whether it
// may be copied.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVEDrwAnnotationLifeCycleObject.h"
#include "KOVIAnnApplicativeConnectorBase.h"
#include "KOVIAnnElementWithWitnessLines.h"
#include "KOVIAnnLinks.h"
#include "KOVIAnnPresentation.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIBuild.h"
#include "KOVICCPable.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVSpecObjectExt.h"
#include "KOVSteps.h"
#include "KOVTiedElement.h"
#include "KOVUnicodeString.h"
#include "KOVVisManager.h"
#include "TIEKOVISpecObject.h"

namespace {

// Takes a leader or an arrow out in steps whose order counts: the events and the connections need
// an object that is still there.
class KOVEDrwLeaderLifeCycleObject : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    void remove(int mode) override
    {
        KOVSteps steps;
        // Leaders and arrows share this class; the arrow model tells them apart.
        if (KOVIDftArrowModel_var(this)) { // a leader is a part of its annotation, which records that it changed
            steps.Take([&] { KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl()); });
            if (mode == KOVDeleted) // dittos hear of it, whoever removes it
                steps.Take([&] { KOVVisManager::TakeLook(GetImpl(), false); });
        }
        steps.Take([&] {
            const KOVIDrwSubscriber_var subscriber(this);
            // Done in each mode, whereas the last connection below goes only on a real deletion.
            if (KOVCheckHandle(subscriber)) subscriber->RemoveConnection();
            if (mode == KOVDeleted)
                KOVRemoveLastConnection(GetImpl(), {KOVIDrwLeader::ClassId(), KOVIAnnPresentation::ClassId()},
                                        "Failed to clean the Leader");
        });
        // Comes after the others, since they still use the implementation and its interfaces.
        steps.Take([&] { KOVSpecLifeCycleObjectExt::remove(mode); });
        steps.End();
    }
};

// Sends the host's build call on to KOVIBuild. A leader builds those that hang on it through this
// same call.
class KOVEDrwLeaderSpecObject : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;
    int Build() override
    {
        const KOVIBuild_var build(this);
        if (KOVCheckPointer(build.Get())) build->Build();
        // The host gets S_OK whatever the build returned, even when there was nothing to build
        // with.
        return S_OK;
    }
};

// Shows the elements behind both associations as a list of three, counted from 1: the first and
// second element of the position, then the element of the orientation. A missing one is null, so
// the places stay fixed.
class KOVEDrwLeaderAnnLinks : public KOVIAnnLinks {
public:
    using KOVIAnnLinks::KOVIAnnLinks;

    /// The second element of the position is never answered.
    KOVListValKOVBaseUnknown_var GetLinks() override
    {
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return {};
        KOVBaseUnknown_var position, orientation;
        if (const auto association = leader->GetAssociativePosition()) association->GetElement(position);
        if (const auto association = leader->GetAssociativeOrientation()) association->GetElement(orientation);
        return {position, nullptr, orientation};
    }
    HRESULT SetLinks(const KOVListValKOVBaseUnknown_var& links) override
    {
        // The places carry the meaning, so a shorter or longer list can't be matched to the
        // associations.
        if (links.Size() != 3) return E_FAIL;
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return E_UNEXPECTED;
        // Each link is checked before the first is set, so a refused one leaves both associations
        // as they were. Null links need no check.
        for (const KOVBaseUnknown_var& link : links)
            if (const HRESULT allowed = link ? KOVCheckTie(this, link) : S_OK; Failed(allowed)) return allowed;
        // Stays so for a leader with neither association, as there is nothing to set the links on.
        HRESULT result = E_FAIL;
        if (const auto position = leader->GetAssociativePosition()) {
            KOVBaseUnknown_var first = links[1], second;
            // A null first link means keep the present one, so it is read back. The second is
            // passed on as given: a list from GetLinks, where that place is null, passes on null.
            if (!first) position->GetConnectionData(first, second);
            result = position->SetConnectionData(first, links[2]);
        }
        if (const auto orientation = leader->GetAssociativeOrientation()) result = orientation->SetElement(links[3]);
        return result;
    }
    KOVListValKOVBaseUnknown_var DetachLinks() override
    {
        // Taken before anything is let go, because GetLinks reads from the associations that are
        // emptied below.
        const KOVListValKOVBaseUnknown_var links = GetLinks();
        // A connector lives on with the leader that gets it: the association lets go of it, and deletes nothing.
        const KOVIDrwLeader_var leader(this);
        // Only connectors are detached; other elements are just listed. A connector in this place
        // came from the position, so there is one to ask.
        if (KOVIAnnApplicativeConnectorBase_var(links.GetAt(1))) {
            const KOVIDrwAssociativePosition_var position = leader->GetAssociativePosition();
            KOVBaseUnknown_var first, second;
            position->GetConnectionData(first, second);
            // The second element is handed back unchanged, so that only the connector leaves the
            // position.
            position->SetConnectionData(nullptr, second);
            // Follows the call above: the position must no longer refer to the connector when it
            // gives it up as a component.
            KOVISpecObject_var(position)->ReleaseComponent(first);
        }
        if (KOVIAnnApplicativeConnectorBase_var(links.GetAt(3))) {
            const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
            // The same two steps as for the position, with no second element to keep.
            orientation->SetElement(nullptr);
            KOVISpecObject_var(orientation)->ReleaseComponent(links[3]);
        }
        return links;
    }
};

class KOVEDrwLeaderAnnElemWithWitnessLine : public KOVIAnnElementWithWitnessLines {
public:
    using KOVIAnnElementWithWitnessLines::KOVIAnnElementWithWitnessLines;
    KOVListValKOVIAnnWitnessLine_var GetWitnessLines() override
    {
        const KOVIDrwLeader_var leader(this);
        const KOVIAnnWitnessLine_var line = KOVCheckHandle(leader) ? leader->GetWitnessLine() : nullptr;
        // An empty list rather than one with a null entry, so that callers can use each entry they
        // get.
        if (!line) return {};
        return {line};
    }
};

class KOVEDrwLeaderCCPable : public KOVICCPable {
public:
    using KOVICCPable::KOVICCPable;
    HRESULT IsElementAuthorized(KOVBaseUnknown*, bool& authorized) override { return authorized = true, S_OK; }
    HRESULT IsCutCopyAuthorized(KOVBaseUnknown*, bool& authorized, KOVUnicodeString& message) override
    {
        // An arrow stands on its own and may be copied; a leader is a part of its annotation and
        // may not.
        authorized = HasInterface(KOVIDftArrowModel::ClassId());
        if (!authorized) message = "Cut/Copy operation is not authorized for a leader of a ditto";
        // A refusal is no error: the answer is in authorized, and message is only written when it
        // is false.
        return S_OK;
    }
};

} // namespace

// Arrows get these bindings along with leaders, which is why the classes above ask for the arrow
// model.
KOV_BOA(LifeCycleObject, KOVEDrwLeaderLifeCycleObject, "DrwLeader")
KOV_TIE(KOVISpecObject, KOVEDrwLeaderSpecObject, "DrwLeader")
KOV_BOA(KOVIAnnLinks, KOVEDrwLeaderAnnLinks, "DrwLeader")
KOV_BOA(KOVIAnnElementWithWitnessLines, KOVEDrwLeaderAnnElemWithWitnessLine, "DrwLeader")
KOV_BOA(KOVICCPable, KOVEDrwLeaderCCPable, "DrwLeader")
