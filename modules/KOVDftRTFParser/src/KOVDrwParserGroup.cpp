/*
 * Keeps a text as an ordered list of groups, each a run of characters with one look, and edits it
 * by character positions that start at 1. An edit opens a place by cutting groups at the bounds of
 * the range, puts new groups there, repairs frame ends and line justification around it, and
 * merges neighbours that look the same. Groups store their cumulative end position, so a change of
 * length has to be followed by renumbering before positions are looked up again. Property changes
 * take the same path of cutting, setting and merging, but for an empty text they go to the shared
 * header group. The list owns its groups, and those that an edit takes out are deleted here.
 */
#include "KOVDrwParserGroup.h"
#include "KOVCheck.h"
#include "KOVDrwATSServices.h"
#include "KOVDrwEngineeringSymbolToolbox.h"
#include "KOVDrwHeaderGroup.h"
#include "KOVDrwTextRTFParserServices.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVMathConstant.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <limits>
#include <memory>
#include <vector>

namespace {

using Groups = KOVListPtrKOVDrwTextGroup;
using NewGroups = std::vector<std::unique_ptr<KOVDrwTextGroup>>;

constexpr KOVUnicodeChar LineFeed = u'\n', Tab = u'\t';
/// Value of the frame property that ends a frame where it stands.
constexpr int EndOfFrame = -127;

// Dereferences the pointer at once, so the header group has to exist before a property of an empty
// text is read or set.
KOVDrwHeaderGroup& Header() { return *KOVDrwTextRTFParserServices::GetHeaderGroup(); }

// --- places in a text

/// Some groups of a text, from `first` to before `behind`.
struct Span {
    // Indices start at 1. Equal values make an empty span, which is a place to insert: {3, 3} lies
    // before group 3 and holds nothing.
    int first, behind;
};

// Relies on the stored end of the last group, so it is right only while the groups are numbered.
int GetLength(const Groups& groups) { return groups.IsEmpty() ? 0 : groups[groups.Size()]->GetEndPosition(); }
// A group that ends at 9 with 4 characters starts at 6. An empty group that ends at 5 gets 6, one
// behind its own end.
int GetStart(const KOVDrwTextGroup& group) { return group.GetEndPosition() - group.GetLength() + 1; }

/// Gives a range the bounds that it has in the text; an empty text leaves it as it is.
void Clamp(const Groups& groups, int& start, int& end)
{
    // An end of 0 stands for the end of the text, so it must not be taken for a reversed range.
    if (start > end && end != 0) std::swap(start, end);
    const int length = GetLength(groups);
    if (!length) return;
    start = std::max(start, 1);
    // Only the end is held to the length. In a text of 10 characters the range 15 to 20 becomes 15
    // to 10, and a start behind the end is how callers see that nothing is in range.
    if (end <= 0 || end > length) end = length;
}

/// The group that holds a character; one more than there are for a character behind the text.
int Find(const Groups& groups, int character)
{
    // Empty groups are passed over, as they hold no character. With group ends at 4, 4 and 9,
    // where the second group is empty, character 5 is in group 3 and character 10 gives 4.
    int i = 1;
    while (i <= groups.Size() && (groups[i]->GetEndPosition() < character || !groups[i]->GetLength())) ++i;
    return i;
}

// Group lengths of 4, 0 and 5 give the ends 4, 4 and 9. Needed after anything that changes a
// length or the order of groups.
void Renumber(Groups& groups)
{
    int end = 0;
    for (KOVDrwTextGroup* group : groups) group->SetEndPosition(end += group->GetLength());
}

// --- taking groups apart and together

/// Cuts a text behind each separator; an empty text is one empty piece.
KOVListValKOVUnicodeString CutBehind(const KOVUnicodeString& text, std::u16string_view separators)
{
    KOVListValKOVUnicodeString pieces;
    std::u16string_view rest = text.GetView();
    // Runs once even for an empty text, which gives MakeLines at least one line. "ab\ncd\n" gives
    // "ab\n" and "cd\n", without an empty piece behind the last separator.
    do {
        const std::size_t end = rest.find_first_of(separators);
        const std::size_t length = end == std::u16string_view::npos ? rest.size() : end + 1;
        pieces.Append(KOVUnicodeString(rest.substr(0, length)));
        rest.remove_prefix(length);
    } while (!rest.empty());
    return pieces;
}

/// A group for each line. A tab that more text follows ends its line, but for that of a first line that goes on behind
/// other characters.
NewGroups MakeLines(KOVDrwCharacterProperties look, const KOVListValKOVUnicodeString& lines, bool goesOn = false)
{
    // The sign is taken off for all the lines and put back on the last one, so a frame of -2 over
    // three lines becomes 2, 2, -2 and ends once.
    const int frame = look.frame;
    look.frame = std::abs(frame);
    NewGroups groups;
    for (const KOVUnicodeString& line : lines) {
        const int length = line.GetLengthInChar();
        // An empty line has no last character to read; the null character matches neither
        // separator.
        const KOVUnicodeChar end = length ? line[length - 1] : KOVUnicodeChar();
        // The current line is not yet in `groups`, hence the + 1. "a\t", "b\t", "c" become two
        // ended lines and "c"; with `goesOn`, "a" keeps its tab and only "b" ends its line.
        const bool keepsTab = int(groups.size()) + 1 == lines.Size() || (groups.empty() && goesOn);
        auto group = std::make_unique<KOVDrwTextGroup>(look);
        // The separator leaves the string and is held as a property of the group instead.
        if (end == Tab || end == LineFeed) {
            group->SetString(line.GetSubString(0, length - 1));
            group->SetParam(end == Tab && keepsTab ? PropertyTab : PropertyLineEnd, 1);
        } else {
            group->SetString(line);
        }
        groups.push_back(std::move(group));
    }
    groups.back()->SetParam(PropertyFrame, frame);
    return groups;
}

// A frame runs over neighbours of the same shape, and the last of them ends it.

/// Ends the frame of a group where the next one is no more in it.
void EndFrame(Groups& groups, int i)
{
    // Callers pass the group before a place without checking it, which is 0 at the start of a
    // text.
    if (i < 1 || i > groups.Size()) return;
    const int frame = groups[i]->GetParam(PropertyFrame);
    // Frame 2 goes on before 2 or -2 and ends before 3 or at the last group. A negative frame
    // equals no absolute value, so a group that ends its frame still ends it.
    const bool goesOn = i < groups.Size() && std::abs(groups[i + 1]->GetParam(PropertyFrame)) == frame;
    if (!goesOn) groups[i]->SetParam(PropertyFrame, EndOfFrame);
}

/// Moves the end of a frame to what is put behind it, or to what stands last when its end is taken away.
void MoveFrameEnd(Groups& groups, Span span, const NewGroups& inserted)
{
    // There is no group before the first one, so this may be null and is tested below.
    KOVDrwTextGroup* const before = groups.GetAt(span.first - 1);
    KOVDrwTextGroup* last = before;
    if (!inserted.empty()) {
        last = inserted.back().get();
        last->SetParam(PropertyFrame, std::abs(last->GetParam(PropertyFrame)));
        // Only a pure insertion moves the end from the group before. If that has -2 and the last
        // new group has 2, they become 2 and -2, and the frame now closes behind the new text.
        // With another shape the old end stays where it is.
        const int frame = before && span.first == span.behind ? before->GetParam(PropertyFrame) : 0;
        if (frame < 0 && last->GetParam(PropertyFrame) == -frame) {
            before->SetParam(PropertyFrame, -frame);
            last->SetParam(PropertyFrame, frame);
        }
    }
    // A frame end that is about to be deleted passes to the last new group, or to the group before
    // the span if nothing is put in.
    for (int i = span.first; i < span.behind && last; ++i)
        if (groups[i]->GetParam(PropertyFrame) < 0) last->SetParam(PropertyFrame, EndOfFrame);
}

/// Puts groups in place of others. A text keeps one group at least, which says how the next characters look.
void Replace(Groups& groups, Span span, NewGroups inserted)
{
    // When the whole text goes, an empty group with the look of the first one takes its place.
    // This reads group 1, so a call that inserts nothing needs a list that has groups.
    if (inserted.empty() && span.first == 1 && span.behind > groups.Size())
        inserted.push_back(std::make_unique<KOVDrwTextGroup>(groups[1]->GetCharacterProperties()));
    // Has to come before the groups of the span are deleted, as it reads their frames.
    MoveFrameEnd(groups, span, inserted);

    Groups result;
    result.Reserve(groups.Size() + int(inserted.size()));
    for (int i = 1; i < span.first; ++i) result.Append(groups[i]);
    // Ownership passes to the list. The vector keeps its size, now with null pointers, and that
    // size is still used below to find the last new group.
    for (auto& group : inserted) result.Append(group.release());
    for (int i = span.first; i < span.behind; ++i) delete groups[i];
    for (int i = span.behind; i <= groups.Size(); ++i) result.Append(groups[i]);
    groups = std::move(result);

    Renumber(groups);
    // Both seams are checked: the group before the new ones, and the last new one. With the span
    // at 3 and two groups put in, these are groups 2 and 4.
    EndFrame(groups, span.first - 1);
    EndFrame(groups, span.first + int(inserted.size()) - 1);
}

/// Makes a group begin at a character, and answers which. Inside a value it is the value itself, unless that may break:
/// then it becomes plain text first.
int Cut(Groups& groups, int character, bool breaksValues)
{
    const int i = Find(groups, character);
    if (i > groups.Size()) return i;
    KOVDrwTextGroup& group = *groups[i];
    // The number of characters that stay in front of the cut. For a group that starts at 6, a cut
    // at 8 gives 2; 0 or less means that the group already begins there.
    const int offset = std::max(character, 1) - GetStart(group);
    if (offset <= 0) return i;
    // Counts only the shown characters. A cut between a value and its tab or line end leaves the
    // value whole, so it needs no breaking.
    const bool isInsideText = offset < group.GetString().GetLengthInChar();
    if (isInsideText && group.ShowsValue()) {
        if (!breaksValues) return i;
        const KOVListValKOVUnicodeString lines = KOVDrwParserGroup::ParseRC(group.GetString(KOVDrwTextGroup::WithEnd));
        // Deletes the group that `group` refers to and may put several lines in its place, so the
        // search for the character has to start again.
        Replace(groups, {i, i + 1}, MakeLines(group.GetCharacterProperties(), lines));
        return Cut(groups, character, true);
    }
    groups.InsertAt(i + 1, group.Split(offset).release());
    return i + 1;
}

/// Makes whole groups of a range of characters.
Span Cut(Groups& groups, int start, int end, bool breaksValues)
{
    Clamp(groups, start, end);
    const int length = GetLength(groups);
    // Takes all groups by index, so that empty ones at either end, which a search by position
    // passes over, are in the span too.
    if (!length || (start <= 1 && end >= length)) return {1, groups.Size() + 1};
    // The end goes first: a link that breaks there may get more characters behind it.
    int behind = Cut(groups, end + 1, breaksValues);
    while (behind > 1 && !groups[behind - 1]->GetLength()) --behind;
    // Cutting at the start adds groups in front of `behind`, which moves by as many. For "abcdef"
    // and characters 3 to 4, the first cut gives `behind` 2, the second makes three groups, and
    // the span is {2, 3}.
    const int size = groups.Size();
    const int first = Cut(groups, start, breaksValues);
    behind += groups.Size() - size;
    // When values may not break, both cuts inside one value answer that same value, and the span
    // then takes it whole. A range that starts before a value and ends inside it leaves the value
    // out.
    const bool isInsideValue = first == behind && first <= groups.Size();
    return {first, isInsideValue ? first + 1 : std::max(first, behind)};
}

/// Puts text in place of the characters that a value has in a range, and answers where the range ends then. It stays
/// that value; one that would lose all its characters is left as it is.
int EditValue(Groups& groups, int i, int start, int end, const KOVUnicodeString& text = {})
{
    KOVDrwTextGroup& value = *groups[i];
    KOVUnicodeString characters = value.GetString();
    const int length = characters.GetLengthInChar();
    // The part of the range inside the value, counted from 0 with `to` exclusive. For a value of 4
    // characters that starts at 6, the range 8 to 20 gives 2 and 4.
    const int from = std::max(start - GetStart(value), 0), to = std::min(end - GetStart(value) + 1, length);
    if (!value.ShowsValue() || from >= to || (text.IsEmpty() && to - from == length)) return end;
    // The characters behind the range don't change, so the new end is counted back from the new
    // length. With 20 characters and an end at 8, 12 are behind; if the value loses 2, the range
    // ends at 18 - 12 = 6.
    const int behind = GetLength(groups) - end;
    characters.Replace(from, to - from, text);
    value.SetValue(characters);
    Renumber(groups);
    return GetLength(groups) - behind;
}

/// What an edit puts something in place of: a range of characters, or the place before `start` without `end`.
Span Open(Groups& groups, int start, int end, bool isDeleted = false)
{
    if (!end) {
        // A start of 0 appends. A place inside a value becomes the place before it, since the
        // value may not break here.
        const int place = start ? Cut(groups, start, false) : groups.Size() + 1;
        return {place, place};
    }
    Clamp(groups, start, end);
    const int first = Find(groups, start), last = Find(groups, end);
    if (first <= groups.Size()) {
        // The last value is edited first, so that `start` and the index `first` stay valid. A
        // replacement inside a single value is not edited here; the cut below turns that value
        // into plain text.
        if (isDeleted || first != last) end = EditValue(groups, last, start, end);
        if (isDeleted) end = EditValue(groups, first, start, end);
    }
    // Deleting 3 to 4 inside a value from 1 to 6 shortens it in place and moves the end to 2. The
    // start is then behind the end, and no group is left to remove.
    return start > end ? Span{first, first} : Cut(groups, start, end, true);
}

/// Merges the neighbours from one group to another that look the same, and answers how many groups went away.
int Merge(Groups& groups, int from, int to)
{
    // Lets callers widen their range by one group on each side without checking the ends of the
    // list.
    from = std::max(from, 1);
    to = std::min(to, groups.Size());
    const auto isNothing = [](const KOVDrwTextGroup& group) { return !group.GetLength() && !group.ShowsValue(); };
    int kept = from;
    for (int i = from + 1; i <= to; ++i) {
        // A reference to the slot in the list, so that assigning to it below puts another group
        // there.
        KOVDrwTextGroup *&previous = groups[kept], *const group = groups[i];
        // An empty group gives way to the one behind it, even if that is empty too, so at least
        // one group of the range remains.
        if (isNothing(*previous)) {
            delete previous;
            previous = group;
        } else if (isNothing(*group) || previous->MergeGroups(*group)) {
            // A dropped empty group may have closed a frame, which would otherwise run on.
            if (isNothing(*group) && group->GetParam(PropertyFrame) < 0) previous->SetParam(PropertyFrame, EndOfFrame);
            delete group;
        } else {
            groups[++kept] = group;
        }
    }
    // With 1 to 5 merged into three groups, two are gone and group 6 moves to 4. An empty list
    // gives 0 and is not touched.
    const int removed = std::max(to - kept, 0);
    if (!removed) return 0;
    for (int i = to + 1; i <= groups.Size(); ++i) groups[i - removed] = groups[i];
    groups.Resize(groups.Size() - removed);
    return removed;
}

/// A line has the justification of its last group, with which it is drawn. Widens a span to whole lines for this.
Span JustifyLines(Groups& groups, Span span)
{
    const auto endsLine = [&](int i) { return groups[i]->GetParam(PropertyLineEnd) != 0; };
    // Needs at least one group, which Replace makes sure of. The clamps take in the places before
    // the first group and behind the last one.
    int first = std::clamp(span.first, 1, groups.Size()), last = std::clamp(span.behind - 1, first, groups.Size());
    while (last < groups.Size() && !endsLine(last)) ++last;
    while (first > 1 && !endsLine(first - 1)) --first;
    // Goes backwards so that the value of the last group passes through the whole line: 1, 2, 3
    // becomes 3, 3, 3. A group that ends a line keeps its own, so lines don't affect each other.
    for (int i = last - 1; i >= first; --i)
        if (!endsLine(i)) groups[i]->SetParam(PropertyJustification, groups[i + 1]->GetParam(PropertyJustification));
    return {first, last + 1};
}

// The shared last step of the edits that put groups in or take them out; the span has to come from
// Open or be an index that the caller knows.
void Edit(Groups& groups, Span span, NewGroups inserted)
{
    // Counted before the move empties the vector.
    const int count = int(inserted.size());
    Replace(groups, span, std::move(inserted));
    // Takes in one neighbour on each side, as new groups may join their lines. Two groups put in
    // at 3 give groups 2 to 5. Justification is levelled before merging, so that groups of one
    // line no longer differ in it.
    const Span lines = JustifyLines(groups, {span.first - 1, span.first + count + 1});
    Merge(groups, lines.first, lines.behind - 1);
}
// Inserts a copy, so the caller keeps its own group.
void Edit(Groups& groups, Span span, const KOVDrwTextGroup& inserted)
{
    NewGroups copy;
    copy.push_back(std::make_unique<KOVDrwTextGroup>(inserted));
    Edit(groups, span, std::move(copy));
}

// --- how new characters look

/// The field whose characters a range begins with and holds all of: it ends when something is put in their place. 0 for
/// none. A template is filled instead.
int FindFieldTypedOver(const Groups& groups, int start, int end)
{
    // An insertion replaces nothing. The bounds are copies, so clamping them here does not change
    // those of the caller.
    if (!end) return 0;
    Clamp(groups, start, end);
    const int i = Find(groups, start);
    if (i > groups.Size() || start != GetStart(*groups[i])) return 0;
    const KOVDrwTextGroup& group = *groups[i];
    const int length = group.GetString().GetLengthInChar();
    const bool isField = group.HasAppKey() || group.HasAppText() || group.HasEAAttribute();
    // The range may go on behind the field but must hold all its characters. For a field of 4
    // characters from 5, the range 5 to 8 matches and 5 to 7 does not.
    return isField && !group.HasTemplate() && length && end - start + 1 >= length ? i : 0;
}

/// What is put before a group looks like the one before that.
KOVDrwCharacterProperties GetLookBefore(const Groups& groups, int index)
{
    if (groups.IsEmpty()) return {};
    // At the start of a text there is no group before, so the look of the first one is used.
    KOVDrwCharacterProperties look = groups[std::max(index - 1, 1)]->GetCharacterProperties();
    // New characters carry no frame end of their own; Replace decides where the frame closes.
    look.frame = std::abs(look.frame);
    return look;
}

/// Opens a text for new characters, and says how they look: like the one before them, whose frame goes on, or at the
/// start of a line and over a field like the one that they replace.
Span OpenForNew(Groups& groups, int start, int end, KOVDrwCharacterProperties& look)
{
    if (groups.IsEmpty() || (!start && !end)) {
        look = GetLookBefore(groups, groups.Size() + 1);
        return Open(groups, 0, 0);
    }
    int from = start, to = end, first, last;
    // Works on copies, as it clamps them, and has to run before Open, which cuts and removes the
    // groups that the look is read from.
    KOVDrwParserGroup::LocateGroup(groups, from, to, first, last, KOVDrwParserGroup::LocateCharacters, true);
    if (const int field = FindFieldTypedOver(groups, start, end)) first = field;
    look = groups[first]->GetCharacterProperties();
    // The group found ends before the range, so it is the one in front, whose look goes on.
    const bool goesOn = groups[first]->GetEndPosition() < from;
    Span span = Open(groups, start, end);
    // The old characters go first. The new ones are then a pure insertion, the one case in which
    // MoveFrameEnd takes the end of the frame along from the group before.
    if (goesOn) {
        Replace(groups, span, {});
        span.behind = span.first;
    }
    return span;
}

void PutSymbol(Groups& groups, const KOVUnicodeString& name, int start, int end)
{
    KOVDrwCharacterProperties look;
    // Fills `look`, so it has to come before the symbol is made.
    const Span span = OpenForNew(groups, start, end, look);
    KOVDrwTextGroup symbol(look);
    symbol.SetParam(PropertySymbol, name);
    Edit(groups, span, symbol);
}

/// Puts text in place of some characters of a value, or of all that a template has, which stays one. Answers whether
/// the range begins in such a value; a link is none.
bool WriteValue(Groups& groups, int start, int end, const KOVUnicodeString& text)
{
    // A field that is typed over as a whole is to end, so it is left to the ordinary replacement.
    if (FindFieldTypedOver(groups, start, end)) return false;
    Clamp(groups, start, end);
    const int i = Find(groups, start);
    if (i > groups.Size() || !groups[i]->ShowsValue() || groups[i]->HasVariable()) return false;
    // The start may lie on the tab or line end of the value, which is no part of its characters.
    if (start - GetStart(*groups[i]) >= groups[i]->GetString().GetLengthInChar()) return false;
    end = EditValue(groups, i, start, end, text);
    // All the text goes into the value, and the rest of the range is deleted behind it. With
    // "ABCD" at 1 to 4 and "x" over 3 to 6, the value becomes "ABx", the end moves to 5, and 4 to
    // 5 are removed.
    start += text.GetLengthInChar();
    if (start <= end) KOVDrwParserGroup::SetString(groups, start, end, {});
    return true;
}

// --- properties

constexpr double LeastMeasure = 0.001; // that is stored
// These two must stay above zero. Another real value, such as character spacing, may be zero or
// negative.
bool IsMeasure(KOVDrwTextProperty property)
{
    return property == PropertyFontSize || property == PropertyCharacterScale;
}

/// Reads a property of the first group of a range, and whether the others have the same.
template <class Value, class Equal>
bool GetUniform(const Groups& groups, KOVDrwTextProperty property, int start, int end, Value& value, Equal isEqual)
{
    if (groups.IsEmpty()) {
        Header().GetParam(property, value);
        return true;
    }
    int first, last;
    KOVDrwParserGroup::LocateGroup(groups, start, end, first, last);
    // The value of the first group stays in `value` even if a later group differs, so callers
    // decide what a mixed range shows.
    groups[first]->GetParam(property, value);
    for (int i = first + 1; i <= last; ++i) {
        Value other;
        groups[i]->GetParam(property, other);
        if (!isEqual(value, other)) return false;
    }
    return true;
}

// Cuts groups at the bounds first, so that characters outside the range keep their value, and
// merges afterwards.
template <class Value> void Set(Groups& groups, KOVDrwTextProperty property, int start, int end, const Value& value)
{
    if (groups.IsEmpty()) {
        Header().SetParam(property, value);
        return;
    }
    int first, last;
    // Justification belongs to whole lines, so the range is widened to them and nothing is cut.
    if (property == PropertyJustification)
        KOVDrwParserGroup::LocateGroup(groups, start, end, first, last, KOVDrwParserGroup::LocateParagraphs);
    else
        KOVDrwParserGroup::SplitGroup(groups, start, end, first, last);
    for (int i = first; i <= last; ++i) groups[i]->SetParam(property, value);
    // The new frame closes at the end of the range. One that ran into the range from the left now
    // has to close before it.
    if (property == PropertyFrame && first <= last) {
        groups[last]->SetParam(property, EndOfFrame);
        if (first > 1) groups[first - 1]->SetParam(property, EndOfFrame);
    }
    // Tabs and line ends count as characters, so setting such a property moves the positions
    // behind it.
    Renumber(groups);
    // The groups on both sides are included, as they may look the same as the range now.
    Merge(groups, first - 1, last + 1);
}

} // namespace

