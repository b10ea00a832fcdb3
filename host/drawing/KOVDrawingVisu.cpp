// The representations of views and sheets. Lengths are millimetres of the sheet, whose lower left corner is the origin.
#include "KOV2DCustomRep.h"
#include "KOVBinding.h"
#include "KOVDibAnnServices.h"
#include "KOVDibObservable.h"
#include "KOVDrawingDocument.h"
#include "KOVFont.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameManager.h"
#include "KOVIContainer.h"
#include "KOVIDftStandardManager.h"
#include "KOVIDftViewPositioning.h"
#include "KOVIDibPosition2D.h"
#include "KOVIDibSheetsContainer.h"
#include "KOVIDifRepresentation.h"
#include "KOVIDrwStandard.h"
#include "KOVIInstanceAttributes.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVIValue.h"
#include "KOVIVisProperties.h"
#include "KOVKeysSheet.h"
#include "KOVKeysView.h"
#include "KOVNotification.h"
#include "KOVPathElement.h"
#include "KOVPlacement.h"
#include "KOVRepPath.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include "TIEKOVI2DGeoVisu.h"
#include "TIEKOVIDibPrintGeoVisu.h"
#include "TIEKOVIDrwPrintable.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// Where something is shown: on the screen, on the paper of its sheet, or in a picture of its view alone.
enum class Medium { Screen, Paper, Picture };

/// What looks the same on paper lies there as it is on the screen.
KOVRep_var GetRep(const KOVBaseUnknown_var& element, Medium medium)
{
    if (medium != Medium::Screen) {
        const KOVIDibPrintGeoVisu_var paper = element;
        const KOVIDrwPrintable_var picture = element;
        if (picture && (medium == Medium::Picture || !paper)) return picture->BuildPrintableRep();
        if (paper) return paper->BuildRep();
    }
    const KOVI2DGeoVisu_var visu = element;
    return visu ? visu->GiveRep() : nullptr;
}

/// An element that can't be drawn is left out.
void Show(const KOVBaseUnknown_var& element, Medium medium, KOV2DBagRep& bag)
{
    KOVGoesWell([&] {
        const KOVRep_var rep = GetRep(element, medium);
        if (!rep || rep->GetParents().Locate(&bag)) return;
        if (medium != Medium::Screen) rep->SetIdentificator(element.GetObject()); // its look isn't that of the bag
        bag.AddChild(rep);
    });
}

/// A sheet or view: who picks it may mean something that lies in it.
class ContainerVisu : public KOVExtIVisu {
public:
    using KOVExtIVisu::KOVExtIVisu;
    KOVRep_var BuildRep() override { return Build(Medium::Screen); }
    HRESULT DecodeGraphic(const KOVPickPath& picked, KOVPathElement& path) override
    {
        const bool isInSymbol(KOVIDifRepresentation_var(this)); // and no step of the way
        if (!isInSymbol) KOVExtIVisu::DecodeGraphic(picked, path);
        KOVPickPath below = picked;
        if (KOVVisManager* manager = KOVVisManager::GetVisManager()) manager->DecodeNextGraphicElement(below, path);
        return S_OK;
    }

protected:
    virtual KOVRep_var Build(Medium medium) = 0;
};

class KOVEView2DGeoVisu : public ContainerVisu {
public:
    using ContainerVisu::ContainerVisu;
    KOVRep_var BuildRep() override
    {
        newcomers_ = {};
        return ContainerVisu::BuildRep();
    }
    KOVRep_var GiveRep() override
    {
        const KOVRep_var rep = KOVExtIVisu::GiveRep();
        auto* view = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject());
        if (!view) return rep;
        for (const KOVISpecObject_var newcomer : std::exchange(newcomers_, {}).GetObservers())
            if (newcomer->GetFather() == this) Show(newcomer, Medium::Screen, *view); // it may have gone on
        view->ResetBoundingElement(); // what lies in a view changes without it: whoever needs its box computes it
        return rep;
    }
    /// A view that is placed anew shows the same. An element that isn't shown yet is added when somebody looks.
    bool ModifyRep(const KOVNotification& notification) override
    {
        auto* view = KOVSysDynamicCast<KOV2DBagRep>(GetCurrentRep().GetObject());
        const auto* told = dynamic_cast<const KOVModelNotification*>(&notification);
        if (!view || !told) return false;
        if (!(told->GetModelObject() == this)) {
            KOVISpecObject_var element = told->GetModelObject();
            while (element && !(element->GetFather() == this)) element = element->GetFather();
            const bool comes = element == told->GetModelObject() && told->IsAKindOf(KOVCreate::ClassName());
            if (comes) newcomers_.Remove(element); // it may come back, behind the others then
            if (element) newcomers_.Add(element);
            view->MarkOutdated();
            return true;
        }
        const auto* modify = dynamic_cast<const KOVModify*>(told);
        if (modify && modify->GetInterfaceId() == KOVIAnnSet::ClassId()) return true; // who came was announced
        if (!modify || !(modify->GetInterfaceId() == KOVIDftViewPositioning::ClassId()))
            return KOVExtIVisu::ModifyRep(notification);
        view->SetMatrix(GetPlacement());
        return true;
    }

