#pragma once
#include "KOVCollections.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIAnnApplicativeText);
KOV_DECLARE_HANDLE(KOVIDibAppKey);
KOV_DECLARE_HANDLE_LIST(KOVIDibAppKey);

/// What an application text stands for.
enum KOVAnnAppText : int {
    KOVAppTextUser = 0,
    KOVAppTextTime = 1,
    KOVAppTextDate = 2,
    KOVAppTextDay = 3,
    KOVAppTextMonth = 4,
    KOVAppTextYear = 5,
};

/// Values that applications put into a text, at its selection. An application key shows the value of its source and
/// follows it; an application text shows a given value and remembers which `KOVAnnAppText` it stands for.
class KOVIAnnApplicativeText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnApplicativeText, KOVBaseUnknown)
public:
    /// Appends to the list.
    virtual HRESULT GetListOfAppTexts(KOVRawCollint& numbers) = 0;
    virtual HRESULT InsertAppText(int number, const KOVUnicodeString& value) = 0;
    /// What the application texts would show today.
    virtual HRESULT GetListOfAppTextValues(KOVListValKOVUnicodeString& values) = 0;
    /// "nbSheet", "numSheet" or the name of an attribute of the view's product.
    virtual HRESULT InsertAppKey(const KOVUnicodeString& key) = 0;
    virtual HRESULT GetListOfAppKeys(KOVListValKOVUnicodeString& keys) = 0;
    /// Mode 1: as the text shows them; mode 0: as their sources have them now.
    virtual HRESULT GetListOfAppKeyValues(KOVListValKOVUnicodeString& values, int mode) = 0;
    /// Leaves a plain text that shows the same.
    virtual HRESULT CleanAppText() = 0;
    virtual HRESULT InsertDibAppKey(const KOVIDibAppKey_var& key) = 0;
    /// Appends to the list.
    virtual HRESULT GetListOfDibAppKeys(KOVListValKOVIDibAppKey_var& keys) = 0;
};
