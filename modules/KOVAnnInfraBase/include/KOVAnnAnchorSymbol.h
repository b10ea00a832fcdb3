#pragma once
#include "DftAnchorSymbol.h"
#include <initializer_list>

// What older documents keep as the anchor symbol of an annotation is the tail symbol of its leader today. What has no
// counterpart is none.

constexpr int KOVToTailSymbol(int anchorSymbol)
{
    switch (anchorSymbol) {
    case DftAnchorSymbolFlag:
        return 9;
    case DftAnchorSymbolCircle:
        return 1;
    case DftAnchorSymbolFlagAndCircle:
        return 10;
    case DftAnchorSymbolDoubleCircle:
        return 2;
    default:
        return 0;
    }
}

constexpr DftAnchorSymbol KOVToAnchorSymbol(int tailSymbol)
{
    for (DftAnchorSymbol symbol :
         {DftAnchorSymbolFlag, DftAnchorSymbolCircle, DftAnchorSymbolFlagAndCircle, DftAnchorSymbolDoubleCircle})
        if (KOVToTailSymbol(symbol) == tailSymbol) return symbol;
    return DftAnchorSymbolNone;
}
