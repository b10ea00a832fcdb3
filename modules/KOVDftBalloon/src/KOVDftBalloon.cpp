// What is special about a balloon where all texts are asked: as applications, rules, editors and styles see it.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftAnnElementWithStyleAdapt.h"
#include "KOVDrwTextInstanceAdapter.h"
#include "KOVEDrwAnnotationEditor.h"
#include "KOVExtIAnnElementWithFrame.h"
#include "KOVIDftBalloon.h"
#include "KOVIDftText.h"
#include "KOVIDrwText.h"
#include "KOVIVisProperties.h"
#include "TIEKOVIInstance.h"
#include "TIEKOVIInstanceAttributes.h"
#include "TIEKOVIParmPublisher.h"

namespace {

// Holds no string of its own. The methods ask the same object for one of its text interfaces and
// pass the string through, so balloon and text can't differ. An object without that interface
// gives E_UNEXPECTED.
class KOVEDftBalloon : public KOVIDftBalloon {
public:
    using KOVIDftBalloon::KOVIDftBalloon;

    HRESULT GetWideString(std::wstring& string) override
    {
        const KOVIDftText_var text(this);
        return KOVCheckHandle(text) ? text->GetWideString(string) : E_UNEXPECTED;
    }
    HRESULT GetString(KOVUnicodeString& string) override
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->GetStringAt(string, 0, 0) : E_UNEXPECTED;
    }
    HRESULT SetWideString(const wchar_t* string) override
    {
        // Null is turned away before the text is asked for, so the old string stays.
        if (!string) return E_FAIL;
        const KOVIDftText_var text(this);
        return KOVCheckHandle(text) ? text->SetWideString(string) : E_UNEXPECTED;
    }
    HRESULT SetString(const KOVUnicodeString& string) override
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->SetStringAt(string, 0, 1) : E_UNEXPECTED;
    }
};

class KOVEDftBalloonInstance : public KOVDrwTextInstanceAdapter {
public:
    using KOVDrwTextInstanceAdapter::KOVDrwTextInstanceAdapter;

protected:
    // This name differs from "DftBalloon", the type under which the classes are bound at the end.
    // The two aren't interchangeable.
    KOVUnicodeString DoGetTypeName() const override { return "DrwBalloon"; }
    KOVIValue_var DoGetSpecificValue(const KOVUnicodeString& name) override
    {
        return KOVDrwTextInstanceAdapter::DoGetSpecificValue(GetTextName(name));
    }
    HRESULT DoSetSpecificValue(const KOVUnicodeString& name, const KOVIValue_var& value) override
    {
        return KOVDrwTextInstanceAdapter::DoSetSpecificValue(GetTextName(name), value);
    }

private:
    // Reading and writing both translate the name here, so a value written as "BalloonPartName" is
    // read back from the same place, "TextString". Other names pass unchanged: "TextString" itself
    // works too.
    static KOVUnicodeString GetTextName(const KOVUnicodeString& name)
    {
        return name == "BalloonPartName" ? "TextString" : name;
    }
};

// --- a frame that can be filled, without margins

class KOVEDftBalloonAnnEditor : public KOVEDrwAnnotationEditor {
public:
    using KOVEDrwAnnotationEditor::KOVEDrwAnnotationEditor;
    bool IsFrameFillAuthorized() override { return true; }

protected:
    // Succeeds without touching the list, so no zones are added to what the caller passed in.
    HRESULT DoGetAuthorizedApplicationZones(KOVBaseUnknown*, KOVRawCollint&) override { return S_OK; }
};

// The answer on filling must match IsFrameFillAuthorized of the editor above. Change both
// together, or one interface offers what the other denies.
class KOVEDftBalloonAnnEltWithFrame : public KOVExtIAnnElementWithFrame {
public:
    using KOVExtIAnnElementWithFrame::KOVExtIAnnElementWithFrame;
    bool IsFrameFillSupported() override { return true; }
    bool IsFrameMarginSupported() override { return false; }
};

// --- style

class KOVDftBalloonElementWithStyle : public KOVDftAnnElementWithStyleAdapt {
public:
    using KOVDftAnnElementWithStyleAdapt::KOVDftAnnElementWithStyleAdapt;

protected:
    HRESULT GetObjectType(KOVUnicodeString& type) override { return type = "Balloon", S_OK; }
    const char* GetStylePath(const KOVUnicodeString& group) override
    {
        // "DisplayUnit" has no path in a balloon's style. The other groups keep the one of the
        // base class.
        return group == "DisplayUnit" ? nullptr : KOVDftAnnElementWithStyleAdapt::GetStylePath(group);
    }
    /// The colour of the whole balloon comes first, so that the font's own holds.
    HRESULT DoPreProcessForStyle(const KOVIDftStyle_var& style) override
    {
        // Without visual properties there is nothing to colour, and the step ends with
        // E_UNEXPECTED.
        const KOVIVisProperties_var properties(this);
        if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
        SetGraphics(style, properties);
        return S_OK;
    }
    // Left empty on purpose of order: graphics set at this point would come after the font's
    // colour and cover it.
    HRESULT DoPostProcessForStyle(const KOVIDftStyle_var&) override { return S_OK; }
};

} // namespace

// The instance class is tied to three interfaces, so the translated name works through each of
// them.
KOV_BOA(KOVIDftBalloon, KOVEDftBalloon, "DftBalloon")
KOV_TIE(KOVIInstance, KOVEDftBalloonInstance, "DftBalloon")
KOV_TIE(KOVIInstanceAttributes, KOVEDftBalloonInstance, "DftBalloon")
KOV_TIE(KOVIParmPublisher, KOVEDftBalloonInstance, "DftBalloon")
KOV_BOA(KOVIDrwAnnotationEditor, KOVEDftBalloonAnnEditor, "DftBalloon")
KOV_BOA(KOVIAnnElementWithFrame, KOVEDftBalloonAnnEltWithFrame, "DftBalloon")
KOV_BOA(KOVIDftElementWithStyle, KOVDftBalloonElementWithStyle, "DftBalloon")
