#pragma once
#include "KOVDrwParserGroup.h"
#include "KOVInterface.h"
#include "KOVParsedText.h"
#include <algorithm>
#include <limits>
#include <type_traits>

/// A range of the characters of a rich text, which lies where the derived class says. Every change is stored there at
/// once; those of an edition are stored together when it closes. Characters count from 1, and both ends belong to the
/// range, which may be empty and lie before a character; without ends it covers the whole text, as soon as there is
/// one.
class KOVRichTextRange : public KOVBaseUnknown {
    KOV_CLASS(KOVRichTextRange, KOVBaseUnknown)
public:
    KOVRichTextRange() = default;

    /// The text as it is now; null, and reported, when there is none.
    KOVParsedText* Read();
    /// Stores the text after a change; S_FALSE during an edition.
    HRESULT Write();
    /// Both, with a change of its groups in between; E_UNEXPECTED without a text. A change may answer a failure: then
    /// it changed nothing.
    template <class Change> HRESULT Edit(Change change)
    {
        KOVParsedText* const text = Read();
        if (!text) return E_UNEXPECTED;
        const HRESULT changed = text->Use([&](KOVListPtrKOVDrwTextGroup& groups) { return Apply(change, groups); });
        return Succeeded(changed) ? Write() : changed;
    }
    void Clean();

    // E_UNEXPECTED when there is an edition already, or none.
    HRESULT OpenEdition();
    HRESULT CloseEdition();

    /// The range as it stands, without a look at the text.
    int GetStart() const { return start_; }
    int GetEnd() const { return end_; }
    void Select(int start, int end, bool mayCoverText = true)
    {
        constexpr int Far = std::numeric_limits<int>::max() / 2; // beyond any text, and still to be counted from
        start_ = std::min(start, Far), end_ = std::min(end, Far);
        coversText_ = mayCoverText && !start && !end;
    }
    /// A change that puts something at either end of the range, which grows as the text does.
    template <class Change> HRESULT Extend(Change change)
    {
        return Edit([&](KOVListPtrKOVDrwTextGroup& groups) {
            const int length = GetLength(groups);
            const HRESULT changed = Apply(change, groups);
            start_ = std::max(start_, 1);
            end_ += GetLength(groups) - length;
            return changed;
        });
    }

    /// A whole number, a real one or, for the font alone, a text. S_FALSE when the characters of the range differ: the
    /// value is then 0, the first of them or a blank.
    template <class Value> HRESULT GetParameter(KOVDrwTextProperty property, Value& value)
    {
        KOVParsedText* const text = Read();
        if (!text) return E_UNEXPECTED;
        bool isUniform = false;
        text->Use([&](const KOVListPtrKOVDrwTextGroup& groups) {
            int start = start_, end = end_;
            if (IsEmpty())
                start = end = std::max(start_ - 1, 1); // what comes into it looks so
            else
                ChooseCharacters(groups, property, true, start, end);
            KOVDrwParserGroup::GetParameter(groups, property, start, end, value, isUniform);
        });
        return isUniform ? S_OK : S_FALSE;
    }
    /// E_INVALIDARG for what characters can't have, E_FAIL where a range in a text has none.
    template <class Value> HRESULT SetParameter(KOVDrwTextProperty property, const Value& value)
    {
        if (!KOVDrwParserGroup::Takes(property, value)) return E_INVALIDARG;
        const KOVParsedText* const text = Read();
        if (text && IsEmpty() && GetLength(text->groups)) return E_FAIL;
        return Edit([&](KOVListPtrKOVDrwTextGroup& groups) {
            int start = start_, end = end_;
            ChooseCharacters(groups, property, false, start, end);
            KOVDrwParserGroup::SetParameter(groups, property, start, end, value);
        });
    }

protected:
    bool IsEmpty() const { return start_ > 0 && end_ == start_ - 1; }
    static int GetLength(const KOVListPtrKOVDrwTextGroup& groups)
    {
        return groups.IsEmpty() ? 0 : groups[groups.Size()]->GetEndPosition();
    }

    /// A failure says that there is no place for a text.
    virtual HRESULT Load(KOVUnicodeString& /*richText*/) { return E_NOTIMPL; }
    virtual HRESULT Store(const KOVUnicodeString& /*richText*/) { return E_NOTIMPL; }
    /// Says of which characters a property is read or written: people may not see all.
    virtual void ChooseCharacters(const KOVListPtrKOVDrwTextGroup&, KOVDrwTextProperty, bool /*isRead*/, int& /*start*/,
                                  int& /*end*/)
    {
    }

private:
    template <class Change> static HRESULT Apply(Change& change, KOVListPtrKOVDrwTextGroup& groups)
    {
        if constexpr (std::is_void_v<decltype(change(groups))>)
            return change(groups), S_OK;
        else
            return change(groups);
    }

    int start_ = 0, end_ = 0;
    bool coversText_ = true; ///< as soon as there is one
    KOVParsedText text_;
    KOVUnicodeString read_; ///< what that was read from
    bool isRead_ = false, isEdited_ = false;
};
