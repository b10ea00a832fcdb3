// What a text shows in its frame in place of its characters.
#include "CORBAAny.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameContentAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrawingDitto.h"
#include "KOVDrwText.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIDrwPrintable.h"
#include "KOVIDrwUpdateObservable.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVISharedPart.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "KOVLiesIn.h"
#include "KOVSceneGraph.h"
#include "KOVVisManager.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

// The picture is written, found and removed under this name. With another one, the pictures that
// texts already have would no longer be found.
constexpr const char* Picture = "FrameContentWUQStream";

/// An object as it looked when its picture was stored.
class AnnFrameContentResult : public KOVAnnFrameContentAdapter {
public:
    explicit AnnFrameContentResult(const SEQUENCE_octet& picture) : picture_(picture) {}

private:
    HRESULT Draw(const KOVFrameContentRequest&, KOV2DRep_var& rep) override
    {
        // The bytes are read anew for each drawing. A root that isn't a 2D representation gives
        // null and so E_FAIL.
        rep = KOVSysDynamicCast<KOV2DRep>(KOVReadSceneGraph(picture_).GetObject());
        return rep ? S_OK : E_FAIL;
    }

    // A copy of its own, because the value that GetFrameContent reads the bytes from ends with
    // that call.
    const SEQUENCE_octet picture_;
};

/// Whether an object is the text, or contains it.
bool Contains(const KOVBaseUnknown_var& object, KOVBaseUnknown* text)
{
    for (KOVISpecObject_var feature(text); feature; feature = feature->GetFather())
        if (feature == object) return true;
    return false;
}

/// E_FAIL for an object that was deleted, or in which the text is seen.
HRESULT CheckContent(KOVBaseUnknown* text, const KOVBaseUnknown_var& content)
{
    // Null for an object that isn't a feature. Such an object passes here and can be lent, but
    // SetFrameContent refuses it itself.
    const KOVISpecObject_var place = content;
    return content.IsNull() || (place && KOVDrawingDitto::IsSeenIn(text, place)) ? E_FAIL : S_OK;
}

/// Makes a list name one object, or none.
void SetOnlyEntry(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* list,
                  const KOVISpecObject_var& object)
{
    // A list that names just this object already is left alone, so setting the same content again
    // doesn't write it.
    if (object && attributes->GetSpecObjectList(list) == KOVListValKOVISpecObject_var{object}) return;
    // The value is taken away altogether, because GetFrameContentState and GetFrameContent go by
    // HasValue.
    attributes->UnsetValue(list);
    if (object) attributes->SetSpecObject(list, object);
}

KOVListValKOVISpecObject_var GetUsers(const KOVBaseUnknown_var& picture)
{
    return KOVISpecAttrAccess_var(picture)->GetPointingObjects();
}

void ShowAnew(KOVBaseUnknown* text)
{
    KOVISpecObject_var(text)->SetUpToDate(false);
    KOVAnnModelToolbox::DispatchModify(text);
}

/// Draws an object as it is printed.
HRESULT MakePicture(const KOVBaseUnknown_var& content, SEQUENCE_octet& picture)
{
    const KOVIDrwPrintable_var printable = content;
    KOVVisManager* const manager = KOVVisManager::GetVisManager();
    if (!KOVCheckHandle(printable) || !KOVCheckPointer(manager)) return E_FAIL;
    const KOV2DViewpoint_var viewpoint(new KOV2DViewpoint);
    if (Failed(manager->AttachTo(content.GetObject(), viewpoint))) {
        KOVCheckMessage("Failed to build cell");
        return E_FAIL;
    }
    const KOVRep_var rep = printable->BuildPrintableRep();
    // Only a 2D representation is accepted, since AnnFrameContentResult casts to the same type
    // when it reads the picture back.
    KOV2DRep* const drawn = KOVSysDynamicCast<KOV2DRep>(rep.GetObject());
    if (!drawn) {
        KOVCheckMessage("Print rep NULL for view");
        return E_FAIL;
    }
    drawn->ComputeBoundingElement(); // by which the text places it
    if (Succeeded(KOVWriteSceneGraph(rep, picture))) return S_OK;
    KOVCheckMessage("KOVWriteTargetReleaseSceneGraph failed");
    return E_FAIL;
}

} // namespace

