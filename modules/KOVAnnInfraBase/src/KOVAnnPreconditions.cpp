#include "KOVAnnPreconditions.h"
#include "KOVAnnUDLToolbox.h"
#include "KOVGetEnv.h"
#include "KOVIAnnDetail.h"
#include <algorithm>
#include <string_view>

namespace {

/// Read when the library is loaded.
const bool NoUDL = KOVGetEnv("KOV_AnnotVisu_No_UDL");

bool IsOneOf(KOVBaseUnknown* object, std::initializer_list<std::string_view> types)
{
    return object && std::find(types.begin(), types.end(), object->IsA()) != types.end();
}

} // namespace

int AnnDetailPreCond(KOVBaseUnknown* object) { return object && object->HasInterface(KOVIAnnDetail::ClassId()); }

int KOVPreCondForIDftComplexText(KOVBaseUnknown* object) { return IsOneOf(object, {"DrwText", "AnnAppText"}); }

int KOVPreCondForTextParmLinks(KOVBaseUnknown* object)
{
    return IsOneOf(object, {"AnnCalloutText", "AnnViewText", "DrwText", "DftBalloon", "AnnAppText", "AnnDimText"});
}

int KOVAnnWithLinkUDLVisuPrecond(KOVBaseUnknown* object)
{
    return !NoUDL && IsOneOf(object, {"DrwText", "DrwTable"}) && KOVAnnUDLToolbox::IsAnnOkForUDL(object);
}

int KOVPreCondNiet(KOVBaseUnknown*) { return 0; }
