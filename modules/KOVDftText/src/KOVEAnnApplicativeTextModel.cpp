/*
 * Keeps the list of a text's application keys, writes their solved values into the groups that
 * show them, and listens to the sources of these values. Groups refer to keys by position, counted
 * from 1, so dropping a key also means renumbering groups. An update solves the keys, writes the
 * values, then drops the keys that no group shows and, if the text is connected, connects the rest
 * afresh. Sources are the sheet, instances and the events of PLM modelers; connecting sorts the
 * keys among them, and disconnecting goes through all three.
 */
#include "KOVAnnAppTextPLMMEL.h"
#include "KOVAnnAppTextToolbox.h"
#include "KOVAnnModelToolbox.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibObservable.h"
#include "KOVDrwParserGroup.h"
#include "KOVIAnn2DPresentationContext.h"
#include "KOVIAnnApplicativeTextModel.h"
#include "KOVIInstance.h"
#include "KOVIInstanceAttributes.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVSteps.h"
#include <map>
#include <set>

namespace {

constexpr const char* KeyList = "ListAppKey"; // added to a text with its first key

/// Registered to by those who don't know the modeler of their product.
constexpr const char* Modelers[] = {"Functional", "Logical", "Product", "EngineeringSpecifications", "DIFModeler"};

// The keys lie in an attribute of the text, the connections only in the fields of this object;
// ConnectKeys builds the second from the first.
class KOVEAnnApplicativeTextModel : public KOVIAnnApplicativeTextModel {
public:
    using KOVIAnnApplicativeTextModel::KOVIAnnApplicativeTextModel;
    ~KOVEAnnApplicativeTextModel() override
    {
        // The listener was made with `this`, so it has to be off the modelers before the object
        // goes.
        KOVStopErrors([this] { StopPLMListening(); });
    }

    HRESULT GetListOfKeys(KOVListValKOVUnicodeString& keys) override;
    HRESULT UpdateGroupValues(KOVListPtrKOVDrwTextGroup& groups, const KOVBaseUnknown_var& excluded) override;
    HRESULT AddKey(const KOVUnicodeString& key, int& position) override;
    HRESULT RemoveKey(int position) override;
    HRESULT RemoveAllKeys() override;

    HRESULT ConnectKeys() override;
    HRESULT DisconnectKeys() override;
    HRESULT ConnectKey(const KOVUnicodeString& key, const KOVIInstanceAttributes_var& plmAttributes) override;
    HRESULT ConnectDibKeyContext(const KOVIDibAppKeys_var& context, const KOVUnicodeString& kind) override;

private:
    void DropKeysWithoutGroup(KOVListPtrKOVDrwTextGroup& groups, int count);
    HRESULT StartPLMListening(const KOVIInstanceAttributes_var& plmAttributes);
    HRESULT StopPLMListening();
    using Registration = HRESULT (KOVIPLMModelerEventRegister::*)(const KOVUnicodeString&,
                                                                  const KOVIPLMModelerEventListener_var&);
    // Registering and unregistering share one body, so that both choose their modelers by the same
    // rule.
    HRESULT ChangeRegistration(Registration change);

