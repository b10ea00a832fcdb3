/*
 * Manages the copies of label definitions from which labels are shown, called imports, and the
 * sets in which labels of one place share them. KOVGetLabelImportSet climbs from a feature to the
 * nearest owner of a set; the set then looks for an import whose link leads to the wanted
 * definition, or adds one. A new import enters the set, is linked, and only then gets its content,
 * by synchronisation or by KOVRefreshLabelImport. An import stays as long as a label observes it
 * in memory or points to it in the model; otherwise KOVDropUnusedLabelImport deletes it.
 */
#include "KOVAnnLabelImports.h"
#include "KOVAnnFrameFactory.h"
#include "KOVAnnLabelInstances.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelMembers.h"
#include "KOVAnnLabelNames.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStartup.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelImportObservable.h"
#include "KOVIAnnLabelImportSet.h"
#include "KOVIAnnLabelImportSetManager.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIOmbUniversalLink.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysAnnLabelImport.h"
#include "KOVKeysAnnLabelImportSet.h"
#include "KOVNewFeature.h"
#include "KOVOsmExternalServices.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include "PLMIOmbVirtualObjectDescriptor.h"
#include <algorithm>
#include <vector>

namespace Keys = KOVKeySetAnnCatalog;

// --- what an import copies

namespace {

/// The import's master is the copy of the definition's.
void CopyMaster(KOVIAnn2DSymbol& definition, KOVIAnn2DSymbol& import)
{
    const KOVBaseUnknown_var master = definition.GetMaster();
    const KOVIAnnSet_var originals(&definition), copies(&import);
    KOVListValKOVBaseUnknown_var from, to;
    // A definition without a master leaves the import's as it is.
    if (!master || !KOVCheckHandle(originals) || !KOVCheckHandle(copies)) return;
    originals->ListAnnotations(from);
    copies->ListAnnotations(to);
    // The copies are expected in the order of their originals, so a master that is third among the
    // definition's annotations becomes the third of the import's. Positions count from 1, and 0
    // means that the master isn't among them.
    if (const int position = from.Locate(master); position && position <= to.Size())
        import.SetMaster(to[position].GetObject());
}

/// An import is made without, and its definition's may be of any kind.
HRESULT GiveFrame(const KOVISpecObject_var& import)
{
    const KOVIDrwAnnotationComponent_var component = import;
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    // A frame that is already there stays, so refreshing an import again doesn't replace it.
    if (component->GetGlobalFrame()) return S_OK;
    const KOVIDrwAnnFrame_var frame = KOVAnnFrameFactory::CreateFrame(import->GetFeatContainer());
    // The type set here is only a start: copying the look afterwards gives the frame the
    // definition's type.
    if (!KOVCheckHandle(frame) || !KOVCheckSuccess(frame->SetFrameType(KOVFrameNone))) return E_UNEXPECTED;
    component->SetGlobalFrame(frame);
    return S_OK;
}

HRESULT CopyContent(const KOVBaseUnknown_var& definition, const KOVIAnn2DSymbol_var& import)
{
    // A symbol with two different scales takes no content with annotations, whatever scales it is to have with them.
    const KOVAnnLabelScales scales = KOVAnnLabelScales::Read(*KOVIAnnSymbolModel_var(import));
    // Counts as failed until the content has been taken, so a copy that breaks off before its
    // answer isn't mistaken for a success.
    HRESULT result = E_FAIL;
    KOVSteps steps;
    steps.Take([&] {
        KOVAnnLabelScales().Write(import);
        result = import->SetContentFromReference(definition.GetObject());
    });
    // The import's own scales come back even if taking the content reported a failure, because
    // that result is only handed on at the end.
    steps.Take([&] { scales.Write(import); });
    steps.End();
    return result;
}

/// With the names by which labels know them.
bool CopyElements(const KOVBaseUnknown_var& definition, const KOVIAnn2DSymbol_var& import)
{
    // If a step below fails, this note stays behind and marks the import as half copied; the
    // copying of notes at the end removes it.
    KOVNoteLabelCopying(import);
    // The content has to be there before it is isolated, since isolating deals with the links that
    // came along with it.
    if (!KOVCheckSuccess(CopyContent(definition, import)) ||
        !KOVCheckSuccess(KOVIAnnIsolate_var(import)->Isolate(KOVIsolateFromOtherDocument)))
        return false;
    KOVNameImportedElements(definition, import);
    KOVAnnLabelNotes::Copy(definition, import); // last, as it replaces all notes, also that of a half copied import
    return true;
}

} // namespace

