/*
 * Gives "DrwArrow" and "DftArrow" features one shared type name, with a single class behind three
 * interfaces.
 */
#include "KOVAnnInstanceAdapter.h"
#include "KOVBinding.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"

namespace {

/// Rules and formulas know one type of arrows.
class KOVEDrwArrowInstance : public KOVAnnInstanceAdapter {
public:
    using KOVAnnInstanceAdapter::KOVAnnInstanceAdapter;

protected:
    // The name is fixed, so a "DftArrow" is also told of as "DrwArrow".
    KOVUnicodeString DoGetTypeName() const override { return "DrwArrow"; }
};

} // namespace

KOV_TIE(KOVIInstance, KOVEDrwArrowInstance, "DrwArrow", "DftArrow")
KOV_TIE(KOVIInstanceAttributes, KOVEDrwArrowInstance, "DrwArrow", "DftArrow")
KOV_TIE(KOVIParmPublisher, KOVEDrwArrowInstance, "DrwArrow", "DftArrow")
