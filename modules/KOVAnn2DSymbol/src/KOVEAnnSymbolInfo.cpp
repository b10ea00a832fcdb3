/*
 * Tells whether a symbol shows anything and lists what it shows, by asking the content that the
 * symbol's model gives. A symbol without model or content counts as empty.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDifRepresentationAccess.h"

namespace {

class KOVEAnnSymbolInfo : public KOVIAnnSymbolInfo {
public:
    using KOVIAnnSymbolInfo::KOVIAnnSymbolInfo;

    bool IsEmpty() override
    {
        const KOVIDifRepresentationAccess_var content = GetContent();
        if (!content) return true;
        // Stops at the first list that has elements: with sizes 0 and 2 the third is never read. A
        // list that can't be read makes the symbol count as empty.
        for (const auto list : {&KOVIDifRepresentationAccess::GetRepresentationList1,
                                &KOVIDifRepresentationAccess::GetRepresentationList2,
                                &KOVIDifRepresentationAccess::GetRepresentationList3}) {
            KOVListValKOVBaseUnknown_var elements;
            if (!KOVCheckSuccess(((*content).*list)(elements))) return true;
            if (elements.Size() > 0) return false;
        }
        return true;
    }

    HRESULT ListRepresentations(KOVListValKOVBaseUnknown_var& elements) override
    {
        const KOVIDifRepresentationAccess_var content = GetContent();
        // Gives the first list only, so S_FALSE or no elements here doesn't prove that IsEmpty is
        // true.
        const bool isListed = KOVCheckHandle(content) && KOVCheckSuccess(content->GetRepresentationList1(elements));
        return isListed ? S_OK : S_FALSE;
    }

private:
    KOVBaseUnknown_var GetContent()
    {
        const KOVIAnnSymbolModel_var model(this);
        return KOVCheckHandle(model) ? model->GetContent() : nullptr;
    }
};

} // namespace

KOV_DEFINE_INTERFACE(KOVIAnnSymbolInfo)
KOV_BOA(KOVIAnnSymbolInfo, KOVEAnnSymbolInfo, "DrwAnnSymbol")
