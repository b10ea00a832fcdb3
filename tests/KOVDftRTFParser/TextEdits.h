#pragma once
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwParserGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <algorithm>
#include <cstdlib>
#include <string>
#include <vector>

/// A text that is edited twice: in its groups, and as a plain row of characters. Both have to agree after each edit.
class EditedText {
public:
    EditedText() { KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean(); }

    /// Makes one edit; `pick(n)` decides on everything in it with a number from 0 to n - 1.
    template <class Pick> void Edit(Pick pick)
    {
        const int most = int(characters_.size()) + 3;
        const int start = pick(most), end = pick(most);
        const KOVUnicodeString text = MakeText(pick);
        switch (pick(10)) {
        case 0:
        case 1:
        case 2:
            KOVDrwParserGroup::SetString(groups_, start, end, text);
            if (!start && end) characters_.clear();
            return Put(text, start, end, 0);
        case 3:
            KOVDrwParserGroup::InsertSymb(groups_, u"\u2300", u"SYM2.font", start, end);
            return Put(KOVUnicodeString(Symbol), start, end, 0);
        case 4:
            if (text.IsEmpty()) return;
            KOVDrwParserGroup::SetVariableGroup(groups_, start, KOVUnicodeString(WithoutTabs(text)), ++lastLink_);
            return Put(text, start, 0, lastLink_);
        case 5:
            return Isolate(pick(lastLink_ + 1), pick(3) == 0);
        case 6:
            return SetBold(start, end, pick(2));
        case 7:
            return SetFrame(start, end, pick(4));
        case 8:
            return Store();
        case 9:
            return KOVDrwParserGroup::SetParameter(groups_, PropertyJustification, start, end, 1 + pick(3));
        }
    }

    /// What doesn't agree; empty when all does.
    std::string FindFault() const
    {
        std::size_t position = 0;
        for (int i = 1; i <= groups_.Size(); ++i) {
            const KOVDrwTextGroup& group = *groups_[i];
            const std::u16string text =
                group.HasSymbol() ? std::u16string{Symbol} : WithoutTabs(group.GetString(KOVDrwTextGroup::WithEnd));
            if (text.empty() && groups_.Size() > 1) return "an empty group";
            if (!group.HasVariable() && group.GetString().GetView().find_first_of(u"\n\t") != std::u16string::npos)
                return "a line that is no group";
            const int frame = group.GetParam(PropertyFrame);
            if (i < groups_.Size() && !group.GetParam(PropertyLineEnd) &&
                groups_[i + 1]->GetParam(PropertyJustification) != group.GetParam(PropertyJustification))
                return "a line with two justifications";
            if (frame > 0 && (i == groups_.Size() || std::abs(groups_[i + 1]->GetParam(PropertyFrame)) != frame))
                return "a frame without end";

            for (const char16_t each : text) {
                if (position == characters_.size()) return "more characters than there should be";
                const Character& character = characters_[position++];
                if (each != character.character) return "a wrong character";
                if (group.GetVariableIndex() != character.link) return "a character of another link";
                if (character.bold != Any && group.GetParam(PropertyBold) != character.bold)
                    return "a character that looks different";
                if (character.frame != Any && std::abs(frame) != character.frame) return "a character in a wrong frame";
            }
            if (group.GetEndPosition() != int(position)) return "a group at a wrong position";
        }
        if (position < characters_.size()) return "a lost character";
        return groups_.IsEmpty() != wasEdited_ ? "" : "a text without groups";
    }

private:
    static constexpr char16_t Symbol = u'\uFFFC';
    static constexpr int Any = -1; ///< for what new characters take from their neighbours

    struct Character {
        char16_t character;
        int link; ///< index of the link whose value it belongs to
        int bold = Any, frame = Any;
    };

    /// A tab may have become the end of a line.
    static std::u16string WithoutTabs(const KOVUnicodeString& text)
    {
        std::u16string string(text.GetView());
        std::replace(string.begin(), string.end(), u'\t', u'\n');
        return string;
    }
    template <class Pick> static KOVUnicodeString MakeText(Pick pick)
    {
        KOVUnicodeString text;
        for (int i = pick(6); i > 0; --i) text += u"ab {\\};\n\tz"[pick(10)];
        return text;
    }