// --- finding

int KOVDrwParserGroup::LocateGroup(const KOVListPtrKOVDrwTextGroup& groups, int& start, int& end, int& first, int& last,
                                   LocateMode mode, bool attachBefore)
{
    // `start` and `end` come back to the caller with the bounds that they have in the text.
    Clamp(groups, start, end);
    const int size = groups.Size();
    // An empty text gives 0 for both groups. Otherwise the searches below stop at the last group
    // at the latest, so the indices can be used even if nothing matches.
    first = std::min(1, size);

    // An empty template has no character of its own; it is found by its end, which is that of the
    // character before it.
    const auto isEmptyTemplate = [&](const KOVDrwTextGroup& group) {
        return mode == LocateTemplates && group.HasTemplate() && !group.GetLength() && group.GetEndPosition() == start;
    };
    const auto isFirst = [&](int i) {
        const KOVDrwTextGroup& group = *groups[i];
        const int groupEnd = group.GetEndPosition();
        if (mode == LocateTemplates && !group.GetLength())
            return isEmptyTemplate(group) || (group.HasEAAttribute() && groupEnd == start);
        // With ends at 4 and 9, a start at 5 gives group 1 instead of 2, so new text continues
        // what stands before it. A line end in front, or an application key in the next group,
        // prevents this.
        if (attachBefore && groupEnd == start - 1 && !group.GetParam(PropertyLineEnd) &&
            !group.GetString(KOVDrwTextGroup::WithEnd).IsEmpty())
            return i == size || !groups[i + 1]->HasAppKey();
        return group.GetLength() && groupEnd >= start && (mode != LocateTemplates || group.HasTemplate());
    };
    while (start > 0 && first < size && !isFirst(first)) ++first;

    const auto isLast = [&](const KOVDrwTextGroup& group) {
        return (group.GetLength() && group.GetEndPosition() >= end) || isEmptyTemplate(group);
    };
    // Starts from `first`, so `last` is never in front of it.
    last = first;
    while (last < size && !isLast(*groups[last])) ++last;

    if (mode == LocateParagraphs) {
        while (first > 1 && !groups[first - 1]->GetParam(PropertyLineEnd)) --first;
        while (last < size && !groups[last]->GetParam(PropertyLineEnd)) ++last;
    }
    return GetLength(groups);
}

