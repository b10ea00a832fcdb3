/*
 * Builds a drawing annotation that may follow elements with its position and its orientation, and
 * moves it together with its leaders. Build goes through position, orientation and leaders in
 * rounds, because a leader can move the annotation after the others have been built. Ties are
 * reached through GetAssociativePosition and GetAssociativeOrientation, which leave the handle as
 * it was for a proxy reference, so callers test the handle. The angle that an element gives goes
 * through ManageOrientableImpact, both in a build and in DoMove, and ends in SetOrientation. It is
 * in radians until that last step, which stores degrees.
 */
#include "KOVDrwAnnotationAdapter.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLeaders.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVAssPositioningBehavior.h"
#include "KOVAssProjectingMode.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwTextModify.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIActivate.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnElementWithShapes.h"
#include "KOVIAnnOrientedElement.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeader.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVLeaderSide.h"
#include "KOVMathConstant.h"
#include "KOVTiedElement.h"
#include <utility>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// The direction of an element at a point, as an angle from the x axis in (-pi, pi]; false when it has none there.
bool GetElementAngle(const KOVIDrwAssociativeOrientation_var& orientation, const KOVMathPoint2D& point,
                     double reference, int& mode, double& angle)
{
    KOVIAnnOrientedElement_var element;
    if (Failed(orientation->GetOrientedElement(element)) || !element) return false;
    KOVListValKOVMathPoint2D points;
    KOVListValKOVMathDirection2D directions;
    // Here mode is the caller's own variable, so if the element answers another mode,
    // ManageOrientableImpact goes on with that one.
    if (!element->ComputeDirections(point, reference, points, directions, orientation->GetProjectingMode(), mode))
        return false;
    // The list counts from 1. A zero vector has no direction to take an angle from.
    if (directions.IsEmpty() || directions[1] == KOVMathVector2D()) return false;
    angle = KOVMathI2D.GetAngleTo(directions[1]);
    return true;
}

bool IsVertical(double angle) { return std::abs(std::abs(angle) - KOVPIBY2) <= GetDibTolerance(DibAngle); }

/// One of the features that an annotation is tied by.
template <class I> HRESULT GetAssociation(KOVBaseUnknown* annotation, const KOVISpecAttrKey* key, KOVHandle<I>& found)
{
    return KOVReadAttribute(annotation, key, found);
}

/// The element that an association refers to, with its mode; E_FAIL without one.
template <class I>
HRESULT GetAssociatedElement(const KOVHandle<I>& association, KOVBaseUnknown_var& element, KOVAssProjectingMode& mode)
{
    // Set at once, so that it is the default on failure as well, whereas element is written only
    // on success.
    mode = KOVAssProjectingDefault;
    KOVBaseUnknown_var found;
    if (!association || Failed(association->GetElement(found)) || !found) return E_FAIL;
    element = found;
    mode = association->GetProjectingMode();
    return S_OK;
}

/// How often an annotation is built at most until all that hangs on it rests.
constexpr int Patience = 10;

} // namespace

// --- build

int KOVDrwAnnotationAdapter::Build()
{
    // In older documents the first question renews what is stored, which must not wait until the annotation is drawn.
    int inactive = 0;
    if (const KOVIActivate_var activity = this) activity->IsInactive(inactive);
    if (const KOVI2DGeoVisu_var visu = this) visu->SetRepNotUpToDate(); // which leaders would be measured by
    // Leaders that are aligned with an element move the annotation, and what it follows may have another place for it.
    for (int rounds = 1; rounds <= Patience; ++rounds) {
        // The position comes first because BuildOrientation takes the element's angle at it. The
        // leaders come last, as they may move the annotation again.
        BuildPosition();
        BuildOrientation();
        if (rounds == Patience) KOVMeasureSides(this); // they can't all be as long as they were
        // False ends the rounds: nothing has to be built again, or the annotation is gone.
        if (!BuildLeaders()) break;
    }
    for (const KOVISpecObject_var leader : KOVGet3DLeaders(this))
        if (leader) leader->Build();
    if (KOVIAnnElementWithShapes_var shapes = this) shapes->UpdateShapes(10);
    return 0;
}

