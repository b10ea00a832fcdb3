/*
 * Checks the anchor points at which leaders can meet an annotation, through a test implementation
 * that opens up protected methods. The frame type, kept in a separate frame feature, decides the
 * number and directions of the points, while their distances and the modes of these are lists
 * stored on the annotation. Those lists may be missing or shorter than the number of points, and
 * the tests pin down what is then answered, filled in or refused. Points count from 1, and the
 * fixture starts with a rectangle, which has eight.
 */
#include "CORBAAny.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnFrame.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(TextType, "DrwText")

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// A kind of annotation whose version the tests set.
int Version = 30;

class Anchors : public KOVAnnSpecificLeadersAnchorAdapt {
public:
    using KOVAnnSpecificLeadersAnchorAdapt::KOVAnnSpecificLeadersAnchorAdapt;
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override
    {
        return DoGetLeaderAnchorList(anchors);
    }
    // Just the count is wanted, so the list of directions is a throwaway.
    HRESULT GetNbAnchorPoint(int& count) override
    {
        KOVListValKOVMathDirection2D none;
        return GetAnchorVectorsAndNbAnchorPoint(false, none, count);
    }
    HRESULT GetAnnVersion(int& version) override { return version = Version, S_OK; }

    using KOVAnnSpecificLeadersAnchorAdapt::GetAnchorDeltaValueMode;
    using KOVAnnSpecificLeadersAnchorAdapt::GetLeaderAnchorDelta;
    using KOVAnnSpecificLeadersAnchorAdapt::InitAnchorDeltaValMd;
    using KOVAnnSpecificLeadersAnchorAdapt::SetAnchorDeltaValueMode;
    using KOVAnnSpecificLeadersAnchorAdapt::SetLeaderAnchorDelta;
    using KOVAnnSpecificLeadersAnchorAdapt::SetLeaderAnchorDeltaCommon;
};

class LeaderAnchors : public TestDrawing {
protected:
    LeaderAnchors()
    {
        // The version is shared by all tests in the file, and one of them leaves it at 5, so it is
        // set anew for each.
        Version = 30;
        attributes_->SetSpecObject(Keys::DrwAnnotationComponentGlobalTextFrame, frame_);
        SetFrame(KOVFrameRectangle);
    }
    void SetFrame(int type) { KOVISpecAttrAccess_var(frame_)->SetInteger(Keys::DrwAnnFrameDescriptNo, type); }
    KOVListVal<KOVAnnLeaderAnchor_var> List()
    {
        KOVListValKOVBaseUnknown_var found;
        EXPECT_EQ(anchors_->GetLeaderAnchorList(found), S_OK);
        KOVListVal<KOVAnnLeaderAnchor_var> list;
        for (const auto& each : found) list.Append(KOVSysDynamicCast<KOVAnnLeaderAnchor>(each.GetObject()));
        return list;
    }
    // Refers to the stored list, so ask again after a change instead of keeping the result.
    const KOVRawColldouble& GetDeltas()
    {
        return attributes_->GetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta);
    }

    const KOVISpecObject_var feature_ = Make(TextType), frame_ = Make("DrwAnnFrame");
    const KOVISpecAttrAccess_var attributes_ = feature_;
    const KOVIAnnLeadersAnchor_var interface_ = feature_;
    // The cast holds because the binding at the end makes Anchors the implementation for TextType.
    // interface_ is declared first and holds on to the object that this plain pointer refers to.
    Anchors* const anchors_ = static_cast<Anchors*>(interface_.Get());
};

TEST_F(LeaderAnchors, StandAroundTheFrame)
{
    // The component of a unit vector at 45 degrees, as in the directions of round and triangular
    // frames.
    const double d = std::sqrt(0.5);
    // asked is the number of the point whose direction is compared. In a rectangle 2 points up and
    // 7 down, while in a parallelogram 4 points up, so a number has no fixed direction across
    // frames.
    const struct {
        int frame, count, asked;
        KOVMathDirection2D vector;
    } cases[] = {
        {KOVFrameNone, 2, 2, {1, 0}},          {KOVFrameSticking, 2, 2, {1, 0}},
        {KOVFrameRectangle, 8, 2, {0, 1}},     {KOVFrameFixed + KOVFrameSquare, 8, 7, {0, -1}},
        {KOVFrameParallelogram, 8, 4, {0, 1}}, {KOVFrameTriangle, 6, 2, {-d, d}},
        {KOVFrameCircle, 8, 6, {d, -d}},       {KOVFrameFixed + KOVFrameEllipse, 8, 8, {-d, -d}},
        {KOVFrameFixed, 2, 1, {-1, 0}},        {72, 2, 1, {-1, 0}},
    };
    for (const auto& each : cases) {
        SetFrame(each.frame);
        int count = 0;
        anchors_->GetNbAnchorPoint(count);
        EXPECT_EQ(count, each.count) << each.frame;
        const auto list = List();
        ASSERT_EQ(list.Size(), each.count) << each.frame;
        const KOVMathDirection2D& vector = list[each.asked]->GetVector();
        EXPECT_NEAR(vector.GetX(), each.vector.GetX(), 1e-9) << each.frame;
        EXPECT_NEAR(vector.GetY(), each.vector.GetY(), 1e-9) << each.frame;
    }
    SetFrame(KOVFrameRectangle);
    KOVIDrwEltWithLeader_var(feature_)->SetExtendedLeaderAnchorPointsAvailability(false);
    EXPECT_EQ(List().Size(), 2) << "only those of the drafting standard";
}