// A place is counted by the characters before it. For a value with characters 6 to 9 the places 6
// to 8 are inside, while 5 and 9 are its edges and give an empty answer.
KOVDrwParserGroup::Value KOVDrwParserGroup::GetValueAround(const KOVListPtrKOVDrwTextGroup& groups, int place)
{
    const int i = Find(groups, place);
    if (i > groups.Size() || !groups[i]->ShowsValue()) return {};
    const int before = GetStart(*groups[i]) - 1, behind = before + groups[i]->GetString().GetLengthInChar();
    return before < place && place < behind ? Value{groups[i], before, behind} : Value();
}

// Tests the places at both ends of a range, or the one place of an insertion when `end` is 0. For
// a value at 6 to 9, the range 6 to 9 cuts nothing and 7 to 9 does. A template counts only if it
// is also a link.
bool KOVDrwParserGroup::CutsValue(const KOVListPtrKOVDrwTextGroup& groups, int start, int end)
{
    if (end && start > end) std::swap(start, end);
    const auto isInside = [&](int place) {
        const Value value = GetValueAround(groups, place);
        return value && (!value.group->HasTemplate() || value.group->HasVariable());
    };
    return (start > 1 && isInside(start - 1)) || (end && isInside(end));
}

// Adds to what `result` already holds. It gives group indices, or with ScanStarts the positions of
// their first characters; ScanNonZero ignores `value`.
void KOVDrwParserGroup::ScanParam(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int value,
                                  KOVRawCollint& result, ScanMode mode)
{
    for (int i = 1; i <= groups.Size(); ++i) {
        const int found = groups[i]->GetParam(property);
        const bool isMeant = mode == ScanNonZero ? found != 0 : (found == value) == (mode != ScanOther);
        if (!isMeant) continue;
        result.Append(mode == ScanStarts ? GetStart(*groups[i]) : i);
    }
}

