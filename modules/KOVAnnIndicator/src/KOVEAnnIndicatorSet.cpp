// The rows of indicators: each is a feature, which belongs to a tolerance or a dimension.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnAdjacentIndicator.h"
#include "KOVIAnnIndicatorBuilder.h"
#include "KOVIAnnIndicatorModel.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIAnnInlineIndication.h"
#include "KOVIDftGDT.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnnIndicatorsRow.h"
#include "KOVKeysDftGDT.h"
#include "KOVNewFeature.h"

namespace {

namespace Keys = KOVKeySetAnnCatalog;

// --- the look of a new caption

/// Copies a value, unless the source has none.
template <class T, class Argument>
bool Copy(KOVITextProperties& from, KOVITextProperties& to, HRESULT (KOVITextProperties::*get)(T&),
          HRESULT (KOVITextProperties::*set)(Argument))
{
    // A source without the value counts as success, so a chain of copies goes on and the target
    // keeps what it has. Only a setter that fails gives false.
    T value{};
    return Failed((from.*get)(value)) || KOVCheckSuccess((to.*set)(value));
}

/// The properties of the nearest feature that has some, from the row up.
KOVIDrwTextProperties_var FindTextProperties(KOVISpecObject_var feature)
{
    // The declaration in the condition asks the feature for the interface and is null where it has
    // none; then the search goes on with the father. The row itself is asked first.
    for (; feature; feature = feature->GetFather())
        if (const KOVIDrwTextProperties_var properties = feature) return properties;
    // No feature up to the root has text properties; the caller takes this as a failure.
    return nullptr;
}

/// Gives the caption of an indicator the look of the annotation's text.
bool InitCaptionTextProperties(const KOVISpecObject_var& row, const KOVBaseUnknown_var& indicator)
{
    using Properties = KOVITextProperties;
    // The search starts from the row and not from the indicator, which is not yet attached to
    // anything at this moment.
    const KOVIDrwTextProperties_var text = FindTextProperties(row);
    const KOVIAnnIndicatorModel_var model = indicator;
    if (!KOVCheckHandle(text) || !KOVCheckHandle(model)) return false;
    // The range comes from the model, not from the indicator's interface, whose
    // GetCaptionTextRange would also mark the caption as present. A new indicator gets its look
    // without getting a caption.
    const KOVIDftTextProperties_var caption = model->GetCaptionTextRange();
    // The first setter that fails ends the chain, and the values copied before it stay. Insert
    // then discards the whole feature, so a half-copied look is not kept.
    return KOVCheckHandle(caption) && Copy(*text, *caption, &Properties::GetFontName, &Properties::SetFontName) &&
           Copy(*text, *caption, &Properties::GetFontSize, &Properties::SetFontSize) &&
           Copy(*text, *caption, &Properties::GetFontRatio, &Properties::SetFontRatio) &&
           Copy(*text, *caption, &Properties::GetCharacterSpacing, &Properties::SetCharacterSpacing) &&
           Copy(*text, *caption, &Properties::GetBold, &Properties::SetBold) &&
           Copy(*text, *caption, &Properties::GetItalic, &Properties::SetItalic);
}

// --- one row

class KOVEAnnIndicatorsRowAnnIndicatorSet : public KOVIAnnIndicatorSet {
public:
    using KOVIAnnIndicatorSet::KOVIAnnIndicatorSet;

