#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnApplicativeConnectorBase);

/// Marks the connector that an application puts between an association and its element. It is a component of the
/// association.
class KOVIAnnApplicativeConnectorBase : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnApplicativeConnectorBase, KOVBaseUnknown)
};
