/*
 * Reads and replaces the two components that tie a leader in space to geometry, and reads its
 * version, all from attributes of the leader's own feature. The getters go through one helper that
 * yields null for a leader failing the handle check.
 */
#include "KOVAnn3DLeaderModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVCheck.h"
#include "KOVIAnn3DLeader.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysAnn3DLeader.h"

namespace Keys = KOVKeySetAnnCatalog;

namespace {

KOVISpecObject_var GetFeature(const KOVISpecAttrAccess_var& leader, const KOVISpecAttrKey* key)
{
    return KOVCheckHandle(leader) ? leader->GetSpecObject(key) : nullptr;
}

} // namespace

KOVIDrwAssociativePosition_var KOVAnn3DLeaderModelToolbox::GetAssocPos(const KOVIAnn3DLeader_var& leader)
{
    return GetFeature(leader, Keys::Ann3DLeaderPointAssoc);
}

void KOVAnn3DLeaderModelToolbox::SetAssocPos(const KOVIAnn3DLeader_var& leader,
                                             const KOVIDrwAssociativePosition_var& position)
{
    KOVReplaceComponent(leader.GetObject(), Keys::Ann3DLeaderPointAssoc, position);
}

KOVIDrwAssociativeOrientation_var KOVAnn3DLeaderModelToolbox::GetAssocOrient(const KOVIAnn3DLeader_var& leader)
{
    return GetFeature(leader, Keys::Ann3DLeaderOrientAssoc);
}

void KOVAnn3DLeaderModelToolbox::SetAssocOrient(const KOVIAnn3DLeader_var& leader,
                                                const KOVIDrwAssociativeOrientation_var& orientation)
{
    KOVReplaceComponent(leader.GetObject(), Keys::Ann3DLeaderOrientAssoc, orientation);
}

HRESULT KOVAnn3DLeaderModelToolbox::GetVersion(const KOVIAnn3DLeader_var& leader, int& version)
{
    // Set before the check, so that a caller who ignores the result still finds 0.
    version = 0;
    const KOVISpecAttrAccess_var attributes = leader;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The version shares an attribute with the angle type and fills its top 8 bits: 0x05000002
    // gives 5. The shift is done unsigned because a version from 128 on sets the sign bit;
    // 0x80000000 must give 128, not a negative number.
    version = int(unsigned(attributes->GetInteger(Keys::Ann3DLeaderLeadAngletype)) >> 24);
    return S_OK;
}
