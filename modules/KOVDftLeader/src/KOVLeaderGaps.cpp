/*
 * Counts, reads, removes and adds the gaps of a line, kept under "GapList" as a flat list of
 * doubles, two for each gap. Attributes without that key make each of these functions fail.
 */
#include "KOVLeaderGaps.h"
#include "KOVAnnPolyline.h"
#include "KOVISpecAttrAccess.h"

namespace {

const KOVISpecAttrKey* FindKey(const KOVISpecAttrAccess_var& attributes)
{
    return attributes ? attributes->GetAttrKey("GapList") : nullptr;
}

} // namespace

HRESULT KOVGetNbGaps(const KOVISpecAttrAccess_var& attributes, int& count)
{
    count = 0;
    const KOVISpecAttrKey* key = FindKey(attributes);
    if (!key) return E_FAIL;
    count = attributes->GetListSize(key) / 2;
    return S_OK;
}

HRESULT KOVGetGaps(const KOVISpecAttrAccess_var& attributes, KOVRawColldouble& parameters)
{
    parameters.RemoveAll();
    const KOVISpecAttrKey* key = FindKey(attributes);
    if (!key) return E_FAIL;
    parameters = attributes->GetDoubleList(key);
    // An odd last value belongs to no gap: 5 values become 4, so that pairs added later stay
    // aligned.
    parameters.Resize(parameters.Size() / 2 * 2);
    return S_OK;
}

// Gaps count from 1, and 0 removes them all. Gap 2 lies at positions 3 and 4; the higher one goes
// first, since removing 3 would move 4 down.
HRESULT KOVRemoveGap(const KOVISpecAttrAccess_var& attributes, int number)
{
    int count = 0;
    if (Failed(KOVGetNbGaps(attributes, count)) || number < 0 || number > count) return E_FAIL;
    const KOVISpecAttrKey* key = FindKey(attributes);
    if (number == 0) return attributes->UnsetValue(key);
    attributes->RemovePosition(key, 2 * number);
    return attributes->RemovePosition(key, 2 * number - 1);
}

HRESULT KOVAddGap(const KOVISpecAttrAccess_var& attributes, const KOVListValKOVMathPoint2D& line,
                  const KOVMathPoint2D& first, const KOVMathPoint2D& second)
{
    KOVRawColldouble gaps;
    // The list is stored only after the picked gap was accepted, so a refused one changes nothing.
    if (Failed(KOVGetGaps(attributes, gaps)) || !KOVAddPickedGap(gaps, line, first, second)) return E_FAIL;
    return attributes->SetDoubleList(FindKey(attributes), gaps);
}
