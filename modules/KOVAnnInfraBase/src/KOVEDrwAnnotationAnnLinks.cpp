// Annotations as other elements of a drawing: their links to geometry, their alias, their groups, their selection path.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAlias.h"
#include "KOVIAnnApplicativeConnectorBase.h"
#include "KOVIAnnLinks.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDibBuildPathFromView.h"
#include "KOVIDrwAnnotation.h"
#include "KOVIDrwAssociativeOrientation.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotation.h"
#include "KOVPathElement.h"
#include "KOVTiedElement.h"
#include "TIEKOVIDifGroupable.h"

namespace {

class KOVEDrwAnnotationAnnLinks : public KOVIAnnLinks {
public:
    using KOVIAnnLinks::KOVIAnnLinks;

    KOVListValKOVBaseUnknown_var GetLinks() override
    {
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        if (!GetAssociations(position, orientation)) return {};
        KOVBaseUnknown_var first, second, direction;
        if (position) position->GetConnectionData(first, second);
        if (orientation) orientation->GetElement(direction);
        return {first, second, direction};
    }

    KOVListValKOVBaseUnknown_var DetachLinks() override
    {
        KOVListValKOVBaseUnknown_var links = GetLinks();
        if (links.IsEmpty()) return links;
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        GetAssociations(position, orientation);
        // A connector lives on with the annotation that gets it: the association lets go of it, and deletes nothing.
        auto withoutConnector = [](const KOVBaseUnknown_var& element) {
            return IsConnector(element) ? nullptr : element;
        };
        if (IsConnector(links[1]) || IsConnector(links[2]))
            position->SetConnectionData(withoutConnector(links[1]), withoutConnector(links[2]));
        if (IsConnector(links[3]))
            orientation->SetElement(nullptr);
        else
            links[3] = nullptr;
        for (const KOVISpecObject_var association : {KOVBaseUnknown_var(position), KOVBaseUnknown_var(orientation)})
            for (const KOVBaseUnknown_var& each : links)
                if (association && IsConnector(each)) association->ReleaseComponent(each);
        return links;
    }

    HRESULT SetLinks(const KOVListValKOVBaseUnknown_var& links) override
    {
        if (links.Size() != 3) return E_FAIL;
        KOVIDrwAssociativePosition_var position;
        KOVIDrwAssociativeOrientation_var orientation;
        if (!GetAssociations(position, orientation)) return E_UNEXPECTED;
        for (const KOVBaseUnknown_var& link : links)
            if (const HRESULT allowed = link ? KOVCheckTie(this, link) : S_OK; Failed(allowed)) return allowed;
        HRESULT result = E_FAIL;
        if (position) result = position->SetConnectionData(links[1], links[2]);
        if (orientation) result = orientation->SetElement(links[3]);
        return result;
    }

private:
    /// False, and reported, when the feature is no annotation.
    bool GetAssociations(KOVIDrwAssociativePosition_var& position, KOVIDrwAssociativeOrientation_var& orientation)
    {
        KOVIDrwAnnotation_var annotation(this);
        if (!KOVCheckHandle(annotation)) return false;
        annotation->GetAssociativePosition(position);
        annotation->GetAssociativeOrientation(orientation);
        return true;
    }

    static bool IsConnector(const KOVBaseUnknown_var& element)
    {
        return bool(KOVIAnnApplicativeConnectorBase_var(element));
    }
};

class KOVEDrwAnnotationAlias : public KOVEOsmAlias {
public:
    using KOVEOsmAlias::KOVEOsmAlias;

    void SetAlias(const KOVUnicodeString& alias) override
    {
        if (KOVISpecAttrAccess_var attributes = this)
            attributes->SetString(KOVKeySetDraftCatalog::DrwAnnotationDrwAliasName, alias);
        if (KOVIAnnSymbolModel_var symbol = this) symbol->UpdateForLabelImport();
    }

    KOVUnicodeString GetAlias() override
    {
        KOVISpecAttrAccess_var attributes(this);
        if (!attributes) return {};
        const KOVISpecAttrKey* key = KOVKeySetDraftCatalog::DrwAnnotationDrwAliasName;
        return attributes->HasValue(key) ? attributes->GetString(key) : KOVEOsmAlias::GetAlias();
    }
};

class KOVEDrwAnnComponentGroupable : public KOVBaseUnknown {
public:
    using KOVBaseUnknown::KOVBaseUnknown;

    bool IsGrouped()
    {
        KOVISpecObject_var feature(this);
        return KOVCheckHandle(feature) && KOVIDifGroup_var(feature->GetFather());
    }
    HRESULT AddToGroup(const KOVBaseUnknown_var& group)
    {
        KOVIAnnSet_var set = group;
        return KOVCheckHandle(set) ? set->AddAnnotation(GetImpl()) : E_UNEXPECTED;
    }
};

class KOVEDibBuildPathFromViewAnnotation : public KOVIDibBuildPathFromView {
public:
    using KOVIDibBuildPathFromView::KOVIDibBuildPathFromView;

    HRESULT BuildPathFromView(KOVPathElement& path) override
    {
        const KOVBaseUnknown_var reached = path.GetLeaf();
        if (IsEqual(reached.GetObject())) return S_OK;
        KOVISpecObject_var feature(this);
        if (!KOVCheckPointer(feature.Get())) return E_UNEXPECTED;

        KOVListValKOVISpecObject_var missing = {feature};
        KOVISpecObject_var father = feature->GetFather();
        KOVIDibBuildPathFromView_var builder = father;
        while (father && !(father == reached) && !builder) {
            missing.Append(father);
            father = father->GetFather();
            builder = father;
        }
        if (builder) builder->BuildPathFromView(path);
        for (int i = missing.Size(); i >= 1; --i) path.AddChildElement(missing[i]);
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIAnnLinks, KOVEDrwAnnotationAnnLinks, "DrwAnnotation")
KOV_BOA(KOVIAlias, KOVEDrwAnnotationAlias, "DrwAnnotation")
KOV_TIE(KOVIDifGroupable, KOVEDrwAnnComponentGroupable, "DrwAnnotationComponent")
KOV_BOA(KOVIDibBuildPathFromView, KOVEDibBuildPathFromViewAnnotation, "DrwAnnotation", "AnnDimension", "DrwLeader",
        "AnnCallout", "DifAbstractCallout")
