#pragma once
#include "AnnPropertyColumnMappingStrategy.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnTableBuilder.h"
#include <map>
#include <memory>

/// What was counted under one designation.
struct LegendTableEntry {
    KOVBaseUnknown_var item;                     ///< the first one, which the table shows
    std::map<const KOVBaseUnknown*, int> counts; ///< by the implementation of the container
    int total = 0;
};

struct LegendTableOrder {
    using Designation = KOVIAnnLegendTableItem::Designation;
    bool operator()(const Designation& one, const Designation& other) const;
};

using LegendTableEntries = std::map<KOVIAnnLegendTableItem::Designation, LegendTableEntry, LegendTableOrder>;

/// Fills a legend table with what a visitor counted, also when that is gone or counts anew.
class LegendTableBuilder : public KOVIAnnTableBuilder {
public:
    LegendTableBuilder(std::shared_ptr<const LegendTableEntries> entries, KOVListValKOVBaseUnknown_var containers,
                       const AnnPropertyColumnMappingStrategy_var& strategy);

    bool NextItem() override;
    HRESULT BuildRowWithCurrentItem(const KOVIDrwTable_var& table, int row) override;
    int GetNbContainers() override { return containers_.Size(); }
    HRESULT GetContainers(KOVListValKOVBaseUnknown_var& containers) override { return containers = containers_, S_OK; }

private:
    struct Columns;
    HRESULT FindColumns(int nbColumns, Columns& columns) const;
    HRESULT WriteRow(const KOVIDrwTable_var& table, int row, const Columns& columns) const;

    const std::shared_ptr<const LegendTableEntries> entries_;
    LegendTableEntries::const_iterator current_ = entries_->end();
    bool hasBegun_ = false;
    KOVListValKOVBaseUnknown_var containers_; ///< in the order of their columns
    const AnnPropertyColumnMappingStrategy_var strategy_;
};