protected:
    KOVRep_var Build(Medium medium) override
    {
        const KOVHandle<KOV2DFinalBagRep> view(new KOV2DFinalBagRep);
        view->SetIdentificator(GetImpl());
        for (const KOVISpecObject_var& element : KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::ViewElements))
            Show(element, medium, *view);
        view->SetMatrix(GetPlacement());
        return view;
    }

private:
    bool DependsOn(const KOVBaseUnknown_var&) override { return false; }
    KOV3x3Matrix GetPlacement() { return KOVToMatrix(KOVIDibPosition2D_var(this)->GetTransformation()); }

    KOVDibObservable newcomers_; ///< elements that came since somebody looked last
};

class KOVEViewPrint : public KOVEView2DGeoVisu {
public:
    using KOVEView2DGeoVisu::KOVEView2DGeoVisu;
    KOVRep_var BuildRep() override { return Draw(Medium::Paper); }
    KOVRep_var BuildPrintableRep() { return Draw(Medium::Picture); }

private:
    KOVRep_var Draw(Medium medium)
    {
        const KOVRep_var rep = Build(medium);
        SetGraphicAttribut(rep); // it may lie on a hidden layer
        return rep;
    }
};

/// What a sheet tells in its title block.
struct TitleBlock {
    KOVUnicodeString title, sheet, format, scale, standard, number;
};

/// Border and title block of a sheet. A sheet frame that somebody made takes the place of the border, and of the title
/// block where it has one of its own.
class SheetFrame {
public:
    SheetFrame(float width, float height) : width_(width), height_(height)
    {
        thick_.SetWidth(4);
        thin_.SetWidth(1);
    }

    /// Where the title block is.
    KOV2DBoundingBox GetTitleBlock() const
    {
        const float right = width_ - Margin;
        return {std::max(Binding, right - BlockWidth), right, Margin, Margin + RowHeight + TitleHeight};
    }

    KOV2DRep_var Build(const TitleBlock& block, bool hasBorder)
    {
        const auto [x, right, bottom, blockTop] = GetTitleBlock();
        const float middle = bottom + RowHeight;
        if (hasBorder) AddBorder({Binding, right, bottom, height_ - Margin}, x);

        // Two rows: the title above what describes the sheet.
        AddRectangle(x, bottom, right, blockTop);
        AddLine(x, middle, right, middle, thin_);
        AddField(x, middle, right - x, TitleHeight, "Title", block.title, 5);

        const struct {
            float width;
            const char* label;
            const KOVUnicodeString& value;
        } fields[] = {{60, "Sheet", block.sheet},
                      {45, "Format", block.format},
                      {25, "Scale", block.scale},
                      {25, "Standard", block.standard},
                      {25, "Number", block.number}};
        float at = x;
        for (const auto& field : fields) {
            if (at > x) AddLine(at, bottom, at, middle, thin_);
            const float width = field.width * (right - x) / BlockWidth;
            AddField(at, bottom, width, RowHeight, field.label, field.value, 3.5f);
            at += width;
        }
        rep_->SetBoundingElement({0, width_, 0, height_});
        return rep_;
    }

private:
    static constexpr float Binding = 20, Margin = 10, BlockWidth = 180, TitleHeight = 16, RowHeight = 10;

