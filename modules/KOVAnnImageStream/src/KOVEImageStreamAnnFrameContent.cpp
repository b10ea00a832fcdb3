/*
 * Builds what a frame shows of a picture. Draw gets the picture's representation from GetPicture,
 * makes a bag whose size depends on the stretch mode, gives bag and picture the same visual
 * priority and puts one into the other.
 */
#include "KOVAnnFrameContent2DBagRep.h"
#include "KOVAnnFrameContentAdapter.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVI2DGeoVisu.h"
#include "KOVIAnnImageStream.h"
#include "KOVVisManager.h"

namespace {

/// A kept picture that a text or a cell shows in its frame.
class KOVEImageStreamAnnFrameContent : public KOVAnnFrameContentAdapter {
public:
    using KOVAnnFrameContentAdapter::KOVAnnFrameContentAdapter;

private:
    HRESULT Draw(const KOVFrameContentRequest& request, KOV2DRep_var& rep) override;
    /// In a ditto a picture of its own, elsewhere the one that follows what is modified.
    KOVRep_var GetPicture(bool inDitto)
    {
        // BuildRep is called directly here, past the manager, which gives a new representation at
        // each call.
        if (inDitto) {
            const KOVI2DGeoVisu_var visu(this);
            return KOVCheckHandle(visu) ? visu->BuildRep() : nullptr;
        }
        KOVVisManager* const manager = KOVVisManager::GetVisManager();
        return KOVCheckPointer(manager) ? manager->BuildRep(GetImpl()) : nullptr;
    }
};

// rep is assigned at the very end, so it keeps its old value when E_UNEXPECTED is returned.
HRESULT KOVEImageStreamAnnFrameContent::Draw(const KOVFrameContentRequest& request, KOV2DRep_var& rep)
{
    const KOVRep_var built = GetPicture(request.inDitto);
    // A plain pointer into built, which has to stay alive until the bag has its child.
    auto* const picture = KOVSysDynamicCast<KOV2DCustomRep>(built.GetObject());
    const KOVIAnnImageStream_var stream(this);
    bool isStretched = false;
    if (!KOVCheckPointer(picture) || !KOVCheckHandle(stream) || !KOVCheckSuccess(stream->GetStretchMode(isStretched)))
        return E_UNEXPECTED;

    const KOV2DBoundingBox& box = picture->GetBoundingElement();
    // A stretched picture takes the requested width, or 0 when the request has none; another keeps
    // the size of its own box.
    const KOVAnnFrameContent2DBagRep_var bag(isStretched
                                                 ? new KOVAnnFrameContent2DBagRep(request.width ? *request.width : 0)
                                                 : new KOVAnnFrameContent2DBagRep(box.GetWidth(), box.GetHeight()));
    bag->SetBlankingCodes(request.backPriority, request.minimumPriority);
    KOVGraphicAttributeSet attributes;
    attributes.SetVisualPriority(unsigned(request.visualPriority));
    bag->SetGraphicAttributeSet(attributes);
    for (int i = 0; i < picture->GetGPSize(); ++i) picture->SetAttribut(i, attributes); // by which it's drawn
    bag->AddChild(picture);
    bag->ComputeBoundingElement();
    rep = bag;
    return S_OK;
}

} // namespace

KOV_BOA(KOVIAnnFrameContent, KOVEImageStreamAnnFrameContent, "AnnRasterImageStream", "AnnVectorImageStream")
