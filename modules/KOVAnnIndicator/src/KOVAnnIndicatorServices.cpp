/*
 * Walks the rows of an annotation's indicator set and gathers what it finds as one list. Collect
 * goes through the rows and CollectRow through one of them, ending at the first failure. Both
 * public functions use this walk and differ only in the interfaces they ask for, which keeps their
 * results in step.
 */
#include "KOVAnnIndicatorServices.h"
#include "KOVCheck.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorModel.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVIDftTextRange.h"

namespace {

/// Appends an object seen through an interface; false when it doesn't have that.
template <class I> bool Append(KOVListValKOVBaseUnknown_var& list, const KOVBaseUnknown_var& object)
{
    // Appended even when it is null; the false result then makes Collect drop the whole list.
    const KOVHandle<I> face = object;
    list.Append(face);
    return KOVCheckHandle(face);
}

template <class Inline, class Adjacent>
bool CollectRow(KOVIAnnIndicatorSet& set, int row, KOVListValKOVBaseUnknown_var& list)
{
    int count = 0;
    KOVBaseUnknown_var indicator;
    // A null indicator is no failure here: the row just has no inline indication.
    if (!KOVCheckSuccess(set.GetNbIndicators(row, count)) ||
        !KOVCheckSuccess(set.GetInlineIndication(row, indicator)) || (indicator && !Append<Inline>(list, indicator)))
        return false;
    // Positions count from 1, so a row of three gives 3, 2, 1.
    for (int position = count; position >= 1; --position)
        if (!KOVCheckSuccess(set.GetIndicator(row, position, indicator)) || !Append<Adjacent>(list, indicator))
            return false;
    return true;
}

template <class Inline, class Adjacent> KOVListValKOVBaseUnknown_var Collect(KOVBaseUnknown* annotation)
{
    const KOVIAnnIndicatorSet_var set(annotation);
    KOVListValKOVBaseUnknown_var list;
    int rows = 0;
    bool isComplete = KOVCheckHandle(set) && KOVCheckSuccess(set->GetNbRows(rows));
    for (int row = rows; isComplete && row >= 1; --row) isComplete = CollectRow<Inline, Adjacent>(*set, row, list);
    return KOVCheckTrue(isComplete) ? list : KOVListValKOVBaseUnknown_var();
}

} // namespace

KOVListValKOVBaseUnknown_var KOVAnnIndicatorServices::RetrieveIndicators(KOVBaseUnknown* annotation)
{
    return Collect<KOVIAnnInlineIndication, KOVIAnnAdjacentIndicator>(annotation);
}

KOVListVal<KOVIDftTextRange_var> KOVAnnIndicatorServices::RetrieveTextRanges(KOVBaseUnknown* annotation)
{
    KOVListVal<KOVIDftTextRange_var> ranges;
    // Append has already found this interface on each element, so model isn't tested again.
    for (const KOVIAnnIndicatorModel_var model : Collect<KOVIAnnIndicatorModel, KOVIAnnIndicatorModel>(annotation))
        ranges.Append(model->GetCaptionTextRange());
    return ranges;
}
