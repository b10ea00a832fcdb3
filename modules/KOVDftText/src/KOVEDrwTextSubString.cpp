/*
 * Puts links and attribute fields into the selected characters of a drawing text and reports which
 * linked objects the selection holds. Links to live objects are passed on to the text's own link
 * interface, which is asked for on this same object. The attribute fields take a longer path: a
 * setter checks its arguments, works out the characters to show, fills a Field and hands it to
 * Insert, which copies the look at the selection, places the group, moves the caret and notifies
 * observers. A missing interface ends a call with E_UNEXPECTED, and the setters refuse bad
 * arguments before the text is touched.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCaret.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextSubStringAdapter.h"
#include "KOVDrwTextTemplateServices.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVIType.h"
#include "KOVMsgCatalog.h"
#include "TIEKOVIAnnSubString.h"
#include "TIEKOVIDrwSubString.h"

namespace {

/// The selection of a drawing's text, where links to values and their templates can be put.
class KOVEDrwTextSubString : public KOVDrwTextSubStringAdapter {
public:
    using KOVDrwTextSubStringAdapter::KOVDrwTextSubStringAdapter;

    // The string is ignored: the object alone decides the link, so the result is that of
    // SetParameterLink.
    HRESULT InsertVariable(const KOVBaseUnknown_var& object, const KOVUnicodeString&) override
    {
        return SetParameterLink(object.GetObject());
    }
    HRESULT SetParameterLink(KOVBaseUnknown* parameter) override;
    HRESULT SetAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute) override;
    HRESULT SetLinkTemplate(KOVBaseUnknown* type, const KOVUnicodeString& attribute,
                            LinkTemplateDisplay display) override;
    HRESULT GetListOfVariables(KOVListValKOVBaseUnknown_var& objects) override;
    HRESULT GetVariablePositions(const KOVBaseUnknown_var& object, KOVRawCollint& positions) override;

    HRESULT SetEATemplate(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                          KOVIAnnSubString::EATemplateDisplay display);
    HRESULT SetEAAttribute(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                           const KOVUnicodeString& plmId);

private:
    /// A field of a text that stands for an attribute.
    struct Field {
        // type and attribute become the template names of the inserted group, and display becomes
        // its characters.
        KOVUnicodeString type, attribute, display;
        KOVUnicodeString plmId; ///< of the object whose extended attribute it shows; empty for a template
    };
    HRESULT Insert(const Field& field);
    // Fills display only on success, so a caller must check the result before it uses the string.
    HRESULT GetSubstitution(KOVUnicodeString& display);
};

// Serves both display enumerations, which arrive here as plain numbers. A mode outside 1 to 3
// makes the setters return E_INVALIDARG.
bool IsDisplay(int mode) { return mode >= 1 && mode <= 3; }

/// The name that people see of an attribute: only its first part, up to a dot, is translated.
KOVUnicodeString GetDisplayName(const KOVUnicodeString& attribute)
{
    // A name such as "Price.Unit" has its dot at 5, so "Price" is looked up and ".Unit" is added
    // unchanged. Without a dot, or with one at the very start, the whole name is the key and
    // nothing is added.
    const int dot = attribute.SearchSubString(".");
    const int length = dot > 0 ? dot : attribute.GetLengthInChar();
    // The converted key needs a variable of its own, because the pointers from c_str() must stay
    // valid throughout the catalogue call.
    const std::string key = attribute.GetSubString(0, length).ConvertToUTF8();
    return KOVMsgCatalog::BuildMessage("DraftCatalogNLS", key.c_str(), key.c_str()) + attribute.GetSubString(length);
}

// --- links

HRESULT KOVEDrwTextSubString::SetParameterLink(KOVBaseUnknown* parameter)
{
    const KOVIDrwParmLinks_var links(this);
    return KOVCheckHandle(links) ? links->AddParameterLink(parameter) : E_UNEXPECTED;
}

HRESULT KOVEDrwTextSubString::SetAttributeLink(KOVBaseUnknown* object, const KOVUnicodeString& attribute)
{
    const KOVIDrwParmLinks_var links(this);
    return KOVCheckHandle(links) ? links->AddAttributeLink(object, attribute) : E_UNEXPECTED;
}

HRESULT KOVEDrwTextSubString::GetVariablePositions(const KOVBaseUnknown_var& object, KOVRawCollint& positions)
{
    const KOVIDrwText_var text(this);
    return KOVCheckHandle(text) ? text->GetLinkedObjectPositions(object.GetObject(), positions) : E_UNEXPECTED;
}

HRESULT KOVEDrwTextSubString::GetListOfVariables(KOVListValKOVBaseUnknown_var& objects)
{
    const KOVIDrwText_var text(this);
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    // Both ends at 0 stand for the whole text rather than for an empty selection, which is why the
    // loop below accepts every position in that case.
    int start = 0, end = 0;
    GetSelection(start, end, 0);
    KOVListValKOVBaseUnknown_var linked;
    text->GetLinkedObjects(linked);
    for (const KOVBaseUnknown_var& object : linked) {
        KOVRawCollint positions;
        text->GetLinkedObjectPositions(object.GetObject(), positions);
        // Both ends of the selection count as inside. An object is appended once for each matching
        // position: with a selection from 3 to 8 and positions 2, 5 and 8, it appears twice in the
        // list.
        for (int position : positions)
            if ((!start && !end) || (position >= start && position <= end)) objects.Append(object);
    }
    return S_OK;
}

// --- fields that stand for an attribute

HRESULT KOVEDrwTextSubString::SetLinkTemplate(KOVBaseUnknown* type, const KOVUnicodeString& attribute,
                                              LinkTemplateDisplay display)
{
    // The type must itself be a KOVIType, since its name is stored in the field and its
    // description is needed to build the displayed string.
    const KOVIType_var known(type);
    if (!KOVCheckHandle(known)) return E_INVALIDARG;
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(links)) return E_UNEXPECTED;
    // A text that already has an associative link takes no template and answers E_FAIL, which
    // callers can tell apart from a bad argument.
    if (!KOVCheckTrue(!links->HasAssociativeParmLink())) return E_FAIL;
    if (!KOVCheckTrue(!attribute.IsEmpty() && IsDisplay(display))) return E_INVALIDARG;
    // Only the presence of this interface matters here. The temporary handle is dropped at once,
    // and the insertion itself goes through Insert.
    if (!KOVCheckHandle(KOVIDrwTextTemplate_var(this))) return E_UNEXPECTED;

    // The id stays empty, which marks the field as a template: Insert then gives it no extended
    // attribute number.
    Field field{known->Name(), attribute, {}, {}};
    KOVUnicodeString shortDisplay;
    // Substitution takes its characters from the standard. The other modes build a short and a
    // full string in one call, and the full one is kept unless only the attribute is wanted.
    const HRESULT result =
        display == LinkTemplateSubstitution
            ? GetSubstitution(field.display)
            : KOVDrwATSServices::BuildStringToDisplay(known, field.type, attribute, shortDisplay, field.display);
    if (Failed(result)) return E_UNEXPECTED;
    if (display == LinkTemplateAttribute) field.display = shortDisplay;
    return Insert(field);
}

HRESULT KOVEDrwTextSubString::SetEATemplate(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                                            KOVIAnnSubString::EATemplateDisplay display)
{
    if (!KOVCheckTrue(!type.IsEmpty() && !attribute.IsEmpty() && IsDisplay(display))) return E_INVALIDARG;
    Field field{type, attribute, {}, {}};
    if (display == KOVIAnnSubString::EATemplateSubstitution) {
        if (Failed(GetSubstitution(field.display))) return E_UNEXPECTED;
    } else {
        // For type "Part" and attribute "Mass" this gives "[Part.Mass]" with the type and "[Mass]"
        // without it, if the catalogue leaves "Mass" as it is. The type is not translated.
        const bool withType = display == KOVIAnnSubString::EATemplateTypeAndAttribute;
        field.display = u"[" + (withType ? type + u"." : KOVUnicodeString()) + GetDisplayName(attribute) + u"]";
    }
    return Insert(field);
}

HRESULT KOVEDrwTextSubString::SetEAAttribute(const KOVUnicodeString& type, const KOVUnicodeString& attribute,
                                             const KOVUnicodeString& plmId)
{
    if (!KOVCheckTrue(!type.IsEmpty() && !attribute.IsEmpty())) return E_INVALIDARG;
    // The field shows these fixed characters, because the attribute's value is not read here.
    Field field{type, attribute, "*EA*", plmId};
    // An empty id means the component that the text belongs to. If that has no id either, nothing
    // is inserted, since Insert would treat the field as a template.
    if (plmId.IsEmpty()) field.plmId = KOVDrwTextTemplateServices::GetComponentId(this);
    return KOVCheckTrue(!field.plmId.IsEmpty()) ? Insert(field) : E_UNEXPECTED;
}

/// What the standard shows for a value that isn't known yet.
HRESULT KOVEDrwTextSubString::GetSubstitution(KOVUnicodeString& display)
{
    const KOVIDftAnnDataFromStd_var data = KOVAnnModelToolbox::GetStandardData(this);
    if (!data) return E_UNEXPECTED;
    KOVUnicodeString font, substitution;
    // The call also delivers a font, which is not used: the field keeps the look of the characters
    // around it.
    if (!KOVCheckSuccess(data->GetEngSymbolDefinition("<SUBSTITUTION>", font, substitution))) return E_UNEXPECTED;
    display = u"[" + substitution + u"]";
    return S_OK;
}

/// Puts a field in place of the selection, looking like the characters there.
HRESULT KOVEDrwTextSubString::Insert(const Field& field)
{
    const KOVIDrwPrivateText_var text(this);
    const KOVIDrwTextModelObservable_var observable(this);
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (!KOVCheckHandle(text) || !KOVCheckHandle(observable) || !KOVCheckSuccess(text->GetListOfGroup(groups)) ||
        !KOVCheckPointer(groups))
        return E_UNEXPECTED;
    int start = 0, end = 0, first = 0, last = 0;
    GetSelection(start, end, 0);
    // LocateGroup works on copies, so the selection is still unchanged when the group is inserted
    // and the caret is placed.
    int from = start, to = end;
    KOVDrwParserGroup::LocateGroup(*groups, from, to, first, last);
    KOVDrwTextGroup group;
    // Group indexes start at 1, and 0 means that no group was found, so the new group keeps its
    // default look. Otherwise the look at the caret goes first, and that of the first selected
    // group is used when the caret has none.
    if (first && !KOVGetCaretLook(this, group)) group = KOVDrwTextGroup((*groups)[first]->GetCharacterProperties());

    // The names are set on a local group, so a failure here leaves the text as it was.
    const bool isNamed = KOVCheckSuccess(group.SetTextTemplateTypeName(field.type)) &&
                         KOVCheckSuccess(group.SetTextTemplateAttributeName(field.attribute)) &&
                         KOVCheckSuccess(group.SetEAPLMid(field.plmId));
    if (!isNamed) return E_UNEXPECTED;
    group.SetValue(field.display);
    // Extended attribute fields are numbered in order of insertion: with two in the text already,
    // the new one gets 3.
    if (!field.plmId.IsEmpty()) group.SetParam(PropertyExtendedAttribute, KOVDrwParserGroup::GetNbEAGroup(*groups) + 1);
    if (!KOVCheckSuccess(text->InsertTextGroup(group, start, end))) return E_UNEXPECTED;
    // The length is read after SetValue, so it covers the new characters. With start 5 and length
    // 4 the position passed is 8, that of the last inserted character.
    KOVMoveCaretBehind(this, start - 1 + group.GetLength());
    // Observers hear of the insertion once text and caret are in place. If this fails, the call
    // returns E_UNEXPECTED although the field is already in the text.
    return KOVCheckSuccess(observable->NotifyAfterParmLinkInsertion()) ? S_OK : E_UNEXPECTED;
}

} // namespace

// One class answers both interfaces, so links and extended attribute fields act on the same
// selection.
KOV_TIE(KOVIDrwSubString, KOVEDrwTextSubString, "DrwText")
KOV_TIE(KOVIAnnSubString, KOVEDrwTextSubString, "DrwText")
