/*
 * Keeps the current representation of a model object, builds it on demand and exchanges it in the
 * scene. GiveRep leads to Refresh when the state is out of date; that calls the derived BuildRep,
 * adds identity and graphic properties and puts the result in the old one's place in its parents.
 * ModifyRep changes the current one without a build, while SetRepNotUpToDate only marks it. The
 * path methods hand control from one object's extension to the next along a path. They share
 * state_ and rep_, and rep_ may hold an outdated picture.
 */
#include "KOVI2DGeoVisu.h"
#include "KOV2DCustomRep.h"
#include "KOVIAnnVisuPriority.h"
#include "KOVIVisProperties.h"
#include "KOVNotification.h"
#include "KOVPathElement.h"
#include "KOVRepPath.h"
#include "KOVRevision.h"
#include "KOVVisManager.h"

namespace {

bool IsFiltered(const KOVRep_var& rep)
{
    const auto* plane = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    return plane && plane->IsFiltered();
}

} // namespace

KOVExtIVisu::~KOVExtIVisu()
{
    // Remember gave the manager this very pointer, so it has to be withdrawn before the object is
    // gone.
    KOVVisManager::Forget(this);
    if (rep_) rep_->Destroy(); // nothing is shown of an object that is gone, whether its deletion was told or not
}

KOVRep_var KOVExtIVisu::GiveRep()
{
    if (IsNull()) return rep_; // what is gone isn't drawn anew for those who still hold it
    // During a build the state is Building, so a nested call takes the second branch and gets the
    // old representation, null the first time. That keeps BuildRep from starting itself again
    // through GiveRep.
    if (state_ == OutOfDate)
        Refresh();
    else
        KOVVisManager::RefreshBelow(rep_);
    return rep_;
}

void KOVExtIVisu::Refresh()
{
    state_ = Building; // whoever asks meanwhile gets the old one
    // Read before BuildRep, so that a revision made during the build counts as later than this
    // picture and not as contained in it.
    revision_ = KOVGetLastRevision();
    if (rep_) rep_->TakeOutdatedMark();
    KOVRep_var built;
    try {
        built = BuildRep();
        if (built) {
            // GetChildrenList and SetLineGraphicAttribute tell by this mark which object a
            // representation belongs to.
            built->SetIdentificator(GetImpl());
            SetGraphicAttribut(built);
        }
    } catch (...) {
        // Without this the state would stay at Building and GiveRep would go on handing out the
        // old picture. The qualified call runs this class's version even if a derived one
        // overrides it; rep_ still holds the old one.
        KOVExtIVisu::SetRepNotUpToDate();
        throw;
    }
    state_ = UpToDate;

    // From here on rep_ is the new one, so whoever asks while the parents are being changed
    // already gets it. It is null when BuildRep had nothing to show, and the parents are then
    // given null.
    const KOVRep_var old = std::exchange(rep_, built);
    if (old && old != built) {
        const KOVListPtr<KOV2DBagRep> parents = old->GetParents();
        for (KOV2DBagRep* parent : parents) parent->ReplaceChild(old.Get(), built);
    }
    KOVVisManager::Remember(this);
}

bool KOVExtIVisu::ModifyRep(const KOVNotification& notification)
{
    const auto* modified = dynamic_cast<const KOVModify*>(&notification);
    // An outdated representation isn't patched, since the next Refresh replaces it anyway.
    if (!modified || !(modified->GetModelObject() == this) || IsOutOfDate()) return false;
    if (!modified->IsAKindOf(KOVModifyVisProperties::ClassName()) &&
        !modified->IsAKindOf(KOVModifyLayerFilter::ClassName()))
        return false;
    SetGraphicAttribut(rep_);
    return true;
}

HRESULT KOVExtIVisu::SetRepNotUpToDate()
{
    // rep_ is kept on purpose: the old picture stays in the scene, and Refresh needs it to find
    // the parents in which the new one takes its place.
    state_ = OutOfDate;
    if (rep_) rep_->MarkOutdated();
    return S_OK;
}

void KOVExtIVisu::UnreferenceRep()
{
    state_ = OutOfDate;
    // rep_ is emptied before Destroy runs, so a call that comes back from there finds no
    // representation that is half gone.
    if (const KOVRep_var rep = std::exchange(rep_, nullptr)) rep->Destroy();
}

