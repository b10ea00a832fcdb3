#pragma once
#include "KOVDrwAnnotationAdapter.h"

KOV_DECLARE_HANDLE(KOVDrwTable2DBagRep);

/// What a table does as an annotation.
class KOVDrwTable : public KOVDrwAnnotationAdapter {
public:
    using KOVDrwAnnotationAdapter::KOVDrwAnnotationAdapter;

    const char* GetAnnotationTypeName() { return "AnnTable"; }
    int Build() override;
    /// The application that watches over the table may refuse it. An error of the update is dropped.
    int Update(const KOVBaseUnknown_var& domain) override;
    void Move(double dx, double dy) override { DoMove(dx, dy); }
    void RemoveComponent(const KOVISpecObject_var& component, int mode) override;
    /// The texts of cells only go to the cells of another table: there is a text for each cell.
    HRESULT MoveToList(const KOVISpecObject_var& component, const KOVISpecObject_var& target,
                       const KOVISpecAttrKey* targetList) override;

    void GetTextBox(KOVMathPoint2D& p1, KOVMathPoint2D& p2, KOVMathPoint2D& p3, KOVMathPoint2D& p4);
    HRESULT GetLeaderAnchorPoints(KOVListValKOVMathPoint2D& points, KOVRawCollint& kinds) override;
    HRESULT SetExtendedLeaderAnchorPointsAvailability(bool available) override;
    HRESULT GetExtendedLeaderAnchorPointsAvailability(bool& available) override;
    HRESULT GetAnchorDeltasAndVectors(KOVRawColldouble& deltas, KOVListValKOVMathDirection2D& vectors) override;
    bool IsAReferenceForProxy() override;

    HRESULT GetEventsActivation(bool& active) { return active = areEventsActive_, S_OK; }
    HRESULT SetEventsActivation(bool active) { return areEventsActive_ = active, S_OK; }

private:
    KOVListValKOVMathPoint2D GetCorners(const KOVDrwTable2DBagRep_var& rep);

    bool areEventsActive_ = true;
};
