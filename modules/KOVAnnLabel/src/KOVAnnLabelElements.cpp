// Texts and tables in a label that were made from its definition, and follow it.
#include "KOVAnnLabelElements.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelGrid.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelNames.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnLabelWords.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVAnnTemplateServices.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTableDefinitions.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVFeatureValues.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnFrameContent.h"
#include "KOVIAnnFrameContentManager.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnProxyModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwEltWithLeader.h"
#include "KOVIDrwLeader.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwTableModel.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnotationComponent.h"
#include "KOVKeysDrwAssociation.h"
#include "KOVKeysDrwAssociativePosition.h"
#include "KOVKeysDrwTable.h"
#include "KOVKeysDrwText.h"
#include "KOVSteps.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <set>
#include <unordered_set>
#include <vector>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

/// The text itself, or those in the cells of a table.
KOVListValKOVBaseUnknown_var ListTexts(const KOVBaseUnknown_var& element)
{
    KOVListValKOVBaseUnknown_var texts;
    if (KOVIDrwText_var(element))
        texts.Append(element);
    else if (const KOVIDrwTable_var table = element)
        table->GetCells(texts);
    return texts;
}

// --- values that are taken over as they are stored

using Values = std::map<std::string, KOVUnicodeString>;
using KeyList = std::vector<const KOVISpecAttrKey*>;

/// The layer of any part follows by itself.
bool IsLayer(const std::string& name) { return name.rfind("VisProp0.", 0) == 0; }
/// Colours and the like.
bool IsGraphic(const std::string& name) { return name.rfind("VisProp", 0) == 0 && !IsLayer(name); }

/// Whether a value belongs to one of some attributes, or is a graphic one.
bool IsOneOf(const std::string& name, std::initializer_list<const KOVISpecAttrKey*> keys)
{
    return IsGraphic(name) ||
           std::any_of(keys.begin(), keys.end(), [&](const KOVISpecAttrKey* key) { return key->GetName() == name; });
}

bool IsLookOfText(const std::string& name)
{
    return IsOneOf(name, {Keys::DrwTextTextGlobalParameter, Keys::DrwTextTextGlobalParameter2, Keys::DrwTextAnchorPos,
                          Keys::DrwTextSubTextFrame, Keys::DrwTextAutoFlip, Keys::DrwTextCharSlant,
                          Keys::DrwTextSupOffset, Keys::DrwTextSupSize, Keys::DrwTextSubOffset, Keys::DrwTextSubSize,
                          Keys::DrwTextOffsetScript, Keys::DrwTextSizeScript, Keys::DrwAnnotationComponentLineSpacing});
}

/// As older documents noted it, with the layer of the frame.
bool IsOldLookOfText(const std::string& name) { return IsLookOfText(name) || (IsLayer(name) && name != "VisProp0.0"); }

bool IsSettingOfTable(const std::string& name)
{
    const bool isProperty = name == "WrappingActivation" || name == "OrientInDittoActivation";
    return isProperty ||
           IsOneOf(name, {Keys::DrwTableSizeColRowTable, Keys::DrwTableInvertAtt, Keys::DrwTableCellAttributeList,
                          Keys::DrwTableAnchorPoint, Keys::DrwTableGlobalParameter, Keys::DrwTableRowSize,
                          Keys::DrwTableColSize, Keys::DrwTableSizeColRowList, Keys::DrwTableRowMargin,
                          Keys::DrwTableColMargin, Keys::DrwTableCellMargin});
}

