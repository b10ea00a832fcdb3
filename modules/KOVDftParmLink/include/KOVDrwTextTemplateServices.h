#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVDrwTextGroup;

/// What templates ask of the text that they stand in.
class KOVDrwTextTemplateServices {
public:
    /// Forgets the type that the templates of a text belong to. E_INVALIDARG when it has no template any more, and then
    /// also whether they were solved.
    static HRESULT UnsetAssociatedType(const KOVBaseUnknown_var& text);
    /// Lets the templates of a text count as unsolved.
    static void UnsetSolved(const KOVBaseUnknown_var& text);
    /// What a template shows without a value, "[Product.Title]"; without the type where neither it nor the text has
    /// one.
    static KOVUnicodeString GetPlaceholder(KOVBaseUnknown* text, const KOVDrwTextGroup& group);
    /// The identifier of the component that a text belongs to, for its extended attributes; empty when there is none.
    static KOVUnicodeString GetComponentId(KOVBaseUnknown* text);
};