// Makes the import a copy of the definition once more: version, look, content, master, then an
// update, after which the labels that show it are told. A failure on the way returns E_UNEXPECTED
// and leaves what was copied until then, so success is the only sign of a whole import.
HRESULT KOVRefreshLabelImport(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& definition)
{
    const KOVISpecObject_var feature = import;
    // The definition needn't be a symbol of this kind, so original may be null here; it is only
    // required further down, for one with a look.
    const KOVIAnn2DSymbol_var symbol = import, original = definition;
    const KOVIAnnIsolate_var isolate = import;
    const KOVIAnnSymbolModel_var model = import;
    if (!KOVCheckHandle(feature) || !KOVCheckHandle(symbol) || !KOVCheckHandle(isolate) || !KOVCheckHandle(model))
        return E_UNEXPECTED;
    int version = 0;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
    // The import gets the current version, whichever one the definition has.
    model->SetVersion(version);
    // A detail has no look, and neither has its import, from which this one is made while it can't be reached.
    const bool hasLook = !KOVIAnnDetail_var(definition) &&
                         (!KOVIAnnLabelImport_var(definition) || (original && original->GetGlobalFrame()));
    if (hasLook) {
        // The import needs a frame before the look is copied, because KOVCopyLabelLook fails when
        // the source has a frame and the target has none.
        if (!KOVCheckHandle(original) || !KOVCheckHandle(original->GetGlobalFrame()) || Failed(GiveFrame(feature)) ||
            Failed(KOVCopyLabelLook(definition, import, import)))
            return E_UNEXPECTED;
    }
    // The look comes first, with its scales. Taking the content afterwards doesn't lose them, as
    // CopyContent reads them before and writes them back.
    if (!CopyElements(definition, import)) return E_UNEXPECTED;
    // The master is one of the copied annotations, so it can't be found before the elements are
    // there.
    if (hasLook) CopyMaster(*original, *symbol);
    // Marked as outdated first, so that the update finds something to do.
    feature->SetUpToDate(false);
    feature->Update();
    // An import that is a label itself follows with the next update: what it shows may be synchronised after it.
    KOVListValKOVBaseUnknown_var instances;
    symbol->ListLabelInstances(instances);
    for (const KOVISpecObject_var instance : instances) instance->SetUpToDate(false);
    // Labels show the new content at once, in a frame that fits, and change themselves with the next update.
    for (const KOVIAnnLabelInstanceModel_var instance : KOVISpecAttrAccess_var(import)->GetPointingObjects()) {
        KOVIAnn2DSymbol_var label;
        // Other kinds of features may point to the import as well; for them instance is null.
        if (!instance || Failed(instance->GetOwnerSymbol(label))) continue;
        KOVVisManager::MarkOnlyPictures(label);
        KOVVisManager::TakeLook(instance.GetObject()); // dittos hear of it
    }
    return S_OK;
}

// --- an import

