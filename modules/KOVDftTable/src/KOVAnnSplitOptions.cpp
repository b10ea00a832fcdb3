/*
 * Holds the choices for splitting a table, with one criterion active at a time. A method that can
 * refuse its argument checks it before storing anything, so a refused call leaves the earlier
 * choices as they were.
 */
#include "KOVAnnSplitOptions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include <cmath>

HRESULT KOVAnnSplitOptions::ActivateCurrentSelectionCriteria()
{
    criterion_ = CurrentSelection;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::ActivateMaxHeightCriteria(double height)
{
    // NaN is refused too, as the comparison is then false.
    if (!KOVCheckTrue(height > GetDibTolerance(DibLength))) return E_INVALIDARG;
    criterion_ = MaxHeight;
    maxHeight_ = height;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::ActivateMaxNumberOfRowsCriteria(int rows)
{
    if (!KOVCheckTrue(rows >= 1)) return E_INVALIDARG;
    criterion_ = MaxNumberOfRows;
    maxRows_ = rows;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::SetNewTableOffset(PropagationDirection direction, double offset)
{
    // Zero and negative offsets are accepted. With a refused offset the direction isn't taken over
    // either.
    if (!KOVCheckTrue(std::isfinite(offset))) return E_INVALIDARG;
    direction_ = direction;
    offset_ = offset;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::SetNumberOfHeaderRowsToRepeat(int rows)
{
    if (!KOVCheckTrue(rows >= 0)) return E_INVALIDARG;
    headerRows_ = rows;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::SetNumberOfFooterRowsToRepeat(int rows)
{
    if (!KOVCheckTrue(rows >= 0)) return E_INVALIDARG;
    footerRows_ = rows;
    return S_OK;
}

HRESULT KOVAnnSplitOptions::SetInvertedMode(bool inverted)
{
    isInverted_ = inverted;
    return S_OK;
}
