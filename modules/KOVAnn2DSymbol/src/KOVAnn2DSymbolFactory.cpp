/*
 * Creates a symbol feature from a startup, fills it with content and hands it out only once it
 * stands in its context. The public methods differ in the startup that they choose by SetStartup
 * and in whether a position is given; the work itself is done in Create. There the content comes
 * first, then the place, then the context, and Complete adds version, frame, leader mode and
 * update dependencies last. Until Keep is called the new feature belongs to a local KOVNewFeature,
 * so that an early return doesn't leave it behind.
 */
#include "KOVAnn2DSymbolFactory.h"
#include "KOVAnnFrameFactory.h"
#include "KOVCarriage.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVMath2D.h"
#include "KOVNewFeature.h"

namespace {

/// What every symbol has beside its content: a version, a frame that isn't shown, leaders that run through to it, and
/// updates with its annotations.
HRESULT Complete(const KOVISpecObject_var& symbol)
{
    // These handles are the same object seen through two interfaces; a feature of a startup that
    // lacks either is refused before anything is written to it.
    const KOVIAnnSymbolModel_var model = symbol;
    const KOVIDrwAnnotationComponent_var component = symbol;
    if (!KOVCheckHandle(model) || !KOVCheckHandle(component)) return E_UNEXPECTED;
    int version = 0;
    if (!KOVCheckTrue(KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version) == S_OK)) return E_UNEXPECTED;
    model->SetVersion(version);

    // The frame is made in the container that the symbol itself lies in, and gets its type before
    // the symbol gets the frame.
    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(symbol->GetFeatContainer());
    if (!KOVCheckHandle(frame) || !KOVCheckSuccess(frame->SetFrameType(KOVFrameNone))) return E_UNEXPECTED;
    component->SetGlobalFrame(frame);

    const KOVIDrwEltWithLeader_var element = symbol;
    if (!KOVCheckHandle(element)) return E_UNEXPECTED;
    element->SetBlankingLeaderOnBBoxMode(false);

    const KOVIAnnUpdateImpactable_var impactable = symbol;
    const KOVIAnnSet_var set = symbol;
    KOVListValKOVBaseUnknown_var annotations;
    if (!KOVCheckHandle(impactable) || !KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(annotations)))
        return E_UNEXPECTED;
    return impactable->AddUpdateDependencies(annotations);
}

} // namespace

HRESULT KOVAnn2DSymbolFactory::CreateSymbolFromReference(KOVBaseUnknown* reference, const KOVMathPoint2D& position,
                                                         KOVIAnn2DSymbol_var& symbol)
{
    SetStartup("DrwAnnLabel", "", "DraftCatalog.feat");
    symbol = nullptr;
    return Create(reference, &position, symbol);
}

HRESULT KOVAnn2DSymbolFactory::CreateCustomSymbol(const KOVUnicodeString& type, const KOVUnicodeString& clientId,
                                                  const KOVUnicodeString& catalog, KOVIAnn2DSymbol_var& symbol)
{
    // CreateCustomSymbolFromReference refuses a handle that is already set, so it is emptied here
    // first; the null reference then leads to default content.
    symbol = nullptr;
    return CreateCustomSymbolFromReference(type, clientId, catalog, nullptr, symbol);
}

HRESULT KOVAnn2DSymbolFactory::CreateCustomSymbolFromReference(const KOVUnicodeString& type,
                                                               const KOVUnicodeString& clientId,
                                                               const KOVUnicodeString& catalog,
                                                               KOVBaseUnknown* reference, KOVIAnn2DSymbol_var& symbol)
{
    if (!KOVCheckTrue(!symbol)) return E_INVALIDARG;
    SetStartup(type, clientId, catalog);
    return Create(reference, nullptr, symbol);
}

HRESULT KOVAnn2DSymbolFactory::Create(KOVBaseUnknown* reference, const KOVMathPoint2D* position,
                                      KOVIAnn2DSymbol_var& symbol)
{
    // A null position is allowed and leaves the symbol where its startup puts it; coordinates that
    // aren't finite are refused before a feature is made.
    if (position && !position->IsFinite()) return E_INVALIDARG;
    const KOVIAnnContentDefinitionProvider_var provider = GetContextContainer();
    if (!KOVCheckHandle(provider)) return E_UNEXPECTED;
    KOVNewFeature created(CreateNewFeatInstance());
    const KOVISpecObject_var feature = created.Get();
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIAnn2DSymbol_var made = feature;
    // A handle object that is there but holds nothing counts as no reference, and gives default
    // content instead of an error.
    const bool hasReference = reference && !reference->IsNull();
    {
        // The block ends the carriage after content, position and context are done, and before
        // Complete runs.
        const KOVCarriage carriage(feature); // of what lies in the symbol too
        const bool hasContent = KOVCheckHandle(made) &&
                                KOVCheckSuccess(hasReference ? provider->CreateContentFromReference(reference, feature)
                                                             : provider->CreateDefaultContent(feature));
        if (hasContent && position) made->SetPosition(position->GetX(), position->GetY());
        if (!hasContent || !KOVCheckSuccess(SetInContext(feature, true))) return E_UNEXPECTED;
    }
    // Has to follow the content, because the annotations that the symbol is made to depend on come
    // with that.
    Complete(feature);
    symbol = created.Keep();
    return S_OK;
}
