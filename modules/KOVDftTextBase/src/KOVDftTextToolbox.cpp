#include "KOVDftTextToolbox.h"
#include "KOVAnnFrameContentBehavior.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnParmLinkBuildServices.h"
#include "KOVCheck.h"
#include "KOVDftAnnotationToolBox.h"
#include "KOVDrwAnnToolbox.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwCpxText2DBagRep.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnMirrorable.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVIDft3DViewContext.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwStandard.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwText.h"
#include "KOVTextVisuDataReader.h"

// --- building

namespace {

/// What the text shows in place of its characters, if anything: S_FALSE for a plain text.
HRESULT BuildFrameContentRep(const KOVIAnnFrameContentManager_var& manager, bool inDitto,
                             const KOVDrwComplexTextVisuData& data, KOV2DRep_var& rep,
                             KOVAnnFrameContentBehavior_var& behavior)
{
    KOVIAnnFrameContent_var content;
    if (Failed(manager->GetFrameContent(content))) return S_FALSE;
    if (!KOVCheckHandle(content)) return E_UNEXPECTED;
    const float cell = KOVDrwCpxText2DBagRep::GetFakeWrapping(), width = cell > 0 ? cell : data.wrappingWidth;
    if (Failed(content->GetContentRep(inDitto, data.visuPriority, data.backPriority, data.minPriority, &width, nullptr,
                                      rep, behavior)))
        return rep = nullptr, behavior = nullptr, S_OK;
    return KOVCheckHandle(rep) ? S_OK : E_UNEXPECTED;
}

/// Gives the groups the values that their keys have where the text is shown; true when there are any.
bool ShowKeys(const KOVListPtrKOVDrwTextGroup& groups, const KOVListValKOVUnicodeString& values)
{
    for (KOVDrwTextGroup* group : groups)
        if (const int key = group->GetParam(PropertyApplicationKey); key >= 1 && key <= values.Size())
            group->SetValue(values[key]);
    return !values.IsEmpty();
}

/// Gives the fields that show something of the text's own component the values of today; false for a text without
/// links.
bool ShowSelfLinks(const KOVIDrwText_var& text, const KOVListPtrKOVDrwTextGroup& groups)
{
    const KOVIDrwParmLinks_var links = text;
    const KOVListValKOVIDrwParmLink_var all = links ? links->GetParmLinks() : KOVListValKOVIDrwParmLink_var();
    if (all.IsEmpty()) return false;
    const KOVListValKOVUnicodeString& definitions =
        KOVISpecAttrAccess_var(text)->GetStringList(KOVKeySetDraftCatalog::DrwTextDefinitionList);
    for (KOVDrwTextGroup* group : groups) {
        if (!group->HasVariable()) continue;
        const KOVUnicodeString definition = definitions.GetAt(group->GetVariableIndex());
        const KOVIDrwParmLink_var link = all.GetAt(KOVDrwATSServices::ExtractLinkIndex(definition));
        KOVUnicodeString value = group->GetString(1);
        if (!link || !link->IsSelf()) continue;
        if (KOVCheckSuccess(KOVAnnParmLinkBuildServices::BuildLinkDisplayString(link.GetObject(), value)))
            group->SetValue(value);
    }
    return true;
}

} // namespace

KOVDrwCpxText2DBagRep_var KOVDftTextToolbox::BuildTextRep(const KOVIDrwText_var& text, KOVDrwFrameType& frameType,
                                                          bool unwrapped, int printMode, bool inDitto, int dittoMode,
                                                          const KOVPathElement* path)
{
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

    // Copies: what is asked below may parse other texts, which share the fonts and colours.
    KOVListPtrKOVDrwTextGroup* parsed = nullptr;
    if (!KOVCheckSuccess(privateText->GetListOfGroup(parsed)) || !KOVCheckPointer(parsed)) return rep;
    KOVDrwTextGroups groups(*parsed);
    const KOVDrwHeaderGroup header = *KOVDrwTextRTFParserServices::GetHeaderGroup();

    KOVDrwComplexTextVisuData data;
    for (const KOVDrwTextGroup* group : groups) data.storedGroups.push_back({group, group->GetLength()});
    const KOVTextRepRequest request{unwrapped, KOVDrwComplexTextVisuData::PrintMode(printMode), inDitto, dittoMode,
                                    path};
    if (KOVTextVisuDataReader(text, groups, standard, request, data).Read() != S_OK) return rep;
    frameType = data.textFrameData.frameType;

    KOV2DRep_var content;
    KOVAnnFrameContentBehavior_var behavior;
    if (Failed(BuildFrameContentRep(contentManager, inDitto, data, content, behavior))) return rep;
    const bool showsKeys = ShowKeys(groups, data.applicationKeyValues);
    if (ShowSelfLinks(text, groups) || showsKeys) KOVDrwParserGroup::ManageListForVisu(groups);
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
    const bool isDone = KOVCheckSuccess(text->SetStringAt("", 0, 1)) &&
                        KOVCheckSuccess(text->SetParameterOnSubString(PropertyFrame, 0, 1, KOVFrameNone)) &&
                        KOVCheckSuccess(manager->SetFrameContent(nullptr, 2));
    return isDone ? S_OK : E_UNEXPECTED;
}

HRESULT KOVDftTextToolbox::SetWrappingWidth(const KOVBaseUnknown_var& text, KOVDrwWrappingMode mode, double width)
{
    const KOVISpecAttrAccess_var attributes = text;
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (mode == KOVWrapped && width > 0) attributes->SetDouble(KOVKeySetDraftCatalog::DrwTextWrappingWidth, width);
    if (mode == KOVNotWrapped) attributes->UnsetValue(KOVKeySetDraftCatalog::DrwTextWrappingWidth);
    return S_OK;
}
