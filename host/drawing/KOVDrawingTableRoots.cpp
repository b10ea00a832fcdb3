/*
 * Finds where the next table of a drawing goes. It reads the last view and its sheet, creates a
 * sheet of the same name and size with a view like the last one, and hands that view back through
 * the same parameter that brought the last one.
 */
#include "KOVBinding.h"
#include "KOVDrawingDocument.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibCsvTableRootGenerator.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVTiedElement.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// The next table stands on a new sheet, where the last one stands on its own. In space that would be the same place:
/// it goes into the same view.
class KOVEDrawingTableRoots : public KOVIDibCsvTableRootGenerator {
public:
    using KOVIDibCsvTableRootGenerator::KOVIDibCsvTableRootGenerator;
    HRESULT CreateNextTarget(KOVBaseUnknown_var& view) override
    {
        KOVDrawingDocument* const drawing = KOVDrawingDocument::Find(this);
        const KOVISpecObject_var last = view;
        const KOVISpecAttrAccess_var lastView = last, lastSheet = last ? last->GetFather() : nullptr;
        // An empty last view also ends here, because its sheet is then null and is tested before
        // the view is used.
        if (!drawing || !lastSheet || !last->IsAKindOf("View")) return E_FAIL;

        if (KOVIsInSpace(last)) return S_OK;
        const KOVISpecObject_var sheet =
            drawing->CreateSheet(lastSheet->GetString(Keys::SheetName), lastSheet->GetDouble(Keys::SheetWidth),
                                 lastSheet->GetDouble(Keys::SheetHeight));
        if (!sheet) return E_FAIL;
        const double x = lastView->GetDouble(Keys::ViewPositionX), y = lastView->GetDouble(Keys::ViewPositionY),
                     scale = lastView->GetDouble(Keys::ViewScale);
        const KOVISpecObject_var next =
            drawing->CreateView(sheet, lastView->GetString(Keys::ViewName), x, y, scale, last->GetType());
        // The angle isn't among the arguments of CreateView, so the whole positioning is set once
        // more with it.
        KOVIDftViewPositioning_var(next)->SetPositioning(x, y, lastView->GetDouble(Keys::ViewAngle), scale);
        view = next;
        return S_OK;
    }
};

} // namespace

KOV_BOA(KOVIDibCsvTableRootGenerator, KOVEDrawingTableRoots, "Drawing")
