#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftAnnotationAppExtension);
KOV_DECLARE_HANDLE(KOVIDftLeader);

/// An application's say in the life of an annotation that it extends. A failure from a check refuses the change; the
/// other notices come after it.
class KOVIDftAnnotationAppExtension : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDftAnnotationAppExtension, KOVBaseUnknown)
public:
    // Both checks may also put another value in place of the wanted one. Angles are in degrees.
    virtual HRESULT CheckPositionChange(double& x, double& y) = 0;
    virtual void PositionChanged(double x, double y) = 0;
    virtual HRESULT CheckOrientationChange(double& angle) = 0;
    virtual void OrientationChanged(double angle) = 0;

    virtual HRESULT CheckAddLeader(int anchor) = 0;
    virtual void LeaderAdded(const KOVIDftLeader_var& leader, int anchor) = 0;
    virtual HRESULT CheckRemoveLeader(const KOVIDftLeader_var& leader) = 0;
    virtual void LeaderRemoved() = 0;
    virtual HRESULT CheckModifyLeader(const KOVIDftLeader_var& leader) = 0;
    virtual void LeaderModified(const KOVIDftLeader_var& leader) = 0;

    // What an editor may offer. The leader in question can be null.
    virtual bool IsAddLeaderAllowed(const KOVIDftLeader_var& leader, int index) = 0;
    virtual bool IsRemoveLeaderAllowed(const KOVIDftLeader_var& leader) = 0;
    virtual bool IsLeaderSymbolAllowed(const KOVIDftLeader_var& leader, int symbol) = 0;
    virtual bool IsApplicationZoneAllowed(const KOVIDftLeader_var& leader, int zone) = 0;
    /// Whether a symbol without content shows the picture for that.
    virtual bool IsEmptySymbolPictureAllowed() = 0;
};
