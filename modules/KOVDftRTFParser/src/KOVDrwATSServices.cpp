/*
 * Takes apart and rewrites definitions of the form "type;key;link", where a link is a number from
 * 1 on. The first functions handle a single definition; those for a whole text build on them to
 * find, collect and renumber. Positions in a list of definitions count from 1 too, and 0 stands
 * for one that was taken out. Removing definitions can shift positions as well as links, so both
 * are renumbered together. The last function makes display names and needs no definition.
 */
#include "KOVDrwATSServices.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAttributesDescription.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include <algorithm>
#include <set>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVUnicodeString Separator = ";";

/// Where a position is after others, which are sorted, were taken out; 0 for one of these.
int Renumber(int position, const KOVRawCollint& removed)
{
    // The search needs `removed` in ascending order, and its result also tells how many removed
    // entries lie before the position.
    const auto place = std::lower_bound(removed.begin(), removed.end(), position);
    // With 2 and 5 removed, 4 becomes 3, 5 becomes 0 and 7 becomes 5.
    return place != removed.end() && *place == position ? 0 : position - int(place - removed.begin());
}

} // namespace

// --- one definition

KOVUnicodeString KOVDrwATSServices::ExtractType(const KOVUnicodeString& definition)
{
    const int separator = definition.SearchSubString(Separator);
    return separator < 0 ? KOVUnicodeString() : definition.GetSubString(0, separator);
}

// The key must have a separator on both sides: "A;B;3" and "A;B;" both give "B", but "A;B" gives
// an empty string.
KOVUnicodeString KOVDrwATSServices::ExtractKey(const KOVUnicodeString& definition)
{
    const int first = definition.SearchSubString(Separator);
    const int second = first < 0 ? -1 : definition.SearchSubString(Separator, first + 1);
    return second < 0 ? KOVUnicodeString() : definition.GetSubString(first + 1, second - first - 1);
}

// Takes what follows the last separator, so "A;B;3" gives 3. Without a separator, or with the last
// one at the very start, the answer is -1; callers therefore test for 1 or more.
int KOVDrwATSServices::ExtractLinkIndex(const KOVUnicodeString& definition)
{
    int index = -1;
    const int separator = definition.SearchLastSubString(Separator);
    if (separator > 0) definition.GetSubString(separator + 1).ConvertToNum(index);
    return index;
}

bool KOVDrwATSServices::IsAnATSDefinition(const KOVUnicodeString& definition)
{
    return !ExtractType(definition).IsEmpty() && !ExtractKey(definition).IsEmpty();
}

// The last separator stays, so that a new number can be appended directly: "A;B;3" becomes "A;B;".
KOVUnicodeString KOVDrwATSServices::CleanLinkIndex(const KOVUnicodeString& definition)
{
    const int separator = definition.SearchLastSubString(Separator);
    return separator > 0 ? definition.GetSubString(0, separator + 1) : KOVUnicodeString();
}

void KOVDrwATSServices::AddLinkIndex(int linkIndex, KOVUnicodeString& definition)
{
    // Adds no separator of its own: the definition must already end with one, as CleanLinkIndex
    // leaves it.
    definition += KOVUnicodeString::BuildFromNum(linkIndex);
}

KOVUnicodeString KOVDrwATSServices::SetLinkIndex(const KOVUnicodeString& definition, int linkIndex)
{
    KOVUnicodeString changed = CleanLinkIndex(definition);
    // A link below 1 means none: "A;B;3" becomes "A;B;2" for link 2, but "A;B;" for link 0.
    if (linkIndex >= 1) AddLinkIndex(linkIndex, changed);
    return changed;
}

// --- the definitions of a text

HRESULT KOVDrwATSServices::GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, int linkIndex,
                                             KOVRawCollint& positions)
{
    return GetAssociatedDefs(definitions, KOVRawCollint{linkIndex}, positions);
}

HRESULT KOVDrwATSServices::GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, const KOVRawCollint& links,
                                             KOVRawCollint& positions)
{
    positions.RemoveAll();
    for (int i = 1; i <= definitions.Size(); ++i)
        if (links.Locate(ExtractLinkIndex(definitions[i]))) positions.Append(i);
    return S_OK;
}

