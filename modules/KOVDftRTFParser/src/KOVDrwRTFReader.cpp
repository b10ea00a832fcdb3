#include "KOVDrwEngineeringSymbolToolbox.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwRTFKeyword.h"
#include "KOVDrwTextRTFParserServices.h"
#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <map>
#include <optional>
#include <vector>

namespace {

using enum KOVDrwRTFKeyword::Destination;

bool IsLetter(char16_t character)
{
    return (character >= u'a' && character <= u'z') || (character >= u'A' && character <= u'Z');
}
bool IsDigit(char16_t character) { return character >= u'0' && character <= u'9'; }

/// Whether a character stands for itself wherever it is.
bool IsOrdinary(char16_t character)
{
    switch (character) {
    case u'\v':
    case u'\f':
    case u'\u0085':
    case u'\u2028':
    case u'\u2029':
    case u'{':
    case u'}':
    case u'\\':
    case u';':
    case u'\r':
    case u'\n':
    case u'\t':
        return false;
    default:
        return true;
    }
}

/// Reads one rich text: a scanner over its characters, the group being read, and for each open brace what its closing
/// one restores.
class RichTextReader {
public:
    RichTextReader(std::u16string_view text, KOVDrwHeaderGroup& header, bool headerOnly)
        : text_(text), header_(header), headerOnly_(headerOnly)
    {
    }

    /// Answers whether the text could be read.
    bool Read(KOVListPtrKOVDrwTextGroup& groups)
    {
        isSound_ = text_.empty() || text_.front() == u'{';
        while (isSound_ && !AtEnd() && !(headerOnly_ && headerIsRead_)) ReadNext();

        const bool isRead = isSound_ && (braces_.empty() || (headerOnly_ && headerIsRead_));
        if (!isSound_ || !braces_.empty()) {
            groups.Append(new KOVDrwTextGroup);
        } else if (groups_.empty()) {
            groups.Append(new KOVDrwTextGroup(lookOfEmptyText_));
        } else {
            groups.Reserve(int(groups_.size()));
            for (auto& group : groups_) groups.Append(group.release());
        }
        return isRead;
    }

private:
    struct Brace {
        KOVDrwRTFKeyword::Destination destination;
        KOVDrwCharacterProperties look;
    };

    // --- scanning

    bool AtEnd() const { return position_ == text_.size(); }
    bool IsNext(char16_t character) const { return !AtEnd() && text_[position_] == character; }
    /// Takes characters for as long as they pass, and at most `most`.
    template <class Test> std::u16string_view Take(Test passes, std::size_t most = std::u16string_view::npos)
    {
        const std::size_t start = position_, end = start + std::min(most, text_.size() - start);
        while (position_ < end && passes(text_[position_])) ++position_;
        return text_.substr(start, position_ - start);
    }

    void ReadNext()
    {
        if (const std::u16string_view text = Take(IsOrdinary); !text.empty()) return AddText(text);
        switch (text_[position_++]) {
        case u'{':
            return OpenBrace();
        case u'}':
            return CloseBrace();
        case u'\\':
            return ReadWord();
        case u';':
            return ReadSemicolon();
        case u'\r':
        case u'\n':
        case u'\t':
            return; // of the stored text, where they mean nothing
        default:
            return AddLineFeed(); // as other programs write it
        }
    }

    void ReadWord()
    {
        if (AtEnd()) {
            isSound_ = false;
            return;
        }
        const std::u16string_view word = Take(IsLetter);
        if (word.empty()) return Apply(text_.substr(position_++, 1), {});
        // Digits behind a template's word begin a name.
        const std::optional<int> parameter = word == u"qxtmpl" ? std::nullopt : ReadNumber();
        if (IsNext(u' ')) ++position_;
        Apply(word, parameter);
    }

    /// A number too large for an integer becomes the largest there is.
    std::optional<int> ReadNumber()
    {
        const bool isNegative = IsNext(u'-') && position_ + 1 < text_.size() && IsDigit(text_[position_ + 1]);
        if (isNegative) ++position_;
        const std::u16string_view digits = Take(IsDigit);
        if (digits.empty()) return {};
        std::int64_t number = 0;
        for (const char16_t digit : digits) number = std::min<std::int64_t>(number * 10 + (digit - u'0'), INT32_MAX);
        return int(isNegative ? -number : number);
    }

