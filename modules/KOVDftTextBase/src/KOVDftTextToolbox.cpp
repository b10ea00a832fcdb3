/*
 * Builds the 2D representation of a text and offers a few services that change one. BuildTextRep
 * works on its own copy of the parsed groups: it reads the layout data, asks for a picture or
 * table that stands in place of the characters, puts the shown values into the groups and hands
 * the result to the representation. The order matters, because the layout data refer to groups by
 * number and the values split groups into lines. The services reset a text for a picture, set its
 * wrapping width or update a text of a template symbol.
 */
#include "KOVDftTextToolbox.h"
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnFrameContentAdapter.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVCheck.h"
#include "KOVDibAnnServices.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwParserGroup.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwText.h"
#include "KOVIModelEvents.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwText.h"
#include "KOVParsedText.h"
#include "KOVTextVisuDataReader.h"
#include "KOVVisManager.h"

// --- building

namespace {

bool IsPrinted(const KOVDrwComplexTextVisuData& data)
{
    return data.printMode == KOVAsPicture || data.printMode == KOVOnPaper;
}

/// What the text shows in place of its characters, if anything: S_FALSE for a plain text.
HRESULT BuildFrameContentRep(const KOVIAnnFrameContentManager_var& manager, bool inDitto,
                             const KOVDrwComplexTextVisuData& data, KOV2DRep_var& rep,
                             KOVAnnFrameContentBehavior_var& behavior)
{
    KOVIAnnFrameContent_var content;
    // No content is no error: S_FALSE lets BuildTextRep go on with a null content and draw the
    // characters.
    if (Failed(manager->GetFrameContent(content))) return S_FALSE;
    if (!KOVCheckHandle(content)) return E_UNEXPECTED;
    if (const KOVIModelEvents_var events = manager; events && KOVIAnnImageStreamEditor_var(content))
        events->ConnectTo(content.GetObject()); // an edited picture is seen
    // A fake width other than 0 goes before the text's own and is held at 0 or more: 40 gives 40
    // and -1 gives 0, while 0 leaves a wrapping width of 60 in force.
    const float cell = KOVDrwCpxText2DBagRep::GetFakeWrapping(),
                width = cell == 0 ? data.wrappingWidth : std::max(cell, 0.0f);
    const KOVFrameContentMedium medium(IsPrinted(data));
    // Content that cannot be drawn counts as handled, with both results cleared, so that the text
    // still gets a representation.
    if (Failed(content->GetContentRep(inDitto, data.visuPriority, data.backPriority, data.minPriority, &width, nullptr,
                                      rep, behavior)))
        return rep = nullptr, behavior = nullptr, S_OK;
    if (!KOVCheckHandle(rep)) return E_UNEXPECTED;
    if (rep->GetBoundingElement().IsEmpty()) rep->ComputeBoundingElement(); // by which the text places it
    // A table fits pictures into its cells itself.
    auto* const picture = KOVSysDynamicCast<KOVAnnFrameContent2DBagRep>(rep.GetObject());
    if (picture && cell == 0 && width > 0) picture->ScaleContentToSize(width, HUGE_VAL);
    return S_OK;
}

/// Gives the groups the values that their keys and extended attributes have where the text is shown, and on paper those
/// of the application's texts.
void ShowFields(const KOVListPtrKOVDrwTextGroup& groups, const KOVDrwComplexTextVisuData& data)
{
    for (int i = 1; i <= groups.Size(); ++i) {
        KOVDrwTextGroup& group = *groups[i];
        const int text = group.GetParam(PropertyApplicationText), key = group.GetParam(PropertyApplicationKey);
        // Locate answers the place of the group's number in the index list, or 0. With indexes 2
        // and 5, group 5 is at place 2 and gets the second attribute value.
        const int attribute = group.GetEAPLMid().IsEmpty() ? 0 : data.eaAttributeIndexes.Locate(i);
        KOVUnicodeString value;
        // The first source that applies wins: application text on paper, then key, then attribute.
        // A number outside its list falls through to the next source, and a group with none left
        // keeps its characters.
        if (text >= 0 && IsPrinted(data) && Succeeded(KOVDibAnnServices::RetrieveGAAttributeValue(text, value)))
            group.SetValue(value);
        else if (key >= 1 && key <= data.applicationKeyValues.Size())
            group.SetValue(data.applicationKeyValues[key]);
        else if (attribute >= 1 && attribute <= data.eaAttributeValues.Size())
            group.SetValue(data.eaAttributeValues[attribute]);
    }
}

/// Gives the fields that show something of the text's own component the values of today.
void ShowSelfLinks(const KOVIDrwText_var& text, const KOVListPtrKOVDrwTextGroup& groups)
{
    const KOVIDrwParmLinks_var links = text;
    const KOVListValKOVIDrwParmLink_var all = links ? links->GetParmLinks() : KOVListValKOVIDrwParmLink_var();
    if (all.IsEmpty()) return;
    const KOVListValKOVUnicodeString& definitions =
        KOVISpecAttrAccess_var(text)->GetStringList(KOVKeySetDraftCatalog::DrwTextDefinitionList);
    for (KOVDrwTextGroup* group : groups) {
        if (!group->HasVariable()) continue;
        // The variable number of a group picks a definition, and the link index written in that
        // definition picks the link.
        const KOVUnicodeString definition = definitions.GetAt(group->GetVariableIndex());
        const KOVIDrwParmLink_var link = all.GetAt(KOVDrwATSServices::ExtractLinkIndex(definition));
        KOVUnicodeString value = group->GetString();
        if (!link || !link->IsSelf()) continue;
        if (KOVCheckSuccess(KOVAnnParmLinkBuildServices::BuildLinkDisplayString(link.GetObject(), value)))
            group->SetValue(value);
    }
}

/// Puts what the text shows into its groups, where each line of a value becomes one. Then these hold all that is drawn,
/// and the layout looks for no values any more.
void ShowValues(const KOVIDrwText_var& text, KOVListPtrKOVDrwTextGroup& groups, KOVDrwComplexTextVisuData& data)
{
    // Fields go first, as the attribute indexes count the groups before ManageListForVisu splits
    // them by line. The value lists may be emptied only after that.
    ShowFields(groups, data);
    ShowSelfLinks(text, groups);
    KOVDrwParserGroup::ManageListForVisu(groups);
    for (KOVDrwTextGroup* group : groups) group->SetParam(PropertyApplicationText, -1);
    data.applicationKeyValues.RemoveAll();
    data.eaAttributeValues.RemoveAll();
    data.eaAttributeIndexes.RemoveAll();
}

} // namespace

