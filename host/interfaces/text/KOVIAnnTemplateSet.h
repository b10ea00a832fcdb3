#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnTemplateSet);

/// The mark of the annotation set of a template.
class KOVIAnnTemplateSet : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnTemplateSet, KOVBaseUnknown)
};
