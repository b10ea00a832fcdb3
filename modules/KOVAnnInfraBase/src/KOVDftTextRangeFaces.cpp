// What a text range offers to applications, to editors and to the library.
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDftTextRange.h"
#include "KOVDrwParserGroup.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDftTextProperties.h"
#include "KOVIDftTextRange.h"
#include "KOVIDftTextRangeEditor.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwSubText.h"
#include "KOVIYubParm.h"
#include "StubKOVIDftTextProperties.h"
#include "StubKOVIDrwPrivateText.h"
#include <algorithm>
#include <limits>
#include <map>

namespace {

using Groups = KOVListPtrKOVDrwTextGroup;

// Common base of the interface classes below, which hold no data of their own and reach the range
// they are bound to through Range().
template <class I> class Face : public I {
public:
    using I::I;

protected:
    // The cast relies on the bindings at the end, which attach these classes to KOVDftTextRange
    // objects.
    KOVDftTextRange& Range() { return *KOVSysDynamicCast<KOVDftTextRange>(this->GetImpl()); }
    /// At an end of the range, which takes the characters in.
    HRESULT InsertAt(int place, const KOVUnicodeString& text)
    {
        // An end of 0 makes this an insertion that replaces nothing. The place that Extend hands
        // to the function is used, not the one passed in, since it may have been adjusted on the
        // way.
        return Range().Extend(text, place, 0, [&](Groups& groups, int start, int) {
            KOVDrwParserGroup::SetString(groups, start, 0, text);
        });
    }
};

// --- editor

class KOVEDftTextRangeEditor : public Face<KOVIDftTextRangeEditor> {
public:
    using Face::Face;

