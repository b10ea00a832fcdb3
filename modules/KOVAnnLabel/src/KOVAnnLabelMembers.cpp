#include "KOVAnnLabelMembers.h"
#include "KOVAnnAttributes.h"
#include "KOVAnnLabelLook.h"
#include "KOVAnnLabelNotes.h"
#include "KOVAnnModelToolbox.h"
#include "KOVAnnStoredValues.h"
#include "KOVAnnTemplateServices.h"
#include "KOVCheck.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVFeatureValues.h"
#include "KOVIAnn2DSymbol.h"
#include "KOVIAnnPickableInSymbol.h"
#include "KOVIAnnSet.h"
#include "KOVIAnnSymbolModel.h"
#include "KOVIDrwAnnFrame.h"
#include "KOVIDrwTable.h"
#include "KOVIDrwText.h"
#include "KOVIDrwTextProperties.h"
#include "KOVIPLMComponent.h"
#include "KOVISpecAttrAccess.h"
#include "KOVISpecObject.h"
#include "KOVKeysDrwAnnSymbol.h"
#include "KOVKeysDrwText.h"
#include "KOVKeysView.h"
#include "KOVVisManager.h"
#include <algorithm>
#include <set>
#include <vector>

namespace Keys = KOVKeySetDraftCatalog;

namespace {

KOVListValKOVBaseUnknown_var ListMembers(const KOVIAnnSet_var& symbol)
{
    KOVListValKOVBaseUnknown_var members;
    if (KOVCheckHandle(symbol)) (void)KOVCheckSuccess(symbol->ListAnnotations(members));
    return members;
}

/// An element of an import that labels have copies of.
struct Source {
    KOVBaseUnknown_var element;
    KOVUnicodeString reference; ///< by which the copies know it
    KOVBaseUnknown_var copy;    ///< in the label
};

KOVUnicodeString GetIdentifier(const KOVBaseUnknown_var& element)
{
    KOVUnicodeString uuid;
    KOVDibFeatPropertiesServices::GetFeatureUUID(element.GetObject(), uuid);
    return uuid;
}

/// Arrows can't be placed like a template: the import draws them.
std::vector<Source> ListSources(const KOVBaseUnknown_var& import)
{
    std::vector<Source> sources;
    for (const KOVBaseUnknown_var& element : ListMembers(import)) {
        const KOVIAnnPickableInSymbol_var inSymbol = element;
        bool isPickable = false;
        if (!inSymbol || Failed(inSymbol->GetPickableInSymbol(isPickable)) || !isPickable) continue;
        if (!KOVIDrwAnnotation_var(element)) continue;
        const KOVUnicodeString reference = inSymbol->GetAnnReference();
        sources.push_back({element, reference.IsEmpty() ? GetIdentifier(element) : reference, nullptr});
    }
    return sources;
}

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

bool BeginsWith(const std::string& name, const char* start) { return name.rfind(start, 0) == 0; }

constexpr const char* Layer = "VisProp0.0";
bool IsLookOfText(const std::string& name)
{
    constexpr const char* names[] = {"TextGlobalParameter",
                                     "TextGlobalParameter2",
                                     "AnchorPos",
                                     "SubTextFrame",
                                     "AutoFlip",
                                     "CharSlant",
                                     "SupOffset",
                                     "SupSize",
                                     "SubOffset",
                                     "SubSize",
                                     "OffsetScript",
                                     "SizeScript",
                                     "LineSpacing"};
    const bool isGraphic = BeginsWith(name, "VisProp") && name != Layer;
    return isGraphic || std::find(std::begin(names), std::end(names), name) != std::end(names);
}

bool IsSettingOfTable(const std::string& name)
{
    constexpr const char* names[] = {
        "CellAttributeList",      "AnchorPoint", "GlobalParameter", "RowSize",    "ColSize",
        "SizeColRowList",         "RowMargin",   "ColMargin",       "CellMargin", "WrappingActivation",
        "OrientInDittoActivation"};
    const bool isGraphic = BeginsWith(name, "VisProp") && name != Layer;
    return isGraphic || std::find(std::begin(names), std::end(names), name) != std::end(names);
}

KOVUnicodeString Find(const Values& values, const std::string& name)
{
    const auto found = values.find(name);
    return found == values.end() ? KOVUnicodeString() : found->second;
}

/// Brings stored values of a copy in line with its source's.
class ValueCopy {
public:
    ValueCopy(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& copy,
              bool (*isMeant)(const std::string&) = nullptr)
        : source_(source), copy_(copy), wanted_(KOVDescribeValues(source, isMeant)),
          present_(KOVDescribeValues(copy, isMeant))
    {
    }
    ~ValueCopy()
    {
        if (!isChanged_ || copy_.IsNull()) return;
        KOVISpecObject_var(copy_)->SetUpToDate(false); // which a property doesn't do by itself
        KOVVisManager::MarkOutdated(copy_);
    }
    void Take(const std::string& name)
    {
        if (Find(wanted_, name) == Find(present_, name)) return;
        KOVCopyValue(source_, copy_, name);
        isChanged_ = true;
    }
    void TakeAll()
    {
        for (const Values* values : {&wanted_, &present_})
            for (const auto& value : *values) Take(value.first);
    }
    /// Unless the label's user changed it.
    bool Follow(KOVAnnLabelNotes& notes, const std::string& name)
    {
        const bool isTaken = notes.IsAsNoted(name, Find(present_, name));
        if (isTaken) Take(name);
        notes.Note(name, Find(wanted_, name));
        return isTaken;
    }
    const Values& GetWanted() const { return wanted_; }
    const Values& GetPresent() const { return present_; }

private:
    const KOVBaseUnknown_var source_, copy_;
    const Values wanted_, present_;
    bool isChanged_ = false;
};

// --- texts

KOVUnicodeString GetString(const KOVIDrwText_var& text)
{
    KOVUnicodeString string;
    text->GetStringAt(string, 0, 0);
    return string;
}

/// How the letters of a text look, whatever they say.
struct Letters {
    KOVUnicodeString first, all;