HRESULT KOVExtIVisu::ChangeComponentState(KOVComponentState, KOVComponentState to, void*)
{
    if (to == KOVComponentRemoved && rep_) UnreferenceRep();
    return S_OK;
}

HRESULT KOVExtIVisu::BuildRepPath(const KOVPathElement& path, KOVRepPath& repPath)
{
    // Each object adds the representation of its successor, not its own. For a path A, B, C begun
    // at A, A adds that of B, B adds that of C, and C finds no successor and ends with S_OK.
    const KOVBaseUnknown_var next = path.GetElement(path.Locate(this) + 1);
    if (!next) return S_OK;
    const KOVI2DGeoVisu_var visu = next;
    const KOVRep_var rep = visu ? visu->GiveRep() : nullptr;
    if (!rep) return E_FAIL;
    repPath.AddRep(rep);
    return visu->BuildRepPath(path, repPath);
}

HRESULT KOVExtIVisu::BuildHighlightLook(const KOVPathElement& path, KOVRepPath& repPath)
{
    const KOVRep_var rep = GiveRep();
    if (!rep) return E_FAIL;
    repPath.AddRep(rep);
    // The size is taken after this object's own entry, so it tells whether those behind it added
    // anything.
    const int next = path.Locate(this) + 1, before = repPath.GetSize();
    if (next > path.GetSize()) return S_OK;
    const KOVBaseUnknown_var object = path.GetElement(next);
    const KOVI2DGeoVisu_var visu = object.IsNull() ? nullptr : object;
    const HRESULT result = visu ? visu->BuildHighlightLook(path, repPath) : S_OK;
    // Emptying spreads upwards. In a path A, B, C where C has no representation, B finds 2 entries
    // as before and empties the path; A then finds 0 where it had 1 and does the same. The result
    // is still C's E_FAIL.
    if (repPath.GetSize() <= before) repPath.Empty(); // what was meant isn't there, and this isn't it
    return result;
}

HRESULT KOVExtIVisu::DecodeGraphic(const KOVPickPath&, KOVPathElement& path)
{
    // The pick path isn't looked into: whichever part was hit, the answer is the object as a
    // whole.
    path.AddChildElement(GetImpl());
    return S_OK;
}

KOVListValKOVBaseUnknown_var KOVExtIVisu::GetChildrenList()
{
    // Reads rep_ as it is and builds nothing, so the list is empty before the first build. Only
    // direct children count, and those without an object are left out.
    KOVListValKOVBaseUnknown_var objects;
    if (const auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep_.GetObject()))
        for (const KOVRep_var& child : bag->GetChildren())
            if (const KOVBaseUnknown_var object = child->GetIdentificator().GetId()) objects.Append(object);
    return objects;
}

void KOVExtIVisu::SetGraphicAttribut(const KOVRep_var& rep)
{
    const KOVIVisProperties_var properties(this);
    if (!rep || !properties) return;
    int geometry = 0;
    unsigned part = 0;
    const KOVPathElement whole;
    // The empty path means the object as a whole. KOVExtIVisProperties answers KOVGeometryLine
    // here and then fails in IsGeomTypeDefined, so with it the lines stay as BuildRep made them.
    if (Succeeded(properties->GetSubTypeFromPath(whole, KOVVPColor, geometry, part)) &&
        Succeeded(properties->IsGeomTypeDefined(geometry))) {
        KOVVisPropertiesValues lines;
        GetLineGraphicAttribute(properties.Get(), lines);
        SetLineGraphicAttribute(rep.Get(), KOVVPAllLineProperties, lines);
    }
    // IsGeomTypeDefined takes its argument by reference, so the constant has to go through a
    // variable.
    if (Succeeded(properties->IsGeomTypeDefined(geometry = KOVGeometryFill))) {
        KOVVisPropertiesValues fill;
        properties->GetPropertiesAtt(fill, KOVVPColor, KOVGeometryFill, KOVPartFill);
        properties->GetPropertiesAtt(fill, KOVVPFill, KOVGeometryFill, KOVPartFill);
        SetMeshGraphicAttribute(rep.Get(), KOVVPAllLineProperties, fill);
    }
    if (Succeeded(properties->IsGeomTypeDefined(geometry = KOVGeometrySymbol))) {
        KOVVisPropertiesValues symbol;
        properties->GetPropertiesAtt(symbol, KOVVPAllLineProperties, KOVGeometrySymbol);
        SetAsmGraphicAttribute(rep.Get(), KOVVPAllLineProperties, symbol);
    }
    LimitPriority(rep);
    // The second test matters when no layer is hidden any more: a representation still filtered
    // from before has to come through here to be shown again.
    if (KOVVisManager::HasHiddenLayers() || IsFiltered(rep)) {
        KOVVisPropertiesValues layer;
        properties->GetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
        SetLayerGraphicAttribute(rep.Get(), layer);
    }
}

