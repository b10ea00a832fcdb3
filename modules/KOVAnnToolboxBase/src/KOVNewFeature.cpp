#include "KOVNewFeature.h"
#include "KOVAnnModelToolbox.h"
#include "LifeCycleObject.h"

KOVNewFeature::~KOVNewFeature()
{
    // Whoever hears of the deletion may raise errors. Then it goes unannounced.
    try {
        if (!feature_.IsNull()) KOVAnnModelToolbox::DeleteSpec(feature_.GetObject());
    } catch (...) {
    }
    try {
        if (!feature_.IsNull()) LifeCycleObject_var(feature_)->remove(KOVDeleted);
    } catch (...) {
    }
}
