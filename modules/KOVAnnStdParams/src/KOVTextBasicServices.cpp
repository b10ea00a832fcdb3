/*
 * Answers questions about datum features and leader end symbols from two sources: the table
 * KOVLeaderEndSymbols, which ties a symbol type to its name and parameter keys, and the standard
 * of the annotation. The size lookup needs both, since the table row decides which keys are read
 * and the standard supplies the numbers, with defaults for what is absent. The lookups between
 * type and name use the table alone.
 */
#include "KOVTextBasicServices.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVIDrwStandard.h"
#include "KOVLeaderEndSymbols.h"
#include "KOVMathConstant.h"
#include "KOVUnicodeString.h"
#include <cmath>
#include <string>

namespace {

const KOVLeaderEndSymbol* FindSymbol(int type)
{
    for (const KOVLeaderEndSymbol& symbol : KOVLeaderEndSymbols)
        if (symbol.type == type) return &symbol;
    return nullptr;
}

KOVIDrwStandard_var GetStandard(KOVBaseUnknown* annotation)
{
    KOVIDrwStandard_var standard;
    if (!KOVCheckPointer(annotation)) return nullptr;
    if (!KOVCheckSuccess(KOVAnnModelToolbox::GetStandard(annotation, standard))) return nullptr;
    return KOVCheckHandle(standard) ? standard : nullptr;
}

/// Reads length and half angle as they stand in the standard.
void ReadSize(KOVIDrwStandard& standard, const KOVLeaderEndSymbol& symbol, bool dressUp, double& length, double& angle)
{
    std::string lengthKey, angleKey;
    // A symbol without a dimension key takes the DressUp keys even when dressUp is false. The
    // early returns leave length and angle as the caller set them.
    if (dressUp || !symbol.dimension) {
        if (!symbol.size) return;
        const std::string prefix = std::string("DressUp.Symbols.") + symbol.name + ".";
        lengthKey = prefix + symbol.size;
        if (symbol.dimensionAngle) angleKey = prefix + "Angle";
    } else {
        if (!symbol.dimension || standard.GetVersion() < symbol.firstDimensionVersion) return;
        const std::string prefix = "Dimension.";
        lengthKey = prefix + symbol.dimension;
        if (symbol.dimensionAngle) angleKey = prefix + symbol.dimensionAngle;
    }
    double whole = 0;
    // The standard holds the whole opening angle, so 30 comes back as 15.
    if (!angleKey.empty() && Succeeded(standard.GetDoubleParameter(angleKey.c_str(), whole))) angle = whole / 2;
    standard.GetDoubleParameter(lengthKey.c_str(), length);
}

} // namespace

HRESULT KOVTextBasicServices::GetDatumFeatureStandard(KOVBaseUnknown* annotation, int& mode)
{
    // Set before the lookup, so that the caller has 1 even with E_UNEXPECTED.
    mode = 1;
    const KOVIDrwStandard_var standard = GetStandard(annotation);
    if (!standard) return E_UNEXPECTED;
    standard->GetIntegerParameter("TXTDatumMode", mode);
    return S_OK;
}

HRESULT KOVTextBasicServices::GetEnumFromSymbolType(KOVSymbolType type, KOVUnicodeString& name)
{
    const KOVLeaderEndSymbol* symbol = FindSymbol(type);
    name = symbol ? symbol->name : "Automatic";
    return S_OK;
}

void KOVTextBasicServices::GetSymbolStandard(KOVBaseUnknown* annotation, KOVSymbolType type, float& length,
                                             float& angle, bool dressUp, int option)
{
    constexpr double DefaultLength = 2, DefaultAngle = 15;
    constexpr int OldSlash = 10; // without name, drawn like a slash
    double side = DefaultLength, half = DefaultAngle;
    const KOVLeaderEndSymbol* symbol = FindSymbol(type == OldSlash ? KOVSymbolSlash : type);
    if (const KOVIDrwStandard_var standard = GetStandard(annotation); standard && symbol) {
        ReadSize(*standard, *symbol, dressUp, side, half);
        // Replaces the angle just read, and has to come before the slant so that a projection by
        // angle uses 45 too.
        if (symbol->type == KOVSymbolSlash) half = 45;
        const double slant = symbol->projection == KOVLeaderEndSymbol::ByAngle           ? half
                             : symbol->projection == KOVLeaderEndSymbol::ByThirtyDegrees ? 30
                                                                                         : 0;
        // Shortens the length to its projection: 2 at 30 degrees becomes about 1.73, while a slant
        // of 0 leaves 2.
        if (dressUp && option <= 1) side *= std::cos(slant * KOVDegreeToRadian);
    }
    // Zero, negative and tiny values give way to the defaults, length and angle each on its own.
    length = float(side > GetDibTolerance(DibLength) ? side : DefaultLength);
    angle = float(half > GetDibTolerance(DibAngle) ? half : DefaultAngle);
}

HRESULT GetSymbolTypeFromStandardEnum(const KOVUnicodeString& name, int& type)
{
    // Stays -1, still with S_OK, for a name that the table lacks.
    type = -1;
    for (const KOVLeaderEndSymbol& symbol : KOVLeaderEndSymbols)
        if (name == symbol.name) type = symbol.type;
    return S_OK;
}