bool KOVDrwAnnotationAdapter::IsTied()
{
    KOVIDrwAssociativePosition_var position;
    KOVIDrwAssociativeOrientation_var orientation;
    GetAssociativePosition(position);
    GetAssociativeOrientation(orientation);
    return position || orientation;
}

void KOVDrwAnnotationAdapter::BuildPosition()
{
    KOVIDrwAssociativePosition_var position;
    GetAssociativePosition(position);
    if (!position) return;
    if (!position->IsBroken()) position->Update();
    // Update can break the tie, so this is asked a second time. A broken tie is deleted and the
    // stored position stays.
    if (position->IsBroken()) {
        KOVAnnModelToolbox::DeleteSpec(position.GetObject());
        return;
    }
    KOVMathPoint2D point;
    if (Succeeded(position->GetPoint(point))) GoTo(point);
}

void KOVDrwAnnotationAdapter::GoTo(const KOVMathPoint2D& point)
{
    // Compares with the stored values, since GetPosition would answer the point of the tie and so
    // find no difference. An equal point ends here, which spares another measuring of the sides.
    const KOVISpecAttrAccess_var attributes(this);
    const bool isThere = attributes && point.GetX() == attributes->GetDouble(Keys::DrwAnnotationAnnPositionX) &&
                         point.GetY() == attributes->GetDouble(Keys::DrwAnnotationAnnPositionY);
    if (isThere) return;
    // Written directly and not by SetPosition: a build asks no extension and tells no listeners of
    // a move.
    ValuatePosition(point);
    KOVMeasureSides(this);
}

void KOVDrwAnnotationAdapter::BuildOrientation()
{
    KOVIDrwAssociativeOrientation_var orientation;
    GetAssociativeOrientation(orientation);
    if (!orientation) return;
    SetOrientationReference(1);

    const KOVSidesKeepTheirLengths wanted(this); // when the annotation turns
    double x = 0, y = 0, angle = 0;
    if (!orientation->IsBroken()) {
        GetPosition(x, y);
        // Read before Update, so that ManageOrientableImpact gets the direction from before as the
        // reference for the new one.
        orientation->GetAngleAtPoint({x, y}, angle);
        orientation->Update();
    }
    if (orientation->IsBroken())
        KOVAnnModelToolbox::DeleteSpec(orientation.GetObject());
    else
        ManageOrientableImpact(orientation, {x, y}, angle);
}

bool KOVDrwAnnotationAdapter::BuildLeaders()
{
    // In a tied annotation the position or orientation was built before the first leader, so a
    // move by that leader already asks for another round.
    bool isMoved = false, isAnotherBuilt = IsTied();
    for (const KOVISpecObject_var leader : KOVGetLeaders(this)) {
        if (!KOVCheckHandle(leader)) continue;
        double formerX = 0, formerY = 0, x = 0, y = 0;
        GetPosition(formerX, formerY);
        leader->Build();
        if (IsNull()) return false;
        GetPosition(x, y);
        // Only a move after something else was built counts. Untied with two leaders, a move from
        // (0, 0) to (2, 0) by the first is ignored, as the second is built at the new place; a
        // move by the second leaves the first behind and gives true.
        if (std::exchange(isAnotherBuilt, true) && (x != formerX || y != formerY)) isMoved = true;
    }
    return isMoved;
}

// --- associativity

HRESULT KOVDrwAnnotationAdapter::GetAssociativePosition(KOVIDrwAssociativePosition_var& position)
{
    // S_FALSE passes for success, so the result doesn't tell whether position was filled; the
    // handle does.
    if (IsAReferenceForProxy()) return S_FALSE;
    return GetAssociation(this, Keys::DrwAnnotationAssocPos, position);
}

HRESULT KOVDrwAnnotationAdapter::GetAssociativeOrientation(KOVIDrwAssociativeOrientation_var& orientation)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    return GetAssociation(this, Keys::DrwAnnotationAssocOri, orientation);
}

HRESULT KOVDrwAnnotationAdapter::GetAssociativePosition(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    KOVIDrwAssociativePosition_var position;
    GetAssociativePosition(position);
    return GetAssociatedElement(position, element, mode);
}

HRESULT KOVDrwAnnotationAdapter::GetAssociativeOrientation(KOVBaseUnknown_var& element, KOVAssProjectingMode& mode)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    KOVIDrwAssociativeOrientation_var orientation;
    GetAssociativeOrientation(orientation);
    return GetAssociatedElement(orientation, element, mode);
}

