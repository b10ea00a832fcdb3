/*
 * Keeps what a symbol shows, its version, its scales and its extension line settings as attributes
 * of the symbol's object, with no state in the class itself. The setters check their input against
 * the other attributes first: different horizontal and vertical scales need the non-uniform switch
 * and a symbol without annotations, and a locked ratio overrides the vertical scale that was asked
 * for. Changes of version or scale mark the symbol outdated. A new content replaces and deletes
 * the old one, and labels can be updated after their designation has changed.
 */
#include "KOVAnnAttributes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVGetEnv.h"
#include "KOVIAnnAnnotationSet.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIAnnTemplateSet.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVLiesIn.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include <cmath>
#include <cstring>

namespace {

namespace Keys = KOVKeySetDraftCatalog;

/// S_OK for a set without annotations, E_FAIL for one that has some.
HRESULT CheckIsWithoutAnnotations(const KOVIAnnSet_var& set)
{
    KOVListValKOVBaseUnknown_var annotations;
    // E_UNEXPECTED is kept apart from E_FAIL, since GetNonUniformScale treats "can't tell" as an
    // error but "has annotations" as a normal case.
    if (!KOVCheckHandle(set) || !KOVCheckSuccess(set->ListAnnotations(annotations))) return E_UNEXPECTED;
    return annotations.Size() == 0 ? S_OK : E_FAIL;
}

/// A stored version that is one of the host's configuration stands for the annotation version of its time.
int GetAnnotVersion(int stored)
{
    constexpr int OfThatTime = 18;
    // Both ends belong to the range: 62120 and 62170 become 18, while 62171 stays as it is. Left
    // unchanged, such a number would pass for a very new version in IsActivated.
    return stored >= 62120 && stored <= 62170 ? OfThatTime : stored;
}

class KOVEAnnSymbolModel : public KOVIAnnSymbolModel {
public:
    using KOVIAnnSymbolModel::KOVIAnnSymbolModel;

    /// Null also in a damaged document where the symbol lies in what it shows.
    KOVBaseUnknown_var GetContent() override
    {
        const auto content = KOVGetAttribute<KOVISpecObject_var>(this, Keys::DrwAnnSymbolContent);
        // SetContent relies on this null as well: it sees no old content then, and so doesn't
        // delete an object that has the symbol inside it.
        return KOVLiesIn(this, content) ? nullptr : content;
    }
    HRESULT SetContent(KOVBaseUnknown* content) override;

    HRESULT SetVersion(int version) override
    {
        int current = 0;
        KOVDrwAnnotVersioningToolbox::GetCurrentAnnotVersion(current);
        // A symbol can only be brought to the current version, never to an older one or one chosen
        // freely.
        if (version != current) return KOVCheckMessage("Invalid version number"), E_INVALIDARG;
        KOVWriteAttribute(this, Keys::DrwAnnSymbolVersion, version);
        KOVVisManager::MarkOutdated(this); // with the texts in the symbol, which stand as its version says
        return S_OK;
    }
    HRESULT GetVersion(int& version) override
    {
        // Without attribute access the version keeps the caller's value, and the result is S_OK
        // all the same. Callers therefore set a start value, as IsActivated does with 0.
        if (const KOVISpecAttrAccess_var attributes = this)
            version = GetAnnotVersion(attributes->GetInteger(Keys::DrwAnnSymbolVersion));
        return S_OK;
    }
    bool IsSheetOrientationActivated() override { return IsActivated("ActivateSheetOri"); }
    bool IsNewMasterActivated() override { return IsActivated("ActivateNewMaster"); }

    HRESULT SetAddExtLine(bool add) override
    {
        return KOVWriteAttribute(this, Keys::DrwAnnotationComponentAddExtLine, int(add));
    }
    HRESULT GetAddExtLine(bool& add) override { return ReadSwitch(Keys::DrwAnnotationComponentAddExtLine, add); }
    HRESULT SetGapAndOverrun(double gap, double overrun) override
    {
        // Both numbers are checked before the first write, so that a bad overrun doesn't leave a
        // new gap behind. Negative numbers are let through.
        if (!std::isfinite(gap) || !std::isfinite(overrun)) return E_FAIL;
        const HRESULT result = KOVWriteAttribute(this, Keys::DrwAnnotationComponentGap, gap);
        return Failed(result) ? result : KOVWriteAttribute(this, Keys::DrwAnnotationComponentOverrun, overrun);
    }
    HRESULT GetGapAndOverrun(double& gap, double& overrun) override
    {
        const HRESULT result = KOVReadAttribute(this, Keys::DrwAnnotationComponentGap, gap);
        return Failed(result) ? result : KOVReadAttribute(this, Keys::DrwAnnotationComponentOverrun, overrun);
    }

