/*
 * Makes an "AnnLabelInstance" feature work: it sits inside a label, refers to an import and draws
 * that import in the label's place. The import is stored twice, as an attribute and as a universal
 * link, and the link is used where the attribute gives nothing. KOVShowLabelImport writes both and
 * moves the observer from the old import to the new one, so a change of import has to go through
 * it. KOVFindImportOfInstance, called on activation and on build, settles which import counts and
 * breaks cycles of definitions that show each other. The classes further down answer one or two
 * interfaces each and reach one another through handles, so the bindings at the end are what joins
 * them.
 */
#include "KOVAnnAttributes.h"
#include "KOVAnnConfiguration.h"
#include "KOVAnnLabelImports.h"
#include "KOVAnnLabelInstances.h"
#include "KOVAnnLabelMembers.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVDrwActivitySubscription.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAlias.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelImportObservable.h"
#include "KOVIAnnLabelImportSet.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIBuild.h"
#include "KOVIDibComponentActivation.h"
#include "KOVILinkableObject.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVIVisProperties.h"
#include "KOVKeysAnnLabelImport.h"
#include "KOVKeysAnnLabelInstance.h"
#include "KOVNotification.h"
#include "KOVOsmExternalServices.h"
#include "KOVSheetView.h"
#include "KOVSpecLifeCycleObjectExt.h"
#include "KOVSpecObjectExt.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIAnnAnnotation.h"
#include "TIEKOVIDftDittoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVISpecObject.h"

namespace Keys = KOVKeySetAnnCatalog;

// --- the import that an instance shows

namespace {

/// Leads to the import as well, because a copy in another document loses what it names in this one.
constexpr const char* LinkToImport = "LinkToImport";

KOVIAnnLabelImport_var GetImport(const KOVBaseUnknown_var& instance)
{
    return KOVGetAttribute<KOVISpecObject_var>(instance, Keys::AnnLabelInstanceImport);
}

/// The import of the label that this one was copied from.
KOVIAnnLabelImport_var GetLinkedImport(const KOVISpecAttrAccess_var& instance)
{
    const KOVIOmbUniversalLink_var link = instance->GetUniversalLink(instance->GetAttrKey(LinkToImport));
    KOVBaseUnknown_var import;
    // A missing link, one that can't be resolved, and an object that isn't an import all end as
    // null, so callers need a single test.
    return link && link->GetReferencedObject(import) == S_OK ? import : nullptr;
}

} // namespace

// Walks through all that the object shows, directly or through further definitions, and tells
// whether the import is among it. For a label A with an instance i that shows import X of
// definition B, the list grows as A, i, X, B, and then goes on with the instances in B. The object
// is itself the first entry, so it counts as showing itself.
bool KOVShowsLabelImport(const KOVISpecObject_var& object, const KOVISpecObject_var& import)
{
    // Answers true without a walk while the object's label reference is being synchronized, so
    // callers treat this case like a cycle.
    if (KOVOsmExternalServices::IsSynchronizing(object.GetObject(), Keys::AnnLabelImportLabelRef)) return true;
    KOVListValKOVISpecObject_var shown{object};
    const auto show = [&shown](const KOVISpecObject_var& next) {
        // Each object is entered once. Without this, two definitions that show each other would
        // keep the loop below running for ever.
        if (next && !shown.Locate(next)) shown.Append(next);
    };
    // The size is read anew in each round, because the calls of show lengthen the list while it is
    // walked. Positions count from 1.
    for (int i = 1; i <= shown.Size(); ++i) {
        // A copy of the handle and not a reference into the list, which grows while this is still
        // in use.
        const KOVISpecObject_var each = shown[i];
        if (each == import) return true;
        for (const KOVBaseUnknown_var& instance : each->ListComponents(KOVIAnnLabelInstance::ClassId())) show(instance);
        show(GetImport(each));
        show(KOVGetLabelDefinition(each));
    }
    return false;
}

