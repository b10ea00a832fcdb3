/*
 * Creates symbols and what lies in them for the tests in this directory. AddSymbol draws the
 * rectangle into the content of an empty symbol, and GetContent gives that content as a place for
 * further texts and symbols, so that they can be nested. Failures to create something are reported
 * by EXPECT_EQ, which does not stop the test, so the caller goes on with whatever handle it gets.
 */
#pragma once
#include "KOVAnn2DSymbolFactory.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTextFactory.h"
#include "KOVIDftText.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVSymbolType.h"
#include "TestDrawing.h"

/// Symbols that show a rectangle, 10 wide and 4 high with its lower left corner at (1, 2).
class DrawnSymbols : public TestDrawing {
protected:
    static KOVIAnn2DSymbol_var AddEmpty(const KOVISpecObject_var& place, const KOVMathPoint2D& position)
    {
        KOVIAnn2DSymbol_var symbol;
        EXPECT_EQ(KOVAnn2DSymbolFactory(place.GetObject()).CreateSymbolFromReference(nullptr, position, symbol), S_OK);
        return symbol;
    }
    static KOVIAnn2DSymbol_var AddSymbol(const KOVISpecObject_var& place, const KOVMathPoint2D& position)
    {
        const KOVIAnn2DSymbol_var symbol = AddEmpty(place, position);
        // The geometry belongs to the content and not to the symbol, so a ditto of the content
        // shows the rectangle too.
        KOVDrawingGeometry(GetContent(symbol)).AddPolyline({{1, 2}, {11, 2}, {11, 6}, {1, 6}}, true);
        return symbol;
    }
    static KOVISpecObject_var GetContent(const KOVIAnn2DSymbol_var& symbol)
    {
        return KOVIAnnSymbolModel_var(symbol)->GetContent();
    }
    static KOVIDrwText_var AddText(const KOVISpecObject_var& place, const KOVMathPoint2D& position, const char* string)
    {
        KOVBaseUnknown_var text;
        EXPECT_EQ(KOVIAnnTextFactory_var(place)->CreateText(position, text), S_OK);
        KOVIDftText_var(text)->SetString(string);
        return text;
    }
    // Asks for the picture without an update before it; a test that has changed something updates
    // first if it needs to.
    static KOVRep_var Show(const KOVIAnn2DSymbol_var& symbol) { return KOVI2DGeoVisu_var(symbol)->GiveRep(); }
    static KOVIDrwLeader_var AddLeader(const KOVIAnn2DSymbol_var& symbol, int anchor, const KOVMathPoint2D& head)
    {
        KOVIDrwLeader_var leader;
        EXPECT_EQ(KOVIDrwEltWithLeader_var(symbol)->AddLeader(anchor, head, KOVSymbolFilledArrow, leader), S_OK);
        return leader;
    }
};