    // --- braces

    void OpenBrace()
    {
        EndSymbol();
        if (destination_ == Text && !braces_.empty()) EndGroup();
        braces_.push_back({destination_, group_.GetCharacterProperties()});
    }

    void CloseBrace()
    {
        EndSymbol();
        if (braces_.empty()) {
            isSound_ = false;
            return;
        }
        const Brace& outer = braces_.back();
        headerIsRead_ = hasFontTable_ && hasColorTable_ && outer.destination == Text;
        if (outer.destination == Text) {
            if (destination_ == Text || destination_ == Field) EndGroup();
            StartGroup(outer.look);
        }
        destination_ = outer.destination;
        braces_.pop_back();
    }

    void Enter(KOVDrwRTFKeyword::Destination destination)
    {
        if (destination_ == Skipped || destination_ == destination) return;
        if ((destination_ == Text || destination == Symbol) && group_.GetLength()) EndGroup();
        if (destination == Symbol) aroundSymbol_ = destination_;
        hasFontTable_ |= destination == FontTable;
        hasColorTable_ |= destination == ColorTable;
        destination_ = destination;
    }

    /// A symbol's name ends where its braces do, where others open, and where its line ends.
    void EndSymbol()
    {
        if (destination_ != Symbol) return;
        group_.SetParam(PropertySymbol, std::exchange(name_, {}));
        destination_ = aroundSymbol_;
    }

    // --- words

    void Apply(std::u16string_view word, std::optional<int> parameter)
    {
        const bool isIgnorable = std::exchange(isIgnorable_, false);
        const KOVDrwRTFKeyword* keyword = KOVDrwRTFKeyword::Find(word);
        if (!keyword) {
            if (isIgnorable) Enter(Skipped);
            return;
        }
        if (destination_ == Skipped && keyword->action != KOVDrwRTFKeyword::InsertRaw) return;

        const int value = parameter && !keyword->isFixed ? *parameter : keyword->value;
        const auto property = KOVDrwTextProperty(keyword->subject);
        switch (keyword->action) {
        case KOVDrwRTFKeyword::InsertCharacter: {
            const auto character = char16_t(keyword->value);
            return character == u'\n' ? AddLineFeed() : AddText({&character, 1});
        }
        case KOVDrwRTFKeyword::SetProperty:
            return SetProperty(property, value);
        case KOVDrwRTFKeyword::SetTemplate:
            return ReadTemplate();
        case KOVDrwRTFKeyword::EndGroup:
            return EndGroupWith(property, value);
        case KOVDrwRTFKeyword::SetColor:
            color_[keyword->subject] = value & 0xFF;
            return;
        case KOVDrwRTFKeyword::Enter:
            return Enter(KOVDrwRTFKeyword::Destination(keyword->subject));
        case KOVDrwRTFKeyword::DropFieldText:
            if (destination_ == Field) DropText();
            return;
        case KOVDrwRTFKeyword::MarkIgnorable:
            isIgnorable_ = true;
            return;
        case KOVDrwRTFKeyword::InsertRaw:
            return AddLines(Take([](char16_t) { return true; }, std::size_t(std::max(value, 1))));
        case KOVDrwRTFKeyword::SkipHexadecimal:
            Take(IsOrdinary, 2);
            return;
        }
    }

    /// Characters that look or mean something different are a group of their own, but for the value of a field.
    void SeparateText()
    {
        if (destination_ == Text && group_.GetLength()) EndGroup();
    }

    void SetProperty(KOVDrwTextProperty property, int value)
    {
        SeparateText();
        if (property == PropertyVariable && value < 0)
            symbolFont_ = -value;
        else
            group_.SetParam(property, property == PropertyColor  ? GetColor(value)
                                      : property == PropertyFont ? GetFont(value)
                                                                 : value);
    }

