/*
 * Looks up how leader ends and datum features are drawn in the drafting standard of an annotation.
 * All knowledge about symbols sits in one table: FindSymbol picks the row, and the row says which
 * keys ReadSize reads and how GetSymbolStandard corrects the length. Defaults are set before any
 * reading, so a missing standard, symbol or key still leaves usable sizes.
 */
#include "KOVTextBasicServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVIDrwStandard.h"
#include "KOVMathConstant.h"
#include "KOVSymbolType.h"
#include "KOVUnicodeString.h"
#include <cmath>
#include <string>

namespace {

// Tells how a side length becomes the length along the symbol's axis: by the cosine of its own
// half angle, or of 30 degrees, the half angle of an equilateral triangle.
enum class Projection { None, ByAngle, ByThirtyDegrees };

/// A leader-end symbol and its parameters in the drafting standards.
struct LeaderSymbol {
    KOVSymbolType type;
    // Used both inside the "DressUp.Symbols." keys and as the result of GetEnumFromSymbolType, so
    // changing it affects both.
    const char* name;
    const char* size;           ///< "Length" or "Diameter", under "DressUp.Symbols." and the name
    const char* dimension;      ///< the length for dimensions, under "Dimension."; null when there is none
    const char* dimensionAngle; ///< null for a symbol without angle
    Projection projection = Projection::None;
    int firstDimensionVersion = 0; ///< before it, the standard has no parameters for dimensions
    // Follows from dimensionAngle and is left out of the rows. It has to stay declared after that
    // member, which it is initialised from.
    bool hasAngle = dimensionAngle;
};

// The order of the rows is free, as they are searched by type. A type without a row is named
// "Automatic" and gets the default sizes. Two symbols may share dimension keys, as SimpleArrow and
// DoubleArrow do.
constexpr LeaderSymbol Symbols[] = {
    {KOVSymbolNone, "None", nullptr, nullptr, nullptr},
    {KOVSymbolCross, "Cross", "Length", "SYMBCrossSide", nullptr},
    {KOVSymbolPlus, "Plus", "Length", "SYMBPlusHeight", nullptr},
    {KOVSymbolSlash, "Slash", "Length", "SYMBSlashLength", nullptr},
    {KOVSymbolSimpleArrow, "SimpleArrow", "Length", "SYMBArrowSide", "SYMBArrowAngle", Projection::ByAngle},
    {KOVSymbolSymetricArrow, "SymetricArrow", "Length", "SYMBSymetricArrowSide", "SYMBSymetricArrowAngle",
     Projection::ByAngle},
    {KOVSymbolClosedArrow, "ClosedArrow", "Length", "SYMBClosedArrowSide", "SYMBClosedArrowAngle", Projection::ByAngle},
    {KOVSymbolFilledArrow, "FilledArrow", "Length", "SYMBFilledArrowSide", "SYMBFilledArrowAngle", Projection::ByAngle},
    {KOVSymbolSymetricCircle, "SymetricCircle", "Diameter", "SYMBSymetricCircleDiameter", nullptr},
    {KOVSymbolCircle, "Circle", "Diameter", "SYMBCircleDiameter", nullptr},
    {KOVSymbolFilledCircle, "FilledCircle", "Diameter", "SYMBFilledCircleDiameter", nullptr},
    {KOVSymbolCrossCircle, "CrossCircle", "Diameter", "SYMBCrossCircleDiameter", nullptr},
    {KOVSymbolWhiteFilledSquare, "WhiteFilledSquare", "Length", nullptr, nullptr},
    {KOVSymbolBlackFilledSquare, "BlackFilledSquare", "Length", nullptr, nullptr},
    {KOVSymbolTriangle, "Triangle", "Length", "SYMBTriangleSide", nullptr, Projection::ByThirtyDegrees},
    {KOVSymbolFilledTriangle, "FilledTriangle", "Length", "SYMBFilledTriangleSide", nullptr,
     Projection::ByThirtyDegrees},
    {KOVSymbolDoubleArrow, "DoubleArrow", "Length", "SYMBArrowSide", "SYMBArrowAngle", Projection::None, 180},
    {KOVSymbolWaveArrow, "WaveArrow", "Diameter", nullptr, nullptr},
    {KOVSymbolDoubleFilledArrow, "DoubleFilledArrow", "Length", "SYMBFilledArrowSide", "SYMBFilledArrowAngle",
     Projection::None, 180},
};

const LeaderSymbol* FindSymbol(int type)
{
    for (const LeaderSymbol& symbol : Symbols)
        if (symbol.type == type) return &symbol;
    return nullptr;
}

// Null stands for a missing annotation, a failed lookup and an empty handle alike, so callers have
// one test to make.
KOVIDrwStandard_var GetStandard(KOVBaseUnknown* annotation)
{
    KOVIDrwStandard_var standard;
    if (!KOVCheckPointer(annotation)) return nullptr;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::GetStandard(annotation, standard))) return nullptr;
    return KOVCheckHandle(standard) ? standard : nullptr;
}

