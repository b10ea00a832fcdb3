#pragma once
#include "KOVDrwTextGroup.h"
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDftAnnDataFromStd);

/// Reads and edits a text by ranges of characters, in the groups that it was parsed to.
///
/// Characters are counted from 1, a symbol as one, and both ends belong to a range. A start of 0 is the beginning of
/// the text, an end of 0 or beyond the text its end; a reversed range is turned round. What puts something into the
/// text reads an end of 0 as the place before the start, and 0 and 0 as the place behind the text.
///
/// A value that is shown from elsewhere is never cut in two: a range that begins in one takes it whole, a range that
/// ends in one leaves it out, and what is put into one goes before it. Characters can be taken out of it. With others
/// in place of some of them a link becomes plain text, and with others in place of all of them every value but a
/// template. Without characters it is gone: to show another value, which may be empty, use `SetValue` of its group.
///
/// All operations go by the end positions of the groups, and leave them right.
class KOVDrwParserGroup {
public:
    // --- finding

    enum LocateMode : int {
        LocateCharacters = 0,
        LocateParagraphs = 1, ///< whole lines
        LocateTemplates = 2,  ///< begins with a template, even an empty one that ends at the start
    };
    /// Finds the first and last group of a range and answers the length of the text; the range comes back with the
    /// bounds that it has there. `attachBefore` begins with the group that ends before the range where characters typed
    /// at the start would continue that one.
    static int LocateGroup(const KOVListPtrKOVDrwTextGroup& groups, int& start, int& end, int& first, int& last,
                           LocateMode mode = LocateCharacters, bool attachBefore = false);

    // A place in a text is counted by the characters before it.

    /// A value that is shown from elsewhere, and the places at the ends of its characters.
    struct Value {
        const KOVDrwTextGroup* group = nullptr;
        int before = 0, behind = 0;
        explicit operator bool() const { return group != nullptr; }
    };
    /// The value that a place lies inside, between two of its characters.
    static Value GetValueAround(const KOVListPtrKOVDrwTextGroup& groups, int place);
    /// Whether something in place of a range would cut a value in two. Templates may be written over.
    static bool CutsValue(const KOVListPtrKOVDrwTextGroup& groups, int start, int end);

    enum ScanMode : int {
        ScanStarts = 0,  ///< of the groups that have the value: where each begins
        ScanEqual = 1,   ///< groups that have the value
        ScanNonZero = 2, ///< groups where the property is not 0
        ScanOther = 3,   ///< groups that have another value
    };
    /// Appends what a property of the groups tells to a list.
    static void ScanParam(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int value,
                          KOVRawCollint& result, ScanMode mode);
    /// How many groups show an extended attribute.
    static int GetNbEAGroup(const KOVListPtrKOVDrwTextGroup& groups);

    // --- properties of characters

    // Whether characters can be like that: sizes and widths are above 0, what is real comes as a real value, and the
    // name of a font can be stored.
    static bool Takes(KOVDrwTextProperty property, int value);
    static bool Takes(KOVDrwTextProperty property, double value);
    static bool Takes(KOVDrwTextProperty property, const KOVUnicodeString& value);
    static bool Takes(const KOVDrwTextGroup& group);
    /// Reads a rich text into an empty list. False for one that is malformed, or has characters that can't be so.
    static bool Read(const KOVUnicodeString& richText, KOVListPtrKOVDrwTextGroup& groups);

    // Colours are packed as 0xRRGGBBAA. Only the font has a string for value. Without groups, these are the defaults of
    // the shared header group.

    /// A range where the value changes answers 0, the first value, or a blank.
    static void GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             int& value, bool& isUniform);
    static void GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             double& value, bool& isUniform);
    static void GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             KOVUnicodeString& value, bool& isUniform);
    /// Justification goes to whole lines.
    static void SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             int value);
    static void SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             double value);
    static void SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                             const KOVUnicodeString& value);
    /// Multiplies a real property of every group.
    static void ApplyScaleOnGroup(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, double factor);

    // --- characters

    /// A symbol reads as the character that the standard draws it with; as nothing without a standard.
    static void GetString(const KOVListPtrKOVDrwTextGroup& groups, int start, int end,
                          const KOVIDftAnnDataFromStd_var& standard, KOVUnicodeString& text);
    /// Puts text in place of a range, looking like the character before it, or at the start of a line like the one that
    /// it replaces. A start of 0 with an end replaces the whole text.
    static void SetString(KOVListPtrKOVDrwTextGroup& groups, int start, int end, const KOVUnicodeString& text);
    /// Puts a copy of a group in place of a range.
    static void InsertGroup(KOVListPtrKOVDrwTextGroup& groups, const KOVDrwTextGroup& model, int start, int end);
    /// Puts a symbol of the drafting standard in place of a range. E_INVALIDARG for one that the standard doesn't know.
    static HRESULT SetSymbol(KOVListPtrKOVDrwTextGroup& groups, const KOVUnicodeString& symbol,
                             const KOVIDftAnnDataFromStd_var& standard, int start, int end);
    /// Puts the symbol that a character of a symbol font draws in place of a range. Answers as
    /// `KOVDrwEngineeringSymbolToolbox::GetSymbolNameFromFontAndUC`.
    static HRESULT InsertSymb(KOVListPtrKOVDrwTextGroup& groups, const KOVUnicodeString& character,
                              const KOVUnicodeString& font, int start, int end);

    // --- parameter links

    /// Puts a link before a character; behind the text for position 0.
    static void SetVariableGroup(KOVListPtrKOVDrwTextGroup& groups, int position, const KOVUnicodeString& value,
                                 int variableIndex);
    /// Shows another value wherever a link is shown, and gives it another index unless that is 0.
    static void SwapVariableInP(KOVListPtrKOVDrwTextGroup& groups, int variableIndex, const KOVUnicodeString& value,
                                int newIndex);
    enum IsolateMode : int {
        IsolateText = 0,        ///< leaves the value
        IsolateEmpty = 1,       ///< leaves nothing
        IsolatePlaceholder = 2, ///< leaves what a template shows before it has a value
    };
    /// Makes a link, or all for index 0, plain text.
    static void IsolateVariable(KOVListPtrKOVDrwTextGroup& groups, int variableIndex, IsolateMode mode);

    // --- lines

    /// Cuts a text behind each line feed and tab. An empty text is one empty piece.
    static KOVListValKOVUnicodeString ParseRC(const KOVUnicodeString& text);
    /// Makes a group of each line of plain text.
    static void ManageRCInGroup(KOVListPtrKOVDrwTextGroup& groups);
    /// Makes groups of the lines of values as well, for display: the first stays the value.
    static HRESULT ManageListForVisu(KOVListPtrKOVDrwTextGroup& groups);
    /// The line break of a mode: 2 a carriage return, 3 one with a line feed, else a line feed.
    static KOVUnicodeString ManageLineFeedSequence(int mode);

    // --- what the edits are made of

    /// Cuts groups so that a range is made of whole ones, from `first` to `last`; `last` is less where there is none.
    static void SplitGroup(KOVListPtrKOVDrwTextGroup& groups, int start, int end, int& first, int& last);
    /// Puts lines, as ParseRC makes them, before a group; they look like the group before it.
    static void PushNewGroup(KOVListPtrKOVDrwTextGroup& groups, int index, const KOVListValKOVUnicodeString& lines);
    /// Merges neighbours that look the same, from the group before `first` to the one behind `last` (0 for the last
    /// there is), and answers how many groups went away.
    static int CompressList(KOVListPtrKOVDrwTextGroup& groups, int first, int last);
};
