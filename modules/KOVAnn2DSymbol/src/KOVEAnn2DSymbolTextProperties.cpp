/*
 * Reads and writes the text properties of a 2D symbol, which live in three places. Anchor,
 * blanking, mirroring and scale mode are numbers in the symbol's properties, each described by a
 * Setting that is checked in both directions. Frame type and name belong to a frame feature that
 * is made when first needed, and colour, thickness and line type to the visual properties of the
 * frame's lines. Changing the frame also moves the leaders, in a fixed order: note the pieces,
 * change the frame, update the anchors, take the pieces along.
 */
#include "KOVEAnn2DSymbolTextProperties.h"
#include "CORBAAny.h"
#include "KOVAnnFrameFactory.h"
#include "KOVAnnLeaderAnchor.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnLeadersAnchor.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwAnnotationComponent.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIProperty.h"
#include "KOVISpecObject.h"
#include "KOVIVisProperties.h"
#include "KOVNewFeature.h"
#include "KOVSteps.h"
#include "KOVSymbolFrame.h"

using Properties = KOVEAnn2DSymbolTextProperties;

// --- settings

namespace {

// One stored number: the property it is kept under, the value that holds while nothing is stored,
// and the test for permitted values.
struct Setting {
    const char* property;
    std::uint16_t standard;
    // A plain function pointer, so the lambdas below must not capture anything.
    bool (*isValid)(int value);
};

constexpr bool IsBetween(int value, int least, int most) { return value >= least && value <= most; }
constexpr bool HasAnchorType(int value, KOVDrwAnchorType type)
{
    // An anchor value is its type plus a position. Taking the type off must leave a position from
    // top left to bottom right: KOVAnchorTypeFrame + KOVAnchorTopLeft leaves KOVAnchorTopLeft and
    // passes.
    return IsBetween(value - type, KOVAnchorTopLeft, KOVAnchorBottomRight);
}

// The sum is a constant in a braced initializer, so it compiles only if it fits the 16 bits of
// `standard`.
constexpr Setting Anchor{"AnchorPosition", int{KOVAnchorTypeFrame} + KOVAnchorTopLeft,
                         [](int value) {
                             return HasAnchorType(value, KOVAnchorTypeFrame) ||
                                    HasAnchorType(value, KOVAnchorTypeFrameAndOrigin);
                         }},
    Blanking{"BlankingMode", KOVBlankingOff,
             [](int value) { return IsBetween(value, KOVBlankingOff, KOVBlankingFull); }},
    Mirroring{"MirrorMode", KOVMirroringNone,
              [](int value) { return IsBetween(value, KOVMirroringNone, KOVMirroringBoth); }},
    Scaling{"ScaleMode", KOVScaleNotApplied,
            [](int value) { return IsBetween(value, KOVScaleNotApplied, KOVScaleApplied); }};

// `choice` gets the standard first and so has a usable value on every return. Nothing stored is a
// success with the standard; a stored value of another type or outside the range is an error, also
// with the standard.
template <class Choice> HRESULT Read(KOVBaseUnknown* symbol, const Setting& setting, Choice& choice)
{
    choice = Choice(setting.standard);
    const KOVIProperty_var properties(symbol);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny stored;
    // Anything but S_OK counts as nothing stored.
    if (properties->GetValue(setting.property, stored) != S_OK) return S_OK;
    const std::uint16_t* const value = stored.Get<std::uint16_t>();
    if (!KOVCheckTrue(value && setting.isValid(*value))) return E_UNEXPECTED;
    choice = Choice(*value);
    return S_OK;
}

HRESULT Write(KOVBaseUnknown* symbol, const Setting& setting, int value)
{
    const KOVIProperty_var properties(symbol);
    // The test is made on the full int, before the cast to 16 bits, which would turn 65536 into 0.
    if (!KOVCheckTrue(setting.isValid(value)) || !KOVCheckHandle(properties)) return E_UNEXPECTED;
    return properties->SetValue(setting.property, std::uint16_t(value));
}

} // namespace

HRESULT Properties::GetAnchorPoint(KOVDrwAnchorPoint& anchor) { return Read(this, Anchor, anchor); }

HRESULT Properties::SetAnchorPoint(KOVDrwAnchorPoint anchor)
{
    int position = anchor;
    // Content and letter anchors are stored as frame anchors at the same position:
    // KOVAnchorTypeLetters + KOVAnchorTopLeft becomes KOVAnchorTypeFrame + KOVAnchorTopLeft. The
    // test looks at the original `anchor`, so a value shifted in the first round isn't judged
    // again in the second. Other values go on unchanged, and Write rejects the invalid ones.
    for (const KOVDrwAnchorType type : {KOVAnchorTypeContent, KOVAnchorTypeLetters})
        if (HasAnchorType(anchor, type)) position += KOVAnchorTypeFrame - type;
    return Write(this, Anchor, position);
}

