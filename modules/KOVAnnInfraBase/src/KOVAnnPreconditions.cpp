#include "KOVAnnPreconditions.h"
#include "KOVAnnUDLToolbox.h"
#include "KOVGetEnv.h"
#include "KOVIAnnDetail.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVMetaClass.h"
#include <array>

namespace {

const bool NoUDL = KOVGetEnv("KOV_AnnotVisu_No_UDL");

template <std::size_t N> std::array<const KOVMetaClass*, N> GetTypes(const char* const (&names)[N])
{
    std::array<const KOVMetaClass*, N> types;
    for (std::size_t i = 0; i < N; ++i) types[i] = KOVMetaClass::Get(names[i]);
    return types;
}

template <std::size_t N> bool IsOneOf(KOVBaseUnknown* object, const std::array<const KOVMetaClass*, N>& types)
{
    if (!object) return false;
    for (const KOVMetaClass* type : types)
        if (object->GetMetaObject() == type) return true;
    return false;
}

bool IsTextOkForUDL(const KOVBaseUnknown_var& object)
{
    KOVIAnnPrivateText_var text = object;
    return text && text->IsOkForUDL();
}

} // namespace

bool KOVAnnUDLToolbox::IsAnnOkForUDL(const KOVBaseUnknown_var& annotation)
{
    if (KOVIDrwTableModel_var model = annotation) {
        KOVIDftTableAppExtension_var extension;
        model->GetApplicativeExtension(extension);
        KOVIDrwTable_var table = annotation;
        KOVListValKOVBaseUnknown_var cells;
        if (!extension && table) table->GetCells(cells);
        for (const KOVBaseUnknown_var& cell : cells)
            if (IsTextOkForUDL(cell)) return true;
    }
    return IsTextOkForUDL(annotation);
}

int AnnDetailPreCond(KOVBaseUnknown* object) { return object && object->HasInterface(KOVIAnnDetail::ClassId()); }

int KOVPreCondForIDftComplexText(KOVBaseUnknown* object)
{
    static const auto Types = GetTypes({"DrwText", "AnnAppText"});
    return IsOneOf(object, Types);
}

int KOVPreCondForTextParmLinks(KOVBaseUnknown* object)
{
    static const auto Types =
        GetTypes({"AnnCalloutText", "AnnViewText", "DrwText", "DftBalloon", "AnnAppText", "AnnDimText"});
    return IsOneOf(object, Types);
}

int KOVAnnWithLinkUDLVisuPrecond(KOVBaseUnknown* object)
{
    static const auto Types = GetTypes({"DrwText", "DrwTable"});
    return !NoUDL && IsOneOf(object, Types) && KOVAnnUDLToolbox::IsAnnOkForUDL(object);
}

int KOVPreCondNiet(KOVBaseUnknown*) { return 0; }
