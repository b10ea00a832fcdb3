#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnn3DLeader);
KOV_DECLARE_HANDLE(KOVIDrwAssociativeOrientation);
KOV_DECLARE_HANDLE(KOVIDrwAssociativePosition);

/// What a leader in space keeps beside its line.
class KOVAnn3DLeaderModelToolbox {
public:
    // Null for none. What was there before is deleted.
    static KOVIDrwAssociativePosition_var GetAssocPos(const KOVIAnn3DLeader_var& leader);
    static void SetAssocPos(const KOVIAnn3DLeader_var& leader, const KOVIDrwAssociativePosition_var& position);
    static KOVIDrwAssociativeOrientation_var GetAssocOrient(const KOVIAnn3DLeader_var& leader);
    static void SetAssocOrient(const KOVIAnn3DLeader_var& leader, const KOVIDrwAssociativeOrientation_var& orientation);

    static HRESULT GetVersion(const KOVIAnn3DLeader_var& leader, int& version);
};
