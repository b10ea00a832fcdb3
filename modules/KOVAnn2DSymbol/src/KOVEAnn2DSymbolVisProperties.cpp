/*
 * Reads and writes the graphic properties of a 2D symbol. Both directions look for label instances
 * in the symbol first; if there are some, these are read or written in its place, and after a
 * write the symbol takes over their look. Without instances, the symbol's own properties are used.
 * Line properties marked as handed down are then written to the frame as well, and reading
 * compares symbol and frame to tell whether they still agree. A second adapter serves clients that
 * know only lines, and its writing goes through the first.
 */
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnVisPropertiesAdapter.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnLabelInstanceModel.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIVisProperties.h"
#include "KOVRevision.h"
#include "KOVSymbolFrame.h"
#include "KOVVisManager.h"
#include "TIEKOVILineicGraphicProperties.h"
#include <array>
#include <optional>

KOVIVisProperties_var KOVGetFrameLines(KOVBaseUnknown* symbol)
{
    const KOVIDrwAnnotationComponent_var component(symbol);
    const KOVIDrwAnnFrame_var frame = KOVCheckHandle(component) ? component->GetGlobalFrame() : nullptr;
    const KOVIVisProperties_var lines = frame;
    // A symbol without a frame is a normal case and gives null without a failed check. A frame
    // that has no graphic properties is reported by KOVCheckHandle. A frame of type none still
    // gives its lines, so a caller that needs a visible one has to test the type.
    return !frame || KOVCheckHandle(lines) ? lines : nullptr;
}

namespace {

/// Colour, line type and width as one property, which only says what is handed down.
constexpr KOVVisPropertyType LineGroup{5};
/// Writing it doesn't set a label apart from its definition, and neither does its layer.
constexpr KOVVisPropertyType PlainOfInstance{8};

// False for KOVVPAllLineProperties and LineGroup, which GetStandardProperties therefore tests
// separately.
bool IsLineProperty(KOVVisPropertyType type)
{
    return type == KOVVPColor || type == KOVVPLineType || type == KOVVPWidth;
}
/// A colour, line type or width; none for any other property, and where it isn't set.
std::optional<std::array<unsigned, 3>> GetLineValue(const KOVVisPropertiesValues& values, KOVVisPropertyType type)
{
    // A colour fills three places, a line type or width the first, and the rest stay 0. Values of
    // one type can so be compared as whole arrays: a width of 4 is {4, 0, 0}.
    std::array<unsigned, 3> value{};
    const HRESULT result = type == KOVVPColor      ? values.GetColor(value[0], value[1], value[2])
                           : type == KOVVPLineType ? values.GetLineType(value[0])
                           : type == KOVVPWidth    ? values.GetWidth(value[0])
                                                   : E_FAIL;
    return Succeeded(result) ? std::optional(value) : std::nullopt;
}

/// The look of a 2D symbol is that of the label instances in it, or else its own. What it hands down to all that lies
/// in it also goes to its frame, which may be given another look afterwards.
class KOVEAnn2DSymbolVisProperties : public KOVExtIVisProperties {
public:
    using KOVExtIVisProperties::KOVExtIVisProperties;

    HRESULT SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType,
                             unsigned part, int option) override;
    /// KOV_S_NOVALUE, and the symbol's value, when the frame has another one.
    HRESULT GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType, unsigned part,
                             int option) override;
    HRESULT GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type, int geometryType) override;
    HRESULT GetSubTypeFromPath(const KOVPathElement&, KOVVisPropertyType type, int& geometryType,
                               unsigned& part) override
    {
        // The group has no place of its own here, so it is given that of the colour.
        if (Failed(KOVGetPlaceOfProperty(type == LineGroup ? KOVVPColor : type, geometryType, part))) return E_FAIL;
        geometryType = GetOwnType(geometryType);
        return S_OK;
    }
    HRESULT IsGeomTypeDefined(int& geometryType) override
    {
        // KOVGeometryLine is refused here, although reading and writing accept it and turn it into
        // the symbol type.
        return geometryType == KOVGeometryNone || geometryType == KOVGeometrySymbol ? S_OK : E_FAIL;
    }

private:
    static int GetOwnType(int geometryType)
    {
        // A symbol keeps under its own type what clients ask of it as a line; other types pass
        // unchanged.
        return geometryType == KOVGeometryLine ? int(KOVGeometrySymbol) : geometryType;
    }
    HRESULT ListInstances(KOVListValKOVBaseUnknown_var& instances)
    {
        const KOVIAnn2DSymbol_var symbol(this);
        // An object that isn't a 2D symbol gives S_OK and an empty list, and the callers go on
        // with its own properties.
        return symbol ? symbol->ListLabelInstances(instances) : S_OK;
    }
};

HRESULT KOVEAnn2DSymbolVisProperties::GetPropertiesAtt(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                       int geometryType, unsigned part, int option)
{
    KOVListValKOVBaseUnknown_var instances;
    HRESULT result = ListInstances(instances);
    // The instances write into the same values one after the other, so the last one that has
    // properties decides both the values and the result.
    for (const KOVIVisProperties_var instance : instances)
        if (instance) result = instance->GetPropertiesAtt(values, type, GetOwnType(geometryType), KOVPartWhole, option);
    // The test is on the list, not on whether an instance answered: with instances, the symbol's
    // own properties are never consulted.
    if (!instances.IsEmpty()) return result;

    result = KOVExtIVisProperties::GetPropertiesAtt(values, type, GetOwnType(geometryType), KOVPartWhole, option);
    // Empty for other properties and where the symbol has no value; there is nothing to compare
    // with the frame then.
    const auto own = GetLineValue(values, type);
    if (part == KOVPartFont || !own) return result;
    const KOVIVisProperties_var lines = KOVGetFrameLines(this);
    const KOVIDrwAnnFrame_var frame = lines;
    if (!frame || frame->GetType() == KOVFrameNone) return result;
    // Kept apart, so that values still holds what the symbol has when KOV_S_NOVALUE is returned.
    KOVVisPropertiesValues ofFrame;
    if (!KOVCheckSuccess(lines->GetPropertiesAtt(ofFrame, type, KOVGeometryLine))) return E_UNEXPECTED;
    // A symbol of width 2 with a frame of width 4 compares {2, 0, 0} with {4, 0, 0} and gives
    // KOV_S_NOVALUE. So does a frame for which no value is set.
    return GetLineValue(ofFrame, type) == own ? result : KOV_S_NOVALUE;
}

