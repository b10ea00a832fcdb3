/*
 * Compares geometry in tests: points by the distance between them, boxes side by side. The checks
 * are EXPECT ones, so a miss is reported with the caller's text and the test runs on.
 */
#pragma once
#include "KOV2DGeometry.h"
#include "KOVMath2D.h"
#include "KOVMath3D.h"
#include <gtest/gtest.h>
#include <string>

// Points and boxes that lie where they should, but for what a computation loses.

inline void ExpectNear(const KOVMathPoint2D& found, const KOVMathPoint2D& expected, const std::string& what = {},
                       double tolerance = 1e-6)
{
    EXPECT_LT(found.DistanceTo(expected), tolerance) << what << ": (" << found.GetX() << ", " << found.GetY()
                                                     << "), not (" << expected.GetX() << ", " << expected.GetY() << ")";
}

/// Of something that is drawn.
inline void ExpectNear(KOVMathPoint2Df found, KOVMathPoint2Df expected, const std::string& what = {})
{
    // The fourth argument selects the overload above, so this doesn't call itself. The tolerance
    // is a thousand times wider: a point 0.0005 off passes here but not there.
    ExpectNear(KOVMathPoint2D(found.x, found.y), KOVMathPoint2D(expected.x, expected.y), what, 1e-3);
}

inline void ExpectNear(const KOVMathPoint& found, const KOVMathPoint& expected, const std::string& what = {})
{
    EXPECT_LT(found.DistanceTo(expected), 1e-6)
        << what << ": (" << found.GetX() << ", " << found.GetY() << ", " << found.GetZ() << ")";
}

inline void ExpectBox(const KOV2DBoundingBox& found, const KOV2DBoundingBox& expected, const std::string& what = {})
{
    // Unlike the points' check, a difference equal to the tolerance passes.
    EXPECT_NEAR(found.xmin, expected.xmin, 1e-3) << what;
    EXPECT_NEAR(found.xmax, expected.xmax, 1e-3) << what;
    EXPECT_NEAR(found.ymin, expected.ymin, 1e-3) << what;
    EXPECT_NEAR(found.ymax, expected.ymax, 1e-3) << what;
}