namespace {

// Gives the import its link and synchronises along it. A success code is returned unchanged,
// because AddImport must tell S_FALSE, after which it copies by itself, from S_OK.
HRESULT Link(const KOVBaseUnknown_var& import, const KOVIOmbUniversalLink_var& link)
{
    const KOVISpecAttrAccess_var attributes = import;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Remembered for the case that synchronising fails: the import then goes on following what it
    // followed before, or nothing if it had no link yet.
    const KOVIOmbUniversalLink_var before = attributes->GetUniversalLink(Keys::AnnLabelImportLabelRef);
    if (!KOVCheckSuccess(attributes->SetUniversalLink(Keys::AnnLabelImportLabelRef, link))) return E_UNEXPECTED;
    const HRESULT result = KOVOsmExternalServices::Synchronize(import.GetObject(), Keys::AnnLabelImportLabelRef);
    if (KOVCheckSuccess(result)) return result;
    attributes->SetUniversalLink(Keys::AnnLabelImportLabelRef, before);
    return E_UNEXPECTED;
}

KOVIOmbUniversalLink_var GetLink(const KOVISpecAttrAccess_var& import)
{
    return import ? import->GetUniversalLink(Keys::AnnLabelImportLabelRef) : nullptr;
}

// Compares the ways and not their ends, so it also works while the definition is out of reach.
// Without both descriptors the answer is false: two missing links aren't the same.
bool LeadsToTheSame(const KOVIOmbUniversalLink_var& link, const KOVIOmbUniversalLink_var& other)
{
    PLMIOmbVirtualObjectDescriptor_var way, otherWay;
    if (link) link->GetDescriptor(way);
    if (other) other->GetDescriptor(otherWay);
    return way && otherWay && way->Compare(otherWay) == S_OK;
}

class KOVEAnnLabelImport : public KOVIAnnLabelImport {
public:
    using KOVIAnnLabelImport::KOVIAnnLabelImport;
    HRESULT GetLabelRef(KOVBaseUnknown_var& label) override
    {
        label = KOVGetLabelDefinition(this);
        return KOVCheckHandle(label) ? S_OK : E_UNEXPECTED;
    }
    HRESULT SetLabelRef(KOVBaseUnknown& label) override
    {
        const KOVISpecObject_var definition(&label);
        // A definition that shows this very import is refused, or the import would come to contain
        // itself.
        if (definition && KOVShowsLabelImport(definition, this)) return E_FAIL;
        KOVIOmbUniversalLink_var link;
        KOVOmbCuteUniversalLink::Create(label.GetImpl(), link);
        return KOVCheckPointer(link.Get()) ? Link(this, link) : E_UNEXPECTED;
    }
};

// Knows in memory which label instances use the import. The references are weak: an instance that
// disappears without calling RemoveObserver doesn't keep the import alive.
class KOVEAnnLabelImportObservable : public KOVIAnnLabelImportObservable {
public:
    using KOVIAnnLabelImportObservable::KOVIAnnLabelImportObservable;
    HRESULT AddObserver(KOVBaseUnknown* instance) override
    {
        if (!KOVCheckHandle(KOVIAnnLabelInstance_var(instance))) return E_UNEXPECTED;
        const KOVBaseUnknown_WR observer(instance);
        // An instance that registers twice is listed once, so a single RemoveObserver is enough.
        if (std::find(observers_.begin(), observers_.end(), observer) == observers_.end())
            observers_.push_back(observer);
        return S_OK;
    }
    HRESULT RemoveObserver(KOVBaseUnknown* instance) override
    {
        if (!KOVCheckPointer(instance)) return E_UNEXPECTED;
        std::erase(observers_, KOVBaseUnknown_WR(instance));
        return S_OK;
    }
    // Drops vanished instances from the end until a living one is last. From gone, living, gone
    // remains gone, living, and the answer is true; the dead entry in front does no harm, as one
    // living instance decides.
    bool HasObservers() override
    {
        while (!observers_.empty() && !observers_.back()) observers_.pop_back();
        return !observers_.empty();
    }

private:
    std::vector<KOVBaseUnknown_WR> observers_;
};

} // namespace

// Null stands for no import, no link or a definition that can't be reached. Just S_OK counts as
// reached, not other success codes.
KOVBaseUnknown_var KOVGetLabelDefinition(const KOVIAnnLabelImport_var& import)
{
    KOVBaseUnknown_var label;
    const KOVIOmbUniversalLink_var link = GetLink(import);
    return link && link->GetReferencedObject(label) == S_OK && !label.IsNull() ? label : nullptr;
}

// Deletes an import that no label uses any more. The caller shouldn't use its handle afterwards,
// as the feature behind it may be gone.
void KOVDropUnusedLabelImport(const KOVIAnnLabelImport_var& import)
{
    // One that is being copied gets its labels later.
    if (import.IsNull() || KOVOsmExternalServices::IsSynchronizing(import.GetObject(), Keys::AnnLabelImportLabelRef))
        return;
    const KOVIAnnLabelImportObservable_var observable = import;
    if (observable && observable->HasObservers()) return;
    // The labels of a document that was just opened may not have entered yet.
    for (const KOVIAnnLabelInstance_var instance : KOVISpecAttrAccess_var(import)->GetPointingObjects())
        if (instance) return;
    KOVAnnModelToolbox::DeleteSpec(import.GetObject());
}

// --- sets of imports

