#include "KOVDrawingDitto.h"
#include "KOVAnnConfiguration.h"
#include "KOVBinding.h"
#include "KOVDibModelerUndoRedoServices.h"
#include "KOVDibVisuToolbox.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIContainer.h"
#include "KOVIDibComponentActivation.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDifContextAccess.h"
#include "KOVIModelEvents.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVIVisProperties.h"
#include "KOVKeysAnnLabelImport.h"
#include "KOVKeysDifDitto.h"
#include "KOVKeysView.h"
#include "KOVLiesIn.h"
#include "KOVNotification.h"
#include "KOVPlacement.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include "LifeCycleObject.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include <algorithm>

namespace {

namespace Keys = KOVKeySetGeometryCatalog;

/// One that wasn't placed yet, or is gone, stands where its detail does.
KOVMathTransformation2D GetPlacement(KOVBaseUnknown* ditto)
{
    const KOVRawColldouble& n = KOVISpecAttrAccess_var(ditto)->GetDoubleList(Keys::DifDittoPlacement);
    if (n.Size() != 6) return {};
    return {KOVMath2x2Matrix({n[1], n[2]}, {n[3], n[4]}), KOVMathVector2D(n[5], n[6])};
}

void WritePlacement(const KOVISpecAttrAccess_var& ditto, const KOVMathTransformation2D& placement)
{
    const KOVMathVector2D x = placement.GetMatrix().GetFirstColumn(), y = placement.GetMatrix().GetSecondColumn(),
                          origin = placement.GetVector();
    ditto->SetDoubleList(Keys::DifDittoPlacement,
                         {x.GetX(), x.GetY(), y.GetX(), y.GetY(), origin.GetX(), origin.GetY()});
}

bool IsFinite(const KOVMathTransformation2D& placement)
{
    return (placement * KOVMathPoint2D(1, 0)).IsFinite() && (placement * KOVMathPoint2D(0, 1)).IsFinite();
}

/// What a ditto, text or label shows of another place; null for others.
KOVISpecObject_var GetShown(const KOVBaseUnknown_var& element)
{
    if (const KOVIAnnLabelInstance_var label = element) {
        KOVIAnnLabelImport_var import;
        return Succeeded(label->GetImport(import)) ? import : nullptr;
    }
    if (KOVIAnnDitto_var(element)) return KOVISpecAttrAccess_var(element)->GetSpecObject(Keys::DifDittoDetail);
    const KOVIAnnFrameContentManager_var text = element;
    KOVIAnnFrameContent_var content;
    const bool hasContent = text && text->GetFrameContentState() != KOVFrameContentNone;
    return hasContent && Succeeded(text->GetFrameContent(content)) ? content : nullptr;
}

/// What in a place shows another one, itself or in its frame.
KOVListValKOVBaseUnknown_var ListShowers(const KOVISpecObject_var& place)
{
    KOVListValKOVBaseUnknown_var showers;
    for (const IID& kind :
         {KOVIAnnDitto::ClassId(), KOVIAnnFrameContentManager::ClassId(), KOVIAnnLabelInstance::ClassId()})
        for (const KOVBaseUnknown_var& element : place->ListComponents(kind))
            if (GetShown(element)) showers.Append(element);
    return showers;
}

/// What some dittos, texts and labels show, and all that is shown there, at any depth.
KOVListValKOVISpecObject_var ListShown(const KOVListValKOVBaseUnknown_var& showers)
{
    KOVListValKOVISpecObject_var shown;
    for (int i = 0; i <= shown.Size(); ++i)
        for (const KOVBaseUnknown_var& shower : i ? ListShowers(shown[i]) : showers)
            if (const KOVISpecObject_var each = GetShown(shower); each && !shown.Locate(each)) shown.Append(each);
    return shown;
}

bool IsShownBy(const KOVISpecObject_var& object, const KOVListValKOVBaseUnknown_var& showers)
{
    const KOVListValKOVISpecObject_var shown = ListShown(showers);
    return std::any_of(shown.begin(), shown.end(), [&object](const auto& each) { return KOVLiesIn(object, each); });
}

bool IsShownIn(const KOVISpecObject_var& object, const KOVISpecObject_var& place)
{
    return IsShownBy(object, ListShowers(place));
}

class KOVEDifDitto : public KOVIAnnDitto {
public:
    using KOVIAnnDitto::KOVIAnnDitto;
    HRESULT GetXAxis(KOVMathVector2D& axis) override
    {
        if (IsNull()) return E_FAIL;
        axis = GetPlacement(this).GetMatrix().GetFirstColumn();
        return S_OK;
    }
};

/// For whom something is drawn, with the matrix that leads from where it lies to the sheet.
struct Shower {
    KOVBaseUnknown* ditto;
    KOV3x3Matrix matrix;
    int mode;
    bool print;
};

/// Pictures that annotations draw for others lie on the layers of these annotations too.
void FilterLayers(const KOVRep_var& rep)
{
    auto* const plane = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    const KOVIVisProperties_var properties = rep->GetIdentificator().GetId();
    KOVVisPropertiesValues values;
    unsigned layer = 0;
    if (plane && properties && Succeeded(properties->GetPropertiesAtt(values, KOVVPLayer, KOVGeometryNone)) &&
        Succeeded(values.GetLayer(layer)))
        plane->SetFiltered(!KOVVisManager::IsLayerShown(layer));
    if (const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(plane))
        for (const KOVRep_var& child : bag->GetChildren()) FilterLayers(child);
}

KOVRep_var Show(const KOVBaseUnknown_var& element, const Shower& shower)
{
    const KOVIDftDittoVisu_var annotation = element;
    if (!annotation) {
        const KOVI2DGeoVisu_var visu = element;
        if (visu) return visu->GiveRep();
        const KOVIDibPrintGeoVisu_var paper = element;
        return shower.print && paper ? paper->BuildRep() : nullptr;
    }
    const auto& [ditto, matrix, mode, print] = shower;
    KOVRep_var rep = print ? annotation->BuildPrintRepInDitto(ditto, matrix, mode) : nullptr;
    if (!rep) rep = annotation->BuildRepInDitto(ditto, matrix, mode);
    if (!rep) return nullptr;
    rep->SetIdentificator(element.GetObject());
    if (KOVVisManager::HasHiddenLayers()) FilterLayers(rep);
    return rep;
}

/// The content of a symbol that a ditto shows.
class KOVEContentInDitto : public KOVIDftDittoVisu {
public:
    using KOVIDftDittoVisu::KOVIDftDittoVisu;
    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override
    {
        return Build({ditto, matrix, mode, false});
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode) override
    {
        return Build({ditto, matrix, mode, true});
    }
    HRESULT ModifyRepInDitto(KOVBaseUnknown*, KOVRep&, const KOV3x3Matrix&, const KOVNotification*, int) override
    {
        return S_FALSE;
    }

private:
    KOVRep_var Build(const Shower& shower)
    {
        const KOV2DBagRep_var bag(new KOV2DFinalBagRep);
        bag->SetIdentificator(GetImpl());
        for (const KOVISpecObject_var& element :
             KOVISpecAttrAccess_var(this)->GetSpecObjectList(KOVKeySetDraftCatalog::ViewElements))
            bag->AddChild(Show(element, shower));
        return bag;
    }
};

/// Annotations draw themselves for the ditto, by the matrix that leads from the detail to the sheet; everything else is
/// there as it is in the detail. A ditto inside the detail is such an element too.
class KOVEDifDittoVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        changed_.RemoveAll();
        return Build(GetViewMatrix(), Version, false);
    }
    KOVRep_var GiveRep() override
    {
        if (!changed_.IsEmpty() && !IsOutOfDate() && !DrawChangedAnew()) SetRepNotUpToDate();
        return KOVExtIVisu::GiveRep();
    }
    /// A ditto that is moved takes its picture along; one that is turned or scaled places its annotations anew. Of what
    /// changed in the detail, it draws that alone anew, when somebody looks.
    bool ModifyRep(const KOVNotification& notification) override
    {
        const auto* const modify = dynamic_cast<const KOVModify*>(&notification);
        if (!GetCurrentRep() || IsOutOfDate() || !modify) return KOVExtIVisu::ModifyRep(notification);
        if (!(modify->GetModelObject() == this)) return Note(modify->GetModelObject());
        if (KOVSysDynamicCast<KOVModifyLayerFilter>(const_cast<KOVModify*>(modify))) {
            FilterLayers(GetCurrentRep());
            const KOVISpecObject_var detail = KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DifDittoDetail);
            const KOVListValKOVBaseUnknown_var showers = detail ? ListShowers(detail) : KOVListValKOVBaseUnknown_var();
            for (const KOVBaseUnknown_var& shower : showers) Note(shower); // its picture has layers too
        }
        if (!(modify->GetInterfaceId() == KOVIAnnDitto::ClassId())) return KOVExtIVisu::ModifyRep(notification);
        return Move() || ModifyRepInDitto(this, *GetCurrentRep(), GetViewMatrix(), &notification, Version) == S_OK;
    }

    // KOVIDftDittoVisu
    KOVRep_var BuildRepInDitto(KOVBaseUnknown*, const KOV3x3Matrix& matrix, int mode)
    {
        return Build(matrix, mode, false);
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown*, const KOV3x3Matrix& matrix, int mode)
    {
        return Build(matrix, mode, true);
    }
    HRESULT ModifyRepInDitto(KOVBaseUnknown*, KOVRep& rep, const KOV3x3Matrix& matrix,
                             const KOVNotification* notification, int mode)
    {
        auto* bag = KOVSysDynamicCast<KOV2DBagRep>(&rep);
        if (!bag) return S_FALSE;
        bag->SetMatrix(KOVToMatrix(GetPlacement(this)));
        const KOV3x3Matrix placed = matrix * bag->GetMatrix();
        for (const KOVRep_var& child : bag->GetChildren()) {
            const KOVIDftDittoVisu_var annotation = child->GetIdentificator().GetId();
            if (annotation && annotation->ModifyRepInDitto(this, *child, placed, notification, mode) != S_OK)
                return S_FALSE;
        }
        bag->ResetBoundingElement();
        return S_OK;
    }

