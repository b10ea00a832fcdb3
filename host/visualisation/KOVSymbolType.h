#pragma once

/// Symbols at the ends of leaders and arrows, and markers of points. Numbers without a name draw nothing.
enum KOVSymbolType : int {
    KOVSymbolOfStyle = -999, ///< for new arrows: what the current style says
    KOVSymbolAutomatic = -1, ///< what the drafting standard has for such a leader or arrow
    KOVSymbolNone = 0,
    KOVSymbolCross = 1,
    KOVSymbolPlus = 2,
    KOVSymbolConcentric = 3,
    KOVSymbolCoincident = 4,
    KOVSymbolFullCircle = 5,
    KOVSymbolFullSquare = 6,
    KOVSymbolStar = 7,
    KOVSymbolDot = 8,
    KOVSymbolSmallDot = 9,
    KOVSymbolSlash = 11,
    KOVSymbolSimpleArrow = 14,   ///< two open wings
    KOVSymbolSymetricArrow = 15, ///< the outline of a triangle
    KOVSymbolClosedArrow = 16,   ///< the same, hiding what lies inside
    KOVSymbolFilledArrow = 17,
    KOVSymbolSymetricCircle = 18, ///< the outline of a circle
    KOVSymbolCircle = 19,         ///< the same, hiding what lies inside
    KOVSymbolFilledCircle = 20,
    KOVSymbolCrossCircle = 21,
    KOVSymbolWhiteFilledSquare = 22,
    KOVSymbolBlackFilledSquare = 23,
    KOVSymbolTriangle = 24,
    KOVSymbolFilledTriangle = 25,
    KOVSymbolDoubleArrow = 30,
    KOVSymbolWaveArrow = 31,
    KOVSymbolDoubleFilledArrow = 32,
};
