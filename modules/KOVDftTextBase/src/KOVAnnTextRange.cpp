#include "KOVAnnTextRange.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIDftAnnDataFromStd.h"

HRESULT KOVAnnTextRange::SetEncodedString(const KOVUnicodeString& richText)
{
    richText_ = richText;
    Clean();
    return S_OK;
}

HRESULT KOVAnnTextRange::GetString(KOVUnicodeString& text)
{
    KOVDrwParserGroup::GetString(*Read(), GetStart(), GetEnd(), nullptr, text);
    return S_OK;
}

HRESULT KOVAnnTextRange::SetString(const KOVUnicodeString& text)
{
    KOVDrwParserGroup::SetString(*Read(), GetStart(), GetEnd(), text);
    return Write();
}

KOV2DBagRep_var KOVAnnTextRange::BuildComplexTextRep()
{
    const KOVListPtrKOVDrwTextGroup& groups = *Read();
    KOVDrwComplexTextVisuData data;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(data.version);
    const KOVDrwComplexTextRep_var text = KOVDrwComplexTextRep::CreateTextRep(
        groups, *KOVDrwTextRTFParserServices::GetHeaderGroup(), nullptr, attributes_, data, {});
    const KOV2DBagRep_var bag(new KOV2DBagRep);
    if (KOVCheckPointer(text.Get())) bag->AddChild(text);
    return bag;
}
