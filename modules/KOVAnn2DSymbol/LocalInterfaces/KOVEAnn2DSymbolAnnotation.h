#pragma once
#include "KOVDrwAnnotationAdapter.h"
#include <tuple>

/// How large a 2D symbol is, and where its leaders end. A symbol takes its box from the frame around it, from its
/// master or from all that it shows.
class KOVEAnn2DSymbolAnnotation : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;

    // What lies in the symbol may stand upright whatever the angle.
    HRESULT SetOrientation(double angle) override;
    HRESULT SetOrientationReference(int reference) override;

    virtual void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4);
    HRESULT GetFrameBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4) override;

    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) override;
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override;
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override;
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override;
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override;

protected:
    /// Angle, scales, mirroring and orientation.
    using Placing = std::tuple<double, double, double, int, int>;

    Placing shownWith_; ///< when the symbol was built last; none once it was changed, as that may be drawn and undone

private:
    void PlaceContentAnew();
};