    // What the text's tables don't have is none: whoever chooses the next one would give it that number.
    int GetColor(int number) const
    {
        return number > 0 && number <= int(colorNumbers_.size()) ? colorNumbers_[std::size_t(number) - 1] : 0;
    }
    int GetFont(int number)
    {
        if (destination_ == FontTable) return number;
        const auto found = fontNumbers_.find(number);
        if (found == fontNumbers_.end()) return 0;
        if (found->second == 0 && header_.GetFontFromHeader(fontZero_, found->second) != S_OK) {
            found->second = -1;
            header_.AddFontToHeader(found->second, fontZero_);
        }
        return found->second;
    }

    /// The names of a template follow one another: the attribute, or the type and the attribute, then the identifier.
    void ReadTemplate()
    {
        SeparateText();
        if (!IsNext(u'-')) return;
        ++position_;
        const KOVUnicodeString name(Take([](char16_t character) { return character != u'}'; }));
        if (name.IsEmpty()) return;
        if (!group_.HasTemplate()) {
            group_.SetTextTemplateAttributeName(name);
        } else if (group_.GetTextTemplateTypeName().IsEmpty()) {
            group_.SetTextTemplateTypeName(group_.GetTextTemplateAttributeName());
            group_.SetTextTemplateAttributeName(name);
        } else {
            group_.SetEAPLMid(name);
        }
    }

    void EndGroupWith(KOVDrwTextProperty property, int value)
    {
        EndSymbol();
        if (destination_ == Field) KeepFieldEnd(false);
        group_.SetParam(property, value);
        if (destination_ != Text) return;
        EndGroup();
        if (property == PropertyPlain) StartGroup({});
    }

    // --- text

    void AddText(std::u16string_view text)
    {
        switch (destination_) {
        case Text:
        case Field:
            if (group_.HasSymbol()) EndGroup();
            if (destination_ == Field) KeepFieldEnd(true);
            return group_.SetString(KOVUnicodeString(text));
        case FontTable:
        case Symbol:
            name_ += KOVUnicodeString(text);
            return;
        default:
            return;
        }
    }

    /// Text with ends of lines in it, as any program writes them.
    void AddLines(std::u16string_view text)
    {
        const KOVUnicodeString lines = KOVWithLineFeeds(KOVUnicodeString(text));
        for (std::u16string_view rest = lines.GetView(); !rest.empty();) {
            const std::u16string_view line = rest.substr(0, rest.find(u'\n'));
            if (!line.empty()) AddText(line);
            if (line.size() == rest.size()) return;
            AddLineFeed();
            rest.remove_prefix(line.size() + 1);
        }
    }

    /// A line of a value, or one of the text.
    void AddLineFeed()
    {
        if (destination_ == Text && !group_.ShowsValue()) return EndGroupWith(PropertyLineEnd, 1);
        AddText(u"\n");
    }

    void DropText()
    {
        group_.SetValue({});
        group_.SetParam(PropertyLineEnd, 0);
        group_.SetParam(PropertyTab, 0);
    }

    /// An entry of the font or colour table ends.
    void ReadSemicolon()
    {
        if (destination_ == FontTable) {
            const int number = group_.GetCharacterProperties().font;
            int& inHeader = fontNumbers_[number] = number;
            if (number == 0) // which is the default font here, whatever other programs call so
                fontZero_ = std::exchange(name_, {});
            else
                header_.AddFontToHeader(inHeader, std::exchange(name_, {}));
        } else if (destination_ == ColorTable) {
            int color, number = 0;
            EncodeRGB(color_[0], color_[1], color_[2], 255, color);
            header_.GetIndexFromHeader(color, number);
            colorNumbers_.push_back(number);
        } else {
            AddText(u";");
        }
    }

    /// The value of a field stays one group: a line feed inside it, or tabs that text follows, are characters of it. As
    /// in all values, such a tab is a blank.
    void KeepFieldEnd(bool textFollows)
    {
        const int endsLine = group_.GetParam(PropertyLineEnd), tabs = group_.GetParam(PropertyTab);
        if (!endsLine && !(tabs && textFollows)) return;
        group_.SetParam(PropertyLineEnd, 0);
        group_.SetParam(PropertyTab, 0);
        std::u16string end(std::size_t(tabs), u' ');
        if (endsLine) end += u'\n';
        group_.SetString(KOVUnicodeString(end));
    }

