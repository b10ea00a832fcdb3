/*
 * Implements a run of characters, or a single symbol, that shares one look and may end in tabs and
 * a line end. The reader fills it through SetParam and SetString, and the writer asks for the same
 * properties back. Fonts and colours are kept as numbers that the shared header group translates,
 * so a number means nothing without that header. A group also knows where it ends in the whole
 * text; changes to its length go through Resize, which moves that position along. Split and
 * MergeGroups cut and join runs on the same terms.
 */
#include "KOVDrwTextGroup.h"
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>

namespace {

constexpr KOVUnicodeChar LineFeed = u'\n', Tab = u'\t';
constexpr double SizeUnit = 1000, ScaleUnit = 1000, SpacingUnit = KOVDrwCharacterProperties::SpacingUnit;

const KOVDrwHeaderGroup& Header() { return *KOVDrwTextRTFParserServices::GetHeaderGroup(); }

// Converting a double outside the range of int is undefined, so it is limited first, and NaN,
// which clamp would let through, becomes 0. The lower limit is -INT_MAX so that the result can be
// negated. The fraction is cut off: 2.9 gives 2, and callers that want rounding do it beforehand.
int ToStored(double value)
{
    constexpr double Most = std::numeric_limits<int>::max();
    return std::isnan(value) ? 0 : int(std::clamp(value, -Most, Most));
}

/// Template data is stored up to the next closing brace.
HRESULT Store(KOVUnicodeString& name, const KOVUnicodeString& value)
{
    // A brace inside the name would end it early when read back. On refusal the old name stays as
    // it was.
    if (!KOVCheckTrue(value.SearchSubString(u"}") < 0)) return E_INVALIDARG;
    name = value;
    return S_OK;
}

void CheckTemplateName(const KOVUnicodeString& name)
{
    if (name.IsEmpty()) KOVAnnAssert("BOOL IS FALSE", "TTAttributeName length null");
}

// The mark counts anywhere in the name, not just at its start. It alone decides whether a template
// is an extended attribute or a link.
bool NamesExtendedAttribute(const KOVUnicodeString& attribute) { return attribute.SearchSubString(u"ea_") >= 0; }

} // namespace

// Takes the number without its sign; callers strip that first. The test relies on the order of the
// enumerators, so a new shape placed between the two ends passes unless it is excluded here.
bool KOVIsCharacterFrame(int type)
{
    return type >= KOVFrameRectangle && type <= KOVFrameParallelogram && type != KOVFrameSticking &&
           type != KOVFrameNota && type != KOVFrameScoredRectangle;
}

// A carriage return becomes the line feed, and a line feed right behind it is dropped: a\r\nb\rc
// gives a\nb\nc. The reverse order, \n\r, counts as two ends of a line.
KOVUnicodeString KOVWithLineFeeds(const KOVUnicodeString& text)
{
    constexpr std::u16string_view Others = u"\r\v\f\u0085\u2028\u2029";
    const std::u16string_view from = text.GetView();
    if (from.find_first_of(Others) == Others.npos) return text;
    std::u16string kept;
    for (std::size_t i = 0; i < from.size(); ++i) {
        if (from[i] == u'\n' && i && from[i - 1] == u'\r') continue; // one end of a line in two characters
        kept += Others.find(from[i]) == Others.npos ? from[i] : LineFeed;
    }
    return KOVUnicodeString(kept);
}

KOVDrwTextGroup::KOVDrwTextGroup(const KOVDrwTextGroup& model, int selector)
{
    if (selector == CopyContent) {
        *this = model;
        return;
    }
    character_ = model.character_;
    // The end position is the model's, although the new group may still be empty. Split relies on
    // this: the part it cuts off ends where the whole did.
    endPosition_ = model.endPosition_;
    if (selector == CopySymbol) symbol_ = model.symbol_;
}

// Moves the end by the difference in length, so the start stays put: a group of 3 characters that
// ends at 10 and gains 2 ends at 12. The change must not call a method that itself uses Resize, or
// the difference counts twice. Groups further on in a list are not moved.
template <class Change> void KOVDrwTextGroup::Resize(Change change)
{
    const int length = GetLength();
    change();
    endPosition_ += GetLength() - length;
}

// --- values shown from elsewhere

HRESULT KOVDrwTextGroup::SetTextTemplateTypeName(const KOVUnicodeString& name)
{
    CheckTemplateName(name);
    const HRESULT result = Store(templateType_, name);
    if (Failed(result)) return result;
    // The attribute belongs to the old type. The type must therefore be set before the attribute,
    // which alone makes the group a template again.
    templateAttribute_.Clear();
    isTemplate_ = false;
    return S_OK;
}