    /// A rectangle with centring marks; that at the lower side doesn't go into the title block.
    void AddBorder(const KOV2DBoundingBox& border, float titleBlock)
    {
        constexpr float CentringMark = 5;
        const float x = width_ / 2, y = height_ / 2;
        AddRectangle(border.xmin, border.ymin, border.xmax, border.ymax);
        AddLine(x, 0, x, border.ymin + (titleBlock > x ? CentringMark : 0), thick_);
        AddLine(x, height_, x, border.ymax - CentringMark, thick_);
        AddLine(0, y, border.xmin + CentringMark, y, thick_);
        AddLine(width_, y, border.xmax - CentringMark, y, thick_);
    }
    void AddRectangle(float x1, float y1, float x2, float y2)
    {
        rep_->AddGP(new KOV2DRectangleGP({x1, y1}, {x2, y2}, false), thick_);
    }
    void AddLine(float x1, float y1, float x2, float y2, const KOVGraphicAttributeSet& attributes)
    {
        const float points[] = {x1, y1, x2, y2};
        rep_->AddGP(new KOV2DLineGP(points, 2), attributes);
    }
    /// A small label in the upper left corner of a field, and its value below.
    void AddField(float x, float y, float width, float height, const char* label, const KOVUnicodeString& value,
                  float size)
    {
        constexpr float Gap = 1.5f;
        AddText(x + Gap, y + height - 3, width - 2 * Gap, label, 1.8f);
        AddText(x + Gap, y + size * 0.6f, width - 2 * Gap, value, size);
    }
    /// A text that is too wide becomes narrow, and smaller where that doesn't do.
    void AddText(float x, float y, float room, const KOVUnicodeString& text, float size)
    {
        constexpr float Narrowest = 0.7f, Spare = 0.84f; // a viewer without the font may take a wider one
        const KOVFont_var font = KOVFont::sGetFont("");
        const float fit = Spare * room / KOV2DGeometricTextGP({}, text, font, {size}).GetWidth();
        KOV2DGeometricTextGP::Style style{size};
        if (fit < 1) {
            style.ratio = std::max(fit, Narrowest);
            style.height = size * fit / style.ratio;
        }
        if (style.height > 0) rep_->AddGP(new KOV2DGeometricTextGP({x, y}, text, font, style), thin_);
    }

    const float width_, height_;
    KOVGraphicAttributeSet thick_, thin_;
    const KOV2DCustomRep_var rep_{new KOV2DCustomRep};
};

/// Whether the middle of a text in a representation lies in an area, to which the matrix leads.
bool HasTextIn(const KOV2DBoundingBox& area, const KOVRep_var& rep, const KOV3x3Matrix& matrix)
{
    const auto* const shown = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    if (!shown || shown->IsFiltered()) return false;
    if (const auto* const bag = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject()))
        for (const KOVRep_var& child : bag->GetChildren())
            if (HasTextIn(area, child, matrix * bag->GetMatrix())) return true;
    const auto* const leaf = KOVSysDynamicCast<KOV2DCustomRep>(rep.GetObject());
    for (int i = 0; leaf && i < leaf->GetGPSize(); ++i) {
        const KOVGraphicPrimitive_var primitive = leaf->GetGP(i);
        if (!KOVSysDynamicCast<KOV2DGeometricTextGP>(primitive.GetObject())) continue;
        const KOV2DBoundingBox box = primitive->GetBox();
        const KOVMathPoint2Df middle = matrix * KOVMathPoint2Df{(box.xmin + box.xmax) / 2, (box.ymin + box.ymax) / 2};
        if (middle.x > area.xmin && middle.x < area.xmax && middle.y > area.ymin && middle.y < area.ymax) return true;
    }
    return false;
}

class KOVESheet2DGeoVisu : public ContainerVisu {
public:
    using ContainerVisu::ContainerVisu;
    KOVRep_var GiveRep() override
    {
        const KOVDrawingDocument* drawing = KOVDrawingDocument::Find(this);
        const std::pair current(drawing ? drawing->GetTitleBlocks() : 0, bool(FindBackground()));
        if (std::exchange(builtFrom_, current) != current) SetRepNotUpToDate();
        const KOVRep_var rep = KOVExtIVisu::GiveRep();
        if (auto* const sheet = KOVSysDynamicCast<KOV2DBagRep>(rep.GetObject())) ChooseTitleBlock(*sheet);
        return rep;
    }

protected:
    KOVRep_var Build(Medium medium) override
    {
        const KOVHandle<KOV2DFinalBagRep> sheet(new KOV2DFinalBagRep);
        sheet->AddChild(GetFrame().Build(Describe(), !FindBackground()));
        for (const KOVISpecObject_var& view : KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::SheetViews))
            Show(view, medium, *sheet);
        ChooseTitleBlock(*sheet);
        sheet->SetBoundingElement({0, GetSize(Keys::SheetWidth), 0, GetSize(Keys::SheetHeight)});
        return sheet;
    }

