/*
 * Hangs leaders on annotations whose bag is a KOVDrwCpxText2DBagRep and takes its box from there.
 * Each operation on the bag casts it through `AsText` first, so a bag of another kind gives an
 * error, no change or an empty box. The gaps in a leader are worked out apart from drawing it, and
 * `CreateLeader` only passes them on.
 */
#include "KOVAnnBoxVisuExt.h"
#include "KOVCheck.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwStandard.h"

KOVDrwCpxText2DBagRep* KOVAnnBoxVisuExt::AsText(KOVBaseUnknown* rep)
{
    return KOVSysDynamicCast<KOVDrwCpxText2DBagRep>(rep);
}

HRESULT KOVAnnBoxVisuExt::CreateLeader(KOV2DBagRep& bag, const Points& line, const KOVRawColldouble& gaps,
                                       const KOVDrwLeaderAndArrowVisuData& data)
{
    // The standard is fetched before the bag is looked at, so a missing one gives E_UNEXPECTED,
    // while a wrong bag or a line without points gives E_FAIL.
    const KOVIDrwAnnotation_var annotation(this);
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(annotation) || !KOVCheckSuccess(annotation->GetStandard(standard))) return E_UNEXPECTED;
    KOVDrwCpxText2DBagRep* const rep = AsText(&bag);
    return rep && !line.IsEmpty() ? rep->AddLeader(line, gaps, data, standard) : E_FAIL;
}

void KOVAnnBoxVisuExt::RemoveLeaders(KOV2DBagRep& bag, int count)
{
    if (KOVDrwCpxText2DBagRep* const rep = AsText(&bag)) rep->RemoveLeaders(count);
}

/// The last stretch, from the shoulder to the annotation, is always drawn.
HRESULT KOVAnnBoxVisuExt::AddInterruptionsForLeaderBlanking(const Points& line, KOVRawColldouble& gaps,
                                                            const Points& contour)
{
    const KOVIDrwEltWithLeader_var element(this);
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    bool isActive = false;
    element->IsBlankingLeaderOnBBoxActive(isActive);
    if (!isActive) return S_OK;
    Points drawn = line;
    // Positions count from 1, so this drops the end at the annotation; `drawn` is a copy, and the
    // caller's line keeps all its points.
    drawn.RemovePosition(drawn.Size());
    KOVDrwEltWithLeaderToolbox::AddInterruptionsForLeaderBlanking(drawn, gaps, contour, frameType_);
    return S_OK;
}

KOV2DBoundingBox KOVAnnBoxVisuExt::DoGetTextBox(const KOV2DBagRep& bag)
{
    const KOVDrwCpxText2DBagRep* const rep = AsText(bag);
    // `false` asks for the box without preferring the one that the annotation was given.
    return rep ? rep->GetBoundingRect(false) : KOV2DBoundingBox{0, 0, 0, 0};
}
