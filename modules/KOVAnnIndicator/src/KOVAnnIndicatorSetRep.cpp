/*
 * Gathers what a KOVIndicatorLayout needs and lets it fill a new representation. CreateRep reads
 * the standard and the text size from the annotation and passes them to Create, which runs the
 * layout.
 */
#include "KOVAnnIndicatorSetRep.h"
#include "KOVCheck.h"
#include "KOVIAnnIndicatorSet.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIndicatorLayout.h"

KOVAnnIndicatorSetRep_var KOVAnnIndicatorSetRep::CreateRep(KOVBaseUnknown* annotation,
                                                           const KOVListValKOVMathPoint2D& rowPoints)
{
    const KOVIDrwAnnotation_var drawn(annotation);
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(drawn) || !KOVCheckSuccess(drawn->GetStandard(standard))) return nullptr;
    const KOVIDftAnnDataFromStd_var standardData = standard;
    const KOVIDrwTextProperties_var text(annotation);
    double textSize = 0;
    if (!KOVCheckHandle(standardData) || !KOVCheckHandle(text) || !KOVCheckSuccess(text->GetFontSize(textSize)))
        return nullptr;
    // A null group means that symbols aren't bold, and the visualization data keeps its defaults.
    return Create(annotation, rowPoints, nullptr, float(textSize), standardData, {});
}

KOVAnnIndicatorSetRep_var KOVAnnIndicatorSetRep::Create(KOVBaseUnknown* annotation,
                                                        const KOVListValKOVMathPoint2D& rowPoints,
                                                        const KOVDrwTextGroup* group, float textSize,
                                                        const KOVIDftAnnDataFromStd_var& standard,
                                                        const KOVDrwComplexTextVisuData& data)
{
    const KOVAnnIndicatorSetRep_var rep(new KOVAnnIndicatorSetRep);
    const bool isBold = group && group->GetParam(PropertyBold);
    // The layout is a temporary that writes into rep by reference and is gone after this one
    // build.
    const HRESULT result = KOVIndicatorLayout(*rep, isBold, textSize, standard, data).Build(annotation, rowPoints);
    (void)KOVCheckSuccess(result);
    // Only S_FALSE becomes null. After a failure, which was reported above, the caller still gets
    // rep with whatever the layout had put there.
    return result == S_FALSE ? nullptr : rep;
}
