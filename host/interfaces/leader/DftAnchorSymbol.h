#pragma once

/// Symbol at an annotation's anchor point as older documents have it; today it is the tail symbol of the first leader.
enum DftAnchorSymbol : int {
    DftAnchorSymbolNone = 1,
    DftAnchorSymbolFlag = 2,
    DftAnchorSymbolCircle = 3,
    DftAnchorSymbolFlagAndCircle = 4,
    DftAnchorSymbolDoubleCircle = 5,
};
