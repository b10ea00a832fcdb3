#pragma once
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

enum KOVSymbolType : int;

/// What the drafting standard says about the ends of leaders and about datum features.
class KOVTextBasicServices {
public:
    /// The mode stays 1 when the standard fixes none.
    static HRESULT GetDatumFeatureStandard(KOVBaseUnknown* annotation, int& mode);
    /// The standards' name of a leader-end symbol, as "FilledArrow"; "Automatic" for any other number.
    static HRESULT GetEnumFromSymbolType(KOVSymbolType type, KOVUnicodeString& name);
    /// Length and half angle (degrees) of a leader-end symbol: 2 and 15 where the standard says nothing. Dress-up has
    /// parameters of its own, whose lengths lie on the slanted side and are projected to the symbol's axis, unless
    /// `option` is above 1.
    static void GetSymbolStandard(KOVBaseUnknown* annotation, KOVSymbolType type, float& length, float& angle,
                                  bool dressUp, int option);
};

/// Number of the leader-end symbol that the drafting standards call so; -1 for another name.
HRESULT GetSymbolTypeFromStandardEnum(const KOVUnicodeString& name, int& type);
