/*
 * Reads and writes the colour, layer and line properties of a table in a drawing, and passes them
 * on to its cells where needed. GetSubTypeFromPath finds the part that a property belongs to and
 * turns it into KOVPartFont while cells are selected. SetPropertiesAtt takes that part and writes
 * to the selected cells, to the table, or to the table with all its cells; GetPropertiesAtt reads
 * by the same parts. The base class holds the table's own values and gets KOVPartWhole whenever a
 * part is passed on to it.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVIDftTableEditor.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVTableRange.h"
#include "KOVUpdateRun.h"

namespace {

/// Graphic properties of a table. Its parts are the whole with all cells, the font of the selected cells, and the body
/// without its cells. The colour of a cell is that of its text.
class KOVDftTableVisProp : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;
    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override;
    /// `KOV_S_NOVALUE`, and the table's colour, when a cell of the whole has another one.
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override;
    HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement& path, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override;
    HRESULT IsGeomTypeDefined(int& geometryType) override;

private:
    using Base = KOVExtIVisProperties;
    HRESULT SetOnSelection(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, int option);
    static void SetOnCells(const KOVIDrwTable_var& table, const KOVTableRange& cells,
                           const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, int option);
    bool HasColourOfAllCells(const KOVIDrwTable_var& table, const KOVVisPropertiesValues& values);
};

// --- write

void KOVDftTableVisProp::SetOnCells(const KOVIDrwTable_var& table, const KOVTableRange& cells,
                                    const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                                    int option)
{
    cells.VisitCells<KOVIVisProperties>(table, [&](const KOVIVisProperties_var& cell) {
        cell->SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    });
}

// KOVPartFont goes to SetOnSelection, except for a layer, which is written as for the whole. A
// part other than the font, the whole and the body gives E_FAIL with nothing written.
HRESULT KOVDftTableVisProp::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                             int geometryType, unsigned part, int option)
{
    const KOVUpdateRun run;                  // the table is drawn once
    const bool isLayer = type == KOVVPLayer; // on which a table lies with all its cells, whatever is selected
    if (part == KOVPartFont && !isLayer) return SetOnSelection(values, type, geometryType, option);
    if (part != KOVPartWhole && part != KOVPartBody && part != KOVPartFont) return E_FAIL;
    // Only these cases reach the cells. A colour for KOVPartBody goes past this block and changes
    // the table alone.
    if (isLayer || (part == KOVPartWhole && KOVHoldsColour(type))) {
        const KOVIDrwTable_var table(this);
        if (!KOVCheckHandle(table)) return E_UNEXPECTED;
        SetOnCells(table, KOVTableRange::GetAll(table), values, type, geometryType, option);
    }
    // The table takes the value too, as GetPropertiesAtt compares the cells with it; without this,
    // a table whose cells were all just recoloured could still read as KOV_S_NOVALUE.
    return Base::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
}

/// Selected cells have a colour; the width of lines and what concerns the object are the table's. A line type is
/// refused.
HRESULT KOVDftTableVisProp::SetOnSelection(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                           int geometryType, int option)
{
    // The table's own colour stays as it is, so a later read of the whole gives KOV_S_NOVALUE if a
    // shown cell now differs from it.
    if (KOVHoldsColour(type)) {
        const KOVIDrwTable_var table(this);
        KOVTableRange selected;
        if (!KOVCheckHandle(table) || Failed(selected.ReadSelection(this))) return E_UNEXPECTED;
        SetOnCells(table, selected, values, type, geometryType, option);
        return S_OK;
    }
    int place = 0;
    unsigned whole = 0;
    if (type == KOVVPLineType || Failed(KOVGetPlaceOfProperty(type, place, whole))) return E_FAIL;
    return Base::SetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
}

// --- read

HRESULT KOVDftTableVisProp::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                                             unsigned part, int option)
{
    // The table's own value is read first: it is the answer for a property without colour and for
    // KOVPartBody, and the value that the cells are compared with.
    const HRESULT result = Base::GetPropertiesAtt(values, type, geometryType, KOVPartWhole, option);
    if (!KOVHoldsColour(type)) return result;
    if (part == KOVPartFont) {
        const KOVIDrwTextProperties_var cells(this);
        if (!cells) return result;
        unsigned red = 0, green = 0, blue = 0, alpha = 0;
        const HRESULT read = cells->GetFontColor(red, green, blue, alpha);
        values.SetColor(red, green, blue);
        return read;
    }
    const KOVIDrwTable_var table(this);
    if (part != KOVPartWhole || !table) return result;
    return HasColourOfAllCells(table, values) ? S_OK : KOV_S_NOVALUE;
}

bool KOVDftTableVisProp::HasColourOfAllCells(const KOVIDrwTable_var& table, const KOVVisPropertiesValues& values)
{
    unsigned red = 0, green = 0, blue = 0, own = 0;
    values.GetColor(red, green, blue);
    // Packed so that it can be compared with the colour of a text after a shift by 8, which drops
    // the lowest byte: 0x11223344 and 0x112233FF count as the same.
    EncodeRGB(red, green, blue, own);
    bool isSame = true;
    // The visit has to end at the first false, because a later cell that matches would set isSame
    // again and hide the difference. A text whose uniform is 0 counts as different; a table with
    // no shown cell counts as the same.
    KOVTableRange::GetAll(table).VisitShownCells<KOVIDrwText>(table, [&](const KOVIDrwText_var& text) {
        int packed = 0, uniform = 0;
        text->GetParameterOnSubString(PropertyColor, 0, 0, packed, uniform);
        return isSame = uniform && unsigned(packed) >> 8 == own >> 8;
    });
    return isSame;
}

HRESULT KOVDftTableVisProp::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                  int geometryType)
{
    Base::GetStandardProperties(values, type, geometryType);
    return KOV_S_STANDARDVALUES;
}

// --- places

HRESULT KOVDftTableVisProp::GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                                               unsigned& part)
{
    const HRESULT result = KOVGetPlaceOfProperty(type, geometryType, part);
    const KOVIDftTableEditor_var editor(this);
    if (!KOVCheckHandle(editor)) return E_UNEXPECTED;
    // A selection overrides the part only; geometryType and the result stay those found for the
    // property.
    if (editor->HasSelection()) part = KOVPartFont;
    return result;
}

HRESULT KOVDftTableVisProp::IsGeomTypeDefined(int& geometryType)
{
    return geometryType == KOVGeometryNone || geometryType == KOVGeometryLine ? S_OK : E_FAIL;
}

} // namespace

KOV_BOA(KOVIVisProperties, KOVDftTableVisProp, "DrwTable")
