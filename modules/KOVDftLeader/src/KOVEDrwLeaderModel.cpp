/*
 * Keeps the association version, tail symbol and scale state of a drawing leader. The version
 * shares one integer attribute with the lead angle type, so writing it must preserve the other
 * bits. The tail symbol comes from the leader's own attribute or, without one, from its father
 * annotation. The scale state is a property that is read and written through KOVIProperty.
 */
#include "CORBAAny.h"
#include "KOVAnnAnchorSymbol.h"
#include "KOVAnnAttributes.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDrwAnnotVersioningToolbox.h"
#include "KOVIDrwLeaderModel.h"
#include "KOVIProperty.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwLeader.h"

namespace {

namespace Keys = KOVKeySetDraftCatalog;

constexpr const char* ScaleActivation = "ScaleActivation";
constexpr int OldCircle = 18; ///< stored as a leader-end symbol by older documents; tail symbol 1 today

class KOVEDrwLeaderModel : public KOVIDrwLeaderModel {
public:
    using KOVIDrwLeaderModel::KOVIDrwLeaderModel;

    HRESULT SetCurrentAssocVersion() override
    {
        int version = 0;
        KOVDrwAnnotVersioningToolbox::GetCurrentAssocVersion(version);
        if (version < 1) return E_FAIL;
        const KOVISpecAttrAccess_var attributes(this);
        if (!attributes) return S_OK;
        // The low 24 bits hold the type and the top 8 the version: type 3 with version 2 is stored
        // as 0x02000003. The mask drops the previous version, whose bits would otherwise mix with
        // the new one.
        const unsigned type = unsigned(attributes->GetInteger(Keys::DrwLeaderLeadAngletype)) & 0xFFFFFF;
        attributes->SetInteger(Keys::DrwLeaderLeadAngletype, int(type | unsigned(version) << 24));
        return S_OK;
    }
    HRESULT GetAssocVersion(int& version) override
    {
        version = 0;
        const KOVISpecAttrAccess_var attributes(this);
        if (!attributes) return E_FAIL;
        // The unsigned shift fills with zeros, so a stored value that is negative as an int still
        // gives 0 to 255.
        version = int(unsigned(attributes->GetInteger(Keys::DrwLeaderLeadAngletype)) >> 24);
        return S_OK;
    }

    HRESULT GetTailSymbol(int& symbol) override;
    HRESULT SetTailSymbol(int symbol) override
    {
        if (!KOVCheckTrue(symbol >= 0 && symbol <= 10)) return E_INVALIDARG;
        return KOVWriteAttribute(this, Keys::DrwLeaderSymbolTypeTail, symbol);
    }

    bool IsScaleActivated() override
    {
        const KOVIProperty_var properties(this);
        if (!KOVCheckHandle(properties)) return false;
        CORBAAny value;
        std::uint16_t active = 0;
        properties->GetValue(ScaleActivation, value);
        // ActivateScale writes the same 16-bit type; a value that can't be extracted as one counts
        // as inactive.
        return value.Extract(active) && active != 0;
    }
    HRESULT ActivateScale() override
    {
        const KOVIProperty_var properties(this);
        return KOVCheckHandle(properties) ? properties->SetValue(ScaleActivation, std::uint16_t(1)) : E_UNEXPECTED;
    }
};

// A stored 18 reads as 1, and 0 to 10 as themselves; another value, such as 12, is reported and
// gives 0 with S_OK. The annotation is asked only when the leader has no value of its own.
HRESULT KOVEDrwLeaderModel::GetTailSymbol(int& symbol)
{
    symbol = 0;
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (attributes->HasValue(Keys::DrwLeaderSymbolTypeTail)) {
        const int stored = attributes->GetInteger(Keys::DrwLeaderSymbolTypeTail);
        if (stored == OldCircle)
            symbol = 1;
        else if (stored >= 0 && stored <= 10)
            symbol = stored;
        else
            KOVCheckMessage("Corrupted data");
        return S_OK;
    }
    // In older documents the annotation has the symbol.
    const KOVISpecObject_var feature(this);
    const KOVISpecAttrAccess_var annotation = feature ? feature->GetFather() : nullptr;
    if (!KOVCheckHandle(annotation)) return E_UNEXPECTED;
    symbol = KOVToTailSymbol(annotation->GetInteger(annotation->GetAttrKey("AnchorLeaderSymbol")));
    return S_OK;
}

} // namespace

KOV_BOA(KOVIDrwLeaderModel, KOVEDrwLeaderModel, "DrwLeader")
