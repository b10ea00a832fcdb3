#pragma once
#include "KOVIContainer.h"
#include "KOVIPLMComponent.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVDrawingDocument);

/// A drawing: a document with one container of features, in which a root feature of type "Drawing" holds the sheets.
///
///     KOVDrawingDocument_var drawing(new KOVDrawingDocument);
///     KOVISpecObject_var sheet = drawing->CreateSheet("Sheet.1", 420, 297);
///     KOVISpecObject_var view = drawing->CreateView(sheet, "Front view", 100, 150);
///
/// The document is the product component that its features lie in, with attributes of its own: any value that is set
/// through `KOVIInstanceAttributes` is one. The title blocks show "Title".
///
/// It is drawn by ISO until its container is told another standard:
///
///     KOVIDftStandardManager_var(drawing->GetContainer())->SetCurrentStandard(KOVDrwStandard::Create("ASME"));
class KOVDrawingDocument : public KOVIPLMComponent {
    KOV_CLASS(KOVDrawingDocument, KOVIPLMComponent)
public:
    /// The class of the container tells how annotations follow what they depend on: "KOVDrwCont", "KOV2DLCont", ...
    explicit KOVDrawingDocument(const char* containerClass = "KOVDrwCont");
    ~KOVDrawingDocument() override;

    const KOVIContainer_var& GetContainer() const { return container_; }
    const KOVISpecObject_var& GetRoot() const { return root_; }

    /// Sizes in millimetres; the new sheet is the last. Null for a size that is not above 0 or not finite.
    KOVISpecObject_var CreateSheet(const KOVUnicodeString& name, double width, double height);
    /// Gives a sheet another number, from 1 on; E_INVALIDARG for a number that no sheet has.
    HRESULT MoveSheet(const KOVISpecObject_var& sheet, int number);
    /// A view with its origin at a point of the sheet, of the type "View", "View2DL" or "DrwDetail"; null for a scale
    /// that is not above 0 and for a sheet that is gone.
    KOVISpecObject_var CreateView(const KOVISpecObject_var& sheet, const KOVUnicodeString& name, double x, double y,
                                  double scale = 1, const char* type = "View");

    /// The drawing that a feature lies in; null when it lies in another document or in none.
    static KOVDrawingDocument* Find(KOVBaseUnknown* feature);
    /// What every sheet tells of the drawing has changed: its title, or which sheets there are.
    void RenewTitleBlocks() { ++titleBlocks_; }
    /// Another number after each change of that.
    int GetTitleBlocks() const { return titleBlocks_; }

private:
    const KOVIContainer_var container_;
    const KOVISpecObject_var root_;
    int titleBlocks_ = 0;
};
