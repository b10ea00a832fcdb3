// Arrows are leaders that nothing hangs on.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEDrwAnnotationEditor.h"
#include "KOVEDrwLeaderEltWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDrwLeader.h"
#include "TIEKOVIDftElementWithLeader.h"
#include "TIEKOVIModelEvents.h"

namespace {

// Reports and returns, so that each caller still picks its own result: `E_FAIL` for the
// `KOVIDrwEltWithLeader` side, `E_NOTIMPL` for the `KOVIDftElementWithLeader` side.
void RefuseLeader() { KOVCheckMessage("AddLeader isn't autorize with Arrow !"); }

// Overrides what the leader's class would do for leaders hanging on it. Reading finds none,
// removing does nothing without complaint, and only adding is reported, since it can't be carried
// out.
class KOVEDftArrowDrwEltWithLeader : public KOVEDrwLeaderDrwEltWithLeader {
public:
    using KOVEDrwLeaderDrwEltWithLeader::KOVEDrwLeaderDrwEltWithLeader;
    KOVIDrwLeader_var GetLeader(int) override { return nullptr; }
    int GetNbLeader() override { return 0; }
    void AddLeader(const KOVIDrwLeader_var&) override { RefuseLeader(); }
    HRESULT AddLeader(int, const KOVMathPoint2D&, KOVSymbolType, KOVIDrwLeader_var&) override
    {
        return RefuseLeader(), E_FAIL;
    }
    void RemoveLeader(int) override {}
    void RemoveLeader(const KOVIDrwLeader_var&) override {}
};

// The same refusal for the other interface, where results are codes: all of these calls answer
// `E_NOTIMPL`.
class KOVEDftArrowDftElementWithLeader : public KOVEDrwLeaderDftElementWithLeader {
public:
    using KOVEDrwLeaderDftElementWithLeader::KOVEDrwLeaderDftElementWithLeader;
    // `count` is set to 0 in spite of the failure, so a caller that doesn't look at the result
    // still loops over nothing.
    HRESULT GetNbLeader(int& count) override { return count = 0, E_NOTIMPL; }
    HRESULT GetLeader(int, KOVIDftLeader_var&) override { return E_NOTIMPL; }
    HRESULT AddLeader(int, const KOVMathPoint2D&, KOVIDftLeader_var&, KOVSymbolType) override
    {
        return RefuseLeader(), E_NOTIMPL;
    }
    HRESULT RemoveLeader(int) override { return E_NOTIMPL; }
};

// Keeps editing in step with the two classes above: a command that asks first is told no and never
// reaches `AddLeader`.
class KOVEDftArrowDrwAnnotationEditor : public KOVEDrwAnnotationEditor {
public:
    using KOVEDrwAnnotationEditor::KOVEDrwAnnotationEditor;

protected:
    bool DoIsAddLeaderAuthorized(KOVBaseUnknown*, int) override { return false; }
    bool DoIsRemoveLeaderAuthorized(KOVBaseUnknown*) override { return false; }
    // Succeeds without adding a zone; the collection stays as the caller passed it.
    HRESULT DoGetAuthorizedApplicationZones(KOVBaseUnknown*, KOVRawCollint&) override { return S_OK; }
};

/// An arrow draws itself, so that it is told of as itself; what is told of a leader goes to its owner.
class KOVEDftArrowModelEvents : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;
};

} // namespace

KOV_BOA(KOVIDrwEltWithLeader, KOVEDftArrowDrwEltWithLeader, "DftArrow")
KOV_TIE(KOVIDftElementWithLeader, KOVEDftArrowDftElementWithLeader, "DftArrow")
KOV_BOA(KOVIDrwAnnotationEditor, KOVEDftArrowDrwAnnotationEditor, "DftArrow")
KOV_TIE(KOVIModelEvents, KOVEDftArrowModelEvents, "DftArrow")
