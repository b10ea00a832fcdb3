#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

class KOVDrwTextGroup;
KOV_DECLARE_HANDLE(KOVIAnnApplicativeTextModel);
KOV_DECLARE_HANDLE(KOVIDibAppKeys);
KOV_DECLARE_HANDLE(KOVIInstanceAttributes);

/// The application keys of a text, which its groups name by their place in the list of keys, from 1 on. The text hears
/// when a source that it is connected to may have another value.
class KOVIAnnApplicativeTextModel : public KOVBaseUnknown {
    KOV_INTERFACE_WITH_ID(KOVIAnnApplicativeTextModel, KOVBaseUnknown,
                          {0x1E337ADE, 0x500F, 0x4297, {0xAA, 0x7D, 0xD0, 0x14, 0x5E, 0xE4, 0x45, 0xF2}})
public:
    /// Appends to the list.
    virtual HRESULT GetListOfKeys(KOVListValKOVUnicodeString& keys) = 0;
    /// Gives the groups the values that their keys have now, and drops keys without a group. The excluded object is a
    /// sheet that is going away, or null. S_FALSE: the text never had a key.
    virtual HRESULT UpdateGroupValues(KOVListPtr<KOVDrwTextGroup>& groups, const KOVBaseUnknown_var& excluded) = 0;
    virtual HRESULT AddKey(const KOVUnicodeString& key, int& position) = 0;
    /// Later keys move up; the groups that name them are not changed.
    virtual HRESULT RemoveKey(int position) = 0;
    virtual HRESULT RemoveAllKeys() = 0;

    virtual HRESULT ConnectKeys() = 0;
    virtual HRESULT DisconnectKeys() = 0;
    /// For a key of the sheets or an attribute of the view's product.
    virtual HRESULT ConnectKey(const KOVUnicodeString& key, const KOVIInstanceAttributes_var& plmAttributes) = 0;
    /// For any other key; the kind is "Normal" or "Special".
    virtual HRESULT ConnectDibKeyContext(const KOVIDibAppKeys_var& context, const KOVUnicodeString& kind) = 0;
};
