/*
 * Reports which groups of a text show an EA attribute or an EA template, and switches their values
 * on or turns them into plain characters. The listing methods parse the stored text into groups
 * through KOVStoredText and share one loop in List, to which they pass the predicate that picks
 * the groups. Values are looked up by attribute name and PLM identifier, both of which a group
 * carries. IsolateEAValues is the one operation that alters groups, so it also stores the text
 * again.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVIAnnEltWithEAAttribute.h"
#include "KOVIAnnPrivateText.h"
#include "KOVStoredText.h"

namespace {

bool IsAttribute(const KOVDrwTextGroup& group) { return group.HasEAAttribute(); }
bool IsTemplate(const KOVDrwTextGroup& group) { return group.HasEATemplate(); }
bool IsEither(const KOVDrwTextGroup& group) { return IsAttribute(group) || IsTemplate(group); }

/// E_FAIL, and the value as it was, when the object that has the attribute is out of reach.
HRESULT FetchValue(const KOVDrwTextGroup& group, KOVUnicodeString& value)
{
    return KOVDibAnnServices::RetrieveEAAttributeValue(group.GetTextTemplateAttributeName(), group.GetEAPLMid(), value);
}

class KOVEDrwTextAnnEltWithEA : public KOVIAnnEltWithEAAttribute {
public:
    using KOVIAnnEltWithEAAttribute::KOVIAnnEltWithEAAttribute;

    HRESULT GetEAValuesOfObject(const KOVUnicodeString& plmId, KOVListValKOVUnicodeString& names,
                                KOVListValKOVUnicodeString& values) override
    {
        return KOVDibAnnServices::GetEAAttributeValues(plmId, names, values);
    }
    bool HasEAAttribute() override { return KOVStoredText(this).HasGroup(IsAttribute); }

    HRESULT GetEAAttributes(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                            KOVListValKOVUnicodeString& values, int valueMode) override
    {
        // List fills kinds and positions in any case; the predicate already fixes the kind here,
        // so both are dropped.
        KOVListValKOVUnicodeString kinds;
        KOVRawCollint positions;
        return List(IsAttribute, names, plmIds, kinds, values, positions, valueMode);
    }
    HRESULT GetEATemplates(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                           KOVListValKOVUnicodeString& values, int valueMode) override
    {
        KOVListValKOVUnicodeString kinds;
        KOVRawCollint positions;
        return List(IsTemplate, names, plmIds, kinds, values, positions, valueMode);
    }
    HRESULT GetEAElements(KOVListValKOVUnicodeString& names, KOVListValKOVUnicodeString& plmIds,
                          KOVListValKOVUnicodeString& kinds, KOVListValKOVUnicodeString& values,
                          KOVRawCollint& positions, int valueMode) override
    {
        return List(IsEither, names, plmIds, kinds, values, positions, valueMode);
    }

    HRESULT ShowEAValues() override;
    HRESULT IsolateEAValues() override;

private:
    // Appends to the lists without emptying them, so what the caller left in them stays in front.
    // The five lists grow by one entry each for every group that is asked for.
    HRESULT List(bool (*isAskedFor)(const KOVDrwTextGroup&), KOVListValKOVUnicodeString& names,
                 KOVListValKOVUnicodeString& plmIds, KOVListValKOVUnicodeString& kinds,
                 KOVListValKOVUnicodeString& values, KOVRawCollint& positions, int valueMode);
};

HRESULT KOVEDrwTextAnnEltWithEA::List(bool (*isAskedFor)(const KOVDrwTextGroup&), KOVListValKOVUnicodeString& names,
                                      KOVListValKOVUnicodeString& plmIds, KOVListValKOVUnicodeString& kinds,
                                      KOVListValKOVUnicodeString& values, KOVRawCollint& positions, int valueMode)
{
    const KOVStoredText text(this);
    for (int i = 1; i <= text.groups.Size(); ++i) {
        const KOVDrwTextGroup& group = *text.groups[i];
        if (!isAskedFor(group)) continue;
        // Mode 1 looks the value up; every other mode takes the string of the group, with its end,
        // from the text.
        const bool isFetched = valueMode == 1;
        KOVUnicodeString value =
            group.GetString(isFetched ? KOVDrwTextGroup::CharactersOnly : KOVDrwTextGroup::WithEnd);
        // The result can be ignored: when the lookup fails, value still holds the characters read
        // above, and these are listed instead.
        if (isFetched) FetchValue(group, value);
        names.Append(group.GetTextTemplateAttributeName());
        plmIds.Append(group.GetEAPLMid());
        // A group that satisfies both predicates is listed as an attribute.
        kinds.Append(IsAttribute(group) ? "EAAttribute" : "EATemplate");
        values.Append(value);
        // Counts all groups from 1, also those passed over: when only groups 2 and 5 are asked
        // for, 2 and 5 are appended.
        positions.Append(i);
    }
    return S_OK;
}

HRESULT KOVEDrwTextAnnEltWithEA::ShowEAValues()
{
    const KOVIAnnPrivateText_var shown(this);
    const KOVStoredText text(this);
    // A text without any group is an error, while one whose groups have nothing to do with EA is
    // left alone with S_OK below.
    if (!KOVCheckHandle(shown) || !KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    if (!text.HasGroup(IsEither)) return S_OK;
    shown->ForceShowEAValues(true);
    return KOVCheckSuccess(KOVAnnModelToolbox::DispatchModify(this)) ? S_OK : E_UNEXPECTED;
}

HRESULT KOVEDrwTextAnnEltWithEA::IsolateEAValues()
{
    KOVStoredText text(this);
    if (!KOVCheckTrue(!text.groups.IsEmpty())) return E_UNEXPECTED;
    bool isChanged = false;
    for (KOVDrwTextGroup* group : text.groups) {
        KOVUnicodeString value;
        // A group whose value can't be fetched keeps its characters and its EA data, so a later
        // call can try it again.
        if (!IsEither(*group) || Failed(FetchValue(*group, value))) continue;
        group->SetValue(value);
        // Has to follow the lookup, which needs the attribute name and the identifier from the
        // group.
        group->ResetEAInfos();
        isChanged = true;
    }
    if (!isChanged) return S_OK;
    // Runs over all groups once the new values are in, and before Store writes them.
    KOVDrwParserGroup::ManageRCInGroup(text.groups);
    text.Store();
    return KOVCheckSuccess(KOVAnnModelToolbox::DispatchModify(this)) ? S_OK : E_UNEXPECTED;
}

} // namespace

KOV_BOA(KOVIAnnEltWithEAAttribute, KOVEDrwTextAnnEltWithEA, "DrwText")
