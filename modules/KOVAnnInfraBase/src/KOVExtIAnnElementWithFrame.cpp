/*
 * Reads and writes the fill and margins of an annotation's frame by passing the calls on to the
 * global frame of its component. A kind that doesn't support the setting gets E_NOTIMPL before any
 * frame is looked up.
 */
#include "KOVExtIAnnElementWithFrame.h"
#include "KOVCheck.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"

// E_UNEXPECTED means that this is no annotation component, E_FAIL that it has no frame.
HRESULT KOVExtIAnnElementWithFrame::FindFrame(KOVIDrwAnnFrame_var& frame)
{
    KOVIDrwAnnotationComponent_var component(this);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    frame = component->GetGlobalFrame();
    return frame ? S_OK : E_FAIL;
}

// Drops the reason for a missing frame, so the margin methods answer E_FAIL in both cases, while
// the fill methods pass on the code of FindFrame.
KOVIDrwAnnFrame_var KOVExtIAnnElementWithFrame::GetGlobalFrame()
{
    KOVIDrwAnnFrame_var frame;
    FindFrame(frame);
    return frame;
}

HRESULT KOVExtIAnnElementWithFrame::SetFrameFill(int fill)
{
    if (!IsFrameFillSupported()) return E_NOTIMPL;
    if (!KOVCheckTrue(fill == 0 || fill == 1)) return E_UNEXPECTED;
    KOVIDrwAnnFrame_var frame;
    const HRESULT found = FindFrame(frame);
    return Succeeded(found) ? frame->SetFill(fill) : found;
}

HRESULT KOVExtIAnnElementWithFrame::GetFrameFill(int& fill)
{
    if (!IsFrameFillSupported()) return E_NOTIMPL;
    fill = 0;
    KOVIDrwAnnFrame_var frame;
    const HRESULT found = FindFrame(frame);
    if (Failed(found)) return found;
    // Read into a local first: a value other than 0 or 1 never reaches the caller, who then keeps
    // the 0 set above.
    int stored = 0;
    const HRESULT result = frame->GetFill(stored);
    if (!KOVCheckTrue(stored == 0 || stored == 1)) return E_UNEXPECTED;
    fill = stored;
    return result;
}

HRESULT KOVExtIAnnElementWithFrame::SetFrameMargin(double vertical, double horizontal)
{
    if (!IsFrameMarginSupported()) return E_NOTIMPL;
    const KOVIDrwAnnFrame_var frame = GetGlobalFrame();
    return frame ? frame->SetMargins(vertical, horizontal) : E_FAIL;
}

HRESULT KOVExtIAnnElementWithFrame::GetFrameMargin(double& vertical, double& horizontal)
{
    if (!IsFrameMarginSupported()) return E_NOTIMPL;
    const KOVIDrwAnnFrame_var frame = GetGlobalFrame();
    return frame ? frame->GetMargins(vertical, horizontal) : E_FAIL;
}
