#pragma once
#include "KOVInterface.h"
#include "KOVMath2D.h"

class KOVMathPoint; // left out, so that {x, y} is a point in the plane
KOV_DECLARE_HANDLE(KOVIAnnAssociativityManager);
KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);
enum KOVAssPositioningBehavior : int;
enum KOVAssProjectingMode : int;

/// Makes and removes the associations of an annotation or a leader, which keeps them in its attributes.
class KOVIAnnAssociativityManager : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnAssociativityManager, KOVBaseUnknown)
public:
    /// Replaces the present association. Unless the point is kept, it goes to the element.
    virtual HRESULT CreateAssociativePosition(const KOVMathPoint2D& point, KOVBaseUnknown* element, bool keepPoint,
                                              KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode,
                                              KOVIDrwAssociativePosition_var& position) = 0;
    virtual HRESULT CreateAssociativePosition(const KOVMathPoint& point, KOVBaseUnknown* element, bool keepPoint,
                                              KOVAssPositioningBehavior behavior, KOVAssProjectingMode mode,
                                              KOVIDrwAssociativePosition_var& position) = 0;
    virtual HRESULT CreateAssociativeOrientation(const KOVMathPoint2D& point, KOVBaseUnknown* element,
                                                 KOVAssProjectingMode mode,
                                                 KOVIDrwAssociativeOrientation_var& orientation) = 0;
    virtual HRESULT CreateAssociativeOrientation(const KOVMathPoint& point, KOVBaseUnknown* element,
                                                 KOVAssProjectingMode mode,
                                                 KOVIDrwAssociativeOrientation_var& orientation) = 0;
    /// Any code but S_OK: the point has no projection on the element.
    virtual HRESULT ProjectOnElement(KOVBaseUnknown* element, const KOVMathPoint2D& point,
                                     KOVMathPoint2D& projected) = 0;
    virtual HRESULT RemoveAssociativePosition() = 0;
    virtual HRESULT RemoveAssociativeOrientation() = 0;
};