// Makes the instance show another import and lets go of the old one. Both handles are checked
// before anything is written, so E_UNEXPECTED from here means that nothing has changed.
HRESULT KOVShowLabelImport(const KOVBaseUnknown_var& instance, const KOVIAnnLabelImport_var& import)
{
    const KOVISpecAttrAccess_var attributes = instance;
    const KOVIAnnLabelImportObservable_var observable = import;
    if (!KOVCheckHandle(attributes) || !KOVCheckHandle(observable)) return E_UNEXPECTED;
    // Has to be read before the attribute is overwritten, or there would be no way to leave the
    // old import.
    const KOVIAnnLabelImport_var old = GetImport(instance);
    const HRESULT result = attributes->SetSpecObject(Keys::AnnLabelInstanceImport, import);
    // The attribute goes first: when it can't be set, link and observers still fit the old import.
    if (Failed(result)) return result;
    KOVIOmbUniversalLink_var link;
    KOVOmbCuteUniversalLink::Create(import.GetObject(), link);
    // The key is looked up by name on this instance and added if it has none yet.
    attributes->SetUniversalLink(KOVGetOrAddKey(instance.GetObject(), LinkToImport, KOVAttributeKind::Link), link);
    observable->AddObserver(instance.GetObject());
    // Showing the same import again only renews attribute, link and observer. Going on would take
    // off the observer that was just added.
    if (!old || old == import) return result;
    if (const KOVIAnnLabelImportObservable_var left = old) left->RemoveObserver(instance.GetObject());
    // Comes last, when neither the attribute nor the observer ties this instance to the old import
    // any more; until then it would still be in use.
    KOVDropUnusedLabelImport(old);
    return result;
}

// Climbs from the object through its fathers to the nearest import, which may be the object
// itself. Null when the top is reached without one, as for a label that lies in no definition.
KOVIAnnLabelImport_var KOVGetEnclosingLabelImport(const KOVBaseUnknown_var& object)
{
    KOVISpecObject_var feature = object;
    while (feature && !KOVIAnnLabelImport_var(feature)) feature = feature->GetFather();
    return feature;
}

// Finds the import from the attribute or else from the link, brings it into the set that belongs
// to the instance's place, and stores it if that changed anything. S_OK with a null import is a
// result of its own: the instance would have closed a cycle. KOVEAnnLabelInstanceBuild deletes the
// instance then, so callers must test the handle as well as the result.
HRESULT KOVFindImportOfInstance(const KOVBaseUnknown_var& instance, KOVIAnnLabelImport_var& import)
{
    const KOVIAnnLabelImportSet_var set = KOVGetLabelImportSet(instance);
    const KOVIAnnLabelImport_var shown = GetImport(instance), original = shown ? shown : GetLinkedImport(instance);
    import = original;
    if (!KOVCheckHandle(set) || !KOVCheckHandle(original)) return E_UNEXPECTED;
    // An import that lies in another set, as after a copy to elsewhere, is exchanged for one from
    // this set. Where it lies here already, the original is kept.
    const bool liesHere = KOVISpecObject_var(original)->GetFather() == set;
    if (!liesHere && Failed(KOVTakeLabelImport(set, original, import))) return E_UNEXPECTED;
    // Only an instance inside an import can close a cycle. If it lies in import X and would show
    // Y, whose definition leads back to X, drawing X would never end.
    if (const KOVIAnnLabelImport_var enclosing = KOVGetEnclosingLabelImport(instance);
        enclosing && KOVShowsLabelImport(import, enclosing)) {
        // The attribute is emptied before the import is dropped, as the instance would otherwise
        // still refer to it.
        KOVISpecAttrAccess_var(instance)->UnsetValue(Keys::AnnLabelInstanceImport);
        // The exchange also sets the caller's handle to null, which is how the cycle is reported.
        KOVDropUnusedLabelImport(std::exchange(import, nullptr));
        return S_OK;
    }
    // Nothing is written when the attribute named this import already. An import that came from
    // the link or from another set is stored now, so that the next call finds it directly.
    return shown == import ? S_OK : KOVShowLabelImport(instance, import);
}