int KOVDrwParserGroup::GetNbEAGroup(const KOVListPtrKOVDrwTextGroup& groups)
{
    return int(std::count_if(groups.begin(), groups.end(), [](auto* group) { return group->HasEAAttribute(); }));
}

// --- properties of characters

bool KOVDrwParserGroup::Takes(KOVDrwTextProperty property, int)
{
    // These three are refused as integers; the form for real numbers checks them.
    return property != PropertyFontSize && property != PropertyCharacterScale && property != PropertyCharacterSpacing;
}

// Refuses infinity and NaN. A value of 0.0005 is too small for a font size but is taken for
// character spacing.
bool KOVDrwParserGroup::Takes(KOVDrwTextProperty property, double value)
{
    return std::isfinite(value) && (!IsMeasure(property) || value >= LeastMeasure);
}

// In RTF a semicolon ends an entry of the font table, so a name that has one could not be told
// from that end.
bool KOVDrwParserGroup::Takes(KOVDrwTextProperty, const KOVUnicodeString& value)
{
    return value.SearchSubString(";") < 0;
}

bool KOVDrwParserGroup::Takes(const KOVDrwTextGroup& group)
{
    return group.GetParam(PropertyFontSize) > 0 && group.GetParam(PropertyCharacterScale) > 0;
}

