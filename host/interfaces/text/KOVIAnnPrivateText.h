#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVInterface.h"
#include "KOVUnicodeString.h"

class KOVDrwTextGroup;
KOV_DECLARE_HANDLE(KOVIAnnPrivateText);

/// What the publication of annotations asks of a text, and its content as the library itself changes it.
class KOVIAnnPrivateText : public KOVBaseUnknown {
    KOV_INTERFACE(KOVIAnnPrivateText, KOVBaseUnknown)
public:
    /// Whether the text shows one linked value and nothing else, and so is published with its link.
    virtual bool IsOkForUDL() = 0;
    /// The names under which that value is published; empty where there is none.
    virtual HRESULT GetPLMAttNameForUDL(KOVUnicodeString& attributeName, KOVUnicodeString& plmId,
                                        KOVUnicodeString& kind) = 0;
    /// Without asking whether the kind of text takes this string there. 0 and 0 are the whole text.
    virtual HRESULT SetStringAtWithoutCheck(const KOVUnicodeString& text, int start, int end) = 0;
    virtual HRESULT GetStringAtWithoutCheck(KOVUnicodeString& text, int start, int end) = 0;
    /// Whether the kind of text takes characters in place of a range.
    virtual HRESULT CheckString(const KOVUnicodeString& text, int start, int end) = 0;
    /// Moves a range of a text of this kind off the characters that people don't see. Where these are all, it becomes
    /// the place beside them: before the start, with an end of 0. 0 and 0 are the place behind the text.
    virtual void KeepOffHidden(const KOVListPtr<KOVDrwTextGroup>& groups, int& start, int& end) = 0;
    /// Lets a range of all that people see take in what they don't, where that is to look like the rest. One that is
    /// only read leaves it out.
    virtual void ChooseCharacters(const KOVListPtr<KOVDrwTextGroup>& groups, KOVDrwTextProperty property, bool isRead,
                                  int& start, int& end) = 0;
    // What was made of the text's own content knows its links and keys, so that all fields stay what they are.
    virtual HRESULT StoreContent(const KOVUnicodeString& richText) = 0;
    virtual HRESULT InsertField(const KOVDrwTextGroup& field, int start, int end) = 0;
    /// Makes a group that comes from elsewhere plain text, unless it is a field of this text.
    virtual void TakeOver(KOVDrwTextGroup& group) = 0;
    /// Whether the values of extended attributes are seen on the screen, as they are on paper: until told otherwise.
    virtual void ForceShowEAValues(bool show) = 0;
    virtual bool IsShowEAValues() = 0;
};