protected:
    static constexpr int Version = KOVAnnConfiguration::GetCurrentAnnVersion();

    KOV3x3Matrix GetViewMatrix()
    {
        const KOVISpecObject_var view = KOVISpecObject_var(this)->GetFather();
        if (const KOVIDifContextAccess_var symbol = view) return KOVToMatrix(symbol->GetTransformation());
        const KOVIDibPosition2D_var position = view;
        return position ? KOVToMatrix(position->GetTransformation()) : KOV3x3Matrix();
    }
    /// The matrix leads from where the ditto lies to the sheet.
    KOVRep_var Build(const KOV3x3Matrix& matrix, int mode, bool print)
    {
        const KOV2DBagRep_var bag(new KOV2DFinalBagRep);
        bag->SetIdentificator(GetImpl());
        bag->SetMatrix(KOVToMatrix(GetPlacement(this)));
        const KOVISpecAttrAccess_var detail = KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DifDittoDetail);
        if (!detail || KOVDrawingDitto::IsSeenIn(this, detail)) return bag; // it was moved into what it shows
        for (const KOVISpecObject_var& element : detail->GetSpecObjectList(KOVKeySetDraftCatalog::ViewElements))
            bag->AddChild(Show(element, {this, matrix * bag->GetMatrix(), mode, print}));
        return bag;
    }