/// Brings stored values of a copy in line with its source's.
class ValueCopy {
public:
    ValueCopy(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& copy,
              bool (*isMeant)(const std::string&) = nullptr)
        : source_(source), copy_(copy), wanted_(KOVDescribeValues(source, isMeant)),
          present_(KOVDescribeValues(copy, isMeant))
    {
        for (const Values* values : {&wanted_, &present_})
            for (const auto& value : *values) names_.insert(value.first);
    }
    ~ValueCopy()
    {
        if (!isChanged_ || copy_.IsNull()) return;
        KOVStopErrors([this] { KOVISpecObject_var(copy_)->SetUpToDate(false); }); // which a property doesn't do
        KOVStopErrors([this] { KOVVisManager::MarkOutdated(copy_); });
    }
    bool AreSame(const std::string& name) const { return Find(wanted_, name) == Find(present_, name); }
    void TakeAll()
    {
        for (const std::string& name : names_) Take(name);
    }

    /// Whether the label's user left a value as it was given.
    bool IsLeft(const KOVAnnLabelNotes& notes, const std::string& name) const
    {
        const KOVUnicodeString value = Find(present_, name);
        // What was reversed and back has a 0 where there was nothing.
        const bool isReversedBack = name == Keys::DrwTableInvertAtt->GetName() && value == "0";
        return notes.IsAsNoted(name, value) || (isReversedBack && notes.IsAsNoted(name, ""));
    }
    bool AreLeft(const KOVAnnLabelNotes& notes, const KeyList& keys) const
    {
        return std::all_of(keys.begin(), keys.end(),
                           [&](const KOVISpecAttrKey* key) { return IsLeft(notes, key->GetName()); });
    }
    /// Whether the source has another value than the one that was noted, or was never noted.
    bool IsAnyNew(const KOVAnnLabelNotes& notes, const KeyList& keys) const
    {
        return std::any_of(keys.begin(), keys.end(), [&](const KOVISpecAttrKey* key) {
            const std::string& name = key->GetName();
            return notes.Has(name) ? !notes.IsAsNoted(name, Find(wanted_, name)) : !AreSame(name);
        });
    }
    /// Takes those that were left. False when others than graphic ones stay.
    bool FollowAll(KOVAnnLabelNotes& notes)
    {
        bool isComplete = true;
        for (const std::string& name : names_) {
            if (IsLeft(notes, name))
                Take(name);
            else if (!IsGraphic(name))
                isComplete = false;
            notes.Note(name, Find(wanted_, name));
        }
        return isComplete;
    }

private:
    static KOVUnicodeString Find(const Values& values, const std::string& name)
    {
        const auto found = values.find(name);
        return found == values.end() ? KOVUnicodeString() : found->second;
    }
    void Take(const std::string& name)
    {
        if (AreSame(name)) return;
        KOVCopyValue(source_, copy_, name);
        isChanged_ = true;
    }

    const KOVBaseUnknown_var source_, copy_;
    const Values wanted_, present_;
    std::set<std::string> names_;
    bool isChanged_ = false;
};

// --- texts

KOVUnicodeString GetString(const KOVIDrwText_var& text)
{
    KOVUnicodeString string;
    text->GetStringAt(string, 0, 0);
    return string;
}

KOVDrwTextGroups Parse(const KOVBaseUnknown_var& text)
{
    KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
    KOVDrwTextGroups groups;
    KOVDrwTextRTFParserServices::Parse(KOVGetAttribute<KOVUnicodeString>(text, Keys::DrwTextRTFString), groups);
    return groups;
}

/// Whether the text follows parameters or the like.
bool ShowsValues(const KOVIDrwText_var& text)
{
    KOVListValKOVBaseUnknown_var linked;
    if (text) text->GetLinkedObjects(linked);
    return !linked.IsEmpty();
}

/// What a text says, with one sign for each value that changes by itself.
KOVUnicodeString GetWords(const KOVIDrwText_var& text)
{
    if (!ShowsValues(text)) return GetString(text);
    KOVUnicodeString words;
    for (const KOVDrwTextGroup* group : Parse(text)) {
        const KOVUnicodeString string = group->GetString(KOVDrwTextGroup::WithEnd);
        words += group->HasVariable() ? u"\uFFFC" + string.GetSubString(group->GetString().GetLengthInChar()) : string;
    }
    return words;
}

