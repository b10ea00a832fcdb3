// What texts answer where all annotations are asked: by editors, for their frame and by their leaders.
#include "KOVAnnReference.h"
#include "KOVAnnSpecificLeadersAnchorAdapt.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVEDftAnnEltWithLeaderExt.h"
#include "KOVEDrwAnnotationEditor.h"
#include "KOVExtIAnnElementWithFrame.h"
#include "KOVIDftComplexText.h"
#include "KOVIDrwPrivateText.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVISpecObject.h"
#include <cmath>

namespace {

class KOVDrwTextExtIComplexText : public KOVIDftComplexText {
public:
    using KOVIDftComplexText::KOVIDftComplexText;
    // Writes through the text's own interface, as the application facade does, so both ways of
    // setting a string end in the same call.
    HRESULT SetString(const KOVUnicodeString& string) override
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->SetStringAt(string, 0, 1) : E_UNEXPECTED;
    }
    HRESULT GetString(KOVUnicodeString& string) override
    {
        const KOVIDrwText_var text(this);
        return KOVCheckHandle(text) ? text->GetStringAt(string, 0, 0) : E_UNEXPECTED;
    }
};

// --- frame

/// The frame of the whole text can't be edited while some of its characters are selected.
bool HasNoSelection(KOVBaseUnknown* text)
{
    // A text without this interface counts as having a selection, so the frame stays locked.
    const KOVIDrwSubString_var selection(text);
    if (!KOVCheckHandle(selection)) return false;
    int start = 0, end = 0;
    // The result isn't looked at: if the call leaves both numbers alone, they are 0 and mean no
    // selection. A selection from 0 to 4 gives false because its end is not 0.
    selection->GetSelection(start, end, 0);
    return !start && !end;
}

class KOVEDrwTextAnnEditor : public KOVEDrwAnnotationEditor {
public:
    using KOVEDrwAnnotationEditor::KOVEDrwAnnotationEditor;
    // Uses the same test as KOVEDrwTextAnnEltWithFrame below, so that the editor offers fill and
    // margin exactly when the element says it supports them. Change both together.
    bool IsFrameFillAuthorized() override { return HasNoSelection(this); }
    bool IsFrameMarginAuthorized() override { return HasNoSelection(this); }
};

class KOVEDrwTextAnnEltWithFrame : public KOVExtIAnnElementWithFrame {
public:
    using KOVExtIAnnElementWithFrame::KOVExtIAnnElementWithFrame;
    bool IsFrameFillSupported() override { return HasNoSelection(this); }
    bool IsFrameMarginSupported() override { return HasNoSelection(this); }
};

// --- leaders

class KOVEDrwTextDftElementWithLeader : public KOVEDftAnnEltWithLeaderExt {
public:
    using KOVEDftAnnEltWithLeaderExt::KOVEDftAnnEltWithLeaderExt;

    /// Leaders of a cell would be drawn in the table's own frame, far from their heads. Tables have leaders for rows.
    HRESULT AddLeader(int anchor, const KOVMathPoint2D& head, KOVIDftLeader_var& leader, KOVSymbolType symbol) override
    {
        const KOVISpecObject_var text(this);
        // Asked before the base class is called, so nothing has been added when a cell refuses. A
        // text whose father is not a table, or that has none, goes on to the base.
        if (text && KOVIDrwTable_var(text->GetFather())) return E_NOTIMPL;
        return KOVEDftAnnEltWithLeaderExt::AddLeader(anchor, head, leader, symbol);
    }

protected:
    bool IsAReferenceForProxy() override { return KOVIsReferenceForProxy(this); }
};

class KOVEDrwTextAnnLeadersAnchor : public KOVAnnSpecificLeadersAnchorAdapt {
public:
    using KOVAnnSpecificLeadersAnchorAdapt::KOVAnnSpecificLeadersAnchorAdapt;

    HRESULT GetNbAnchorPoint(int& count) override
    {
        // The vectors are needed for the call but dropped; the count is what is wanted.
        KOVListValKOVMathDirection2D vectors;
        return GetAnchorVectorsAndNbAnchorPoint(false, vectors, count);
    }
    HRESULT GetLeaderAnchorList(KOVListValKOVBaseUnknown_var& anchors) override
    {
        return DoGetLeaderAnchorList(anchors);
    }
    HRESULT GetAnnVersion(int& version) override
    {
        const KOVIDrwPrivateText_var text(this);
        // Without the private interface the caller's version is left as it was.
        if (!KOVCheckHandle(text)) return E_UNEXPECTED;
        text->GetVersion(version);
        return S_OK;
    }
    HRESULT GetLeaderAnchor(int number, KOVAnnLeaderAnchor_var& anchor) override
    {
        constexpr double DefaultDelta = 3;
        // The default offset goes in with the number; writing an offset is the business of
        // SetLeaderAnchor.
        return DoGetLeaderAnchor(number, DefaultDelta, anchor);
    }
    HRESULT SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor) override;
};

HRESULT KOVEDrwTextAnnLeadersAnchor::SetLeaderAnchor(int number, const KOVAnnLeaderAnchor_var& anchor)
{
    if (!KOVCheckPointer(anchor.Get())) return E_UNEXPECTED;
    // NaN and infinity are refused before anything is stored.
    if (!std::isfinite(anchor->GetDelta())) return E_INVALIDARG;
    int count = 0;
    if (!KOVCheckSuccess(GetNbAnchorPoint(count))) return E_UNEXPECTED;
    // Numbers from -1 up to and including the count pass: with 8 anchor points, -1 to 8. The count
    // has to be read first, as it sets the upper limit and also sizes the value modes below.
    if (number < -1 || number > count) return E_FAIL;
    // The offset is stored before the value mode, so a failure to set the mode leaves the new
    // offset in place.
    SetLeaderAnchorDelta(number, anchor->GetDelta());
    InitAnchorDeltaValMd(count);
    const HRESULT result = SetAnchorDeltaValueMode(number, anchor->GetDeltaValueMode());
    // For -1 the result is E_FAIL even after the steps above have run, so a caller can't tell from
    // it that nothing was changed.
    return Succeeded(result) && number != -1 ? S_OK : E_FAIL;
}

} // namespace

KOV_BOA(KOVIDftComplexText, KOVDrwTextExtIComplexText, "DrwText")
KOV_MASK(KOVIDftComplexText, "AnnViewText", "AnnCalloutText", "AnnDimText", "DftBalloon")
KOV_BOA(KOVIDrwAnnotationEditor, KOVEDrwTextAnnEditor, "DrwText")
KOV_BOA(KOVIAnnElementWithFrame, KOVEDrwTextAnnEltWithFrame, "DrwText")
KOV_BOA(KOVIDftElementWithLeader, KOVEDrwTextDftElementWithLeader, "DrwText")
KOV_BOA(KOVIAnnLeadersAnchor, KOVEDrwTextAnnLeadersAnchor, "DrwText")
