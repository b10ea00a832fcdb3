// What a text belongs to, and the value that it publishes.
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVDrwTextAdapter.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnCallout.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnDitto.h"
#include "KOVIAnnLabelImport.h"
#include "KOVIDifRepresentation.h"
#include "KOVIDrwDrwCallout.h"
#include "KOVIDrwDrwDressUp.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwTable.h"
#include "KOVIProperty.h"
#include "KOVISpecObject.h"

namespace {

template <class I> bool Is(const KOVISpecObject_var& feature) { return bool(KOVHandle<I>(feature)); }

KOVDrwTextOwner GetKind(const KOVISpecObject_var& father)
{
    if (Is<KOVIAnnDitto>(father)) return KOVTextOwnerDitto;
    if (Is<KOVIAnnDetail>(father)) return KOVTextOwnerDetail;
    if (Is<KOVIDrwDrwDressUp>(father)) return KOVTextOwnerDressUp;
    if (Is<KOVIDrwTable>(father)) return KOVTextOwnerTable;
    if (Is<KOVIDrwDrwCallout>(father) || Is<KOVIAnnCallout>(father)) return KOVTextOwnerCallout;
    if (!Is<KOVIDifRepresentation>(father)) return KOVTextOwnerOther;
    const KOVISpecObject_var represented = father->GetFather();
    if (Is<KOVIAnnLabelImport>(represented)) return KOVTextOwnerLabelImport;
    return Is<KOVIAnn2DSymbol>(represented) ? KOVTextOwnerSymbol : KOVTextOwnerOther;
}

/// The description of the attribute that a link leads to; false when there is none, or it can't be reached.
bool GetTargetAttribute(const KOVIDrwParmLink_var& link, KOVAttributeInfos& attribute)
{
    KOVBaseUnknown_var target;
    KOVIType_var type;
    int status = KOVLinkStatusUnknown;
    return Succeeded(link->GetTarget(target, status, &type, &attribute)) && target && !attribute.Name().IsEmpty();
}

} // namespace

HRESULT KOVDrwTextAdapter::GetOwnerType(int& type, KOVISpecObject_var* owner)
{
    const KOVISpecObject_var feature(this), father = feature ? feature->GetFather() : nullptr;
    type = father ? GetKind(father) : KOVTextOwnerNone;
    if (owner && father) *owner = father;
    return father ? S_OK : E_FAIL;
}

bool KOVDrwTextAdapter::IsOkForUDL()
{
    int owner = KOVTextOwnerNone;
    GetOwnerType(owner);
    if (owner == KOVTextOwnerDitto || owner == KOVTextOwnerDetail || owner == KOVTextOwnerLabelImport ||
        owner == KOVTextOwnerSymbol)
        return false;
    InitListOfGroup();
    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties) || groups_.Size() != 1) return false;

    const KOVDrwTextGroup& group = *groups_[1];
    if (group.HasVariable()) {
        const KOVIDrwParmLinks_var links(this);
        if (!links) return false;
        for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
            KOVAttributeInfos attribute;
            if (link && !link->IsLinkToParameter() && GetTargetAttribute(link, attribute)) return true;
        }
        return false;
    }
    const bool isSolvedTemplate = group.HasTemplate() && properties->HasProperty("DrwTTSolveStatus");
    return isSolvedTemplate || group.HasEAAttribute() || group.HasAppText();
}

HRESULT KOVDrwTextAdapter::GetPLMAttNameForUDL(KOVUnicodeString& attributeName, KOVUnicodeString& plmId,
                                               KOVUnicodeString& kind)
{
    attributeName.Clear();
    plmId.Clear();
    kind.Clear();
    InitListOfGroup();
    if (groups_.Size() != 1) return S_OK;

    const KOVDrwTextGroup& group = *groups_[1];
    if (group.HasLinkTemplate()) {
        attributeName = group.GetTextTemplateAttributeName();
    } else if (group.HasVariable()) {
        const KOVIDrwParmLinks_var links(this);
        if (!KOVCheckHandle(links)) return E_UNEXPECTED;
        for (const KOVIDrwParmLink_var& link : links->GetParmLinks()) {
            if (!link) continue;
            KOVAttributeInfos attribute;
            if (GetTargetAttribute(link, attribute)) attributeName = attribute.Name();
            if (link->IsSelf()) plmId = "ContextualLink";
        }
    } else if (group.HasEATemplate() || group.HasEAAttribute()) {
        attributeName = group.GetTextTemplateAttributeName();
        plmId = group.GetEAPLMid();
        kind = "ContextualLinkEA";
    } else if (group.HasAppText()) {
        static constexpr const char* names[] = {"user", "time", "date", "day", "month", "year"};
        const int text = group.GetParam(PropertyApplicationText);
        if (text >= 0 && text < int(std::size(names))) attributeName = names[text];
        plmId = kind = "GlobalAttribut";
    }
    return S_OK;
}