HRESULT KOVEAnn2DSymbolVisProperties::SetPropertiesAtt(const KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                       int geometryType, unsigned part, int option)
{
    // Taken before the instances are written, to find out afterwards whether the symbol changed
    // with them.
    const std::uint64_t before = KOVGetRevision(this);
    KOVListValKOVBaseUnknown_var instances;
    HRESULT result = ListInstances(instances);
    for (const KOVIVisProperties_var instance : instances) {
        if (!instance) continue;
        result = instance->SetPropertiesAtt(values, type, GetOwnType(geometryType), KOVPartWhole, option);
        // A failed write, a plain property and a layer don't mark the instance as overloaded; the
        // loop goes on with the next one.
        if (Failed(result) || type == PlainOfInstance || type == KOVVPLayer) continue;
        const KOVIAnnLabelInstanceModel_var model = instance;
        if (!KOVCheckHandle(model)) return E_UNEXPECTED;
        bool isOverloaded = false;
        model->GetOverloaded(isOverloaded);
        if (!isOverloaded) model->SetOverloaded(true);
    }
    if (!instances.IsEmpty()) {
        if (KOVGetRevision(this) != before) KOVVisManager::TakeLook(this); // which hands it down
        return result;
    }

    KOVExtIVisProperties::SetPropertiesAtt(values, type, GetOwnType(geometryType), KOVPartWhole, option);
    const KOVIAnnSymbolModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    // Follows the write of the symbol's own properties, so that it finds the new ones. Its result
    // is the one returned.
    result = model->UpdateForLabelImport();
    // A change for the font leaves the frame alone, as GetPropertiesAtt leaves it out of the
    // comparison for that part.
    const KOVIVisProperties_var frame = part == KOVPartFont ? nullptr : KOVGetFrameLines(this);
    for (const KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth}) {
        unsigned isHandedDown = 0;
        const bool isSet = type == each || type == KOVVPAllLineProperties;
        // Each property is judged by itself. With KOVVPAllLineProperties and only the colour
        // marked as handed down, the frame gets the colour and keeps its line type and width.
        if (frame && isSet && Succeeded(values.GetInheritance(isHandedDown, each)) && isHandedDown &&
            !KOVCheckSuccess(frame->SetPropertiesAtt(values, each, KOVGeometryLine)))
            return E_UNEXPECTED;
    }
    return result;
}

HRESULT KOVEAnn2DSymbolVisProperties::GetStandardProperties(KOVVisPropertiesValues& values, KOVVisPropertyType type,
                                                            int geometryType)
{
    const bool isOfLine = type == KOVVPAllLineProperties || IsLineProperty(type);
    if (geometryType != KOVGeometrySymbol || (!isOfLine && type != LineGroup))
        return KOVExtIVisProperties::GetStandardProperties(values, type, geometryType);
    // The base class fills in the values, but its result is replaced by KOV_S_STANDARDVALUES
    // below.
    if (isOfLine) KOVExtIVisProperties::GetStandardProperties(values, type, geometryType);
    // The group carries no values, only whether they are handed down, and by default they are not.
    if (type == LineGroup)
        for (const KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth}) values.SetInheritance(0, each);
    return KOV_S_STANDARDVALUES;
}

/// The same for those who only know lines.
class KOVEAnn2DSymbolLines : public KOVExtILineicGraphicProperties {
public:
    using KOVExtILineicGraphicProperties::KOVExtILineicGraphicProperties;

protected:
    KOVVisPropertiesValues Read() override
    {
        // The symbol goes in first, so that it is itself the last entry when no instance follows.
        KOVListValKOVBaseUnknown_var shown{GetImpl()};
        if (const KOVIAnn2DSymbol_var symbol{this}) symbol->ListLabelInstances(shown);
        KOVVisPropertiesValues values;
        // Lists count from 1, so this is the last entry, matching GetPropertiesAtt, where the last
        // instance decides. Behind the symbol and two instances, Size() is 3 and the second
        // instance is read.
        KOVReadVisProperties(shown[shown.Size()].GetObject(), KOVGeometrySymbol, KOVPartWhole, values);
        return values;
    }
    /// Without lines of its own, a symbol has something to show only in what it hands down.
    void Write(const KOVVisPropertiesValues& values) override
    {
        KOVVisPropertiesValues handedDown = values;
        for (const KOVVisPropertyType each : {KOVVPColor, KOVVPLineType, KOVVPWidth})
            handedDown.SetInheritance(1, each);
        const KOVIVisProperties_var symbol(this);
        // Goes through the interface, so that instances and frame are served as for other clients.
        // The marks set above make the frame take the three properties.
        if (symbol) symbol->SetPropertiesAtt(handedDown, KOVVPAllLineProperties, KOVGeometryLine);
    }
};

} // namespace

KOV_BOA(KOVIVisProperties, KOVEAnn2DSymbolVisProperties, "DrwAnnSymbol")
KOV_TIE(KOVILineicGraphicProperties, KOVEAnn2DSymbolLines, "DrwAnnSymbol")