// A false answer may come after parsing, when a group has no positive font size or scale. `groups`
// may then already be filled, so the answer has to be checked before they are used.
bool KOVDrwParserGroup::Read(const KOVUnicodeString& richText, KOVListPtrKOVDrwTextGroup& groups)
{
    return KOVDrwTextRTFParserServices::Parse(richText, groups) &&
           std::all_of(groups.begin(), groups.end(), [](const KOVDrwTextGroup* group) { return Takes(*group); });
}

void KOVDrwParserGroup::GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start,
                                     int end, int& value, bool& isUniform)
{
    // The sign of a frame only tells where it ends.
    isUniform = GetUniform(groups, property, start, end, value, [&](int a, int b) {
        // Compared in 64 bits, because the lowest int has no positive counterpart and negating it
        // would overflow.
        return a == b || (property < PropertyApplicationText && std::int64_t(a) == -std::int64_t(b));
    });
    // A mixed range gives 0. Colours are stored as an index in the header, which is turned into
    // the colour in place.
    if (!isUniform)
        value = 0;
    else if (property == PropertyColor)
        Header().GetColorFromHeader(value, value);
}

void KOVDrwParserGroup::GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start,
                                     int end, double& value, bool& isUniform)
{
    // Equal within the default tolerance. Unlike the integer form, a mixed range leaves the value
    // of the first group in `value`.
    isUniform = GetUniform(groups, property, start, end, value,
                           [](double a, double b) { return std::abs(a - b) < KOVGetDefaultTolerance(); });
}

