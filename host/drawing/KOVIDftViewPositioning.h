#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftViewPositioning);
KOV_DECLARE_HANDLE(KOVIDftViewPositioningObserver);

/// Hears of the placement of the view that it lies in.
class KOVIDftViewPositioningObserver : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftViewPositioningObserver, KOVBaseUnknown)
public:
    /// The view was moved, turned or scaled.
    virtual void OnPositioningChanged() = 0;
};

/// The placement of a view on its sheet. Observers are held weakly and count once.
class KOVIDftViewPositioning : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftViewPositioning, KOVBaseUnknown)
public:
    virtual HRESULT Register(const KOVIDftViewPositioningObserver_var& observer) = 0;
    virtual HRESULT Unregister(const KOVIDftViewPositioningObserver_var& observer) = 0;
    /// Position in millimetres of the sheet, angle in radians; E_INVALIDARG for a scale that is not above 0.
    virtual HRESULT SetPositioning(double x, double y, double angle, double scale) = 0;
};