private:
    /// False where it has another angle or scale too.
    bool Move()
    {
        KOV2DBagRep& bag = *KOVSysDynamicCast<KOV2DBagRep>(GetCurrentRep().GetObject());
        const KOV3x3Matrix old = bag.GetMatrix(), placed = KOVToMatrix(GetPlacement(this));
        if (!(placed.first == old.first) || !(placed.second == old.second)) return false;
        bag.SetMatrix(placed);
        bag.ResetBoundingElement();
        return true;
    }
    bool DependsOn(const KOVBaseUnknown_var& object) override { return !Note(object); }

    /// Keeps in mind what changed, until somebody looks.
    bool Note(const KOVBaseUnknown_var& object)
    {
        constexpr int Many = 100;
        if (!GetCurrentRep() || changed_.Size() == Many) return false; // all is drawn anew then
        if (!changed_.Locate(object)) changed_.Append(object);
        GetCurrentRep()->MarkOutdated();
        return true;
    }
    /// The elements of the detail that show what changed, themselves or by what they show. None where something of it
    /// isn't seen there any more.
    static KOVListValKOVISpecObject_var FindElements(const KOVISpecObject_var& detail,
                                                     const KOVListValKOVBaseUnknown_var& changed)
    {
        KOVListValKOVISpecObject_var elements;
        for (const KOVBaseUnknown_var& object : changed) {
            if (object.IsNull() || object == detail) return {};
            bool isSeen = false;
            KOVListValKOVISpecObject_var showers{object};
            for (int i = 1; i <= showers.Size(); ++i)
                for (KOVISpecObject_var place = showers[i], around; place && !(place == detail); place = around) {
                    around = place->GetFather();
                    isSeen |= around == detail;
                    if (around == detail && !elements.Locate(place)) elements.Append(place);
                    if (const KOVIModelFather_var listeners = place)
                        for (const KOVISpecObject_var shower : listeners->GetFathers())
                            if (shower && !(shower == around) && !showers.Locate(shower)) showers.Append(shower);
                }
            if (!isSeen) return {};
        }
        return elements;
    }
    /// Whether an element that changed shows the ditto now, so that nothing can be drawn.
    bool IsSeenBy(const KOVISpecObject_var& element)
    {
        const KOVISpecObject_var shown = GetShown(element);
        return (shown && KOVDrawingDitto::IsSeenIn(this, shown)) || KOVDrawingDitto::IsSeenIn(this, element);
    }
    /// False where all has to be drawn, as for an element that has no picture yet, and for one that is gone.
    bool DrawChangedAnew()
    {
        const KOVListValKOVBaseUnknown_var changed = std::exchange(changed_, {});
        const KOVISpecObject_var detail = KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DifDittoDetail);
        const KOVListValKOVISpecObject_var elements =
            detail ? FindElements(detail, changed) : KOVListValKOVISpecObject_var();
        if (elements.IsEmpty()) return false;
        KOV2DBagRep& bag = *KOVSysDynamicCast<KOV2DBagRep>(GetCurrentRep().GetObject());
        const Shower shower{this, GetViewMatrix() * bag.GetMatrix(), Version, false};
        for (const KOVISpecObject_var& element : elements) {
            const KOVListValKOVRep_var& shown = bag.GetChildren();
            const auto old = std::find_if(shown.begin(), shown.end(), [&element](const KOVRep_var& rep) {
                return rep->GetIdentificator().GetId() == element;
            });
            const KOVRep_var rep = old == shown.end() || IsSeenBy(element) ? nullptr : Show(element, shower);
            if (!rep) return false;
            if (!(rep == *old)) bag.ReplaceChild(KOVRep_var(*old).Get(), rep);
        }
        bag.ResetBoundingElement();
        return true;
    }

    KOVListValKOVBaseUnknown_var changed_; ///< since somebody looked last
};