void KOVDrwParserGroup::GetParameter(const KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start,
                                     int end, KOVUnicodeString& value, bool& isUniform)
{
    int font;
    // Other properties stop at the first test, and `font` is used below only after GetUniform has
    // filled it.
    isUniform = property == PropertyFont && GetUniform(groups, property, start, end, font, std::equal_to<>());
    if (isUniform)
        Header().GetFontFromHeader(font, value);
    else
        value = " ";
}

// The reverse of GetParameter: the header turns a colour into the index that the groups store.
void KOVDrwParserGroup::SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                                     int value)
{
    int number = value;
    if (property == PropertyColor) {
        number = 0;
        Header().GetIndexFromHeader(value, number);
    }
    Set(groups, property, start, end, number);
}

void KOVDrwParserGroup::SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                                     double value)
{
    if (property != PropertyFrame) Set(groups, property, start, end, value); // which is no real value
}

// Properties other than the font are ignored without a message.
void KOVDrwParserGroup::SetParameter(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, int start, int end,
                                     const KOVUnicodeString& value)
{
    if (property == PropertyFont) Set(groups, property, start, end, value);
}

void KOVDrwParserGroup::ApplyScaleOnGroup(KOVListPtrKOVDrwTextGroup& groups, KOVDrwTextProperty property, double factor)
{
    for (KOVDrwTextGroup* group : groups) {
        double value;
        group->GetParam(property, value);
        value *= factor;
        // Keeps repeated shrinking from reaching zero, which Takes refuses: 0.01 scaled by 0.01
        // would be 0.0001 and is stored as 0.001.
        group->SetParam(property, IsMeasure(property) ? std::max(value, LeastMeasure) : value);
    }
}

// --- characters

