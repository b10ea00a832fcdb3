#pragma once
#include "KOVIDftElementWithLeader.h"

KOV_DECLARE_HANDLE(KOVIDftAnnotationAppExtension);

/// An element with leaders as applications see it. The extensions of 2D symbols, balloons, tables, texts and of leaders
/// themselves derive from it.
class KOVEDftAnnEltWithLeaderExt : public KOVIDftElementWithLeader {
public:
    using KOVIDftElementWithLeader::KOVIDftElementWithLeader;

    HRESULT GetNbLeader(int& count) override;
    HRESULT GetLeader(int number, KOVIDftLeader_var& leader) override;
    HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVIDftLeader_var& leader, KOVSymbolType symbol) override;
    HRESULT RemoveLeader(int number) override;

    HRESULT GetAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds, KOVRawColldouble& deltas) override;
    HRESULT GetAnchorPoint(int number, KOVMathPoint2D& point) override;
    HRESULT SetStandardBehavior(bool standard) override;
    HRESULT GetStandardBehavior(bool& standard) override;
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override;
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override;
    HRESULT SetAnchorDelta(int number, double delta) override;
    HRESULT GetAnchorDelta(int number, double& delta) override;
    HRESULT SlideAlongLeader(double dx, double dy) override;
    HRESULT SetAnchorSymbol(DftAnchorSymbol symbol) override;
    HRESULT GetAnchorSymbol(DftAnchorSymbol& symbol) override;

    HRESULT GetLineProperties(KOVBaseUnknown_var& properties) override;
    HRESULT GetSubSet(const KOVUnicodeString& name, const IID& interfaceId, KOVBaseUnknown_var& subSet) override;
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override;
    HRESULT SetBlankingLeaderOnBBoxMode(bool active) override;

protected:
    virtual HRESULT GetNbAnchorPoints(int& count);
    virtual HRESULT GetDefaultLeaderDelta(double& delta);
    /// Whose application is asked before leaders come and go, and told after it.
    virtual KOVBaseUnknown_var DoGetOsmExtendable() { return this; }
    /// The leaders of an annotation that a proxy shows are left alone.
    virtual bool IsAReferenceForProxy() { return false; }
};