HRESULT KOVDrwAnnotationAdapter::SetAssociativePosition(const KOVIDrwAssociativePosition_var& position)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    return KOVReplaceComponent(this, Keys::DrwAnnotationAssocPos, position);
}

HRESULT KOVDrwAnnotationAdapter::SetAssociativeOrientation(const KOVIDrwAssociativeOrientation_var& orientation)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    if (orientation.IsNull()) return E_FAIL;
    KOVBaseUnknown_var element;
    orientation->GetElement(element);
    // An annotation must not depend on itself. The overloads that take an element answer S_FALSE
    // for the same case.
    if (KOVWouldFollowItself(this, element)) return E_FAIL;
    return KOVReplaceComponent(this, Keys::DrwAnnotationAssocOri, orientation);
}

HRESULT KOVDrwAnnotationAdapter::SetAssociativePosition(KOVBaseUnknown* element, double, bool keepPosition,
                                                        KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    if (!element || element->IsNull()) return E_INVALIDARG;
    if (KOVWouldFollowItself(this, element)) return S_FALSE;
    KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;

    double x = 0, y = 0;
    GetPosition(x, y);
    KOVMathPoint2D point(x, y), projected;
    const bool isProjected = !keepPosition && manager->ProjectOnElement(element, point, projected) == S_OK;
    if (isProjected) point = projected;

    KOVIDrwAssociativePosition_var position;
    const HRESULT result = manager->CreateAssociativePosition(point, element, keepPosition, behavior, mode, position);
    if (Failed(result)) {
        // Without a tie the annotation still goes to its projection on the element, by SetPosition
        // and thus with the extension's consent. With keepPosition it stays where it is.
        if (isProjected) SetPosition(point.GetX(), point.GetY());
        return result;
    }
    if (!KOVCheckPointer(position.Get())) return E_UNEXPECTED;
    if (Succeeded(position->GetPoint(point))) GoTo(point);
    return result;
}

HRESULT KOVDrwAnnotationAdapter::SetAssociativeOrientation(KOVBaseUnknown* element, KOVAssProjectingMode mode)
{
    if (IsAReferenceForProxy()) return S_FALSE;
    if (!KOVCheckPointer(element) || element->IsNull()) return E_INVALIDARG;
    if (KOVWouldFollowItself(this, element)) return S_FALSE;
    KOVIAnnAssociativityManager_var manager(this);
    if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
    double x = 0, y = 0;
    GetPosition(x, y);
    KOVIDrwAssociativeOrientation_var orientation;
    return manager->CreateAssociativeOrientation(KOVMathPoint2D(x, y), element, mode, orientation);
}

HRESULT KOVDrwAnnotationAdapter::RemoveAssociativePosition()
{
    if (IsAReferenceForProxy()) return S_FALSE;
    KOVIAnnAssociativityManager_var manager(this);
    return KOVCheckHandle(manager) ? manager->RemoveAssociativePosition() : E_UNEXPECTED;
}

HRESULT KOVDrwAnnotationAdapter::RemoveAssociativeOrientation()
{
    if (IsAReferenceForProxy()) return S_FALSE;
    KOVIAnnAssociativityManager_var manager(this);
    return KOVCheckHandle(manager) ? manager->RemoveAssociativeOrientation() : E_UNEXPECTED;
}

// --- orientation

void KOVDrwAnnotationAdapter::DoGetAngleForOrientableImpact(int mode, double& angle)
{
    // Turns by pi an angle that would put the annotation upside down. The limits are not symmetric
    // here: -pi/2 lies below 0.001 - pi/2 and becomes pi/2, while pi/2 stays, so vertical
    // annotations read in one direction. An angle of 100 degrees becomes -80.
    if (mode >= 4) {
        constexpr double Margin = 0.001;
        if (angle > KOVPIBY2 + Margin)
            angle -= KOVPI;
        else if (angle < Margin - KOVPIBY2)
            angle += KOVPI;
    } else if (mode == 3) {
        // Here both verticals lie inside the limits and stay as they are, so pi/2 and -pi/2 remain
        // different; 100 degrees still becomes -80. Modes below 3 leave the angle alone.
        const double limit = KOVPIBY2 + GetDibTolerance(DibAngle);
        if (angle < -limit) angle += KOVPI;
        if (angle > limit) angle -= KOVPI;
    }
}

