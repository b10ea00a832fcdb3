// The look of a balloon's characters and frame. All characters look the same, whatever is selected.
#include "KOVAnnTextPropertiesAdvancedAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwParmLinksAdapter.h"
#include "KOVDrwTextSubStringAdapter.h"
#include "KOVIDrwTextModelObservable.h"
#include <algorithm>

namespace {

// Both the list offered to callers and the check of a requested type read this array, so a further
// frame needs an entry here and nothing else in this class. The cast is there because a sum of two
// enumerators is no longer of the enumeration's type.
constexpr KOVDrwFrameType Frames[] = {KOVFrameNone, KOVFrameCircle, KOVDrwFrameType(KOVFrameCircle + KOVFrameFixed)};

class KOVDftBalloonTextProperties : public KOVAnnTextPropertiesAdvancedAdapter {
public:
    using KOVAnnTextPropertiesAdvancedAdapter::KOVAnnTextPropertiesAdvancedAdapter;
    HRESULT GetSupportedFrameTypes(KOVListVal<KOVDrwFrameType>& types) override
    {
        types.RemoveAll();
        for (KOVDrwFrameType type : Frames) types.Append(type);
        return KOV_S_NOTHANDLED;
    }

protected:
    bool IsFrameTypeAuthorized(KOVDrwFrameType type, bool onSelection) override
    {
        // A frame surrounds the whole text, so a request for a selection is refused even for a
        // type from the list.
        return !onSelection && std::find(std::begin(Frames), std::end(Frames), type) != std::end(Frames);
    }
    HRESULT DoSpecificAfterFrameChanged() override
    {
        // Observers of the text model learn of the new frame through this call. An object without
        // the interface gives E_UNEXPECTED.
        const KOVIDrwTextModelObservable_var observable(this);
        if (!KOVCheckHandle(observable)) return E_UNEXPECTED;
        observable->NotifyAfterFrameModification();
        return S_OK;
    }
    /// The frame has the colour of the characters.
    HRESULT DoPostProcessForFontColor(unsigned red, unsigned green, unsigned blue, unsigned alpha) override
    {
        return SetFrameColor(red, green, blue, alpha);
    }
};

// Whatever part is selected, a parameter goes to the whole text through SetOnWholeText. Afterwards
// the look of the caret is refreshed, so that it fits the changed characters.
class KOVDftBalloonExtIDrwSubString : public KOVDrwTextSubStringAdapter {
public:
    using KOVDrwTextSubStringAdapter::KOVDrwTextSubStringAdapter;

    HRESULT SetParameter(KOVDrwTextProperty property, const KOVUnicodeString& value) override
    {
        return SetOnWholeText(property, value);
    }
    HRESULT SetParameter(KOVDrwTextProperty property, double value) override { return SetOnWholeText(property, value); }
    HRESULT SetParameter(KOVDrwTextProperty property, int value) override
    {
        // Kerning is turned away here for whole numbers. KOVDrwBalloonExt::DoPreCheckParam refuses
        // it as well, whatever the type of the value.
        return property == PropertyKerning ? E_FAIL : SetOnWholeText(property, value);
    }
    HRESULT SetString(const KOVUnicodeString& characters) override
    {
        // Has to come before the base class sets the characters, or they could go in with an
        // outdated look.
        RefreshCaretLook(); // the whole text may have got another one
        return KOVDrwTextSubStringAdapter::SetString(characters);
    }
    HRESULT SetParameterLink(KOVBaseUnknown* object) override
    {
        // The link is made on the balloon's own parameter links, not on the selected part.
        const KOVIDrwParmLinks_var links(this);
        return KOVCheckHandle(links) ? links->AddParameterLink(object) : E_UNEXPECTED;
    }

private:
    template <class Value> HRESULT SetOnWholeText(KOVDrwTextProperty property, const Value& value)
    {
        const KOVIDrwText_var text(this);
        if (!KOVCheckHandle(text)) return E_UNEXPECTED;
        // The range 0, 0 stands for the whole text. The result is kept aside so that the caret is
        // refreshed after a failure too.
        const HRESULT result = text->SetParameterOnSubString(property, 0, 0, value);
        RefreshCaretLook();
        return result;
    }
};

class KOVEDftBalloonParmLinks : public KOVDrwParmLinksAdapter {
public:
    using KOVDrwParmLinksAdapter::KOVDrwParmLinksAdapter;
    int GetSupportedLinkKinds() override { return KOVLinksToOwnComponent; }
};

} // namespace

KOV_BOA(KOVIDrwTextProperties, KOVDftBalloonTextProperties, "DftBalloon")
KOV_BOA(KOVIDrwSubString, KOVDftBalloonExtIDrwSubString, "DftBalloon")
KOV_BOA(KOVIDrwParmLinks, KOVEDftBalloonParmLinks, "DftBalloon")
