#include "KOVDftDressUpObjectElementWithStyle.h"
#include "KOVDftStyleToolbox.h"
#include "KOVDrwTextServices.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"

HRESULT KOVDftDressUpObjectElementWithStyle::GetCompliantStyleTypes(KOVListValKOVUnicodeString& types)
{
    KOVUnicodeString type;
    const HRESULT result = GetObjectType(type);
    types = {type};
    return result;
}

HRESULT KOVDftDressUpObjectElementWithStyle::SetGraphicProperties(const KOVIDftStyle_var& style, const char* prefix,
                                                                  const KOVIVisProperties_var& properties,
                                                                  unsigned part)
{
    return KOVDftStyleToolbox::SetGraphicProperties(style, prefix, properties, part);
}

KOVSymbolType KOVDftDressUpObjectElementWithStyle::GetSymbolTypeFromEnum(const KOVUnicodeString& name)
{
    int type = -1;
    return Succeeded(GetSymbolTypeFromStandardEnum(name, type)) ? KOVSymbolType(type) : KOVSymbolType(-1);
}
