#pragma once
#include "KOV2DGeometry.h"
#include "KOVInterface.h"
#include "KOVMathTransformation2D.h"

enum KOVDrwFrameType : int;
KOV_DECLARE_HANDLE(KOVDrwCpxText2DBagRep);

/// Draws 2D symbols, without their leaders, and measures what they take their size from.
class KOVAnn2DSymbolToolbox {
public:
    /// Where a symbol is shown a second time, with the version of that.
    struct Ditto {
        KOVBaseUnknown* object;
        int mode;
    };
    /// Draws a symbol as it is now, for the screen or for paper (see `KOVPrintMode`), and tells the frame that its
    /// leaders end at. Null for no symbol; one that can't be drawn gives an empty representation.
    static KOVDrwCpxText2DBagRep_var BuildSymbolRep(KOVBaseUnknown* symbol, int printMode, KOVDrwFrameType& frameType,
                                                    bool toMeasure = false, const Ditto* ditto = nullptr);
    /// The content and its frame alone, for the picture of a label in a legend.
    static KOVDrwCpxText2DBagRep_var BuildLightSymbolRep(KOVBaseUnknown* symbol);
    /// Brings a representation in line with its symbol, around the content that it has. Its leaders and extension lines
    /// are gone then.
    static HRESULT UpdateSymbolRep(KOVDrwCpxText2DBagRep& rep, KOVDrwFrameType& frameType);
    /// The representation that is shown; null where that isn't as the symbol is now.
    static KOVDrwCpxText2DBagRep_var GetShownRep(KOVBaseUnknown* symbol);
    /// A representation to measure, with the frame that leaders end at: the one that is shown, or else a new one that
    /// goes with its last handle.
    static KOVDrwCpxText2DBagRep_var GiveSymbolRep(KOVBaseUnknown* symbol, KOVDrwFrameType& frameType);

    /// What the master of a symbol covers in its own frame, and where that lies in the symbol. E_FAIL for a symbol
    /// without master, E_UNEXPECTED for what is no symbol.
    static HRESULT GetMasterBox(KOVBaseUnknown* symbol, KOVMathTransformation2D& placement, KOV2DBoundingBox& box);
};
