/*
 * Leaves the work to KOVCreateAnnotationPart, naming the startup, catalog and interface of a
 * frame.
 */
#include "KOVAnnFrameFactory.h"
#include "KOVAnnStartup.h"
#include "KOVIDrwAnnFrame.h"

KOVIDrwAnnFrame_var KOVAnnFrameFactory::CreateFrame(const KOVIContainer_var& container)
{
    return KOVCreateAnnotationPart(container, "DrwAnnFrame", "DraftCatalog.feat", KOVIDrwAnnFrame::ClassId());
}
