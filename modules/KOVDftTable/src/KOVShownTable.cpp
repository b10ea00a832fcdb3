/*
 * Provides the representation of a table for as long as a KOVShownTable exists. The constructor
 * marks outdated texts, attaches a viewpoint of its own to the table and takes the representation
 * from it; the destructor detaches that viewpoint. A table whose representation is empty is built
 * separately to be measured. The constructor can't return an error, so after a failure it leaves a
 * message and no representation.
 */
#include "KOVShownTable.h"
#include "KOVCheck.h"
#include "KOVDrwTableVisuExt.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIDrwTable.h"
#include "KOVISpecObject.h"
#include "KOVVisManager.h"

namespace {

/// What was changed since the last update is drawn as it is now.
void MarkChanges(KOVBaseUnknown* object)
{
    const KOVISpecObject_var feature(object);
    const KOVIDrwTable_var table(object);
    const KOVI2DGeoVisu_var visu(object);
    // An up-to-date table needs no marking, and its present representation is used as it is.
    if (!feature || !table || !visu || feature->IsUpToDate()) return;
    KOVListValKOVBaseUnknown_var texts;
    table->GetCells(texts);
    for (const KOVISpecObject_var text : texts)
        if (text && !text->IsUpToDate()) KOVVisManager::MarkOutdated(text);
    visu->SetRepNotUpToDate();
}

/// Draws a table that is switched off, which has sizes too.
class HiddenTableVisu : public KOVDrwTableVisuExt {
public:
    using KOVDrwTableVisuExt::KOVDrwTableVisuExt;
    KOVRep_var BuildRep() override { return BuildToMeasure(); }
};

} // namespace

KOVShownTable::KOVShownTable(KOVBaseUnknown* table) : viewpoint_(new KOV2DViewpoint)
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckPointer(manager)) return;
    // Has to come before the representation is fetched below, which would otherwise still show the
    // texts as last drawn.
    MarkChanges(table);
    if (Failed(manager->AttachTo(table, viewpoint_))) {
        KOVCheckMessage("unable to attach viewpoint.");
        return;
    }
    const KOVRep_var rep = viewpoint_->GetRep();
    rep_ = KOVSysDynamicCast<KOVDrwTable2DBagRep>(rep.GetObject());
    if (!rep_) KOVCheckMessage("The Table rep does not exists!");
    // A representation without children is that of a table switched off. It has no sizes to read,
    // so one built by HiddenTableVisu takes its place.
    if (!rep_ || !rep_->GetChildren().IsEmpty()) return;
    const KOVRep_var measured = HiddenTableVisu(table->GetImpl()).BuildRep();
    rep_ = KOVSysDynamicCast<KOVDrwTable2DBagRep>(measured.GetObject());
}

// The detach is tried even when the constructor gave up early, since the viewpoint is created
// before anything can fail.
KOVShownTable::~KOVShownTable()
{
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (manager && Failed(manager->DetachFrom(viewpoint_))) KOVCheckMessage("Unable to detach the viewpoint.");
}
