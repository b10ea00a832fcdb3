/*
 * Fills the data that leaders and arrows are drawn from, in two independent steps. One copies the
 * display priorities and depth mode of the leader; the other reads from the standard whether and
 * how widely the background is blanked, and from the annotation in which mode. Both write into a
 * structure owned by the caller.
 */
#include "KOVDrwLeaderAndArrowVisuData.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnVisuToolbox.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwTextProperties.h"

void KOVReadVisuPriority(const KOVBaseUnknown_var& leader, KOVDrwLeaderAndArrowVisuData& data)
{
    const KOVIAnnVisuPriority_var source = leader;
    // A leader without this interface leaves the data as the caller prepared it.
    if (!source) return;
    KOVVisuPriorities priorities;
    KOVAnnVisuToolbox::GetVisuPriority(source, priorities);
    data.VisuPriority = priorities.own;
    data.BackVisuPriority = priorities.back;
    data.MinVisuPriority = priorities.minimum;
    source->GetZBufferMode(data.ZBufferMode);
}

void KOVReadLeaderBlanking(const KOVIDrwStandard_var& standard, const KOVBaseUnknown_var& annotation,
                           KOVDrwLeaderAndArrowVisuData& data)
{
    // A missing standard, a parameter that can't be read and any text but exactly "Yes" all count
    // as off.
    auto isOn = [&](const char* key) {
        KOVUnicodeString text;
        return standard && Succeeded(standard->GetStringParameter(key, text)) && text == "Yes";
    };
    auto getMargin = [&](const char* key) {
        double margin = 0;
        // The margin falls back to 0 in the same cases, so these fields are overwritten on every
        // call, with or without a standard.
        return standard && Succeeded(standard->GetDoubleParameter(key, margin)) ? float(margin) : 0;
    };
    data.BlankingActivated = isOn("Annotation.BlankBackground.AroundLeader.Activated");
    data.BlankingMargin = getMargin("Annotation.BlankBackground.AroundLeader.Margin");
    data.BlankingRefMargin = getMargin("Annotation.BlankBackground.AroundLeader.MarginAroundRef");
    data.MovableBlanking = isOn("Annotation.BlankBackground.AroundValue.ExtendToFrame");
    data.MovableBlankingMargin = getMargin("Annotation.BlankBackground.AroundValue.Margin");

    const KOVIDrwTextProperties_var text = annotation;
    KOVDrwBlankingMode mode{};
    // Unlike the fields above, the mode is left alone if the annotation has none or gives one
    // outside 0 to 2.
    if (text && Succeeded(text->GetBlankingMode(mode)) && mode >= 0 && mode <= 2) data.BlankingMode = mode;
}
