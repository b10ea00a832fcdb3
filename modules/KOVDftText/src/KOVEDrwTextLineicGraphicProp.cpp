/*
 * Lets the general commands for line colour, thickness and type work on a text's frame and
 * leaders. Setters do nothing unless the text is taken as a whole; then they go through the base
 * class, and Write puts the values on both parts. Getters start from what the base class reads and
 * turn to the frame where that is not enough. Colour needs agreement between frame and leaders,
 * while thickness and line type fall back on the frame and then on 1.
 */
#include "KOVBinding.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwSubString.h"
#include "KOVIVisProperties.h"
#include "TIEKOVILineicGraphicProperties.h"
#include <tuple>

namespace {

using Properties = KOVILineicGraphicProperties_var;
using Colour = std::tuple<int, int, int>;

/// The lines of a text are its frame and its leaders. While characters are selected, the look is theirs.
class KOVEDrwTextLineicGraphicProp : public KOVExtILineicGraphicProperties {
public:
    using KOVExtILineicGraphicProperties::KOVExtILineicGraphicProperties;
    using Base = KOVExtILineicGraphicProperties;

    void SetColor(int red, int green, int blue) override
    {
        if (IsWholeText()) Base::SetColor(red, green, blue);
    }
    /// The one that its frame and leaders share.
    bool GetColor(int& red, int& green, int& blue) override
    {
        red = green = blue = 0;
        const bool hasOwn = Base::GetColor(red, green, blue); // that of the leaders
        const Properties frame = IsWholeText() ? GetFrameProperties() : nullptr;
        const KOVIDrwEltWithLeader_var element(this);
        const bool hasLeaders = element && element->GetNbLeader() > 0;
        // Without a frame to compare, what the base read stands. A whole text with leaders counts
        // as having a colour even if the base says no.
        if (!frame) return hasOwn || (IsWholeText() && hasLeaders);
        // The leaders' colour is copied here, before the output variables are overwritten below.
        const Colour ofFrame = GetColour(frame), ofLeaders(red, green, blue);
        const bool isShared = !hasLeaders || ofFrame == ofLeaders;
        // A red frame with blue leaders shares nothing: the result is 0, 0, 0 and false. Without
        // leaders the frame's colour is enough.
        std::tie(red, green, blue) = isShared ? ofFrame : Colour();
        return isShared;
    }

    void SetThickness(int thickness) override
    {
        if (IsWholeText()) Base::SetThickness(thickness);
    }
    int GetThickness() override { return Get(Base::GetThickness(), &KOVILineicGraphicProperties::GetThickness); }
    void SetLineType(int lineType) override
    {
        if (IsWholeText()) Base::SetLineType(lineType);
    }
    int GetLineType() override { return Get(Base::GetLineType(), &KOVILineicGraphicProperties::GetLineType); }

protected:
    /// Both for the frame and for the leaders.
    void Write(const KOVVisPropertiesValues& values) override
    {
        const KOVIVisProperties_var text(this);
        for (const unsigned part : {KOVPartLeaders, KOVPartBody})
            if (text) text->SetPropertiesAtt(values, KOVVPAllLineProperties, KOVGeometryLine, part);
    }

private:
    bool IsWholeText()
    {
        const KOVIDrwSubString_var subString(this);
        int start = 0, end = 0;
        // A failed call is the sign that no characters are selected. A text without this interface
        // does not count as whole, so its setters do nothing.
        return subString && Failed(subString->GetSelection(start, end, 0));
    }
    Properties GetFrameProperties()
    {
        const KOVIDrwAnnotationComponent_var text(this);
        return text ? Properties(text->GetGlobalFrame()) : nullptr;
    }
    int Get(int own, int (KOVILineicGraphicProperties::*get)())
    {
        // 0 means that the base found no value. Then the frame decides, with 1 as the least: own 0
        // and frame 4 give 4, own 0 and frame 0 give 1. The result is never 0.
        if (own != 0) return own;
        const Properties frame = IsWholeText() ? GetFrameProperties() : nullptr;
        return frame ? std::max((*frame.*get)(), 1) : 1;
    }
    static Colour GetColour(const Properties& properties)
    {
        int red = 0, green = 0, blue = 0;
        properties->GetColor(red, green, blue);
        return {red, green, blue};
    }
};

} // namespace

KOV_TIE(KOVILineicGraphicProperties, KOVEDrwTextLineicGraphicProp, "DrwText")
