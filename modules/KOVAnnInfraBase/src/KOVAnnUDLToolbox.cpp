/*
 * Decides whether an annotation may go to UDL. A table model without an applicative extension
 * qualifies as soon as one cell text does; otherwise the answer depends on the annotation's own
 * text interface, and lacking one means no.
 */
#include "KOVAnnUDLToolbox.h"
#include "KOVIAnnPrivateText.h"
#include "KOVIDftTableAppExtension.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"

namespace {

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
