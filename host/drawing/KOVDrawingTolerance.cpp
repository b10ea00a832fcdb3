/*
 * Counts the rows of a DftGDT by the size of its stored list, so no separate count has to be kept.
 */
#include "KOVBinding.h"
#include "KOVIDftGDT.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDftGDT.h"

namespace {

class KOVEDftGDT : public KOVIDftGDT {
public:
    using KOVIDftGDT::KOVIDftGDT;
    HRESULT GetNbRows(int& count) override
    {
        count = KOVISpecAttrAccess_var(this)->GetListSize(KOVKeySetDraftCatalog::DftGDTRows);
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDftGDT, KOVEDftGDT, "DftGDT")
