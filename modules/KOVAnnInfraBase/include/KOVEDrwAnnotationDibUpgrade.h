#pragma once
#include "KOVIDibUpgrade.h"

/// Brings the leaders and associations of an annotation from an older document up to date. The extensions of 2D
/// symbols, tables and texts derive from it and add what their kind needs.
class KOVEDrwAnnotationDibUpgrade : public KOVIDibUpgrade {
public:
    using KOVIDibUpgrade::KOVIDibUpgrade;
    /// Always S_OK, so that one defective annotation never stops the upgrade of a document. The version is not looked
    /// at.
    HRESULT Upgrade(int version) override;

protected:
    virtual HRESULT DoSpecificUpgrade() = 0;

private:
    void ManageAssoc();
};
