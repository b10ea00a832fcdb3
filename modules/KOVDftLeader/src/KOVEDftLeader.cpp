/*
 * Offers a "DrwLeader" feature to applications through `KOVIDftLeader` by passing calls on to the
 * `KOVIDrwLeader` of the same feature and turning values and void calls into result codes. The
 * interface is asked for again in each call that needs it, and no state is kept between calls.
 * Some operations go through `GetLeader`, which ends the process when the interface is missing,
 * while others take their own handle and return a failure. What a leader follows is either a
 * position or an orientation, and a position takes precedence both when it is set and when it is
 * read.
 */
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecObject.h"
#include "KOVSymbolType.h"

namespace {

/// A leader as applications see it: each operation is that of `KOVIDrwLeader`.
class KOVEDftLeader : public KOVIDftLeader {
public:
    using KOVIDftLeader::KOVIDftLeader;

    HRESULT GetSymbolType(KOVSymbolType& type) override { return type = GetLeader()->GetSymbolType(), S_OK; }
    HRESULT SetSymbolType(KOVSymbolType type) override { return GetLeader()->SetSymbolType(type), S_OK; }

    // The element is the feature's father. `anchor` is filled before the father's interface is
    // known, so it is set even when the result is `E_NOINTERFACE`.
    HRESULT GetAnchorElement(KOVIDftElementWithLeader_var& element, int& anchor) override
    {
        const KOVISpecObject_var feature(this);
        if (!feature) KOVFatalErrorSimple("0");
        const KOVISpecObject_var father = feature->GetFather();
        if (!father) return E_FAIL;
        GetAnchorPoint(anchor);
        element = father;
        return element ? S_OK : E_NOINTERFACE;
    }
    HRESULT GetAnchorPoint(int& anchor) override
    {
        // The leader also says whether the anchor is stored; this interface has no place for that,
        // so it is dropped.
        bool stored = false;
        GetLeader()->GetAnchorPoint(anchor, stored);
        return S_OK;
    }
    HRESULT SetAnchorPoint(int anchor) override { return GetLeader()->SetAnchorPoint(anchor), S_OK; }

    HRESULT GetNbPoints(int& count) override { return count = GetLeader()->GetNbPoints(), S_OK; }
    HRESULT AddPoint(int after, const KOVMathPoint2D& point) override
    {
        if (!point.IsFinite()) return E_INVALIDARG;
        // `S_OK` means that the call was handed on. `KOVEDrwLeader::AddPoint` returns nothing and
        // leaves the line alone when the change is refused or `after` doesn't fit.
        return GetLeader()->AddPoint(after, point.GetX(), point.GetY()), S_OK;
    }
    HRESULT RemovePoint(int number) override { return GetLeader()->RemovePoint(number), S_OK; }
    HRESULT SetPoint(int number, const KOVMathPoint2D& point) override
    {
        if (!point.IsFinite()) return E_INVALIDARG;
        return GetLeader()->SetPoint(number, point.GetX(), point.GetY()), S_OK;
    }
    HRESULT GetPoints(KOVListValKOVMathPoint2D& points) override
    {
        const KOVIDrwLeader_var leader(this);
        if (!leader) return E_FAIL;
        points = leader->GetPoints();
        // A leader without points is a failure here, though `GetNbPoints` reports 0 for it with
        // `S_OK`.
        return points.IsEmpty() ? E_FAIL : S_OK;
    }
    HRESULT GetPoint(int number, KOVMathPoint2D& point) override
    {
        point = {};
        const KOVIDrwLeader_var leader(this);
        if (!leader || number < 0) return E_FAIL;
        // Starts at 1 so that the test below passes unless the real anchor is read. That happens
        // only for point 0, the end, of a leader that doesn't hang on another leader. If its
        // anchor is 0, point 0 gives `E_FAIL`, while point 2 of the same leader is still read.
        int anchor = 1;
        const bool hangsOnLeader(KOVIDrwLeader_var(KOVISpecObject_var(this)->GetFather()));
        if (number == 0 && !hangsOnLeader) GetAnchorPoint(anchor);
        if (anchor < 1) return E_FAIL;
        point = leader->GetPoint(number);
        return S_OK;
    }

