// A leader in space: its line, where it starts at its annotation, and what its head is tied to.
#include "KOVAnn3DLeaderModelToolbox.h"
#include "KOVAnn3DLeaderToolbox.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnn3DPosition.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftElementWithLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVISpecObject.h"
#include "KOVKeysAnn3DLeader.h"
#include "KOVPointLists.h"

namespace {

namespace Keys = KOVKeySetAnnCatalog;

constexpr const char* MoveMode = "MoveMode";

// Keeps the points of the leader in three parallel lists of x, y and z. Number 1 is the head and
// the highest number lies next to the annotation. Number 0 is the start at the annotation, which
// is not in the lists: it is computed when read, and writing it changes the annotation instead.
class KOVEAnn3DLeader : public KOVIAnn3DLeader {
public:
    using KOVIAnn3DLeader::KOVIAnn3DLeader;

    void SetSymbolType(KOVSymbolType type) override { attributes_.SetInteger(Keys::Ann3DLeaderSymbolType, type); }
    KOVSymbolType GetSymbolType() override
    {
        return KOVSymbolType(attributes_.GetInteger(Keys::Ann3DLeaderSymbolType));
    }
    void SetAnchorPoint(int number) override { attributes_.SetInteger(Keys::Ann3DLeaderAnchorPoint, number); }
    void GetAnchorPoint(int& number, bool& stored) override;
    int GetStoredAnchorPoint() override { return attributes_.GetInteger(Keys::Ann3DLeaderAnchorPoint); }

    void AddPoint(int after, double x, double y, double z) override { GetLists().Insert(after, {x, y, z}); }
    int GetNbPoints() override
    {
        // The mismatch is only reported; the count is still returned.
        if (!GetLists().AreComplete())
            KOVCheckMessage("Problem detected in a Ann3DLeader model : the size of X and Y and Z lists are "
                            "different !!!");
        return GetLists().GetCount();
    }
    KOVListValKOVMathPoint GetPoints() override { return GetLists().GetAll(); }
    // The start is computed anew at each call, so it follows the annotation but costs more than a
    // stored point.
    KOVMathPoint GetPoint(int number) override { return number == 0 ? ComputeStart() : GetLists().Get(number); }
    void SetPoint(int number, double x, double y, double z) override
    {
        if (number == 0)
            SlideStart({x, y, z});
        else
            GetLists().Set(number, {x, y, z});
    }
    void RemovePoint(int number) override
    {
        // A negative number stands for all points at once.
        if (number < 0)
            GetLists().RemoveAll();
        else
            GetLists().Remove(number);
    }

    HRESULT GetTailSymbol(int& symbol) override
    {
        symbol = attributes_.GetInteger(Keys::Ann3DLeaderSymbolTypeTail);
        return S_OK;
    }
    HRESULT SetTailSymbol(int symbol) override
    {
        // Only 0 to 10 are accepted; for other values the stored symbol stays as it was.
        if (!KOVCheckTrue(symbol >= 0 && symbol <= 10)) return E_INVALIDARG;
        return attributes_.SetInteger(Keys::Ann3DLeaderSymbolTypeTail, symbol);
    }
    HRESULT GetMoveMode(bool& mode) override
    {
        // The attribute is looked up by name, and E_FAIL tells that the leader has none, in which
        // case `mode` should not be relied on.
        const KOVISpecAttrKey* key = attributes_.GetAttrKey(MoveMode);
        mode = attributes_.GetInteger(key) != 0;
        return key ? S_OK : E_FAIL;
    }
    // Other success codes are turned into S_OK and other failures into E_FAIL.
    HRESULT SetMoveMode(bool mode) override { return Succeeded(KOVWriteInteger(this, MoveMode, mode)) ? S_OK : E_FAIL; }

    HRESULT SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                   KOVAssProjectingMode mode) override;
    HRESULT GetAssociativePosition(KOVIDrwAssociativePosition_var& position) override
    {
        // Having no association is no failure: S_FALSE comes with a null handle, so callers must
        // test the handle and not just for success.
        position = KOVAnn3DLeaderModelToolbox::GetAssocPos(this);
        return position ? S_OK : S_FALSE;
    }
    HRESULT SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode) override;
    HRESULT GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation) override
    {
        orientation = KOVAnn3DLeaderModelToolbox::GetAssocOrient(this);
        return orientation ? S_OK : S_FALSE;
    }

private:
    KOVPointLists<KOVMathPoint> GetLists()
    {
        // The order of the keys must match that of the coordinates that are passed in as {x, y,
        // z}.
        return {this, {Keys::Ann3DLeaderXList, Keys::Ann3DLeaderYList, Keys::Ann3DLeaderZList}};
    }
    KOVISpecObject_var GetAnnotation() { return KOVISpecObject_var(this)->GetFather(); }
    KOVMathPoint ComputeStart();
    void SlideStart(const KOVMathPoint& point);

    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

