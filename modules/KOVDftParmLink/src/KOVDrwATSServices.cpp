/*
 * Keeps the link numbers that definitions carry behind their last semicolon, and builds display
 * names of attributes. RemoveDefinitions is where the number functions meet: it reads each number
 * with ExtractLinkIndex, works out new ones with Renumber and writes them back with SetLinkIndex.
 * Positions and link numbers count from 1, so anything lower means none.
 */
#include "KOVDrwATSServices.h"
#include "KOVAttributeInfos.h"
#include "KOVCheck.h"
#include "KOVIAttributesDescription.h"
#include <algorithm>
#include <set>

namespace {

/// Where a position is after others, which are sorted, were taken out; 0 for one of these.
int Renumber(int position, const KOVRawCollint& removed)
{
    // The distance to this place is the number of removed positions before it: with {2, 5} taken
    // out, 6 becomes 4, 5 becomes 0 and 1 stays 1.
    const auto place = std::lower_bound(removed.begin(), removed.end(), position);
    return place != removed.end() && *place == position ? 0 : position - int(place - removed.begin());
}

} // namespace

int KOVDrwATSServices::ExtractLinkIndex(const KOVUnicodeString& definition)
{
    int index = -1;
    const int separator = definition.SearchLastSubString(";");
    if (separator > 0) definition.GetSubString(separator + 1).ConvertToNum(index);
    return index;
}

// Replaces what follows the last separator: "a;b;3" with 2 gives "a;b;2", and with 0 it gives
// "a;b;".
KOVUnicodeString KOVDrwATSServices::SetLinkIndex(const KOVUnicodeString& definition, int linkIndex)
{
    const int separator = definition.SearchLastSubString(";");
    const KOVUnicodeString start = separator > 0 ? definition.GetSubString(0, separator + 1) : KOVUnicodeString();
    return linkIndex >= 1 ? start + KOVUnicodeString::BuildFromNum(linkIndex) : start;
}

HRESULT KOVDrwATSServices::GetAssociatedDefs(const KOVListValKOVUnicodeString& definitions, const KOVRawCollint& links,
                                             KOVRawCollint& positions)
{
    positions.RemoveAll();
    for (int i = 1; i <= definitions.Size(); ++i)
        if (links.Locate(ExtractLinkIndex(definitions[i]))) positions.Append(i);
    return S_OK;
}

// Returns, under their old numbers, the links that no definition shows any longer. With "a;1",
// "b;2", "c;3" and position 2 taken out, the result is {2}, "c;3" becomes "c;2", and fields {3, 2}
// become {2, 0}.
KOVRawCollint KOVDrwATSServices::RemoveDefinitions(const KOVRawCollint& positions,
                                                   KOVListValKOVUnicodeString& definitions, KOVRawCollint& fields)
{
    // Renumber does a binary search and subtracts a count, so the positions are sorted here and
    // each may be given only once.
    KOVRawCollint removed = positions;
    std::sort(removed.begin(), removed.end());
    std::set<int> shown, unused;
    KOVListValKOVUnicodeString left;
    for (int i = 1; i <= definitions.Size(); ++i) {
        const bool stays = Renumber(i, removed);
        if (stays) left.Append(definitions[i]);
        if (const int link = ExtractLinkIndex(definitions[i]); link >= 1) (stays ? shown : unused).insert(link);
    }
    KOVRawCollint links;
    // The set yields ascending numbers, which Renumber needs of `links` below.
    for (int link : unused)
        if (!shown.count(link)) links.Append(link);

    // No number that is left here is also in `links`, so Renumber can't answer 0.
    for (KOVUnicodeString& definition : left)
        if (const int link = ExtractLinkIndex(definition); link >= 1)
            definition = SetLinkIndex(definition, Renumber(link, links));
    for (int& field : fields) field = Renumber(field, removed);
    definitions = left;
    return links;
}

HRESULT KOVDrwATSServices::BuildStringToDisplay(const KOVBaseUnknown_var& type, const KOVUnicodeString& typeName,
                                                const KOVUnicodeString& attributeName,
                                                KOVUnicodeString& attributeDisplay, KOVUnicodeString& fullDisplay)
{
    // The name is looked up only when the caller has no type at hand.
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
    if (typeDisplay.IsEmpty()) typeDisplay = known->Name();
    if (!KOVCheckTrue(!typeDisplay.IsEmpty())) return E_UNEXPECTED;

    KOVAttributeInfos infos;
    KOVUnicodeString attribute;
    // An unknown attribute is no error: its plain name is shown instead of a translated one.
    if (KOVCheckSuccess(attributes->FindAttribute(attributeName, infos))) attribute = infos.GetNLSName();
    if (attribute.IsEmpty()) attribute = attributeName;

    attributeDisplay = u"[" + attribute + u"]";
    fullDisplay = u"[" + typeDisplay + u"." + attribute + u"]";
    return S_OK;
}
