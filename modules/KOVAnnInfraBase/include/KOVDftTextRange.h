#pragma once
#include "KOVRichTextRange.h"

KOV_DECLARE_HANDLE(KOVDftTextRange);
KOV_DECLARE_HANDLE(KOVIAnnPrivateText);
KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);
KOV_DECLARE_HANDLE(KOVISpecAttrAccess);
class KOVISpecAttrKey;

/// A range of the characters of a text that a feature stores, in an attribute or in an entry of a list:
///
///     const KOVIDftTextRange_var caption = new KOVDftTextRange(attributes, key);
///
/// It answers `KOVIDftTextRange`, `KOVIDftTextRangeEditor`, `KOVIDrwPrivateText`, `KOVIDrwSubText` and
/// `KOVIDftTextProperties`.
class KOVDftTextRange : public KOVRichTextRange {
    KOV_CLASS(KOVDftTextRange, KOVRichTextRange)
public:
    /// The entry counts from 1; 0 for an attribute that is no list.
    KOVDftTextRange(const KOVISpecAttrAccess_var& feature, const KOVISpecAttrKey* key, int entry = 0, int start = 0,
                    int end = 0);
    /// A part of another range's text, with an edition of its own.
    KOVDftTextRange(int start, int end, const KOVDftTextRange& parent);

    // E_FAIL for an attribute that holds no texts. An entry beyond the end of the list reads as an empty text, and is
    // stored behind as many of those as it takes; E_FAIL then too, unless it takes none.
    HRESULT GetEncodedString(KOVUnicodeString& richText);
    HRESULT SetEncodedString(const KOVUnicodeString& richText);

    // What people don't see is no part of a range, except for the properties that its characters get.

    /// The first and the last character, after a look at the text.
    HRESULT GetSelection(int& start, int& end);
    /// What stands unseen around the whole text.
    void GetHidden(KOVUnicodeString& before, KOVUnicodeString& behind);

    /// Whether something may be put in place of characters: it cuts no value, and the kind of text takes it there. The
    /// place moves off characters that people don't see.
    HRESULT CheckString(const KOVUnicodeString& text, int& start, int& end);
    /// Makes a change that does so, which is told the place, too.
    template <class Change> HRESULT Put(const KOVUnicodeString& text, int start, int end, Change change)
    {
        const HRESULT checked = CheckString(text, start, end);
        if (Failed(checked)) return checked;
        return Edit([&](KOVListPtrKOVDrwTextGroup& groups) { return change(groups, start, end); });
    }
    /// The same at an end of the range, which takes it in.
    template <class Change> HRESULT Extend(const KOVUnicodeString& text, int start, int end, Change change)
    {
        const HRESULT checked = CheckString(text, start, end);
        if (Failed(checked)) return checked;
        return KOVRichTextRange::Extend([&](KOVListPtrKOVDrwTextGroup& groups) { return change(groups, start, end); });
    }

    /// Makes a group from elsewhere plain text, unless it is a field of the text.
    void TakeOver(KOVDrwTextGroup& group);
    /// The characters of the range, with symbols as the standard draws them.
    HRESULT GetString(KOVUnicodeString& text);
    /// Puts a symbol of the standard in place of characters; at an end of the range this may take it in.
    HRESULT InsertSymbol(const KOVUnicodeString& symbol, int start, int end, bool extendsRange);

    // Null or empty, and reported, when the feature has no drafting standard.
    KOVIDftAnnDataFromStd_var GetStandardData();
    HRESULT GetStandard(KOVUnicodeString& name);

protected:
    HRESULT Load(KOVUnicodeString& richText) override;
    /// Lets a text that keeps its groups forget them.
    HRESULT Store(const KOVUnicodeString& richText) override;
    void ChooseCharacters(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, bool isRead, int& start,
                          int& end) override;

private:
    bool HoldsTexts() const;
    bool IsContentOfText() const;
    /// The text whose content this is; null for others that features keep.
    KOVIAnnPrivateText_var GetContentOf() const;
    /// Reduces a range to what people see of it. An empty one ends before its start.
    void KeepToSeen(const KOVParsedText& text, int& start, int& end) const;

    const KOVISpecAttrAccess_var feature_;
    const KOVISpecAttrKey* const key_;
    const int entry_;
};