/// How the letters of a text look, whatever they say.
struct Letters {
    KOVUnicodeString first, all;

    explicit Letters(const KOVBaseUnknown_var& text)
    {
        KOVUnicodeString last;
        for (const KOVDrwTextGroup* group : Parse(text)) {
            const KOVUnicodeString letters = Describe(*group);
            if (first.IsEmpty()) first = letters;
            if (!(letters == last)) all += letters;
            last = letters;
        }
    }

private:
    static KOVUnicodeString Describe(const KOVDrwTextGroup& group)
    {
        const KOVDrwCharacterProperties& letters = group.GetCharacterProperties();
        const KOVDrwFontAndColor look(group);
        KOVUnicodeString text = look.font;
        for (const int value :
             {look.color, int(letters.bold), int(letters.italic), int(letters.strikeThru), int(letters.underline),
              int(letters.overline), letters.subscript, letters.superscript, letters.size, letters.frame,
              letters.justification, letters.scale, letters.spacing, letters.kerning})
            text += " " + KOVUnicodeString::BuildFromNum(value);
        return text + "|";
    }
};

bool IsInCell(const KOVISpecObject_var& text) { return bool(KOVIDrwTable_var(text->GetFather())); }

/// All but the letters, with the frame that is shown. Texts in cells are wrapped by their table.
KOVUnicodeString DescribeLook(const KOVIDrwAnnotationComponent_var& text,
                              bool (*isMeant)(const std::string&) = IsLookOfText)
{
    const auto width = KOVGetAttribute<double>(text, Keys::DrwTextWrappingWidth);
    KOVUnicodeString look = IsInCell(text) ? "" : KOVUnicodeString::BuildFromReal(width, 17);
    for (const auto& [name, value] : KOVDescribeValues(text, isMeant)) look += name + "=" + value + "|";
    const KOVIDrwAnnFrame_var frame = text->GetGlobalFrame();
    if (frame && frame->GetType() != KOVFrameNone)
        for (const auto& [name, value] : KOVDescribeValues(frame)) look += name + "=" + value + "|";
    return look;
}

/// What a label keeps of its own.
enum Kept : int { KeepsString = 1, KeepsLook = 2 };

KOVUnicodeString GetRichText(const KOVBaseUnknown_var& text)
{
    return KOVGetAttribute<KOVUnicodeString>(text, Keys::DrwTextRTFString);
}

/// Empty for a text that shows its characters.
KOVUnicodeString DescribePicture(const KOVBaseUnknown_var& text)
{
    const KOVIAnnFrameContentManager_var contents = text;
    KOVUnicodeString description;
    if (!contents || contents->GetFrameContentState() != KOVFrameContentStored) return description;
    KOVIAnnFrameContent_var picture;
    contents->GetFrameContent(picture);
    for (const auto& [name, value] : KOVDescribeValues(picture)) description += name + "=" + value + "|";
    for (const auto& [name, value] : KOVDescribeValues(text, [](const std::string& each) {
             return each == "FrameContentWUQStream"; // of what a text shows without a link
         }))
        description += value;
    return description;
}

