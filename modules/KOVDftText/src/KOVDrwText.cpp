/*
 * Implements a drawing's text on top of the common adapter and ties it to the interfaces through
 * which others reach it. Its links, selection and attributes are reached through handles made from
 * the text itself, and a null handle is mostly answered with E_UNEXPECTED. Linked values are
 * refreshed before the adapter builds the text. A link is inserted at the selection, which is
 * moved for that and then given back.
 */
#include "KOVDrwText.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnReference.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwEltWithLeaderToolbox.h"
#include "KOVDrwParserGroup.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwParmLink.h"
#include "KOVIDrwParmLinks.h"
#include "KOVIDrwParmLinksMediator.h"
#include "KOVIDrwSubString.h"
#include "KOVIDrwTextModelObservable.h"
#include "KOVISpecAttrAccess.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwText.h"
#include "KOVTracedObject.h"
#include "TIEKOVIAnnEltWith3DLeader.h"
#include "TIEKOVIAnnFrameContentManager.h"
#include "TIEKOVIAnnPrivateText.h"
#include "TIEKOVIBuild.h"
#include "TIEKOVIDrwAnnotation.h"
#include "TIEKOVIDrwAnnotationComponent.h"
#include "TIEKOVIDrwEltWithLeader.h"
#include "TIEKOVIDrwPrivateText.h"
#include "TIEKOVIDrwText.h"
#include "TIEKOVIDrwUndoRedo.h"

namespace Keys = KOVKeySetDraftCatalog;

namespace {

const KOVTrace Trace("DRW_TextUpdate", "Traces for Text update follow up");

/// The object that a link shows a value of; null when it can't be reached.
KOVBaseUnknown_var GetLinkedObject(const KOVIDrwParmLink_var& link)
{
    KOVBaseUnknown_var object;
    int status = KOVLinkStatusUnknown;
    // S_OK alone isn't enough, the status has to say resolved too. It starts as unknown, so a call
    // that doesn't write it counts as unresolved.
    const bool isResolved = link && link->GetTarget(object, status) == S_OK && status == KOVLinkStatusResolved;
    return isResolved ? object : nullptr;
}

/// Gives a text its selection back, whatever happened to that meanwhile.
class SelectionScope {
public:
    // The handle must not be null: it is used unchecked here and in the destructor.
    explicit SelectionScope(const KOVIDrwSubString_var& selection) : selection_(selection)
    {
        selection_->GetSelection(start_, end_, 0);
    }
    // A copy would give the selection back a second time, at the end of its own life.
    SelectionScope(const SelectionScope&) = delete;
    ~SelectionScope()
    {
        // A destructor is noexcept by default, so an exception that got out of it would end the
        // program.
        try {
            selection_->SetSelection(start_, end_, 0);
        } catch (...) { // of somebody who was told, when it was done
        }
    }

private:
    const KOVIDrwSubString_var selection_;
    int start_ = 0, end_ = 0;
};

/// Frames outside which leaders can be interrupted.
bool AllowsBlanking(int frame)
{
    // A value above KOVFrameFixed is a shape plus that offset: KOVFrameFixed + KOVFrameSet is
    // judged like KOVFrameSet.
    const int shape = frame > KOVFrameFixed ? frame - KOVFrameFixed : frame;
    // These comparisons rely on the order of the enum, and both ends of the range count. A frame
    // added between them is allowed without a change here.
    return shape <= KOVFrameTriangle || shape == KOVFrameSet ||
           (shape >= KOVFrameSymPart && shape <= KOVFrameScoredRectangle);
}

} // namespace

int KOVDrwText::Build()
{
    const KOVTracedScope scope(Trace, "KOVDrwText::Build", this);
    RefreshValues();
    return KOVDrwTextAdapter::Build();
}

// --- linked values

HRESULT KOVDrwText::InsertParameterLink(int position, KOVBaseUnknown* object, const KOVUnicodeString& templateText)
{
    // A pointer that isn't null may still stand for a null object.
    if (!object || object->IsNull()) return E_INVALIDARG;
    if (!templateText.IsEmpty()) {
        KOVCheckMessage("Text templates not supported on this level");
        return E_NOTIMPL;
    }
    if (Failed(DoPreCheckGrpInsecable(position, 0, InsertsLink))) return E_FAIL;
    const KOVIDrwSubString_var selection(this);
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(selection) || !KOVCheckHandle(links)) return E_UNEXPECTED;
    KOVUnicodeString text;
    if (Failed(GetStringAt(text, 0, 0))) return E_UNEXPECTED;
    // Positions count from 1. For "abc" this is 4, the place behind the last character; 0 is
    // accepted as another way to say the end, and 5 is refused.
    const int behind = text.GetLengthInChar() + 1;
    if (position < 0 || position > behind) return E_INVALIDARG;

    HRESULT result = S_OK;
    {
        // Ends before the update below, so that the text is rebuilt with its own selection back in
        // place. The early return gives it back too.
        const SelectionScope scope(selection);
        if (Failed(selection->SetSelection(position ? position : behind, 0, 0))) return E_UNEXPECTED;
        // The call takes no position: the link goes where the selection stands.
        result = links->AddParameterLink(object);
    }
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
    // Runs even if the link couldn't be added; that failure is still what the caller gets.
    feature->Update();
    return result;
}