    HRESULT AddIndicator(int row, int position, KOVBaseUnknown* indicator) override
    {
        // Position 0 means at the end, and so does the count plus one. With two indicators, 0 to 3
        // are accepted: 1 and 2 insert before an existing one, 0 and 3 put the new one last.
        if (row != 1 || position < 0 || position > GetCount() + 1) return E_INVALIDARG;
        return Insert(Keys::AnnIndicatorsRowIndicators, position, indicator, KOVIAnnAdjacentIndicator::ClassId());
    }
    HRESULT RemoveIndicator(int row, int position) override
    {
        return row == 1 && HasPosition(position) ? Remove(Keys::AnnIndicatorsRowIndicators, position) : E_INVALIDARG;
    }
    HRESULT GetIndicator(int row, int position, KOVBaseUnknown_var& indicator) override
    {
        return row == 1 && HasPosition(position) ? Get(Keys::AnnIndicatorsRowIndicators, position, indicator)
                                                 : E_INVALIDARG;
    }
    HRESULT GetNbIndicators(int row, int& count) override
    {
        if (row != 1) return E_INVALIDARG;
        count = GetCount();
        return S_OK;
    }
    HRESULT SetInlineIndication(int row, KOVBaseUnknown* indication) override
    {
        if (row != 1) return E_INVALIDARG;
        // A row takes one inline indication. A second is refused rather than replacing the first,
        // so the caller has to remove that one before.
        if (KOVISpecAttrAccess_var(this)->HasValue(Keys::AnnIndicatorsRowIndication)) return E_FAIL;
        return Insert(Keys::AnnIndicatorsRowIndication, 0, indication, KOVIAnnInlineIndication::ClassId());
    }
    HRESULT RemoveInlineIndication(int row) override
    {
        // This attribute holds a single value and no list, hence position 0. Removing where there
        // is none gives S_FALSE, not an error.
        return row == 1 ? Remove(Keys::AnnIndicatorsRowIndication, 0) : E_INVALIDARG;
    }
    HRESULT GetInlineIndication(int row, KOVBaseUnknown_var& indication) override
    {
        // A row without an indication gives a null handle together with S_OK, so callers have to
        // test the handle too.
        return row == 1 ? Get(Keys::AnnIndicatorsRowIndication, 0, indication) : E_INVALIDARG;
    }
    HRESULT GetNbRows(int& count) override
    {
        // A row feature stands for one row, which is why every other method here accepts row 1
        // alone.
        count = 1;
        return S_OK;
    }

private:
    int GetCount() { return KOVISpecAttrAccess_var(this)->GetListSize(Keys::AnnIndicatorsRowIndicators); }
    bool HasPosition(int position) { return position >= 1 && position <= GetCount(); }

    HRESULT Get(const KOVISpecAttrKey* key, int position, KOVBaseUnknown_var& indicator)
    {
        indicator = KOVISpecAttrAccess_var(this)->GetSpecObject(key, position);
        return S_OK;
    }
    /// S_FALSE where there is none.
    HRESULT Remove(const KOVISpecAttrKey* key, int position)
    {
        const KOVISpecObject_var indicator = KOVISpecAttrAccess_var(this)->GetSpecObject(key, position);
        // Deletes the feature itself instead of merely taking its reference out of the attribute.
        return indicator ? KOVAnnModelToolbox::DeleteSpec(indicator.GetObject()) : S_FALSE;
    }
    /// Makes a feature of an indicator, which has to be of a kind that the attribute takes.
    HRESULT Insert(const KOVISpecAttrKey* key, int position, KOVBaseUnknown* indicator, const IID& kind)
    {
        // A null argument gives an empty builder, so this check also protects the direct call on
        // the pointer below.
        const KOVIAnnIndicatorBuilder_var builder(indicator);
        if (!KOVCheckHandle(builder)) return E_UNEXPECTED;
        // Keeps inline indications out of the list of indicators, and the other way round. It
        // comes before Build, so a refusal leaves nothing to clean up.
        if (!KOVCheckTrue(indicator->HasInterface(kind))) return E_INVALIDARG;
        // One object stands for one feature: adding it a second time, even to another row, is
        // refused.
        if (builder->GetBuiltFeature()) {
            KOVCheckMessage("Already built proxy!");
            return E_INVALIDARG;
        }
        const KOVISpecObject_var row(this);
        // The feature is made in the container that holds the row.
        if (!KOVCheckSuccess(builder->Build(row->GetFeatContainer().GetObject()))) return E_UNEXPECTED;
        const KOVISpecObject_var built = builder->GetBuiltFeature();
        const KOVISpecAttrAccess_var attributes(this);
        // The look is set first, so a feature that could not get it is not attached to the row at
        // all.
        if (KOVCheckTrue(InitCaptionTextProperties(row, built)) &&
            KOVCheckSuccess(position == 0 ? attributes->SetSpecObject(key, built)
                                          : attributes->InsertSpecObject(key, built, position)))
            return S_OK;
        // Either failing step leads here after the feature was built, so it has to be given up
        // again.
        builder->Discard();
        return E_UNEXPECTED;
    }
};

// --- the rows of an annotation

/// Each row has a feature once something was put into it or into a row below; before, it is an empty one.
class AnnotationRows : public KOVIAnnIndicatorSet {
public:
    using KOVIAnnIndicatorSet::KOVIAnnIndicatorSet;