/// A text in a label, with what it was given to show: not every way to change a text marks it as modified.
class OwnText {
public:
    OwnText(const KOVIDrwText_var& source, const KOVIDrwText_var& text)
        : source_(source), text_(text), inSymbol_(text), notes_(text)
    {
    }
    void Refresh(bool isWrappedAlike)
    {
        const int kept = GetKept();
        const bool showsValues = ShowsValues(source_);
        const bool isTakenAsStored = kept == 0 && !showsValues; // with words that look otherwise
        const bool isSame = showsValues ? kept == 0 && HasLookNoted() && !ShowsOtherValues()
                                        : isTakenAsStored && GetRichText(source_) == GetRichText(text_) &&
                                              DescribeLook(source_) == DescribeLook(text_);
        if (!isSame) Follow(kept, isTakenAsStored);
        if (source_.IsNull() || text_.IsNull()) return; // whoever heard of it deleted the label
        if (IsInCell(text_) ? isWrappedAlike : !(kept & KeepsLook)) FollowWidth();
        KOVFollowPlaceInView(source_, text_, notes_);
        if (!isSame || !notes_.Has(Look)) Note(kept);
        if (kept & KeepsString && IsInCell(text_)) notes_.Note("String", GetWords(source_)); // beneath what was typed
    }
    /// Whether a text with values reads or looks otherwise in the definition since it was made: only a new one has them
    /// in their places.
    bool ShowsOtherValues() const
    {
        if (!ShowsValues(source_)) return false;
        return HasNewLook() || !notes_.IsAsNoted("String", GetWords(source_));
    }
    /// Whether only a new text shows what the definition does, and takes nothing from the label's user.
    bool HasToBeMadeAnew() const { return (IsPictureOutdated() || ShowsOtherValues()) && GetKept() == 0; }
    /// Whether the definition shows another picture since the text was made.
    bool IsPictureOutdated() const
    {
        return !notes_.IsAsNoted("Picture", DescribePicture(source_)) &&
               notes_.IsAsNoted("Picture", DescribePicture(text_));
    }
    /// What the text shows now is what it was given.
    void Note(int kept)
    {
        inSymbol_->SetModifiedInInstance(kept);
        if (!(kept & KeepsString)) notes_.Note("String", GetWords(text_));
        notes_.Note("RichText", kept ? "" : GetRichText(text_));
        if (!notes_.Has("Picture")) notes_.Note("Picture", DescribePicture(text_));
        if (kept & KeepsLook) return;
        const Letters letters(text_);
        notes_.Note(Look, DescribeLook(text_));
        notes_.Note("Letters", letters.all);
        notes_.Note("FirstLetters", letters.first);
    }
    /// The same for a new text, which may have notes of its source.
    void NoteAll()
    {
        notes_.Forget();
        Note(0);
    }
    int GetKept() const
    {
        int modified = 0;
        inSymbol_->GetModifiedInInstance(modified);
        int kept = modified > KeepsLook ? KeepsString | KeepsLook : modified;
        const bool isContentGiven = notes_.Has("RichText") && notes_.IsAsNoted("RichText", GetRichText(text_));
        const bool isStringGiven = isContentGiven || notes_.IsAsNoted("String", GetWords(text_));
        if (!isStringGiven) kept |= KeepsString;
        const bool areLettersGiven = isContentGiven || HasGivenLetters(isStringGiven);
        if (!areLettersGiven || !IsLookAsNoted(text_)) kept |= KeepsLook;
        return kept;
    }
    /// What it would say if nobody had typed into it, by its hash key; 0 where that was never noted.
    unsigned GetGivenWords() const
    {
        return GetKept() & KeepsString ? notes_.GetKey("String") : GetWords(text_).ComputeHashKey();
    }

private:
    static constexpr const char *Look = "LookOnAnyLayer", *OldLook = "Look";

