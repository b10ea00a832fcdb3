#pragma once
#include "KOV2DGeometry.h"
#include "KOVInterface.h"
#include "KOVMath2D.h"
#include "KOVUnicodeString.h"
#include <optional>

KOV_DECLARE_HANDLE(KOVIDrwEltWithLeader);

/// Where the leaders of texts, balloons, tables and symbols end, and where the frame interrupts them. Anchor points
/// count from 1, standards go by their name.
class KOVDrwEltWithLeaderToolbox {
public:
    /// Adds to the gaps of a leader the stretches that lie inside the frame. The corners of its box run from the lower
    /// left one counter-clockwise; more than four are its outline. E_FAIL, and nothing is changed, without points or
    /// with less than three corners.
    static HRESULT AddInterruptionsForLeaderBlanking(const KOVListValKOVMathPoint2D& line, KOVRawColldouble& gaps,
                                                     const KOVListValKOVMathPoint2D& corners, int frameType);

    /// The anchor points that an element offers around the box of its text, at most nine. `gap` keeps leaders off a
    /// text without frame; a frame may say how far its ends reach.
    static KOVListVal<KOVMathPoint2Df> GetAvailableLeaderAnchorPoints(const KOVIDrwEltWithLeader_var& element,
                                                                      const KOV2DBoundingBox& box,
                                                                      const KOVUnicodeString& standard, float gap,
                                                                      int frameType,
                                                                      std::optional<float> endLength = {});
    /// The directions in which leaders leave the anchor points; (0, 0): none. A text without deltas gets the default
    /// ones.
    static void GetAvailableLdrAncDandV(const KOVIDrwEltWithLeader_var& element, int frameType,
                                        KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors);

    /// Lengthens a leader by its shoulder and its end on the element. An `anchor` that there isn't, such as 0, takes
    /// the one nearest to the last point. The corners are two, lower left and upper right, or all four; the line and
    /// the deltas have the same unit. Answers the shoulder's number among the line's points and the anchor point;
    /// E_FAIL for input that doesn't fit together. S_OK with a shoulder of 0: the element has no anchor point to end
    /// at.
    static HRESULT AddLeaderEndPointsForTextAndLabel(const KOVIDrwEltWithLeader_var& element, int frameType, int anchor,
                                                     const KOVUnicodeString& standard, float gap,
                                                     const KOVListValKOVMathPoint2D& corners,
                                                     const KOVRawColldouble& deltas,
                                                     const KOVListValKOVMathDirection2D& vectors,
                                                     KOVListValKOVMathPoint2D& line, int& shoulder, int& usedAnchor,
                                                     std::optional<float> endLength = {});

    /// Gives the element anchor points all around, or those of the standard, of which each leader then takes the
    /// nearest.
    static HRESULT SetExtendedLeaderAnchorPointsAvailability(const KOVIDrwEltWithLeader_var& element, bool extended);
};
