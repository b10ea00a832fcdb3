/*
 * Gives elements of a label import a name that outlasts copying: the identifier that their
 * counterpart has in the definition, kept in a string attribute of the element. Names are handed
 * out by position, so definition and import are listed in the same way, table cells included, and
 * must agree in number. Matching of label members later compares hash keys of these names to find
 * the copy that belongs to an element.
 */
#include "KOVAnnLabelNames.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelImports.h"
#include "KOVAnnLabelInstances.h"
#include "KOVAnnStoredValues.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIDrwTable.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecObject.h"
#include <algorithm>

namespace {

constexpr const char* NameInDefinition = "NameInDefinition";

/// What labels may have of their own, each table followed by its cells.
KOVListValKOVBaseUnknown_var ListNamed(const KOVIAnnSet_var& symbol)
{
    KOVListValKOVBaseUnknown_var members, named, cells;
    if (KOVCheckHandle(symbol)) symbol->ListAnnotations(members);
    for (const KOVBaseUnknown_var& member : members) {
        if (!KOVIAnnPickableInSymbol_var(member)) continue;
        named.Append(member);
        const KOVIDrwTable_var table = member;
        if (table && Succeeded(table->GetCells(cells))) named.Append(cells);
    }
    return named;
}

} // namespace

KOVUnicodeString KOVGetIdentifier(const KOVBaseUnknown_var& feature)
{
    KOVUnicodeString uuid;
    KOVDibFeatPropertiesServices::GetFeatureUUID(feature.GetObject(), uuid);
    return uuid;
}

KOVUnicodeString KOVGetNameInDefinition(const KOVBaseUnknown_var& element)
{
    const auto name = KOVGetAttribute<KOVUnicodeString>(element, NameInDefinition);
    return name.IsEmpty() ? KOVGetIdentifier(element) : name; // in imports of older documents
}

// One named element is enough: an import in which only some have a name counts as named.
bool KOVHasNamedElements(const KOVBaseUnknown_var& import)
{
    const KOVListValKOVBaseUnknown_var elements = ListNamed(import);
    return std::any_of(elements.begin(), elements.end(), [](const KOVBaseUnknown_var& element) {
        return !KOVGetAttribute<KOVUnicodeString>(element, NameInDefinition).IsEmpty();
    });
}

// Takes the hash key of a name, with 0 for none. Where no definition is found, any key but 0 may
// be in it.
bool KOVMayBeInDefinition(const KOVBaseUnknown_var& import, unsigned name)
{
    const KOVBaseUnknown_var definition = KOVGetLabelDefinition(KOVGetEnclosingLabelImport(import));
    if (!definition) return name != 0;
    for (const KOVISpecObject_var each : ListNamed(definition)) {
        if (KOVGetIdentifier(each).ComputeHashKey() != name) continue;
        // A cell is not asked itself: if its father has the interface, the father decides.
        const KOVIAnnPickableInSymbol_var element = each, tableOfCell = each->GetFather();
        bool isPickable = false;
        (tableOfCell ? tableOfCell : element)->GetPickableInSymbol(isPickable);
        return isPickable;
    }
    return false;
}

void KOVNameImportedElements(const KOVBaseUnknown_var& definition, const KOVBaseUnknown_var& import)
{
    const bool isImport = bool(KOVIAnnLabelImport_var(definition)); // of what is out of reach
    const KOVListValKOVBaseUnknown_var from = ListNamed(definition), to = ListNamed(import);
    // Pairs rest on position alone, so with 5 elements against 6 a name could land on the wrong
    // one; then none is given.
    if (!KOVCheckTrue(from.Size() == to.Size())) return;
    for (int i = 1; i <= to.Size(); ++i) {
        // A definition that is itself an import passes on the names it holds, so they still lead
        // to the definition behind it.
        const KOVUnicodeString name = isImport ? KOVGetNameInDefinition(from[i]) : KOVGetIdentifier(from[i]);
        if (KOVGetNameInDefinition(to[i]) == name) continue;
        const KOVISpecAttrKey* const key =
            KOVGetOrAddKey(to[i].GetObject(), NameInDefinition, KOVAttributeKind::String);
        if (key) KOVISpecAttrAccess_var(to[i])->SetString(key, name);
    }
}