HRESULT KOVDrwText::GetLinkedObjects(KOVListValKOVBaseUnknown_var& objects)
{
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(links)) return E_UNEXPECTED;
    for (const KOVIDrwParmLink_var& link : links->GetParmLinks())
        if (const KOVBaseUnknown_var object = GetLinkedObject(link)) objects.Append(object);
    // One object can be linked several times. The caller's list isn't cleared above, so duplicates
    // that it brought along go as well.
    objects.RemoveDuplicates();
    return S_OK;
}

HRESULT KOVDrwText::GetLinkedObjectPositions(KOVBaseUnknown* object, KOVRawCollint& positions)
{
    if (!object) return E_INVALIDARG;
    const KOVIDrwParmLinks_var links(this);
    if (!KOVCheckHandle(links)) return E_UNEXPECTED;
    positions.RemoveAll();
    const KOVListValKOVIDrwParmLink_var all = links->GetParmLinks();
    // A link's number is its place in the list, from 1. If the links show A, B and A, the object A
    // has the numbers 1 and 3.
    KOVRawCollint numbers;
    for (int i = 1; i <= all.Size(); ++i)
        if (GetLinkedObject(all[i]) == object) numbers.Append(i);
    // Says, with no positions, that no link shows the object. E_FAIL below is for links that have
    // no definition in the text.
    if (numbers.IsEmpty()) return S_FALSE;

    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    KOVRawCollint definitions;
    // The groups of the text are searched by definition and not by link, so the numbers have to be
    // translated first.
    KOVDrwATSServices::GetAssociatedDefs(attributes->GetStringList(Keys::DrwTextDefinitionList), numbers, definitions);
    if (definitions.IsEmpty()) return E_FAIL;
    // ScanParam reads these groups, so they have to be set up before the loop.
    InitListOfGroup();
    for (int definition : definitions)
        KOVDrwParserGroup::ScanParam(GetGroups(), PropertyVariable, definition, positions,
                                     KOVDrwParserGroup::ScanStarts);
    return S_OK;
}

HRESULT KOVDrwText::Isolate(int mode)
{
    if (mode != 0) {
        KOVCheckMessage("Use of Isolate no more supported");
        return E_NOTIMPL;
    }
    const KOVIDrwParmLinksMediator_var mediator(this);
    return KOVCheckHandle(mediator) ? mediator->RemoveAllLinks(0) : E_UNEXPECTED;
}

// --- leaders

HRESULT KOVDrwText::SetExtendedLeaderAnchorPointsAvailability(bool extended)
{
    return KOVDrwEltWithLeaderToolbox::SetExtendedLeaderAnchorPointsAvailability(this, extended);
}

HRESULT KOVDrwText::GetExtendedLeaderAnchorPointsAvailability(bool& extended)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // The attribute holds the opposite of what is asked: a stored true gives false.
    extended = !attributes->GetBoolean(Keys::DrwAnnotationComponentLeaderStd);
    return S_OK;
}

HRESULT KOVDrwText::IsBlankingLeaderOnBBoxActive(bool& active)
{
    active = false;
    int version = 0;
    GetVersion(version);
    // A text below this version answers false whatever its frame is. The version starts at 0, so
    // one that can't be read counts as old.
    if (version < KOVSince::TextsBlankLeaders) return S_OK;
    KOVDrwFrameType type = KOVFrameNone;
    // A text without a frame is judged as KOVFrameNone.
    if (const KOVIDrwAnnFrame_var frame = GetGlobalFrame()) frame->GetFrameType(type);
    return AllowsBlanking(type) ? KOVDrwTextAdapter::IsBlankingLeaderOnBBoxActive(active) : S_OK;
}

bool KOVDrwText::IsAReferenceForProxy() { return KOVIsReferenceForProxy(this); }

// --- hooks

HRESULT KOVDrwText::DoPreCheckString(const KOVUnicodeString&, int, int)
{
    const KOVIAnnPickableInSymbol_var inSymbol(this);
    if (!KOVCheckHandle(inSymbol)) return E_UNEXPECTED;
    int modified = 0; // its look may be its own already
    inSymbol->GetModifiedInInstance(modified);
    // Only the lowest bit is added, so other flags survive: 2 becomes 3, and 3 stays 3.
    inSymbol->SetModifiedInInstance(modified | 1);
    return S_OK;
}

HRESULT KOVDrwText::DoPreCheckWrapping()
{
    int owner = KOVTextOwnerNone;
    GetOwnerType(owner);
    // S_FALSE passes a test for success, so a caller has to compare with S_OK to notice it.
    return owner == KOVTextOwnerTable ? S_FALSE : S_OK; // the table wraps it
}

HRESULT KOVDrwText::DoRefreshGunRep()
{
    const KOVIDrwTextModelObservable_var observable(this);
    return KOVCheckHandle(observable) ? observable->NotifyAfterSelectionChange() : E_UNEXPECTED;
}

void KOVDrwText::DoGetAngleForOrientableImpact(int mode, double& angle)
{
    // From 8 on, the angle stays as the caller set it.
    if (mode < 8) KOVDrwTextAdapter::DoGetAngleForOrientableImpact(mode, angle);
}

KOV_TIE(KOVIBuild, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwAnnotation, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwAnnotationComponent, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwText, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwPrivateText, KOVDrwText, "DrwText")
KOV_TIE(KOVIAnnPrivateText, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwUndoRedo, KOVDrwText, "DrwText")
KOV_TIE(KOVIDrwEltWithLeader, KOVDrwText, "DrwText")
KOV_TIE(KOVIAnnEltWith3DLeader, KOVDrwText, "DrwText")
KOV_TIE(KOVIAnnFrameContentManager, KOVDrwText, "DrwText")