    HRESULT OpenEdition() override { return Range().OpenEdition(); }
    HRESULT CloseEdition() override { return Range().CloseEdition(); }
    HRESULT GetString(KOVUnicodeString& text) override { return Range().GetString(text); }
    HRESULT SetString(const KOVUnicodeString& text) override;
    HRESULT InsertAfter(const KOVUnicodeString& text) override
    {
        // The text must be readable before the end of the range means anything. A range that ends
        // at 5 takes the new characters in from 6 on.
        if (!Range().Read()) return E_UNEXPECTED;
        return InsertAt(Range().GetEnd() + 1, text);
    }
    HRESULT InsertStringAt(const KOVUnicodeString& text, int start, int end) override
    {
        // Start 0 with some end is the caller's way to ask for everything, whatever the end is;
        // (0, 0) is not changed here.
        if (!start && end) end = std::numeric_limits<int>::max(); // the whole text
        return Range().Put(text, start, end, [&](Groups& groups, int from, int to) {
            KOVDrwParserGroup::SetString(groups, from, to, text);
            // The old bounds no longer fit the changed text, so the selection is reset once the
            // characters are in.
            Range().Select(0, 0);
        });
    }
    HRESULT InsertSymbolAfter(const KOVUnicodeString& symbol) override
    {
        // The flag lets the range grow over the symbol, whereas InsertSymbolAt leaves it off.
        return Range().InsertSymbol(symbol, 0, 0, true);
    }
    HRESULT InsertSymbolAt(const KOVUnicodeString& symbol, int start, int end) override
    {
        return Range().InsertSymbol(symbol, start, end, false);
    }
};

/// The symbols that standards draw with a character of their own, by that character. Letters stay letters, though a
/// symbol may look like one.
std::map<KOVUnicodeString, KOVUnicodeString> GetSymbols(const KOVIDftAnnDataFromStd_var& standard)
{
    constexpr KOVUnicodeChar LastLetter = 0x7F;
    std::map<KOVUnicodeString, KOVUnicodeString> symbols;
    KOVListValKOVUnicodeString keywords;
    standard->GetEngSymbolList(keywords);
    for (const KOVUnicodeString& keyword : keywords) {
        KOVUnicodeString font, character;
        standard->GetEngSymbolDefinition(keyword, font, character);
        // The first character decides. If two keywords share a character, emplace keeps the one
        // listed first.
        if (!character.IsEmpty() && character[0] > LastLetter) symbols.emplace(character, keyword);
    }
    return symbols;
}

// Replaces the seen text, keeps the hidden ends and turns characters that the standard draws as
// symbols into such symbols. The text is rebuilt from scratch, with the look of the former first
// group.
HRESULT KOVEDftTextRangeEditor::SetString(const KOVUnicodeString& string)
{
    // Line ends are made uniform first, so that the checks, the insertion and the final length
    // deal with the same characters.
    const KOVUnicodeString text = KOVWithLineFeeds(string);
    const KOVIDftAnnDataFromStd_var standard = Range().GetStandardData();
    if (!standard) return E_UNEXPECTED;
    const auto symbols = GetSymbols(standard);
    KOVUnicodeString before, behind;
    // Must come before Put, whose function deletes the groups from which the hidden characters are
    // read.
    Range().GetHidden(before, behind);
    const KOVUnicodeString stored = before + text + behind;
    // Put is told about the new text alone, while the function writes the stored one with the
    // hidden ends around it.
    return Range().Put(text, 0, 0, [&](Groups& groups, int, int) {
        if (!groups.IsEmpty()) { // what is left looks like the first characters
            // The copy is taken before the groups are deleted, as it draws on the first of them.
            // With its end position at 0 it holds no characters and serves as the model for those
            // that follow.
            auto* const first = new KOVDrwTextGroup(*groups[1], KOVDrwTextGroup::CopyProperties);
            first->SetEndPosition(0);
            DeleteTextGroups(groups);
            groups.Append(first);
        }
        for (KOVUnicodeChar unit : stored.GetView()) { // one by one, since a tab among others would become a new line
            const KOVUnicodeString character(unit);
            // The lookup is by a single character, so a symbol that the standard defines with
            // several is not found here and its characters go in as plain text.
            if (auto symbol = symbols.find(character); symbol != symbols.end())
                KOVDrwParserGroup::SetSymbol(groups, symbol->second, standard, 0, 0);
            else
                KOVDrwParserGroup::SetString(groups, 0, 0, character);
        }
        // Covers the hidden ends too; GetSelection takes them off again. With one hidden character
        // on either side of "abc", 1 to 5 is selected and 2 to 4 is reported. An empty text gives
        // 1 to 0, an empty range.
        Range().Select(1, stored.GetLengthInChar());
    });
}

// --- range

class KOVEDftTextRange : public Face<KOVIDftTextRange> {
public:
    using Face::Face;