HRESULT KOVDrwText::SetTransientFrameContent(const KOVBaseUnknown_var& content)
{
    if (content && Failed(CheckContent(this, content))) return E_FAIL;
    // Otherwise the same object would be disconnected, connected again and redrawn for nothing. A
    // null content ends here too if nothing is lent.
    if (content == transientContent_.Get()) return S_OK;
    // The content has to be in place before the text is shown anew, since GetFrameContent looks at
    // it first.
    Lend(content);
    ShowAnew(this);
    return S_OK;
}

/// The text is out of date as soon as what it was lent changes or goes, and hears of its look.
void KOVDrwText::Lend(const KOVBaseUnknown_var& content)
{
    const KOVIDrwUpdateObservable_var before = transientContent_.Get(), now = content;
    const KOVIModelEvents_var events = this;
    // Both connections to the former content are undone while transientContent_ still names it;
    // afterwards the text couldn't reach it and would go on hearing of an object that it no longer
    // shows.
    if (before) before->RemoveUpdateImpact(this);
    if (events && transientContent_) events->DeconnectFrom(transientContent_.Get().GetObject());
    // Held weakly: lending doesn't keep the object alive, and once it is gone the text falls back
    // on what it has stored.
    transientContent_ = content;
    std::erase(formerPictures_, KOVBaseUnknown_WR(content)); // who lends a former picture may want it back
    if (now) now->AddUpdateImpact(this);
    if (events && content) events->ConnectTo(content.GetObject());
}

void KOVDrwText::LeavePicture(const KOVISpecObject_var& picture)
{
    // Only a shared part without a father is looked after here. An object with a father belongs to
    // that one and must not be deleted on behalf of the text.
    const bool isShared = picture && !picture->GetFather() && KOVISharedPart_var(picture);
    // The text can still point at the object through the other one of its two attributes, and then
    // hasn't left it.
    if (!isShared || GetUsers(picture).Locate(this)) return;
    if (const KOVIModelEvents_var events = this) events->DeconnectFrom(picture.GetObject());
    // Only remembered, since it may be shown again; whether it can go is decided in
    // DeleteFormerPictures.
    formerPictures_.emplace_back(picture);
}

/// Those that nothing shows any more.
void KOVDrwText::DeleteFormerPictures()
{
    // The list is moved out first, so that a deletion that leads back into this object doesn't
    // change the list being walked. Pictures that something else points at are spared, but are
    // forgotten here as well.
    for (const KOVBaseUnknown_WR& former : std::exchange(formerPictures_, {}))
        if (const KOVBaseUnknown_var picture = former.Get(); picture && GetUsers(picture).IsEmpty())
            KOVAnnModelToolbox::DeleteSpec(picture.GetObject());
}

HRESULT KOVDrwText::ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context)
{
    // The list lives in this object and not in an attribute, so this is the last chance to clear
    // the pictures away.
    if (to == KOVComponentRemoved) DeleteFormerPictures();
    return KOVDrwTextAdapter::ChangeComponentState(from, to, context);
}

