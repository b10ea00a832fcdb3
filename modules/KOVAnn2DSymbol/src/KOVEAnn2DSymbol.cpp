/*
 * Gives a 2D symbol its behaviour as an annotation: building and updating, content, master,
 * published shape, visual priority and labels. Settings such as scale and extension lines pass
 * through AskModel to the symbol model, while master and published shape are attributes of the
 * symbol itself. Build compares the present placing with the one last used and marks the picture
 * out of date when they differ. A label reaches its definition through its first label instance,
 * which GetMaster follows as a chain and SynchronizeWithLabelImport dissolves by moving copied
 * elements into the label's own content.
 */
#include "KOVAnn2DSymbolModify.h"
#include "KOVAnnAnnotationIsALabelInstFilter.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVDibVisuToolbox.h"
#include "KOVEAnn2DSymbolAnnotation.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotation.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnContentDefinitionProvider.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnLabelSpecificBehavior.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIContainer.h"
#include "KOVIDibVisuPriority.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIProperty.h"
#include "KOVIVisProperties.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysView.h"
#include "KOVLiesIn.h"
#include "KOVNewFeature.h"
#include "KOVUpdateRun.h"
#include "KOVVisManager.h"
#include "TIEKOVIAnn2DSymbol.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVISpecObject.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Name of the property that holds the flag. A symbol without it counts as selectable by its box.
constexpr const char* BoxSelection = "BoxSelection";

/// What a 2D symbol is for others. Its settings are kept by `KOVIAnnSymbolModel`.
class KOVEAnn2DSymbol : public KOVEAnn2DSymbolAnnotation {
public:
    using KOVEAnn2DSymbolAnnotation::KOVEAnn2DSymbolAnnotation;

    // --- KOVISpecObject, KOVIBuild

    int Build() override
    {
        // The base builds first, so that the placing below is read from the finished state.
        const int result = KOVEAnn2DSymbolAnnotation::Build();
        // What it lies in the texts of the symbol see in their own way, also when an undo brings it back.
        const Placing placing = GetPlacing();
        // Stores the new placing and compares the one before. After a turn from 0 to 90 degrees
        // the first Build marks the picture as outdated, and the next one finds equal values and
        // leaves it alone.
        if (std::exchange(shownWith_, placing) != placing) KOVVisManager::MarkOutdated(this);
        // Sent after every build, whether the placing changed or not, as other changes end in
        // Build too.
        KOVAnnModelToolbox::DispatchModify(GetImpl());
        return result;
    }
    int Update(const KOVBaseUnknown_var& domain) override;

    // --- KOVIDrwAnnotation

    const char* GetAnnotationTypeName() { return "Ann2DSymbol"; }
    void Move(double dx, double dy) override { DoMove(dx, dy); }

    // --- KOVIAnn2DSymbol: content

    HRESULT SetContentFromReference(KOVBaseUnknown* reference);
    bool IsEmpty()
    {
        const KOVIAnnSymbolInfo_var info(this);
        // A symbol that can't give information about itself is taken as empty.
        return !KOVCheckHandle(info) || info->IsEmpty();
    }
    HRESULT ListSubElements(KOVListValKOVBaseUnknown_var& elements);
    KOVBaseUnknown_var GetOwningSet() { return GetSetOf(this); }
    KOVBaseUnknown_var GetSymbolObject() { return GetImpl(); }
    KOVBaseUnknown_var GetContent()
    {
        const KOVIAnnSymbolModel_var model(this);
        return KOVCheckHandle(model) ? model->GetContent() : nullptr;
    }
    KOVBaseUnknown_var GetContentObject() { return GetContent(); }

    // --- edition

    HRESULT SwitchToEditMode() { return ChangeEditMode(true); }
    HRESULT ResetEditMode() { return ChangeEditMode(false); }
    bool IsInEditMode() { return isEdited_; }

    // --- master, published shape and selection