    HRESULT GetStart(int& start) override
    {
        int end;
        return Range().GetSelection(start, end);
    }
    HRESULT GetLength(int& length) override
    {
        int start = 0, end = 0;
        const HRESULT result = Range().GetSelection(start, end);
        // Characters 3 to 5 give 3, and an empty range such as 4 to 3 gives 0. The test for end 0
        // covers a selection without bounds, which would otherwise count as 1.
        length = end ? end - start + 1 : 0;
        return result;
    }
    // Setting and getting go through the editor interface of the same object, so both interfaces
    // treat symbols and hidden characters alike.
    HRESULT SetString(const KOVUnicodeString& text) override { return Editor()->SetString(text); }
    HRESULT GetString(KOVUnicodeString& text) override { return Editor()->GetString(text); }
    HRESULT InsertBefore(const KOVUnicodeString& text) override
    {
        if (!Range().Read()) return E_UNEXPECTED;
        return InsertAt(Range().GetStart(), text);
    }
    HRESULT InsertAfter(const KOVUnicodeString& text) override { return Editor()->InsertAfter(text); }
    HRESULT GetTextProperties(KOVIDftTextProperties_var& properties) override
    {
        // The assignment asks this object for its other interface, and a null handle means that it
        // has none.
        properties = this;
        return properties ? S_OK : E_NOINTERFACE;
    }
    HRESULT GetTextRange(KOVIDftTextRange_var& range, int start, int end) override
    {
        // Accepts a stretch inside this range or a place in it, given with end 0. In a range from
        // 3 to 8, (5, 7) fits, and so does (9, 0), the place right behind the last character,
        // since max(8, 0) is still within 8. (10, 0) is refused, as is a start below 3.
        const bool isInside = Range().Read() && start >= Range().GetStart() && (!end || start <= end) &&
                              std::max(start - 1, end) <= Range().GetEnd();
        if (!isInside) return E_FAIL;
        // The new range shares the feature, key and entry of this one but has bounds of its own,
        // which do not follow later changes of this range.
        range = new KOVDftTextRange(start, end, Range());
        return S_OK;
    }
    HRESULT InsertSymbol(const KOVUnicodeString& symbol, int position) override
    {
        return Range().InsertSymbol(symbol, position, 0, true);
    }
    HRESULT InsertSymbol(const KOVUnicodeString& symbol, int start, int end, const KOVUnicodeString& font) override
    {
        // An empty symbol is turned into a null pointer so that the usual check for arguments
        // catches it.
        if (!KOVCheckPointer(symbol.IsEmpty() ? nullptr : &symbol)) return E_UNEXPECTED;
        KOVUnicodeString used = font;
        // Without a font the standard chooses: ISO and JIS take SYM2, other names SYM1. The
        // standard is asked for only in this case, so a caller that names a font does not depend
        // on it.
        if (used.IsEmpty()) {
            KOVUnicodeString standard;
            if (Failed(Range().GetStandard(standard))) return E_UNEXPECTED;
            used = standard == "ISO" || standard == "JIS" ? "SYM2" : "SYM1";
        }
        return Range().Put({}, start, end, [&](Groups& groups, int from, int to) {
            return KOVDrwParserGroup::InsertSymb(groups, symbol, used, from, to);
        });
    }

private:
    // Converts this object to its editor interface.
    KOVIDftTextRangeEditor_var Editor() { return this; }
};

// --- rich text

class KOVEDftTextRangePrivateText : public Face<StubKOVIDrwPrivateText<>> {
public:
    using Face::Face;

    // Rich text that is not whole is turned away here, before it can replace what the attribute
    // holds.
    HRESULT SetEncodedString(const KOVUnicodeString& richText) override
    {
        return KOVParsedText::IsWhole(richText) ? Range().SetEncodedString(richText) : E_INVALIDARG;
    }
    HRESULT GetEncodedString(KOVUnicodeString& richText) override { return Range().GetEncodedString(richText); }
    HRESULT InsertTextGroup(const KOVDrwTextGroup& group, int start, int end) override
    {
        if (!KOVDrwParserGroup::Takes(group)) return E_INVALIDARG;
        KOVDrwTextGroup copy = group; // which may be one of the range's own
        // The look is taken from the group as it was given, because TakeOver may change the copy.
        // It is put back inside the function, just before the copy goes in.
        const KOVDrwFontAndColor look(group);
        Range().TakeOver(copy);
        return Range().Extend(copy.GetString(KOVDrwTextGroup::WithEnd), start, end,
                              [&](Groups& groups, int from, int to) {
                                  look.GiveTo(copy);
                                  KOVDrwParserGroup::InsertGroup(groups, copy, from, to);
                              });
    }
    HRESULT GetListOfGroup(KOVListPtr<KOVDrwTextGroup>*& groups) override
    {
        KOVParsedText* const parsed = Range().Read();
        if (!parsed) return E_UNEXPECTED;
        *KOVDrwTextRTFParserServices::GetHeaderGroup() = parsed->GetHeader(); // until the next text is parsed
        // Hands out the range's own groups, not a copy, so changes made through the pointer act on
        // the parsed text directly.
        groups = &parsed->groups;
        return S_OK;
    }
    // The comma discards the outcome of Clean, so this answers S_OK in each case.
    HRESULT CleanListOfGroup() override { return Range().Clean(), S_OK; }
    HRESULT ApplyScale(KOVDrwTextProperty property, double factor) override
    {
        // Property and factor are checked before the edition begins, so a refused scale leaves the
        // text alone.
        if (!KOVDrwParserGroup::Takes(property, factor)) return E_INVALIDARG;
        return Range().Edit([&](Groups& groups) { KOVDrwParserGroup::ApplyScaleOnGroup(groups, property, factor); });
    }
};

/// A range as a piece of text that has nothing but characters.
class KOVEDftTextRangeSubText : public KOVIDrwSubText {
public:
    using KOVIDrwSubText::KOVIDrwSubText;