namespace {

/// The link leads to what the import follows. While that is out of reach, or the import's document can't be changed,
/// the import is a copy of `source`.
HRESULT AddImport(const KOVISpecObject_var& set, const KOVIOmbUniversalLink_var& link, const KOVBaseUnknown_var& source,
                  KOVIAnnLabelImport_var& import)
{
    // Until Keep is called, the new feature belongs to made, and each failure returns before that.
    const KOVISpecAttrAccess_var attributes = set;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVNewFeature made(KOVInstantiateStartup(set->GetFeatContainer(), "AnnLabelImport", "AnnCatalog.feat"));
    // The import enters the set before it is linked and filled. A label inside the definition that
    // asks this set for the same definition meanwhile finds this import, instead of starting
    // another one without end.
    if (!made || !KOVCheckSuccess(attributes->SetSpecObject(Keys::AnnLabelImportSetLabelImports, made.Get())))
        return E_UNEXPECTED;
    // It is linked before anything is copied: a definition may hold labels that lead back to it.
    HRESULT result = Link(made.Get(), link);
    // With S_OK the synchronisation has seen to the content, and source isn't used.
    if (result == S_FALSE) result = KOVRefreshLabelImport(made.Get(), source);
    if (Failed(result)) return E_UNEXPECTED;
    import = made.Keep();
    return S_OK;
}

class KOVEAnnLabelImportSet : public KOVIAnnLabelImportSet {
public:
    using KOVIAnnLabelImportSet::KOVIAnnLabelImportSet;
    // Finding nothing is a success with a null import, so callers have to look at both. An import
    // whose definition is out of reach matches no label here; KOVTakeLabelImport compares links
    // for those.
    HRESULT FindImport(KOVBaseUnknown* label, KOVIAnnLabelImport_var& import) override
    {
        import = nullptr;
        if (!KOVCheckPointer(label)) return E_UNEXPECTED;
        KOVListValKOVBaseUnknown_var imports;
        GetImports(imports);
        for (const KOVIAnnLabelImport_var each : imports)
            if (KOVGetLabelDefinition(each) == label) return import = each, S_OK;
        return S_OK;
    }
    HRESULT FindOrAddImport(KOVBaseUnknown* label, KOVIAnnLabelImport_var& import) override
    {
        const HRESULT found = FindImport(label, import);
        // Past this line label can't be null, as FindImport has already refused that.
        if (Failed(found) || import) return found;
        KOVIOmbUniversalLink_var link;
        KOVOmbCuteUniversalLink::Create(label->GetImpl(), link);
        return KOVCheckPointer(link.Get()) ? AddImport(this, link, label, import) : E_UNEXPECTED;
    }
    HRESULT GetImports(KOVListValKOVBaseUnknown_var& imports) override
    {
        // The imports are appended, so a list that holds something already is turned down rather
        // than mixed.
        if (!imports.IsEmpty()) return E_INVALIDARG;
        const KOVISpecAttrAccess_var attributes(this);
        if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
        for (const KOVISpecObject_var& import : attributes->GetSpecObjectList(Keys::AnnLabelImportSetLabelImports))
            imports.Append(import);
        return S_OK;
    }
};

// Lets a view or another owner keep one set of imports in an attribute and makes the set when it
// is first asked for.
class KOVEAnnLabelImportSetManager : public KOVIAnnLabelImportSetManager {
public:
    using KOVIAnnLabelImportSetManager::KOVIAnnLabelImportSetManager;
    HRESULT GetImportSet(KOVIAnnLabelImportSet_var& set) override
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* const key = GetKey(attributes);
        if (!key) return E_UNEXPECTED;
        const KOVISpecObject_var present = attributes->GetSpecObject(key);
        // Having no set yet is a success that leaves the argument as it was, which is why
        // GetOrCreateImportSet clears it first.
        if (!present) return S_OK;
        set = present;
        return KOVCheckHandle(set) ? S_OK : E_UNEXPECTED;
    }
    HRESULT GetOrCreateImportSet(KOVIAnnLabelImportSet_var& set) override
    {
        set = nullptr;
        const HRESULT found = GetImportSet(set);
        return set ? found : Create(set);
    }

private:
    static const KOVISpecAttrKey* GetKey(const KOVISpecAttrAccess_var& owner)
    {
        if (!KOVCheckHandle(owner)) return nullptr;
        // Looked up by name on the owner itself, because this class serves several types of
        // features. An owner without the attribute yields null and so can't have a set.
        const KOVISpecAttrKey* const key = owner->GetAttrKey("LablImpSet");
        return KOVCheckPointer(key) ? key : nullptr;
    }
    HRESULT Create(KOVIAnnLabelImportSet_var& set)
    {
        const KOVISpecAttrAccess_var attributes(this);
        const KOVISpecAttrKey* const key = GetKey(attributes);
        if (!key) return E_UNEXPECTED;
        KOVNewFeature made(KOVInstantiateStartup(KOVISpecObject_var(this)->GetFeatContainer(), "AnnLabelImportSet",
                                                 "AnnCatalog.feat"));
        // The new feature is checked before it is stored, so that the owner doesn't end up
        // pointing to something that isn't a set.
        if (!made || !KOVCheckHandle(KOVIAnnLabelImportSet_var(made.Get())) ||
            !KOVCheckSuccess(attributes->SetSpecObject(key, made.Get())))
            return E_UNEXPECTED;
        set = made.Keep();
        return S_OK;
    }
};