    HRESULT SetMaster(KOVBaseUnknown* master)
    {
        // Only an annotation from the set of this very symbol can be its master; one from its
        // definition is refused, and GetMaster finds that by itself.
        if (!KOVCheckTrue(master && !master->IsNull()) || !KOVCheckTrue(GetSetOf(master) == this)) return E_UNEXPECTED;
        return KOVWriteAttribute(this, Keys::DrwAnnSymbolMaster, KOVISpecObject_var(master));
    }
    KOVISpecObject_var GetMaster();
    // Removes only the symbol's own entry. For a label, GetMaster then falls back to the master of
    // the definition.
    HRESULT ResetMaster() { return KOVISpecAttrAccess_var(this)->UnsetValue(Keys::DrwAnnSymbolMaster); }

    HRESULT SetPublishedShape(KOVBaseUnknown* shape);
    KOVISpecObject_var GetPublishedShape()
    {
        // Lists count from 1, and SetPublishedShape empties the list before it writes, so the
        // first entry is the current shape.
        return KOVISpecAttrAccess_var(this)->GetSpecObject(Keys::DrwAnnSymbolPublishedShapes, 1);
    }
    HRESULT ResetPublishedShapes()
    {
        return KOVISpecAttrAccess_var(this)->UnsetValue(Keys::DrwAnnSymbolPublishedShapes);
    }

    HRESULT SetBoxSelection(bool select)
    {
        KOVWriteFlag(this, BoxSelection, select);
        KOVVisManager::MarkOutdated(this); // areas belong to the picture
        return S_OK;
    }
    HRESULT GetBoxSelection(bool& select)
    {
        // A flag that was never written gives true with S_OK. One that can't be read gives true as
        // well, but with the failure as result.
        const bool isSet = KOVIProperty_var(this)->HasProperty(BoxSelection);
        const HRESULT result = isSet ? KOVReadFlag(this, BoxSelection, select) : S_OK;
        if (!isSet || Failed(result)) select = true;
        return result;
    }

    // --- look and update

    HRESULT GetVisualPriority(unsigned& priority);
    HRESULT SetVisualPriority(KOVDftVisualObjectTypes type);
    /// The annotations come first, as they belong to the symbol.
    int UpdateSymbol(const KOVBaseUnknown_var& domain) { return KOVEAnn2DSymbolAnnotation::Update(domain); }

    // --- settings

    HRESULT SetAddExtLine(bool add) { return AskModel(&KOVIAnnSymbolModel::SetAddExtLine, add); }
    HRESULT GetAddExtLine(bool& add)
    {
        // Set before the model is asked, so that the caller has a value even without one.
        add = false;
        return AskModel(&KOVIAnnSymbolModel::GetAddExtLine, add);
    }
    HRESULT SetGapAndOverrun(double gap, double overrun)
    {
        return AskModel(&KOVIAnnSymbolModel::SetGapAndOverrun, gap, overrun);
    }
    HRESULT GetGapAndOverrun(double& gap, double& overrun)
    {
        return AskModel(&KOVIAnnSymbolModel::GetGapAndOverrun, gap, overrun);
    }
    HRESULT SetScale(double horizontal, double vertical)
    {
        const bool isValid = horizontal >= 0 && vertical >= 0;
        // Forgets the placing that was last built with, so that the next Build compares with a
        // blank one. This happens for a refused scale too.
        shownWith_ = {};
        // Zero passes and only negative values are refused, with E_FAIL and without a call to the
        // model.
        return isValid ? AskModel(&KOVIAnnSymbolModel::SetScale, horizontal, vertical) : E_FAIL;
    }
    HRESULT GetScale(double& horizontal, double& vertical)
    {
        horizontal = vertical = 0;
        return AskModel(&KOVIAnnSymbolModel::GetScale, horizontal, vertical);
    }
    HRESULT SetLockRatio(bool lock) { return AskModel(&KOVIAnnSymbolModel::SetLockRatio, lock); }
    HRESULT GetLockRatio(bool& lock) { return AskModel(&KOVIAnnSymbolModel::GetLockRatio, lock); }
    HRESULT SetNonUniformScale(bool nonUniform)
    {
        return AskModel(&KOVIAnnSymbolModel::SetNonUniformScale, nonUniform);
    }
    HRESULT GetNonUniformScale(bool& nonUniform)
    {
        return AskModel(&KOVIAnnSymbolModel::GetNonUniformScale, nonUniform);
    }

    // --- labels

