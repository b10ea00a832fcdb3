/*
 * Lists the built-in engineering and weld symbols, and finds the character of a keyword without
 * asking a standard. The engineering rows fill in for standards that have no symbols, or no
 * character codes, of their own. The weld rows serve twice: they are turned into a table for
 * lookups by name, and they are listed directly, in row order, after a filter by availability and
 * version.
 */
#include "KOVAnnSymbolTables.h"
#include "KOVAnnStdTables.h"

// Each row has the keyword, the character and the name that serves as icon in both sizes. No
// character occurs twice, and a new row must keep it so: GetSymbolNameFromFontAndUC goes from
// character to keyword and stops at the first match.
const KOVEngineeringSymbol KOVEngineeringSymbols[] = {
    {"<DIAMETER>", 0x2300, "I_GDT_Diameter"},
    {"<POSITION>", 0x2316, "I_GDT_Position"},
    {"<PLUSMINUS>", 0x00B1, "I_GDT_PlusMinus"},
    {"<DEGREE>", 0x00B0, "I_GDT_Degree"},
    {"<MICRO>", 0x00B5, "I_GDT_Micro"},
    {"<ANGULAR>", 0x2220, "I_GDT_Angular"},
    {"<CIRCULAR>", 0x25EF, "I_GDT_Circular"},
    {"<CONCENTRIC>", 0x233E, "I_GDT_Concentric"},
    {"<CYLINDRIC>", 0x232D, "I_GDT_Cylindric"},
    {"<PARALLEL>", 0x2225, "I_GDT_Parallel"},
    {"<PERPENDICULAR>", 0x22A5, "I_GDT_Perpendicular"},
    {"<SYMMETRY>", 0x232F, "I_GDT_Symmetry"},
    {"<TOTALRUNOUT>", 0x2330, "I_GDT_TotalRunOut"},
    {"<STRAIGHT>", 0x2500, "I_GDT_Straight"},
    {"<FLATNESS>", 0xF000, "I_GDT_Flatness"},
    {"<LINEPROFILE>", 0x2312, "I_GDT_LineProfile"},
    {"<SURFPROFILE>", 0x2313, "I_GDT_SurfProfile"},
    {"<CIRCULARRUNOUT>", 0x2197, "I_GDT_CircularRunOut"},
    {"<COUNTERSUNK>", 0x2335, "I_GDT_CounterSunk"},
    {"<COUNTERBORE>", 0x2334, "I_GDT_CounterBore"},
    {"<DEPTH>", 0x21A7, "I_GDT_Depth"},
    {"<CENTERLINE>", 0x2104, "I_GDT_CenterLine"},
    {"<OHM>", 0x2126, "I_GDT_Ohm"},
    {"<ENVELOPE>", 0x24BA, "I_GDT_Envelope"},
    {"<FREESTATE>", 0x24BB, "I_GDT_FreeState"},
    {"<LEASTMATERIAL>", 0x24C1, "I_GDT_LeastMaterial"},
    {"<MAXMATERIAL>", 0x24C2, "I_GDT_MaxiMaterial"},
    {"<PROJTOLZONE>", 0x24C5, "I_GDT_ProjTolZone"},
    {"<NOACTUALSIZE>", 0x24C8, "I_GDT_NoActualSize"},
    {"<TANGENTPLANE>", 0x24C9, "I_GDT_TangentPlane"},
    {"<LOWEROREQUAL>", 0x2264, "I_LowerOrEqual"},
    {"<GREATEROREQUAL>", 0x2265, "I_GreaterOrEqual"},
    {"<THREADPREFIX>", 0x004D, "I_ThreadPrefix"},
    {"<SLOPE>", 0x2333, "I_DrwSlope"},
    {"<CONICALTAPER>", 0x2332, "I_DrwConicalTaper"},
    {"<UPTRIANGLE>", 0x25B3, "I_DrwUpTriangle"},
    {"<SQUARE>", 0x25A1, "I_DrwSquare"},
    {"<ST>", 0xF055, "I_GDT_ST"},
    {"<ARROW>", 0xF056, "I_GDT_Arrow"},
    {"<Unequally>", 0x24CA, "I_GDT_Unequally"},
};

// The plain letters have a blank as character, so a lookup of "C" yields 0x0020 and only the name
// tells the letter; "Equal" and "Perpendicular" have visible characters. GetWeldLetterList leaves
// out F, G, H and U from version 230 on, yet their rows are still needed for lookups by name.
const KOVWeldingSymbol KOVWeldLetters[] = {
    {0x0020, "NoWelding", "I_WeldingNone", 0, {true, true, true}},
    {0x0020, "C", "I_Welding_C", 1, {true, true, true}},
    {0x0020, "F", "I_Welding_F", 2, {true, true, true}},
    {0x0020, "G", "I_Welding_G", 3, {true, true, true}},
    {0x0020, "H", "I_Welding_H", 4, {true, true, true}},
    {0x0020, "M", "I_Welding_M", 5, {true, true, true}},
    {0x0020, "R", "I_Welding_R", 6, {true, true, true}},
    {0x0020, "U", "I_Welding_U", 7, {true, true, true}},
    {0x0020, "P", "I_Let_P", 8, {true, false, true}},
    {0x0020, "X", "I_Let_X", 9, {true, false, true}},
    {0x003D, "Equal", "I_Let_egal", 10, {true, false, true}},
    {0x22A5, "Perpendicular", "I_Let_orto", 11, {true, false, true}},
};