    KOVUnicodeString GetString() override
    {
        KOVUnicodeString text;
        // The result is dropped because the signature has no room for it; if the call fails before
        // writing, the caller gets an empty string.
        KOVIDftTextRange_var(this)->GetString(text);
        return text;
    }
    void SetString(const KOVUnicodeString& text) override { KOVIDftTextRange_var(this)->SetString(text); }
    KOVIYubParm_var GetParm() override { return Refuse(); }
    void SetParm(const KOVIYubParm_var&) override { Refuse(); }
    KOVIYubRelation_var GetRelation() override { return Refuse(); }
    void SetRelation(const KOVIYubRelation_var&) override { Refuse(); }
    KOVIDrwTextStyle_var GetTextStyle() override { return Refuse(); }
    void SetTextStyle(const KOVIDrwTextStyle_var&) override { Refuse(); }
    KOVIDrwAnnFrame_var GetFrame() override { return Refuse(); }
    void SetFrame(const KOVIDrwAnnFrame_var&) override { Refuse(); }

private:
    // A nullptr_t converts to each of the handle types returned above, so one function can serve
    // them all. The setters call it for the message alone.
    static std::nullptr_t Refuse()
    {
        KOVCheckMessage("KOVIDrwSubText implementation not provided");
        return nullptr;
    }
};

// --- properties of the characters

class KOVEDftTextRangeTextProperties : public Face<StubKOVIDftTextProperties<>> {
public:
    using Face::Face;