// --- start at the annotation

/// A point as it lies in the plane of an annotation.
KOVMathPoint2D Project(const KOVIAnn3DPosition_var& annotation, const KOVMathPoint& point)
{
    KOVMathPlane plane;
    annotation->GetPlane(plane);
    double u = 0, v = 0;
    plane.Project(point, u, v);
    return {u, v};
}

// Gives the anchor that is really used, which may differ from the stored one. The choice is made
// in the plane of the annotation, from the stored number and the leader's last point, the one next
// to the annotation. Without points, or when the annotation lacks an interface, the stored number
// is returned, and `stored` tells whether it is above 0.
void KOVEAnn3DLeader::GetAnchorPoint(int& number, bool& stored)
{
    number = GetStoredAnchorPoint();
    stored = number > 0;
    const int count = GetNbPoints();
    if (count == 0) return;
    const KOVISpecObject_var annotation = GetAnnotation();
    const KOVIDrwEltWithLeader_var element = annotation;
    const KOVIAnn3DPosition_var position = annotation;
    if (!KOVCheckPointer(element.Get()) || !KOVCheckPointer(position.Get())) return;
    const KOVUsedAnchorPoint used = KOVLeaderStarts(element).Find(number, Project(position, GetPoint(count)));
    number = used.number;
    stored = used.isStored;
}

KOVMathPoint KOVEAnn3DLeader::ComputeStart()
{
    KOVDrwLeaderAndArrowVisuData data;
    KOVListValKOVMathPoint points;
    KOVAnn3DLeaderToolbox::ComputeStartPoints(this, GetAnnotation(), nullptr, data, points);
    // The toolbox returns a list of points, of which the last is the start.
    return points.GetAt(points.Size());
}

// Moves the start along the direction in which the leader leaves its anchor. The annotation keeps
// the result as a length for that anchor; the leader itself isn't changed.
void KOVEAnn3DLeader::SlideStart(const KOVMathPoint& point)
{
    const KOVISpecObject_var annotation = GetAnnotation();
    const KOVIDrwEltWithLeader_var element = annotation;
    const KOVIAnn3DPosition_var position = annotation;
    const KOVIDftElementWithLeader_var owner = annotation;
    if (!KOVCheckPointer(element.Get()) || !KOVCheckPointer(position.Get()) || !owner) return;
    std::optional<KOVMathPoint2D> last;
    // A leader without points leaves this empty, and the anchor is then found from the stored
    // number alone.
    if (const int count = GetNbPoints()) last = Project(position, GetPoint(count));
    const KOVUsedAnchorPoint start = KOVLeaderStarts(element).Find(GetStoredAnchorPoint(), last);
    // Only the part along the line counts. With the anchor at (0, 0) and the direction (1, 0), a
    // point at (7, 3) gives 7 and one at (-2, 3) gives -2, which is raised to 0 below, so the
    // start can't be pushed behind its anchor.
    const double length = KOVMathLine2D(start.place, start.direction).Project(Project(position, point));
    // The length goes to the anchor that Find settled on, which need not be the stored one.
    owner->SetAnchorDelta(start.number, KOVStorePulledLength(std::max(length, 0.)));
}

// --- associations

HRESULT KOVEAnn3DLeader::SetAssociativePosition(KOVBaseUnknown* element, KOVAssPositioningBehavior behavior,
                                                KOVAssProjectingMode mode)
{
    if (!KOVCheckPointer(element)) return E_INVALIDARG;
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    if (!GetLists().Has(1)) return E_FAIL; // it has no head
    // Copied before the association is made, so that the old place can be written back afterwards,
    // even when making it failed.
    const KOVMathPoint head = GetPoint(1);
    KOVIDrwAssociativePosition_var position;
    const HRESULT result = manager->CreateAssociativePosition(head, element, false, behavior, mode, position);
    SetPoint(1, head.GetX(), head.GetY(), head.GetZ()); // only the build moves it
    return result;
}

HRESULT KOVEAnn3DLeader::SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode)
{
    const KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    if (!GetLists().Has(1)) return E_FAIL; // it has no head
    KOVIDrwAssociativeOrientation_var orientation;
    // The head is the reference here too, but it isn't written back as it is for a position.
    return manager->CreateAssociativeOrientation(GetPoint(1), element, mode, orientation);
}

} // namespace

KOV_BOA(KOVIAnn3DLeader, KOVEAnn3DLeader, "Ann3DLeader")
