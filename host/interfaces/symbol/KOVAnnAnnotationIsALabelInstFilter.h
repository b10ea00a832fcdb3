/*
 * Tests an annotation by converting it to a label instance handle; a null handle means rejection.
 */
#pragma once
#include "KOVAnnAnnotationFilter.h"
#include "KOVIAnnLabelInstance.h"

/// Accepts the instances of labels.
class KOVAnnAnnotationIsALabelInstFilter : public KOVAnnAnnotationFilter {
protected:
    bool Accepts(KOVBaseUnknown* annotation) const override { return bool(KOVIAnnLabelInstance_var(annotation)); }
};