    HRESULT SetScale(double horizontal, double vertical) override;
    // What can't be read stays as the caller set it, so callers start with values that suit them:
    // 1 and 1 in SetContent, 0 and 0 in SetScale.
    HRESULT GetScale(double& horizontal, double& vertical) override
    {
        const HRESULT result = KOVReadAttribute(this, Keys::DrwAnnSymbolScaleHor, horizontal);
        return Failed(result) ? result : KOVReadAttribute(this, Keys::DrwAnnSymbolScaleVer, vertical);
    }
    HRESULT SetLockRatio(bool lock) override
    {
        bool isNonUniform = false;
        GetNonUniformScale(isNonUniform);
        // The ratio can always be locked, but released only while the non-uniform switch is on.
        return lock || isNonUniform ? KOVWriteAttribute(this, Keys::DrwAnnSymbolLockRatio, int(lock)) : E_FAIL;
    }
    HRESULT GetLockRatio(bool& lock) override
    {
        bool isNonUniform = false;
        GetNonUniformScale(isNonUniform);
        if (isNonUniform) return ReadSwitch(Keys::DrwAnnSymbolLockRatio, lock);
        // With uniform scaling the ratio counts as locked whatever is stored, and SetScale depends
        // on that.
        lock = true;
        return KOV_S_NOTHANDLED;
    }
    HRESULT SetNonUniformScale(bool nonUniform) override;
    HRESULT GetNonUniformScale(bool& nonUniform) override
    {
        // The switch applies only to a symbol in a template and without annotations. Elsewhere the
        // stored value is still read, but the result is KOV_S_NOTHANDLED in place of success.
        const HRESULT applies = IsInTemplate() ? CheckIsWithoutAnnotations(this) : E_FAIL;
        if (applies == E_UNEXPECTED) return applies;
        const HRESULT result = ReadSwitch(Keys::DrwAnnSymbolNonUniformScale, nonUniform);
        return Failed(result) || applies == S_OK ? result : KOV_S_NOTHANDLED;
    }

    HRESULT UpdateForLabelImport() override;

private:
    HRESULT ReadSwitch(const KOVISpecAttrKey* key, bool& value)
    {
        int stored = 0;
        const HRESULT result = KOVReadAttribute(this, key, stored);
        // A failed read leaves value alone, so the start value of the caller counts.
        if (Succeeded(result)) value = stored != 0;
        return result;
    }
    /// What every symbol does since version 22, and an older one when it has the property.
    bool IsActivated(const char* property)
    {
        int version = 0;
        GetVersion(version);
        bool isActive = version >= KOVSince::SymbolMasterFrame;
        // For an older symbol isActive is false on reaching the flag, and is looked at again only
        // after the flag was read with success.
        return isActive || (Succeeded(KOVReadFlag(this, property, isActive)) && isActive);
    }
    bool IsInTemplate()
    {
        KOVIAnnAnnotationSet_var set;
        return Succeeded(KOVAnnModelToolbox::GetAnnotationSet(this, set)) && KOVIAnnTemplateSet_var(set);
    }
    bool IsRefreshedWithDefinition();
    // Checks nothing; the callers must have made sure that both scales are valid.
    void WriteScale(double horizontal, double vertical)
    {
        KOVWriteAttribute(this, Keys::DrwAnnSymbolScaleVer, vertical);
        KOVWriteAttribute(this, Keys::DrwAnnSymbolScaleHor, horizontal);
        KOVVisManager::MarkOutdated(this); // with what keeps its size in the symbol
    }
};

/// Whether a symbol can show it: a content that no other has, in the same document.
bool CanShow(const KOVISpecObject_var& symbol, const KOVISpecObject_var& content)
{
    const KOVISpecObject_var father = content->GetFather();
    // A content that already belongs to this symbol is accepted, so setting the same one again is
    // no error.
    return content->IsAKindOf("DifSymbolContent") && (!father || father == symbol) &&
           KOVLieInOneDocument(symbol, content);
}

// All refusals come before the old content is deleted, so a content that can't be shown leaves the
// symbol as it was.
HRESULT KOVEAnnSymbolModel::SetContent(KOVBaseUnknown* content)
{
    const KOVISpecObject_var added(content);
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(added) || !KOVCheckTrue(!added.IsNull()) || !KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (!CanShow(this, added)) return E_FAIL;
    double horizontal = 1, vertical = 1;
    GetScale(horizontal, vertical);
    // Content with annotations can't go into a symbol whose scales differ, the same rule that
    // SetScale keeps from the other side.
    if (horizontal != vertical)
        if (const HRESULT result = CheckIsWithoutAnnotations(added); Failed(result)) return result;

    const KOVISpecObject_var replaced = GetContent();
    // Setting the present content again must not delete it, as it is the very object that is to be
    // shown.
    const bool isReplaced = replaced && !(replaced == added);
    HRESULT result = S_OK;
    KOVSteps steps; // whoever hears that the old one goes may raise an error
    if (isReplaced) steps.Take([&] { result = KOVAnnModelToolbox::DeleteSpec(replaced.GetObject()); });
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    steps.Take([&] { result = attributes->SetSpecObject(Keys::DrwAnnSymbolContent, added); });
    steps.End();
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;
    added->SetUpToDate(false);
    if (KOVISpecObject_var(this)->GetFather()) added->Update(); // else it can't know yet what it shows
    return S_OK;
}

HRESULT KOVEAnnSymbolModel::SetScale(double horizontal, double vertical)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (horizontal != vertical) {
        const HRESULT result = CheckIsWithoutAnnotations(this);
        bool isNonUniform = false;
        GetNonUniformScale(isNonUniform);
        if (Failed(result) || !isNonUniform) return Failed(result) ? result : E_FAIL;
    }

