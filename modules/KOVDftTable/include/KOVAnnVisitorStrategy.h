#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVAnnVisitorStrategy);

/// Which children of an object a visitor is shown. What can't be listed is reported, and the children that were listed
/// before stay.
class KOVAnnVisitorStrategy : public KOVBaseUnknown {
    KOV_CLASS(KOVAnnVisitorStrategy, KOVBaseUnknown)
public:
    /// Appends the children. A removed object has none.
    virtual void ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const = 0;
};

class KOVAnnSymbolStrategy : public KOVAnnVisitorStrategy {
    KOV_CLASS(KOVAnnSymbolStrategy, KOVAnnVisitorStrategy)
public:
    void ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const override;
};

class KOVAnnRouteStrategy : public KOVAnnVisitorStrategy {
    KOV_CLASS(KOVAnnRouteStrategy, KOVAnnVisitorStrategy)
public:
    void ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const override;
};

/// The symbols, and behind them the routes.
class KOVAnnSymbolAndRouteStrategy : public KOVAnnVisitorStrategy {
    KOV_CLASS(KOVAnnSymbolAndRouteStrategy, KOVAnnVisitorStrategy)
public:
    void ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const override;
};
