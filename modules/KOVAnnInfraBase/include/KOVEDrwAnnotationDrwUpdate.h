#pragma once
#include "KOVAnnDrwUpdateAdapter.h"

/// An annotation component is built from what its kind adds, its leaders and its associations. The update extensions of
/// 2D symbols, tables and texts derive from it.
class KOVEDrwAnnotationDrwUpdate : public KOVAnnDrwUpdateAdapter {
public:
    using KOVAnnDrwUpdateAdapter::KOVAnnDrwUpdateAdapter;
    KOVListValKOVISpecObject_var GetListDependencies() override;

protected:
    virtual KOVListValKOVISpecObject_var DoGetSpecificListDependencies();
};