void KOVDrwAnnotationAdapter::ManageOrientableImpact(const KOVIDrwAssociativeOrientation_var& orientation,
                                                     const KOVMathPoint2D& point, double angle)
{
    if (!KOVCheckHandle(orientation)) return;
    int mode = 0;
    orientation->GetOrientationMode(mode);
    double turned = 0;
    if (!GetElementAngle(orientation, point, angle, mode, turned)) return;

    if (mode < 3) {
        double upsideDown = KOVPI;
        // Tries the rule on pi instead of asking for the kind of annotation: the one above turns
        // it to 0, so the annotation stays readable, while a rule that leaves pi alone lets it
        // turn fully.
        DoGetAngleForOrientableImpact(3, upsideDown);
        const bool staysReadable = upsideDown != KOVPI; // other kinds go all the way round with their element
        if (staysReadable && orientation->IsVerticalFlipGuarded()) {
            const double current = GetOrientation() * KOVDegreeToRadian;
            // An annotation at 90 degrees keeps its angle when the element now gives -pi/2: both
            // are vertical and the product is negative. Without this it would flip over.
            if (IsVertical(current) && IsVertical(turned) && current * turned < 0) return;
        }
        mode = 3;
    }
    DoGetAngleForOrientableImpact(mode, turned);
    SetOrientation(turned * KOVRadianToDegree);
}

// --- move

bool KOVDrwAnnotationAdapter::IsMoveAuthorized()
{
    // One leader is enough to refuse the move: it has a single point and an orientation tie that
    // yields no oriented element.
    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this)) {
        if (!leader || leader->GetNbPoints() != 1) continue;
        const KOVIDrwAssociativeOrientation_var orientation = leader->GetAssociativeOrientation();
        KOVIAnnOrientedElement_var oriented;
        if (orientation && orientation->GetOrientedElement(oriented) != S_OK) return false;
    }
    return true;
}

bool KOVDrwAnnotationAdapter::MovePosition(double dx, double dy, KOVMathPoint2D& position)
{
    if (!IsMoveAuthorized()) return false;
    KOVISpecAttrAccess_var attributes(this);
    if (!attributes) return false;
    // Adds to the stored coordinates, not to those of a tie that GetPosition would answer.
    double x = attributes->GetDouble(Keys::DrwAnnotationAnnPositionX) + dx;
    double y = attributes->GetDouble(Keys::DrwAnnotationAnnPositionY) + dy;
    if (Failed(SetPosition(x, y))) return false;
    GetPosition(x, y); // where the annotation really went
    position.SetCoord(x, y);
    return true;
}

void KOVDrwAnnotationAdapter::AnnounceMove(const KOVMathPoint2D& position)
{
    // The third row holds the new place itself, not the shift: at (12, 4) it is 12, 4, 1, 0.
    const float matrix[4][4] = {
        {1, 0, 0, 0}, {0, 1, 0, 0}, {float(position.GetX()), float(position.GetY()), 1, 0}, {0, 0, 0, 0}};
    KOVHandle<KOVDrwTextModify> moved(new KOVDrwTextModify(this, matrix));
    KOVAnnModelToolbox::DispatchNotification(this, *moved);
}

void KOVDrwAnnotationAdapter::DoMove(double dx, double dy)
{
    KOVMathPoint2D position;
    if (!MovePosition(dx, dy, position)) return;

    KOVIDrwAssociativeOrientation_var orientation;
    GetAssociativeOrientation(orientation);
    // A tied orientation can give another angle at the new place, so a general modification is
    // announced instead of a plain move.
    if (orientation) {
        double reference = 0;
        orientation->GetAngleAtPoint(position, reference);
        ManageOrientableImpact(orientation, position, reference); // as its build turns it
        KOVAnnModelToolbox::DispatchModify(this);
    } else {
        AnnounceMove(position);
    }

    for (const KOVIDrwLeader_var& leader : KOVGetLeaders(this)) {
        // Only leaders with an orientation tie are built again, after the annotation has got its
        // place and angle.
        if (!leader || !leader->GetAssociativeOrientation()) continue;
        if (KOVISpecObject_var feature = leader) feature->Build();
    }
}