    bool isConnected_ = false;   ///< to the sources of its keys, if there are any
    KOVDibObservable instances_; ///< that the text listens to
    // Null while nothing is registered. There is one at most, made for the first key that has PLM
    // attributes.
    KOVAnnAppTextPLMMEL_var plmListener_;
    KOVUnicodeString modeler_; ///< that the listener is registered to; empty for all
};

// --- keys

HRESULT KOVEAnnApplicativeTextModel::GetListOfKeys(KOVListValKOVUnicodeString& keys)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    // Appends, so a caller that wants nothing but the keys has to empty its list first.
    keys.Append(attributes->GetStringList(attributes->GetAttrKey(KeyList)));
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::AddKey(const KOVUnicodeString& key, int& position)
{
    const KOVISpecAttrAccess_var attributes(this);
    const KOVISpecObject_var feature(this);
    if (!KOVCheckHandle(attributes) || !KOVCheckHandle(feature)) return E_UNEXPECTED;
    const KOVISpecAttrKey* list = feature->AddAttribute(KeyList, KOVAttributeKind::List, KOVAttributeKind::String);
    if (!KOVCheckPointer(list)) return E_UNEXPECTED;
    attributes->SetString(list, key);
    // Read after the key has been put in, so it is the key's own position: the third key gets 3.
    position = attributes->GetListSize(list);
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::RemoveKey(int position)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    const KOVISpecAttrKey* list = attributes->GetAttrKey(KeyList);
    if (!list) return E_FAIL;
    // A position outside the list is passed over and still gives S_OK. Keys behind the removed one
    // move up by one, and correcting the groups is left to the caller.
    if (position >= 1 && position <= attributes->GetListSize(list)) attributes->RemovePosition(list, position);
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::RemoveAllKeys()
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;
    if (const KOVISpecAttrKey* list = attributes->GetAttrKey(KeyList)) attributes->UnsetValue(list);
    return S_OK;
}

// --- values

HRESULT KOVEAnnApplicativeTextModel::UpdateGroupValues(KOVListPtrKOVDrwTextGroup& groups,
                                                       const KOVBaseUnknown_var& excluded)
{
    const KOVISpecAttrAccess_var attributes(this);
    if (!KOVCheckHandle(attributes) || !KOVCheckTrue(!groups.IsEmpty())) return E_UNEXPECTED;
    const KOVISpecAttrKey* list = attributes->GetAttrKey(KeyList);
    // Without a list the groups stay as they are, end positions included.
    if (!list) return S_FALSE;
    const KOVListValKOVUnicodeString keys = attributes->GetStringList(list);
    // A set, so that a key shown by several groups is solved once. Groups without a key put their
    // number in as well; the range test below sorts it out.
    std::set<int> shown;
    for (const KOVDrwTextGroup* group : groups) shown.insert(group->GetParam(PropertyApplicationKey));

    // All are solved before the first is written: one may ask this text, whose groups these are.
    std::map<int, KOVUnicodeString> values;
    HRESULT result = S_OK;
    for (const int position : shown) {
        KOVUnicodeString value;
        if (position < 1 || position > keys.Size()) continue;
        // A key that can't be solved gets no entry, so its groups keep their old value. The others
        // are still updated, and the result tells of the failure.
        if (Succeeded(KOVAnnAppTextToolbox::SolveKey(this, keys[position], value, excluded)))
            values[position] = value;
        else
            result = E_FAIL;
    }
    int end = 0;
    for (KOVDrwTextGroup* group : groups) {
        const auto value = values.find(group->GetParam(PropertyApplicationKey));
        if (value != values.end()) group->SetValue(value->second);
        // Ends are running totals and are set for unchanged groups too, as one before them may
        // have grown: lengths 3 and 4 give the ends 3 and 7.
        group->SetEndPosition(end += group->GetLength());
    }
    // Has to follow the writing: it renumbers the groups, while `values` goes by the old
    // positions.
    DropKeysWithoutGroup(groups, keys.Size());
    return result;
}

void KOVEAnnApplicativeTextModel::DropKeysWithoutGroup(KOVListPtrKOVDrwTextGroup& groups, int count)
{
    bool isDropped = false;
    // Backwards, so that a removal doesn't shift positions still to be looked at. With 4 keys and
    // groups for 1 and 4, dropping 3 turns the 4 into 3, dropping 2 turns it into 2, and the two
    // keys left match their groups.
    for (int position = count; position >= 1; --position) {
        KOVRawCollint shown;
        KOVDrwParserGroup::ScanParam(groups, PropertyApplicationKey, position, shown, KOVDrwParserGroup::ScanEqual);
        if (!shown.IsEmpty()) continue;
        RemoveKey(position);
        isDropped = true;
        for (KOVDrwTextGroup* group : groups)
            if (const int later = group->GetParam(PropertyApplicationKey); later > position)
                group->SetParam(PropertyApplicationKey, later - 1);
    }
    if (!isDropped || !isConnected_) return;
    DisconnectKeys(); // several keys may have had one source
    ConnectKeys();
}

// --- sources

HRESULT KOVEAnnApplicativeTextModel::ConnectKeys()
{
    isConnected_ = true;
    KOVListValKOVUnicodeString keys;
    GetListOfKeys(keys);
    KOVPathElement path;
    if (!keys.IsEmpty() && Failed(KOVAnnAppTextToolbox::BuildPath(this, path))) return E_UNEXPECTED;
    if (!path.FindElement<KOVIAnn2DPresentationContext>()) return S_OK; // a template has no sources
    for (const KOVUnicodeString& key : keys) {
        KOVIDibAppKeys_var context;
        KOVStoredAppKey stored;
        // The context gives the object to listen to, the stored string the kind of source. A key
        // that fails either step is treated as a sheet or PLM key below.
        if (Succeeded(KOVAnnAppTextToolbox::RetrieveContextFromDibKey(&path, key, context)) && stored.Read(key)) {
            ConnectDibKeyContext(context, stored.kind);
            continue;
        }
        KOVIInstanceAttributes_var plmAttributes;
        KOVUnicodeString value;
        const bool isPLMKey = !key.IsEmpty() && !KOVAnnAppTextToolbox::IsSheetKey(key);
        // A text may have been carried to a product that lacks the attribute.
        if (isPLMKey) KOVAnnAppTextToolbox::SolveKeyAndRetrievePLMContext(this, key, value, plmAttributes);
        // If the attributes are still null, StartPLMListening does nothing and gives S_OK, so a
        // key without its attribute doesn't stop the others.
        ConnectKey(key, plmAttributes);
    }
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::ConnectKey(const KOVUnicodeString& key,
                                                const KOVIInstanceAttributes_var& plmAttributes)
{
    isConnected_ = true;
    // An empty key has no source and connects nothing.
    if (KOVAnnAppTextToolbox::IsSheetKey(key))
        KOVAnnModelToolbox::ConnectToSheet(this);
    else if (!key.IsEmpty())
        StartPLMListening(plmAttributes);
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::ConnectDibKeyContext(const KOVIDibAppKeys_var& context,
                                                          const KOVUnicodeString& kind)
{
    isConnected_ = true;
    // InsertDibAppKey writes this very word into the stored key, so both places have to agree,
    // also with keys that are stored already.
    if (kind == "Special") return KOVAnnModelToolbox::ConnectToSheet(this);
    const KOVIInstance_var instance = context;
    if (!KOVCheckHandle(instance)) return E_UNEXPECTED;
    // Noted so that DisconnectKeys can find the instance and take the listener off it.
    instances_.Add(instance);
    return instance->AddInstanceListener(this);
}

HRESULT KOVEAnnApplicativeTextModel::DisconnectKeys()
{
    isConnected_ = false;
    for (const KOVBaseUnknown_var& instance : instances_.GetObservers())
        KOVIInstance_var(instance)->RemoveInstanceListener(this);
    // Emptied only after the loop, which needs the instances.
    instances_ = {};
    KOVAnnModelToolbox::DisconnectToSheet(this);
    StopPLMListening();
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::StartPLMListening(const KOVIInstanceAttributes_var& plmAttributes)
{
    if (!plmAttributes) return S_OK;
    // The listener in place serves the whole text, so further PLM keys end here.
    if (plmListener_) return S_FALSE;
    plmListener_ = KOVAnnAppTextPLMMEL::Create(this, plmAttributes);
    // Has to come before the registration, which goes by this name. While it is empty, the
    // listener goes to each of `Modelers`.
    if (const PLMIMacroModelerAccess_var access = plmAttributes) access->GetModelerName(modeler_);
    const HRESULT result = plmListener_ ? ChangeRegistration(&KOVIPLMModelerEventRegister::RegisterListener) : E_FAIL;
    if (Succeeded(result)) return S_OK;
    // Taken back so that the next key can try again; a listener left here would stop it at the
    // test above.
    plmListener_ = nullptr;
    modeler_.Clear();
    return E_UNEXPECTED;
}

HRESULT KOVEAnnApplicativeTextModel::StopPLMListening()
{
    if (!plmListener_) return S_FALSE;
    const HRESULT result = ChangeRegistration(&KOVIPLMModelerEventRegister::UnregisterListener);
    // Listener and name stay after a failure, as another attempt needs both.
    if (Failed(result)) return result;
    plmListener_ = nullptr;
    modeler_.Clear();
    return S_OK;
}

HRESULT KOVEAnnApplicativeTextModel::ChangeRegistration(Registration change)
{
    KOVIPLMModelerEventRegister_var events;
    if (!KOVCheckSuccess(KOVPLMModelerEventProvider::GetEventRegister(events)) || !KOVCheckHandle(events))
        return E_UNEXPECTED;
    // `modeler_` must stay the same between registering and unregistering, or the listener would
    // be taken off other modelers than it was put on.
    if (!modeler_.IsEmpty()) {
        ((*events).*change)(modeler_, plmListener_);
        return S_OK;
    }
    for (const char* modeler : Modelers) ((*events).*change)(modeler, plmListener_);
    return S_OK;
}

} // namespace

// Bound to "DrwText" like KOVEAnnApplicativeText, which is how each class gets at the other's
// interface from `this`.
KOV_BOA(KOVIAnnApplicativeTextModel, KOVEAnnApplicativeTextModel, "DrwText")
KOV_DEFINE_INTERFACE(KOVIAnnApplicativeTextModel)
