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
#include "KOVIDrwText.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwLeader.h"
#include "KOVLeaderChange.h"
#include "KOVPointLists.h"
#include <algorithm>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

constexpr const char *MoveMode = "MoveMode", *HeadBehavior = "HeadBehavior";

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
    if (const KOVISpecObject_var element = GetFeature(Keys::DrwLeaderAttachElem)) return element;
    const KOVISpecObject_var self(this);
    if (!KOVCheckHandle(self)) return nullptr;
    const KOVISpecObject_var father = self->GetFather();
    return KOVIDrwAnnotation_var(father) ? father : nullptr;
}

void KOVEDrwLeader::SetAttachElement(const KOVISpecObject_var& element)
{
    KOVWriteAttribute(this, Keys::DrwLeaderAttachElem, element);
}

KOVISpecObject_var KOVEDrwLeader::GetAnchoringElement()
{
    const KOVISpecObject_var element = GetAttachElement();
    if (!KOVIDrwAnnotationComponent_var(element)) return element;
    const KOVISpecObject_var self(this);
    return KOVCheckHandle(self) ? self->GetFather() : nullptr;
}

int KOVEDrwLeader::GetStoredAnchorPoint()
{
    const int number = GetInteger(Keys::DrwLeaderAnchorPoint);
    if (number != 1) return number;
    const KOVISpecObject_var element = GetAnchoringElement();
    const KOVISpecAttrAccess_var attributes = element;
    if (!KOVIDrwText_var(element) || !attributes || attributes->HasValue(Keys::DrwAnnotationComponentAnchorLeaderDelta))
        return number;
    // Texts that keep no deltas come from the time when 1 was written for no choice.
    SetAnchorPoint(0);
    return 0;
}

void KOVEDrwLeader::SetAnchorPoint(int number) { SetInteger(Keys::DrwLeaderAnchorPoint, number); }

void KOVEDrwLeader::GetAnchorPoint(int& number, bool& stored)
{
    number = GetStoredAnchorPoint();
    stored = number > 0;
    const int count = stored ? 0 : GetNbPoints();
    if (count == 0) return;
    if (const KOVIDrwEltWithLeader_var element = GetAnchoringElement())
        if (const int nearest = KOVChooseAnchorPoint(element, GetPoint(count))) number = nearest;
}

// --- end on the annotation

KOVMathPoint2D KOVEDrwLeader::ComputeEnd()
{
    const KOVIDrwEltWithLeader_var element = GetAnchoringElement();
    if (!element) return {};
    int number = 0;
    bool stored = false;
    GetAnchorPoint(number, stored);
    const KOVMathPoint2D anchor = element->GetLeaderAnchorPoint(number);

    KOVRawColldouble deltas;
    KOVListValKOVMathDirection2D directions;
    if (Failed(element->GetAnchorDeltasAndVectors(deltas, directions))) return anchor;
    const int known = std::min({number, deltas.Size(), directions.Size()});
    if (known < 1) return anchor;
    return anchor + KOVTurnToView(GetAttachElement(), directions[known]) * deltas[known];
}

void KOVEDrwLeader::SlideEnd(const KOVMathPoint2D& point)
{
    const KOVISpecObject_var anchoring = GetAnchoringElement();
    const KOVIDrwAnnotationComponent_var annotation = anchoring;
    const KOVIDrwEltWithLeader_var element = anchoring;
    const KOVIDftElementWithLeader_var owner = anchoring;
    if (!annotation || !element || !owner) return;
    int number = 0;
    bool stored = false;
    GetAnchorPoint(number, stored);

    KOVRawColldouble deltas;
    KOVListValKOVMathDirection2D directions;
    element->GetAnchorDeltasAndVectors(deltas, directions);
    if (number < 1 || number > directions.Size()) return;
    const KOVMathVector2D direction = KOVTurnToView(annotation, directions[number]);
    if (direction.Norm() < GetDibTolerance(DibLength)) return;
    const double delta = KOVMathLine2D(element->GetLeaderAnchorPoint(number), direction).Project(point);
    owner->SetAnchorDelta(number, std::max(delta, 0.));
}

// --- associations

KOVIDrwAssociativePosition_var KOVEDrwLeader::GetAssociativePosition()
{
    const KOVISpecObject_var stored = GetFeature(Keys::DrwLeaderPointAssoc);
    const KOVIDrwAssociativePosition_var position = stored;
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

HRESULT KOVEDrwLeader::SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                              KOVAssProjectingMode mode)
{
    if (!KOVCheckPointer(element)) return E_INVALIDARG;
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return change.GetResult();

    KOVMathPoint2D head = GetPoint(1), projected;
    if (manager->ProjectOnElement(element, head, projected) == S_OK) head = projected;
    KOVIDrwAssociativePosition_var position;
    const HRESULT result = manager->CreateAssociativePosition(head, element, false, behavior, mode, position);
    if (Succeeded(result)) {
        if (!KOVCheckPointer(position.Get())) return E_UNEXPECTED;
        position->GetPoint(head);
    }
    KOVGetLeaderPoints(this).Set(1, head);
    if (AnnotationsHaveShapes)
        if (const KOVIAnnElementWithShapes_var annotation = GetAttachElement()) {
            KOVBaseUnknown_var shapes;
            annotation->AttachShapes({element}, shapes);
        }
    change.Tell();
    TellListeners();
    return result;
}

HRESULT KOVEDrwLeader::SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode)
{
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    const KOVLeaderChange change(this);
    if (Failed(change.GetResult())) return change.GetResult();
    KOVIDrwAssociativeOrientation_var orientation;
    const HRESULT result = manager->CreateAssociativeOrientation(GetPoint(1), element, mode, orientation);
    change.Tell();
    return result;
}

// --- modes and witness line

HRESULT KOVEDrwLeader::GetMoveMode(bool& mode)
{
    mode = false;
    const KOVISpecAttrAccess_var attributes(this);
    const KOVISpecAttrKey* key = attributes ? attributes->GetAttrKey(MoveMode) : nullptr;
    if (!key) return E_FAIL;
    mode = attributes->GetInteger(key) != 0;
    return S_OK;
}

HRESULT KOVEDrwLeader::SetMoveMode(bool mode)
{
    return Succeeded(KOVWriteInteger(this, MoveMode, mode)) ? S_OK : E_FAIL;
}

HRESULT KOVEDrwLeader::GetHeadBehavior(int& behavior)
{
    return KOVReadAttribute(this, HeadBehavior, behavior);
}

HRESULT KOVEDrwLeader::SetHeadBehavior(int behavior)
{
    const KOVISpecObject_var element = GetAttachElement();
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    KOVAnnModelToolbox::Get2DPresentationContext(element.GetObject(), context);
    if (!KOVCheckHandle(context)) return E_UNEXPECTED;
    int type = -1;
    context->GetIntegerOption1(type);
    return type == 11 || type == 12 ? KOVWriteInteger(this, HeadBehavior, behavior) : E_FAIL;
}

KOVIAnnWitnessLine_var KOVEDrwLeader::GetWitnessLine()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return nullptr;
    const KOVISpecAttrKey* key = attributes->GetAttrKey("witnessLine");
    return KOVCheckPointer(key) ? attributes->GetSpecObject(key) : nullptr;
}

KOVIAnnWitnessLine_var KOVEDrwLeader::GetOrCreateWitnessLine()
{
    KOVIAnnWitnessLine_var line = GetWitnessLine();
    if (!line) KOVAnnModelToolbox::CreateWitnessLine(GetImpl(), line);
    return line;
}
