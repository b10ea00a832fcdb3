/*
 * Stores graphic properties on the object itself, as one sequence of seven numbers for each
 * geometry type and part, and lays them over standard values when they are asked for.
 * SetPropertiesAtt reads, merges and writes back; GetPropertiesAtt merges the standard first and
 * the stored values after it. Merge decides which fields a property type covers, and ApplyTo
 * relies on it too. A field that isn't set never overwrites another.
 */
#include "KOVIVisProperties.h"
#include "CORBAAny.h"
#include "KOVIProperty.h"

namespace {

using Values = KOVVisPropertiesValues;

/// The single values as they are kept, in this order; a colour is 0xRRGGBB.
constexpr struct {
    // Reading and writing walk this one table, so its order is the stored format. Moving an entry
    // would assign numbers already stored to another field; a new one belongs at the end, where
    // shorter sequences read as unset.
    HRESULT (Values::*get)(unsigned&) const;
    void (Values::*set)(unsigned);
} Kept[] = {
    {&Values::GetOpacity, &Values::SetOpacity}, {&Values::GetLineType, &Values::SetLineType},
    {&Values::GetWidth, &Values::SetWidth},     {&Values::GetSymbol, &Values::SetSymbol},
    {&Values::GetLayer, &Values::SetLayer},     {&Values::GetInheritedTypes, &Values::SetInheritedTypes},
};
// A value of 0xFFFFFFFF would turn into this number when stored and be read back as not set.
constexpr std::int32_t Unset = -1;

constexpr const char* Prefix = "VisProp";

std::string GetPropertyName(int geometryType, unsigned part)
{
    // The dot keeps pairs apart: type 1 with part 12 gives "VisProp1.12", type 11 with part 2
    // gives "VisProp11.2".
    return Prefix + std::to_string(geometryType) + "." + std::to_string(part);
}

} // namespace

// `name` mustn't be null, as a string_view is made from it.
bool KOVIsVisProperty(const char* name) { return std::string_view(name).starts_with(Prefix); }

HRESULT KOVVisPropertiesValues::GetInheritance(unsigned& inherited, KOVVisPropertyType type) const
{
    // Fails for a type other than colour, line type and width, and for one of these three that has
    // no value.
    if (type == KOVVPColor ? !color_ : type == KOVVPLineType ? !lineType_ : type != KOVVPWidth || !width_)
        return E_FAIL;
    // The shift comes before the &, so this picks the bit whose number is `type`.
    inherited = inheritedTypes_ >> type & 1;
    return S_OK;
}

void KOVVisPropertiesValues::SetInheritance(unsigned inherited, KOVVisPropertyType type)
{
    // The bit can be set before there is a value, but GetInheritance doesn't report it until there
    // is one.
    const unsigned bit = 1u << type;
    inheritedTypes_ = inherited ? inheritedTypes_ | bit : inheritedTypes_ & ~bit;
}

void KOVVisPropertiesValues::Merge(const KOVVisPropertiesValues& other, KOVVisPropertyType type)
{
    auto take = [](auto& mine, const auto& theirs) {
        if (theirs) mine = theirs;
    };
    const bool all = type == KOVVPAllLineProperties;
    // The inheritance bit travels with its value: a width of 3 that is inherited, merged with a
    // width of 5 that isn't, gives 5 and a cleared bit. Without a width in `other`, both stay.
    for (KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth})
        if (unsigned inherited = 0; (all || type == each) && Succeeded(other.GetInheritance(inherited, each)))
            SetInheritance(inherited, each);
    // Opacity goes along with the colour. Symbol and layer aren't covered by
    // KOVVPAllLineProperties and need their own type.
    if (all || type == KOVVPColor || type == KOVVPFill) take(color_, other.color_), take(opacity_, other.opacity_);
    if (all || type == KOVVPLineType) take(lineType_, other.lineType_);
    if (all || type == KOVVPWidth) take(width_, other.width_);
    if (type == KOVVPSymbol) take(symbol_, other.symbol_);
    if (type == KOVVPLayer) take(layer_, other.layer_);
}

void KOVVisPropertiesValues::ApplyTo(KOVGraphicAttributeSet& attributes, KOVVisPropertyType type) const
{
    KOVVisPropertiesValues wanted;
    wanted.Merge(*this, type);
    // The present opacity is passed along, so that a colour without an opacity of its own doesn't
    // change it.
    if (wanted.color_)
        attributes.SetColour(wanted.color_->red, wanted.color_->green, wanted.color_->blue, attributes.GetOpacity());
    if (wanted.opacity_) attributes.SetOpacity(*wanted.opacity_);
    if (wanted.lineType_) attributes.SetLineType(*wanted.lineType_);
    if (wanted.width_) attributes.SetWidth(*wanted.width_);
}

