#pragma once
#include "KOVDrwTable2DBagRep.h"

KOV_DECLARE_HANDLE(KOV2DViewpoint);

/// Looks at a table for as long as it lives: the table is drawn then, and up to date, whether anybody else sees it or
/// not. One that is switched off is measured only.
class KOVShownTable {
public:
    explicit KOVShownTable(KOVBaseUnknown* table);
    ~KOVShownTable();
    KOVShownTable(const KOVShownTable&) = delete;

    /// Null, which is reported, when the table can't be drawn.
    const KOVDrwTable2DBagRep_var& GetRep() const { return rep_; }

private:
    const KOV2DViewpoint_var viewpoint_;
    KOVDrwTable2DBagRep_var rep_;
};