    HRESULT ListLabelInstances(KOVListValKOVBaseUnknown_var& instances);
    HRESULT SynchronizeWithLabelImport(int number);

protected:
    /// A symbol keeps the angle of what it follows, whether it can be read so or not.
    void DoGetAngleForOrientableImpact(int, double&) override {}

private:
    // Parameters and arguments are deduced apart, because setters of the model take values where
    // getters take references. The arguments come by reference, so that what a getter writes
    // reaches the variables of the caller.
    template <class... Parameters, class... Arguments>
    HRESULT AskModel(HRESULT (KOVIAnnSymbolModel::*operation)(Parameters...), Arguments&... arguments)
    {
        const KOVIAnnSymbolModel_var model(this);
        return KOVCheckHandle(model) ? ((*model).*operation)(arguments...) : E_UNEXPECTED;
    }
    /// The set that an annotation belongs to, or null.
    static KOVBaseUnknown_var GetSetOf(KOVBaseUnknown* annotation)
    {
        // Gives the implementation object of the set, which callers can compare with a symbol. An
        // annotation that belongs to no set and a failed query both end in null.
        const KOVIAnnAnnotation_var element(annotation);
        KOVIAnnAnnotationSet_var set;
        if (!KOVCheckHandle(element) || !KOVCheckSuccess(element->GetAnnotationSet(set)) || !set) return nullptr;
        return set->GetImpl();
    }
    HRESULT ListRepresentations(KOVListVal<KOVIDibVisuPriority_var>& representations);
    HRESULT ChangeEditMode(bool isEdited);

    Placing GetPlacing();

    // Held in the object and not in an attribute of the symbol; ChangeEditMode is where it
    // changes.
    bool isEdited_ = false;
};

KOVListValKOVBaseUnknown_var ListAnnotations(const KOVIAnnAnnotationSet_var& set)
{
    KOVListValKOVBaseUnknown_var annotations;
    // A set that is missing leaves the list empty, so callers can search the result without a
    // check.
    if (KOVCheckHandle(set)) set->ListAnnotations(annotations);
    return annotations;
}

/// The definition that a symbol shows by its first label instance; null when there is none.
KOVBaseUnknown_var GetLabelImport(KOVIAnn2DSymbol& symbol)
{
    KOVListValKOVBaseUnknown_var instances;
    symbol.ListLabelInstances(instances);
    // Positions start at 1, and further instances are ignored. An empty list gives a null handle,
    // which passes through to a null result.
    const KOVIAnnLabelInstanceModel_var instance = instances.IsEmpty() ? nullptr : instances[1];
    KOVIAnnLabelImport_var import;
    if (instance) instance->GetImport(import);
    return import;
}

} // namespace

// --- update

int KOVEAnn2DSymbol::Update(const KOVBaseUnknown_var& domain)
{
    const KOVIAnnLabelSpecificBehavior_var behavior(this);
    // Anything but 0 means that the update is not to run. Neither the symbol nor the
    // post-processing is then called, and 0 is returned.
    if (behavior && behavior->DoPreProcessUpdate() != 0) return 0;
    const int result = UpdateSymbol(domain);
    if (behavior) behavior->DoPostProcessUpdate();
    return result;
}

KOVEAnn2DSymbol::Placing KOVEAnn2DSymbol::GetPlacing()
{
    double horizontal = 1, vertical = 1;
    GetScale(horizontal, vertical);
    KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
    // Without text properties the symbol counts as not mirrored.
    if (const KOVIDrwTextProperties_var properties = this) properties->GetMirroring(mirroring);
    const auto reference =
        KOVGetAttribute<int>(this, KOVKeySetDraftCatalog::DrwAnnotationComponentOrientationReference);
    // What Build compares: a change in any of these values makes the picture out of date, even
    // though the content itself hasn't changed.
    return {GetOrientation(), horizontal, vertical, mirroring, reference};
}

// --- content

HRESULT KOVEAnn2DSymbol::SetContentFromReference(KOVBaseUnknown* reference)
{
    if (!KOVCheckTrue(reference && !reference->IsNull())) return E_UNEXPECTED;
    const KOVISpecObject_var symbol(this);
    const KOVIAnnContentDefinitionProvider_var provider = symbol->GetFeatContainer();
    // The symbol is passed as owner of the new content, and the provider is the container that the
    // symbol lies in.
    if (!KOVCheckHandle(provider) || !KOVCheckSuccess(provider->CreateContentFromReference(reference, symbol)))
        return E_UNEXPECTED;
    // Announces the change, since Build sends the modification to those who listen.
    symbol->Build();
    return S_OK;
}

