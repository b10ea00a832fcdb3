#pragma once
#include "KOVGraphicAttributeSet.h"
#include "KOVResult.h"
#include <optional>

/// A graphic property or a group of them.
enum KOVVisPropertyType : int {
    KOVVPColor = 0,
    KOVVPFill = 1,
    KOVVPSymbol = 2,
    KOVVPLineType = 3,
    KOVVPWidth = 4,
    KOVVPLayer = 6,
    KOVVPAllLineProperties = 12, ///< colour, line type and width
};

/// Values of graphic properties, each set or not; a read answers E_FAIL, and writes nothing, for one that isn't.
class KOVVisPropertiesValues {
public:
    HRESULT GetColor(unsigned& red, unsigned& green, unsigned& blue) const
    {
        if (!color_) return E_FAIL;
        red = color_->red, green = color_->green, blue = color_->blue;
        return S_OK;
    }
    void SetColor(unsigned red, unsigned green, unsigned blue) { color_ = Color{red, green, blue}; }
    HRESULT GetOpacity(unsigned& opacity) const { return Get(opacity_, opacity); }
    void SetOpacity(unsigned opacity) { opacity_ = opacity; }
    HRESULT GetLineType(unsigned& lineType) const { return Get(lineType_, lineType); }
    void SetLineType(unsigned lineType) { lineType_ = lineType; }
    HRESULT GetWidth(unsigned& width) const { return Get(width_, width); }
    void SetWidth(unsigned width) { width_ = width; }
    HRESULT GetSymbol(unsigned& symbol) const { return Get(symbol_, symbol); }
    void SetSymbol(unsigned symbol) { symbol_ = symbol; }
    HRESULT GetLayer(unsigned& layer) const { return Get(layer_, layer); }
    void SetLayer(unsigned layer) { layer_ = layer; }
    /// Whether all that lies in the object takes over its colour, line type or width.
    HRESULT GetInheritance(unsigned& inherited, KOVVisPropertyType type) const;
    void SetInheritance(unsigned inherited, KOVVisPropertyType type);
    /// The property types that are inherited, a bit for each.
    HRESULT GetInheritedTypes(unsigned& types) const { return types = inheritedTypes_, S_OK; }
    void SetInheritedTypes(unsigned types) { inheritedTypes_ = types; }
    void Reset() { *this = {}; }

    /// Takes over those of another's values that a property type stands for.
    void Merge(const KOVVisPropertiesValues& other, KOVVisPropertyType type);
    /// Writes colour, opacity, line type and width, those that are set and that the property type stands for.
    void ApplyTo(KOVGraphicAttributeSet& attributes, KOVVisPropertyType type = KOVVPAllLineProperties) const;
    bool operator==(const KOVVisPropertiesValues&) const = default;

private:
    struct Color {
        unsigned red, green, blue;
        bool operator==(const Color&) const = default;
    };
    static HRESULT Get(const std::optional<unsigned>& value, unsigned& out)
    {
        if (!value) return E_FAIL;
        out = *value;
        return S_OK;
    }
    std::optional<Color> color_;
    std::optional<unsigned> opacity_, lineType_, width_, symbol_, layer_;
    unsigned inheritedTypes_ = 0;
};