// --- an instance

namespace {

// Serves both as the feature's spec object and as its annotation interface.
class KOVAnnLabelInstanceExt : public KOVSpecObjectExt {
public:
    using KOVSpecObjectExt::KOVSpecObjectExt;
    // Hands over to whatever is bound as KOVIBuild for this type, which is
    // KOVEAnnLabelInstanceBuild.
    int Build() override { return KOVIBuild_var(this)->Build(); }

    const char* GetAnnotationTypeName() { return "AnnLabelInstance"; }
    KOVUnicodeString GetAnnotationName()
    {
        const KOVIAlias_var alias(this);
        return KOVCheckHandle(alias) ? alias->GetAlias() : KOVUnicodeString();
    }
    // An instance names no annotation set: the handle is cleared and the result is E_NOTIMPL.
    HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) { return set = nullptr, E_NOTIMPL; }
};

// Reads and writes what the instance stores: its import and whether the label is overloaded. Build
// looks at that flag to decide whether the label takes its look from the import.
class KOVEAnnLabelInstanceModel : public KOVIAnnLabelInstanceModel {
public:
    using KOVIAnnLabelInstanceModel::KOVIAnnLabelInstanceModel;
    // Succeeds with a null handle too when no import is set, so the result alone says nothing
    // about it.
    HRESULT GetImport(KOVIAnnLabelImport_var& import) override
    {
        import = ::GetImport(this);
        return S_OK;
    }
    // Stores the import and then fits the label's members to it. Without a symbol from the caller,
    // the label is found by way of the fathers; if there is none either, the import is still
    // stored and only the members are left alone.
    HRESULT SetImport(KOVBaseUnknown* ownerSymbol, const KOVIAnnLabelImport_var& import) override
    {
        if (!KOVCheckHandle(import)) return E_UNEXPECTED;
        const HRESULT result = KOVShowLabelImport(this, import);
        KOVIAnn2DSymbol_var owner(ownerSymbol);
        if (!owner) GetOwnerSymbol(owner);
        if (Failed(result) || !owner) return result;
        KOVMatchLabelMembers(import, owner);
        return result;
    }
    HRESULT SetOverloaded(bool overloaded) override
    {
        if (!overloaded) KOVAnnLabelNotes(this).Forget(); // the label follows in everything again
        return KOVWriteAttribute(this, Keys::AnnLabelInstanceOverloaded, int(overloaded));
    }
    // The stored value starts at 0, so a flag that was never written reads as not overloaded.
    HRESULT GetOverloaded(bool& overloaded) override
    {
        int stored = 0;
        const HRESULT result = KOVReadAttribute(this, Keys::AnnLabelInstanceOverloaded, stored);
        overloaded = stored != 0;
        return result;
    }
    // The label is the father's father, because the instance lies in the label's set of
    // annotations. The handle is null if that feature is no 2D symbol, and the result is S_OK even
    // then.
    HRESULT GetOwnerSymbol(KOVIAnn2DSymbol_var& symbol) override
    {
        const KOVISpecObject_var father = KOVISpecObject_var(this)->GetFather();
        symbol = father ? father->GetFather() : nullptr;
        return S_OK;
    }
};