HRESULT KOVDrwATSServices::GetAssociatedParmLinks(const KOVISpecAttrAccess_var& text, const KOVRawCollint& positions,
                                                  KOVRawCollint& links)
{
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    const KOVListValKOVUnicodeString& definitions = text->GetStringList(Keys::DrwTextDefinitionList);
    links.RemoveAll();
    for (int position : positions)
        if (const int link = ExtractLinkIndex(definitions.GetAt(position)); link >= 1) links.Append(link);
    // Several definitions may show the same link, which is to be reported once.
    links.RemoveDuplicates();
    return S_OK;
}

int KOVDrwATSServices::GetDefinitionLocation(const KOVISpecAttrAccess_var& text, const KOVUnicodeString& definition)
{
    return KOVCheckHandle(text) ? text->GetStringList(Keys::DrwTextDefinitionList).Locate(definition) : E_UNEXPECTED;
}

// Takes definitions out, closes the gaps in positions and links, and answers the links that no
// remaining definition shows, by their old numbers. Each position may be given only once, because
// Renumber subtracts one for every entry before it. Example: from "A;B;1", "A;C;1", "D;E;2",
// "D;F;3" position 3 is removed. Link 2 is answered, the last definition becomes "D;F;2", and a
// field that held 4 now holds 3.
KOVRawCollint KOVDrwATSServices::RemoveDefinitions(const KOVRawCollint& positions,
                                                   KOVListValKOVUnicodeString& definitions, KOVRawCollint& fields)
{
    KOVRawCollint removed = positions;
    std::sort(removed.begin(), removed.end());
    std::set<int> shown, unused;
    KOVListValKOVUnicodeString left;
    for (int i = 1; i <= definitions.Size(); ++i) {
        const bool stays = Renumber(i, removed);
        if (stays) left.Append(definitions[i]);
        // A link goes only when none of its definitions stays, so both sides are collected before
        // they are compared.
        if (const int link = ExtractLinkIndex(definitions[i]); link >= 1) (stays ? shown : unused).insert(link);
    }
    // The set yields its numbers in ascending order, which Renumber relies on below.
    KOVRawCollint links;
    for (int link : unused)
        if (!shown.count(link)) links.Append(link);

    // The links of remaining definitions were kept out of `links`, so none of them turns into 0
    // here.
    for (KOVUnicodeString& definition : left)
        if (const int link = ExtractLinkIndex(definition); link >= 1)
            definition = SetLinkIndex(definition, Renumber(link, links));
    // A field of a removed definition becomes 0, and one that was 0 already stays 0.
    for (int& field : fields) field = Renumber(field, removed);
    definitions = left;
    return links;
}

HRESULT KOVDrwATSServices::BuildStringToDisplay(const KOVBaseUnknown_var& type, const KOVUnicodeString& typeName,
                                                const KOVUnicodeString& attributeName,
                                                KOVUnicodeString& attributeDisplay, KOVUnicodeString& fullDisplay)
{
    // The type name is needed only when the object given is no type itself.
    KOVIType_var known = type;
    if (!known) {
        if (!KOVCheckTrue(!typeName.IsEmpty())) return E_UNEXPECTED;
        const KOVITypeDictionary_var types = KOVGlobalFunctions::GetTypeDictionary();
        if (!KOVCheckHandle(types)) return E_UNEXPECTED;
        types->FindType(typeName, known);
    }
    if (!KOVCheckHandle(known)) return E_UNEXPECTED;
    if (attributeName.IsEmpty()) {
        KOVAnnAssert("ON INT VALUE (VAL=0)", "BAD Integer Value");
        return E_UNEXPECTED;
    }
    const KOVIAttributesDescription_var attributes = known;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;

    KOVUnicodeString typeDisplay = known->GetNLSName();
    // A type without a translated name is shown by its internal one; an attribute likewise falls
    // back to the name passed in.
    if (typeDisplay.IsEmpty()) typeDisplay = known->Name();
    if (!KOVCheckTrue(!typeDisplay.IsEmpty())) return E_UNEXPECTED;

    KOVAttributeInfos infos;
    KOVUnicodeString attribute;
    if (KOVCheckSuccess(attributes->FindAttribute(attributeName, infos))) attribute = infos.GetNLSName();
    if (attribute.IsEmpty()) attribute = attributeName;

    // Both results are written only here, so a failure leaves them unchanged. Type "Part" with
    // attribute "Length" gives "[Length]" and "[Part.Length]".
    attributeDisplay = u"[" + attribute + u"]";
    fullDisplay = u"[" + typeDisplay + u"." + attribute + u"]";
    return S_OK;
}