HRESULT KOVEAnn2DSymbol::ListSubElements(KOVListValKOVBaseUnknown_var& elements)
{
    const KOVIAnnAnnotationSet_var set(this);
    // The annotations are in the list before the rest is asked for. With S_FALSE the caller
    // therefore still has them, but not the representations.
    if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(elements))) return E_UNEXPECTED;
    const KOVIAnnSymbolInfo_var info(this);
    if (!KOVCheckHandle(info)) return S_FALSE;
    // Collected apart and appended only on success, so a failure adds no representations to the
    // caller's list.
    KOVListValKOVBaseUnknown_var representations;
    if (!KOVCheckSuccess(info->ListRepresentations(representations))) return E_UNEXPECTED;
    elements.Append(representations);
    return S_OK;
}

HRESULT KOVEAnn2DSymbol::ChangeEditMode(bool isEdited)
{
    // A switch to the present mode is refused, so calls to start and end the edition have to
    // alternate.
    if (!KOVCheckTrue(isEdited_ != isEdited)) return E_UNEXPECTED;
    // Changed before the notification goes out: a listener that calls IsInEditMode gets the new
    // state.
    isEdited_ = isEdited;
    KOVAnnModelToolbox::DispatchNotification(this, KOVAnn2DSymbolEditStateModify(this, isEdited));
    return S_OK;
}

// --- master and published shape

/// A label has the master of its definition, unless it has one of its own. One that was moved elsewhere is none.
KOVISpecObject_var KOVEAnn2DSymbol::GetMaster()
{
    KOVListValKOVBaseUnknown_var visited;
    // Goes from the label to its definition, and on if that is a label too. The visited list ends
    // the search if definitions refer to each other in a ring.
    for (KOVIAnn2DSymbol_var symbol(this); symbol && !visited.Locate(symbol); symbol = GetLabelImport(*symbol)) {
        const auto master = KOVGetAttribute<KOVISpecObject_var>(symbol, Keys::DrwAnnSymbolMaster);
        // Checked against the symbol that holds the attribute, not the one that was asked. A label
        // whose master was moved away therefore goes on to the master of its definition.
        if (master && KOVLiesIn(master, symbol)) return master;
        visited.Append(symbol);
    }
    return nullptr;
}

HRESULT KOVEAnn2DSymbol::SetPublishedShape(KOVBaseUnknown* shape)
{
    if (!KOVCheckTrue(shape && !shape->IsNull())) return E_UNEXPECTED;
    // Only lines can be published, and another kind of element is an ordinary refusal, hence
    // E_FAIL and no check.
    if (!shape->IsAKindOf("DifLine")) return E_FAIL;
    KOVIAnnAnnotationSet_var set;
    KOVAnnModelToolbox::GetAnnotationSet(shape, set);
    if (!KOVCheckTrue(set == this)) return E_UNEXPECTED;
    // Comes after the checks, so a shape that is refused leaves the old one in place. Without it
    // the new shape could join the old one in the list.
    ResetPublishedShapes();
    return KOVISpecAttrAccess_var(this)->SetSpecObject(Keys::DrwAnnSymbolPublishedShapes, shape);
}

// --- look

/// What lies in the content and has a priority; null for what has none.
HRESULT KOVEAnn2DSymbol::ListRepresentations(KOVListVal<KOVIDibVisuPriority_var>& representations)
{
    const KOVIAnnSymbolInfo_var info(this);
    if (!KOVCheckHandle(info)) return S_FALSE;
    KOVListValKOVBaseUnknown_var elements;
    if (!KOVCheckSuccess(info->ListRepresentations(elements))) return E_UNEXPECTED;
    // Elements without a priority keep their place as null handles; GetVisualPriority fails on
    // such an entry, while SetVisualPriority passes over it.
    for (const KOVBaseUnknown_var& element : elements) representations.Append(element);
    return S_OK;
}

