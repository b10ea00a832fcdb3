#pragma once
#include "KOVStyleGroup.h"
#include <algorithm>

// What drafting styles of different types have in common.

inline bool KOVIsOneOf(const KOVUnicodeString& type, std::initializer_list<const char*> types)
{
    return std::any_of(types.begin(), types.end(), [&](const char* each) { return type == each; });
}
/// Coordinate dimensions are styled as symbols are.
inline bool KOVIsDimensionStyle(const KOVUnicodeString& type)
{
    return KOVIsOneOf(type, {"DistanceLengthDimension", "AngleDimension", "DiameterDimension", "RadiusDimension",
                             "ChamferDimension"});
}
inline bool KOVIsCalloutStyle(const KOVUnicodeString& type)
{
    return KOVIsOneOf(type, {"ProjectionCallout", "SectionCallout", "DetailCallout"});
}

/// From this version on, tables style the cells at their sides apart.
constexpr int KOVFirstStyleWithCellStyles = 100;

/// Compares a font property of all cells of a table with a value: KOV_S_NOVALUE where cells have another one, else what
/// reading that of the whole table answers.
template <class Value>
HRESULT KOVCompareWithCells(const KOVIDftStyle_var& style, const char* property, const Value& value)
{
    const auto compare = [&](const char* cells) {
        Value own{};
        const HRESULT read = KOVStyleGroup(style, std::string("CellStyles.") + cells + ".Font").Read(property, own);
        return Succeeded(read) && !(own == value) ? KOV_S_NOVALUE : read;
    };
    const HRESULT ofTable = compare("WholeTable");
    for (const char* cells : {"LeftColumns", "RightColumns", "TopRows", "BottomRows"})
        if (compare(cells) == KOV_S_NOVALUE) return KOV_S_NOVALUE;
    return ofTable;
}
