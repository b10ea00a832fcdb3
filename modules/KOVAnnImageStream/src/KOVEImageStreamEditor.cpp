/*
 * Passes the calls of an editor on to the KOVIAnnImageStream of the same feature. Getters go
 * through Ask, which does no more than that; setters and Reset go through Change, which also
 * dispatches the modification. The editor holds no values of its own, so an answer is what the
 * stream says at that moment.
 */
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAnnImageStream.h"
#include "KOVIAnnImageStreamEditor.h"

namespace {

class KOVEImageStreamEditor : public KOVIAnnImageStreamEditor {
public:
    using KOVIAnnImageStreamEditor::KOVIAnnImageStreamEditor;
    using Stream = KOVIAnnImageStream;

    HRESULT SetImage(const KOVBaseUnknown_var& picture) override { return Change(&Stream::SetImage, picture); }
    HRESULT GetImage(KOVBaseUnknown_var& picture) override { return Ask(&Stream::GetImage, picture); }
    HRESULT SetImageFormat(int format) override { return Change(&Stream::SetImageFormat, format); }
    HRESULT GetImageFormat(int& format) override { return Ask(&Stream::GetImageFormat, format); }
    HRESULT GetImageSize(double& width, double& height) override { return Ask(&Stream::GetImageSize, width, height); }
    HRESULT SetCrop(double left, double right, double top, double bottom) override
    {
        return Change(&Stream::SetCrop, left, right, top, bottom);
    }
    HRESULT GetCrop(double& left, double& right, double& top, double& bottom) override
    {
        return Ask(&Stream::GetCrop, left, right, top, bottom);
    }
    HRESULT SetScale(double horizontal, double vertical) override
    {
        return Change(&Stream::SetScale, horizontal, vertical);
    }
    HRESULT GetScale(double& horizontal, double& vertical) override
    {
        return Ask(&Stream::GetScale, horizontal, vertical);
    }
    HRESULT Reset() override { return Change(&Stream::Reset); }
    HRESULT SetStretchMode(bool stretch) override { return Change(&Stream::SetStretchMode, stretch); }
    HRESULT GetStretchMode(bool& stretch) override { return Ask(&Stream::GetStretchMode, stretch); }
    HRESULT SetLockRatio(bool lock) override { return Change(&Stream::SetLockRatio, lock); }
    HRESULT GetLockRatio(bool& lock) override { return Ask(&Stream::GetLockRatio, lock); }

private:
    // The operation is a pointer to a member of the stream, so one template serves every
    // signature. Arguments are taken by reference: what a getter writes lands in the caller's
    // variables. Without a stream they stay untouched and E_UNEXPECTED is returned.
    template <class Operation, class... Arguments> HRESULT Ask(Operation operation, Arguments&... arguments)
    {
        const KOVIAnnImageStream_var stream(this);
        return KOVCheckHandle(stream) ? (stream.Get()->*operation)(arguments...) : E_UNEXPECTED;
    }
    /// Told also when it was refused.
    template <class Operation, class... Arguments> HRESULT Change(Operation operation, Arguments&... arguments)
    {
        // Kept over the dispatch, so that the caller learns what the stream said: SetCrop(10, 0,
        // 0, 0) calls the stream with these values, dispatches, then returns the stream's result.
        const HRESULT result = Ask(operation, arguments...);
        KOVAnnModelToolbox::DispatchModify(GetImpl());
        return result;
    }
};

} // namespace

// One class serves both types, as it uses nothing but their common interface.
KOV_BOA(KOVIAnnImageStreamEditor, KOVEImageStreamEditor, "AnnRasterImageStream", "AnnVectorImageStream")