class KOVEDifDittoPrint : public KOVEDifDittoVisu {
public:
    using KOVEDifDittoVisu::KOVEDifDittoVisu;
    KOVRep_var BuildRep() override
    {
        const KOVRep_var rep = Build(GetViewMatrix(), Version, true);
        SetGraphicAttribut(rep); // it may lie on a hidden layer
        return rep;
    }
};

/// Also a copied ditto hears of its detail.
class KOVEDifDittoActivation : public KOVDibComponentActivationAdapter {
public:
    using KOVDibComponentActivationAdapter::KOVDibComponentActivationAdapter;
    HRESULT Activate() override
    {
        const KOVISpecObject_var detail = KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DifDittoDetail);
        if (detail) KOVIModelEvents_var(this)->ConnectTo(detail.GetObject());
        return S_OK;
    }
};

} // namespace

bool KOVDrawingDitto::IsSeenIn(const KOVISpecObject_var& object, const KOVISpecObject_var& place)
{
    return KOVLiesIn(object, place) || IsShownIn(object, place);
}

KOVISpecObject_var KOVDrawingDitto::GetShown(const KOVBaseUnknown_var& element) { return ::GetShown(element); }

bool KOVDrawingDitto::ShowsItself(const KOVISpecObject_var& place) { return IsShownIn(place, place); }