    // --- groups

    void StartGroup(const KOVDrwCharacterProperties& look)
    {
        group_ = KOVDrwTextGroup(look);
        symbolFont_ = 0;
    }

    /// The next group goes on with the same look.
    void EndGroup()
    {
        const KOVDrwCharacterProperties look = group_.GetCharacterProperties();
        lookOfEmptyText_ = lastLook_.value_or(look);
        lastLook_ = look;
        if (symbolFont_)
            AppendSymbols();
        else
            Append(std::move(group_));
        StartGroup(look);
    }

    void Append(KOVDrwTextGroup group)
    {
        if (!group.GetLength() && !group.ShowsValue()) return;
        endPosition_ += group.GetLength();
        group.SetEndPosition(endPosition_);
        groups_.push_back(std::make_unique<KOVDrwTextGroup>(std::move(group)));
    }

    /// Each character of a symbol font becomes a group: the symbol that it draws, or itself where it draws none.
    void AppendSymbols()
    {
        const KOVUnicodeString characters = group_.GetString();
        if (characters.IsEmpty()) return Append(std::move(group_));
        const KOVDrwCharacterProperties& look = group_.GetCharacterProperties();
        KOVUnicodeString fontFile;
        header_.GetRealFontFromHeader(symbolFont_, look.bold, look.italic, fontFile);

        // What ends the group stands behind its last character.
        KOVDrwTextGroup inner(look);
        inner.SetParam(PropertyFrame, std::abs(look.frame));
        group_.ResetString(0);
        const int count = characters.GetLengthInChar();
        for (int i = 0; i < count; ++i) {
            KOVDrwTextGroup group = i + 1 < count ? inner : group_;
            const KOVUnicodeString character(characters[i]);
            KOVUnicodeString symbol;
            KOVDrwEngineeringSymbolToolbox::GetSymbolNameFromFontAndUC(fontFile, character, symbol);
            if (symbol.IsEmpty()) {
                group.SetParam(PropertyFont, GetFont(symbolFont_));
                group.SetString(character);
            } else {
                group.SetParam(PropertySymbol, symbol);
            }
            Append(std::move(group));
        }
    }

    const std::u16string_view text_;
    std::size_t position_ = 0;
    bool isSound_ = true;
    KOVDrwHeaderGroup& header_;
    const bool headerOnly_;
    bool hasFontTable_ = false, hasColorTable_ = false, headerIsRead_ = false;

    KOVDrwRTFKeyword::Destination destination_ = Text, aroundSymbol_ = Text;
    std::vector<Brace> braces_;
    bool isIgnorable_ = false;

    KOVUnicodeString name_;          ///< of the font or symbol being read
    int color_[3] = {};              ///< red, green and blue of the colour being read
    std::vector<int> colorNumbers_;  ///< in the header group, of the colours that this text numbers from 1
    std::map<int, int> fontNumbers_; ///< in the header group, of the fonts that this text has
    KOVUnicodeString fontZero_;      ///< what this text calls font 0

    KOVDrwTextGroup group_;
    int symbolFont_ = 0; ///< number of the symbol font that the characters of the group belong to
    std::vector<std::unique_ptr<KOVDrwTextGroup>> groups_;
    int endPosition_ = 0;
    /// An empty text looks as its last written group, which one empty group follows.
    std::optional<KOVDrwCharacterProperties> lastLook_;
    KOVDrwCharacterProperties lookOfEmptyText_;
};

} // namespace

bool KOVDrwTextRTFParserServices::Parse(const KOVUnicodeString& richText, KOVListPtrKOVDrwTextGroup& groups,
                                        bool headerOnly)
{
    std::u16string_view text = richText.GetView();
    std::u16string repaired;
    if (text.size() > 2 && text[0] != u'{') {
        repaired = text;
        repaired[0] = u'{';
        if (repaired[1] != u'\\') repaired[1] = u'{';
        text = repaired;
    }
    return RichTextReader(text, *GetHeaderGroup(), headerOnly).Read(groups);
}