TEST_F(LeaderAnchors, KeepTheirDeltas)
{
    double delta = 7;
    // With nothing stored the call fails and leaves the output at 7, whereas the list of anchors
    // falls back to 3.
    EXPECT_EQ(anchors_->GetLeaderAnchorDelta(1, delta), E_FAIL);
    EXPECT_EQ(delta, 7);
    EXPECT_EQ(List()[1]->GetDelta(), 3);
    EXPECT_EQ(List()[3]->GetDelta(), 3) << "as long as when one of them gets its own";

    // Storing one delta fills the whole list: the other seven of the eight points get the default
    // of 3.
    EXPECT_EQ(anchors_->SetLeaderAnchorDelta(3, 5), S_OK);
    EXPECT_EQ(GetDeltas(), (KOVRawColldouble{3, 3, 5, 3, 3, 3, 3, 3}));
    EXPECT_EQ(anchors_->SetLeaderAnchorDelta(9, 5), E_FAIL);
    // Number 0 stands for all points at once.
    EXPECT_EQ(anchors_->SetLeaderAnchorDelta(0, 4), S_OK);
    EXPECT_EQ(GetDeltas(), KOVRawColldouble({4, 4, 4, 4, 4, 4, 4, 4}));

    attributes_->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, {1, 2});
    int count = 0;
    anchors_->GetNbAnchorPoint(count);
    EXPECT_EQ(count, 8);
    EXPECT_EQ(List().Size(), 2) << "two stored deltas belong to two anchor points, whatever the frame";
    // A number out of range is refused before the short list is filled up, so it stays at two
    // entries.
    for (int refused : {-2, 9}) {
        EXPECT_EQ(anchors_->SetLeaderAnchorDeltaCommon(refused, 9, 6), E_FAIL);
        EXPECT_EQ(GetDeltas(), (KOVRawColldouble{1, 2}));
    }
    // Point 4 gets 9, and the missing points 3 and 5 to 8 get the common value 6. The two stored
    // deltas are kept.
    EXPECT_EQ(anchors_->SetLeaderAnchorDeltaCommon(4, 9, 6), S_OK);
    EXPECT_EQ(GetDeltas(), (KOVRawColldouble{1, 2, 6, 9, 6, 6, 6, 6}));

    attributes_->SetDoubleList(Keys::DrwAnnotationComponentAnchorLeaderDelta, {1, 2});
    // Unlike -2, -1 does change the list although the call fails: the missing entries are filled
    // with 6. A failure here does not mean that nothing was written.
    EXPECT_EQ(anchors_->SetLeaderAnchorDeltaCommon(-1, 9, 6), E_FAIL);
    EXPECT_EQ(GetDeltas(), (KOVRawColldouble{1, 2, 6, 6, 6, 6, 6, 6})) << "every anchor point has one now";
}

TEST_F(LeaderAnchors, KnowWhichDeltasIncludeTheViewScale)
{
    int mode = 9;
    EXPECT_EQ(anchors_->GetAnchorDeltaValueMode(0, mode), S_FALSE);
    EXPECT_EQ(mode, 9);
    // With no modes stored the version decides: up to 5 gives 0, from 6 on gives 1.
    for (const auto& [version, expected] : {std::pair{5, 0}, {6, 1}}) {
        Version = version;
        EXPECT_EQ(anchors_->GetAnchorDeltaValueMode(1, mode), S_OK);
        EXPECT_EQ(mode, expected);
    }

    Version = 5;
    // The first call starts the list with two old entries of mode 0. The second extends it to
    // four, and the added ones get 1 even though the version is still 5.
    EXPECT_EQ(anchors_->InitAnchorDeltaValMd(2), S_OK);
    EXPECT_EQ(anchors_->InitAnchorDeltaValMd(4), S_OK);
    std::string modes;
    for (int i = 1; i <= 4; ++i) anchors_->GetAnchorDeltaValueMode(i, mode), modes += std::to_string(mode);
    EXPECT_EQ(modes, "0011") << "what is added later is new";
    // Once modes are stored the version no longer fills in for a point beyond the list.
    EXPECT_EQ(anchors_->GetAnchorDeltaValueMode(5, mode), S_FALSE);
    EXPECT_EQ(anchors_->SetAnchorDeltaValueMode(5, 1), E_FAIL);
    EXPECT_EQ(anchors_->SetAnchorDeltaValueMode(1, 1), S_OK);
    // Mode 1 reaches the anchor as DeltaWithoutViewScale.
    EXPECT_EQ(List()[1]->GetDeltaValueMode(), KOVAnnLeaderAnchor::DeltaWithoutViewScale);
    // Here -1 means all points, where the deltas use 0. It also lengthens the list from four
    // entries to eight.
    EXPECT_EQ(anchors_->SetAnchorDeltaValueMode(-1, 0), S_OK);
    EXPECT_EQ(anchors_->GetAnchorDeltaValueMode(8, mode), S_OK) << "one for each anchor point";
    const KOVCheckLog log;
    EXPECT_EQ(anchors_->SetAnchorDeltaValueMode(-2, 0), E_UNEXPECTED);
}

} // namespace

KOV_BOA(KOVIAnnLeadersAnchor, Anchors, TextType)