bool KOVDrawingDitto::ShowsPlace(const KOVISpecObject_var& element, const KOVISpecObject_var& place)
{
    KOVListValKOVBaseUnknown_var dittos = element->ListComponents(KOVIAnnDitto::ClassId());
    if (KOVIAnnDitto_var(element)) dittos.Append(element);
    if (IsShownBy(place, dittos)) return true;
    KOVListValKOVISpecObject_var holders{element}; // of labels, whose definitions may lie in other documents
    for (int i = 1; i <= holders.Size(); ++i)
        for (const KOVBaseUnknown_var& label : holders[i]->ListComponents(KOVIAnnLabelInstance::ClassId())) {
            const KOVISpecAttrAccess_var import = GetShown(label);
            if (!import || holders.Locate(import)) continue;
            const KOVIOmbUniversalLink_var link = import->GetUniversalLink(KOVKeySetAnnCatalog::AnnLabelImportLabelRef);
            KOVBaseUnknown_var definition;
            if (link && link->GetReferencedObject(definition) == S_OK && KOVLiesIn(place, definition)) return true;
            holders.Append(import);
        }
    return false;
}

KOVISpecObject_var KOVDrawingDitto::Create(const KOVISpecObject_var& view, const KOVISpecObject_var& detail,
                                           const KOVMathTransformation2D& placement)
{
    if (view.IsNull() || detail.IsNull() || !detail->IsAKindOf("View") || !IsFinite(placement)) return nullptr;
    if (IsSeenIn(view, detail)) return nullptr;
    const KOVISpecObject_var ditto = view->GetFeatContainer()->CreateFeature("DifDitto");
    KOVISpecAttrAccess_var(ditto)->SetSpecObject(Keys::DifDittoDetail, detail);
    WritePlacement(ditto, placement); // who hears of it may draw it
    KOVSteps steps;
    const bool isMade = steps.Take([&] {
        KOVISpecAttrAccess_var(view)->SetSpecObject(KOVKeySetDraftCatalog::ViewElements, ditto);
        KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(ditto.GetObject());
        KOVIModelEvents_var(ditto)->ConnectTo(detail.GetObject());
        KOVIModelEvents_var(view)->ConnectTo(ditto.GetObject());
        KOVIModelEvents_var(ditto)->Dispatch(KOVCreate(ditto.GetObject(), view.GetObject(), 0));
    });
    if (!isMade) steps.Take([&] { LifeCycleObject_var(ditto)->remove(KOVDeleted); });
    steps.End();
    return ditto;
}

HRESULT KOVDrawingDitto::Place(const KOVISpecObject_var& ditto, const KOVMathTransformation2D& placement)
{
    if (ditto.IsNull() || !ditto->IsAKindOf("DifDitto") || !IsFinite(placement)) return E_INVALIDARG;
    KOVDibModelerUndoRedoServices::DispatchDibModificationEvent(ditto.GetObject());
    WritePlacement(ditto, placement);
    return KOVDibVisuEventsToolbox::DispatchModify(ditto.GetObject(), KOVIAnnDitto::ClassId());
}

KOV_BOA(KOVIAnnDetail, KOVIAnnDetail, "DrwDetail")
KOV_BOA(KOVIAnnDitto, KOVEDifDitto, "DifDitto")
KOV_BOA(KOVIDibComponentActivation, KOVEDifDittoActivation, "DifDitto")
KOV_TIE(KOVI2DGeoVisu, KOVEDifDittoVisu, "DifDitto")
KOV_TIE(KOVIDftDittoVisu, KOVEDifDittoVisu, "DifDitto")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEDifDittoPrint, "DifDitto")
KOV_BOA(KOVIDftDittoVisu, KOVEContentInDitto, "DifSymbolContent")