/// Reads length and half angle as they stand in the standard.
void ReadSize(KOVIDrwStandard& standard, const LeaderSymbol& symbol, bool dressUp, double& length, double& angle)
{
    std::string lengthKey, angleKey;
    if (dressUp) {
        // The symbol "None" has no size key, and the caller's defaults stand.
        if (!symbol.size) return;
        const std::string prefix = std::string("DressUp.Symbols.") + symbol.name + ".";
        lengthKey = prefix + symbol.size;
        angleKey = prefix + "Angle";
    } else {
        // DoubleArrow, for example, keeps the caller's values with a standard of version 179 and
        // is read from 180 on.
        if (!symbol.dimension || standard.GetVersion() < symbol.firstDimensionVersion) return;
        lengthKey = std::string("Dimension.") + symbol.dimension;
        if (symbol.hasAngle) angleKey = std::string("Dimension.") + symbol.dimensionAngle;
    }
    // The standard holds the full opening angle: 30 there gives 15 here. The angle is replaced
    // only if it could be read.
    double whole = 0;
    if (symbol.hasAngle && Succeeded(standard.GetDoubleParameter(angleKey.c_str(), whole))) angle = whole / 2;
    standard.GetDoubleParameter(lengthKey.c_str(), length);
}

} // namespace

HRESULT KOVTextBasicServices::GetDatumFeatureStandard(KOVBaseUnknown* annotation, int& mode)
{
    // Set before anything can fail, so that the caller has a mode even with E_UNEXPECTED.
    // ReadDatumStandard ignores the result and counts on this.
    mode = 1;
    const KOVIDrwStandard_var standard = GetStandard(annotation);
    if (!standard) return E_UNEXPECTED;
    standard->GetIntegerParameter("TXTDatumMode", mode);
    return S_OK;
}

HRESULT KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType type, KOVUnicodeString& name)
{
    const LeaderSymbol* symbol = FindSymbol(type);
    name = symbol ? symbol->name : "Automatic";
    return S_OK;
}

void KOVTextBasicServices::GetSymbolStandard(KOVBaseUnknown* annotation, KOVSymbolType type, float& length,
                                             float& angle, bool dressUp, int option)
{
    constexpr double DefaultLength = 2, DefaultAngle = 15;
    constexpr int OldSlash = 10; // without name, drawn like a slash
    // The angle is half the opening, in degrees.
    double side = DefaultLength, half = DefaultAngle;
    const LeaderSymbol* symbol = FindSymbol(type == OldSlash ? KOVSymbolSlash : type);
    if (const KOVIDrwStandard_var standard = GetStandard(annotation); standard && symbol) {
        ReadSize(*standard, *symbol, dressUp, side, half);
        // A slash has no angle in the table and takes 45 here. Without a standard this block is
        // skipped and it keeps the default of 15.
        if (symbol->type == KOVSymbolSlash) half = 45;
        // Only dress-up symbols with an option up to 1 are shortened: a side of 3 becomes about
        // 2.90 for an arrow with half angle 15, and about 2.60 for a triangle. Otherwise the side
        // is returned as read.
        if (dressUp && option <= 1) {
            if (symbol->projection == Projection::ByAngle) side *= std::cos(half * KOVDegreeToRadian);
            if (symbol->projection == Projection::ByThirtyDegrees) side *= std::cos(30 * KOVDegreeToRadian);
        }
    }
    // A length or angle that isn't above its tolerance, such as 0 or a negative one, falls back to
    // the default, each by itself.
    length = float(side > GetDibTolerance(DibLength) ? side : DefaultLength);
    angle = float(half > GetDibTolerance(DibAngle) ? half : DefaultAngle);
}