    bool HasLookNoted() const { return notes_.Has(Look) || notes_.Has(OldLook); }
    bool IsLookAsNoted(const KOVBaseUnknown_var& text) const
    {
        return notes_.Has(Look) ? notes_.IsAsNoted(Look, DescribeLook(text))
                                : notes_.IsAsNoted(OldLook, DescribeLook(text, IsOldLookOfText));
    }
    /// Whether the definition looks otherwise than the text was given.
    bool HasNewLook() const
    {
        return !HasLookNoted() || !IsLookAsNoted(source_) || !notes_.IsAsNoted("Letters", Letters(source_).all);
    }
    /// Who types over a whole text leaves it the letters that it began with.
    bool HasGivenLetters(bool isStringGiven) const
    {
        const Letters letters(text_);
        return notes_.IsAsNoted("Letters", letters.all) ||
               (!isStringGiven && letters.all == letters.first && notes_.IsAsNoted("FirstLetters", letters.first));
    }
    void Follow(int kept, bool isTakenAsStored)
    {
        const KOVIDrwTextProperties_var properties = text_, newProperties = source_;
        if (!KOVCheckHandle(properties) || !KOVCheckHandle(newProperties)) return;
        const KOVUnicodeString string = GetString(source_);
        const bool hasNewString = !(kept & KeepsString) && !(GetString(text_) == string);
        if (hasNewString || (!(kept & KeepsLook) && HasNewLook()))
            KOVISpecObject_var(text_)->SetUpToDate(false); // whoever watches it hears of it before it has changed
        if (source_.IsNull() || text_.IsNull()) return;
        if (!(kept & KeepsLook)) {
            const KOVIDrwAnnFrame_var from = source_->GetGlobalFrame(), to = text_->GetGlobalFrame();
            const bool hasSameFrame = from && to ? from->GetType() == to->GetType() : !from && !to;
            if (!isTakenAsStored || !hasSameFrame) properties->SetValue(newProperties);
            ValueCopy(source_, text_, IsLookOfText).TakeAll();
            if (const KOVIDrwAnnFrame_var frame = text_->GetGlobalFrame(); frame && from)
                ValueCopy(from, frame).TakeAll();
        }
        if (hasNewString) text_->SetStringAt(string, 0, 0);
        if (isTakenAsStored) KOVCopyValue(source_, text_, Keys::DrwTextRTFString->GetName());
    }
    void FollowWidth()
    {
        const KOVISpecAttrKey* const key = Keys::DrwTextWrappingWidth;
        const KOVISpecAttrAccess_var from = source_, to = text_;
        if (from->GetDouble(key) == to->GetDouble(key) && from->HasValue(key) == to->HasValue(key)) return;
        KOVCopyValue(source_, text_, key->GetName());
        KOVVisManager::MarkOutdated(text_);
    }

    const KOVIDrwText_var source_, text_;
    const KOVIAnnPickableInSymbol_var inSymbol_;
    KOVAnnLabelNotes notes_;
};

/// What an angle counts from.
void CopyOrientationReference(const KOVIDrwAnnotationComponent_var& source, const KOVIDrwAnnotationComponent_var& copy)
{
    int reference = 0, present = 0;
    if (!source || !copy || Failed(source->GetOrientationReference(reference))) return;
    if (Failed(copy->GetOrientationReference(present)) || present != reference)
        copy->SetOrientationReference(reference);
}

// --- tables

/// The counts of rows and columns, and how they are shown.
KeyList GetGridKeys() { return {Keys::DrwTableSizeColRowTable, Keys::DrwTableInvertAtt}; }

KeyList GetMarginKeys() { return {Keys::DrwTableRowMargin, Keys::DrwTableColMargin, Keys::DrwTableCellMargin}; }

/// What is kept for each cell, row or column, with the margins that count in it.
KeyList GetLayoutKeys()
{
    KeyList keys{Keys::DrwTableSizeColRowTable, Keys::DrwTableInvertAtt, Keys::DrwTableCellAttributeList,
                 Keys::DrwTableRowSize,         Keys::DrwTableColSize,   Keys::DrwTableSizeColRowList};
    for (const KOVISpecAttrKey* key : GetMarginKeys()) keys.push_back(key);
    return keys;
}

constexpr const char* Edition = "Cells"; ///< the table that the names of the cells are from

void NoteCells(const KOVIDrwTable_var& source, const KOVListValKOVBaseUnknown_var& texts, KOVAnnLabelNotes& notes)
{
    notes.Note(Edition, KOVGetNameInDefinition(source));
    KOVAnnLabelGrid::NoteCells(source, texts);
}

