// A 2D symbol is updated, upgraded and told of together with the annotations in it.
#include "KOVAnn2DSymbolModify.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDbiSynchronizeToolbox.h"
#include "KOVDibTolerances.h"
#include "KOVDrwAnnotationUpdateAdapter.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVEDrwAnnotationDibUpgrade.h"
#include "KOVEDrwAnnotationDrwUpdate.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIAnnLabelInstance.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDbiSynchronizableAccess.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVVisManager.h"
#include "TIEKOVIDrwUpdateListener.h"
#include "TIEKOVIModelEvents.h"
#include <algorithm>
#include <vector>

namespace {

// Anything short of a set that could be listed comes back as E_UNEXPECTED, so a caller need only
// test with Failed.
HRESULT ListAnnotations(KOVBaseUnknown* symbol, KOVListValKOVBaseUnknown_var& annotations)
{
    const KOVIAnnAnnotationSet_var set(symbol);
    return KOVCheckHandle(set) && KOVCheckSuccess(set->ListAnnotations(annotations)) ? S_OK : E_UNEXPECTED;
}

// --- the user's update command

/// With those of the definitions that it shows as a label.
HRESULT ListShownAnnotations(KOVBaseUnknown* symbol, KOVListValKOVBaseUnknown_var& annotations)
{
    const HRESULT result = ListAnnotations(symbol, annotations);
    // Collected apart from annotations, because appending to that list inside the loop would
    // change it while it is being walked.
    KOVListValKOVBaseUnknown_var shared;
    for (const KOVIAnnLabelInstance_var instance : annotations) {
        KOVIAnnLabelImport_var import;
        // Declared in the loop so that it starts empty for each annotation. The append below runs
        // for annotations that aren't label instances too, and would otherwise add the definition
        // seen before them again.
        KOVListValKOVBaseUnknown_var ofImport;
        if (instance) instance->GetImport(import);
        if (import) ListAnnotations(import.GetObject(), ofImport);
        shared.Append(ofImport);
    }
    annotations.Append(shared);
    // The result is that of the symbol's own list; a definition that can't be listed doesn't make
    // the command fail.
    return result;
}

class KOVEAnn2DSymbolAnnotationUpdate : public KOVDrwAnnotationUpdateAdapter {
public:
    using KOVDrwAnnotationUpdateAdapter::KOVDrwAnnotationUpdateAdapter;

protected:
    HRESULT DoGetUpToDateStatus(int& status) override
    {
        // The starting value is also the answer for a symbol without annotations, or with none
        // that can be asked for a status.
        status = KOVAnnUpToDate;
        KOVListValKOVBaseUnknown_var annotations;
        if (Failed(ListShownAnnotations(this, annotations))) return E_UNEXPECTED;
        for (const KOVBaseUnknown_var& annotation : annotations) {
            const KOVIDrwAnnotationUpdate_var update = annotation;
            // AddStatusOf adds the annotation's status to the common one. Once it returns false,
            // the annotations behind are not asked.
            if (update && !AddStatusOf(update, status)) break;
        }
        return S_OK;
    }
    HRESULT DoAnnotationUpdate() override
    {
        KOVListValKOVBaseUnknown_var annotations;
        if (Failed(ListShownAnnotations(this, annotations))) return E_UNEXPECTED;
        for (const KOVBaseUnknown_var& annotation : annotations) {
            const KOVIDrwAnnotationUpdate_var update = annotation;
            // Synchronizing goes first: an annotation that offers both interfaces is synchronized,
            // and its AnnotationUpdate isn't called. The results are checked but not returned, so
            // one failure doesn't keep the annotations behind it from being updated.
            if (KOVIDbiSynchronizableAccess_var(annotation))
                (void)KOVCheckSuccess(KOVDbiSynchronizeToolbox::Synchronize(annotation.GetObject()));
            else if (update) // a symbol in this one
                (void)KOVCheckSuccess(update->AnnotationUpdate());
        }
        // Comes last, when the annotations have had their turn, and gives the command its result.
        return DoUpdateFeature(this);
    }
};

// --- updates of the drawing

class KOVEAnn2DSymbolDrwUpdate : public KOVEDrwAnnotationDrwUpdate {
public:
    using KOVEDrwAnnotationDrwUpdate::KOVEDrwAnnotationDrwUpdate;

protected:
    KOVListValKOVISpecObject_var DoGetSpecificListDependencies() override
    {
        KOVListValKOVISpecObject_var dependencies;
        KOVListValKOVBaseUnknown_var annotations;
        ListAnnotations(this, annotations);
        // The conversion in the loop head gives null for an annotation that isn't a spec object,
        // and such an entry is left out.
        for (const KOVISpecObject_var annotation : annotations)
            if (annotation) dependencies.Append(annotation);
        return dependencies;
    }
    /// In a drawing, only annotations with links are recorded.
    HRESULT FilterUpdateDependencies(KOVListValKOVBaseUnknown_var& dependencies) override
    {
        using Services = KOVDrwUpdateDependenciesServices;
        Services::DrwProtocol protocol = Services::ProtocolUnidentified;
        if (!KOVCheckSuccess(GetProtocol(protocol))) return E_UNEXPECTED;
        // Other protocols, and one that stayed unidentified, keep the filter of the base class.
        if (protocol != Services::ProtocolDrawing)
            return KOVEDrwAnnotationDrwUpdate::FilterUpdateDependencies(dependencies);
        // Positions count from 1 and are walked from the end, because removing one moves those
        // behind it down. When position 3 of 5 goes, the old 4 and 5 become 3 and 4, but both have
        // been looked at already.
        for (int i = dependencies.Size(); i >= 1; --i)
            if (!KOVIDrwParmLinks_var(dependencies[i])) dependencies.RemovePosition(i);
        return S_OK;
    }
};

// --- older documents

class KOVEAnn2DSymbolDibUpgrade : public KOVEDrwAnnotationDibUpgrade {
public:
    using KOVEDrwAnnotationDibUpgrade::KOVEDrwAnnotationDibUpgrade;

protected:
    // Records how the annotations stand, raises the version and puts the old orientation
    // references back. The stored value is restored, and the symbol marked outdated, only if the
    // corners still differ after that.
    HRESULT DoSpecificUpgrade() override
    {
        const KOVIAnnSymbolModel_var model(this);
        const KOVIAnn2DSymbol_var symbol(this);
        if (!KOVCheckHandle(model) || !KOVCheckHandle(symbol)) return E_UNEXPECTED;
        int version = 0;
        model->GetVersion(version);
        // An old version, a master, and a frame or mirroring must come together. The return
        // precedes every write, so such a symbol keeps its old version.
        if (version < KOVSince::SymbolMasterFrame && symbol->GetMaster() && (HasFrame(symbol) || IsMirrored()))
            return S_OK; // at the master, which counts for neither any more
        const KOVISpecAttrAccess_var attributes(this);
        const int stored = attributes->GetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion);
        // Has to precede SetVersion: the references and corners recorded here are those of the old
        // version, and the steps below compare with them.
        const std::vector<Stand> before = ListStands();
        // Overwrites the old version in this variable, so tests against that one belong above this
        // line.
        KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(version);
        model->SetVersion(version);
        // In older symbols nothing stood by the sheet, whatever was stored.
        for (const Stand& each : before)
            if (GetReference(each.annotation) != each.reference)
                each.annotation->SetOrientationReference(each.reference);
        // Listed anew after the references are back, so what these have already set right doesn't
        // count. The vectors also differ when the number of annotations does.
        if (ListStands() == before) return S_OK;
        // Nor was anything kept legible there.
        attributes->SetInteger(KOVKeySetDraftCatalog::DrwAnnSymbolVersion, stored);
        KOVVisManager::MarkOutdated(this);
        return S_OK;
    }

private:
    /// How an annotation stands in its symbol.
    struct Stand {
        KOVIDrwAnnotationComponent_var annotation;
        // Not part of the comparison below, which looks at the corners alone; it is kept to be put
        // back.
        int reference;
        KOVMathPoint2D corners[3];

