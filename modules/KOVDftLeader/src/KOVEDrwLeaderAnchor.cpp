// Where a leader starts and what it follows; its line is in KOVEDrwLeader.cpp.
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVEDrwLeader.h"
#include "KOVGetEnv.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnWitnessLine.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVLeaderChange.h"
#include "KOVLeaderSide.h"
#include "KOVPointLists.h"
#include <algorithm>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// Names of attributes that the mode methods below look up on the leader as text, not through the
// keys in Keys.
constexpr const char *MoveMode = "MoveMode", *HeadBehavior = "HeadBehavior";

// Read once while the library's statics are set up, so a later change of the variable has no
// effect. Its value doesn't matter, as only a missing variable gives null.
const bool AnnotationsHaveShapes = KOVGetEnv("ANN_WITH_SHAPES") != nullptr;

} // namespace

KOVISpecObject_var KOVEDrwLeader::GetFeature(const KOVISpecAttrKey* key)
{
    return KOVGetAttribute<KOVISpecObject_var>(this, key);
}

HRESULT KOVEDrwLeader::GetStandard(KOVIDrwStandard_var& standard)
{
    return KOVAnnModelToolbox::GetStandard(GetImpl(), standard);
}

HRESULT KOVEDrwLeader::Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context)
{
    return KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
}

// --- attach element and anchor point

KOVISpecObject_var KOVEDrwLeader::GetAttachElement()
{
    // An empty attribute stands for the owner: SetAttachElement stores null for it, and the next
    // line finds it again through the fathers.
    if (const KOVISpecObject_var element = GetFeature(Keys::DrwLeaderAttachElem)) return element;
    return GetOwningAnnotation();
}

/// Names only what doesn't own the leader anyway: it would be out of date with all that it belongs to.
void KOVEDrwLeader::SetAttachElement(const KOVISpecObject_var& element)
{
    // Null and the owner both leave the attribute empty, so passing null gives the leader back to
    // its owner.
    const bool isOwner = element && element == GetOwningAnnotation();
    KOVWriteAttribute(this, Keys::DrwLeaderAttachElem, isOwner ? nullptr : element);
    const KOVIDrwSubscriber_var subscriber(this);
    if (!subscriber) return;
    subscriber->RemoveConnection(); // from what it was attached to
    subscriber->DoConnection();
}

/// The annotation that the leader belongs to, itself or with the leaders that it hangs on.
KOVISpecObject_var KOVEDrwLeader::GetOwningAnnotation()
{
    const KOVISpecObject_var self(this);
    if (!KOVCheckHandle(self)) return nullptr;
    // Climbs from leader to leader. If this one hangs on leader B, and B on a text, the owner goes
    // from B to the text and the loop ends there. It also ends where there is no father left.
    KOVISpecObject_var owner = self->GetFather();
    while (KOVIDrwLeader_var(owner)) owner = owner->GetFather();
    // What the climb ends on needn't be an annotation; then there is no owner, and callers must
    // expect null.
    return KOVIDrwAnnotation_var(owner) ? owner : nullptr;
}

KOVIDrwLeader_var KOVEDrwLeader::GetParentLeader()
{
    const KOVISpecObject_var self(this);
    // The conversion to a leader handle is the test: a father that is no leader gives null.
    return self ? self->GetFather() : nullptr;
}

// The element whose points the anchor number counts. A parent leader goes before all else, even
// before a stored attach element.
KOVISpecObject_var KOVEDrwLeader::GetAnchoringElement()
{
    if (const KOVIDrwLeader_var parent = GetParentLeader()) return parent;
    const KOVISpecObject_var element = GetAttachElement();
    // An attach element that is no annotation component, null included, is the answer itself. For
    // a component it is the direct father, which may differ from the element that was attached.
    if (!KOVIDrwAnnotationComponent_var(element)) return element;
    const KOVISpecObject_var self(this);
    return KOVCheckHandle(self) ? self->GetFather() : nullptr;
}

/// Texts that keep no deltas come from the time when 1 was written for no choice. Asking writes nothing: a drawing that
/// is only shown or printed stays up to date.
int KOVEDrwLeader::GetStoredAnchorPoint()
{
    // Only 1 is ambiguous, so other numbers go back as they are. A 1 reads as 0, no choice, on a
    // text without the delta attribute, and stays 1 on a text that has it or on another kind of
    // element.
    const int number = GetInteger(Keys::DrwLeaderAnchorPoint);
    if (number != 1) return number;
    const KOVISpecObject_var element = GetAnchoringElement();
    const KOVISpecAttrAccess_var attributes = element;
    const bool isOld =
        KOVIDrwText_var(element) && attributes && !attributes->HasValue(Keys::DrwAnnotationComponentAnchorLeaderDelta);
    return isOld ? 0 : number;
}

