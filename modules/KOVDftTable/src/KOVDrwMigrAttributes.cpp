/*
 * Splits a double attribute of a feature, single or list, into two attributes that take its two
 * float halves, and then unsets the old one. All checks come before the first change, so E_FAIL
 * for a wrong kind leaves the feature as it was.
 */
#include "KOVDrwMigrAttributes.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"

HRESULT KOVDrwMigrAttributes::MigrDouble(const KOVISpecAttrAccess_var& feature, const KOVISpecAttrKey* from,
                                         const KOVISpecAttrKey* first, const KOVISpecAttrKey* second)
{
    if (!feature || !from || !first || !second) return E_FAIL;
    // Also the way out for a feature that has already been migrated, as its old value is unset at
    // the end.
    if (!feature->IsLocalValue(from) || !feature->HasValue(from)) return S_FALSE;
    const bool isList = from->GetKind() == KOVAttributeKind::List;
    const KOVAttributeKind element = isList ? first->GetElementKind() : KOVAttributeKind::Real;
    const bool isInteger = element == KOVAttributeKind::Integer;
    if (from->GetElementKind() != KOVAttributeKind::Real || second->GetElementKind() != KOVAttributeKind::Real ||
        (!isInteger && element != KOVAttributeKind::Real))
        return E_FAIL;

    KOVISpecObject_var(feature)->SetUpToDate(false); // who watches it hears of the change now, and not halfway
    // The handle is the caller's own, by reference, so a listener called just before may have
    // emptied it.
    if (feature.IsNull()) return E_FAIL;
    const int last = feature->GetListSize(from);
    for (int i = isList ? 1 : 0; i <= last; ++i) {
        float low = 0, high = 0;
        Get2FloatsFromDouble(feature->GetDouble(from, i), low, high);
        // The conversion cuts off decimals: 2.9 becomes 2.
        if (isInteger)
            feature->SetInteger(first, int(low));
        else
            feature->SetDouble(first, low);
        feature->SetDouble(second, high);
    }
    return feature->UnsetValue(from);
}