HRESULT KOVDrwText::SetFrameContent(const KOVBaseUnknown_var& content, int mode)
{
    const KOVISpecAttrAccess_var attributes(this);
    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(attributes) || !KOVCheckHandle(properties)) return E_UNEXPECTED;
    const KOVISpecObject_var feature = content;
    if (content && (!feature || Failed(CheckContent(this, content)))) return E_INVALIDARG;
    // A link has to stay within one document. A picture only keeps the look, so its object may lie
    // in another one.
    if (content && mode != KOVFrameContentPicture && !KOVLieInOneDocument(this, feature)) return E_INVALIDARG;
    SEQUENCE_octet picture;
    // Drawn before anything is changed, so that an object that can't be drawn leaves the text as
    // it was.
    if (content && mode == KOVFrameContentPicture && Failed(MakePicture(content, picture))) return E_FAIL;

    // A null content leaves a loan in place; SetTransientFrameContent with null ends it.
    const bool endsLoan = content && transientContent_;
    if (endsLoan) Lend(nullptr);
    // Both have to be read before the attributes are written: LeavePicture needs the former
    // objects, and the comparison at the end shows by them whether anything changed.
    const KOVISpecObject_var listed = attributes->GetSpecObject(Keys::DrwTextObjectList, 1),
                             shown = attributes->GetSpecObject(Keys::DrwTextFrameContent);
    // A picture keeps no link, so its mode clears both attributes. The two link modes write one
    // attribute each and leave the other as it is.
    const KOVISpecObject_var linked = mode == KOVFrameContentPicture ? nullptr : feature;
    if (mode == KOVFrameContentLinkInList || mode == KOVFrameContentPicture)
        SetOnlyEntry(attributes, Keys::DrwTextObjectList, linked);
    if (mode == KOVFrameContentLink || mode == KOVFrameContentPicture)
        attributes->SetSpecObject(Keys::DrwTextFrameContent, linked);
    // Has to follow the writes above, because LeavePicture asks who points at the former objects
    // now.
    for (const KOVISpecObject_var& before : {listed, shown}) LeavePicture(before);
    // This call clears all that the text stores, so its former pictures go at once. Otherwise they
    // wait until the text is removed.
    if (!content && mode == KOVFrameContentPicture) DeleteFormerPictures();
    // A new picture counts as a change without a comparison of its bytes. Clearing one that isn't
    // there doesn't.
    const bool changesPicture = mode == KOVFrameContentPicture && (content || properties->HasProperty(Picture));
    if (changesPicture) properties->RemoveProperty(Picture);
    if (changesPicture && content) properties->SetValue(Picture, picture);
    // Setting the same link again while nothing is lent changes nothing, and the text isn't
    // redrawn.
    if (changesPicture || endsLoan || !(attributes->GetSpecObject(Keys::DrwTextObjectList, 1) == listed) ||
        !(attributes->GetSpecObject(Keys::DrwTextFrameContent) == shown))
        ShowAnew(this);
    return S_OK;
}

int KOVDrwText::GetFrameContentState()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return KOVFrameContentNone;
    if (transientContent_) return KOVFrameContentTransient;
    // Tells that something is stored, not that it can be shown: GetFrameContent can still fail in
    // this state.
    if (attributes->HasValue(Keys::DrwTextObjectList) || attributes->HasValue(Keys::DrwTextFrameContent))
        return KOVFrameContentStored;
    const KOVIProperty_var properties(this);
    return KOVCheckHandle(properties) && properties->HasProperty(Picture) ? KOVFrameContentStored : KOVFrameContentNone;
}

HRESULT KOVDrwText::GetFrameContent(KOVIAnnFrameContent_var& content)
{
    // A lent object that doesn't offer this interface gives a null handle, and the search goes on
    // with what is stored.
    content = transientContent_.Get();
    if (content) return S_OK;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // A list with a value wins over the other attribute, which isn't tried even if the listed
    // object turns out to be of no use.
    const bool isListed = attributes->HasValue(Keys::DrwTextObjectList);
    const KOVISpecObject_var linked = isListed ? attributes->GetSpecObject(Keys::DrwTextObjectList, 1)
                                               : attributes->GetSpecObject(Keys::DrwTextFrameContent);
    // An object that contains the text is passed over, since drawing it would draw this frame
    // again, without end. SetFrameContent checks this only when the link is made.
    if (linked && !Contains(linked, this)) content = linked;
    if (content) return S_OK;

    // The stored picture comes last, when no link gives a content.
    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny stored;
    if (Failed(properties->GetValue(Picture, stored))) return E_FAIL;
    const SEQUENCE_octet* const picture = stored.Get<SEQUENCE_octet>();
    if (!KOVCheckTrue(picture)) return E_UNEXPECTED;
    content = new AnnFrameContentResult(*picture);
    return S_OK;
}