    HRESULT AddIndicator(int row, int position, KOVBaseUnknown* indicator) override
    {
        // The row number picks the row's feature, and within that feature it is row 1. Adding to
        // row 3 at position 2 becomes a call with row 1 and position 2 on the third feature.
        return AddToRow(row, [&](KOVIAnnIndicatorSet& set) { return set.AddIndicator(1, position, indicator); });
    }
    HRESULT RemoveIndicator(int row, int position) override
    {
        if (!KOVCheckTrue(HasRow(row))) return E_UNEXPECTED;
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForRemoving);
        // A row without a feature has no indicators, so no position can be right.
        return set ? set->RemoveIndicator(1, position) : E_INVALIDARG;
    }
    HRESULT GetIndicator(int row, int position, KOVBaseUnknown_var& indicator) override
    {
        if (!HasRow(row)) return E_INVALIDARG;
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForReading);
        return set ? set->GetIndicator(1, position, indicator) : E_INVALIDARG;
    }
    HRESULT GetNbIndicators(int row, int& count) override
    {
        // Set first, so that a refused row and a row without a feature both report 0; the latter
        // is no error.
        count = 0;
        if (!HasRow(row)) return E_INVALIDARG;
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForReading);
        return set ? set->GetNbIndicators(1, count) : S_OK;
    }
    HRESULT SetInlineIndication(int row, KOVBaseUnknown* indication) override
    {
        return AddToRow(row, [&](KOVIAnnIndicatorSet& set) { return set.SetInlineIndication(1, indication); });
    }
    HRESULT RemoveInlineIndication(int row) override
    {
        if (!KOVCheckTrue(HasRow(row))) return E_UNEXPECTED;
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForRemoving);
        // The same answer as from a row feature that has no indication.
        return set ? set->RemoveInlineIndication(1) : S_FALSE;
    }
    HRESULT GetInlineIndication(int row, KOVBaseUnknown_var& indication) override
    {
        // Cleared first, so a row without a feature gives null and S_OK, as an existing row
        // without an indication does.
        indication = nullptr;
        if (!HasRow(row)) return E_INVALIDARG;
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForReading);
        return set ? set->GetInlineIndication(1, indication) : S_OK;
    }

protected:
    /// The attribute that lists the rows.
    virtual const KOVISpecAttrKey* GetRowsKey() = 0;

private:
    // Reading leaves the list of rows as it is, removing drops surplus rows, and adding drops them
    // and also makes missing ones.
    enum Purpose { ForReading, ForRemoving, ForAdding };

    bool HasRow(int row)
    {
        int count = 0;
        // When the count can't be had, no row exists.
        return Succeeded(GetNbRows(count)) && row >= 1 && row <= count;
    }
    /// Null where the row has no feature; to add something, it gets one. Any change also deletes the rows that the
    /// annotation no longer has.
    KOVIAnnIndicatorSet_var GetRowSet(int row, Purpose purpose);
    bool AppendRow(const KOVISpecAttrKey* rows);
    /// Rows that were made for something that is refused go again.
    template <class Add> HRESULT AddToRow(int row, Add add)
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* const rows = GetRowsKey();
        // Has to be taken before GetRowSet, which may append rows. With one stored row and an add
        // to row 3, rows 2 and 3 are made; if the add fails, the loop deletes 3 and then 2 and
        // leaves the first. If surplus rows were dropped instead, the list is shorter than before
        // and nothing more goes.
        const int before = attributes->GetListSize(rows);
        const KOVIAnnIndicatorSet_var set = GetRowSet(row, ForAdding);
        const HRESULT result = KOVCheckHandle(set) ? add(*set) : E_UNEXPECTED;
        for (int last = attributes->GetListSize(rows); Failed(result) && last > before; --last)
            KOVDeleteEntry(this, rows, last);
        return result;
    }
};

