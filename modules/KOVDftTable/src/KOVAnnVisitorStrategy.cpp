/*
 * Collects the children of an object, either its symbols, its routes or both, through the
 * container interfaces that the object offers. The strategies share List, which appends nothing
 * for an object that is null or no container of the wanted kind.
 */
#include "KOVAnnVisitorStrategy.h"
#include "KOVCheck.h"
#include "KOVIDifRouteContainer.h"
#include "KOVIDifSymbolContainer.h"

namespace {

/// Appends what an object lists as a container of that kind; false when it is none, or fails.
template <class Container>
bool List(const KOVBaseUnknown_var& object, HRESULT (Container::*list)(KOVListValKOVBaseUnknown_var&),
          KOVListValKOVBaseUnknown_var& children)
{
    if (!KOVCheckPointer(object.GetObject()) || object.IsNull()) return false;
    const KOVHandle<Container> container = object;
    return KOVCheckHandle(container) && KOVCheckSuccess((container.Get()->*list)(children));
}

} // namespace

void KOVAnnSymbolStrategy::ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const
{
    List(object, &KOVIDifSymbolContainer::ListSymbols, children);
}

void KOVAnnRouteStrategy::ApplyStrategy(const KOVBaseUnknown_var& object, KOVListValKOVBaseUnknown_var& children) const
{
    List(object, &KOVIDifRouteContainer::ListRoutes, children);
}

void KOVAnnSymbolAndRouteStrategy::ApplyStrategy(const KOVBaseUnknown_var& object,
                                                 KOVListValKOVBaseUnknown_var& children) const
{
    // Symbols come first in the list. An object that isn't a symbol container, or fails to list
    // its symbols, isn't asked for its routes.
    if (List(object, &KOVIDifSymbolContainer::ListSymbols, children))
        List(object, &KOVIDifRouteContainer::ListRoutes, children);
}
