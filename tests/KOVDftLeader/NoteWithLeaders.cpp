/*
 * Supplies the note, the tolerance and the listening application with which leaders are tested,
 * and gives each test one placed note. The macros at the end bind the classes to the component
 * types named at the top, so a query on the note reaches TestNote or NoteOwner, depending on the
 * interface. Once an application is added, the flags and the callback in the header steer its
 * answers, and what it hears goes into the test's notes. Those globals outlive a test, so the
 * constructor resets them.
 */
#include "NoteWithLeaders.h"
#include "KOVDrwAnnotationAdapter.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVError.h"
#include "KOVIOsmExtendable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include "KOVSymbolType.h"
#include "StubKOVIAnnExtensionBehavior.h"
#include "StubKOVIDftAnnotationAppExtension.h"
#include "StubKOVIDftGDT.h"
#include "StubKOVIDftGDTModel.h"
#include "TIEKOVIAnnEltWith3DLeader.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwEltWithLeader.h"

// The tolerance names its base as type@file, and another test file builds on the note in the same
// way, so renaming this type or file breaks them.
KOV_TEST_TYPE(NoteType, "DrwAnnotationComponent")
KOV_TEST_TYPE(ToleranceType, "NoteType@NoteWithLeaders.cpp")
KOV_TEST_TYPE(ApplicationType, "DrwParmLink")

namespace {

class TestNote : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;
    const char* GetAnnotationTypeName() const { return "TestNote"; }
    int Build() override { return Note("note built"), KOVDrwAnnotationAdapter::Build(); }
    void Move(double dx, double dy) override { DoMove(dx, dy); }
    void GetTextBox(KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&, KOVMathPoint2D&) {}

    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override
    {
        double x = 0, y = 0;
        GetPosition(x, y);
        const auto turn = KOVMath2x2Matrix::Rotation(GetOrientation() * KOVDegreeToRadian);
        // At (100, 20) without rotation this gives (100, 20) and (110, 20); at 90 degrees the
        // second becomes (100, 30).
        points = {{x, y}, KOVMathPoint2D(x, y) + turn * KOVMathVector2D(10, 0)};
        available = {1, 1};
        return S_OK;
    }
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override
    {
        deltas =
            KOVISpecAttrAccess_var(this)->GetDoubleList(KOVKeySetDraftCatalog::DrwAnnotationComponentAnchorLeaderDelta);
        // Anchor points without a stored delta get 3, the shoulder length that the tests count on;
        // a stored 0 stays 0.
        deltas.Resize(2, 3);
        // One direction per anchor point, in the note's own unturned frame, unlike the points
        // above, which are already rotated.
        vectors = {{-1, 0}, {1, 0}};
        return S_OK;
    }
};

class NoteOwner : public KOVEDftAnnEltWithLeaderExt {
public:
    using KOVEDftAnnEltWithLeaderExt::KOVEDftAnnEltWithLeaderExt;
    bool IsAReferenceForProxy() override { return NoteIsShownByProxy; }
};

class ExtensionBehavior : public StubKOVIAnnExtensionBehavior<> {
public:
    using StubKOVIAnnExtensionBehavior::StubKOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return true; }
};

class ToleranceModel : public StubKOVIDftGDTModel<> {
public:
    using StubKOVIDftGDTModel::StubKOVIDftGDTModel;
    int GetValue(int request) override { return request == 3 ? 20 : 0; }
};

/// Asked and told of leaders.
class TestApplication : public StubKOVIDftAnnotationAppExtension<> {
public:
    using StubKOVIDftAnnotationAppExtension::StubKOVIDftAnnotationAppExtension;
    // Moves and turns run the pending action but are accepted even while ApplicationRefuses is
    // set, and nothing is noted.
    HRESULT CheckPositionChange(double&, double&) override { return Act(), S_OK; }
    HRESULT CheckOrientationChange(double&) override { return Act(), S_OK; }
    HRESULT CheckAddLeader(int anchor) override { return Ask("add " + std::to_string(anchor) + "?"); }
    void LeaderAdded(const KOVIDftLeader_var& leader, int anchor) override
    {
        Note((leader ? "added " : "none ") + std::to_string(anchor));
        if (ApplicationFails) (new KOVError(1))->raise();
    }
    HRESULT CheckRemoveLeader(const KOVIDftLeader_var& leader) override
    {
        const HRESULT answer = Ask(leader ? "remove?" : "none?");
        // The question comes first, so it is noted and the action runs for a protected leader too.
        // The test for null keeps a missing leader from matching an empty ProtectedLeader.
        return leader && leader == ProtectedLeader ? E_FAIL : answer;
    }
    void LeaderRemoved() override { Note("removed"); }
    HRESULT CheckModifyLeader(const KOVIDftLeader_var& leader) override { return Ask(leader ? "modify?" : "none?"); }
    void LeaderModified(const KOVIDftLeader_var&) override { Note("modified"); }

private:
    static HRESULT Ask(const std::string& question)
    {
        Note(question);
        // The action runs before the flag is read, so it can still change the answer.
        Act();
        return ApplicationRefuses ? E_FAIL : S_OK;
    }
    static void Act()
    {
        // Emptied before the call: the action runs once, and a question that it causes itself does
        // not start it again.
        if (const auto act = std::exchange(ApplicationDoes, nullptr)) act();
    }
};

} // namespace

const char* NoteWithLeaders::GetNoteType() { return NoteType; }
const char* NoteWithLeaders::GetToleranceType() { return ToleranceType; }
const char* NoteWithLeaders::GetApplicationType() { return ApplicationType; }

NoteWithLeaders::NoteWithLeaders()
{
    annotation_->SetPosition(100, 20);
    ApplicationRefuses = ApplicationFails = NoteIsShownByProxy = false;
    ApplicationDoes = nullptr;
    ProtectedLeader = nullptr;
}

KOVIDrwLeader_var NoteWithLeaders::AddLeader(int anchor, const KOVMathPoint2D& head)
{
    KOVIDftLeader_var leader;
    EXPECT_EQ(owner_->AddLeader(anchor, head, leader, KOVSymbolFilledArrow), S_OK);
    return leader;
}

void NoteWithLeaders::AddApplication() { KOVIOsmExtendable_var(note_)->AddExtension(Make(ApplicationType)); }

// One TestNote class serves five interfaces. The tolerance adds just its own two and takes the
// rest from the note type that it is built on.
KOV_TIE(KOVIDrwAnnotation, TestNote, NoteType)
KOV_TIE(KOVIDrwAnnotationComponent, TestNote, NoteType)
KOV_TIE(KOVIDrwEltWithLeader, TestNote, NoteType)
KOV_TIE(KOVIAnnEltWith3DLeader, TestNote, NoteType)
KOV_TIE(KOVIBuild, TestNote, NoteType)
KOV_BOA(KOVIDftElementWithLeader, NoteOwner, NoteType)
KOV_BOA(KOVIAnnExtensionBehavior, ExtensionBehavior, NoteType)
KOV_BOA(KOVIDftAnnotationAppExtension, TestApplication, ApplicationType)
KOV_BOA(KOVIDftGDT, StubKOVIDftGDT<>, ToleranceType)
KOV_BOA(KOVIDftGDTModel, ToleranceModel, ToleranceType)