void KOVEDrwLeader::SetAnchorPoint(int number)
{
    // Written before the side is measured, so that the new number is in place by then.
    SetInteger(Keys::DrwLeaderAnchorPoint, number);
    KOVMeasureSide(this);
}

// The number is the one in use, which may differ from the stored one; the flag tells whether it is
// a stored choice.
void KOVEDrwLeader::GetAnchorPoint(int& number, bool& stored)
{
    const KOVUsedAnchorPoint used = FindAnchorPoint();
    number = used.number;
    stored = used.isStored;
}

KOVUsedAnchorPoint KOVEDrwLeader::FindAnchorPoint()
{
    const int stored = GetStoredAnchorPoint();
    if (const KOVIDrwLeader_var parent = GetParentLeader()) {
        // The parent may settle on another point than the stored one. With 3 stored and 2 found,
        // the leader hangs on point 2 and isStored is false. A 0 never counts as stored, even
        // where both are 0.
        const int number = KOVGetPointToHangOn(parent, stored);
        return {number, parent->GetPoint(number), number > 0 && number == stored};
    }
    const KOVIDrwEltWithLeader_var element = GetAnchoringElement();
    // Nothing here has anchor points, so the stored number goes back with an empty place.
    if (!element) return {stored, {}, stored > 0};
    // Point 1 is the head, so the last point is the one next to the annotation. It stays unset for
    // a leader without points, which has none to offer to the search.
    std::optional<KOVMathPoint2D> last;
    if (const int count = GetNbPoints()) last = GetPoint(count);
    return KOVLeaderStarts(element).Find(stored, last);
}

// --- end on the annotation

KOVMathPoint2D KOVEDrwLeader::ComputeEnd()
{
    // Leaders have the interface KOVIDrwEltWithLeader too, so this also works for one that hangs
    // on another. Without such an element the result is a default point, not an error.
    return KOVIDrwEltWithLeader_var(GetAnchoringElement()) ? FindAnchorPoint().GetBend() : KOVMathPoint2D();
}

// Moves the end along the direction of its anchor point by storing a new length with the
// annotation. No point of the leader is written here. False means that nothing was stored.
bool KOVEDrwLeader::SlideEnd(const KOVMathPoint2D& point)
{
    const KOVISpecObject_var anchoring = GetAnchoringElement();
    const KOVIDftElementWithLeader_var owner = anchoring;
    if (!KOVIDrwAnnotationComponent_var(anchoring) || !KOVIDrwEltWithLeader_var(anchoring) || !owner) return false;
    const KOVUsedAnchorPoint start = FindAnchorPoint();
    // Number 0 has no delta to write to, and a direction of nearly no length gives no line to
    // project on.
    if (start.number < 1 || start.direction.Norm() < GetDibTolerance(DibLength)) return false;
    // From (10, 0) in direction (1, 0), the point (25, 4) gives the length 15. The point (4, 0)
    // lies behind the start at -6, which becomes 0, so the end can't slide to the other side.
    const double length = KOVMathLine2D(start.place, start.direction).Project(point);
    return Succeeded(owner->SetAnchorDelta(start.number, KOVStorePulledLength(std::max(length, 0.))));
}

// --- associations

KOVIDrwAssociativePosition_var KOVEDrwLeader::GetAssociativePosition()
{
    const KOVISpecObject_var stored = GetFeature(Keys::DrwLeaderPointAssoc);
    const KOVIDrwAssociativePosition_var position = stored;
    // An empty attribute is a normal state and skips the check. A stored feature that is no
    // position fails it and gives null. GetAssociativeOrientation does the same.
    return !stored || KOVCheckHandle(position) ? position : nullptr;
}

KOVIDrwAssociativeOrientation_var KOVEDrwLeader::GetAssociativeOrientation()
{
    const KOVISpecObject_var stored = GetFeature(Keys::DrwLeaderOrientAssoc);
    const KOVIDrwAssociativeOrientation_var orientation = stored;
    return !stored || KOVCheckHandle(orientation) ? orientation : nullptr;
}

void KOVEDrwLeader::SetAssociativePosition(const KOVIDrwAssociativePosition_var& position)
{
    KOVReplaceComponent(this, Keys::DrwLeaderPointAssoc, position);
}

