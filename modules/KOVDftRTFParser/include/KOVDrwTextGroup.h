#pragma once
#include "KOVCollections.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <memory>
#include <utility>

/// A frame that can stand around characters; the other types frame whole texts only.
bool KOVIsCharacterFrame(int type);

/// Text as it is kept: a line feed alone ends a line, whatever another program wrote there.
KOVUnicodeString KOVWithLineFeeds(const KOVUnicodeString& text);

/// What the characters of a group look like; a new group takes it over from its neighbour.
struct KOVDrwCharacterProperties {
    static constexpr int UnsetSpacing = -1000000000, SpacingUnit = 100000;

    bool bold = false, italic = false, strikeThru = false;
    bool underline = false, overline = false; ///< never both
    int subscript = 0, superscript = 0;       ///< 0 off, 1, or 2 for the second, smaller level; never both
    int size = 4233;                          ///< thousandths
    int color = 0;                            ///< number in the header group's colour table, 0 for none
    int font = 0;                             ///< number in the header group's font table, 0 for the default font
    int frame = 0;                            ///< KOVDrwFrameType, negative where the framed characters end
    int justification = KOVJustifyLeft;       ///< KOVDrwJustification
    int scale = 1000;                         ///< of the characters' width, thousandths
    int spacing = UnsetSpacing;               ///< hundred-thousandths
    int kerning = 0;

    bool operator==(const KOVDrwCharacterProperties&) const = default;
};

/// One run of a text: characters that look the same, one symbol, or one value that is shown from elsewhere (a parameter
/// link, a text template, an extended attribute, an application's text or key). A group may end with tabs and end a
/// line.
///
/// Font and colour numbers point into the shared header group and mean something only until the next text is parsed.
class KOVDrwTextGroup {
public:
    /// What a copy takes over besides the character properties and the end position.
    enum CopySelector : int { CopyProperties = 1, CopySymbol = -1, CopyContent = 11 };

    KOVDrwTextGroup() = default;
    explicit KOVDrwTextGroup(const KOVDrwCharacterProperties& character) : character_(character) {}
    KOVDrwTextGroup(const KOVDrwTextGroup& model, int selector);
    KOVDrwTextGroup(const KOVDrwTextGroup&) = default;
    KOVDrwTextGroup(KOVDrwTextGroup&&) = default;
    KOVDrwTextGroup& operator=(const KOVDrwTextGroup&) = default;
    KOVDrwTextGroup& operator=(KOVDrwTextGroup&&) = default;
    virtual ~KOVDrwTextGroup() = default;

    // A name with a closing brace can't be stored and is refused with E_INVALIDARG.
    virtual KOVUnicodeString GetTextTemplateTypeName() const { return templateType_; }
    virtual KOVUnicodeString GetTextTemplateAttributeName() const { return templateAttribute_; }
    /// Takes the attribute name away: set the type first.
    virtual HRESULT SetTextTemplateTypeName(const KOVUnicodeString& name);
    /// Makes the group show a template.
    virtual HRESULT SetTextTemplateAttributeName(const KOVUnicodeString& name);
    virtual HRESULT SetEAPLMid(const KOVUnicodeString& identifier);
    virtual KOVUnicodeString GetEAPLMid() const { return plmIdentifier_; }

    virtual bool HasSymbol() const { return !symbol_.IsEmpty(); }
    virtual bool HasVariable() const { return variableIndex_ != 0; }
    virtual bool HasAppText() const { return applicationText_ != -1; }
    virtual bool HasAppKey() const { return applicationKey_ != -1; }
    virtual bool HasTemplate() const { return isTemplate_; }
    /// A template of anything but an extended attribute.
    virtual bool HasLinkTemplate() const;
    virtual bool HasEATemplate() const;
    virtual bool HasEAAttribute() const { return extendedAttribute_ != 0; }
    /// Makes a group that shows an extended attribute, or its template, a plain one.
    virtual void ResetEAInfos();
    /// Position of the link's definition, counted from 1; 0 for a group that is no link.
    virtual int GetVariableIndex() const { return variableIndex_; }
    virtual HRESULT SetVariableIndex(int index);

    /// Whether the characters are a value shown from elsewhere. Such a group stays in the text when its value is empty.
    bool ShowsValue() const;

    // A property that has no value of the type asked for reads as 0, leaves a string as it is, and is not written.
    int GetParam(KOVDrwTextProperty property) const;
    void GetParam(KOVDrwTextProperty property, int& value) const { value = GetParam(property); }
    void GetParam(KOVDrwTextProperty property, double& value) const;
    void GetParam(KOVDrwTextProperty property, KOVUnicodeString& value) const;
    void SetParam(KOVDrwTextProperty property, int value);
    void SetParam(KOVDrwTextProperty property, double value);
    void SetParam(KOVDrwTextProperty property, const KOVUnicodeString& value);
    const KOVDrwCharacterProperties& GetCharacterProperties() const { return character_; }

