// What a text shows in its frame in place of its characters.
#include "CORBAAny.h"
#include "KOV2DCustomRep.h"
#include "KOVAnnFrameContentAdapter.h"
#include "KOVAnnModelToolbox.h"
#include "KOVCheck.h"
#include "KOVDrwText.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnImageStreamEditor.h"
#include "KOVIDrwPrintable.h"
#include "KOVIModelEvents.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwText.h"
#include "KOVSceneGraph.h"
#include "KOVVisManager.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

constexpr const char* Picture = "FrameContentWUQStream";

/// An object as it looked when its picture was stored.
class AnnFrameContentResult : public KOVAnnFrameContentAdapter {
public:
    explicit AnnFrameContentResult(const SEQUENCE_octet& picture) : picture_(picture) {}

private:
    HRESULT Draw(const KOVFrameContentRequest&, KOV2DRep_var& rep) override
    {
        rep = KOVSysDynamicCast<KOV2DRep>(KOVReadSceneGraph(picture_).GetObject());
        return rep ? S_OK : E_FAIL;
    }

    const SEQUENCE_octet picture_;
};

/// E_FAIL for an object that was deleted, contains the text, or is the text.
HRESULT CheckContent(KOVBaseUnknown* text, const KOVBaseUnknown_var& content)
{
    if (content.IsNull()) return E_FAIL;
    KOVISpecObject_var feature(text);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    for (; feature; feature = feature->GetFather())
        if (feature == content) return E_FAIL;
    return S_OK;
}

/// Makes a list name one object, or none.
void SetOnlyEntry(const KOVISpecAttrAccess_var& attributes, const KOVISpecAttrKey* list,
                  const KOVISpecObject_var& object)
{
    if (object && attributes->GetSpecObjectList(list) == KOVListValKOVISpecObject_var{object}) return;
    attributes->UnsetValue(list);
    if (object) attributes->SetSpecObject(list, object);
}

/// Takes leave of a picture that the text may have shown; one that nothing shows any more goes.
void LeavePicture(KOVBaseUnknown* text, const KOVISpecObject_var& picture)
{
    if (!picture || !KOVIAnnImageStreamEditor_var(picture)) return;
    const KOVListValKOVISpecObject_var users = KOVISpecAttrAccess_var(picture)->GetPointingObjects();
    if (users.Locate(text)) return;
    if (const KOVIModelEvents_var events = text) events->DeconnectFrom(picture.GetObject());
    if (users.IsEmpty()) KOVAnnModelToolbox::DeleteSpec(picture.GetObject());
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
    transientContent_ = content;
    return S_OK;
}

HRESULT KOVDrwText::SetFrameContent(const KOVBaseUnknown_var& content, int mode)
{
    const KOVISpecAttrAccess_var attributes(this);
    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(attributes) || !KOVCheckHandle(properties)) return E_UNEXPECTED;
    const KOVISpecObject_var feature = content;
    if (content && (!feature || Failed(CheckContent(this, content)))) return E_INVALIDARG;
    SEQUENCE_octet picture;
    if (content && mode == KOVFrameContentPicture && Failed(MakePicture(content, picture))) return E_FAIL;

    if (content) transientContent_ = {};
    const KOVISpecObject_var listed = attributes->GetSpecObject(Keys::DrwTextObjectList, 1),
                             shown = attributes->GetSpecObject(Keys::DrwTextFrameContent);
    const KOVISpecObject_var linked = mode == KOVFrameContentPicture ? nullptr : feature;
    if (mode == KOVFrameContentLinkInList || mode == KOVFrameContentPicture)
        SetOnlyEntry(attributes, Keys::DrwTextObjectList, linked);
    if (mode == KOVFrameContentLink || mode == KOVFrameContentPicture)
        attributes->SetSpecObject(Keys::DrwTextFrameContent, linked);
    for (const KOVISpecObject_var& before : {listed, shown}) LeavePicture(GetImpl(), before);
    KOVVisManager::MarkOutdated(KOVISpecObject_var(this)); // who changes a table's cells tells of the table only
    if (mode != KOVFrameContentPicture || (!content && !properties->HasProperty(Picture))) return S_OK;
    properties->RemoveProperty(Picture);
    if (content) properties->SetValue(Picture, picture);
    KOVISpecObject_var(this)->SetUpToDate(false); // which a property doesn't do by itself
    return S_OK;
}

int KOVDrwText::GetFrameContentState()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return KOVFrameContentNone;
    if (transientContent_) return KOVFrameContentTransient;
    if (attributes->HasValue(Keys::DrwTextObjectList) || attributes->HasValue(Keys::DrwTextFrameContent))
        return KOVFrameContentStored;
    const KOVIProperty_var properties(this);
    return KOVCheckHandle(properties) && properties->HasProperty(Picture) ? KOVFrameContentStored : KOVFrameContentNone;
}

HRESULT KOVDrwText::GetFrameContent(KOVIAnnFrameContent_var& content)
{
    content = transientContent_.Get();
    if (content) return S_OK;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const bool isListed = attributes->HasValue(Keys::DrwTextObjectList);
    const KOVISpecObject_var linked = isListed ? attributes->GetSpecObject(Keys::DrwTextObjectList, 1)
                                               : attributes->GetSpecObject(Keys::DrwTextFrameContent);
    if (linked && Succeeded(CheckContent(this, linked))) content = linked;
    if (content) return S_OK;

    const KOVIProperty_var properties(this);
    if (!KOVCheckHandle(properties)) return E_UNEXPECTED;
    CORBAAny stored;
    if (Failed(properties->GetValue(Picture, stored))) return E_FAIL;
    const SEQUENCE_octet* const picture = stored.Get<SEQUENCE_octet>();
    if (!KOVCheckTrue(picture)) return E_UNEXPECTED;
    content = new AnnFrameContentResult(*picture);
    return S_OK;
}
