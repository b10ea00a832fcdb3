// The frame of a sheet: a 2D symbol that shows the border. It has no frame of its own, no leaders and no place in
// legend tables.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEAnn2DSymbolTextProperties.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnBaseFactory.h"
#include "KOVIAnnElementWithFrame.h"
#include "KOVIAnnLegendTableItem.h"
#include "KOVIAnnSheetFrame.h"
#include "KOVIAnnSheetFrameFactory.h"
#include "KOVIAnnSheetFrameManager.h"
#include "KOVIAnnSymbolInfo.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "StubKOVIDftElementWithLeader.h"

namespace {

class KOVEAnnSheetFrameFactory : public KOVIAnnSheetFrameFactory {
public:
    using KOVIAnnSheetFrameFactory::KOVIAnnSheetFrameFactory;

    // S_OK with the new frame, or S_FALSE when the manager has one already. In that case, as in
    // every failure, the argument isn't touched.
    HRESULT CreateSheetFrame(KOVIAnnSheetFrame_var& sheetFrame) override
    {
        const KOVIAnnSheetFrameManager_var manager(this);
        if (!KOVCheckHandle(manager)) return E_UNEXPECTED;
        // S_FALSE passes the usual test for success, so a caller who needs the frame must compare
        // with S_OK.
        if (manager->GetSheetFrame()) return S_FALSE;
        const KOVIAnnBaseFactory_var factory(this);
        if (!KOVCheckHandle(factory)) return E_UNEXPECTED;

        KOVIAnn2DSymbol_var symbol;
        factory->CreateCustomSymbol("DrwSheetFrame", "", "DraftCatalog.feat", symbol);
        // The new symbol is handed over at once, and Keep comes only after the last check, so both
        // failing returns in between leave it unkept.
        KOVNewFeature created(symbol);
        const KOVIDrwTextProperties_var properties = symbol;
        // The creation's own result isn't looked at. A null symbol has no text properties either,
        // so it ends here, before it is used.
        if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
        properties->SetAnchorPoint(KOVAnchorBottomLeft);
        symbol->SetBoxSelection(false); // it is picked by its lines, not by all that lies within
        // Succeeds because KOVEAnnSheetFrame is bound to "DrwSheetFrame", the name under which the
        // symbol was created. The two names have to change together.
        const KOVIAnnSheetFrame_var made = symbol;
        if (!made) return E_FAIL;
        created.Keep();
        return sheetFrame = made, S_OK;
    }
};

// Adds nothing of its own; being bound to the symbol is what makes it answer as a sheet frame.
class KOVEAnnSheetFrame : public KOVIAnnSheetFrame {
public:
    using KOVIAnnSheetFrame::KOVIAnnSheetFrame;
};

/// Those of a 2D symbol, and the colour of the lines that it shows.
class KOVEAnnSheetFrameTextProperties : public KOVEAnn2DSymbolTextProperties {
public:
    using KOVEAnn2DSymbolTextProperties::KOVEAnn2DSymbolTextProperties;

    /// That of the first line; E_FAIL when another one differs, whatever its opacity. Without lines nothing is written.
    HRESULT GetShapesColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha) override
    {
        KOVListValKOVBaseUnknown_var shapes;
        if (Failed(ListShapes(shapes))) return E_UNEXPECTED;
        HRESULT result = S_OK;
        for (const KOVIVisProperties_var shape : shapes) {
            if (!KOVCheckHandle(shape)) return E_UNEXPECTED;
            KOVVisPropertiesValues values;
            const HRESULT read = shape->GetPropertiesAtt(values, KOVVPColor, KOVGeometryLine);
            // The list counts from 1, so this is the first shape. It fills the caller's values,
            // and each later one is compared with them.
            if (shape == shapes[1]) {
                constexpr unsigned Opaque = 255;
                // Set beforehand, so that the line counts as opaque if no opacity is written over
                // it.
                alpha = Opaque;
                values.GetColor(red, green, blue);
                values.GetOpacity(alpha);
                // The final result is that of reading the first line; the loop goes on only to
                // look for a different colour.
                result = read;
                continue;
            }
            unsigned otherRed = 0, otherGreen = 0, otherBlue = 0;
            values.GetColor(otherRed, otherGreen, otherBlue);
            // With a first line of 255, 0, 0, a second of the same colour passes even at another
            // opacity, while one of 0, 0, 0 gives E_FAIL. The caller's values then still hold the
            // first line's colour.
            if (otherRed != red || otherGreen != green || otherBlue != blue) return E_FAIL;
        }
        return result;
    }

