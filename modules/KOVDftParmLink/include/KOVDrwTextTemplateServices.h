#pragma once
#include "KOVInterface.h"

class KOVDrwTextTemplateServices {
public:
    /// Forgets the type that the templates of a text belong to. E_INVALIDARG when it has no template any more.
    static HRESULT UnsetAssociatedType(const KOVBaseUnknown_var& text);
};