void KOVEDrwLeader::SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation)
{
    KOVReplaceComponent(this, Keys::DrwLeaderOrientAssoc, orientation);
}

// Ties the head to an element and moves it there. The result is that of creating the position,
// though the head may have moved even when that failed.
HRESULT KOVEDrwLeader::SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                              KOVAssProjectingMode mode)
{
    if (!KOVCheckPointer(element)) return E_INVALIDARG;
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    if (GetNbPoints() == 0) return E_FAIL; // it has no head
    const KOVLeaderChange change(this);
    // Asked before the first write, so a refusal leaves the leader as it was.
    if (Failed(change.GetResult())) return change.GetResult();

    const KOVMathPoint2D current = GetPoint(1);
    KOVMathPoint2D head = current, projected;
    // Other success codes than S_OK don't count as a projection; the head then stays at point 1.
    if (manager->ProjectOnElement(element, head, projected) == S_OK) head = projected;
    KOVIDrwAssociativePosition_var position;
    const HRESULT result = manager->CreateAssociativePosition(head, element, false, behavior, mode, position);
    if (Succeeded(result)) {
        if (!KOVCheckPointer(position.Get())) return E_UNEXPECTED;
        // The position has the last word on where the head is, so its point replaces the projected
        // one.
        position->GetPoint(head);
    }
    // Writes past the listeners, who are told below, once all is in place.
    KOVGetLeaderPoints(this).Set(1, head);
    if (AnnotationsHaveShapes)
        if (const KOVIAnnElementWithShapes_var annotation = GetAttachElement()) {
            KOVBaseUnknown_var shapes;
            annotation->AttachShapes({element}, shapes);
        }
    // A failure that left the head where it was is told to nobody. If the projection moved it from
    // (0, 0) to (2, 0), they hear of it in spite of the failure.
    if (Succeeded(result) || head != current) {
        change.Tell();
        TellListeners();
    }
    return result;
}

// Uses the head as the place to start from, but writes no point itself, so there is something to
// tell only on success.
HRESULT KOVEDrwLeader::SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode)
{
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    if (GetNbPoints() == 0) return E_FAIL;
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return change.GetResult();
    KOVIDrwAssociativeOrientation_var orientation;
    const HRESULT result = manager->CreateAssociativeOrientation(GetPoint(1), element, mode, orientation);
    if (Succeeded(result)) change.Tell();
    return result;
}

// --- modes and witness line

HRESULT KOVEDrwLeader::GetMoveMode(bool& mode)
{
    mode = false;
    const KOVISpecAttrAccess_var attributes(this);
    const KOVISpecAttrKey* key = attributes ? attributes->GetAttrKey(MoveMode) : nullptr;
    // A leader without this attribute gives E_FAIL, with mode already set to false.
    if (!key) return E_FAIL;
    mode = attributes->GetInteger(key) != 0;
    return S_OK;
}

HRESULT KOVEDrwLeader::SetMoveMode(bool mode)
{
    return Succeeded(KOVWriteInteger(this, MoveMode, mode)) ? S_OK : E_FAIL;
}

// Reading works in any context; only SetHeadBehavior asks for a symbol.
HRESULT KOVEDrwLeader::GetHeadBehavior(int& behavior) { return KOVReadAttribute(this, HeadBehavior, behavior); }

HRESULT KOVEDrwLeader::SetHeadBehavior(int behavior)
{
    // The context is that of the attach element, not of the leader, and it must be one of the two
    // symbol types for the value to be written.
    const KOVISpecObject_var element = GetAttachElement();
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(element.GetObject(), context);
    if (!KOVCheckHandle(context)) return E_UNEXPECTED;
    int type = -1;
    context->GetIntegerOption1(type);
    const bool isSymbol = type == KOVContextSymbol || type == KOVContextHostSymbol;
    return isSymbol ? KOVWriteInteger(this, HeadBehavior, behavior) : E_FAIL;
}

KOVIAnnWitnessLine_var KOVEDrwLeader::GetWitnessLine()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return nullptr;
    const KOVISpecAttrKey* key = attributes->GetAttrKey("witnessLine");
    return KOVCheckPointer(key) ? attributes->GetSpecObject(key) : nullptr;
}

// Creates a line only where there is none, so repeated calls keep the same one. The result is
// still null if creating it fails, which callers have to check.
KOVIAnnWitnessLine_var KOVEDrwLeader::GetOrCreateWitnessLine()
{
    KOVIAnnWitnessLine_var line = GetWitnessLine();
    if (!line) KOVAnnModelToolbox::CreateWitnessLine(GetImpl(), line);
    return line;
}
