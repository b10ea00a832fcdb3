// An arrow as an annotation, and what it keeps about its ends.
#include "KOVAnnModelToolbox.h"
#include "KOVAnnotVersions.h"
#include "KOVAnnStoredValues.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVIAlias.h"
#include "KOVIDftArrow.h"
#include "KOVIDftArrowModel.h"
#include "KOVIDrwAssociativePosition.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDftArrow.h"
#include "KOVKeysDrwLeader.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

// This attribute is found by its name and added to an arrow when first set, whereas the others
// here have keys in the catalog.
constexpr const char* ScaleOnExtremities = "ScaleOnExtremities";

class KOVEDftArrowModel : public KOVIDftArrowModel {
public:
    using KOVIDftArrowModel::KOVIDftArrowModel;

    const char* GetAnnotationType() override { return "AnnArrow"; }
    // The external name is the alias, which `KOVEDftArrowAlias` below keeps for this type. Without
    // an alias interface the name is empty.
    KOVUnicodeString GetExternalName() override
    {
        const KOVIAlias_var alias(this);
        return KOVCheckHandle(alias) ? alias->GetAlias() : KOVUnicodeString();
    }
    HRESULT SetExternalName(const KOVUnicodeString& name) override
    {
        const KOVIAlias_var alias(this);
        if (!KOVCheckHandle(alias)) return E_UNEXPECTED;
        alias->SetAlias(name);
        return S_OK;
    }
    HRESULT GetAnnotationSet(KOVIAnnAnnotationSet_var& set) override
    {
        return KOVAnnModelToolbox::GetAnnotationSet(GetImpl(), set);
    }
    HRESULT GetStandard(KOVIDrwStandard_var& standard) override
    {
        return KOVAnnModelToolbox::GetStandard(GetImpl(), standard);
    }
    HRESULT Get2DPresentationContext(KOVIAnn2DPresentationContext_var& context) override
    {
        return KOVAnnModelToolbox::Get2DPresentationContext(GetImpl(), context);
    }
    HRESULT GetDefinition(KOVIAnnAnnotation_var& definition) override
    {
        return KOVAnnModelToolbox::GetDefinition(GetImpl(), definition);
    }

    // `S_OK` doesn't mean that the end is tied: callers must test `position`, as
    // `KOVEDftArrow::GetExtremityElement` does.
    HRESULT GetAssociativePosition(int end, KOVIDrwAssociativePosition_var& position) override
    {
        position = attributes_.GetSpecObject(GetPositionKey(end));
        return S_OK;
    }
    HRESULT SetAssociativePosition(int end, KOVBaseUnknown* position) override
    {
        // The order matters: the pointer has to be there before `IsNull` is called on it, and only
        // then is it asked for its interface.
        if (!KOVCheckPointer(position) || !KOVCheckTrue(!position->IsNull()) ||
            !KOVCheckHandle(KOVIDrwAssociativePosition_var(position)))
            return E_INVALIDARG;
        const KOVISpecObject_var feature(position);
        if (!KOVCheckHandle(feature)) return E_UNEXPECTED;
        const KOVISpecAttrKey* key = GetPositionKey(end);
        // An end that is neither head nor tail has no key; nothing is stored and the call still
        // succeeds.
        return key ? KOVReplaceComponent(this, key, feature) : S_OK;
    }

    // `S_FALSE` tells a scale that was never set from one that was set to false. Both are success
    // codes, so a caller that needs the difference must compare with `S_OK`.
    HRESULT GetScaleOnExtremities(bool& scale) override
    {
        const KOVISpecAttrKey* key = attributes_.GetAttrKey(ScaleOnExtremities);
        scale = attributes_.GetBoolean(key);
        return attributes_.HasValue(key) ? S_OK : S_FALSE;
    }
    HRESULT SetScaleOnExtremities(bool scale) override
    {
        const KOVIDrwLeaderModel_var leader(this);
        int version = 0;
        // The version is read before anything is written, so a failure here leaves the arrow
        // without a new attribute.
        if (!KOVCheckHandle(leader) || !KOVCheckSuccess(leader->GetAssocVersion(version))) return E_UNEXPECTED;
        const KOVISpecAttrKey* key = KOVGetOrAddKey(this, ScaleOnExtremities, KOVAttributeKind::Boolean);
        if (!key) return E_UNEXPECTED;
        attributes_.SetBoolean(key, scale);
        // Needs exactly this version; with any other, only the attribute is written. Once the
        // leader says that its scale is activated, later calls skip this block too.
        if (version == KOVLeaderSince::ActivatesScale && !leader->IsScaleActivated()) {
            leader->ActivateScale();
            KOVAnnModelToolbox::DispatchModify(this); // also where the scale was set before
        }
        return S_OK;
    }

private:
    // The head uses the key of an ordinary leader's position, while the tail, which a leader
    // doesn't have tied, has a key of its own. Null means no such end.
    static const KOVISpecAttrKey* GetPositionKey(int end)
    {
        return end == KOVArrowHead   ? Keys::DrwLeaderPointAssoc
               : end == KOVArrowTail ? Keys::DftArrowPointAssocTail
                                     : nullptr;
    }

    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

// Keeps a given name in the arrow's own attribute and falls back to the general alias as long as
// none was set.
class KOVEDftArrowAlias : public KOVEOsmAlias {
public:
    using KOVEOsmAlias::KOVEOsmAlias;
    void SetAlias(const KOVUnicodeString& name) override { attributes_.SetString(Keys::DftArrowDrwAliasName, name); }
    KOVUnicodeString GetAlias() override
    {
        // Asks whether there is a value instead of comparing the text, so the fallback doesn't
        // hinge on what the name says.
        const bool isNamed = attributes_.HasValue(Keys::DftArrowDrwAliasName);
        return isNamed ? attributes_.GetString(Keys::DftArrowDrwAliasName) : KOVEOsmAlias::GetAlias();
    }

private:
    KOVISpecAttrAccess& attributes_ = *KOVISpecAttrAccess_var(this);
};

} // namespace

KOV_BOA(KOVIDftArrowModel, KOVEDftArrowModel, "DftArrow")
KOV_BOA(KOVIAlias, KOVEDftArrowAlias, "DftArrow")
