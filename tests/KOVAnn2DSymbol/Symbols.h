/*
 * Static helpers give tests a symbol at a fixed place, the object that holds a symbol's contents,
 * and the list of annotations in a symbol. A creation or listing that fails is noted as a failed
 * expectation, and the test goes on.
 */
#pragma once
#include "KOVAnn2DSymbolFactory.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVMath2D.h"
#include "TestDrawing.h"

/// Symbols in the view of a drawing, which has scale 2, and in templates.
class Symbols : public TestDrawing {
protected:
    /// An empty one at (10, 20).
    static KOVISpecObject_var AddSymbol(const KOVISpecObject_var& place)
    {
        KOVIAnn2DSymbol_var symbol;
        KOVAnn2DSymbolFactory factory(place.GetObject());
        EXPECT_EQ(factory.CreateSymbolFromReference(nullptr, {10, 20}, symbol), S_OK);
        return symbol;
    }
    static KOVISpecObject_var GetContent(const KOVISpecObject_var& symbol)
    {
        return KOVIAnnSymbolModel_var(symbol)->GetContent();
    }
    static KOVListValKOVBaseUnknown_var ListAnnotations(const KOVISpecObject_var& symbol)
    {
        // The list isn't empty on the way in: it holds the symbol itself.
        KOVListValKOVBaseUnknown_var annotations{symbol};
        EXPECT_EQ(KOVIAnnSet_var(symbol)->ListAnnotations(annotations), S_OK);
        return annotations;
    }
};