    HRESULT SetShapesColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        KOVListValKOVBaseUnknown_var shapes;
        if (Failed(ListShapes(shapes))) return E_UNEXPECTED;
        // One set of values serves all lines, so afterwards GetShapesColor finds them alike.
        KOVVisPropertiesValues values;
        values.SetColor(red, green, blue);
        values.SetOpacity(alpha);
        for (const KOVIVisProperties_var shape : shapes) {
            if (!KOVCheckHandle(shape)) return E_UNEXPECTED;
            shape->SetPropertiesAtt(values, KOVVPColor, KOVGeometryLine);
        }
        // Also the answer for a symbol without lines, where there is nothing to colour.
        return S_OK;
    }

private:
    // Reaches the shapes through another interface of the same symbol. It fails only when that
    // interface is missing; an empty list is a success, which both callers answer with S_OK.
    HRESULT ListShapes(KOVListValKOVBaseUnknown_var& shapes)
    {
        const KOVIAnnSymbolInfo_var symbol(this);
        if (!KOVCheckHandle(symbol)) return E_UNEXPECTED;
        symbol->ListRepresentations(shapes);
        return S_OK;
    }
};

class KOVESheetFrameAnnEltWithFrame : public KOVIAnnElementWithFrame {
public:
    using KOVIAnnElementWithFrame::KOVIAnnElementWithFrame;
    HRESULT SetFrameFill(int) override { return E_NOTIMPL; }
    // The comma sets the value before the result is returned, so a caller who ignores E_NOTIMPL
    // reads -1 rather than something uninitialised.
    HRESULT GetFrameFill(int& fill) override { return fill = -1, E_NOTIMPL; }
    HRESULT SetFrameMargin(double, double) override { return E_NOTIMPL; }
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override
    {
        // Negative, so neither can be mistaken for a real margin by a caller who overlooks the
        // result.
        vertical = -1;
        horizontal = -2;
        return E_NOTIMPL;
    }
};

// All answers about leaders come from the stub; nothing is overridden.
class KOVESheetFrameAnnEltWithLeader : public StubKOVIDftElementWithLeader<> {
public:
    using StubKOVIDftElementWithLeader::StubKOVIDftElementWithLeader;
};

class KOVESheetFrameAnnLegendTableItem : public KOVIAnnLegendTableItem {
public:
    using KOVIAnnLegendTableItem::KOVIAnnLegendTableItem;
    HRESULT GetLegendEntry(Designation&) override { return E_NOTIMPL; }
    HRESULT SetDesignation(const KOVUnicodeString&) override { return E_NOTIMPL; }
    // There is no result to carry E_NOTIMPL here, so callers get this fixed text and must not take
    // it for a designation.
    KOVUnicodeString GetDesignation() override { return "NOT Implemented"; }
};

} // namespace

// The factory is bound to the objects from which a frame is created, and these must also offer the
// manager and the base factory that it asks for. The other classes are bound to the frame itself.
KOV_BOA(KOVIAnnSheetFrameFactory, KOVEAnnSheetFrameFactory, "DifBackgroundView", "DifViewRoot", "DIFLabelTemplate")
KOV_BOA(KOVIAnnSheetFrame, KOVEAnnSheetFrame, "DrwSheetFrame")
KOV_BOA(KOVIDrwTextProperties, KOVEAnnSheetFrameTextProperties, "DrwSheetFrame")
KOV_BOA(KOVIAnnElementWithFrame, KOVESheetFrameAnnEltWithFrame, "DrwSheetFrame")
KOV_BOA(KOVIDftElementWithLeader, KOVESheetFrameAnnEltWithLeader, "DrwSheetFrame")
KOV_BOA(KOVIAnnLegendTableItem, KOVESheetFrameAnnLegendTableItem, "DrwSheetFrame")