HRESULT KOVEAnn2DSymbol::GetVisualPriority(unsigned& priority)
{
    KOVListVal<KOVIDibVisuPriority_var> representations;
    const HRESULT result = ListRepresentations(representations);
    // Without representations the priority isn't written, although the result may be S_OK, so the
    // caller should give it a value beforehand.
    if (result != S_OK || representations.IsEmpty()) return result;
    unsigned common = 0;
    for (int i = 1; i <= representations.Size(); ++i) {
        unsigned own = 0;
        // The first element sets the value and the others must agree: 5, 5 gives 5, while 5, 7
        // fails at the second. The output is written only after the loop, so a failure leaves it
        // alone.
        if (!KOVCheckHandle(representations[i]) || !KOVCheckSuccess(representations[i]->GetVisuPriority(own)) ||
            !KOVCheckTrue(i == 1 || own == common))
            return E_UNEXPECTED;
        common = own;
    }
    priority = common;
    return S_OK;
}

HRESULT KOVEAnn2DSymbol::SetVisualPriority(KOVDftVisualObjectTypes type)
{
    KOVListVal<KOVIDibVisuPriority_var> representations;
    const HRESULT result = ListRepresentations(representations);
    const unsigned priority = KOVDibVisuToolbox::GiveVisualPriority(type);
    for (const KOVIDibVisuPriority_var& representation : representations)
        if (representation) representation->SetVisuPriority(priority);
    // Tells how the listing went and not whether each priority could be set.
    return result;
}

// --- labels

HRESULT KOVEAnn2DSymbol::ListLabelInstances(KOVListValKOVBaseUnknown_var& instances)
{
    // Instances are appended to what the list already holds, so callers pass an empty one.
    const KOVIAnnAnnotationSet_var set(this);
    KOVAnnAnnotationIsALabelInstFilter filter;
    if (!KOVCheckHandle(set)) return E_UNEXPECTED;
    set->FilterAnnotations(filter);
    while (filter.HasNext()) instances.Append(filter.Next());
    return S_OK;
}

namespace {

/// Colour, line type and width of a label. What it doesn't hand down itself its definition may.
KOVVisPropertiesValues GetLines(const KOVIVisProperties_var& label, const KOVIVisProperties_var& definition)
{
    KOVVisPropertiesValues lines;
    label->GetPropertiesAtt(lines, KOVVPAllLineProperties, KOVGeometrySymbol);
    // Each property is decided by itself. If the label has its own line type but no own colour,
    // and the definition gives a colour, only that colour is merged.
    for (const KOVVisPropertyType type : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
        KOVVisPropertiesValues given;
        unsigned isOwn = 0, isGiven = 0;
        // Without a definition nothing is read here, and the label is left with its own values.
        if (definition) definition->GetPropertiesAtt(given, type, KOVGeometrySymbol);
        lines.GetInheritance(isOwn, type);
        given.GetInheritance(isGiven, type);
        if (!isOwn && isGiven) lines.Merge(given, type);
    }
    return lines;
}

} // namespace

