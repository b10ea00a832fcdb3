#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

/// What templates ask of the text that they stand in.
class KOVDrwTextTemplateServices {
public:
    /// Forgets the type that the templates of a text belong to. E_INVALIDARG when it has no template any more.
    static HRESULT UnsetAssociatedType(const KOVBaseUnknown_var& text);
    /// The identifier of the component that a text belongs to, for its extended attributes; empty when there is none.
    static KOVUnicodeString GetComponentId(KOVBaseUnknown* text);
};