        bool operator==(const Stand& other) const
        {
            // Points nearer to each other than the length tolerance are equal, so rounding isn't
            // taken for a movement.
            return std::equal(std::begin(corners), std::end(corners), other.corners, [](const auto& a, const auto& b) {
                return a.DistanceTo(b) < GetDibTolerance(DibLength);
            });
        }
    };
    /// Of all that lies in the symbol, at any depth.
    std::vector<Stand> ListStands()
    {
        std::vector<Stand> stands;
        for (const KOVIDrwAnnotationComponent_var annotation :
             KOVISpecObject_var(this)->ListComponents(KOVIDrwAnnotationComponent::ClassId())) {
            // The null test must stay first, since the father is asked through the annotation. The
            // father tells a cell: it is a table.
            if (!annotation || KOVIDrwTable_var(KOVISpecObject_var(annotation)->GetFather())) continue; // a cell
            Stand stand{annotation, GetReference(annotation), {}};
            KOVMathPoint2D opposite;
            // Three corners fix a box, even a turned one, so the fourth is fetched but not kept.
            annotation->GetTextBox(stand.corners[0], stand.corners[1], stand.corners[2], opposite);
            stands.push_back(stand);
        }
        return stands;
    }
    static bool HasFrame(const KOVIAnn2DSymbol_var& symbol)
    {
        const KOVIDrwAnnFrame_var frame = symbol->GetGlobalFrame();
        // A frame object of type none counts as no frame, just like a missing one.
        return frame && frame->GetType() != KOVFrameNone;
    }
    bool IsMirrored()
    {
        KOVDrwMirroringDefinition mirroring = KOVMirroringNone;
        if (const KOVIDrwTextProperties_var properties{this}) properties->GetMirroring(mirroring);
        return mirroring != KOVMirroringNone;
    }
    static int GetReference(const KOVIDrwAnnotationComponent_var& annotation)
    {
        // The value for an annotation that leaves it untouched, so that two such answers compare
        // as equal.
        int reference = 1;
        annotation->GetOrientationReference(reference);
        return reference;
    }
};