void KOVDrwParserGroup::GetString(const KOVListPtrKOVDrwTextGroup& groups, int start, int end,
                                  const KOVIDftAnnDataFromStd_var& standard, KOVUnicodeString& text)
{
    text.Clear();
    Clamp(groups, start, end);
    for (int i = Find(groups, start); i <= groups.Size(); ++i) {
        const KOVDrwTextGroup& group = *groups[i];
        const int length = group.GetLength(), groupStart = GetStart(group);
        if (groupStart > end) break;
        // The part of the range in this group, counted from 0 and including its tab or line end.
        // An empty group gives no characters.
        const int from = std::max(start - groupStart, 0), to = std::min(end - groupStart + 1, length);
        if (!group.HasSymbol()) {
            text += group.GetString(KOVDrwTextGroup::WithEnd).GetSubString(from, to - from);
            continue;
        }
        KOVUnicodeString symbol, character;
        group.GetParam(PropertySymbol, symbol);
        // The symbol is the first position of its group, so it is added only if the range includes
        // that. Without a standard it adds nothing.
        if (from == 0 && standard) KOVDrwEngineeringSymbolToolbox::GetUCFromSymbolName(standard, symbol, character);
        text += character;
        // Tabs come behind the symbol, then line feeds. With one tab and one line end, position 1
        // is the tab and 2 the line feed.
        for (int at = std::max(from, 1); at < to; ++at) text += at <= group.GetParam(PropertyTab) ? Tab : LineFeed;
    }
}

// An end of 0 inserts before `start`, or appends if that is 0 too. A start of 0 with another end
// replaces the whole text, and an empty string deletes the range.
void KOVDrwParserGroup::SetString(KOVListPtrKOVDrwTextGroup& groups, int start, int end, const KOVUnicodeString& string)
{
    const KOVUnicodeString text = KOVWithLineFeeds(string);
    if (groups.IsEmpty() || !end) {
        // Nothing to insert. An empty list goes on instead, so that it gets its first group.
        if (!groups.IsEmpty() && text.IsEmpty()) return;
        const Span place = Open(groups, start, 0);
        // Only text put behind the last group can continue it, and then a first tab stays a tab
        // instead of ending the line.
        const KOVDrwTextGroup* last = place.first > groups.Size() ? groups.GetAt(groups.Size()) : nullptr;
        const bool goesOn = last && last->TakesCharacters();
        return Edit(groups, place, MakeLines(GetLookBefore(groups, place.first), ParseRC(text), goesOn));
    }
    if (start && !text.IsEmpty() && WriteValue(groups, start, end, text)) return;
    // Clamped to the length of the text when the place is opened.
    if (!start) end = std::numeric_limits<int>::max();
    if (text.IsEmpty()) return Edit(groups, Open(groups, start, end, true), NewGroups());
    KOVDrwCharacterProperties look;
    const Span span = OpenForNew(groups, start, end, look);
    Edit(groups, span, MakeLines(look, ParseRC(text)));
}

void KOVDrwParserGroup::InsertGroup(KOVListPtrKOVDrwTextGroup& groups, const KOVDrwTextGroup& model, int start, int end)
{
    // Values and symbols stay one group, while plain text is divided into lines below.
    if (model.ShowsValue() || model.HasSymbol()) {
        KOVDrwTextGroup field = model;
        if (!model.HasSymbol()) field.SetValue(model.GetString()); // as it is read again
        return Edit(groups, Open(groups, start, end), field);
    }
    const KOVListValKOVUnicodeString lines = ParseRC(KOVWithLineFeeds(model.GetString(KOVDrwTextGroup::WithEnd)));
    Edit(groups, Open(groups, start, end), MakeLines(model.GetCharacterProperties(), lines));
}

// The text is changed only after all checks have passed, so a failure leaves it as it was.
HRESULT KOVDrwParserGroup::SetSymbol(KOVListPtrKOVDrwTextGroup& groups, const KOVUnicodeString& symbol,
                                     const KOVIDftAnnDataFromStd_var& standard, int start, int end)
{
    if (!KOVCheckTrue(!symbol.IsEmpty()) || !KOVCheckHandle(standard)) return E_INVALIDARG;
    const HRESULT result = standard->CheckEngSymbol(symbol);
    if (!KOVCheckSuccess(result)) return E_UNEXPECTED;

    KOVUnicodeString name = symbol;
    // The check succeeded, but the standard does not handle the symbol, so a name is built for it:
    // "ab" becomes "__ab__SYM1.font" for ANSI or ASME and "__ab__SYM2.font" otherwise.
    if (result == KOV_S_NOTHANDLED) {
        const KOVUnicodeString standardName = standard->GetStandardName();
        const bool isAmerican = standardName == "ANSI" || standardName == "ASME";
        name = u"__" + symbol + (isAmerican ? u"__SYM1.font" : u"__SYM2.font");
    } else if (result != S_OK && !standard->IsRoughSymbol(symbol)) {
        return E_INVALIDARG;
    }
    PutSymbol(groups, name, start, end);
    return S_OK;
}

HRESULT KOVDrwParserGroup::InsertSymb(KOVListPtrKOVDrwTextGroup& groups, const KOVUnicodeString& character,
                                      const KOVUnicodeString& font, int start, int end)
{
    KOVUnicodeString name;
    const HRESULT result = KOVDrwEngineeringSymbolToolbox::GetSymbolNameFromFontAndUC(font, character, name);
    // On failure the text stays as it is and the caller gets the code.
    if (Succeeded(result)) PutSymbol(groups, name, start, end);
    return result;
}