/// Gives cells of a table that have no text those of a new copy of its source, of which the rest can go. False when
/// there is none.
bool FillCells(const KOVIDrwTable_var& source, const KOVISpecObject_var& table, KOVListValKOVBaseUnknown_var& texts,
               KOVListValKOVBaseUnknown_var& rest)
{
    if (!texts.Locate(nullptr)) return true;
    const KOVISpecObject_var copy = KOVMakeLabelElement(source, table->GetFather()->GetFather());
    const KOVListValKOVBaseUnknown_var newTexts = ListTexts(copy);
    if (!KOVCheckTrue(newTexts.Size() == texts.Size())) {
        if (copy) KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
        return false;
    }
    rest.Append(copy);
    for (int i = 1; i <= texts.Size(); ++i) {
        if (texts[i]) continue;
        copy->MoveToList(newTexts[i], table, Keys::DrwTableCellList);
        texts[i] = newTexts[i];
    }
    return true;
}

/// Gives a table the rows and columns of its source, with these texts in their cells. The rest can go.
void Arrange(const KOVIDrwTable_var& source, const KOVISpecObject_var& table, const KOVListValKOVBaseUnknown_var& texts,
             KOVListValKOVBaseUnknown_var& rest)
{
    int nbColumns = 1;
    source->GetNbColumns(nbColumns);
    KOVListValKOVISpecObject_var stored(texts.Size());
    std::unordered_set<const KOVBaseUnknown*> staying;
    for (int i = 0; i < texts.Size(); ++i) {
        int index = 0;
        char kind = KOVIndexOfCell;
        KOVIDrwTableModel_var(source)->GetStoredIndex(i / nbColumns + 1, i % nbColumns + 1, index, kind);
        stored[index] = texts[i + 1];
        staying.insert(texts[i + 1]->GetImpl());
    }
    KOVListValKOVBaseUnknown_var present;
    KOVIDrwTableModel_var(table)->GetCells(present);
    for (const KOVBaseUnknown_var& text : present) {
        if (staying.count(text->GetImpl())) continue;
        table->ReleaseComponent(text);
        rest.Append(text);
    }
    KOVArrangeEntries(table.GetObject(), Keys::DrwTableCellList, stored);
    for (const KOVISpecAttrKey* key : GetLayoutKeys()) KOVCopyValue(source, table, key->GetName());
}

/// Which cells of a table in a label those of another edition of its definition are.
KOVAnnLabelOrigins FindCellsOfEdition(const KOVIDrwTable_var& source, const KOVIDrwTable_var& table)
{
    KOVAnnLabelWords now, before;
    source->GetNbColumns(now.nbColumns);
    table->GetNbColumns(before.nbColumns);
    for (const KOVBaseUnknown_var& text : ListTexts(source)) now.keys.push_back(GetWords(text).ComputeHashKey());
    for (const KOVBaseUnknown_var& text : ListTexts(table))
        before.keys.push_back(OwnText(nullptr, text).GetGivenWords());
    return KOVFindCellsByWords(now, before);
}

/// Whether something of the user's would go with a cell that the definition may still have: words of another edition
/// don't tell that it went, or only the import lacks it, as it is older than the label.
bool LosesChanges(const KOVIDrwTable_var& source, const KOVAnnLabelGrid& grid, const KOVAnnLabelOrigins& origins,
                  const KOVListValKOVBaseUnknown_var& present)
{
    if (grid.GetTexts() == present) return false;
    for (int i = 1; i <= present.Size(); ++i) {
        if (grid.GetTexts().Locate(present[i])) continue;
        if (!OwnText(nullptr, present[i]).GetKept() && !grid.HasOwnLinks(i)) continue;
        const bool isGone = origins.areGone.empty()
                                ? !KOVMayBeInDefinition(source, KOVAnnLabelNotes(present[i]).GetKey(KOVNoteOfName))
                                : origins.areGone[std::size_t(i)];
        if (!isGone) return true;
    }
    return false;
}