    enum StringMode : int {
        WithEnd = 0, ///< and with the tabs and the line feed that end the group
        CharactersOnly = 1,
    };
    /// The characters; a symbol has none.
    KOVUnicodeString GetString(int mode = CharactersOnly) const;
    /// Appends to the characters; what ends the group stays behind them. A symbol takes none.
    void SetString(const KOVUnicodeString& text);
    /// Replaces the characters. What they stand for stays, and so does what ends the group. A tab in a value is a
    /// blank.
    void SetValue(const KOVUnicodeString& value);
    /// Takes the characters and what they stood for away. In mode 0 the tabs and the line feed that end the group stay.
    void ResetString(int mode);

    /// Position of the last character in the whole text, counted from 1.
    int GetEndPosition() const { return endPosition_; }
    void SetEndPosition(int position) { endPosition_ = position; }
    /// How many positions of the whole text the group takes, with the tabs and the line feed that end it. A symbol
    /// takes one.
    int GetLength() const;

    /// Cuts the group after its first `length` characters. The rest looks the same and takes along what stands at the
    /// end: the tabs, the line feed, the end of a frame.
    std::unique_ptr<KOVDrwTextGroup> Split(int length);
    /// Whether plain text may go on in the group.
    bool TakesCharacters() const { return !endsLine_ && !tabs_ && !HasSymbol() && !ShowsValue(); }
    /// Takes over the characters of the next group when both are plain and look the same; the caller deletes that one.
    bool MergeGroups(const KOVDrwTextGroup& next);

    /// As 0xRRGGBBAA; 0 for no colour.
    void GetEncodedColor(int& color) const;
    void SetEncodedColor(int color);
    /// The font file to draw the group with.
    void GetRealFont(KOVUnicodeString& fontFile, bool& bold, bool& italic) const;
    void SetRealFont(const KOVUnicodeString& name) { SetParam(PropertyFont, name); }

    /// Appends the group in the form in which texts are stored.
    void EncodeGroup(KOVUnicodeString& richText) const;

    bool operator==(const KOVDrwTextGroup&) const = default;

private:
    /// Makes a change that may lengthen or shorten the group, and moves its end position along.
    template <class Change> void Resize(Change change);

    KOVDrwCharacterProperties character_;
    int endPosition_ = 0;
    KOVUnicodeString text_; ///< without the tabs and the line feed that end the group
    int tabs_ = 0;
    bool endsLine_ = false;
    KOVUnicodeString symbol_; ///< name of the symbol that the group stands for; it then has no text
    int variableIndex_ = 0;
    int applicationText_ = -1, applicationKey_ = -1;
    int extendedAttribute_ = 0;
    bool isTemplate_ = false;
    KOVUnicodeString templateType_, templateAttribute_, plmIdentifier_;
};

/// The font and the colour of a group by themselves, which have other numbers once a text was parsed.
struct KOVDrwFontAndColor {
    KOVUnicodeString font; ///< empty for the default font
    int color = 0;         ///< packed; 0 for none

    KOVDrwFontAndColor() = default;
    explicit KOVDrwFontAndColor(const KOVDrwTextGroup& group);
    /// Gives them to a group, by the numbers that the shared header group has for them now.
    void GiveTo(KOVDrwTextGroup& group) const;
};

/// A text as its groups. The list doesn't own them: whoever fills it deletes them.
using KOVListPtrKOVDrwTextGroup = KOVListPtr<KOVDrwTextGroup>;

/// Deletes the groups of a list and empties it.
void DeleteTextGroups(KOVListPtrKOVDrwTextGroup& groups);

/// A list that owns its groups: they are copied and deleted with it.
class KOVDrwTextGroups : public KOVListPtrKOVDrwTextGroup {
public:
    KOVDrwTextGroups() = default;
    explicit KOVDrwTextGroups(const KOVListPtrKOVDrwTextGroup& groups);
    KOVDrwTextGroups(const KOVDrwTextGroups& groups) : KOVDrwTextGroups(groups.AsList()) {}
    KOVDrwTextGroups(KOVDrwTextGroups&& groups) noexcept { std::swap(AsList(), groups.AsList()); }
    KOVDrwTextGroups& operator=(KOVDrwTextGroups groups) noexcept
    {
        std::swap(AsList(), groups.AsList());
        return *this;
    }
    ~KOVDrwTextGroups() { DeleteTextGroups(*this); }

private:
    KOVListPtrKOVDrwTextGroup& AsList() { return *this; }
    const KOVListPtrKOVDrwTextGroup& AsList() const { return *this; }
};