// --- notifications

class KOVEAnn2DSymbolModelEvents : public KOVExtIModelEvents {
public:
    using KOVExtIModelEvents::KOVExtIModelEvents;

    /// What happens to an annotation is also told as a change of the symbol. What a symbol in this one tells in that
    /// way is only passed on: this one has heard of the annotation itself.
    void Receive(const KOVNotification& notification) override
    {
        // The base class gets every notification, also those that the test below keeps from being
        // told as a change.
        KOVExtIModelEvents::Receive(notification);
        const bool isOfModel = notification.IsAKindOf(KOVModify::ClassName()) ||
                               notification.IsAKindOf(KOVCreate::ClassName()) ||
                               notification.IsAKindOf(KOVDelete::ClassName());
        // With symbol B in symbol A, a changed text in B reaches A by itself and once more wrapped
        // by B. The first is wrapped here, the second is not, or each further level would add
        // another message about the same change.
        if (!isOfModel || notification.IsAKindOf(KOVAnn2DSymbolSubElementModify::ClassName())) return;
        // The cast isn't checked at run time. It relies on the classes tested above being model
        // notifications, so a class added to that test must be one too.
        const KOVHandle<KOVAnn2DSymbolSubElementModify> changed(
            new KOVAnn2DSymbolSubElementModify(GetImpl(), static_cast<const KOVModelNotification*>(&notification)));
        KOVAnnModelToolbox::DispatchNotification(GetImpl(), *changed);
    }
};

} // namespace

KOV_BOA(KOVIDrwAnnotationUpdate, KOVEAnn2DSymbolAnnotationUpdate, "DrwAnnSymbol")
KOV_BOA(KOVIDrwUpdateObservable, KOVEAnn2DSymbolDrwUpdate, "DrwAnnSymbol")
KOV_TIE(KOVIDrwUpdateListener, KOVEAnn2DSymbolDrwUpdate, "DrwAnnSymbol")
KOV_BOA(KOVIDibUpgrade, KOVEAnn2DSymbolDibUpgrade, "DrwAnnSymbol")
KOV_TIE(KOVIModelEvents, KOVEAnn2DSymbolModelEvents, "DrwAnnSymbol")