/// What lies in an annotation is never further in front than that.
void KOVExtIVisu::LimitPriority(const KOVRep_var& rep)
{
    constexpr unsigned Frontmost = 12;
    const KOVIAnnVisuPriority_var annotation(this);
    auto* const plane = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    unsigned priority = Frontmost;
    if (!annotation || !plane || Failed(annotation->GetVisuPriority(priority))) return;
    KOV2DRep::Priorities limits = plane->GetPriorities();
    // A priority of 5 makes 5 the highest; 12 or more puts back the default, which lifts a limit
    // set earlier. The other limits stay as they were.
    limits.highest = priority < Frontmost ? priority : KOV2DRep::Priorities().highest;
    plane->SetPriorities(limits);
}

void KOVExtIVisu::GetLineGraphicAttribute(KOVIVisProperties* properties, KOVVisPropertiesValues& values)
{
    if (!properties) return;
    int geometry = KOVGeometryLine;
    unsigned part = 0;
    // The result isn't checked: if the call fails and leaves `geometry` alone, the properties of
    // the lines are read.
    properties->GetSubTypeFromPath(KOVPathElement(), KOVVPColor, geometry, part);
    for (KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        properties->GetPropertiesAtt(values, type, geometry);
}

void KOVExtIVisu::SetLineGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values)
{
    if (const auto* bag = KOVSysDynamicCast<KOV2DBagRep>(rep)) {
        const KOVListValKOVRep_var children = bag->GetChildren();
        for (const KOVRep_var& child : children) {
            const KOVBaseUnknown_var object = child->GetIdentificator().GetId();
            // A child without an object is a mere part of this picture. One that belongs to
            // another object is skipped with everything in it, as it has properties of its own.
            if (!object || object == this) SetLineGraphicAttribute(child.Get(), type, values);
        }
    }
    auto* custom = KOVSysDynamicCast<KOV2DCustomRep>(rep);
    for (int i = 0; custom && i < custom->GetGPSize(); ++i) {
        const KOVGraphicPrimitive_var primitive = custom->GetGP(i);
        if (!primitive->IsLine()) continue;
        KOVGraphicAttributeSet attributes = custom->GetAttribut(i);
        // Only fields that are set in `values` are changed; the rest of the attributes stays as it
        // was built.
        values.ApplyTo(attributes, type);
        custom->SetAttribut(i, attributes);
    }
}

void KOVExtIVisu::SetAsmGraphicAttribute(KOVRep* rep, KOVVisPropertyType type, const KOVVisPropertiesValues& values)
{
    auto* plane = KOVSysDynamicCast<KOV2DRep>(rep);
    if (!plane) return;
    KOVVisPropertiesValues inherited;
    for (KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
        unsigned on = 0;
        if (type != each && type != KOVVPAllLineProperties) continue;
        // GetInheritance fails for a property without a value, so both a value and its inheritance
        // are needed. A colour with inheritance off and a width of 3 with it on leave only the
        // width.
        if (Succeeded(values.GetInheritance(on, each)) && on) inherited.Merge(values, each);
    }
    plane->ImposeProperties(inherited);
}

void KOVExtIVisu::SetLayerGraphicAttribute(KOVRep* rep, const KOVVisPropertiesValues& values)
{
    auto* plane = KOVSysDynamicCast<KOV2DRep>(rep);
    unsigned layer = 0;
    // Without a layer in `values` the filter stays as it is.
    if (plane && Succeeded(values.GetLayer(layer))) plane->SetFiltered(!KOVVisManager::IsLayerShown(layer));
}