KOVDrwCpxText2DBagRep_var KOVDftTextToolbox::BuildTextRep(const KOVIDrwText_var& text, KOVDrwFrameType& frameType,
                                                          bool unwrapped, int printMode, bool inDitto, int dittoMode,
                                                          const KOVPathElement* path)
{
    // Set before anything can fail, so that the caller has a frame type in any case. Each early
    // return hands back the representation as created, without Init.
    frameType = KOVFrameNone;
    const KOVDrwCpxText2DBagRep_var rep = KOVDrwCpxText2DBagRep::CreateRep();
    const KOVIDrwPrivateText_var privateText = text;
    const KOVIAnnFrameContentManager_var contentManager = text;
    KOVIDrwStandard_var standard;
    if (!KOVCheckHandle(text) || !KOVCheckHandle(privateText) || !KOVCheckHandle(contentManager) ||
        !KOVCheckSuccess(text->GetStandard(standard)))
        return rep;
    const KOVIDftAnnDataFromStd_var symbols = standard;
    if (!KOVCheckHandle(symbols)) return rep;

    // A copy: what is asked below may parse other texts, which share the fonts and colours.
    KOVListPtrKOVDrwTextGroup* parsed = nullptr;
    if (!KOVCheckSuccess(privateText->GetListOfGroup(parsed)) || !KOVCheckPointer(parsed)) return rep;
    KOVParsedText shown(*parsed);
    KOVDrwTextGroups& groups = shown.groups;
    const KOVDrwHeaderGroup& header = shown.GetHeader();

    KOVDrwComplexTextVisuData data;
    // Lengths are noted before ShowValues replaces characters, so they are those of the stored
    // text.
    for (const KOVDrwTextGroup* group : groups) data.storedGroups.push_back({group, group->GetLength()});
    const KOVTextRepRequest request{unwrapped, KOVPrintMode(printMode), inDitto, dittoMode, path};
    if (KOVTextVisuDataReader(text, groups, standard, request, data).Read() != S_OK) return rep;
    // Only a complete read gives the real frame type; until then the answer stays KOVFrameNone.
    frameType = data.textFrameData.frameType;

    KOV2DRep_var content;
    KOVAnnFrameContentBehavior_var behavior;
    if (Failed(BuildFrameContentRep(contentManager, inDitto, data, content, behavior))) return rep;
    ShowValues(text, groups, data);
    rep->Init(groups, symbols, data.textFrameData.outlineAttributes, header, data, false, content, behavior);
    return rep;
}

// --- services for texts and tables

HRESULT KOVDftTextToolbox::UpdateTextOfTemplateSymbol(const KOVIDrwText_var& text)
{
    if (!KOVCheckHandle(text)) return E_UNEXPECTED;
    KOVIAnn2DPresentationContext_var context;
    text->Get2DPresentationContext(context);
    const KOVIAnn2DSymbol_var symbol = context;
    KOVIAnnAnnotationSet_var set;
    if (symbol) KOVAnnModelToolbox::GetAnnotationSet(symbol.GetObject(), set);
    // Only a text whose context is a symbol in a template set goes on. For others there is nothing
    // to do, which is a success.
    if (!KOVIAnnTemplateSet_var(set)) return S_OK;

    const KOVISpecObject_var feature = text;
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    feature->SetUpToDate(false);
    feature->Update();
    return S_OK;
}

HRESULT KOVDftTextToolbox::PrepareTextForFrameContent(const KOVIDrwText_var& text)
{
    const KOVIAnnFrameContentManager_var manager = text;
    if (!KOVCheckHandle(text) || !KOVCheckHandle(manager)) return E_UNEXPECTED;
    // The steps run in order and stop at the first failure; what was done before it is not taken
    // back. The empty string goes in with (0, 1), which replaces the whole text.
    const bool isDone = KOVCheckSuccess(text->SetStringAt("", 0, 1)) &&
                        KOVCheckSuccess(text->SetParameterOnSubString(PropertyFrame, 0, 1, KOVFrameNone)) &&
                        KOVCheckSuccess(manager->SetFrameContent(nullptr, KOVFrameContentPicture));
    return isDone ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDftTextToolbox::SetWrappingWidth(const KOVBaseUnknown_var& text, KOVDrwWrappingMode mode, double width)
{
    const KOVISpecAttrAccess_var attributes = text;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* const key = KOVKeySetDraftCatalog::DrwTextWrappingWidth;
    const double before = attributes->GetDouble(key);
    // KOVWrapped with a width of 0 or less changes nothing, and neither does a mode other than
    // these two; both answer S_OK.
    if (mode == KOVWrapped && width > 0) attributes->SetDouble(key, width);
    if (mode == KOVNotWrapped) attributes->UnsetValue(key);
    // The texts of a table are not told one by one that they have another width.
    if (attributes->GetDouble(key) != before) KOVVisManager::MarkOutdated(text);
    return S_OK;
}
