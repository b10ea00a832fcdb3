#pragma once
#include "KOVDrwParserGroup.h"
#include "KOVInterface.h"
#include "KOVParsedText.h"
#include <algorithm>
#include <limits>

/// A range of the characters of a rich text, which lies where the derived class says. Every change is stored there at
/// once; those of an edition are stored together when it closes. Characters count from 1, and both ends belong to the
/// range; without ends it covers the whole text, as soon as there is one.
class KOVRichTextRange : public KOVBaseUnknown {
    KOV_CLASS(KOVRichTextRange, KOVBaseUnknown)
public:
    KOVRichTextRange() = default;

    /// The text as it is now; null, and reported, when there is none.
    KOVParsedText* Read();
    /// Stores the text after a change; S_FALSE during an edition.
    HRESULT Write();
    /// Both, with a change of its groups in between; E_UNEXPECTED without a text.
    template <class Change> HRESULT Edit(Change change)
    {
        KOVParsedText* const text = Read();
        if (!text) return E_UNEXPECTED;
        text->Use(change);
        return Write();
    }
    void Clean();

    // E_UNEXPECTED when there is an edition already, or none.
    HRESULT OpenEdition();
    HRESULT CloseEdition();

    /// The range as it stands, without a look at the text.
    int GetStart() const { return start_; }
    int GetEnd() const { return end_; }
    void Select(int start, int end)
    {
        constexpr int Far = std::numeric_limits<int>::max() / 2; // beyond any text, and still to be counted from
        start_ = std::min(start, Far), end_ = std::min(end, Far);
    }
    /// By the length of what was put at either end.
    void Grow(int length) { start_ = start_ ? start_ : 1, end_ += length; }

    /// A whole number, a real one or, for the font alone, a text. S_FALSE when the characters of the range differ: the
    /// value is then 0, the first of them or a blank.
    template <class Value> HRESULT GetParameter(KOVDrwTextProperty property, Value& value)
    {
        KOVParsedText* const text = Read();
        if (!text) return E_UNEXPECTED;
        bool isUniform = false;
        text->Use([&](const KOVListPtrKOVDrwTextGroup& groups) {
            KOVDrwParserGroup::GetParameter(groups, property, start_, end_, value, isUniform);
        });
        return isUniform ? S_OK : S_FALSE;
    }
    template <class Value> HRESULT SetParameter(KOVDrwTextProperty property, const Value& value)
    {
        return Edit([&](KOVListPtrKOVDrwTextGroup& groups) {
            KOVDrwParserGroup::SetParameter(groups, property, start_, end_, value);
        });
    }

protected:
    /// A failure says that there is no place for a text.
    virtual HRESULT Load(KOVUnicodeString& /*richText*/) { return E_NOTIMPL; }
    virtual HRESULT Store(const KOVUnicodeString& /*richText*/) { return E_NOTIMPL; }

private:
    int start_ = 0, end_ = 0;
    KOVParsedText text_;
    KOVUnicodeString read_; ///< what that was read from
    bool isRead_ = false, isEdited_ = false;
};