/// A table with something of its user's that has no place among the cells of the source stays as it is. Whoever watches
/// it hears before anything has changed: then it is read again, as he may have changed it.
void RefreshTable(const KOVIDrwTable_var& source, const KOVIDrwTable_var& table, bool isAnnounced = false)
{
    KOVAnnLabelNotes notes(table);
    ValueCopy values(source, table, IsSettingOfTable);
    const KOVListValKOVBaseUnknown_var from = ListTexts(source), present = ListTexts(table);
    const bool isOtherEdition = notes.GetKey(Edition) != KOVGetNameInDefinition(source).ComputeHashKey(),
               isLeft = values.AreLeft(notes, GetLayoutKeys()), hasOwnMargins = !values.AreLeft(notes, GetMarginKeys());
    const KOVAnnLabelOrigins origins = isOtherEdition ? FindCellsOfEdition(source, table) : KOVAnnLabelOrigins();
    const KOVAnnLabelGrid grid(source, table, origins.cells, isLeft);
    const bool areCellsNoted = notes.Has(Keys::DrwTableSizeColRowTable->GetName()); // not so in older documents
    if (areCellsNoted && (grid.IsRearranged() || !values.AreLeft(notes, GetGridKeys()))) return;
    if (LosesChanges(source, grid, origins, present)) return;
    KOVListValKOVBaseUnknown_var texts = grid.GetTexts();
    for (int i = 1; i <= texts.Size(); ++i) {
        if (!texts[i]) continue;
        const OwnText own(from[i], texts[i]);
        if (grid.IsHiddenNow(i) && own.GetKept() & KeepsString && !GetString(texts[i]).IsEmpty()) return;
        if (own.HasToBeMadeAnew()) texts[i] = nullptr;
    }
    const bool isArrangedAnew = !(texts == present) || values.IsAnyNew(notes, GetLayoutKeys());
    if (isArrangedAnew && !grid.CanKeepChanges()) return;
    if (isArrangedAnew && !isAnnounced) {
        KOVISpecObject_var(table)->SetUpToDate(false);
        if (!source.IsNull() && !table.IsNull()) RefreshTable(source, table, true);
        return;
    }
    KOVListValKOVBaseUnknown_var rest;
    if (!FillCells(source, table, texts, rest) || source.IsNull()) return; // null when a listener deleted the label

    float leftRight = 0, topBottom = 0;
    table->GetMargins(leftRight, topBottom);
    if (isArrangedAnew) Arrange(source, table, texts, rest);
    bool isLaidOutAlike = false;
    KOVSteps steps; // those who hear of it may raise errors
    steps.Take([&] { isLaidOutAlike = values.FollowAll(notes); });
    for (int i = 1; i <= texts.Size(); ++i)
        steps.Take([&] { OwnText(from[i], texts[i]).Refresh(isArrangedAnew || isLaidOutAlike); });
    // With all cells, whose look older documents noted with it.
    steps.Take([&] { KOVFollowPlaceInView(source, table, notes); });
    if (isArrangedAnew && hasOwnMargins) steps.Take([&] { table->SetMargins(leftRight, topBottom); });
    if (isArrangedAnew) steps.Take([&] { grid.KeepChanges(); });
    steps.Take([&] { NoteCells(source, texts, notes); });
    for (const KOVBaseUnknown_var& each : rest) steps.Take([&] { KOVAnnModelToolbox::DeleteSpec(each.GetObject()); });
    steps.End();
}

} // namespace

// --- all

bool KOVRefreshLabelElement(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& copy)
{
    const KOVIDrwAnnotation_var from = source, to = copy;
    if (const KOVIDrwText_var text = copy; text && KOVIDrwText_var(source)) {
        OwnText own(source, text);
        if (own.HasToBeMadeAnew()) return false;
        own.Refresh(false);
    } else if (KOVIDrwTable_var(copy) && KOVIDrwTable_var(source)) {
        RefreshTable(source, copy);
    }
    double x = 0, y = 0;
    if (Succeeded(from->GetPosition(x, y))) to->SetPosition(x, y);
    CopyOrientationReference(source, copy);
    to->SetOrientation(from->GetOrientation());
    return true;
}

