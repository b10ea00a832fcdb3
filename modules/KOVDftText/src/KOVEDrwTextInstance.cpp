/*
 * Gives texts the instance, attribute and parameter publishing interfaces through one adapter
 * class, which takes the work from its base and adds just the type name.
 */
#include "KOVBinding.h"
#include "KOVDrwTextInstanceAdapter.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"

namespace {

class KOVEDrwTextInstance : public KOVDrwTextInstanceAdapter {
public:
    using KOVDrwTextInstanceAdapter::KOVDrwTextInstanceAdapter;

protected:
    KOVUnicodeString DoGetTypeName() const override { return "DrwText"; }
};

} // namespace

KOV_TIE(KOVIInstance, KOVEDrwTextInstance, "DrwText")
KOV_TIE(KOVIInstanceAttributes, KOVEDrwTextInstance, "DrwText")
KOV_TIE(KOVIParmPublisher, KOVEDrwTextInstance, "DrwText")