class KOVEAnnLabelInstance : public KOVIAnnLabelInstance {
public:
    using KOVIAnnLabelInstance::KOVIAnnLabelInstance;
    HRESULT GetImport(KOVIAnnLabelImport_var& import) override
    {
        const KOVIAnnLabelInstanceModel_var model(this);
        return KOVCheckHandle(model) ? model->GetImport(import) : E_UNEXPECTED;
    }
    // Exchanges the import for that of another label. All refusals come before the first change.
    // The new import is looked for in the set where the old one lies, and is added there if the
    // label has none yet.
    HRESULT ReplaceLabel(KOVBaseUnknown* newLabel) override
    {
        if (!KOVCheckHandle(KOVIAnn2DSymbol_var(newLabel))) return E_UNEXPECTED;
        const KOVILinkableObject_var label(newLabel), self(this);
        const KOVBaseUnknown_var document = label && self ? self->GetDocument() : nullptr;
        if (document && document == label->GetDocument()) return E_FAIL;
        // The walk lists instances as well as imports, so it finds this very instance if the new
        // label holds it at any depth.
        if (KOVShowsLabelImport(newLabel, this)) return E_FAIL;

        const KOVIAnnLabelInstanceModel_var model(this);
        const KOVISpecObject_var old = ::GetImport(this);
        if (!KOVCheckHandle(model) || !KOVCheckHandle(old)) return E_UNEXPECTED;
        const KOVIAnnLabelImportSet_var set = old->GetFather();
        KOVIAnnLabelImport_var import;
        if (KOVCheckHandle(set)) set->FindOrAddImport(newLabel, import);
        if (!KOVCheckHandle(import)) return E_UNEXPECTED;
        if (import == old) return S_OK;
        // Without an owner symbol, the model looks up the label itself.
        const HRESULT result = model->SetImport(nullptr, import);
        KOVISpecObject_var(this)->Update();
        return result;
    }
};

/// The last instance that goes takes its import along.
class KOVEAnnLabelInstanceLifeCycleObject : public KOVSpecLifeCycleObjectExt {
public:
    using KOVSpecLifeCycleObjectExt::KOVSpecLifeCycleObjectExt;
    // The import has to be read before the feature is removed, and can only be dropped afterwards,
    // when this instance no longer counts as showing it. Other modes than KOVDeleted leave the
    // import alone.
    void remove(int mode) override
    {
        const KOVIAnnLabelImport_var import = GetImport(this);
        KOVSpecLifeCycleObjectExt::remove(mode);
        if (mode == KOVDeleted) KOVDropUnusedLabelImport(import);
    }
};

/// Has no activity of its own: it is shown with its label.
class KOVEAnnLabelInstanceSubscriber : public KOVDrwActivitySubscription {
public:
    using KOVDrwActivitySubscription::KOVDrwActivitySubscription;
    HRESULT DoConnection() override
    {
        const KOVIAnnLabelImportObservable_var import = GetImport(this);
        return import ? import->AddObserver(GetImpl()) : S_OK;
    }
    // Nothing is undone here; KOVShowLabelImport takes the observer off when the instance turns to
    // another import.
    HRESULT RemoveConnection() override { return S_OK; }
};

/// A label that comes to lie elsewhere takes its import along at once: its old place may be gone at the next update.
class KOVEAnnLabelInstanceActivation : public KOVDibComponentActivationAdapter {
public:
    using KOVDibComponentActivationAdapter::KOVDibComponentActivationAdapter;
    HRESULT Activate() override
    {
        if (const KOVIDrwSubscriber_var subscriber = this) subscriber->DoConnection();
        KOVIAnnLabelImport_var import;
        // A new instance has neither attribute nor link until its first SetImport.
        // KOVFindImportOfInstance would answer E_UNEXPECTED for it, so activation leaves it alone.
        const bool isNew = !GetImport(this) && !GetLinkedImport(this);
        return isNew || !KOVGetLabelImportSet(this) ? S_OK : KOVFindImportOfInstance(this, import);
    }
};

/// Draws the definition for each label, as its texts stand and keep their size otherwise in each.
class KOVEAnnLabelInstance2DGeoVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override
    {
        // Has a name so that it lasts until Draw has returned; a temporary would end at once.
        const KOVShownElsewhere::Pause atItsPlace;
        return Draw(&KOVIDftDittoVisu::BuildRepInDitto, this, Version);
    }
    bool ModifyRep(const KOVNotification& notification) override
    {
        if (notification.IsAKindOf(KOVModifyLayerFilter::ClassName())) SetRepNotUpToDate(); // the definition has layers
        return KOVExtIVisu::ModifyRep(notification);
    }

    // KOVIDftDittoVisu
    KOVRep_var BuildRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        // The matrix is handed over here and not to Draw, and applies for as long as this object
        // lives, which is until the drawing is done.
        const KOVShownElsewhere elsewhere(this, matrix, ditto);
        return Draw(&KOVIDftDittoVisu::BuildRepInDitto, ditto, mode);
    }
    KOVRep_var BuildPrintRepInDitto(KOVBaseUnknown* ditto, const KOV3x3Matrix& matrix, int mode)
    {
        const KOVShownElsewhere elsewhere(this, matrix, ditto);
        return Draw(&KOVIDftDittoVisu::BuildPrintRepInDitto, ditto, mode);
    }
    HRESULT ModifyRepInDitto(KOVBaseUnknown*, KOVRep&, const KOV3x3Matrix&, const KOVNotification*, int)
    {
        return S_FALSE;
    }