    bool isLocked = true;
    // With a locked ratio only the horizontal scale counts. From 2 and 3, a call with 4 and 4
    // gives a vertical scale of 3 * 4 / 2 = 6.
    GetLockRatio(isLocked);
    if (isLocked) {
        double oldHorizontal = 0, oldVertical = 0;
        GetScale(oldHorizontal, oldVertical);
        if (!(oldHorizontal > 0 && oldVertical > 0)) return E_FAIL; // there is no ratio to keep
        // Equal scales stay equal, where the rounding of a quotient would part them.
        vertical = oldHorizontal == oldVertical ? horizontal : oldVertical * horizontal / oldHorizontal;
    }
    // There is no way back from a scale of 0.
    if (!std::isfinite(horizontal) || !std::isfinite(vertical) || horizontal <= 0 || vertical <= 0) return E_FAIL;
    // The checks above stand after the lock, so they also cover a vertical scale that was computed
    // and has overflowed.
    WriteScale(horizontal, vertical);
    return S_OK;
}

HRESULT KOVEAnnSymbolModel::SetNonUniformScale(bool nonUniform)
{
    if (!KOVCheckTrue(IsInTemplate())) return E_UNEXPECTED;
    const HRESULT result = nonUniform ? CheckIsWithoutAnnotations(this) : S_OK;
    if (Failed(result)) return result;
    double horizontal = 1, vertical = 1;
    GetScale(horizontal, vertical);
    // Switching off evens the scales to the horizontal one, so 2 and 3 become 2 and 2. SetScale
    // wouldn't do here: with a locked ratio it would compute 3 * 2 / 2 = 3 and change nothing.
    if (!nonUniform && horizontal != vertical) WriteScale(horizontal, horizontal);
    return KOVWriteAttribute(this, Keys::DrwAnnSymbolNonUniformScale, int(nonUniform));
}

/// Whether the label lies in a detail or in the template of a label, whose instances show its name.
bool KOVEAnnSymbolModel::IsRefreshedWithDefinition()
{
    KOVIAnnAnnotationSet_var owner;
    KOVAnnModelToolbox::GetAnnotationSet(this, owner);
    const KOVISpecObject_var set = owner;
    if (!set) return false;
    const KOVISpecObject_var father = set->GetFather();
    // A set without a father is judged by its own type, one with a father by whether that is a
    // sheet whose "Detail" is not 0.
    if (!father) return std::strcmp(set->GetType(), "DIFLabelTemplate") == 0;
    return std::strcmp(father->GetType(), "Sheet") == 0 && KOVGetAttribute<int>(father, "Detail") != 0;
}

HRESULT KOVEAnnSymbolModel::UpdateForLabelImport()
{
    // The environment is read at the first call only; setting the variable later has no effect in
    // the running process.
    static const bool isActive = KOVGetEnv("DEV_LABELIMPORT");
    if (!isActive || std::strcmp(IsA(), "DrwAnnLabel") != 0 || !IsRefreshedWithDefinition()) return S_OK;
    const KOVISpecObject_var label(this);
    if (!KOVCheckHandle(label)) return E_UNEXPECTED;
    // The label is marked as not up to date before Update is called, in the same order as for a
    // new content in SetContent.
    label->SetUpToDate(false);
    label->Update();
    return S_OK;
}

} // namespace

KOV_DEFINE_INTERFACE(KOVIAnnSymbolModel)
KOV_BOA(KOVIAnnSymbolModel, KOVEAnnSymbolModel, "DrwAnnSymbol")
