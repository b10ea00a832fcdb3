#pragma once
#include "KOVAnnLeadersAnchorAdapt.h"
#include "KOVMath2D.h"

enum KOVDrwFrameType : int;

/// Directions in which leaders leave the anchor points around a frame, in the frame's own axes. Frames without points
/// of their own have two, left and right.
KOVListValKOVMathDirection2D KOVGetFrameAnchorVectors(KOVDrwFrameType frame);

/// The mode of all deltas of an annotation that stores no modes.
int KOVGetDeltaModeOfVersion(KOVIAnnLeadersAnchor& anchors);

/// Anchor points around the frame of an annotation, with deltas and delta-value modes kept on it. A kind says how many
/// there are and which version decides on the modes.
class KOVAnnSpecificLeadersAnchorAdapt : public KOVAnnLeadersAnchorAdapt {
public:
    using KOVAnnLeadersAnchorAdapt::KOVAnnLeadersAnchorAdapt;

    /// Leaves `count` untouched.
    HRESULT GetNbAnchorPoint(int&) override { return E_NOTIMPL; }

protected:
    virtual HRESULT GetLeaderAnchorDelta(int number, double& delta);
    virtual HRESULT SetLeaderAnchorDelta(int number, double delta);
    /// Number 0 sets all. Deltas that were never stored become `fill`; -1 does no more than that, and answers E_FAIL.
    virtual HRESULT SetLeaderAnchorDeltaCommon(int number, double delta, double fill);
    virtual HRESULT IsStandardBehavior(bool& standard);
    virtual bool AreExtendedLeaderAnchorPointsAvailable();
    /// Lets a kind have the anchor points of another frame than its own.
    virtual void DoGetFrameTypeForAnchorProcess(bool extended, KOVDrwFrameType& frame);

    /// One for each anchor point; here those of the frame.
    virtual HRESULT DoGetAnchorVectors(KOVListValKOVMathDirection2D& vectors);
    /// The default is that of an annotation that never stored any delta, and the one that it is filled with when it gets
    /// the first. Where some are stored, anchor points without one have 0.
    HRESULT DoGetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors, double defaultDelta = 3);
    /// An anchor point that isn't there, or has no delta yet, answers the one given and no direction.
    HRESULT DoGetLeaderAnchor(int number, double defaultDelta, KOVAnnLeaderAnchor_var& anchor);
    HRESULT DoSetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor);
    /// Without vectors, the count is that of the frame even where only two deltas are stored.
    HRESULT GetAnchorVectorsAndNbAnchorPoint(bool withVectors, KOVListValKOVMathDirection2D& vectors, int& count);
    /// Empty when no delta was ever stored.
    HRESULT GetLeaderAnchorDeltaList(KOVRawColldouble& deltas);

    /// S_FALSE, and `mode` untouched, when the anchor has none.
    HRESULT GetAnchorDeltaValueMode(int number, int& mode);
    /// The modes of the first anchor points; `KOVAnnLeaderAnchor::DeltaWithViewScale` for those that have none.
    KOVRawCollint GetAnchorDeltaValueModes(int count);
    HRESULT InitAnchorDeltaValMd(int count);
    /// Number 0 sets all stored modes, -1 those of all anchor points.
    HRESULT SetAnchorDeltaValueMode(int number, int mode);
};
