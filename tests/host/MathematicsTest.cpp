/*
 * Checks plane and space geometry: signed angles, directions, line parameters, circle
 * intersections, transformations and projections. Positions on a line are given as parameters that
 * run from 0 at its start to 1 at its end. Degenerate input such as null vectors, lines without
 * length and parallel axes has a defined answer and is tested beside the ordinary cases.
 */
#include "KOVMath3D.h"
#include "KOVMathConstant.h"
#include "KOVMathTransformation2D.h"
#include <gtest/gtest.h>

namespace {

void ExpectNear(KOVMathPoint2D point, double x, double y)
{
    EXPECT_NEAR(point.GetX(), x, 1e-12);
    EXPECT_NEAR(point.GetY(), y, 1e-12);
}

TEST(Mathematics, AnglesAreSignedAndNeverMinusPi)
{
    EXPECT_DOUBLE_EQ(KOVMathI2D.GetAngleTo(KOVMathJ2D), KOVPIBY2);
    EXPECT_DOUBLE_EQ(KOVMathJ2D.GetAngleTo(KOVMathI2D), -KOVPIBY2);
    EXPECT_DOUBLE_EQ(KOVMathI2D.GetAngleTo({-1, 0}), KOVPI);
    // Negative zero needs its own case, because atan2 gives minus pi for it; the angle must still
    // come out as plus pi.
    EXPECT_DOUBLE_EQ(KOVMathI2D.GetAngleTo({-1, -0.0}), KOVPI);
    EXPECT_EQ(KOVMathI2D.GetAngleTo({0, 0}), 0);
}

TEST(Mathematics, NullDirectionStaysNull)
{
    EXPECT_EQ(KOVMathDirection2D(0, 0), KOVMathVector2D(0, 0));
    EXPECT_EQ(KOVMathDirection2D(0, -4), KOVMathVector2D(0, -1));
    EXPECT_EQ(KOVMathVector().Normalize(), KOVMathVector());
    EXPECT_TRUE(KOVMathVector2D(0, 0).IsParallel(KOVMathI2D));
    // The test for parallels must be relative to the lengths: a fixed tolerance on the cross
    // product would also accept the two tiny perpendicular vectors below.
    EXPECT_TRUE(KOVMathVector2D(-1e-9, 0).IsParallel({1e9, 0})) << "whatever the lengths";
    EXPECT_FALSE(KOVMathVector2D(1e-9, 0).IsParallel({0, 1e-9}));
}

TEST(Mathematics, LinesMeetAtTheirParameters)
{
    // The lines cross at (5, 0): 5 of 10 along the first gives 0.5, and 5 of 20 along the second
    // gives 0.25.
    const KOVMathLine2D line(KOVMathPoint2D(0, 0), KOVMathPoint2D(10, 0)),
        across(KOVMathPoint2D(5, -5), KOVMathPoint2D(5, 15));
    double here = -1, there = -1;
    ASSERT_TRUE(line.Intersect(across, here, there));
    EXPECT_DOUBLE_EQ(here, 0.5);
    EXPECT_DOUBLE_EQ(there, 0.25);
    EXPECT_FALSE(line.Intersect({KOVMathPoint2D(0, 1), KOVMathI2D}, here, there));
    EXPECT_DOUBLE_EQ(here, 0.5) << "untouched";
    // Projection and distance treat the line as endless: x = 20 on a length of 10 gives 2, not 1.
    EXPECT_DOUBLE_EQ(line.Project({20, 3}), 2);
    EXPECT_DOUBLE_EQ(line.DistanceTo({20, 3}), 3);
    const KOVMathLine2D point(KOVMathPoint2D(1, 1), KOVMathPoint2D(1, 1));
    EXPECT_EQ(point.Project({4, 5}), 0);
    EXPECT_DOUBLE_EQ(point.DistanceTo({4, 5}), 5);
}

TEST(Mathematics, SegmentMeetsACircle)
{
    struct Case {
        const char* what;
        KOVMathPoint2D from, to;
        KOVRawColldouble parameters;
    };
    // Only hits within the segment count, its end included. In "through", the circle is met after
    // 10 and 30 of 40 units, giving 0.25 and 0.75; a tangent gives one parameter, not two equal
    // ones.
    const Case cases[] = {
        {"through", {-20, 0}, {20, 0}, {0.25, 0.75}},
        {"into", {-20, 0}, {0, 0}, {0.5}},
        {"inside", {-5, 0}, {5, 0}, {}},
        {"touching", {-10, 10}, {10, 10}, {0.5}},
        {"past", {-10, 10.1}, {10, 10.1}, {}},
        {"ending before it", {-20, 0}, {-11, 0}, {}},
        {"ending on it", {-20, 0}, {-10, 0}, {1}},
        {"without length", {10, 0}, {10, 0}, {}},
    };
    for (const Case& each : cases) {
        const KOVRawColldouble found = KOVMathLine2D(each.from, each.to).IntersectCircle({0, 0}, 10, 1e-6);
        ASSERT_EQ(found.Size(), each.parameters.Size()) << each.what;
        for (int i = 1; i <= found.Size(); ++i) EXPECT_NEAR(found[i], each.parameters[i], 1e-9) << each.what;
    }
}

TEST(Mathematics, TransformationsChainFromTheRightAndInvert)
{
    const KOVMathTransformation2D turn = KOVMathTransformation2D::Rotation({1, 0}, KOVPIBY2),
                                  move(KOVMathVector2D(0, 5));
    ExpectNear(turn * KOVMathPoint2D(2, 0), 1, 1);
    // The right factor acts first. Turning (2, 0) about (1, 0) gives (1, 1), then moving gives (1,
    // 6); moving first gives (2, 5), which turns to (-4, 1).
    ExpectNear(move * turn * KOVMathPoint2D(2, 0), 1, 6);
    ExpectNear(turn * move * KOVMathPoint2D(2, 0), -4, 1);
    ExpectNear(KOVMathTransformation2D::Scaling({1, 1}, 3) * KOVMathPoint2D(2, 1), 4, 1);
    const KOVMathLine2D mirror(KOVMathPoint2D(0, 1), KOVMathVector2D(2, 1));
    ExpectNear(KOVMathTransformation2D::Reflection(mirror) * KOVMathPoint2D(5, 1), 3, 5);

    KOVMathTransformation2D inverse;
    const KOVMathTransformation2D map = move * turn * KOVMathTransformation2D::Scaling({0, 0}, 2);
    ASSERT_TRUE(map.GetInverse(inverse));
    ExpectNear(inverse * (map * KOVMathPoint2D(7, -3)), 7, -3);
    EXPECT_FALSE(KOVMathTransformation2D::Scaling({0, 0}, 0).GetInverse(inverse));
}

TEST(Mathematics, PlaneAndLineInSpaceAnswerTheProjection)
{
    const KOVMathPlane plane({1, 2, 3}, {2, 0, 0}, {1, 1, 0}); // neither of length 1 nor at right angles
    double u = -1, v = -1;
    // The offset along the normal must not affect u and v. With skew axes, separate dot products
    // would mix the two, so Project has to solve for both together.
    const KOVMathPoint point = plane.EvalPoint(3, -2) + plane.GetNormal() * 8;
    ASSERT_TRUE(plane.Project(point, u, v));
    EXPECT_NEAR(u, 3, 1e-12);
    EXPECT_NEAR(v, -2, 1e-12);
    EXPECT_FALSE(KOVMathPlane({0, 0, 0}, {1, 0, 0}, {-3, 0, 0}).Project(point, u, v));
    EXPECT_FALSE(KOVMathPlane({0, 0, 0}, {}, {0, 1, 0}).IsValid());

    const KOVMathLine line({0, 0, 0}, {0, 0, 10});
    EXPECT_DOUBLE_EQ(line.Project({3, 4, 15}), 1.5);
    EXPECT_DOUBLE_EQ(line.DistanceTo({3, 4, 15}), 5);
}

} // namespace