HRESULT KOVDrwTextGroup::SetTextTemplateAttributeName(const KOVUnicodeString& name)
{
    CheckTemplateName(name);
    const HRESULT result = Store(templateAttribute_, name);
    if (Failed(result)) return result;
    isTemplate_ = true;
    return S_OK;
}

HRESULT KOVDrwTextGroup::SetEAPLMid(const KOVUnicodeString& identifier) { return Store(plmIdentifier_, identifier); }

bool KOVDrwTextGroup::HasLinkTemplate() const { return isTemplate_ && !NamesExtendedAttribute(templateAttribute_); }
bool KOVDrwTextGroup::HasEATemplate() const { return isTemplate_ && NamesExtendedAttribute(templateAttribute_); }

void KOVDrwTextGroup::ResetEAInfos()
{
    // Does nothing to a group linked in another way, which keeps its names and identifier. The
    // characters stay in either case.
    if (!HasEATemplate() && !HasEAAttribute()) return;
    extendedAttribute_ = 0;
    isTemplate_ = false;
    templateType_.Clear();
    templateAttribute_.Clear();
    plmIdentifier_.Clear();
}

HRESULT KOVDrwTextGroup::SetVariableIndex(int index)
{
    SetParam(PropertyVariable, index);
    return S_OK;
}

// Such a group may hold line feeds among its characters. The reader keeps it even when it is
// empty, and MergeGroups doesn't take it in.
bool KOVDrwTextGroup::ShowsValue() const
{
    return HasVariable() || HasTemplate() || HasEAAttribute() || HasAppText() || HasAppKey();
}

// --- properties

int KOVDrwTextGroup::GetParam(KOVDrwTextProperty property) const
{
    switch (property) {
    case PropertyBold:
        return character_.bold;
    case PropertyItalic:
        return character_.italic;
    case PropertyUnderline:
        return character_.underline;
    case PropertyOverline:
        return character_.overline;
    case PropertyStrikeThru:
        return character_.strikeThru;
    case PropertySubscript:
        return character_.subscript;
    case PropertySuperscript:
        return character_.superscript;
    case PropertyFontSize:
        return character_.size;
    case PropertyLineEnd:
        return endsLine_;
    case PropertyColor:
        return character_.color;
    case PropertyFont:
        return character_.font;
    case PropertyFrame:
        return character_.frame;
    case PropertyJustification:
        return character_.justification;
    case PropertyVariable:
        return variableIndex_;
    case PropertyCharacterScale:
        return character_.scale;
    case PropertyTab:
        return tabs_;
    case PropertyCharacterSpacing:
        return character_.spacing;
    case PropertyKerning:
        return character_.kerning;
    case PropertyApplicationText:
        return applicationText_;
    case PropertyApplicationKey:
        return applicationKey_;
    case PropertyExtendedAttribute:
        return extendedAttribute_;
    default:
        return 0;
    }
}

void KOVDrwTextGroup::SetParam(KOVDrwTextProperty property, int value)
{
    switch (property) {
    case PropertyBold:
        character_.bold = value != 0;
        break;
    case PropertyItalic:
        character_.italic = value != 0;
        break;
    case PropertyUnderline:
        character_.underline = value != 0;
        // Underline and overline exclude each other, but switching one off leaves the other alone.
        if (value) character_.overline = false;
        break;
    case PropertyOverline:
        character_.overline = value != 0;
        if (value) character_.underline = false;
        break;
    case PropertyStrikeThru:
        character_.strikeThru = value != 0;
        break;
    case PropertySubscript:
        // Two strengths exist: 2 stays 2, any other positive number becomes 1, and the rest 0.
        // Unlike with underline, the opposite property is cleared even when the value is 0.
        character_.subscript = value <= 0 ? 0 : value == 2 ? 2 : 1;
        character_.superscript = 0;
        break;
    case PropertySuperscript:
        character_.superscript = value <= 0 ? 0 : value == 2 ? 2 : 1;
        character_.subscript = 0;
        break;
    case PropertyFontSize:
        character_.size = value;
        break;
    case PropertyLineEnd:
        // The line end counts as one character, so the end position has to follow.
        Resize([&] { endsLine_ = value != 0; });
        break;
    case PropertyColor:
        character_.color = value;
        break;
    case PropertyFont:
        character_.font = value;
        break;
    // A negative shape marks the last group of a framed run. With KOVFrameSquare set, 127 turns it
    // into minus KOVFrameSquare, while an unframed group stays at 0. The lowest int is raised by
    // one before abs, which would overflow on it.
    case PropertyFrame:
        // Any other number says that the characters framed so far end here.
        if (value == KOVFrameNone || KOVIsCharacterFrame(std::abs(std::max(value, -std::numeric_limits<int>::max()))))
            character_.frame = value;
        else
            character_.frame = -std::abs(character_.frame);
        break;
    case PropertyJustification:
        // A number outside the range is ignored and the old justification stays.
        if (value >= KOVJustifyLeft && value <= KOVJustifyBoth) character_.justification = value;
        break;
    // A negative index is no link either.
    case PropertyVariable:
        variableIndex_ = std::max(value, 0);
        break;
    case PropertyCharacterScale:
        character_.scale = value;
        break;
    case PropertyTab:
        // Whatever the value, if it isn't 0, one tab is added: 5 on a group with two tabs gives
        // three. 0 removes them all.
        Resize([&] { tabs_ = value ? tabs_ + 1 : 0; });
        break;
    case PropertyCharacterSpacing:
        character_.spacing = value;
        break;
    case PropertyKerning:
        character_.kerning = value;
        break;
    case PropertyApplicationText:
        applicationText_ = value;
        break;
    case PropertyApplicationKey:
        applicationKey_ = value;
        break;
    case PropertyExtendedAttribute:
        extendedAttribute_ = value;
        // The attribute takes the place of the template link. The template names are kept, and
        // WriteGroup still writes them for such a group.
        isTemplate_ = false;
        break;
    default:
        break;
    }
}