    int Length() const { return int(characters_.size()); }
    /// Whether a link goes on from the character before a position to the one there, both counted from 1.
    bool IsInLink(int position) const
    {
        if (position <= 1 || position > Length()) return false;
        const int link = characters_[std::size_t(position) - 1].link;
        return link && link == characters_[std::size_t(position) - 2].link;
    }
    int StartOfLink(int position) const
    {
        while (IsInLink(position)) --position;
        return position;
    }
    void Clamp(int& start, int& end) const
    {
        if (end && start > end) std::swap(start, end);
        start = std::max(start, 1);
        if (!end || end > Length()) end = Length();
    }
    /// Runs on the characters of a link, or of all for index 0.
    template <class Do> void ForLink(int link, Do action)
    {
        for (Character& character : characters_)
            if (character.link && (!link || character.link == link)) action(character);
    }

    /// What new characters look like.
    Character GetLook(int start, int end, bool isSymbol) const
    {
        if (!Length()) return {};
        const auto at = [&](int position) { return characters_[std::size_t(position) - 1]; };
        if (start > Length() || start == 1) return at(std::min(start, Length()));
        const Character before = at(start - 1);
        if (!end && !isSymbol) return before;
        if (before.character == u'\n') return {}; // a tab decides on it otherwise than the end of a line
        if (before.character != Symbol) return before;
        Character after = at(start);
        if (!end) after.frame = Any; // the one before may go on
        return after;
    }

    void Put(const KOVUnicodeString& text, int start, int end, int link)
    {
        wasEdited_ = true;
        const bool isSymbol = text == KOVUnicodeString(Symbol);
        Character look{};
        if (!end) {
            start = start && start <= Length() ? start : Length() + 1;
            const bool isInLink = IsInLink(start);
            start = StartOfLink(start);
            if (!isSymbol || !isInLink) look = GetLook(start, end, isSymbol);
        } else {
            Clamp(start, end);
            look = GetLook(start, end, isSymbol);
            // A link that something is put into becomes plain text; else what is left of it stays one.
            const int firstLink = !text.IsEmpty() && start <= Length() ? characters_[std::size_t(start) - 1].link : 0;
            const bool isInside = IsInLink(start) || (IsInLink(end + 1) && StartOfLink(end + 1) <= start);
            if (firstLink && isInside) ForLink(firstLink, [](Character& character) { character.link = 0; });
            start = std::min(start, Length() + 1);
            if (start <= end) characters_.erase(characters_.begin() + (start - 1), characters_.begin() + end);
        }
        std::vector<Character> added;
        for (const char16_t character : WithoutTabs(text)) added.push_back({character, link, look.bold, look.frame});
        characters_.insert(characters_.begin() + (start - 1), added.begin(), added.end());
    }

    void Isolate(int link, bool empties)
    {
        const auto mode = empties ? KOVDrwParserGroup::IsolateEmpty : KOVDrwParserGroup::IsolateText;
        KOVDrwParserGroup::IsolateVariable(groups_, link, mode);
        if (empties) std::erase_if(characters_, [=](auto& each) { return each.link && (!link || each.link == link); });
        ForLink(link, [](Character& character) { character.link = 0; });
    }

    void SetBold(int start, int end, int bold)
    {
        KOVDrwParserGroup::SetParameter(groups_, PropertyBold, start, end, bold);
        ForRange(start, end, [=](Character& character) { character.bold = bold; });
    }
    void SetFrame(int start, int end, int frame)
    {
        KOVDrwParserGroup::SetParameter(groups_, PropertyFrame, start, end, frame);
        ForRange(start, end, [=](Character& character) { character.frame = frame; });
    }
    /// A range takes the link whole in which it begins, and leaves out the one in which it ends.
    template <class Do> void ForRange(int start, int end, Do action)
    {
        Clamp(start, end);
        const int first = StartOfLink(start);
        int behind = StartOfLink(end + 1);
        if (behind <= start) do
                ++behind;
            while (IsInLink(behind));
        for (int i = first; i < std::min(behind, Length() + 1); ++i) action(characters_[std::size_t(i) - 1]);
    }

    void Store()
    {
        KOVUnicodeString richText;
        KOVDrwTextRTFParserServices::EncodeString(groups_, richText);
        KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
        DeleteTextGroups(groups_);
        KOVDrwTextRTFParserServices::Parse(richText, groups_);
        wasEdited_ = true;
    }

    KOVDrwTextGroups groups_;
    std::vector<Character> characters_;
    int lastLink_ = 0;
    bool wasEdited_ = false; ///< a text has a group from its first edit on
};
