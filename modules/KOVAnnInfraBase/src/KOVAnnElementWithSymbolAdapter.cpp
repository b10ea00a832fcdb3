/*
 * Fills and empties the numbered symbols of an annotation. To set a content, the container of the
 * symbol's feature has to offer a provider, which creates the content; RelookSymbol then gets its
 * turn, and the annotation is updated last. A failure on the way answers E_UNEXPECTED and skips
 * that update.
 */
#include "KOVAnnElementWithSymbolAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIContainer.h"
#include "KOVISpecObject.h"

HRESULT KOVAnnElementWithSymbolAdapter::GetMaximumNumberOfSymbols(int& count)
{
    count = GetMaxSymbols();
    return S_OK;
}

bool KOVAnnElementWithSymbolAdapter::CheckIndex(int index)
{
    // Symbols count from 1: with a maximum of 3, the indices 0 and 4 are refused.
    return (index >= 1 && index <= GetMaxSymbols()) || KOVCheckMessage("_IsIndexValid(iIndex)");
}

HRESULT KOVAnnElementWithSymbolAdapter::SetSymbolContent(int index, KOVBaseUnknown* content)
{
    if (!CheckIndex(index)) return E_INVALIDARG;
    KOVISpecObject_var symbol = GetSymbolSpec(index);
    if (!symbol && !KOVCheckMessage("qSymbolSpec")) return E_UNEXPECTED;
    KOVIAnnContentDefinitionProvider_var provider = symbol->GetFeatContainer();
    if (!provider && !KOVCheckMessage("qContentDefProvider")) return E_UNEXPECTED;
    if (Failed(provider->CreateContentFromReference(content, symbol)) || Failed(RelookSymbol(content, symbol))) {
        KOVCheckMessage("SUCCEEDED(hr)");
        return E_UNEXPECTED;
    }
    return UpdateAnnotation();
}

HRESULT KOVAnnElementWithSymbolAdapter::DeleteSymbol(int index)
{
    if (!CheckIndex(index)) return E_INVALIDARG;
    const KOVBaseUnknown_var removed = RemoveSymbol(index);
    // Where nothing was removed the annotation needs no update, and that counts as success.
    return removed ? UpdateAnnotation() : S_OK;
}

HRESULT KOVAnnElementWithSymbolAdapter::RelookSymbol(KOVBaseUnknown*, const KOVBaseUnknown_var&) { return S_OK; }

HRESULT KOVAnnElementWithSymbolAdapter::UpdateAnnotation()
{
    KOVISpecObject_var feature(this);
    if (!feature && !KOVCheckMessage("qThisSO")) return E_UNEXPECTED;
    feature->SetUpToDate(false);
    feature->Update();
    return S_OK;
}

KOV_DEFINE_INTERFACE(KOVIAnnContentDefinitionProvider)
