// The frame around the selected characters, which is a property of theirs, and that of the whole text, a feature.
#include "KOVAnnFrameFactory.h"
#include "KOVAnnLeaderOwner.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnTextPropertiesBaseAdapter.h"
#include "KOVAnnVariableFrames.h"
#include "KOVCheck.h"
#include "KOVDrwTextGroup.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVISpecObject.h"
#include "KOVNewFeature.h"
#include "KOVOmbSessionRecorder.h"

using Adapter = KOVAnnTextPropertiesBaseAdapter;

bool Adapter::HasSelection(const KOVIDrwSubString_var& characters)
{
    int start = 0, end = 0;
    // A caret, with a start and an end of 0, counts as a selection too. Only 0 and 0, or a failed
    // read, does not.
    return Succeeded(characters->GetSelection(start, end, 0)) && (start || end);
}

// Decides for the whole class whether frame calls go to the characters or to the global frame.
// Where frames around characters are not authorized, a selection is ignored and the global frame
// is used.
bool Adapter::FramesSelection()
{
    const KOVIDrwSubString_var characters(this);
    return IsSubFrameAuthorized() && characters && HasSelection(characters);
}

/// A kind with a single type of frame has that, whatever the text holds.
bool Adapter::HasOneFrameType(KOVDrwFrameType& type)
{
    KOVListVal<KOVDrwFrameType> types;
    GetSupportedFrameTypes(types);
    if (types.Size() != 1) return false;
    // The list counts from 1, so this is its first entry. With none or several types the argument
    // stays unchanged.
    type = types[1];
    return true;
}

HRESULT Adapter::GetFrameType(KOVDrwFrameType& type)
{
    // KOV_S_NOTHANDLED tells the caller that the type is fixed, although the argument is filled.
    if (HasOneFrameType(type)) return KOV_S_NOTHANDLED;
    if (!KOVIDrwSubString_var(this)) return E_FAIL;
    if (FramesSelection()) {
        int stored = KOVFrameNone;
        const HRESULT result = GetParameter(PropertyFrame, stored);
        type = KOVDrwFrameType(stored);
        return result;
    }
    const KOVIDrwText_var text(this);
    if (!text) return E_FAIL;
    const KOVIDrwAnnFrame_var frame = text->GetGlobalFrame();
    // A text without a global frame is a normal case: it answers KOVFrameNone with S_OK.
    type = frame ? frame->GetType() : KOVFrameNone;
    return S_OK;
}

HRESULT Adapter::GetFrameName(KOVUnicodeString& name)
{
    KOVDrwFrameType type = KOVFrameNone;
    const KOVIDrwSubString_var characters(this);
    const bool isFixed = HasOneFrameType(type);
    if (isFixed || FramesSelection()) {
        const HRESULT result = GetFrameType(type);
        // Fixed frames and frames around characters are known by type only, so their name comes
        // from a table. A global frame carries its own name.
        const char* const known = KOVGetVariableFrameName(type);
        if (!known) {
            KOVCheckMessage("");
            return E_FAIL;
        }
        name = known;
        return result;
    }
    const KOVIDrwText_var text(this);
    if (!characters || !text) return E_FAIL;
    // This is the answer for a text without a global frame.
    name = "NoFrame";
    if (const KOVIDrwAnnFrame_var frame = text->GetGlobalFrame()) frame->GetFrameName(name);
    return S_OK;
}

HRESULT Adapter::SetFrameName(const KOVUnicodeString& name)
{
    const KOVIDftAnnDataFromStd_var standard = KOVAnnModelToolbox::GetStandardData(this);
    int type = KOVFrameNone;
    if (!standard || !KOVCheckSuccess(standard->GetFrameTypeFromName(name, type))) return E_UNEXPECTED;
    // The name goes along with the type, so SetFrame compares names and can change between two
    // frames of the same type.
    return SetFrame(KOVDrwFrameType(type), name);
}

