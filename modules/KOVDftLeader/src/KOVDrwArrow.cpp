// The straight arrow of older documents: its ends, which may be tied to elements, and its build.
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibTolerances.h"
#include "KOVIAnnProjectedGeom.h"
#include "KOVIDrwArrow.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwArrow.h"
#include "KOVLeaderAssociations.h"
#include "KOVSheetView.h"
#include "KOVSpecObjectExt.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVISpecObject.h"
#include "TIELifeCycleObject.h"
#include <cmath>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// What an arrow keeps of one of its ends.
struct End {
    // These are attribute keys, not values. They let one piece of code serve both ends; the
    // coordinates themselves stay in the feature.
    const KOVISpecAttrKey *x, *y, *position;
};
End GetHead() { return {Keys::DrwArrowXHead, Keys::DrwArrowYHead, Keys::DrwArrowHeadAssocPos}; }
End GetBottom() { return {Keys::DrwArrowXBottom, Keys::DrwArrowYBottom, Keys::DrwArrowBottomAssocPos}; }

KOVMathPoint2D ReadPoint(KOVISpecAttrAccess& arrow, const End& end)
{
    return {arrow.GetDouble(end.x), arrow.GetDouble(end.y)};
}

void WritePoint(KOVISpecAttrAccess& arrow, const End& end, const KOVMathPoint2D& point)
{
    arrow.SetDouble(end.x, point.GetX());
    arrow.SetDouble(end.y, point.GetY());
}

// The feature's side of the arrow: rebuilding and removal. It shares no members with KOVEDrwArrow;
// the two meet in the attributes of the feature, which both reach through the same End keys.
class KOVDrwArrow : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;

    /// An end whose element can't be found any more stays where it is.
    int Build() override
    {
        const KOVISpecAttrAccess_var arrow(this);
        for (const End& end : {GetBottom(), GetHead()}) {
            const KOVIDrwAssociativePosition_var position = arrow->GetSpecObject(end.position);
            KOVMathPoint2D point;
            // The conditions run from left to right: a free end has no position, a position may
            // have lost its element, and the point may fail to be computed. In each case the
            // stored coordinates stay, and the other end is still handled.
            if (position && KOVFollow(position) && Succeeded(position->GetPoint(point))) WritePoint(*arrow, end, point);
        }
        // Sent after both ends are written, so that whoever reacts reads the new coordinates. It's
        // sent even if neither end moved.
        KOVAnnModelToolbox::DispatchModify(GetImpl());
        return S_OK;
    }
    void remove(int mode) override
    {
        // The event goes out before the base class removes the arrow, while the feature can still
        // be asked about.
        KOVDibModelerUndoRedoServices::DispatchDibDeletionEvent(GetImpl());
        KOVSpecObjectExt::remove(mode);
    }
};

// The arrow's interface for callers. Methods for head and bottom come in pairs that differ just in
// the End they hand to the private helpers, so a change to a helper affects both ends.
class KOVEDrwArrow : public KOVIDrwArrow {
public:
    using KOVIDrwArrow::KOVIDrwArrow;

    HRESULT GetStandard(KOVIDrwStandard_var& standard) override
    {
        return KOVAnnModelToolbox::GetStandard(GetImpl(), standard);
    }
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        return KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
    }

    void GetBottomPoint(double& x, double& y) override { GetPoint(GetBottom(), x, y); }
    void SetBottomPoint(double x, double y, KOVBaseUnknown* element) override { Move(GetBottom(), {x, y}, element); }
    void GetHeadPoint(double& x, double& y) override { GetPoint(GetHead(), x, y); }
    void SetHeadPoint(double x, double y, KOVBaseUnknown* element) override { Move(GetHead(), {x, y}, element); }

    KOVIDrwAssociativePosition_var GetBottomAssociativePosition() override { return GetPosition(GetBottom()); }
    KOVIDrwAssociativePosition_var GetHeadAssociativePosition() override { return GetPosition(GetHead()); }
    void SetBottomAssociativePosition(KOVBaseUnknown* position) override { SetPosition(GetBottom(), position); }
    void SetHeadAssociativePosition(KOVBaseUnknown* position) override { SetPosition(GetHead(), position); }

    int GetArrowStyle() override { return attributes_.GetInteger(Keys::DrwArrowArrowStyle); }
    void SetArrowStyle(int style) override { attributes_.SetInteger(Keys::DrwArrowArrowStyle, style); }
    double GetArrowLength() override { return attributes_.GetDouble(Keys::DrwArrowArrowLength); }
    void SetArrowLength(double length) override
    {
        // A length at or beyond the limit, of either sign, is ignored and the old one kept; so is
        // a value that isn't a number, because the comparison is then false.
        if (std::abs(length) < GetDibTolerance(DibFarLimit)) attributes_.SetDouble(Keys::DrwArrowArrowLength, length);
    }

private:
    void GetPoint(const End& end, double& x, double& y)
    {
        // These are the stored coordinates; the associative position isn't asked. They're as
        // recent as the last Build or Move.
        x = attributes_.GetDouble(end.x);
        y = attributes_.GetDouble(end.y);
    }
    KOVIDrwAssociativePosition_var GetPosition(const End& end) { return attributes_.GetSpecObject(end.position); }
    void SetPosition(const End& end, KOVBaseUnknown* position)
    {
        // Null, or an object that isn't an associative position, leaves the present one in place,
        // so an end can't be untied this way.
        if (KOVIDrwAssociativePosition_var(position) && !position->IsNull())
            KOVReplaceComponent(this, end.position, KOVISpecObject_var(position));
    }
    void Move(const End& end, KOVMathPoint2D point, KOVBaseUnknown* element);

    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

// Moves an end and, where it has an associative position, ties that to the element given. An end
// without a position just gets new coordinates, and the element isn't used.
void KOVEDrwArrow::Move(const End& end, KOVMathPoint2D point, KOVBaseUnknown* element)
{
    if (!point.IsFinite()) return;
    // A displacement that the sheet view doesn't count as a step ends here, before the element is
    // looked at, so neither the tie nor the coordinates change.
    if (!KOVGetSheetView(this).IsStep(point - ReadPoint(attributes_, end))) return;
    if (const KOVIDrwAssociativePosition_var position = GetPosition(end)) {
        // What the position follows from now on. A given element is followed unless it is
        // projected geometry, which leaves this null. Without one, the present element is kept if
        // the tie isn't broken; a broken tie is given up.
        KOVBaseUnknown_var followed;
        if (element)
            followed = KOVIAnnProjectedGeom_var(element) ? nullptr : KOVISpecObject_var(element);
        else if (!position->IsBroken())
            position->GetElement(followed);
        // The connection is set before the point, so that the point is placed with respect to the
        // element now followed.
        position->SetConnectionData(followed, nullptr);
        position->SetPoint(point, false);
        // The point is read back because the position has the last word on it. The stored
        // coordinates then match what Build gets when it asks the same position.
        position->GetPoint(point);
    }
    WritePoint(attributes_, end, point);
}

} // namespace

// The type name has to be the same in these four lines, so that one feature answers to all the
// interfaces: three through KOVDrwArrow and one through KOVEDrwArrow.
KOV_TIE(KOVISpecObject, KOVDrwArrow, "DrwArrow")
KOV_TIE(KOVIBuild, KOVDrwArrow, "DrwArrow")
KOV_TIE(LifeCycleObject, KOVDrwArrow, "DrwArrow")
KOV_BOA(KOVIDrwArrow, KOVEDrwArrow, "DrwArrow")