/// The label becomes a plain symbol, which has copies of what the definition doesn't leave to its labels.
HRESULT KOVEAnn2DSymbol::SynchronizeWithLabelImport(int number)
{
    KOVListValKOVBaseUnknown_var instances;
    const HRESULT listed = ListLabelInstances(instances);
    // The caller's number is only an upper check: 1 with no instance left is an error.
    if (!KOVCheckTrue(number <= instances.Size())) return E_UNEXPECTED;
    // With none or several instances nothing is changed and the result of the listing is returned.
    // Only a symbol that shows exactly one definition can be dissolved.
    if (instances.Size() != 1) return listed;

    const KOVIAnn2DSymbol_var import = GetLabelImport(*KOVIAnn2DSymbol_var(this));
    const KOVIVisProperties_var look = instances[1], ownLook(this);
    const KOVISpecObject_var symbol(this), content = GetContent();
    const KOVIAnnContentDefinitionProvider_var provider = symbol->GetFeatContainer();
    // A label made for the time of this call, into which the definition is copied. Keep is never
    // called on it, so what isn't moved out of it goes when the method returns.
    const KOVNewFeature copy(KOVInstantiateStartup(symbol->GetFeatContainer(), "DrwAnnLabel", "DraftCatalog.feat"));
    const KOVIAnnSymbolModel_var copied = copy.Get();
    if (!KOVCheckHandle(import) || !KOVCheckHandle(look) || !KOVCheckHandle(ownLook) || !KOVCheckHandle(content) ||
        !KOVCheckHandle(provider) || !KOVCheckHandle(copied) ||
        !KOVCheckSuccess(provider->CreateContentFromReference(import.GetObject(), copy.Get())))
        return E_UNEXPECTED;
    const KOVUpdateRun run;
    // The master is carried over by position: if it is the third annotation of the definition, the
    // third of the copy becomes the new one. This needs both lists to be in the same order, and
    // must happen before elements are moved out of the copy.
    const int master = ListAnnotations(import).Locate(import->GetMaster());
    const KOVISpecObject_var newMaster = ListAnnotations(copied).GetAt(master), from = copied->GetContent();
    KOVListValKOVISpecObject_var elements;
    for (const KOVISpecObject_var& element : KOVISpecAttrAccess_var(from)->GetSpecObjectList(Keys::ViewElements)) {
        bool isOwn = false;
        const KOVIAnnPickableInSymbol_var text = KOVIDrwAnnotation_var(element); // arrows are the definition's
        // Such a text stays behind in the copy, because the label has its own version of it. An
        // element that can't be asked counts as the definition's and is moved.
        if (text) text->GetPickableInSymbol(isOwn);
        // Only elements that were really moved are noted, in the order of the definition, which
        // the arranging below relies on.
        if (!isOwn && Succeeded(from->MoveToList(element, content, Keys::ViewElements))) elements.Append(element);
    }
    // The import may go with the instance: what they gave to the symbol stays.
    const KOVVisPropertiesValues lines = GetLines(look, import);
    KOVVisPropertiesValues layer;
    // The layer comes from the instance alone, without a look at the definition.
    look->GetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    // Reads the attribute and not GetMaster, which would also find the master of the definition.
    // It has to be known before SetMaster could overwrite it.
    const bool hasOwnMaster(KOVGetAttribute<KOVISpecObject_var>(this, Keys::DrwAnnSymbolMaster));
    // From here on the instance and perhaps its definition are gone, so lines, layer and master
    // had to be read above.
    KOVAnnModelToolbox::DeleteSpec(instances[1].GetObject());
    ownLook->SetPropertiesAtt(lines, KOVVPAllLineProperties, KOVGeometrySymbol, KOVPartFont); // the frame has its own
    ownLook->SetPropertiesAtt(layer, KOVVPLayer, KOVGeometryNone);
    // A master that was left in the copy would go with it, hence the test that it now lies in this
    // symbol. An own master of the label is kept.
    if (newMaster && !hasOwnMaster && KOVLiesIn(newMaster, this)) SetMaster(newMaster.GetObject());
    // Adds what the content held before behind the moved elements: with a and b moved to a content
    // that had x, the order becomes a, b, x.
    for (const KOVISpecObject_var& element : KOVISpecAttrAccess_var(content)->GetSpecObjectList(Keys::ViewElements))
        if (!elements.Locate(element)) elements.Append(element);
    KOVArrangeEntries(content.GetObject(), Keys::ViewElements, elements);
    KOVVisManager::MarkOutdated(symbol);
    // Comes after content, look and master are in place, so that listeners are told of the
    // finished symbol.
    symbol->Build();
    return S_OK;
}

// The first two interfaces are only asked for in this code, and a symbol may lack the label
// behaviour. The ties below let a "DrwAnnSymbol" answer to the others through the class above.
KOV_DEFINE_INTERFACE(KOVIAnnContentDefinitionProvider)
KOV_DEFINE_INTERFACE(KOVIAnnLabelSpecificBehavior)
KOV_TIE(KOVIAnn2DSymbol, KOVEAnn2DSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIBuild, KOVEAnn2DSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIDrwAnnotationComponent, KOVEAnn2DSymbol, "DrwAnnSymbol")
KOV_TIE(KOVIDrwEltWithLeader, KOVEAnn2DSymbol, "DrwAnnSymbol")
KOV_TIE(KOVISpecObject, KOVEAnn2DSymbol, "DrwAnnSymbol")