    HRESULT SetAssociativity(KOVBaseUnknown* element, int kind) override
    {
        if (!element) return E_INVALIDARG;
        const KOVIDrwLeader_var leader(this);
        if (!leader) return E_FAIL;
        if (kind == KOVLeaderPosition)
            return leader->SetAssociativePosition(element, KOVAssPositioningDefault, KOVAssProjectingDefault);
        // An orientation is refused while there is a position; `RemoveAssociativity` has to come
        // first.
        if (kind == KOVLeaderOrientation && !leader->GetAssociativePosition())
            return leader->SetAssociativeOrientation(element, KOVAssProjectingDefault);
        return E_FAIL;
    }
    // `kind` is written only when a position or an orientation exists, so it may be read only
    // after `S_OK`. If the element behind it can't be had, the result is `E_FAIL` even though
    // `kind` was set.
    HRESULT GetAssociativity(KOVBaseUnknown_var& element, int& kind) override
    {
        element = nullptr;
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return E_UNEXPECTED;
        if (const auto position = leader->GetAssociativePosition()) {
            kind = KOVLeaderPosition;
            position->GetElement(element);
        } else if (const auto orientation = leader->GetAssociativeOrientation()) {
            kind = KOVLeaderOrientation;
            orientation->GetElement(element);
        }
        return element ? S_OK : E_FAIL;
    }
    HRESULT RemoveAssociativity() override
    {
        const KOVIAnnAssociativityManager_var manager(this);
        if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
        // Stops at the first failure: if the position can't be removed, the orientation isn't
        // tried.
        const bool removed = KOVCheckSuccess(manager->RemoveAssociativePosition()) &&
                             KOVCheckSuccess(manager->RemoveAssociativeOrientation());
        return removed ? S_OK : E_UNEXPECTED;
    }

    HRESULT AddGap(const KOVMathPoint2D& first, const KOVMathPoint2D& second) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->AddGap(first, second) : E_FAIL;
    }
    HRESULT RemoveGap(int number) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->RemoveGap(number) : E_FAIL;
    }
    HRESULT GetNbGaps(int& count) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->GetNbGaps(count) : E_FAIL;
    }
    HRESULT GetGaps(KOVRawColldouble& parameters) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->GetGaps(parameters) : E_FAIL;
    }

    HRESULT GetTailSymbolOn(bool& on) override
    {
        int symbol = 0;
        if (!KOVCheckSuccess(GetTailSymbol(symbol))) return E_UNEXPECTED;
        // Only symbol 1 counts as on. With symbol 3 at the tail this gives false, and
        // `SetTailSymbolOn(false)` would then replace the 3 with 0.
        on = symbol == 1;
        return S_OK;
    }
    HRESULT SetTailSymbolOn(bool on) override { return SetTailSymbol(on ? 1 : 0); }
    HRESULT GetTailSymbol(int& symbol) override
    {
        symbol = 0;
        const KOVIDrwLeader_var leader(this);
        if (!KOVCheckHandle(leader)) return E_UNEXPECTED;
        return KOVCheckSuccess(leader->GetTailSymbol(symbol)) ? S_OK : E_UNEXPECTED;
    }
    HRESULT SetTailSymbol(int symbol) override
    {
        // Both bounds belong to the range, so there are eleven values.
        // `KOVEDrwLeader::SetTailSymbol` keeps to the same range.
        if (!KOVCheckTrue(symbol >= 0 && symbol <= 10)) return E_INVALIDARG;
        const KOVIDrwLeader_var leader(this);
        return KOVCheckHandle(leader) ? leader->SetTailSymbol(symbol) : E_UNEXPECTED;
    }
    HRESULT GetMoveMode(bool& mode) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->GetMoveMode(mode) : E_FAIL;
    }
    HRESULT SetMoveMode(bool mode) override
    {
        const KOVIDrwLeader_var leader(this);
        return leader ? leader->SetMoveMode(mode) : E_FAIL;
    }

private:
    /// Operations that have no way to fail end the process on a feature that is no leader: its model is broken.
    KOVIDrwLeader_var GetLeader()
    {
        const KOVIDrwLeader_var leader(this);
        if (!leader) KOVFatalErrorSimple("0");
        return leader;
    }
};

} // namespace

KOV_BOA(KOVIDftLeader, KOVEDftLeader, "DrwLeader")