KOVBaseUnknown_var KOVMakeLabelElement(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& label)
{
    KOVBaseUnknown_var copy;
    KOVAnnTemplateInstantiationServices::Instantiate(label.GetObject(), nullptr, nullptr, source.GetObject(), copy);
    const KOVIAnnPickableInSymbol_var inSymbol = copy;
    if (!inSymbol) return copy;
    // What is put into a symbol turns and grows with it, unless the definition has it otherwise.
    CopyOrientationReference(source, copy);
    KOVDrwScaleMode mode = KOVScaleApplied;
    const KOVIDrwTextProperties_var from = source, to = copy;
    if (from && to && Succeeded(from->GetScaleMode(mode))) to->SetScaleMode(mode);
    if (inSymbol->GetAnnReference().IsEmpty()) inSymbol->SetAnnReference(source);
    inSymbol->SetModifiedInInstance(0);
    KOVAnnLabelNotes(copy).Forget(); // of a label that the definition was begun with
    for (const KOVBaseUnknown_var& text : ListTexts(copy)) OwnText(nullptr, text).NoteAll();
    KOVAnnLabelNotes notes(copy);
    KOVFollowPlaceInView(source, copy, notes);
    if (!KOVIDrwTable_var(copy)) return copy;
    for (const auto& [name, value] : KOVDescribeValues(copy, IsSettingOfTable)) notes.Note(name, value);
    NoteCells(source, ListTexts(copy), notes);
    return copy;
}

void KOVReplaceLabelElement(const KOVBaseUnknown_var& old, const KOVBaseUnknown_var& made)
{
    const KOVIDrwEltWithLeader_var from = old, to = made;
    if (from && to) {
        KOVListVal<KOVIDrwLeader_var> leaders;
        for (int i = 1; i <= from->GetNbLeader(); ++i) leaders.Append(from->GetLeader(i));
        to->RemoveLeader(0);
        for (const KOVIDrwLeader_var& leader : leaders) to->AddLeader(leader);
    }
    for (const KOVISpecAttrAccess_var tie : KOVISpecAttrAccess_var(old)->GetPointingObjects()) {
        if (const KOVIAnnProxyModel_var proxy = tie) proxy->SetProxyOf(made);
        if (const KOVIAnn2DSymbol_var label = tie; label && label->GetMaster() == old)
            label->SetMaster(made.GetObject());
        if (!tie->IsAKindOf("DrwAssociation")) continue;
        for (const KOVISpecAttrKey* side : {Keys::DrwAssociationElement, Keys::DrwAssociativePositionSecondElement})
            if (tie->GetSpecObject(side) == old) tie->SetSpecObject(side, made);
    }
    KOVAnnModelToolbox::DeleteSpec(old.GetObject());
}

bool KOVIsLabelElementChanged(const KOVBaseUnknown_var& copy)
{
    const KOVListValKOVBaseUnknown_var texts = ListTexts(copy);
    return std::any_of(texts.begin(), texts.end(),
                       [](const KOVBaseUnknown_var& text) { return OwnText(nullptr, text).GetKept() != 0; });
}

bool KOVWasGivenWordsOf(const KOVBaseUnknown_var& element, const KOVBaseUnknown_var& copy)
{
    const KOVListValKOVBaseUnknown_var from = ListTexts(element), to = ListTexts(copy);
    return std::equal(from.begin(), from.end(), to.begin(), to.end(),
                      [](const KOVBaseUnknown_var& given, const KOVBaseUnknown_var& text) {
                          return KOVAnnLabelNotes(text).IsAsNoted("String", GetWords(given));
                      });
}

KOVUnicodeString KOVGetWordsOfLabelElement(const KOVBaseUnknown_var& element)
{
    KOVUnicodeString words;
    for (const KOVBaseUnknown_var& text : ListTexts(element)) words += GetWords(text) + "|";
    return words;
}
