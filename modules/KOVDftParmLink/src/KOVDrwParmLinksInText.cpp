// How a new link comes into a text: into its list of links, its definitions and its characters.
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwParmLinksServices.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIAnnLinkDescriptor.h"
#include "KOVIAnnParmLinkFactory.h"
#include "KOVIAnnUpdateImpactable.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubscriber.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIDrwTextTemplate.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwText.h"
#include "KOVTracedObject.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

const KOVTrace Trace("DRWUPDATE", "");

/// Whether new links show the unit of their value: unless the text says otherwise.
HRESULT GetDisplayUnitMode(KOVBaseUnknown* text, bool& showUnit)
{
    const KOVIDrwTextProperties_var properties(text);
    if (!KOVCheckHandle(properties)) return E_INVALIDARG;
    KOVDrwUnitDisplayMode mode = KOVUnitShown;
    const HRESULT result = properties->GetUnitDisplayMode(mode);
    showUnit = mode == KOVUnitShown;
    return result == E_NOTIMPL ? S_FALSE : result;
}

/// The selection, with the place behind the text in mode 0 when there is none. S_FALSE for one outside the text.
HRESULT GetSelection(KOVBaseUnknown* object, int& start, int& end, int mode)
{
    start = end = 0;
    const KOVIDrwSubString_var selection(object);
    const KOVIDrwText_var text(object);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(text)) return E_UNEXPECTED;
    selection->GetSelection(start, end, mode);
    KOVUnicodeString string;
    if (!KOVCheckSuccess(text->GetStringAt(string, 0, 0))) return E_UNEXPECTED;
    const int behind = string.GetLengthInChar() + 1;
    if (behind == 1 && start == -1) return S_OK;
    if (start < 0 || start > behind || (end && (start > end || end > behind))) return S_FALSE;
    if (!start && mode == 0) start = behind;
    return S_OK;
}

/// The position of the definition that shows a link; a new one when none does.
int GetDefinition(const KOVISpecAttrAccess_var& text, int linkIndex)
{
    const KOVUnicodeString definition = KOVDrwATSServices::SetLinkIndex(";;", linkIndex);
    const KOVListValKOVUnicodeString& definitions = text->GetStringList(Keys::DrwTextDefinitionList);
    if (const int position = definitions.Locate(definition)) return position;
    text->SetString(Keys::DrwTextDefinitionList, definition);
    return text->GetListSize(Keys::DrwTextDefinitionList);
}

/// The group of a template that is to show a value: that at an index, or else the one that is selected. Null for none.
KOVDrwTextGroup* FindTemplate(const KOVListPtrKOVDrwTextGroup& groups, int index, int start, int end)
{
    int first = index ? index : 1, last = first;
    if (!index && (start || end)) {
        KOVDrwParserGroup::LocateGroup(groups, start, end, first, last, KOVDrwParserGroup::LocateTemplates);
        if (first != last) KOVCheckMessage("Too many groups were retrieved!");
    }
    for (int position : {first, first + 1})
        if (position >= 1 && position <= groups.Size() && groups[position]->HasTemplate()) return groups[position];
    KOVCheckMessage("Retrieved group has no template!");
    return nullptr;
}

HRESULT InsertValue(KOVBaseUnknown* object, const KOVUnicodeString& value, int definition, int groupIndex)
{
    const KOVIDrwPrivateText_var text(object);
    const KOVIDrwTextTemplate_var templates(object);
    const bool hasTemplates = templates && templates->HasLinkTemplate();
    int start = 0, end = 0;
    KOVListPtrKOVDrwTextGroup* groups = nullptr;
    if (!KOVCheckHandle(text) || !KOVCheckSuccess(GetSelection(object, start, end, hasTemplates)) ||
        !KOVCheckSuccess(text->GetListOfGroup(groups)) || !KOVCheckPointer(groups))
        return E_UNEXPECTED;

    if (!hasTemplates) {
        KOVDrwParserGroup::SetString(*groups, start, end, "");
        KOVDrwParserGroup::SetVariableGroup(*groups, start, value, definition);
    } else if (KOVDrwTextGroup* const group = FindTemplate(*groups, groupIndex, start, end)) {
        group->SetValue(value);
        group->SetVariableIndex(definition);
    }
    KOVUnicodeString richText;
    KOVDrwTextRTFParserServices::EncodeString(*groups, richText);
    return KOVCheckSuccess(text->SetEncodedString(richText)) ? S_OK : E_UNEXPECTED;
}

/// Shows a link that the text has in its list.
HRESULT ShowLink(KOVBaseUnknown* text, const KOVISpecObject_var& feature, int groupIndex)
{
    const KOVISpecAttrAccess_var attributes(text);
    const KOVIDrwParmLink_var link = feature;
    KOVUnicodeString value;
    if (!KOVCheckHandle(link) || !KOVCheckSuccess(link->GetStoredValue(value))) return E_UNEXPECTED;
    const int linkIndex = attributes->GetPositionInList(Keys::DrwTextParmLinks, feature);
    return InsertValue(text, value, GetDefinition(attributes, linkIndex), groupIndex);
}

/// Connects anew, so that the object hears of its new surroundings too. S_FALSE for one that listens to nothing.
HRESULT ConnectSubscriber(KOVBaseUnknown* object)
{
    const KOVIDrwSubscriber_var subscriber(object);
    if (!subscriber) return S_FALSE;
    const KOVTracedObject traced(Trace, object);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwParmLinksServices::__ConnectSubscriber", "on %s (%#x)\n",
                                            traced.Name(), traced.Address());
    const bool isConnected =
        KOVCheckSuccess(subscriber->RemoveConnection()) && KOVCheckSuccess(subscriber->DoConnection());
    return isConnected ? S_OK : E_UNEXPECTED;
}

} // namespace

HRESULT KOVDrwParmLinksServices::AddParameterLinkTo(KOVBaseUnknown* text, const KOVIAnnLinkDescriptor_var& descriptor,
                                                    int groupIndex)
{
    const KOVIAnnParmLinkFactory_var factory = descriptor;
    if (!KOVCheckHandle(factory)) return E_UNEXPECTED;
    int start = 0, end = 0;
    const HRESULT selected = GetSelection(text, start, end, 0);
    if (selected != S_OK) return selected == S_FALSE ? E_INVALIDARG : E_UNEXPECTED;
    const KOVISpecAttrAccess_var attributes(text);
    bool showUnit = true;
    if (!KOVCheckHandle(attributes) || Failed(GetDisplayUnitMode(text, showUnit))) return E_UNEXPECTED;

    KOVISpecObject_var link;
    const HRESULT created = factory->CreateParmLink(attributes, Keys::DrwTextParmLinks, showUnit, link);
    if (!KOVCheckSuccess(created)) return E_UNEXPECTED;
    if (!KOVCheckHandle(link) || !KOVCheckSuccess(ShowLink(text, link, groupIndex))) {
        if (link && Failed(KOVAnnModelToolbox::DeleteSpec(link.GetObject())))
            KOVAnnAssert("BOOL IS FALSE", "DeleteSpec failed!");
        KOVCheckMessage("An error occured!");
        return E_UNEXPECTED;
    }

    const KOVIAnnUpdateImpactable_var impactable(text);
    if (impactable && Failed(impactable->AddUpdateDependency(link.GetObject())))
        KOVCheckMessage("ParmLink was not declared in Annotation Dependencies!");
    if (Failed(ConnectSubscriber(text))) KOVCheckMessage("ParmLinks was not connected!");
    if (Failed(ConnectSubscriber(link.GetObject()))) KOVCheckMessage("ParmLink was not connected!");
    return created;
}