    explicit Letters(const KOVBaseUnknown_var& text)
    {
        KOVDrwTextRTFParserServices::GetHeaderGroup()->Clean();
        KOVDrwTextGroups groups;
        KOVDrwTextRTFParserServices::Parse(KOVGetAttribute<KOVUnicodeString>(text, Keys::DrwTextRTFString), groups);
        KOVUnicodeString last;
        for (const KOVDrwTextGroup* group : groups) {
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
KOVUnicodeString DescribeLook(const KOVIDrwAnnotationComponent_var& text)
{
    const auto width = KOVGetAttribute<double>(text, Keys::DrwTextWrappingWidth);
    KOVUnicodeString look = IsInCell(text) ? "" : KOVUnicodeString::BuildFromReal(width, 17);
    for (const auto& [name, value] : KOVDescribeValues(text, IsLookOfText)) look += name + "=" + value + "|";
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
        const bool isTakenAsStored = kept == 0 && !ShowsValues(); // with words that look otherwise
        const bool isSame = isTakenAsStored && GetRichText(source_) == GetRichText(text_) &&
                            DescribeLook(source_) == DescribeLook(text_);
        if (!isSame) Follow(kept, isTakenAsStored);
        if (IsInCell(text_) ? isWrappedAlike : !(kept & KeepsLook)) FollowWidth();
        KOVFollowPlaceInView(source_, text_, notes_);
        if (!isSame || !notes_.Has("Look")) Note(kept);
    }
    /// What the text shows now is what it was given.
    void Note(int kept)
    {
        inSymbol_->SetModifiedInInstance(kept);
        if (!(kept & KeepsString)) notes_.Note("String", GetString(text_));
        notes_.Note("RichText", kept ? "" : GetRichText(text_));
        if (kept & KeepsLook) return;
        const Letters letters(text_);
        notes_.Note("Look", DescribeLook(text_));
        notes_.Note("Letters", letters.all);
        notes_.Note("FirstLetters", letters.first);
    }
    int GetKept() const
    {
        int modified = 0;
        inSymbol_->GetModifiedInInstance(modified);
        int kept = modified > KeepsLook ? KeepsString | KeepsLook : modified;
        const bool isContentGiven = notes_.Has("RichText") && notes_.IsAsNoted("RichText", GetRichText(text_));
        const bool isStringGiven = isContentGiven || notes_.IsAsNoted("String", GetString(text_));
        // Values that follow from elsewhere also change a text, but not those of a copy alone.
        if (!isStringGiven && !ShowsValues()) kept |= KeepsString;
        const bool areLettersGiven = isContentGiven || HasGivenLetters(isStringGiven);
        if (!areLettersGiven || !notes_.IsAsNoted("Look", DescribeLook(text_))) kept |= KeepsLook;
        return kept;
    }

private:
    bool ShowsValues() const
    {
        KOVListValKOVBaseUnknown_var linked;
        if (source_) source_->GetLinkedObjects(linked);
        return !linked.IsEmpty();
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
        if (!(kept & KeepsLook)) {
            const KOVIDrwAnnFrame_var from = source_->GetGlobalFrame(), to = text_->GetGlobalFrame();
            const bool hasSameFrame = from && to ? from->GetType() == to->GetType() : !from && !to;
            if (!isTakenAsStored || !hasSameFrame) properties->SetValue(newProperties);
            ValueCopy(source_, text_, IsLookOfText).TakeAll();
            if (const KOVIDrwAnnFrame_var frame = text_->GetGlobalFrame(); frame && from)
                ValueCopy(from, frame).TakeAll();
        }
        const KOVUnicodeString string = GetString(source_);
        if (!(kept & KeepsString) && !(GetString(text_) == string)) text_->SetStringAt(string, 0, 0);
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

/// The stored counts of rows and columns, and how they are shown.
KOVUnicodeString DescribeGrid(const Values& table)
{
    return Find(table, "SizeColRowTable") + "|" + Find(table, "InvertAtt");
}

void NoteGrid(const KOVBaseUnknown_var& table, KOVAnnLabelNotes& notes)
{
    notes.Note("Grid", DescribeGrid(KOVDescribeValues(table)));
    const KOVListValKOVBaseUnknown_var texts = ListTexts(table);
    for (int i = 1; i <= texts.Size(); ++i) KOVAnnLabelNotes(texts[i]).Note("Cell", std::to_string(i));
}

/// Whether somebody changed the rows or columns of a table in a label.
bool IsRearranged(const KOVBaseUnknown_var& table, const Values& values, const KOVAnnLabelNotes& notes)
{
    if (!notes.AreThere()) return false;
    if (!notes.IsAsNoted("Grid", DescribeGrid(values))) return true;
    const KOVListValKOVBaseUnknown_var texts = ListTexts(table);
    for (int i = 1; i <= texts.Size(); ++i) {
        const KOVAnnLabelNotes cell(texts[i]);
        if (!cell.Has("Cell") || !cell.IsAsNoted("Cell", std::to_string(i))) return true;
    }
    return false;
}

/// False for a table that has other rows or columns now and that nobody changed in the label: it is made anew.
bool RefreshTable(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& table)
{
    KOVAnnLabelNotes notes(table);
    ValueCopy values(source, table);
    if (IsRearranged(table, values.GetPresent(), notes)) return true;
    const KOVListValKOVBaseUnknown_var from = ListTexts(source), to = ListTexts(table);
    if (from.Size() != to.Size() || !(DescribeGrid(values.GetWanted()) == DescribeGrid(values.GetPresent()))) {
        for (const auto& [name, value] : values.GetPresent())
            if (IsSettingOfTable(name) && !notes.IsAsNoted(name, value)) return true;
        for (const KOVBaseUnknown_var& text : to)
            if (OwnText(nullptr, text).GetKept()) return true;
        return false;
    }
    bool isLaidOutAlike = true;
    std::set<std::string> names;
    for (const Values* each : {&values.GetWanted(), &values.GetPresent()})
        for (const auto& value : *each)
            if (IsSettingOfTable(value.first)) names.insert(value.first);
    for (const std::string& name : names)
        if (!values.Follow(notes, name) && !BeginsWith(name, "VisProp")) isLaidOutAlike = false;
    KOVFollowPlaceInView(source, table, notes);
    for (int i = 1; i <= to.Size(); ++i) OwnText(from[i], to[i]).Refresh(isLaidOutAlike);
    NoteGrid(table, notes);
    return true;
}

// --- all

bool Refresh(const KOVIDrwAnnotation_var& source, const KOVIDrwAnnotation_var& copy)
{
    if (const KOVIDrwText_var text = copy; text && KOVIDrwText_var(source))
        OwnText(source, text).Refresh(false);
    else if (KOVIDrwTable_var(copy) && !RefreshTable(source, copy))
        return false;
    double x = 0, y = 0;
    if (Succeeded(source->GetPosition(x, y))) copy->SetPosition(x, y);
    CopyOrientationReference(source, copy);
    copy->SetOrientation(source->GetOrientation());
    return true;
}

void Instantiate(Source& source, const KOVBaseUnknown_var& label)
{
    KOVAnnTemplateInstantiationServices::Instantiate(label.GetObject(), nullptr, nullptr, source.element.GetObject(),
                                                     source.copy);
    const KOVIAnnPickableInSymbol_var inSymbol = source.copy;
    if (!inSymbol) return;
    // What is put into a symbol turns and grows with it, unless the definition has it otherwise.
    CopyOrientationReference(source.element, source.copy);
    KOVDrwScaleMode mode = KOVScaleApplied;
    const KOVIDrwTextProperties_var from = source.element, to = source.copy;
    if (from && to && Succeeded(from->GetScaleMode(mode))) to->SetScaleMode(mode);
    if (inSymbol->GetAnnReference().IsEmpty()) inSymbol->SetAnnReference(source.element);
    inSymbol->SetModifiedInInstance(0);
    for (const KOVBaseUnknown_var& text : ListTexts(source.copy)) OwnText(nullptr, text).Note(0);
    KOVAnnLabelNotes notes(source.copy);
    KOVFollowPlaceInView(source.element, source.copy, notes);
    if (!KOVIDrwTable_var(source.copy)) return;
    for (const auto& [name, value] : KOVDescribeValues(source.copy))
        if (IsSettingOfTable(name)) notes.Note(name, value);
    NoteGrid(source.copy, notes);
}

/// A master that the import leaves to its labels is the copy in each; any other is found through the import.
void MatchMaster(const KOVBaseUnknown_var& import, const KOVIAnn2DSymbol_var& label, const std::vector<Source>& sources)
{
    const auto getMaster = [](const KOVBaseUnknown_var& symbol) {
        return KOVGetAttribute<KOVISpecObject_var>(symbol, Keys::DrwAnnSymbolMaster);
    };
    const KOVISpecObject_var master = getMaster(import), present = getMaster(label);
    if (!master && !present) return;
    const KOVIAnnPickableInSymbol_var inSymbol = present;
    if (present && (!inSymbol || inSymbol->GetAnnReference().IsEmpty())) return; // a user's choice
    KOVBaseUnknown_var copy;
    for (const Source& source : sources)
        if (source.element == master) copy = source.copy;
    if (copy == present || !KOVCheckHandle(label)) return;
    if (copy)
        label->SetMaster(copy.GetObject());
    else
        label->ResetMaster();
}

} // namespace

// --- which copy follows which element

namespace {

/// Whether a copy was given the strings that an element has.
bool IsGivenStringsOf(const KOVBaseUnknown_var& element, const KOVBaseUnknown_var& copy)
{
    const KOVListValKOVBaseUnknown_var from = ListTexts(element), to = ListTexts(copy);
    if (from.Size() != to.Size()) return false;
    for (int i = 1; i <= to.Size(); ++i)
        if (!KOVAnnLabelNotes(to[i]).IsAsNoted("String", GetString(from[i]))) return false;
    return true;
}

int CountSources(const std::vector<Source>& sources, const KOVUnicodeString& reference)
{
    return int(std::count_if(sources.begin(), sources.end(),
                             [&](const Source& source) { return source.reference == reference; }));
}

/// Elements that were copied within the definition have the same reference: each has one copy, first the one that was
/// given what the element shows.
Source* FindSource(std::vector<Source>& sources, const KOVUnicodeString& reference, const KOVBaseUnknown_var& copy,
                   bool showsTheSame)
{
    const bool isClear = !showsTheSame || CountSources(sources, reference) == 1;
    for (Source& source : sources)
        if (source.reference == reference && !source.copy && (isClear || IsGivenStringsOf(source.element, copy)))
            return &source;
    return nullptr;
}

/// A label that kept two different scales from before takes no texts.
void TakeEqualScales(const KOVIAnnSymbolModel_var& import, const KOVIAnnSymbolModel_var& label)
{
    if (!KOVCheckHandle(import) || !KOVCheckHandle(label)) return;
    const auto present = KOVAnnLabelScales::Read(*label);
    if (present.horizontal != present.vertical) KOVAnnLabelScales::Read(*import).Write(label);
}

/// How many elements have a reference, where it was ever more than one.
std::string GetNoteOfCount(const KOVUnicodeString& reference) { return "Count" + reference.ConvertToUTF8(); }

constexpr const char* OwnElements = "OwnElements"; ///< those from a definition are marked, by their notes

KOVListValKOVBaseUnknown_var ListCopies(const KOVBaseUnknown_var& label, const KOVAnnLabelNotes& notes)
{
    KOVListValKOVBaseUnknown_var copies;
    for (const KOVBaseUnknown_var& member : ListMembers(label)) {
        const KOVIAnnPickableInSymbol_var inSymbol = member;
        const KOVUnicodeString reference = inSymbol ? inSymbol->GetAnnReference() : KOVUnicodeString();
        if (reference.IsEmpty()) continue;
        const bool isCopy = notes.Has(OwnElements) ? KOVAnnLabelNotes::AreOn(member)
                                                   : !(reference == GetIdentifier(member)); // of older documents
        if (isCopy) copies.Append(member);
    }
    return copies;
}

/// Gives the elements their copies. Others go, unless the label's user made them there.
void Assign(KOVListValKOVBaseUnknown_var copies, std::vector<Source>& sources, const KOVAnnLabelNotes& notes)
{
    for (const bool showsTheSame : {true, false})
        for (int i = 1; i <= copies.Size(); ++i) {
            const KOVUnicodeString reference = KOVIAnnPickableInSymbol_var(copies[i])->GetAnnReference();
            Source* const source = FindSource(sources, reference, copies[i], showsTheSame);
            if (!source) continue;
            source->copy = copies[i];
            copies.RemovePosition(i--);
        }
    for (const KOVBaseUnknown_var& copy : copies) {
        const KOVUnicodeString reference = KOVIAnnPickableInSymbol_var(copy)->GetAnnReference();
        const auto source = std::find_if(sources.begin(), sources.end(),
                                         [&](const Source& each) { return each.reference == reference; });
        const std::string count = GetNoteOfCount(reference);
        const bool isCopiedInLabel = source != sources.end() && (!notes.Has(count) || notes.IsAsNoted(count, "1"));
        if (!isCopiedInLabel || !Refresh(source->element, copy)) KOVAnnModelToolbox::DeleteSpec(copy.GetObject());
    }
}

} // namespace

void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label)
{
    KOVAnnLabelNotes notes(label);
    std::vector<Source> sources = ListSources(import);
    Assign(ListCopies(label, notes), sources, notes);
    notes.Note(OwnElements, "");
    for (const Source& source : sources) {
        const int count = CountSources(sources, source.reference);
        const std::string note = GetNoteOfCount(source.reference);
        if (count > 1 || notes.Has(note)) notes.Note(note, std::to_string(count));
    }

    if (!sources.empty()) TakeEqualScales(import, label);
    KOVListValKOVISpecObject_var copies;
    for (Source& source : sources) {
        if (source.copy && !Refresh(source.element, source.copy)) {
            KOVAnnModelToolbox::DeleteSpec(source.copy.GetObject());
            source.copy = nullptr;
        }
        if (!source.copy) Instantiate(source, label);
        copies.Append(source.copy);
    }
    // What comes later is drawn over what was there before, as in the definition.
    if (const KOVIAnnSymbolModel_var symbol = label)
        KOVArrangeEntries(symbol->GetContent().GetObject(), Keys::ViewElements, copies);
    MatchMaster(import, label, sources);
}
