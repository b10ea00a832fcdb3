// Templates of labels, texts and tables have the leaders of the annotation that they are the template of.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDftLeader.h"
#include "KOVIDibTemplateGetMain.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVUnicodeString.h"

namespace {

/// One interface of a template, answered by the annotation that it has now.
template <class I> class KOVMainAnnotation : public I {
public:
    using I::I;

protected:
    KOVHandle<I> GetMain()
    {
        KOVBaseUnknown_var main;
        if (const KOVIDibTemplateGetMain_var holder = this) holder->GetMain(main);
        const KOVHandle<I> annotation = main;
        return KOVCheckHandle(annotation) ? annotation : nullptr;
    }
    template <class... Parameters, class... Values>
    HRESULT Ask(HRESULT (I::*operation)(Parameters...), Values&&... values)
    {
        const KOVHandle<I> main = GetMain();
        return main ? ((*main).*operation)(values...) : E_UNEXPECTED;
    }
};

class KOVEPLMDftElementWithLeader : public KOVMainAnnotation<KOVIDftElementWithLeader> {
    using I = KOVIDftElementWithLeader;

public:
    using KOVMainAnnotation::KOVMainAnnotation;

    HRESULT GetNbLeader(int& count) override { return Ask(&I::GetNbLeader, count); }
    HRESULT GetLeader(int number, KOVIDftLeader_var& leader) override { return Ask(&I::GetLeader, number, leader); }
    HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVIDftLeader_var& leader, KOVSymbolType symbol) override
    {
        return Ask(&I::AddLeader, anchor, head, leader, symbol);
    }
    HRESULT RemoveLeader(int number) override { return Ask(&I::RemoveLeader, number); }
    HRESULT GetAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds, KOVRawColldouble& deltas) override
    {
        return Ask(&I::GetAnchorPoints, points, kinds, deltas);
    }
    HRESULT GetAnchorPoint(int number, KOVMathPoint2D& point) override
    {
        return Ask(&I::GetAnchorPoint, number, point);
    }
    HRESULT SetStandardBehavior(bool standard) override { return Ask(&I::SetStandardBehavior, standard); }
    HRESULT GetStandardBehavior(bool& standard) override { return Ask(&I::GetStandardBehavior, standard); }
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override
    {
        return Ask(&I::SetExtendedLeaderAnchorPointsAvailability, extended);
    }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override
    {
        return Ask(&I::GetExtendedLeaderAnchorPointsAvailability, extended);
    }
    HRESULT SetAnchorDelta(int number, double delta) override { return Ask(&I::SetAnchorDelta, number, delta); }
    HRESULT GetAnchorDelta(int number, double& delta) override { return Ask(&I::GetAnchorDelta, number, delta); }
    HRESULT SlideAlongLeader(double dx, double dy) override { return Ask(&I::SlideAlongLeader, dx, dy); }
    HRESULT SetAnchorSymbol(DftAnchorSymbol symbol) override { return Ask(&I::SetAnchorSymbol, symbol); }
    HRESULT GetAnchorSymbol(DftAnchorSymbol& symbol) override { return Ask(&I::GetAnchorSymbol, symbol); }
    HRESULT GetLineProperties(KOVBaseUnknown_var& properties) override
    {
        return Ask(&I::GetLineProperties, properties);
    }
    HRESULT GetSubSet(const KOVUnicodeString& name, const IID& interfaceId, KOVBaseUnknown_var& subSet) override
    {
        return Ask(&I::GetSubSet, name, interfaceId, subSet);
    }
    HRESULT IsBlankingLeaderOnBBoxActive(bool&) override { return E_NOTIMPL; }
    HRESULT SetBlankingLeaderOnBBoxMode(bool) override { return E_NOTIMPL; }
};

class KOVEPLMDrwEltWithLeader : public KOVMainAnnotation<KOVIDrwEltWithLeader> {
    using I = KOVIDrwEltWithLeader;

public:
    using KOVMainAnnotation::KOVMainAnnotation;

    KOVIDrwLeader_var GetLeader(int number) override
    {
        const KOVIDrwEltWithLeader_var main = GetMain();
        return main ? main->GetLeader(number) : nullptr;
    }
    /// Negative when there is no annotation.
    int GetNbLeader() override
    {
        const KOVIDrwEltWithLeader_var main = GetMain();
        return main ? main->GetNbLeader() : int{E_UNEXPECTED};
    }
    void AddLeader(const KOVIDrwLeader_var& leader) override
    {
        if (const KOVIDrwEltWithLeader_var main = GetMain()) main->AddLeader(leader);
    }
    HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVSymbolType symbol, KOVIDrwLeader_var& leader) override
    {
        const KOVIDrwEltWithLeader_var main = GetMain();
        return main ? main->AddLeader(anchor, head, symbol, leader) : E_UNEXPECTED;
    }
    void RemoveLeader(int number) override
    {
        if (const KOVIDrwEltWithLeader_var main = GetMain()) main->RemoveLeader(number);
    }
    void RemoveLeader(const KOVIDrwLeader_var& leader) override
    {
        if (const KOVIDrwEltWithLeader_var main = GetMain()) main->RemoveLeader(leader);
    }
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool extended) override
    {
        return Ask(&I::SetExtendedLeaderAnchorPointsAvailability, extended);
    }
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& extended) override
    {
        return Ask(&I::GetExtendedLeaderAnchorPointsAvailability, extended);
    }
    void GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& available) override
    {
        if (const KOVIDrwEltWithLeader_var main = GetMain()) main->GetLeaderAnchorPoints(points, available);
    }
    KOVMathPoint2D GetLeaderAnchorPoint(int number) override
    {
        const KOVIDrwEltWithLeader_var main = GetMain();
        return main ? main->GetLeaderAnchorPoint(number) : KOVMathPoint2D();
    }
    HRESULT GetAnchorDeltas(KOVRawColldouble& deltas) override { return Ask(&I::GetAnchorDeltas, deltas); }
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override
    {
        return Ask(&I::GetAnchorDeltasAndVectors, deltas, vectors);
    }
    HRESULT IsBlankingLeaderOnBBoxActive(bool& active) override
    {
        return Ask(&I::IsBlankingLeaderOnBBoxActive, active);
    }
    HRESULT SetBlankingLeaderOnBBoxMode(bool active) override { return Ask(&I::SetBlankingLeaderOnBBoxMode, active); }
};

} // namespace

KOV_BOA(KOVIDftElementWithLeader, KOVEPLMDftElementWithLeader, "PCCMemDIFLabelTemplate", "PCCMemDIFTextTemplate",
        "PCCMemDIFTableTemplate")
KOV_BOA(KOVIDrwEltWithLeader, KOVEPLMDrwEltWithLeader, "PCCMemDIFLabelTemplate", "PCCMemDIFTextTemplate",
        "PCCMemDIFTableTemplate")
