#pragma once
#include "KOVAnn2DSymbolToolbox.h"
#include "KOVAnnBoxVisuExt.h"
#include "KOVMathTransformation2D.h"

KOV_DECLARE_HANDLE(KOVIAnn2DSymbol);

/// How 2D symbols are drawn. A symbol that moves, or in which something changed, keeps its representation. Its leaders
/// end at its master, or else at its frame.
class KOVEAnn2DSymbolVisuAdapter : public KOVAnnBoxVisuExt {
public:
    using KOVAnnBoxVisuExt::KOVAnnBoxVisuExt;

    bool ModifyRep(const KOVNotification& notification) override;
    HRESULT BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath) override;
    HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) override;

    // What lies in a symbol has a look of its own; what the symbol hands down goes to its content alone.
    void GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values) override;
    void SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;
    void SetAsmGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values) override;

    HRESULT AddLeaderEndPoints(int anchor, const KOVUnicodeString& standard, float gap, const Points& anchorPoints,
                               const KOVRawColldouble& deltas, const Directions& vectors, Points& line, int& shoulder,
                               int& usedAnchor) override;

protected:
    /// Empty for a symbol that is inactive or can't be drawn. Print modes are those of a text's record.
    KOVRep_var BuildSymbolRep(int printMode, const KOVAnn2DSymbolToolbox::Ditto* ditto = nullptr);

    HRESULT CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                         const KOVDrwLeaderAndArrowVisuData& data) override;
    HRESULT DoGetAnnVersion(int& version) override;
    void GetPointsForFrame(const KOV2DBagRep& bag, Points& contour) override;
    void GetPointsForLeader(const KOV2DBagRep& bag, const KOVUnicodeString& standard, bool ofStandard,
                            Points& anchorPoints) override;
    bool IsSubElementSelected(KOV2DBagRep& bag, const KOVPathElement& path, KOVRepPath& repPath) override;

private:
    void SetFrameType(int frameType);
    void AddLines(KOVDrwCpxText2DBagRep& rep);
    void ApplyLookOfFrame(KOVDrwCpxText2DBagRep& rep, bool withFrame);
    void AddExtensionLines(KOVDrwCpxText2DBagRep& rep);

    KOVMathTransformation2D placeForLeaders_; ///< where what the leaders end at lies in the picture
};