KOVIAnnIndicatorSet_var AnnotationRows::GetRowSet(int row, Purpose purpose)
{
    // Also bounds the loop that appends: no more rows are made than the annotation has.
    if (!KOVCheckTrue(HasRow(row))) return nullptr;
    const KOVISpecAttrAccess_var attributes(this);
    const KOVISpecAttrKey* const rows = GetRowsKey();
    int count = 0;
    GetNbRows(count);
    // Deleting from the end keeps the numbers of the remaining entries valid. With 4 stored rows
    // and 2 in the annotation, entry 4 goes first, then 3.
    if (purpose != ForReading)
        for (int last = attributes->GetListSize(rows); last > count; --last) KOVDeleteEntry(this, rows, last);
    // A row is found by its place in the list, so all the rows before it need a feature as well.
    // If one can't be made, AddToRow deletes those that were appended before it.
    if (purpose == ForAdding)
        while (attributes->GetListSize(rows) < row)
            if (!AppendRow(rows)) return nullptr;
    // For reading and removing, a row past the end of the list is one that has no feature yet.
    return row <= attributes->GetListSize(rows) ? attributes->GetSpecObject(rows, row) : nullptr;
}

bool AnnotationRows::AppendRow(const KOVISpecAttrKey* rows)
{
    KOVNewFeature row(
        KOVInstantiateStartup(KOVISpecObject_var(this)->GetFeatContainer(), "AnnIndicatorsRow", "AnnCatalog.feat"));
    // Keep is called only after the list has taken the row; a failure returns before it.
    if (!row || !KOVCheckSuccess(KOVISpecAttrAccess_var(this)->SetSpecObject(rows, row.Get()))) return false;
    row.Keep();
    return true;
}

/// As many rows as the tolerance's frame has.
class KOVEDftGDTAnnIndicatorSet : public AnnotationRows {
public:
    using AnnotationRows::AnnotationRows;
    // The count is asked from the tolerance at each call. When its frame loses rows, their
    // features stay in the list until the next change.
    HRESULT GetNbRows(int& count) override
    {
        const KOVIDftGDT_var tolerance(this);
        return KOVCheckHandle(tolerance) ? tolerance->GetNbRows(count) : E_UNEXPECTED;
    }

protected:
    const KOVISpecAttrKey* GetRowsKey() override { return KOVKeySetDraftCatalog::DftGDTIndicatorRows; }
};

// With one row, adding makes at most one feature, and further entries are deleted at any change.
class KOVEDrwDimensionIndicatorSet : public AnnotationRows {
public:
    using AnnotationRows::AnnotationRows;
    HRESULT GetNbRows(int& count) override
    {
        count = 1;
        return S_OK;
    }

protected:
    const KOVISpecAttrKey* GetRowsKey() override
    {
        // The key is got by name from the feature, not from a catalog as for tolerances. GetRowSet
        // needs it for each purpose, so this runs for reading too.
        return KOVISpecObject_var(this)->AddAttribute("IndicatorRows", KOVAttributeKind::List, KOVAttributeKind::Object,
                                                      true);
    }
};

} // namespace

// The same interface is bound to the row and to what owns the rows: the latter two find a row's
// feature and pass the call on to the first.
KOV_BOA(KOVIAnnIndicatorSet, KOVEAnnIndicatorsRowAnnIndicatorSet, "AnnIndicatorsRow")
KOV_BOA(KOVIAnnIndicatorSet, KOVEDftGDTAnnIndicatorSet, "DftGDT")
KOV_BOA(KOVIAnnIndicatorSet, KOVEDrwDimensionIndicatorSet, "DrwDimension")
