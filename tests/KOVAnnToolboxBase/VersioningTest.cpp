/*
 * Checks which annotation version a process works with, how a feature carries its own number, and
 * how the delta of a leader anchor is freed of the scale of its view depending on that number. The
 * first half asks the two toolboxes about features made in a TestDrawing. The second half needs no
 * drawing: an Annotation stub holds a context and a version, and two extension classes, bound to
 * it at the end, hand these on. A KOVCheckLog is opened just before the calls that must be
 * refused, so that it counts only those.
 */
#include "CORBAAny.h"
#include "KOVAnnConfiguration.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIAnnEltInContext.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "StubKOVIAnn2DPresentationContext.h"
#include "StubKOVIAnnLeadersAnchor.h"
#include "StubKOVIDrwAnnotation.h"
#include "TestDrawing.h"
#include <cstdlib>

namespace {

using Toolbox = KOVDrwAnnotVersioningToolbox;
using Modes = KOVDrwAnnotDeltaValueModesToolbox;
using Anchor = KOVAnnLeaderAnchor;

class Versions : public TestDrawing {
protected:
    // The two members below are taken from this one, and members are initialised in the order of
    // their declaration, so it has to stay first. It also holds the feature that object_ points to
    // without owning it.
    const KOVISpecObject_var feature_ = Make("DrwWelding");
    KOVBaseUnknown* const object_ = feature_.GetObject();
    const KOVIProperty_var properties_ = feature_;
};

// --- versions of the model

/// The exit code of a process that asks for the version first in the given circumstances.
[[noreturn]] void ExitWithVersion(const char* forced, bool development)
{
    // The stage has to be set before the first question, because it decides whether the variable
    // counts at all.
    KOVSetDevelopmentStage(development);
    setenv("DM_Force_Text_Version", forced, 1);
    int version = 0;
    Toolbox::GetCurrentAnnotVersion(version);
    // Asking again with another number shows that the first answer is kept: in development the
    // exit code would otherwise be 40.
    setenv("DM_Force_Text_Version", "40", 1);
    Toolbox::GetCurrentAnnotVersion(version);
    // Exit handlers and static destructors are skipped. A POSIX exit status keeps 8 bits, so the
    // versions compared here have to stay below 256.
    std::_Exit(version);
}

TEST(VersionsDeathTest, TheAnnotationVersionCanBeForcedForAWholeProcessOfDevelopment)
{
    // This style runs the test program anew for each case, so no child inherits a version that was
    // already settled in its parent.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    constexpr int today = KOVSince::Current;
    // 12 is taken in development only. 0, 100 and a word are refused even there and leave the
    // current version in force.
    const struct {
        const char* forced;
        bool development;
        int version;
    } cases[] = {
        {"12", true, 12}, {"12", false, today}, {"0", true, today}, {"100", true, today}, {"new", true, today}};
    for (const auto& each : cases)
        EXPECT_EXIT(ExitWithVersion(each.forced, each.development), testing::ExitedWithCode(each.version), "")
            << each.forced;
}

TEST_F(Versions, AreStampedOnFeatures)
{
    const int current = KOVAnnConfiguration::GetCurrentAnnVersion();
    // Starting from 7 proves that the 0 of a feature without a stamp is really written, along with
    // S_OK.
    int version = 7;
    EXPECT_EQ(Toolbox::GetVersionNumber(object_, version), S_OK);
    EXPECT_EQ(version, 0);
    EXPECT_EQ(Toolbox::SetVersionNumber(object_, 51304), S_OK);
    EXPECT_EQ(Toolbox::GetVersionNumber(object_, version), S_OK);
    EXPECT_EQ(version, 51304);
    EXPECT_TRUE(properties_->HasProperty("SoftConfig"));

    // A feature with a Version attribute gets its number there and no SoftConfig property, unlike
    // the feature above, which has no such attribute.
    const KOVISpecObject_var modern = Make("DrwWelding");
    const KOVISpecAttrKey* key = modern->AddAttribute("Version", KOVAttributeKind::Integer);
    EXPECT_EQ(Toolbox::SetCurrentVersionNumber(modern.GetObject()), S_OK);
    EXPECT_EQ(KOVISpecAttrAccess_var(modern)->GetInteger(key), current);
    EXPECT_EQ(Toolbox::GetVersionNumber(modern.GetObject(), version), S_OK);
    EXPECT_EQ(version, current);
    EXPECT_FALSE(KOVIProperty_var(modern)->HasProperty("SoftConfig"));

    const KOVCheckLog log;
    EXPECT_EQ(Toolbox::SetVersionNumber(object_, 30), E_UNEXPECTED);
    EXPECT_EQ(Toolbox::SetVersionNumber(nullptr, 51304), E_UNEXPECTED);
    EXPECT_EQ(Toolbox::GetVersionNumber(nullptr, version), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 3u);
    Toolbox::GetVersionNumber(object_, version);
    EXPECT_EQ(version, 51304) << "what was refused changed nothing";
}

// The type of the value counts as much as the value: a signed 1 is no mark, an unsigned 1 is one,
// an unsigned 0 is none.
TEST_F(Versions, AFeatureIsMarkedForLinkingByAnUnsignedNumber)
{
    EXPECT_FALSE(Toolbox::IsMarkedForTTCLinking(object_));
    properties_->SetValue("TTCLinkingByPass", std::int16_t(1));
    EXPECT_FALSE(Toolbox::IsMarkedForTTCLinking(object_));
    properties_->SetValue("TTCLinkingByPass", std::uint16_t(1));
    EXPECT_TRUE(Toolbox::IsMarkedForTTCLinking(object_));
    properties_->SetValue("TTCLinkingByPass", std::uint16_t(0));
    EXPECT_FALSE(Toolbox::IsMarkedForTTCLinking(object_));
    const KOVCheckLog log;
    EXPECT_FALSE(Toolbox::IsMarkedForTTCLinking(nullptr));
    EXPECT_EQ(log.GetFailures().size(), 1u);
}

// --- deltas of leader anchors

TEST_F(Versions, AnchorsOfOlderAnnotationsSayWhetherTheirDeltaHasTheScaleOfTheView)
{
    CORBAAny value;
    EXPECT_FALSE(Modes::IsDeltaValueModesPropDefine(properties_));
    EXPECT_EQ(Modes::GetDeltaValueModesProp(properties_, value), E_FAIL);

    // Anchors are counted from 1 and each reads the entry at its place. In version 5 the 1 of
    // anchor 1 means a delta without the scale and the 0 of anchor 2 one with it; the 1.5 of
    // anchor 3 and places outside the sequence also give one with it. Version 6 does not follow
    // the entry: anchor 2 is without the scale there.
    properties_->SetValue("DeltaValueModes", SEQUENCE_CORBAAny{std::int16_t(1), std::int16_t(0), 1.5});
    EXPECT_TRUE(Modes::IsDeltaValueModesPropDefine(properties_));
    EXPECT_EQ(Modes::GetDeltaValueModesProp(properties_, value), S_OK);
    const struct {
        int version, anchor;
        Anchor::DeltaValueModeName mode;
    } cases[] = {
        {6, 2, Anchor::DeltaWithoutViewScale}, {5, 1, Anchor::DeltaWithoutViewScale},
        {5, 2, Anchor::DeltaWithViewScale},    {5, 3, Anchor::DeltaWithViewScale},
        {5, 4, Anchor::DeltaWithViewScale},    {5, 0, Anchor::DeltaWithViewScale},
        {5, -1, Anchor::DeltaWithViewScale},
    };
    for (const auto& each : cases) {
        Anchor::DeltaValueModeName mode{};
        EXPECT_EQ(Modes::GetDeltaValueModesProp(properties_, each.version, each.anchor, mode), S_OK);
        EXPECT_EQ(mode, each.mode) << "anchor " << each.anchor << " in version " << each.version;
    }
    const KOVCheckLog log;
    Anchor::DeltaValueModeName mode{};
    EXPECT_EQ(Modes::GetDeltaValueModesProp(nullptr, 5, 1, mode), E_UNEXPECTED);
    EXPECT_EQ(Modes::GetDeltaValueModesProp(nullptr, value), E_UNEXPECTED);
    EXPECT_FALSE(Modes::IsDeltaValueModesPropDefine(nullptr));
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

/// A context of scale 2 by 4, which answers what the test wants.
class Context : public StubKOVIAnn2DPresentationContext<> {
public:
    // Both scales are written whatever the answer is, so a caller that ignores a failure still
    // finds 2 and 4.
    HRESULT GetScale(double& x, double& y) override { return x = scale, y = 4, answer; }
    HRESULT answer = S_OK;
    double scale = 2;
};

using AnnotationStub = StubKOVIDrwAnnotation<>;

class Annotation : public AnnotationStub {
    KOV_CLASS(Annotation, AnnotationStub)
public:
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& found) override
    {
        return found = context, found ? S_OK : E_FAIL;
    }
    KOVIAnn2DPresentationContext_var context;
    // A negative number makes Anchors answer E_NOTIMPL.
    int version = -1; ///< none
};

class ElementInContext : public KOVIAnnEltInContext {
public:
    using KOVIAnnEltInContext::KOVIAnnEltInContext;
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& found) override
    {
        return KOVIDrwAnnotation_var(this)->Get2DPresentationContext(found);
    }
};