// The first row, with kind 0, matters for lists alone: KOVMakeWeldSymbols skips it here and takes
// "NoWelding" from KOVWeldSymbols.
const KOVWeldingSymbol KOVWeldContours[] = {
    {0x0020, "NoWelding", "I_WeldingNone", 0, {true, true, true}},
    {0xF043, "Flat", "I_WeldingFlat", 1, {true, true, true}},
    {0xF044, "Convex", "I_WeldingConvex", 2, {true, true, true}},
    {0xF045, "Concave", "I_WeldingConcave", 3, {true, true, true}},
    {0xF052, "Flush", "I_WeldingFlush", 4, {true, false, true}},
    {0xF053, "Smooth", "I_WeldingSmooth", 5, {true, false, true}},
};

// The kind numbers don't follow the rows: "EdgeCommon" is 33 but stands before "MeltThrough" with
// 27. Neither character nor name is enough to identify a row. "Plug", "BackingMR" and "BackingM"
// share 0xF036, "EFlange" and "VFlareISO" share 0xF047, and the two rows named "Edge" differ only
// in icon and flags, which are opposite so that they don't compete for the same standard.
const KOVWeldingSymbol KOVWeldSymbols[] = {
    {0x0020, "NoWelding", "I_WeldingNone", 0, {true, true, true}},
    {0xF03C, "Square", "I_WeldingSquare", 1, {true, true, true}},
    {0xF037, "VGroove", "I_WeldingVGroove", 2, {true, true, true}},
    {0xF03D, "HVGroove", "I_WeldingHVGroove", 3, {true, true, true}},
    {0xF03A, "YGroove", "I_WeldingYGroove", 4, {true, false, false}},
    {0xF03B, "HYGroove", "I_WeldingHYGroove", 5, {true, false, false}},
    {0xF040, "UGroove", "I_WeldingUGroove", 6, {true, true, true}},
    {0xF041, "HUGroove", "I_WeldingHUGroove", 7, {true, true, true}},
    {0xF035, "Fillet", "I_WeldingFillet", 8, {true, true, true}},
    {0xF046, "CFlange", "I_WeldingCFlange", 9, {false, true, true}},
    {0xF047, "EFlange", "I_WeldingEFlange", 10, {false, true, true}},
    {0xF048, "VFlare", "I_WeldingVFlare", 11, {true, true, true}},
    {0xF049, "HVFlare", "I_WeldingHVFlare", 12, {true, true, true}},
    {0xF038, "Spot", "I_WeldingSpot", 13, {true, true, true}},
    {0xF042, "Back", "I_WeldingBack", 14, {true, true, true}},
    {0xF050, "HVOGroove", "I_WeldingHVOGroove", 15, {true, false, false}},
    {0xF051, "VOGroove", "I_WeldingVOGroove", 16, {true, false, false}},
    {0xF036, "Plug", "I_WeldingPlug", 17, {true, true, true}},
    {0xF036, "BackingMR", "I_WeldingMR", 18, {true, false, true}},
    {0xF036, "BackingM", "I_WeldingM", 19, {true, false, true}},
    {0xF054, "Recharg", "I_WeldingRecharg", 20, {true, true, true}},
    {0xF057, "SpotJIS", "I_WeldingSpotJIS", 21, {false, false, true}},
    {0xF047, "VFlareISO", "I_WeldingEFlange", 22, {true, false, false}},
    {0xF039, "Seam", "I_WeldingSeam", 23, {true, true, true}},
    {0xF05B, "Scarf", "I_WeldingScarf", 24, {false, true, false}},
    {0xF05C, "Stud", "I_WeldingStud", 25, {true, true, true}},
    {0xF05D, "Edge", "I_WeldingEdgeAWS", 26, {false, true, false}},
    {0xF05D, "Edge", "I_WeldingEdgeISO", 26, {true, false, true}},
    {0xF060, "EdgeCommon", "I_WeldingEdgeCommon", 33, {true, true, true}},
    {0xF05A, "MeltThrough", "I_WeldingMeltThrough", 27, {true, true, true}},
    {0xF05E, "SurfaceJoint", "I_WeldingSurfaceJoint", 28, {true, false, true}},
    {0xF05F, "InclinedJoint", "I_WeldingInclinedJoint", 29, {true, false, true}},
    {0x25A1, "Consumable", "I_WeldingConsumable", 30, {true, true, true}},
    {0x25BE, "Transparency", "I_WeldingTransparency", 31, {true, true, true}},
    {0xF058, "Overlay", "I_WeldingOverlay", 32, {true, true, true}},
    {0xF061, "EndToEnd", "I_WeldingEndToEnd", 34, {true, false, true}},
};

// Compares the whole keyword with its angle brackets: "<DEPTH>" gives 0x21A7, "<Rz>" gives 0xF153
// from the roughness table, and an unknown keyword gives 0. "<PERPENDICULAR>" stands in both sets
// and is answered by the engineering rows, with the same 0x22A5 that the roughness rows have.
char16_t KOVFindSymbolCharacter(const KOVUnicodeString& keyword)
{
    for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols)
        if (keyword == symbol.keyword) return symbol.codePoint;
    if (const KOVDftRoughSymbolData* symbol = KOVGetRoughSymbols().Find(keyword)) return symbol->character[0];
    // These stand in the data of some standards alone.
    return keyword == "<Reciprocity>" ? 0x24C7 : keyword == "<RIGHTTRIANGLE>" ? 0x22BF : 0;
}
