/*
 * Creates drafting texts, either new ones or copies of a reference. A new text gets its version,
 * its back field and, if asked for, a leader first, and only then is it put in its context; the
 * caller's variable is filled last, so a failure leaves it null. A copy takes over the line look
 * of its reference, loses surplus leaders and what ties it to elements, and is then put in the
 * context in the same way. ApplyStyle stands apart and gives a feature the current style for the
 * type and name that the DoGet methods answer.
 */
#include "KOVDftTextGenericFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "KOVSymbolType.h"

namespace {

/// What every text is made with before it comes under its view.
HRESULT InitText(const KOVISpecObject_var& feature, bool withLeader)
{
    const KOVIDrwText_var text = feature;
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    int version = 0;
    if (!KOVCheckTrue(KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version) == S_OK) ||
        !KOVCheckTrue(text->SetGlobalParameter(SettingAnnotationVersion, version) == S_OK) ||
        !KOVCheckTrue(text->SetGlobalParameter(SettingTextBackField, 1) == S_OK))
        return E_UNEXPECTED;
    if (!withLeader) return S_OK;

    const KOVIDftElementWithLeader_var element = feature;
    KOVIDftLeader_var leader;
    const bool isAdded =
        KOVCheckHandle(element) && KOVCheckTrue(element->AddLeader(0, KOVMathO2D, leader, KOVSymbolAutomatic) == S_OK);
    return isAdded ? S_OK : E_UNEXPECTED;
}

/// Deletes what ties a leader or an annotation to elements.
void Untie(const KOVIDrwAssociativePosition_var& position, const KOVIDrwAssociativeOrientation_var& orientation)
{
    if (position) KOVAnnModelToolbox::DeleteSpec(position.GetObject());
    if (orientation) KOVAnnModelToolbox::DeleteSpec(orientation.GetObject());
}

// Numbers count from 1, and removal runs from the highest down so that those still to be removed
// keep theirs. Of three leaders, 3 and 2 go and 1 stays, or 3, 2 and 1 go when none is wanted; the
// null check then ends the work.
void ReduceLeaders(const KOVIDrwEltWithLeader_var& element, bool withoutLeaders)
{
    for (int number = element->GetNbLeader(); number > (withoutLeaders ? 0 : 1); --number)
        element->RemoveLeader(number);
    const KOVIDrwLeader_var first = element->GetLeader(1);
    if (!first) return;
    // One point is left: of four, 4, 3 and 2 are removed in that order.
    for (int point = first->GetNbPoints(); point > 1; --point) first->RemovePoint(point);
    Untie(first->GetAssociativePosition(), first->GetAssociativeOrientation());
}

void CopyLineProperties(const KOVISpecObject_var& reference, const KOVISpecObject_var& copy)
{
    const KOVIVisProperties_var source = reference, target = copy;
    // A feature without graphic properties is passed over, and the copy goes on.
    if (!source || !target) return;
    KOVVisPropertiesValues values;
    source->GetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);
    target->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, KOVPartBody);
}

} // namespace

HRESULT KOVDftTextGenericFactory::ApplyStyle(const KOVISpecObject_var& feature)
{
    if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;
    KOVUnicodeString type, name;
    // An empty type is an error, while an empty name is passed on as it is.
    if (!KOVCheckTrue(DoGetStyleType(type) == S_OK && !type.IsEmpty()) || !KOVCheckTrue(DoGetStyleName(name) == S_OK))
        return E_UNEXPECTED;
    KOVAnnModelToolbox::ApplyCurrentStyle(feature.GetObject(), type, name);
    return S_OK;
}

HRESULT KOVDftTextGenericFactory::CreateTextInstance(bool withLeader, KOVISpecObject_var& text)
{
    text = nullptr;
    KOVNewFeature feature(CreateNewFeatInstance());
    if (!KOVCheckHandle(feature.Get())) return E_UNEXPECTED;
    if (Failed(InitText(feature.Get(), withLeader)) || !KOVCheckTrue(SetInContext(feature.Get(), true) == S_OK))
        return E_UNEXPECTED;
    text = feature.Keep();
    return S_OK;
}

HRESULT KOVDftTextGenericFactory::CreateInstanceFromReference(const KOVISpecObject_var& reference,
                                                              KOVISpecObject_var& copy, bool withoutLeaders)
{
    // A copy variable that is already filled is refused rather than overwritten.
    if (!reference || copy) return E_FAIL;
    KOVNewFeature made(reference->InstanciateForCopy(GetContextContainer(), ""));
    const KOVISpecObject_var feature = made.Get();
    if (!feature) return E_FAIL;
    CopyLineProperties(reference, feature);
    if (const KOVIDrwEltWithLeader_var element = feature) ReduceLeaders(element, withoutLeaders);
    if (const KOVIDrwAnnotation_var annotation = feature) {
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        annotation->GetAssociativePosition(position);
        annotation->GetAssociativeOrientation(orientation);
        Untie(position, orientation);
    }
    const KOVCarriage carriage(feature);
    // On failure Keep is not reached and copy stays null.
    if (Failed(SetInContext(feature, false))) return E_FAIL;
    copy = made.Keep();
    return S_OK;
}