/// Without a name, the frame is the first of its type in the standard.
HRESULT Adapter::SetFrame(KOVDrwFrameType type, KOVUnicodeString name)
{
    const KOVIDrwSubString_var characters(this);
    const KOVIDrwText_var text(this);
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(characters) || !KOVCheckHandle(text) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;

    // Asked once, because the answer governs both which types are authorized and where the frame
    // goes.
    const bool onSelection = FramesSelection();
    if (!IsFrameTypeAuthorized(type, onSelection)) return E_INVALIDARG;
    // Characters take only KOVFrameNone or a character frame, stored as a number. The name plays
    // no part on this path, and the global frame stays as it is.
    if (onSelection)
        return type == KOVFrameNone || KOVIsCharacterFrame(type) ? characters->SetParameter(PropertyFrame, int(type))
                                                                 : E_INVALIDARG;

    KOVIDrwAnnFrame_var frame = text->GetGlobalFrame();
    if (frame) {
        KOVUnicodeString present;
        frame->GetFrameName(present);
        // Without a name, a frame of the right type is kept even if it is not the first of that
        // type. With a name, only an equal name counts as unchanged.
        if (name.IsEmpty() ? frame->GetType() == type : present == name) return S_OK;
    } else if (type == KOVFrameNone) {
        return S_OK;
    }
    if (name.IsEmpty()) {
        const KOVIDftAnnDataFromStd_var standard = KOVAnnModelToolbox::GetStandardData(this);
        // An existing frame gets here for KOVFrameNone as well: it is not detached but takes the
        // name that the standard gives for that type.
        if (!standard || !KOVCheckSuccess(standard->GetFrameNameFromType(type, name))) return E_UNEXPECTED;
    }

    // Made before the frame changes and used by TakeAlong after it, so both calls must stay on
    // their side of the change.
    const KOVStraightPieces pieces(this);
    // A feature is created only if the text has no frame yet. Keep is reached once the frame has
    // been given to the text; the early return below leaves without it.
    KOVNewFeature made(frame ? nullptr : KOVAnnFrameFactory::CreateFrame(container));
    if (frame) {
        ChangeGlobalFrame([&name](KOVIDrwAnnFrame& changed) { return changed.SetFrameName(name); });
    } else {
        frame = made.Get();
        if (!KOVCheckHandle(frame)) return E_UNEXPECTED;
        frame->SetFrameName(name);
        text->SetGlobalFrame(frame);
    }
    // Anything but S_OK, even another success code, is reported as E_UNEXPECTED. The new frame
    // stays in place all the same.
    const bool isDone = KOVCheckTrue(DoSpecificAfterFrameChanged() == S_OK);
    pieces.TakeAlong();
    made.Keep();
    return isDone ? S_OK : E_UNEXPECTED;
}

// --- undo

HRESULT Adapter::ChangeGlobalFrame(const std::function<HRESULT(KOVIDrwAnnFrame&)>& change)
{
    const KOVIDrwAnnotationComponent_var component(this);
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(component) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVIContainer_var container = feature->GetFeatContainer();
    if (!KOVCheckHandle(container)) return E_UNEXPECTED;
    const KOVIDrwAnnFrame_var frame = component->GetGlobalFrame();
    if (!frame) return E_FAIL;
    // Recorded on both sides of the change, because undo runs backwards: this record then comes
    // last, after the frame is restored, while on redo the second one comes last. With only one,
    // the picture would be made too early in one direction.
    ManageUndoRedoForFrame(container, feature);
    const HRESULT result = change(*frame);
    ManageUndoRedoForFrame(container, feature);
    return result;
}

namespace {

/// Has the picture of a text made anew, because undo and redo change the frame and not the text.
class KOVAnnFrameModifMemento : public KOVOmbUndoRedoMemento {
public:
    explicit KOVAnnFrameModifMemento(const KOVBaseUnknown_WR& text) : text_(text) {}
    int Undo() override { return Dispatch(); }
    int Redo() override { return Dispatch(); }

private:
    int Dispatch()
    {
        // The text may be gone by the time of an undo, in which case there is nothing to draw and
        // the step still returns 0.
        if (const KOVBaseUnknown_var text = text_.Get()) KOVAnnModelToolbox::DispatchModify(text.GetObject());
        return 0;
    }

    const KOVBaseUnknown_WR text_;
};

class KOVAnnFrameModifMementoFactory : public KOVOmbUndoRedoMementoFactory {
    KOV_CLASS(KOVAnnFrameModifMementoFactory, KOVOmbUndoRedoMementoFactory)
public:
    explicit KOVAnnFrameModifMementoFactory(const KOVBaseUnknown_WR& text) : text_(text) {}
    // Each call hands out a new memento for the same text.
    int CreateMemento(KOVOmbUndoRedoMemento_var& memento) override
    {
        memento = new KOVAnnFrameModifMemento(text_);
        return 0;
    }

private:
    const KOVBaseUnknown_WR text_;
};

} // namespace

// Without a container or a text nothing is recorded and no error is raised.
void Adapter::ManageUndoRedoForFrame(const KOVIContainer_var& container, const KOVISpecObject_var& text)
{
    if (container && text)
        KOVOmbSessionRecorder(container).RecordMemento(new KOVAnnFrameModifMementoFactory(KOVBaseUnknown_WR(text)));
}