protected:
    static constexpr int Version = KOVAnnConfiguration::GetCurrentAnnVersion();

    // The one way to the import for screen and print: the member pointer chooses which of its two
    // methods builds the representation. Without an import there is nothing to draw, and the
    // result is null.
    KOVRep_var Draw(KOVRep_var (KOVIDftDittoVisu::*build)(KOVBaseUnknown*, const KOV3x3Matrix&, int),
                    KOVBaseUnknown* shower, int mode)
    {
        const KOVIDftDittoVisu_var import = GetImport(this);
        if (!import) return nullptr;
        const KOVShownElsewhere inLabel(KOVIAnn2DPresentationContext_var(import), KOVGetSheetView(this), shower);
        // The matrix stays at its default, since the place was already given through
        // KOVShownElsewhere.
        return ((*import).*build)(shower, {}, mode);
    }
};

class KOVEAnnLabelInstancePrint : public KOVEAnnLabelInstance2DGeoVisu {
public:
    using KOVEAnnLabelInstance2DGeoVisu::KOVEAnnLabelInstance2DGeoVisu;
    KOVRep_var BuildRep() override
    {
        const KOVRep_var rep = Draw(&KOVIDftDittoVisu::BuildPrintRepInDitto, this, Version);
        SetGraphicAttribut(rep);
        return rep;
    }
};

/// An instance has one look, whatever part is asked for.
class KOVEAnnLabelInstanceVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned,
                             int option) override
    {
        return KOVExtIVisProperties::GetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    }
    // Puts KOVPartWhole in place of the part, just as the getter does. Both must do so, or a value
    // set on one part would not be read back from another.
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned,
                             int option) override
    {
        return KOVExtIVisProperties::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    }
};

} // namespace

// The type name ties all of these to the startup that AddInstance instantiates. KOVIBuild is bound
// beside its own class.
KOV_DEFINE_INTERFACE(KOVIAnnLabelInstanceModel)
KOV_TIE(KOVISpecObject, KOVAnnLabelInstanceExt, "AnnLabelInstance")
KOV_TIE(KOVIAnnAnnotation, KOVAnnLabelInstanceExt, "AnnLabelInstance")
KOV_BOA(KOVIAnnLabelInstance, KOVEAnnLabelInstance, "AnnLabelInstance")
KOV_BOA(KOVIAnnLabelInstanceModel, KOVEAnnLabelInstanceModel, "AnnLabelInstance")
KOV_BOA(LifeCycleObject, KOVEAnnLabelInstanceLifeCycleObject, "AnnLabelInstance")
KOV_BOA(KOVIDrwSubscriber, KOVEAnnLabelInstanceSubscriber, "AnnLabelInstance")
KOV_BOA(KOVIDibComponentActivation, KOVEAnnLabelInstanceActivation, "AnnLabelInstance")
KOV_TIE(KOVI2DGeoVisu, KOVEAnnLabelInstance2DGeoVisu, "AnnLabelInstance")
KOV_TIE(KOVIDftDittoVisu, KOVEAnnLabelInstance2DGeoVisu, "AnnLabelInstance")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEAnnLabelInstancePrint, "AnnLabelInstance")
KOV_BOA(KOVIVisProperties, KOVEAnnLabelInstanceVisProperties, "AnnLabelInstance")
