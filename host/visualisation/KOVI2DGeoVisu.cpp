#include "KOVI2DGeoVisu.h"

KOVRep_var KOVExtIVisu::GiveRep()
{
    if (!upToDate_) {
        upToDate_ = true;
        rep_ = BuildRep();
        if (rep_) rep_->SetIdentificator(GetImpl());
    }
    return rep_;
}

HRESULT KOVExtIVisu::SetRepNotUpToDate()
{
    upToDate_ = false;
    return S_OK;
}
