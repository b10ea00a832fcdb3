// The line of an arrow with its symbols and gaps, and how its ends are tied to elements.
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnArrowExtremity.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVKeysDrwLeader.h"
#include "KOVLeaderGaps.h"
#include "KOVPointLists.h"
#include "KOVSymbolType.h"

/// An end of an arrow, for the time in which it is tied. The host ties it, and knows it by its class.
class KOVDftArrowExtremityImpl : public KOVIAnnArrowExtremity {
    KOV_CLASS(KOVDftArrowExtremityImpl, KOVIAnnArrowExtremity)
public:
    // Takes the arrow as a `KOVBaseUnknown_WR`, so the end holds no typed arrow. `GetArrow` asks
    // for `KOVIDftArrow` at each call and gives `E_FAIL` with a null handle when it can't be had.
    explicit KOVDftArrowExtremityImpl(const KOVBaseUnknown_WR& arrow) : arrow_(arrow) {}
    HRESULT GetArrow(KOVIDftArrow_var& arrow) override
    {
        arrow = arrow_.Get();
        return arrow ? S_OK : E_FAIL;
    }

private:
    const KOVBaseUnknown_WR arrow_;
};

class KOVDftArrowHeadImpl : public KOVDftArrowExtremityImpl {
    KOV_CLASS(KOVDftArrowHeadImpl, KOVDftArrowExtremityImpl)
public:
    bool IsHead() override { return true; }
};

class KOVDftArrowTailImpl : public KOVDftArrowExtremityImpl {
    KOV_CLASS(KOVDftArrowTailImpl, KOVDftArrowExtremityImpl)
public:
    bool IsHead() override { return false; }
};

namespace {

namespace Keys = KOVKeySetDraftCatalog;

class KOVEDftArrow : public KOVIDftArrow {
public:
    using KOVIDftArrow::KOVIDftArrow;

    HRESULT GetSymbolType(KOVSymbolType& type, int end) override
    {
        // The end has to be checked before the key is chosen: `GetSymbolKey` takes whatever isn't
        // the head for the tail, so an end of any other value would read the tail's symbol.
        if (end != KOVArrowHead && end != KOVArrowTail) return E_FAIL;
        type = KOVSymbolType(attributes_.GetInteger(GetSymbolKey(end)));
        return S_OK;
    }
    HRESULT SetSymbolType(KOVSymbolType type, int end) override
    {
        return end == KOVArrowHead || end == KOVArrowTail ? attributes_.SetInteger(GetSymbolKey(end), type) : E_FAIL;
    }

    HRESULT GetNbPoints(int& count) override { return count = GetLists().GetCount(), S_OK; }
    HRESULT AddPoint(int after, const KOVMathPoint2D& point) override
    {
        // Gaps are touched only once the point is in, so a refused point leaves them as they were.
        // The result of the gap call isn't passed on: `S_OK` speaks of the point alone.
        if (!GetLists().Insert(after, point)) return E_FAIL;
        RemoveGap(0);
        return S_OK;
    }
    HRESULT RemovePoint(int number) override
    {
        // Zero clears the whole line here, whereas `KOVEDrwLeader::RemovePoint` takes a negative
        // number for that.
        if (number == 0)
            GetLists().RemoveAll();
        else if (!GetLists().Remove(number))
            return E_FAIL;
        RemoveGap(0);
        return S_OK;
    }
    HRESULT SetPoint(int number, const KOVMathPoint2D& point) override
    {
        // Moving a point keeps the gaps, unlike adding or removing one.
        return GetLists().Set(number, point) ? S_OK : E_FAIL;
    }
    HRESULT GetPoints(KOVListValKOVMathPoint2D& points) override { return points = GetLists().GetAll(), S_OK; }
    HRESULT GetPoint(int number, KOVMathPoint2D& point) override
    {
        // `point` keeps the caller's value when there is no such number.
        if (!GetLists().Has(number)) return E_FAIL;
        point = GetLists().Get(number);
        return S_OK;
    }

    HRESULT AttachExtremity(KOVBaseUnknown* element, const KOVMathPoint2D& point, int end) override;
    HRESULT GetExtremityElement(KOVBaseUnknown_var& element, int end) override;

    HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) override
    {
        return KOVAddGap(this, GetLists().GetAll(), first, second);
    }
    HRESULT RemoveGap(int number) override { return KOVRemoveGap(this, number); }
    HRESULT GetNbGaps(int& count) override { return KOVGetNbGaps(this, count), S_OK; }
    HRESULT GetGaps(KOVRawColldouble& parameters) override { return KOVGetGaps(this, parameters); }

    HRESULT GetScaleOnExtremities(bool& scale) override
    {
        const KOVIDftArrowModel_var model(this);
        return KOVCheckHandle(model) ? model->GetScaleOnExtremities(scale) : E_UNEXPECTED;
    }
    HRESULT SetScaleOnExtremities(bool scale) override
    {
        const KOVIDftArrowModel_var model(this);
        return KOVCheckHandle(model) ? model->SetScaleOnExtremities(scale) : E_UNEXPECTED;
    }

private:
    static const KOVISpecAttrKey* GetSymbolKey(int end)
    {
        // Has no answer for a wrong end, so callers check `end` first.
        return end == KOVArrowHead ? Keys::DrwLeaderSymbolType : Keys::DrwLeaderSymbolTypeTail;
    }

    KOVPointLists<KOVMathPoint2D> GetLists() { return KOVGetLeaderPoints(this); }

    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

// Ties one end by building a short-lived head or tail object, whose class decides how the
// associativity manager treats it. If no position can be created, an end that is already tied is
// left alone, and a free end is still moved to the place asked for. The failure is returned in
// both cases, so a failed result doesn't mean that the line is unchanged.
HRESULT KOVEDftArrow::AttachExtremity(KOVBaseUnknown* element, const KOVMathPoint2D& point, int end)
{
    if (!KOVCheckPointer(element) || !point.IsFinite()) return E_INVALIDARG;
    const KOVBaseUnknown_WR self(this);
    KOVBaseUnknown_var extremity;
    if (end == KOVArrowHead) extremity = new KOVDftArrowHeadImpl(self);
    if (end == KOVArrowTail) extremity = new KOVDftArrowTailImpl(self);
    // An `end` that is neither head nor tail has made no object and stops here.
    if (!KOVCheckPointer(extremity.Get())) return E_UNEXPECTED;
    const KOVIAnnAssociativityManager_var manager = extremity;
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;

    KOVMathPoint2D place = point, projected;
    // Only `S_OK` counts, not every success code; otherwise the point given by the caller is used
    // as it is.
    if (manager->ProjectOnElement(element, point, projected) == S_OK) place = projected;
    KOVIDrwAssociativePosition_var position;
    const HRESULT result = manager->CreateAssociativePosition(place, element, false, KOVAssPositioningDefault,
                                                              KOVAssProjectingDefault, position);
    if (Succeeded(result)) return KOVCheckPointer(position.Get()) ? result : E_UNEXPECTED; // the build moves the end
    if (KOVBaseUnknown_var tied; Succeeded(GetExtremityElement(tied, end))) return result; // and stays there
    const int count = GetLists().GetCount();
    // With fewer than two points, head and tail wouldn't be separate points of the line.
    if (!KOVCheckTrue(count >= 2)) return E_UNEXPECTED;
    // Points are numbered from 1: on a line of three points the head is point 1 and the tail is
    // point 3.
    SetPoint(end == KOVArrowHead ? 1 : count, place);
    return result;
}

// Tells whether an end is tied, which `AttachExtremity` relies on after a failure. `element` is
// cleared first, so nothing from an earlier call can be taken for an answer.
HRESULT KOVEDftArrow::GetExtremityElement(KOVBaseUnknown_var& element, int end)
{
    element = nullptr;
    const KOVIDftArrowModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    KOVIDrwAssociativePosition_var position;
    // Every end but the tail is read as the head. The result isn't looked at, because
    // `KOVEDftArrowModel` returns `S_OK` even where it has no position; the handle tells.
    model->GetAssociativePosition(end == KOVArrowTail ? KOVArrowTail : KOVArrowHead, position);
    return position && Succeeded(position->GetElement(element)) && element ? S_OK : E_FAIL;
}

} // namespace

KOV_DEFINE_INTERFACE(KOVIAnnArrowExtremity)
KOV_BOA(KOVIDftArrow, KOVEDftArrow, "DftArrow")