/// What a feature lies in. The content of a symbol that was copied alone, for a ditto or text in another document, lies
/// where that does.
KOVISpecObject_var GetPlaceOf(const KOVISpecObject_var& feature)
{
    const KOVISpecObject_var father = feature->GetFather();
    // A feature without a father that isn't such content ends the climb with null.
    if (father || !feature->IsAKindOf("DifSymbolContent")) return father;
    return KOVISpecAttrAccess_var(feature)->GetPointingObjects().GetAt(1);
}

} // namespace

KOVIAnnLabelImportSet_var KOVGetLabelImportSet(const KOVBaseUnknown_var& place)
{
    for (KOVISpecObject_var feature = place; feature; feature = GetPlaceOf(feature)) {
        KOVIAnnLabelImportSet_var set = feature;
        const KOVIAnnLabelImportSetManager_var manager = feature;
        if (manager) manager->GetOrCreateImportSet(set);
        // The nearest manager has the last word: if it can't make a set, the answer is null and no
        // outer owner is asked.
        if (set || manager) return set;
    }
    return nullptr;
}

// Finds or adds in the set the import that follows the same definition as one from elsewhere, for
// instance when a label moves to another place. The set must not be null.
HRESULT KOVTakeLabelImport(const KOVIAnnLabelImportSet_var& set, const KOVIAnnLabelImport_var& other,
                           KOVIAnnLabelImport_var& import)
{
    if (const KOVBaseUnknown_var label = KOVGetLabelDefinition(other))
        return set->FindOrAddImport(label.GetObject(), import);
    // What can't be reached is known by the link that leads there.
    const KOVIOmbUniversalLink_var link = GetLink(other);
    if (!KOVCheckHandle(link)) return E_UNEXPECTED;
    KOVListValKOVBaseUnknown_var imports;
    set->GetImports(imports);
    for (const KOVIAnnLabelImport_var each : imports)
        if (LeadsToTheSame(GetLink(each), link)) return import = each, S_OK;
    // The definition is out of reach, so the other import serves as the source: the new one is a
    // copy of a copy, but linked to the definition itself.
    return AddImport(set, link, other, import);
}

KOV_DEFINE_INTERFACE(KOVIAnnLabelImportObservable)
KOV_DEFINE_INTERFACE(KOVIAnnLabelImportSet)
KOV_DEFINE_INTERFACE(KOVIAnnLabelImportSetManager)
KOV_BOA(KOVIAnnLabelImport, KOVEAnnLabelImport, "AnnLabelImport")
KOV_BOA(KOVIAnnLabelImportObservable, KOVEAnnLabelImportObservable, "AnnLabelImport")
KOV_BOA(KOVIAnnLabelImportSet, KOVEAnnLabelImportSet, "AnnLabelImportSet")
KOV_BOA(KOVIAnnLabelImportSetManager, KOVEAnnLabelImportSetManager, "View", "DrwDetail", "View2DL", "DifViewRoot",
        "DIFDetailTemplate", "DIFLabelTemplate", "DifSymbolRefManager")
// Labels in a symbol share the imports of the view in which it lies, those of a route the imports of its manager.
KOV_MASK(KOVIAnnLabelImportSetManager, "DifSymbolContent", "DifSymbolReference")
