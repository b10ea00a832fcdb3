// Counts what legend tables list.
#include "KOVAnnVisitorStrategy.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotWithLeadVisuExt.h"
#include "KOVIAnnPresentationContainerVisitor.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVISpecObject.h"
#include "KOVTracedObject.h"
#include "LegendTableBuilder.h"

namespace {

const KOVTrace Trace("DRW_AnnLTE", "Traces for Legend Table creation follow up");

// Between BeginVisit and EndVisit, each item given to Visit is counted under its designation for
// the current container. The counts gather over several containers, and a table builder then reads
// them through a shared pointer. The strategy only decides which children GetChildrenToVisit
// lists; Visit itself doesn't consult it.
class KOV2DPresContVisitor : public KOVIAnnPresentationContainerVisitor {
    KOV_CLASS(KOV2DPresContVisitor, KOVIAnnPresentationContainerVisitor)
public:
    void BeginVisit(KOVBaseUnknown* container) override
    {
        // The report doesn't stop the call: the new container takes over, and what is visited next
        // counts for it.
        if (container_) KOVCheckMessage("Already visiting another container");
        container_ = container;
    }
    HRESULT Visit(KOVBaseUnknown* item) override;
    void EndVisit(KOVBaseUnknown* container) override
    {
        // The container is let go even when it doesn't match, so Visit answers E_UNEXPECTED until
        // the next BeginVisit.
        if (!container_ || !(container_ == container)) KOVCheckMessage("Already visiting another container");
        container_ = nullptr;
    }

    KOVIAnnTableBuilder_var CreateTableBuilder(const AnnPropertyColumnMappingStrategy_var& strategy) override
    {
        // The builder shares the map, so items visited later still change its counts until a
        // reset.
        return new LegendTableBuilder(entries_, containers_, strategy);
    }
    int GetNbDesignations() override { return int(entries_->size()); }
    /// The containers keep their columns.
    HRESULT ResetDesignations() override { return entries_ = std::make_shared<LegendTableEntries>(), S_OK; }

    void SetVisitingStrategy(int kind, bool countLeaders) override;
    HRESULT GetChildrenToVisit(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) override
    {
        if (!KOVCheckPointer(object.GetObject()) || object.IsNull()) return E_UNEXPECTED;
        // The strategy appends, so what the caller's list already holds stays in front.
        strategy_->ApplyStrategy(object, children);
        return S_OK;
    }
    int GetItemCount(const KOVBaseUnknown_var& item) override
    {
        // Stays null when leaders don't count or the item has no such interface; the item then
        // counts once.
        const KOVIDrwEltWithLeader_var element = countsLeaders_ ? item : nullptr;
        return element ? std::max(element->GetNbLeader(), 1) : 1;
    }

private:
    // A reset puts a new map here instead of clearing the old one, which builders made before may
    // still be reading.
    std::shared_ptr<LegendTableEntries> entries_ = std::make_shared<LegendTableEntries>(); ///< builders read them too
    KOVListValKOVBaseUnknown_var containers_; ///< in which something was counted, in the order in which that was
    KOVBaseUnknown_var container_;            ///< that is being visited
    KOVAnnVisitorStrategy_var strategy_{new KOVAnnSymbolStrategy};
    bool countsLeaders_ = false;
};

HRESULT KOV2DPresContVisitor::Visit(KOVBaseUnknown* item)
{
    if (!KOVCheckPointer(item)) return E_UNEXPECTED;
    const KOVTracedObject traced(Trace, item);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOV2DPresContVisitor::Visit", "Start visiting name=%s @=%x\n",
                                            traced.Name(), traced.Address());
    const KOVIAnnLegendTableItem_var listed(item);
    if (!KOVCheckHandle(listed) || !KOVCheckHandle(container_)) return E_UNEXPECTED;
    const KOVISpecObject_var feature(item);
    // Must come before GetLegendEntry, which would otherwise answer from the outdated state.
    if (feature && !feature->IsUpToDate()) feature->Update(); // its definition may have changed
    KOVIAnnLegendTableItem::Designation designation;
    // Leaves before the container is listed, so one with nothing but ignored items gets no column.
    if (KOVDrwAnnotWithLeadVisuExt::IsInactive(item) || listed->GetLegendEntry(designation) != S_OK) {
        Trace.Print("%sNo designation for this item, will be ignored...\n", KOVDibIndentation());
        return S_FALSE;
    }
    if (Trace.IsActive())
        Trace.Print("%sComputed designation is <%s>\n", KOVDibIndentation(),
                    designation.DisplayText.ConvertToUTF8().c_str());

    const int count = GetItemCount(item);
    if (!containers_.Locate(container_)) containers_.Append(container_);
    // Finds the entry that LegendTableOrder holds equal, or adds an empty one with a total of 0.
    const auto [place, isNew] = entries_->try_emplace(designation);
    LegendTableEntry& entry = place->second;
    entry.total += count;
    // A container's first count starts from 0. With leaders counted, items with 3 and 0 leaders in
    // one container add 3 and 1, which makes 4 here and in the total.
    entry.counts[container_->GetImpl()] += count;
    if (isNew) {
        entry.item = item;
        Trace.Print("%s--> No entry yet for this designation, adding a new one\n", KOVDibIndentation());
    } else {
        Trace.Print("%s--> An entry already exists for this designation, increasing internal counter : new total count "
                    "is %d\n",
                    KOVDibIndentation(), entry.total);
    }
    return S_OK;
}

void KOV2DPresContVisitor::SetVisitingStrategy(int kind, bool countLeaders)
{
    KOVAnnVisitorStrategy_var strategy;
    if (kind == 0) strategy = new KOVAnnSymbolStrategy;
    if (kind == 1) strategy = new KOVAnnRouteStrategy;
    if (kind == 2) strategy = new KOVAnnSymbolAndRouteStrategy;
    // Any kind but 0, 1 or 2 leaves the handle null; the strategy and the leader setting then both
    // stay as they were.
    if (!KOVCheckPointer(strategy.GetObject())) return;
    strategy_ = strategy;
    countsLeaders_ = countLeaders;
}

} // namespace

KOV_CREATE(KOV2DPresContVisitor)