// --- parameter links

void KOVDrwParserGroup::SetVariableGroup(KOVListPtrKOVDrwTextGroup& groups, int position, const KOVUnicodeString& value,
                                         int variableIndex)
{
    if (position < 0) return;
    // A position inside a value puts the link before that value, and 0 appends it.
    const Span place = Open(groups, position, 0);
    KOVDrwTextGroup link(GetLookBefore(groups, place.first));
    link.SetValue(value);
    link.SetVariableIndex(variableIndex);
    Edit(groups, place, link);
}

// Changes each group that has this index. A `newIndex` of 0 keeps the old one. The new value may
// have another length, so the text is numbered again.
void KOVDrwParserGroup::SwapVariableInP(KOVListPtrKOVDrwTextGroup& groups, int variableIndex,
                                        const KOVUnicodeString& value, int newIndex)
{
    for (KOVDrwTextGroup* group : groups) {
        if (group->GetVariableIndex() != variableIndex) continue;
        group->SetValue(value);
        if (newIndex) group->SetVariableIndex(newIndex);
    }
    Renumber(groups);
}

void KOVDrwParserGroup::IsolateVariable(KOVListPtrKOVDrwTextGroup& groups, int variableIndex, IsolateMode mode)
{
    for (KOVDrwTextGroup* group : groups) {
        // An index of 0 means all links.
        if (!group->HasVariable() || (variableIndex && group->GetVariableIndex() != variableIndex)) continue;
        group->SetVariableIndex(0);
        if (mode == IsolateText) continue;
        group->ResetString(0);
        if (mode != IsolatePlaceholder || !group->HasTemplate()) continue;
        KOVUnicodeString attribute, placeholder;
        KOVDrwATSServices::BuildStringToDisplay(nullptr, group->GetTextTemplateTypeName(),
                                                group->GetTextTemplateAttributeName(), attribute, placeholder);
        group->SetString(placeholder);
    }
    // What was a value may hold line feeds and is plain text now, so it is divided into lines
    // first, which also numbers the groups before they are merged.
    ManageRCInGroup(groups);
    Merge(groups, 1, groups.Size());
}

// --- lines

KOVListValKOVUnicodeString KOVDrwParserGroup::ParseRC(const KOVUnicodeString& text) { return CutBehind(text, u"\n\t"); }

void KOVDrwParserGroup::ManageRCInGroup(KOVListPtrKOVDrwTextGroup& groups)
{
    Groups result;
    for (KOVDrwTextGroup* group : groups) {
        const KOVUnicodeString text = group->GetString();
        // A value keeps its line feeds inside, since dividing it would end it as one field.
        if (group->ShowsValue() || text.GetView().find_first_of(u"\n\t") == std::u16string_view::npos) {
            result.Append(group);
            continue;
        }
        for (auto& line :
             MakeLines(group->GetCharacterProperties(), ParseRC(group->GetString(KOVDrwTextGroup::WithEnd))))
            result.Append(line.release());
        // The old group is deleted only after its lines are made from it.
        delete group;
    }
    groups = std::move(result);
    Renumber(groups);
}

// Divides values at line feeds too, which ManageRCInGroup does not. "ab\ncd" becomes "ab", an
// empty group with a line end, and "cd". No merge follows, so the pieces stay apart.
HRESULT KOVDrwParserGroup::ManageListForVisu(KOVListPtrKOVDrwTextGroup& groups)
{
    Groups result;
    for (KOVDrwTextGroup* group : groups) {
        result.Append(group);
        const int firstLine = group->ShowsValue() ? group->GetString().SearchSubString(u"\n") : -1;
        if (firstLine < 0) continue;
        // The first line stays in the group itself. The rest begins with the line feed and is
        // freed after its lines are copied.
        const std::unique_ptr<KOVDrwTextGroup> rest = group->Split(firstLine);
        for (auto& line :
             MakeLines(rest->GetCharacterProperties(), CutBehind(rest->GetString(KOVDrwTextGroup::WithEnd), u"\n")))
            result.Append(line.release());
    }
    groups = std::move(result);
    Renumber(groups);
    return S_OK;
}

KOVUnicodeString KOVDrwParserGroup::ManageLineFeedSequence(int mode)
{
    return mode == 2 ? u"\r" : mode == 3 ? u"\r\n" : u"\n";
}

// --- what the edits are made of

void KOVDrwParserGroup::SplitGroup(KOVListPtrKOVDrwTextGroup& groups, int start, int end, int& first, int& last)
{
    const Span span = Cut(groups, start, end, false);
    first = span.first;
    // Inclusive, so `last` is one less than `first` when the range lies behind the text, and loops
    // over it don't run.
    last = span.behind - 1;
}

// Inserts before `index`; one more than the number of groups appends.
void KOVDrwParserGroup::PushNewGroup(KOVListPtrKOVDrwTextGroup& groups, int index,
                                     const KOVListValKOVUnicodeString& lines)
{
    Edit(groups, {index, index}, MakeLines(GetLookBefore(groups, index), lines));
}

// Also tries the neighbours on both sides; a `last` of 0 goes to the end of the list. The answer
// tells callers by how much later indices have moved.
int KOVDrwParserGroup::CompressList(KOVListPtrKOVDrwTextGroup& groups, int first, int last)
{
    return Merge(groups, first - 1, last ? last + 1 : groups.Size());
}