private:
    /// The title block tells the scale of the views.
    bool DependsOn(const KOVBaseUnknown_var& part) override { return part->IsAKindOf("View"); }
    float GetSize(const KOVISpecAttrKey* key) { return float(KOVISpecAttrAccess_var(this)->GetDouble(key)); }
    SheetFrame GetFrame() { return {GetSize(Keys::SheetWidth), GetSize(Keys::SheetHeight)}; }
    /// The view with the frame that somebody made for the sheet, or null.
    KOVISpecObject_var FindBackground()
    {
        for (const KOVIAnnSheetFrameManager_var manager :
             KOVISpecAttrAccess_var(this)->GetSpecObjectList(Keys::SheetViews))
            if (manager && manager->GetSheetFrame()) return manager;
        return nullptr;
    }
    /// The title block, which lies in the sheet first, is hidden where the background has texts in its place.
    void ChooseTitleBlock(const KOV2DBagRep& sheet)
    {
        const KOVISpecObject_var background = FindBackground();
        bool isOwn = false;
        for (const KOVRep_var& view : sheet.GetChildren())
            if (background && view->GetIdentificator().GetId() == background)
                isOwn = HasTextIn(GetFrame().GetTitleBlock(), view, {});
        KOVSysDynamicCast<KOV2DRep>(sheet.GetChildren()[1].GetObject())->SetFiltered(isOwn);
    }
    TitleBlock Describe()
    {
        const KOVISpecObject_var sheet(this);
        const KOVISpecAttrAccess_var attributes(this);
        TitleBlock block;
        block.sheet = attributes->GetString(Keys::SheetName);
        block.format = ToText(attributes->GetDouble(Keys::SheetWidth)) + " x " +
                       ToText(attributes->GetDouble(Keys::SheetHeight)) + " mm";

        const KOVIInstanceAttributes_var product = KOVDibPLMComponentsToolbox::GetPLMRepresentation(this);
        const KOVIValue_var title = product ? product->GetValue("Title") : nullptr;
        block.title = title ? title->GetText() : block.sheet;

        KOVBaseUnknown_var standard;
        const KOVIDftStandardManager_var manager = sheet->GetFeatContainer();
        if (manager && Succeeded(manager->GetCurrentStandard(standard)))
            KOVIDrwStandard_var(standard)->GetName(block.standard);

        int number = 0, count = 0;
        const KOVIDibSheetsContainer_var sheets = sheet->GetFather();
        if (sheets && Succeeded(sheets->GetSheetNumber(this, number)) && Succeeded(sheets->GetNumberOfSheets(count)))
            block.number = KOVUnicodeString::BuildFromNum(number) + " / " + KOVUnicodeString::BuildFromNum(count);

        // The scale that all views have, 2:1 or 1:5; none when they differ. The background shows nothing to scale.
        for (const KOVISpecObject_var& view : attributes->GetSpecObjectList(Keys::SheetViews)) {
            if (view->IsAKindOf("DifBackgroundView")) continue;
            const KOVIValue_var scale = KOVIInstanceAttributes_var(view)->GetValue("Scale");
            KOVUnicodeString text;
            KOVDibAnnYubDisplay::GetDisplay(scale.GetObject(), nullptr, nullptr, true, text);
            if (block.scale.IsEmpty()) block.scale = text;
            if (!(block.scale == text)) return block.scale.Clear(), block;
        }
        return block;
    }
    static KOVUnicodeString ToText(double value) { return KOVUnicodeString::BuildFromReal(value, 4); }

    std::pair<int, bool> builtFrom_{0, false}; ///< the state of the title blocks, and whether there was a sheet frame
};

class KOVESheetPrint : public KOVESheet2DGeoVisu {
public:
    using KOVESheet2DGeoVisu::KOVESheet2DGeoVisu;
    KOVRep_var BuildRep() override { return Build(Medium::Paper); }
};

} // namespace

KOV_TIE(KOVI2DGeoVisu, KOVEView2DGeoVisu, "View")
KOV_TIE(KOVI2DGeoVisu, KOVESheet2DGeoVisu, "Sheet")
KOV_TIE(KOVIDibPrintGeoVisu, KOVEViewPrint, "View")
KOV_TIE(KOVIDrwPrintable, KOVEViewPrint, "View")
KOV_TIE(KOVIDibPrintGeoVisu, KOVESheetPrint, "Sheet")
// What a kind of annotation doesn't bring itself.
KOV_BOA(KOVIVisProperties, KOVExtIVisProperties, "KOVFeature")