class Anchors : public StubKOVIAnnLeadersAnchor<> {
public:
    using StubKOVIAnnLeadersAnchor::StubKOVIAnnLeadersAnchor;
    HRESULT GetAnnVersion(int& version) override
    {
        // The cast is not checked, so this extension may only be bound to Annotation objects.
        const int own = KOVSysDynamicCast<Annotation>(GetImpl())->version;
        return own < 0 ? E_NOTIMPL : (version = own, S_OK);
    }
};

TEST(Deltas, AreFreedOfTheScaleOfTheirView)
{
    const KOVHandle<Annotation> annotation(new Annotation);
    const KOVHandle<Context> context(new Context);
    const KOVAnnLeaderAnchor_var scaled(new Anchor(12, Anchor::DeltaWithViewScale)),
        free(new Anchor(12, Anchor::DeltaWithoutViewScale));
    auto get = [&annotation](int version, const KOVAnnLeaderAnchor_var& anchor) {
        double delta = 0;
        EXPECT_EQ(Modes::GetDeltaWithoutViewScale(annotation, version, anchor, delta), S_OK);
        return delta;
    };
    EXPECT_EQ(get(5, scaled), 12) << "in no context";

    annotation->context = context;
    // A delta of 12 is divided by the horizontal scale of 2, which gives 6; the vertical 4 would
    // give 3. With S_OK only version 5 divides a scaled anchor, with S_FALSE only version 6 does,
    // and with E_FAIL all four are divided. Anchors free of the scale keep 12 in the first two
    // cases.
    const struct {
        HRESULT answer;
        double old, current, oldFree, currentFree;
    } cases[] = {{S_OK, 6, 12, 12, 12}, {S_FALSE, 12, 6, 12, 12}, {E_FAIL, 6, 6, 6, 6}};
    for (const auto& each : cases) {
        context->answer = each.answer;
        EXPECT_EQ(get(5, scaled), each.old);
        EXPECT_EQ(get(6, scaled), each.current);
        EXPECT_EQ(get(5, free), each.oldFree);
        EXPECT_EQ(get(6, free), each.currentFree);
    }
    // The context still answers E_FAIL from the last case, which would divide, so it is the 0
    // alone that keeps the 12.
    context->scale = 0;
    EXPECT_EQ(get(5, scaled), 12) << "a scale of 0 divides nothing";

    // The annotation's own version decides, or that of annotations without one.
    context->answer = S_OK;
    context->scale = 2;
    // Without a version the result is the 12 of version 6, not the 6 of version 5.
    for (const auto& [version, expected] : {std::pair{-1, 12.}, {5, 6.}, {6, 12.}}) {
        annotation->version = version;
        double delta = 0;
        EXPECT_EQ(Modes::GetDeltaWithoutViewScale(annotation, scaled, delta), S_OK);
        EXPECT_EQ(delta, expected) << version;
    }
    const KOVCheckLog log;
    // The 7 has to survive all three refusals, so a refused call writes no delta.
    double delta = 7;
    EXPECT_EQ(Modes::GetDeltaWithoutViewScale(annotation, nullptr, delta), E_UNEXPECTED);
    EXPECT_EQ(Modes::GetDeltaWithoutViewScale(nullptr, scaled, delta), E_UNEXPECTED);
    EXPECT_EQ(Modes::GetDeltaWithoutViewScale(nullptr, 5, scaled, delta), E_UNEXPECTED);
    EXPECT_EQ(log.GetFailures().size(), 3u);
    EXPECT_EQ(delta, 7);
}

} // namespace

// The bindings go by the class name "Annotation", which has to match the class declared with
// KOV_CLASS above.
KOV_BOA(KOVIAnnEltInContext, ElementInContext, "Annotation")
KOV_BOA(KOVIAnnLeadersAnchor, Anchors, "Annotation")