void KOVDrwTextGroup::GetParam(KOVDrwTextProperty property, double& value) const
{
    switch (property) {
    case PropertyFontSize:
        value = character_.size / SizeUnit;
        break;
    case PropertyCharacterScale:
        value = character_.scale / ScaleUnit;
        break;
    case PropertyCharacterSpacing:
        value = Header().GetCharacterSpacing(character_);
        break;
    default:
        value = 0;
    }
}

void KOVDrwTextGroup::SetParam(KOVDrwTextProperty property, double value)
{
    switch (property) {
    case PropertyFontSize:
        character_.size = ToStored(value * SizeUnit);
        break;
    case PropertyCharacterScale:
        character_.scale = ToStored(std::floor(value * ScaleUnit + 0.5));
        break;
    case PropertyCharacterSpacing:
        character_.spacing = ToStored(std::floor(value * SpacingUnit + 0.5));
        break;
    default:
        break;
    }
}

// For other properties the caller's string is left untouched.
void KOVDrwTextGroup::GetParam(KOVDrwTextProperty property, KOVUnicodeString& value) const
{
    if (property == PropertyFont)
        Header().GetFontFromHeader(character_.font, value);
    else if (property == PropertySymbol)
        value = symbol_;
}

void KOVDrwTextGroup::SetParam(KOVDrwTextProperty property, const KOVUnicodeString& value)
{
    if (property == PropertyFont) {
        KOVDrwHeaderGroup& header = *KOVDrwTextRTFParserServices::GetHeaderGroup();
        int number = -1;
        // An unknown font is added to the header group, so setting a font can change data shared
        // with other groups.
        if (header.GetFontFromHeader(value, number) != S_OK) header.AddFontToHeader(number, value);
        character_.font = number;
    } else if (property == PropertySymbol && text_.IsEmpty()) {
        // A symbol is refused once there are characters, just as SetString refuses characters once
        // there is a symbol. It counts as one character, however long its name.
        Resize([&] { symbol_ = value; });
    }
}

void KOVDrwTextGroup::GetEncodedColor(int& color) const { Header().GetColorFromHeader(character_.color, color); }

void KOVDrwTextGroup::SetEncodedColor(int color)
{
    // Cleared first so that the old number can't survive if the lookup leaves it alone.
    character_.color = 0;
    KOVDrwTextRTFParserServices::GetHeaderGroup()->GetIndexFromHeader(color, character_.color);
}

void KOVDrwTextGroup::GetRealFont(KOVUnicodeString& fontFile, bool& bold, bool& italic) const
{
    bold = character_.bold;
    italic = character_.italic;
    Header().GetRealFontFromHeader(character_.font, bold, italic, fontFile);
}

// --- characters

int KOVDrwTextGroup::GetLength() const { return (HasSymbol() ? 1 : text_.GetLengthInChar()) + tabs_ + endsLine_; }

// With WithEnd, the characters ab, two tabs and a line end give five characters, the same as
// GetLength. A symbol has no characters, so its string is empty even then, though its tabs and
// line end still count in the length.
KOVUnicodeString KOVDrwTextGroup::GetString(int mode) const
{
    if (HasSymbol()) return {};
    KOVUnicodeString text = text_;
    if (mode == WithEnd) {
        for (int i = 0; i < tabs_; ++i) text += Tab;
        if (endsLine_) text += LineFeed;
    }
    return text;
}

