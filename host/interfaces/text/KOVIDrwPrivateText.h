#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

KOV_DECLARE_HANDLE(KOVIDrwPrivateText);
KOV_DECLARE_HANDLE(KOVISpecObject);

class KOVDrwTextGroup;

/// What a text belongs to.
enum KOVDrwTextOwner : int {
    KOVTextOwnerNone = 0,
    KOVTextOwnerDressUp = 1,
    KOVTextOwnerTable = 2,
    KOVTextOwnerCallout = 3,
    KOVTextOwnerDitto = 4,
    KOVTextOwnerDetail = 5,
    KOVTextOwnerOther = 6, ///< a view, for instance
    KOVTextOwnerDimension = 7,
    KOVTextOwnerLabelImport = 8,
    KOVTextOwnerSymbol = 9,
};

/// A text as its stored rich text and the groups that it parses to.
class KOVIDrwPrivateText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIDrwPrivateText, KOVBaseUnknown)
public:
    /// E_INVALIDARG for what can't be read. What shows no value of this text, as it comes from another one, becomes
    /// plain.
    virtual HRESULT SetEncodedString(const KOVUnicodeString& richText) = 0;
    virtual HRESULT GetEncodedString(KOVUnicodeString& richText) = 0;
    /// Inserts a copy; the same holds for it. E_FAIL inside a value.
    virtual HRESULT InsertTextGroup(const KOVDrwTextGroup& group, int start, int end) = 0;
    /// The text keeps the list and parses anew at each call.
    virtual HRESULT GetListOfGroup(KOVListPtr<KOVDrwTextGroup>*& groups) = 0;
    virtual HRESULT CleanListOfGroup() = 0;
    virtual HRESULT SetSymbol(const KOVUnicodeString& symbol, int start, int end) = 0;
    /// A `KOVDrwTextOwner`. E_FAIL when the text belongs to nothing.
    virtual HRESULT GetOwnerType(int& type, KOVISpecObject_var* owner = nullptr) = 0;
    /// The annotation version that the text was made with.
    virtual HRESULT GetVersion(int& version) = 0;
    /// Takes the current version only.
    virtual HRESULT SetVersion(int version) = 0;
    virtual HRESULT CleanAppText() = 0;
    /// Reads the values of the application keys anew; the object is a sheet that is going away, or null.
    virtual HRESULT UpdateValuesAppKey(const KOVBaseUnknown_var& object) = 0;
    /// Scales a real property of every character.
    virtual HRESULT ApplyScale(KOVDrwTextProperty property, double factor) = 0;
};