HRESULT KOVReadVisProperties(KOVBaseUnknown* object, int geometryType, unsigned part, KOVVisPropertiesValues& values)
{
    const KOVIProperty_var properties(object);
    if (!properties) return E_FAIL;
    // E_FAIL above means that the object can't keep properties. From here on, nothing stored or
    // something unreadable gives an empty set and S_OK, so a first write can start from it.
    values.Reset();
    CORBAAny kept;
    SEQUENCE_CORBAAny numbers;
    if (Failed(properties->GetValue(GetPropertyName(geometryType, part).c_str(), kept)) || !kept.Extract(numbers))
        return S_OK;
    auto get = [&numbers](std::size_t index) {
        std::int32_t value = Unset;
        if (index < numbers.size()) numbers[index].Extract(value);
        return value;
    };
    // 0xFF8000 is taken apart into 255, 128 and 0.
    if (const std::int32_t colour = get(0); colour != Unset)
        values.SetColor(colour >> 16 & 0xFF, colour >> 8 & 0xFF, colour & 0xFF);
    // Position 0 is the colour, so the index is raised before each use and the first entry of Kept
    // is read from 1.
    std::size_t index = 0;
    for (const auto& each : Kept)
        if (const std::int32_t value = get(++index); value != Unset) (values.*each.set)(unsigned(value));
    return S_OK;
}

HRESULT KOVWriteVisProperties(KOVBaseUnknown* object, int geometryType, unsigned part,
                              const KOVVisPropertiesValues& values)
{
    const KOVIProperty_var properties(object);
    if (!properties) return E_FAIL;
    // A component above 255 would spill into its neighbour's bits. It becomes 0 instead: 300, 10,
    // 10 is kept as 0x000A0A, and a negative int turned unsigned ends as 0 too.
    auto component = [](unsigned value) { return value > 255 ? 0u : value; };
    SEQUENCE_CORBAAny numbers;
    unsigned red = 0, green = 0, blue = 0;
    std::int32_t number = Unset;
    if (Succeeded(values.GetColor(red, green, blue)))
        number = std::int32_t(component(red) << 16 | component(green) << 8 | component(blue));
    // Written even when there is no colour, as Unset, so that the others keep their positions.
    numbers.emplace_back(number);
    for (const auto& each : Kept) {
        unsigned value = 0;
        number = Succeeded((values.*each.get)(value)) ? std::int32_t(value) : Unset;
        numbers.emplace_back(number);
    }
    return properties->SetValue(GetPropertyName(geometryType, part).c_str(), numbers);
}

HRESULT KOVExtIVisProperties::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                               int geometryType, unsigned part, int)
{
    KOVVisPropertiesValues kept;
    if (const HRESULT read = KOVReadVisProperties(this, geometryType, part, kept); Failed(read)) return read;
    // A field missing in `values` leaves the stored one alone, so nothing can be unset this way.
    kept.Merge(values, type);
    return KOVWriteVisProperties(this, geometryType, part, kept);
}

HRESULT KOVExtIVisProperties::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                               int geometryType, unsigned part, int)
{
    // Fields outside `type` stay as they are, so a caller can gather several types in one set.
    // With only a width of 3 stored, KOVVPWidth gives 3 and KOVVPColor the standard black.
    GetStandardProperties(values, type, geometryType);
    KOVVisPropertiesValues kept;
    if (Succeeded(KOVReadVisProperties(this, geometryType, part, kept))) values.Merge(kept, type);
    return S_OK;
}

HRESULT KOVExtIVisProperties::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int)
{
    // Opacity and symbol have no standard value and may stay unset.
    KOVVisPropertiesValues standard;
    standard.SetColor(0, 0, 0);
    standard.SetLineType(1);
    standard.SetWidth(1);
    standard.SetLayer(0);
    values.Merge(standard, type);
    return S_OK;
}

HRESULT KOVExtIVisProperties::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                                                 unsigned& part)
{
    geometryType = type == KOVVPLayer ? KOVGeometryNone : KOVGeometryLine;
    part = KOVPartWhole;
    return S_OK;
}

HRESULT KOVExtIVisProperties::IsGeomTypeDefined(int& geometryType)
{
    // No drawable geometry is accepted here, so KOVExtIVisu leaves lines, fills and symbols as
    // they were built.
    return geometryType == KOVGeometryNone ? S_OK : E_FAIL;
}