// Adds to the characters instead of replacing them, since the reader delivers a text in pieces.
void KOVDrwTextGroup::SetString(const KOVUnicodeString& text)
{
    if (!HasSymbol()) Resize([&] { text_ += text; });
}

void KOVDrwTextGroup::SetValue(const KOVUnicodeString& value)
{
    // The reader skips bare tabs, so a tab in a value becomes a blank: a\tb\r\nc gives a b\nc. The
    // group's own tabs and line end are not touched.
    Resize([&] {
        symbol_.Clear();
        text_ = KOVWithLineFeeds(value);
        text_.ReplaceSubString("\t", " ");
    });
}

void KOVDrwTextGroup::ResetString(int mode)
{
    text_.Clear();
    symbol_.Clear();
    variableIndex_ = 0;
    // -1 stands for none here, because 0 is a number that the writer stores.
    applicationText_ = applicationKey_ = -1;
    if (mode == 1) {
        tabs_ = 0;
        endsLine_ = false;
    }
    // The position starts over as if the group were the first of its text; whoever puts it into a
    // list has to place it anew.
    endPosition_ = GetLength();
}

// Keeps the first characters and returns the rest, which takes the look but no symbol or link.
// Take abcd with two tabs and a line end, 7 long and ending at 17: Split(2) keeps ab, now ending
// at 12, and the rest has cd, both tabs and the line end, up to 17. Split(4) would leave both tabs
// to the rest, Split(5) would keep one.
std::unique_ptr<KOVDrwTextGroup> KOVDrwTextGroup::Split(int length)
{
    auto rest = std::make_unique<KOVDrwTextGroup>(*this, CopyProperties);
    const int characters = HasSymbol() ? 1 : text_.GetLengthInChar();
    const int keptTabs = std::clamp(length - characters, 0, tabs_);
    rest->text_ = text_.GetSubString(length);
    rest->tabs_ = tabs_ - keptTabs;
    // The line end goes to the rest, however large the length is.
    rest->endsLine_ = std::exchange(endsLine_, false);
    text_.Truncate(std::min(length, text_.GetLengthInChar()));
    tabs_ = keptTabs;
    // The end of a framed run now lies in the rest, which copied the signed frame before this line
    // drops the sign here.
    character_.frame = std::abs(character_.frame);
    endPosition_ -= rest->GetLength();
    return rest;
}

bool KOVDrwTextGroup::MergeGroups(const KOVDrwTextGroup& next)
{
    if (!TakesCharacters() || next.HasSymbol() || next.ShowsValue()) return false;
    KOVDrwCharacterProperties character = next.character_;
    // A next group that ends the framed run may still join it, so its sign is ignored. This
    // group's sign is not: once it has ended a run, a new frame of the same shape stays separate.
    character.frame = std::abs(character.frame);
    if (character != character_) return false;

    Resize([&] {
        text_ += next.text_;
        tabs_ = next.tabs_;
        endsLine_ = next.endsLine_;
    });
    // If the next group ended the run, the joined one does now. The next group itself is unchanged
    // and still belongs to the caller.
    character_.frame = next.character_.frame;
    return true;
}

// Takes the font by name and the colour by its encoded value, because their numbers hold only
// within one header group. Font number 0 leaves the name empty.
KOVDrwFontAndColor::KOVDrwFontAndColor(const KOVDrwTextGroup& group)
{
    if (group.GetParam(PropertyFont)) group.GetParam(PropertyFont, font);
    group.GetEncodedColor(color);
}

void KOVDrwFontAndColor::GiveTo(KOVDrwTextGroup& group) const
{
    // Both start at 0, so an empty font name or a colour of 0 ends up as number 0 and not as what
    // the group had before.
    group.SetParam(PropertyFont, 0);
    group.SetParam(PropertyColor, 0);
    if (!font.IsEmpty()) group.SetParam(PropertyFont, font);
    if (color) group.SetEncodedColor(color);
}

// --- lists

void DeleteTextGroups(KOVListPtrKOVDrwTextGroup& groups)
{
    // The list owns its groups, so pointers to them kept elsewhere are invalid afterwards. It is
    // emptied for the same reason.
    for (KOVDrwTextGroup* group : groups) delete group;
    groups.RemoveAll();
}

KOVDrwTextGroups::KOVDrwTextGroups(const KOVListPtrKOVDrwTextGroup& groups)
{
    Reserve(groups.Size());
    // The copies are groups of their own: deleting those of one list leaves the other intact.
    for (const KOVDrwTextGroup* group : groups) Append(new KOVDrwTextGroup(*group));
}