    HRESULT GetFontName(KOVUnicodeString& name) override { return Range().GetParameter(PropertyFont, name); }
    HRESULT SetFontName(const KOVUnicodeString& name) override { return Range().SetParameter(PropertyFont, name); }
    // 3.5 is what the caller sees when the characters have different sizes; the result code still
    // tells that this is not a common value.
    HRESULT GetFontSize(double& size) override { return GetReal(PropertyFontSize, size, 3.5); }
    HRESULT SetFontSize(double size) override
    {
        constexpr double SmallestSize = 0.2;
        // The limit itself is allowed: 0.2 passes and 0.19 gives E_INVALIDARG with the text
        // unchanged.
        return size >= SmallestSize ? Range().SetParameter(PropertyFontSize, size) : E_INVALIDARG;
    }
    HRESULT GetBold(bool& on) override { return GetFlag(PropertyBold, on); }
    HRESULT SetBold(bool on) override { return SetFlag(PropertyBold, on); }
    HRESULT GetItalic(bool& on) override { return GetFlag(PropertyItalic, on); }
    HRESULT SetItalic(bool on) override { return SetFlag(PropertyItalic, on); }
    HRESULT GetUnderline(bool& on) override { return GetFlag(PropertyUnderline, on); }
    HRESULT SetUnderline(bool on) override { return SetFlag(PropertyUnderline, on); }
    HRESULT GetOverline(bool& on) override { return GetFlag(PropertyOverline, on); }
    HRESULT SetOverline(bool on) override { return SetFlag(PropertyOverline, on); }
    HRESULT GetStrikeThru(bool& on) override { return GetFlag(PropertyStrikeThru, on); }
    HRESULT SetStrikeThru(bool on) override { return SetFlag(PropertyStrikeThru, on); }
    HRESULT GetSuperscript(bool& on) override { return GetFlag(PropertySuperscript, on); }
    HRESULT SetSuperscript(bool on) override { return SetFlag(PropertySuperscript, on); }
    HRESULT GetSubscript(bool& on) override { return GetFlag(PropertySubscript, on); }
    HRESULT SetSubscript(bool on) override { return SetFlag(PropertySubscript, on); }
    HRESULT GetKerning(bool& on) override { return GetFlag(PropertyKerning, on); }
    HRESULT SetKerning(bool on) override { return SetFlag(PropertyKerning, on); }
    HRESULT GetJustification(KOVDrwJustification& justification) override
    {
        int value = 0;
        const HRESULT result = Range().GetParameter(PropertyJustification, value);
        // A stored number outside the enumeration is shown as left justified, while the result
        // code is passed on as it came.
        const bool isKnown = value >= KOVJustifyLeft && value <= KOVJustifyBoth;
        justification = isKnown ? KOVDrwJustification(value) : KOVJustifyLeft;
        return result;
    }
    HRESULT SetJustification(KOVDrwJustification justification) override
    {
        return Range().SetParameter(PropertyJustification, int(justification));
    }
    HRESULT GetColor(unsigned& packed) override
    {
        // Parameters have no unsigned form, so the packed colour travels as an int. The casts here
        // and in SetColor keep its bits.
        int value = 0;
        const HRESULT result = Range().GetParameter(PropertyColor, value);
        packed = unsigned(value);
        return result;
    }
    HRESULT SetColor(unsigned packed) override { return Range().SetParameter(PropertyColor, int(packed)); }
    // Where characters differ, 1 is reported, a ratio that leaves widths as they are; for the
    // spacing it is 0, which adds nothing.
    HRESULT GetFontRatio(double& ratio) override { return GetReal(PropertyCharacterScale, ratio, 1); }
    HRESULT SetFontRatio(double ratio) override { return Range().SetParameter(PropertyCharacterScale, ratio); }
    HRESULT GetCharacterSpacing(double& spacing) override { return GetReal(PropertyCharacterSpacing, spacing, 0); }
    HRESULT SetCharacterSpacing(double spacing) override
    {
        return Range().SetParameter(PropertyCharacterSpacing, spacing);
    }

private:
    HRESULT GetFlag(KOVDrwTextProperty property, bool& on)
    {
        int value = 0;
        const HRESULT result = Range().GetParameter(property, value);
        // Flags are kept as numbers. If no value is delivered, the initial 0 makes the flag read
        // as off.
        on = value != 0;
        return result;
    }
    HRESULT SetFlag(KOVDrwTextProperty property, bool on) { return Range().SetParameter(property, int(on)); }
    /// With the value of characters that differ.
    HRESULT GetReal(KOVDrwTextProperty property, double& value, double other)
    {
        const HRESULT result = Range().GetParameter(property, value);
        // Any result but a plain S_OK brings in the replacement, including success codes that
        // report differing characters and failures. The code itself is returned unchanged, so
        // callers can still tell these cases apart.
        if (result != S_OK) value = other;
        return result;
    }
};

} // namespace

// The interfaces are all bound to the same object type, which Range() depends on and which lets
// one face reach another by converting its own pointer.
KOV_BOA(KOVIDftTextRange, KOVEDftTextRange, "KOVDftTextRange")
KOV_BOA(KOVIDftTextRangeEditor, KOVEDftTextRangeEditor, "KOVDftTextRange")
KOV_BOA(KOVIDrwPrivateText, KOVEDftTextRangePrivateText, "KOVDftTextRange")
KOV_BOA(KOVIDrwSubText, KOVEDftTextRangeSubText, "KOVDftTextRange")
KOV_BOA(KOVIDftTextProperties, KOVEDftTextRangeTextProperties, "KOVDftTextRange")