HRESULT Properties::GetBlankingMode(KOVDrwBlankingMode& mode) { return Read(this, Blanking, mode); }
HRESULT Properties::SetBlankingMode(KOVDrwBlankingMode mode) { return Write(this, Blanking, mode); }

HRESULT Properties::GetMirroring(KOVDrwMirroringDefinition& mirroring) { return Read(this, Mirroring, mirroring); }
HRESULT Properties::SetMirroring(KOVDrwMirroringDefinition mirroring)
{
    // Automatic flipping is turned down before anything is checked or stored.
    return mirroring == KOVMirroringAutoFlip ? E_NOTIMPL : Write(this, Mirroring, mirroring);
}

HRESULT Properties::GetScaleMode(KOVDrwScaleMode& mode) { return Read(this, Scaling, mode); }
HRESULT Properties::SetScaleMode(KOVDrwScaleMode mode) { return Write(this, Scaling, mode); }

HRESULT Properties::GetSupportedAnchorTypes(KOVListVal<KOVDrwAnchorType>& types)
{
    // These are the two types the Anchor setting accepts; a change here has to be made there too.
    types = {KOVAnchorTypeFrame, KOVAnchorTypeFrameAndOrigin};
    return S_OK;
}

// --- frame

namespace {

// Getter of the frame as a member pointer, so type and name can share the code below.
template <class Value> using FrameRead = HRESULT (KOVIDrwAnnFrame::*)(Value&);

template <class Value> HRESULT ReadFrame(KOVBaseUnknown* symbol, FrameRead<Value> read, Value& value)
{
    const KOVIDrwAnnotationComponent_var component(symbol);
    if (!KOVCheckHandle(component)) return E_UNEXPECTED;
    const KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    // No frame is a success that leaves `value` alone. Callers must therefore fill in their answer
    // for "no frame" beforehand.
    return !frame || KOVCheckSuccess(((*frame).*read)(value)) ? S_OK : E_UNEXPECTED;
}

/// Gives the symbol another frame, its first one unless that is to be `none`.
template <class Value, class Write>
HRESULT ChangeFrame(KOVBaseUnknown* symbol, const Value& wanted, const Value& none, FrameRead<Value> read, Write write)
{
    const KOVIDrwAnnotationComponent_var component(symbol);
    const KOVISpecObject_var feature(symbol);
    if (!KOVCheckHandle(component) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    // A symbol without a frame that is to have none stays as it is, and no feature is made for it.
    if (!frame && wanted == none) return S_OK;
    // `made` holds a frame only if one had to be created. Keep is called at the very end, so each
    // early return leaves without it.
    KOVNewFeature made(frame ? nullptr : KOVAnnFrameFactory::CreateFrame(feature->GetFeatContainer()));
    if (!frame) {
        frame = made.Get();
        if (!KOVCheckHandle(frame)) return E_UNEXPECTED;
        component->SetGlobalFrame(frame);
    }
    // `present` starts as `none`, which stands if the read doesn't fill it. The setter is called
    // only for a real difference, so a frame that already has the wanted value isn't written to.
    Value present = none;
    ((*frame).*read)(present);
    if (!(present == wanted) && !KOVCheckSuccess(((*frame).*write)(wanted))) return E_UNEXPECTED;
    made.Keep();
    return S_OK;
}

} // namespace

HRESULT Properties::GetFrameType(KOVDrwFrameType& type)
{
    type = KOVFrameNone;
    return ReadFrame(this, &KOVIDrwAnnFrame::GetFrameType, type);
}

HRESULT Properties::GetFrameName(KOVUnicodeString& name)
{
    // Must be the same name SetFrameName passes as `none`; otherwise setting the name just read
    // could create a frame.
    name = "NoFrame";
    return ReadFrame(this, &KOVIDrwAnnFrame::GetFrameName, name);
}

HRESULT Properties::SetFrameType(KOVDrwFrameType type)
{
    // Made before the frame changes, so that it sees the leaders as they are with the old frame.
    const KOVStraightPieces pieces(this);
    HRESULT result =
        ChangeFrame(this, type, KOVFrameNone, &KOVIDrwAnnFrame::GetFrameType, &KOVIDrwAnnFrame::SetFrameType);
    if (Failed(result)) return result;
    // The frame has already changed here. A failure to update the anchors is reported but doesn't
    // undo it, and the pieces are still taken along.
    result = KOVCheckTrue(UpdateLeaderAnchors() == S_OK) ? S_OK : E_UNEXPECTED;
    pieces.TakeAlong();
    return result;
}

HRESULT Properties::SetFrameName(const KOVUnicodeString& name)
{
    // The same order as in SetFrameType: pieces first, then frame, anchors and pieces again.
    const KOVStraightPieces pieces(this);
    HRESULT result = ChangeFrame(this, name, KOVUnicodeString("NoFrame"), &KOVIDrwAnnFrame::GetFrameName,
                                 &KOVIDrwAnnFrame::SetFrameName);
    if (Failed(result)) return result;
    result = KOVCheckTrue(UpdateLeaderAnchors() == S_OK) ? S_OK : E_UNEXPECTED;
    pieces.TakeAlong();
    return result;
}

// Fits the leaders to the frame now in place, so it has to run after ChangeFrame. Both interfaces
// are checked before anything moves.
HRESULT Properties::UpdateLeaderAnchors()
{
    const KOVIDrwEltWithLeader_var element(this);
    const KOVIAnnLeadersAnchor_var anchors(this);
    if (!KOVCheckHandle(element) || !KOVCheckHandle(anchors)) return E_UNEXPECTED;
    bool isExtended = false;
    element->GetExtendedLeaderAnchorPointsAvailability(isExtended);
    // Only with extended anchor points is an anchor with zero offset set first; the leaders are
    // moved to the new frame either way.
    if (isExtended)
        anchors->SetLeaderAnchor(-1, new KOVAnnLeaderAnchor(0, KOVAnnLeaderAnchor::DeltaWithoutViewScale, {0, 0}));
    KOVMoveLeadersToNewFrame(this);
    return S_OK;
}

// --- lines of the frame

namespace {

using Values = KOVVisPropertiesValues;

// The pack follows the getter: three values for a colour, one for a width. Without lines the call
// succeeds and the caller's values stay untouched.
template <class... Value>
HRESULT ReadLines(const KOVIVisProperties_var& lines, KOVVisPropertyType type, HRESULT (Values::*read)(Value&...) const,
                  Value&... value)
{
    if (!lines) return S_OK;
    Values values;
    if (!KOVCheckSuccess(lines->GetPropertiesAtt(values, type, KOVGeometryLine))) return E_UNEXPECTED;
    (values.*read)(value...);
    return S_OK;
}

template <class... Value>
HRESULT WriteLines(const KOVIVisProperties_var& lines, KOVVisPropertyType type, void (Values::*write)(Value...),
                   Value... value)
{
    // With no frame lines there is nothing to write to, and that counts as success.
    if (!lines) return S_OK;
    Values values;
    (values.*write)(value...);
    return KOVCheckSuccess(lines->SetPropertiesAtt(values, type, KOVGeometryLine)) ? S_OK : E_UNEXPECTED;
}

} // namespace

HRESULT Properties::GetFrameColor(unsigned& red, unsigned& green, unsigned& blue, unsigned& alpha)
{
    const KOVIVisProperties_var lines = KOVGetFrameLines(this);
    // Alpha is fixed at 255 whenever there are lines, and SetFrameColor ignores its fourth
    // argument, so an alpha passed there never comes back.
    if (lines) alpha = 255;
    return ReadLines(lines, KOVVPColor, &Values::GetColor, red, green, blue);
}
HRESULT Properties::SetFrameColor(unsigned red, unsigned green, unsigned blue, unsigned)
{
    return WriteLines(KOVGetFrameLines(this), KOVVPColor, &Values::SetColor, red, green, blue);
}
HRESULT Properties::GetFrameThickness(unsigned& thickness)
{
    return ReadLines(KOVGetFrameLines(this), KOVVPWidth, &Values::GetWidth, thickness);
}
HRESULT Properties::SetFrameThickness(unsigned thickness)
{
    return WriteLines(KOVGetFrameLines(this), KOVVPWidth, &Values::SetWidth, thickness);
}
HRESULT Properties::GetFrameLineType(unsigned& lineType)
{
    return ReadLines(KOVGetFrameLines(this), KOVVPLineType, &Values::GetLineType, lineType);
}
HRESULT Properties::SetFrameLineType(unsigned lineType)
{
    return WriteLines(KOVGetFrameLines(this), KOVVPLineType, &Values::SetLineType, lineType);
}

// --- refresh

HRESULT Properties::Refresh(KOVDrwRefreshContext)
{
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    // The feature is built before the model is updated for the label import. Nothing returned by
    // KOVGoesWell is looked at, so it doesn't decide whether the update runs.
    KOVGoesWell([&] { feature->Build(); });
    const KOVIAnnSymbolModel_var model(this);
    if (!KOVCheckHandle(model)) return E_UNEXPECTED;
    model->UpdateForLabelImport();
    return S_OK;
}

KOV_BOA(KOVIDrwTextProperties, KOVEAnn2DSymbolTextProperties, "DrwAnnSymbol")
