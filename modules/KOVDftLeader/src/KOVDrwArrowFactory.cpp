/*
 * Creates a two-point arrow feature with its look, symbols and ties to elements. CreateDftArrow
 * makes the feature, gives it its points, places it in its context, attaches its ends and updates
 * it. The other two methods supply the style and the startup names of this kind of feature.
 */
#include "KOVDrwArrowFactory.h"
#include "KOVAnnModelToolbox.h"
#include "KOVIDftArrow.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"

HRESULT KOVDrwArrowFactory::CreateDftArrow(const KOVMathPoint2D& head, const KOVMathPoint2D& tail,
                                           KOVIDftArrow_var& arrow, KOVSymbolType headSymbol, KOVSymbolType tailSymbol,
                                           KOVBaseUnknown* headElement, KOVBaseUnknown* tailElement)
{
    // The handle must come in empty. It's filled at the very end, so after a failure the caller
    // still has an empty one.
    if (arrow) return E_FAIL;
    if (!head.IsFinite() || !tail.IsFinite()) return E_INVALIDARG;
    KOVNewFeature created(CreateNewFeatInstance());
    const KOVISpecObject_var feature = created.Get();
    if (!feature) return E_FAIL;
    if (const KOVIVisProperties_var properties = feature) {
        KOVVisPropertiesValues thinAndBlack;
        thinAndBlack.SetWidth(1);
        thinAndBlack.SetLineType(1);
        thinAndBlack.SetColor(0, 0, 0);
        properties->SetPropertiesAtt(thinAndBlack, KOVVPAllLineProperties, KOVGeometryLine);
    }
    const KOVIDftArrow_var made = feature;
    if (!made) return E_FAIL;
    if (const KOVIDrwLeaderModel_var model = feature) model->SetCurrentAssocVersion();
    made->AddPoint(0, head);
    made->AddPoint(1, tail);
    SetInContext(feature, true);
    if (!feature->GetFather()) return E_FAIL; // a sheet, for one, has views only
    // An end is attached at the same coordinates as its point, and not before the feature is known
    // to have a father.
    if (headElement) made->AttachExtremity(headElement, head, KOVArrowHead);
    if (tailElement) made->AttachExtremity(tailElement, tail, KOVArrowTail);
    // KOVSymbolOfStyle means that the caller has no wish, and the symbol that the arrow has by now
    // stays.
    if (headSymbol != KOVSymbolOfStyle) made->SetSymbolType(headSymbol, KOVArrowHead);
    if (tailSymbol != KOVSymbolOfStyle) made->SetSymbolType(tailSymbol, KOVArrowTail);
    feature->Update();
    KOVAnnModelToolbox::DispatchModify(feature.GetObject());
    // Keep comes after the last early return, so a feature that fails halfway is never kept.
    arrow = created.Keep();
    return S_OK;
}

HRESULT KOVDrwArrowFactory::ApplyStyle(const KOVISpecObject_var& feature)
{
    // "Arrow" is the same type name that KOVDftArrowElementWithStyle reports, so the two have to
    // change together.
    KOVAnnModelToolbox::ApplyCurrentStyle(feature.GetObject(), "Arrow", "");
    return S_OK;
}

void KOVDrwArrowFactory::GetInitSUH(KOVUnicodeString& startupType, KOVUnicodeString&, KOVUnicodeString& catalogName)
{
    startupType = "DftArrow";
    catalogName = "DraftCatalog.feat";
}
