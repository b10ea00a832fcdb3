/*
 * Holds a rich text string and serves reading, editing and drawing from its parsed groups. Reading
 * and drawing start from Read, while a change goes through Edit.
 */
#include "KOVAnnTextRange.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVDrwComplexTextRep.h"
#include "KOVDrwParserGroup.h"
#include "KOVIDftAnnDataFromStd.h"

HRESULT KOVAnnTextRange::SetEncodedString(const KOVUnicodeString& richText)
{
    richText_ = richText;
    Clean();
    Read(); // a new range selects it
    return S_OK;
}

HRESULT KOVAnnTextRange::GetString(KOVUnicodeString& text)
{
    KOVDrwParserGroup::GetString(Read()->groups, GetStart(), GetEnd(), nullptr, text);
    return S_OK;
}

HRESULT KOVAnnTextRange::SetString(const KOVUnicodeString& text)
{
    // Edit supplies the groups, and the range limits are asked for when it runs the function.
    return Edit(
        [&](KOVListPtrKOVDrwTextGroup& groups) { KOVDrwParserGroup::SetString(groups, GetStart(), GetEnd(), text); });
}

KOV2DBagRep_var KOVAnnTextRange::BuildComplexTextRep()
{
    // A copy, so that ManageListForVisu gets a group list other than the one GetString reads.
    KOVParsedText shown = *Read();
    KOVDrwParserGroup::ManageListForVisu(shown.groups);
    KOVDrwComplexTextVisuData data;
    KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(data.version);
    const KOVDrwComplexTextRep_var text =
        KOVDrwComplexTextRep::CreateTextRep(shown.groups, shown.GetHeader(), nullptr, attributes_, data, {});
    const KOV2DBagRep_var bag(new KOV2DBagRep);
    // If no representation is made, the caller still gets a bag, an empty one.
    if (KOVCheckPointer(text.Get())) bag->AddChild(text);
    return bag;
}
