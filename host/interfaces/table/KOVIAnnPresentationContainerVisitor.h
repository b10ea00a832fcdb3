#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(AnnPropertyColumnMappingStrategy);
KOV_DECLARE_HANDLE(KOVIAnnPresentationContainerVisitor);
KOV_DECLARE_HANDLE(KOVIAnnTableBuilder);

/// Counts the symbols of drawings, for legend tables. For each container: `BeginVisit`, `Visit` for the children that
/// `GetChildrenToVisit` lists, `EndVisit`. The library has one that counts 2D symbols:
///
///     const auto visitor = KOVInstantiate<KOVIAnnPresentationContainerVisitor>("KOV2DPresContVisitor");
///
/// `examples/Legend.cpp` fills a table with it.
class KOVIAnnPresentationContainerVisitor : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnPresentationContainerVisitor, KOVBaseUnknown)
public:
    virtual void BeginVisit(KOVBaseUnknown* container) = 0;
    /// S_FALSE for an item that legend tables leave out.
    virtual HRESULT Visit(KOVBaseUnknown* item) = 0;
    virtual void EndVisit(KOVBaseUnknown* container) = 0;

    /// Without a strategy the table has the symbol in column 1, the designation in column 2 and no counts.
    virtual KOVIAnnTableBuilder_var CreateTableBuilder(const AnnPropertyColumnMappingStrategy_var& strategy) = 0;
    /// How many rows a table needs.
    virtual int GetNbDesignations() = 0;
    virtual HRESULT ResetDesignations() = 0;

    /// Which children are visited: 0 symbols, 1 routes, 2 both. Leaders count when an element with three of them is to
    /// be counted as three.
    virtual void SetVisitingStrategy(int kind, bool countLeaders) = 0;
    virtual HRESULT GetChildrenToVisit(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) = 0;
    virtual int GetItemCount(const KOVBaseUnknown_var& item) = 0;
};
