// Templates of drawings, and what annotations do for the copies that are made of them.
#include "KOVBinding.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnAssociativityManager.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnIsolate.h"
#include "KOVIAnnPresentation.h"
#include "KOVIDibTemplateGetMain.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDIFBaseTemplate.h"
#include "KOVKeysDrwAnnotationComponent.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// Hands out the first child of a template as its main object; lists count from 1 here. The result
// is S_OK whatever the list yields, so a caller has to look at the object itself.
class KOVETemplateGetMain : public KOVIDibTemplateGetMain {
public:
    using KOVIDibTemplateGetMain::KOVIDibTemplateGetMain;
    HRESULT GetMain(KOVBaseUnknown_var& object) override
    {
        object = KOVISpecAttrAccess_var(this)->GetSpecObject(KOVKeySetAnnDifCatalog::DIFBaseTemplateChildrenList, 1);
        return S_OK;
    }
};

class KOVEAnnotationPresentation : public KOVIAnnPresentation {
public:
    using KOVIAnnPresentation::KOVIAnnPresentation;
    // Climbs from the father, not from the annotation itself, and stops at the nearest ancestor
    // that offers the context interface. Assigning a father that lacks it leaves the context null,
    // which keeps the loop going.
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        context = nullptr;
        for (KOVISpecObject_var father = GetFather(); father && !context; father = father->GetFather())
            context = father;
        return context ? S_OK : E_FAIL;
    }
    KOVBaseUnknown_var GetSourceObject() override { return GetFather(); }

private:
    KOVISpecObject_var GetFather() { return KOVISpecObject_var(this)->GetFather(); }
};

class KOVEAnnotationIsolate : public KOVIAnnIsolate {
public:
    using KOVIAnnIsolate::KOVIAnnIsolate;
    HRESULT Isolate(int mode) override
    {
        // This mode touches the frame content alone: links and associations stay as they are.
        if (mode == KOVIsolateFromView) return DropFrameContent();
        // Links are dealt with before the early return below, so a copy from another document
        // loses some of them while it keeps its associations.
        DropLinks(mode);
        if (mode == KOVIsolateFromOtherDocument) return S_OK; // its associations were copied too, and are told apart
        const KOVISpecAttrAccess_var attributes(this);
        // Leaders have associations of their own, so untying the annotation alone would leave its
        // leaders following the old elements.
        Untie(this);
        for (const KOVISpecAttrKey* leaders :
             {Keys::DrwAnnotationComponentLeaderList, Keys::DrwAnnotationComponent3DLeaderList})
            for (const KOVISpecObject_var& leader : attributes->GetSpecObjectList(leaders)) Untie(leader.GetObject());
        return S_OK;
    }
    // Looks at links only, first its own and then, through the same interface, those of its
    // components; one part with a link left is enough for false. Associations aren't asked about.
    bool IsIsolated() override
    {
        const KOVIDrwParmLinks_var links(this);
        if (links && !links->GetParmLinks().IsEmpty()) return false;
        for (const KOVIAnnIsolate_var part : KOVISpecObject_var(this)->ListComponents(KOVIAnnIsolate::ClassId()))
            if (!part->IsIsolated()) return false;
        return true;
    }

private:
    HRESULT DropFrameContent()
    {
        const KOVIAnnFrameContentManager_var manager(this);
        if (!manager) return E_FAIL;
        manager->SetTransientFrameContent(nullptr);
        return manager->SetFrameContent(nullptr, KOVFrameContentPicture);
    }
    /// Values that are shown become plain text. A copy keeps the links that lead on to what they led to.
    void DropLinks(int mode)
    {
        const KOVIDrwParmLinks_var links(this);
        const KOVIDrwParmLinksMediator_var mediator(this);
        if (!links || !mediator) return;
        for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
            // An internal link without a type is dropped in each mode that gets here. A link for
            // which IsSelf holds goes only when isolating from another document, and
            // KOVIsolateFromAll spares none.
            const bool isLost = link->IsAKindOf("DrwParmIntLink") && link->GetLinkType() == KOVLinkTypeNone,
                       isOfOtherDocument = mode == KOVIsolateFromOtherDocument && link->IsSelf();
            if (mode == KOVIsolateFromAll || isLost || isOfOtherDocument) mediator->RemoveParmLink(link.GetObject());
        }
    }
    // Takes the object as a parameter because it serves leaders too. One without an associativity
    // manager is passed over.
    static void Untie(KOVBaseUnknown* object)
    {
        const KOVIAnnAssociativityManager_var associations(object);
        if (!associations) return;
        associations->RemoveAssociativePosition();
        associations->RemoveAssociativeOrientation();
    }
};

} // namespace

KOV_BOA(KOVIDibTemplateGetMain, KOVETemplateGetMain, "DIFBaseTemplate")
KOV_BOA(KOVIAnnPresentation, KOVEAnnotationPresentation, "DrwAnnotation")
KOV_BOA(KOVIAnnIsolate, KOVEAnnotationIsolate, "DrwAnnotation")
