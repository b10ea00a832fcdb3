/*
 * Gives the neutral answers of an instance without type, owner, attributes or children, and builds
 * the child lists on top of the visiting. Both list methods end in VisitChildren, so a derived
 * class that overrides this one alone fills them too. Listeners are told which instance changed,
 * but not which attribute.
 */
#include "KOVYubInstanceAdapter.h"
#include "KOVIContainer.h"
#include "KOVISpecObject.h"
#include "KOVIType.h"
#include "KOVIValue.h"
#include "KOVIVisitor.h"

KOVIType_var KOVYubInstanceAdapter::Type() const { return nullptr; }
KOVIInstance_var KOVYubInstanceAdapter::GetOwner() { return nullptr; }
KOVIValue_var KOVYubInstanceAdapter::GetValue(const KOVUnicodeString&) { return nullptr; }
HRESULT KOVYubInstanceAdapter::SetValue(const KOVUnicodeString&, const KOVIValue_var&) { return E_FAIL; }
KOVIContainer_var KOVYubInstanceAdapter::GetContainer() { return nullptr; }
void KOVYubInstanceAdapter::VisitChildren(KOVIVisitor*, int) {}

void KOVYubInstanceAdapter::GetDirectChildren(const char* typeName, KOVListValKOVISpecObject_var& children)
{
    ListChildren(typeName, 0, children);
}

void KOVYubInstanceAdapter::GetAllChildren(const char* typeName, KOVListValKOVISpecObject_var& children)
{
    ListChildren(typeName, 1, children);
}

void KOVYubInstanceAdapter::ListChildren(const char* typeName, int recursive, KOVListValKOVISpecObject_var& children)
{
    KOVListValKOVBaseUnknown_var found;
    KOVStdVisitor visitor(typeName, found);
    VisitChildren(&visitor, recursive);
    // The loop variable converts each child to the other interface; those without it come out null
    // and are skipped. Entries already in the list stay.
    for (const KOVISpecObject_var child : found)
        if (child) children.Append(child);
}

void KOVYubInstanceAdapter::NotifyInstanceChange()
{
    listeners_.Tell([this](const KOVIInstanceListener_var& listener) { listener->OnInstanceChange(this); });
}
