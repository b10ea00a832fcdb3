/*
 * Lays out groups of characters on lines, wrapped at a width if asked, and fills a representation
 * with the placed primitives. Build takes the groups in order; x_ is the pen on the current line,
 * and primitives gather in placed_ with coordinates relative to their line. FinishLine then
 * measures a line and sets its height, before NewLine starts another. When the widest line is
 * known, ComputeTextBox justifies the lines, MovePlaced hands the primitives over, and AddBoxes
 * adds the boxes behind them. Many steps depend on the data's version, so that older drawings keep
 * their look.
 */
#include "KOVTextLayout.h"
#include "KOVAnnotVersions.h"
#include "KOVCheck.h"
#include "KOVDibTolerances.h"
#include "KOVDrwFontAndColorServices.h"
#include "KOVGetEnv.h"
#include "KOVPlacedPrimitive.h"
#include "KOVTextBreak.h"
#include "KOVTrace.h"

namespace {

const KOVTrace Trace("AnnTextRep", "Traces for complex text rep");

constexpr float Tolerance = float(GetDibTolerance(DibLength)), RatioTolerance = float(GetDibTolerance(DibRatio));
constexpr int LineMetricContent = 0, LineMetricTight = 1, LineMetricOwnBox = 2, LineMetricFixed = 3;

/// For tests of how representations look that the host can't blend.
bool AreTextsTransparent()
{
    // The variable is read once and the answer kept, so a later change of the environment has no
    // effect in the running process.
    static const bool on = KOVDevelopmentStage() && KOVGetEnv("ANN_TRANS_ON_TEXTGP");
    return on;
}

/// The letters and signs in circles and the like, which are narrower than their font says.
bool IsNarrow(const KOVTextRunContent& content)
{
    constexpr std::u16string_view Narrow = u"\u24BA\u24BB\u24C1\u24C2\u24C5\u24C8\u24C9\u24CA\uF055\uF056";
    return content.fontFile == "SYM2.font" && content.text.GetLengthInChar() == 1 &&
           Narrow.find(content.text[0]) != Narrow.npos;
}

/// The room on a line that something takes: an arc takes that of its whole circle.
KOV2DBoundingBox GetRoom(const KOVGraphicPrimitive_var& primitive)
{
    // An arc with centre (10, 0) and radii 5 and 3 takes 5 to 15 across and -3 to 3 upwards,
    // however short the drawn piece is.
    const auto* arc = KOVSysDynamicCast<KOV2DArcEllipseGP>(primitive.GetObject());
    if (!arc) return primitive->GetBox();
    const auto [x, y] = arc->GetCentre();
    return {x - arc->GetXRadius(), x + arc->GetXRadius(), y - arc->GetYRadius(), y + arc->GetYRadius()};
}

/// Which primitives old documents were drawn with; told for whoever compares drawings.
int GetTextVersion(const KOVDrwComplexTextVisuData& data)
{
    if (data.version >= 10) return 21000;
    if (data.version >= 8) return 20000;
    if (data.version >= 6) return data.ttcLinking ? 18300 : 18000;
    return data.printMode == KOVAsPicture || data.printMode == KOVOnPaper ? 18000 : 0;
}

} // namespace

// Prepares the looks for characters, for lines at them and for frames. The fonts and the other
// settings for a group are read later, in AddGroup.
KOVTextLayout::KOVTextLayout(KOVDrwComplexTextRep& rep, const KOVListPtrKOVDrwTextGroup& groups,
                             const KOVDrwHeaderGroup& header, const KOVIDftAnnDataFromStd_var& standard,
                             const KOVGraphicAttributeSet& attributes, const KOVDrwComplexTextVisuData& data,
                             bool isSingleSymbol)
    : rep_(rep), groups_(groups), header_(header), standard_(standard), data_(data), isSingleSymbol_(isSingleSymbol),
      isWrapped_(data.wrappingMode != KOVNotWrapped), font_(data, isSingleSymbol), slant_(data.charSlant),
      lineMetricMode_(data.lineSpacingMode), expected_(groups.Size())
{
    auto makeLook = [&](unsigned width, int priority, bool keepsLineType) {
        KOVGraphicAttributeSet look = attributes;
        // Hidden primitives are still laid out and added, so the text has the same box and
        // character counts whether it is shown or not.
        if (data.textBoxDisplay == KOVShowGlobalBox || data.textBoxDisplay == KOVShowNothing) look.SetHidden(true);
        look.SetWidth(width);
        look.SetVisualPriority(unsigned(priority));
        look.SetZBufferMode(unsigned(data.zBufferMode));
        if (!keepsLineType) look.SetLineType(1);
        return look;
    };
    textLook_ = makeLook(1, data.visuPriority, false);
    // Lines and frames take the front priority instead of that of the characters. Just the lines
    // at characters may keep the annotation's line type, in older versions.
    decorationLook_ = makeLook(2, data.frontPriority, data.version < KOVSince::ContinuousUnderlines);
    frameLook_ = makeLook(1, data.frontPriority, false);

    // Lines at characters have the colour that all of these share, or else that of the annotation's lines.
    const KOVDrwTextGroup* const first = groups.GetAt(1);
    // Null groups don't count as different, but a null first group leaves the colours as they are.
    if (!first || std::any_of(groups.begin(), groups.end(), [first](const KOVDrwTextGroup* group) {
            return group && group->GetParam(PropertyColor) != first->GetParam(PropertyColor);
        }))
        return;
    // Also remembers the colour as the current one, so the first group needn't look it up again.
    // With a status set, the lines and frames get the status colour this way.
    SetColour(*first);
    // Red is in the highest byte: 0x11223344 gives 0x11, 0x22 and 0x33, and the lowest byte is
    // left out.
    const unsigned colour = textLook_.GetColourWord();
    for (KOVGraphicAttributeSet* const look : {&decorationLook_, &frameLook_})
        look->SetColour(colour >> 24, colour >> 16 & 0xFF, colour >> 8 & 0xFF);
}

void KOVTextLayout::Build()
{
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwComplexTextRep::Build", " ");
    Trace.Print("%sVersion used for the KOV2DGeometricTextGPs : %d\n", KOVDibIndentation(), GetTextVersion(data_));

    // AddToLine's callers and FinishLine work on the last line, so one must exist before the first
    // group.
    rep_.lines_.emplace_back();
    for (int i = 1; i <= groups_.Size(); ++i) {
        Trace.Print("%sCurrent group is : %d / %d\n", KOVDibIndentation(), i, groups_.Size());
        if (groups_[i]) AddGroup(*groups_[i], i);
    }
    // Something was placed since the last line began, so that line is still to be measured.
    if (lineStart_ < placed_.size()) {
        FinishLine(true);
    } else if (previous_.group && previous_.group->GetParam(PropertyLineEnd)) {
        // The empty line behind the last end of a line is as high as the one before.
        const KOVMathPoint2Df origin{0, previous_.style.offset};
        const Text blank(new KOV2DGeometricTextGP(origin, " ", font_.Get(), previous_.style));
        // The blank counts as a character of its own, one past the last.
        AddToLine(blank, textLook_, ++characters_);
        Line& line = rep_.lines_.back();
        line.width = blank->GetWidth();
        line.justification = previous_.justification;
        FinishLine(false);
    } else if (rep_.lines_.size() > 1) { // what came last is empty, and its frame found no room
        rep_.lines_.pop_back();
    }

    const bool hasMargin = data_.version >= KOVSince::BlankingMargin || data_.blankingMode >= 2;
    const float margin = hasMargin ? float(data_.blankingMargin) : 0;
    // Has to come after the last FinishLine, as it needs the widest line, and before MovePlaced,
    // which uses the line origins set here. The margin enters the bounding element in older
    // versions alone.
    ComputeTextBox(data_.version < KOVSince::BoxWithoutBlanking ? margin : 0);
    MovePlaced();
    AddBoxes(margin);
}

// --- groups

void KOVTextLayout::AddGroup(const KOVDrwTextGroup& group, int number)
{
    // The group before ended its frame, so the next frame has to measure its height anew.
    if (previous_.frame < 0) isFramedHeightKnown_ = false;
    Run run{group, KOVGetRunContent(group, number, header_, standard_, data_)};
    run.isEmpty = run.content.text.IsEmpty();
    // A single group doesn't count as last here; BeginFrame uses this to tell whether a frame goes
    // on.
    run.isLast = number > 1 && number == groups_.Size();
    run.endsLine = group.GetParam(PropertyLineEnd) > 0;
    run.frame = group.GetParam(PropertyFrame);
    run.start = characters_;
    run.total = CountStored(group, number);
    const int ownLength = group.HasSymbol() ? 1 : group.GetString().GetLengthInChar();
    // Takes off what the group counts beyond its own characters. With a stored total of 5, a group
    // length of 5 and a string of 4, the run has 4, and the one left over is added by
    // CountBehindLastText. Can't fall below 0 when fewer are stored.
    run.length = std::max(run.total - (group.GetLength() - ownLength), 0);

    // Something has to be there to see and to pick. Cells that others draw are left empty.
    const bool isAlone = run.isEmpty && number == 1 && (groups_.Size() == 1 || IsEmptyText());
    if (isAlone && run.total == 0) run.total = run.length = 1;
    if (isAlone || (data_.okForUDL && data_.ownerType == KOVTextOwnerTable)) run.content.text = " ";

    // The order matters. ReadStyle asks the current font, PlaceScript changes the height and the
    // pen, and BeginFrame sets the margins that Add needs. The space after the previous group
    // comes before all that, while previous_ still describes it.
    font_.Set(run.content);
    AddSpaceAfterPrevious(run);
    ReadStyle(run);
    PlaceScript(run);
    BeginFrame(run, number);
    SetColour(group);
    Add(run);
    const bool endsText = number == groups_.Size();
    isNarrow_ = isSingleSymbol_ && endsText && !run.endsLine && IsNarrow(run.content);

    // Tabs stand behind the characters of their group, so the pen moves after the text is placed.
    if (const int tabs = group.GetParam(PropertyTab)) AddTabs(run, tabs);
    // A frame can't reach over the end of a line. The last text is taken in once more, since an
    // empty run may have been left out by Add.
    if (frameRun_.isOpen && (run.endsLine || endsText)) {
        if (run.frame != 0) ExtendFrame(run, *lastText_);
        CloseFrame(run);
    }
    // Brings the count up to the group's stored end, whatever Add has drawn.
    CountBehindLastText(run.start + run.total - characters_);
    // Set before the line ends, because Build needs the style and justification of this group for
    // an empty last line.
    previous_ = {&group, run.style, run.frame, run.justification};
    if (!run.endsLine) return;
    FinishLine(false);
    NewLine(0);
}

/// Whether all that the text shows is empty, as fields may be.
bool KOVTextLayout::IsEmptyText() const
{
    return std::all_of(groups_.begin(), groups_.end(),
                       [](const KOVDrwTextGroup* group) { return !group || !group->GetLength(); });
}

/// How many characters of the stored text a group stands for. Those of a value that has several lines now are shared
/// out among them, and the last one has the rest.
int KOVTextLayout::CountStored(const KOVDrwTextGroup& group, int number)
{
    // Without stored groups, a group simply stands for its own length.
    const auto& stored = data_.storedGroups;
    if (stored.empty()) return group.GetLength();
    auto isNextStored = [&](const KOVDrwTextGroup* each) {
        return nextStored_ < stored.size() && stored[nextStored_].group == each;
    };
    if (isNextStored(&group)) leftOfStored_ = stored[nextStored_++].length;
    // A group goes on with the same value if the next one isn't the next that was stored. A stored
    // length of 10 shared by groups of 4, 4 and 5 gives 4, 4 and the remaining 2.
    const bool goesOn = number < groups_.Size() && !isNextStored(groups_[number + 1]);
    const int taken = goesOn ? std::min(leftOfStored_, group.GetLength()) : leftOfStored_;
    leftOfStored_ -= taken;
    return taken;
}

// A status colour outranks that of the group. Otherwise the header is asked just when the colour
// number differs from the last one.
void KOVTextLayout::SetColour(const KOVDrwTextGroup& group)
{
    const int colour = group.GetParam(PropertyColor);
    if (data_.statusKind != 0) {
        textLook_.SetColour(unsigned(data_.statusRed), unsigned(data_.statusGreen), unsigned(data_.statusBlue));
    } else if (std::exchange(colour_, colour) != colour) {
        int packed = 0;
        header_.GetColorFromHeader(colour, packed);
        unsigned red, green, blue;
        DecodeRGB(unsigned(packed), red, green, blue);
        textLook_.SetColour(red, green, blue);
    } else {
        return;
    }
    if (AreTextsTransparent()) textLook_.SetTransparent(true);
}

/// Characters with a spacing also keep it from the next group.
void KOVTextLayout::AddSpaceAfterPrevious(const Run& run)
{
    // The height is the one after PlaceScript, so the gap behind a script is smaller too. At the
    // start of a line, where x_ is 0, no gap is wanted.
    const float gap = previous_.style.GetSpacing() * previous_.style.height;
    if (!previous_.group || x_ <= 0 || gap == 0) return;
    if (run.isEmpty && data_.version >= KOVSince::NothingTakesNoRoom) return;
    // Carries the underline and the like across the gap, with the look of the previous group,
    // unless one of the two is framed.
    if (run.frame == 0 && previous_.frame == 0) Decorate(*previous_.group, previous_.style, x_, gap);
    x_ += gap;
}

void KOVTextLayout::ReadStyle(Run& run)
{
    const bool isStroke = font_.Get()->IsStroke(), isBold = isStroke && run.content.bold;
    // Stroke fonts show bold by a thicker line, 3 instead of 1; for other fonts the width stays 1.
    textLook_.SetWidth(isBold ? 3 : 1);

    double size = 0, ratio = 0;
    run.group.GetParam(PropertyFontSize, size);
    run.group.GetParam(PropertyCharacterScale, ratio);
    run.style.height = float(size);
    run.style.ratio = float(ratio);
    // From the datum features on, the kinds have a fixed spacing, and the text properties aren't
    // asked.
    run.style.spacing = data_.annotationKind >= KOVKindDatumFeature
                            ? 0.2f
                            : float(header_.GetCharacterSpacing(run.group.GetCharacterProperties()));
    // Stroke characters that are both bold and italic get a slant of 15, unless the data ask for
    // another one.
    run.style.slant = isBold && run.content.italic && slant_ == 0 ? 15 : slant_;
    run.style.symbolFont = font_.GetSymbolFlag();
    run.justification = data_.annotationKind == KOVKindDatumTarget
                            ? KOVJustifyCenter
                            : KOVDrwJustification(run.group.GetParam(PropertyJustification));
}

// --- sub- and superscripts

void KOVTextLayout::PlaceScript(Run& run)
{
    const KOVDrwCharacterProperties& look = run.group.GetCharacterProperties();
    // If both are set, the superscript wins.
    const Script script = look.superscript ? Script::Super : look.subscript ? Script::Sub : Script::None;
    const float size = run.style.height;
    if (script == Script::Super) {
        // The offset is taken from the full size before the height shrinks: size 10 with offset
        // 0.5 and script size 0.6 is raised by 5 and becomes 6 high. An offset of 0 still gives a
        // trace of one, by which FinishLine can tell scripts of sizes above 1.
        run.style.offset = size * std::max(RatioTolerance, data_.superscriptOffset);
        run.style.height *= data_.superscriptSize;
    } else if (script == Script::Sub) {
        run.style.offset = -size * std::max(RatioTolerance, data_.subscriptOffset);
        run.style.height *= data_.subscriptSize;
    }
    if (data_.textBackField != 0) StackScript(script);
}

/// A superscript begins where the subscripts before it begin, and the other way round; the text goes on behind both.
void KOVTextLayout::StackScript(Script script)
{
    // The ends belong to one line; on a new line they start again at 0.
    if (std::exchange(scriptLine_, rep_.lines_.size()) != rep_.lines_.size()) subscriptEnd_ = superscriptEnd_ = 0;
    const Script before = std::exchange(script_, script);
    // Both scripts may begin where the plain text ended. If that is 10, a subscript of width 6
    // ends at 16, a superscript of width 4 then runs from 10 to 14, and the text goes on at 16.
    if (before == Script::None) subscriptEnd_ = superscriptEnd_ = x_;
    if (script == Script::None) {
        x_ = std::max({subscriptEnd_, superscriptEnd_, x_});
        return;
    }
    float& end = script == Script::Super ? superscriptEnd_ : subscriptEnd_;
    float& otherEnd = script == Script::Super ? subscriptEnd_ : superscriptEnd_;
    // The same script again simply goes on at the pen.
    if (before == script) {
        end = x_;
    } else {
        if (before != Script::None) otherEnd = x_;
        x_ = end;
    }
}

// --- frames around characters

void KOVTextLayout::BeginFrame(Run& run, int number)
{
    // Drawings keep the room that the frames had in the version in which they were made.
    const int version = data_.version, before = frame_, shape = std::abs(run.frame);
    // A positive frame value stays open behind its run, and a negative one ends with it; the
    // absolute value is the shape. From this version on, neighbouring groups can share one frame.
    const bool once = version >= KOVSince::OneFrameForMany;
    const bool isInside = before > 0 && before == shape;
    const bool continues = once && before > 0 && (isInside || run.isLast);
    const bool changes = !isInside && (std::abs(before) != shape || (before < 0 && once));

    if (run.frame == 0 || (version >= KOVSince::RoomPerFrame && !changes && !continues)) {
        // An unframed run also clears the remembered frame, so that the next framed one counts as
        // a new beginning.
        if (once) frame_ = run.frame;
        return;
    }
    frame_ = run.frame;
    // Small rectangles get no margins, and the pen stays.
    if (shape == KOVFrameRectangle && data_.subTextFrame != 1) return;
    // The margins of a rectangle don't depend on the height, so the search through the groups is
    // spared.
    const float height = shape == KOVFrameRectangle ? 0 : GetFramedHeight(number, shape);
    run.margins = KOVGetSubStringMargins(KOVDrwFrameType(shape), height, version);
    const bool isOnNewLine = lineStart_ == placed_.size(); // where the frame begins once more
    // Room on the left is for the beginning of a frame. One that goes on gets it just where it
    // starts again on a new line; one that begins gets it, in older versions, if no frame was left
    // open before.
    if (continues ? isOnNewLine : version >= KOVSince::RoomInNextFrame || previous_.frame <= 0) x_ += run.margins.left;
}

/// Height of a line that has room for the highest of the characters in the same frame.
float KOVTextLayout::GetFramedHeight(int number, int shape)
{
    // The height is kept for the whole frame, so its groups get equal margins. AddGroup drops it
    // after a frame has ended.
    if (std::exchange(isFramedHeightKnown_, true)) return framedHeight_;
    auto getFrame = [this](int i) { return groups_[i] ? groups_[i]->GetParam(PropertyFrame) : 0; };
    // Searches back over groups with the same open shape, and forward to the group that ends the
    // frame, or to the last one.
    int first = number, last = number;
    while (first > 1 && getFrame(first - 1) == shape) --first;
    while (last < groups_.Size() && getFrame(last) >= 0) ++last;
    double highest = 0;
    for (int i = first; i <= last; ++i) {
        double size = 0;
        if (groups_[i]) groups_[i]->GetParam(PropertyFontSize, size);
        highest = std::max(highest, size);
    }
    // Sizes of 3.5 and 5 in one frame give 8.75.
    return framedHeight_ = float(1.75 * highest);
}

/// Takes a text into the frame that is open, or opens one. What is not framed ends it without a trace.
void KOVTextLayout::ExtendFrame(const Run& run, const KOV2DGeometricTextGP& text)
{
    if (run.frame == 0) {
        frameRun_ = {};
        return;
    }
    const float height = text.GetStyle().height, offset = text.GetStyle().offset;
    const KOV2DGeometricTextGP::UpValues up = text.GetUpValues();
    // Large frames go from half a height below the characters to one and a half above their foot:
    // -2 to 6 for a height of 4. Others keep to the top and bottom that the text itself reports.
    const bool isLarge = data_.subTextFrame == 1;
    const float bottom = offset + (isLarge ? -0.5f * height : up.bottom),
                top = offset + (isLarge ? 1.5f * height : up.top);
    const KOV2DBoundingBox box = text.GetBox();
    // BeginFrame has moved the pen past the left margin, so the frame's edge falls into the room
    // left free there.
    if (!frameRun_.isOpen) frameRun_ = {true, {box.xmin - run.margins.left, box.xmax, bottom, top}};
    frameRun_.box.ymin = std::min(frameRun_.box.ymin, bottom);
    frameRun_.box.ymax = std::max(frameRun_.box.ymax, top);
    frameRun_.box.xmax = std::max(frameRun_.box.xmax, box.xmax + run.margins.right);
}

void KOVTextLayout::CloseFrame(const Run& run)
{
    const auto shape = KOVDrwFrameType(std::abs(run.frame));
    const bool pointsRight = shape == KOVFrameRightFlag || shape == KOVFrameRightOblong;
    // Emptying the run here also marks the frame as closed, so the next framed text opens a new
    // one.
    const KOV2DBoundingBox box = std::exchange(frameRun_, {}).box;
    // Shapes that point to the right have no left margin, so they need the right one to draw their
    // point.
    for (const KOVSubStringFramePart& part :
         KOVDrawSubStringFrame(shape, box, pointsRight ? run.margins.right : run.margins.left)) {
        KOVGraphicAttributeSet look = frameLook_;
        if (part.isDashed) look.SetLineType(3);
        // Takes the count of the primitive before, as a frame adds no characters. Something must
        // have been placed already, which holds because a frame is opened by a text.
        AddToLine(part.primitive, look, placed_.back().characters);
        Line& line = rep_.lines_.back();
        line.width = std::max(line.width, box.xmax); // also where the framed characters go on behind the line
    }
}

// --- runs on lines

KOVTextLayout::Text KOVTextLayout::MakeText(const Run& run, int from, int to) const
{
    const KOVMathPoint2Df origin{x_, run.style.offset};
    return new KOV2DGeometricTextGP(origin, run.content.text.GetSubString(from, to - from), font_.Get(), run.style);
}

void KOVTextLayout::Add(const Run& run)
{
    const int size = run.content.text.GetLengthInChar();
    const Text text = MakeText(run, 0, size);
    const float width = text->GetWidth();
    // The frame's right margin must fit too. Without wrapping there is room for everything.
    const bool hasRoom = !isWrapped_ || x_ + width + run.margins.right <= data_.wrappingWidth + Tolerance;
    // An empty run isn't broken, even where it has no room.
    if (!hasRoom && size > 0) return Wrap(run, *text);
    AddText(run, text, run.length);

    // Where a run that shows nothing ends a frame, the frame ends before it.
    const bool isFramed = run.frame != 0, isOpen = frameRun_.isOpen;
    // Which runs a frame encloses depends on the version: with wrapping those that have
    // characters, later without it those whose text isn't empty, and before that also empty ones
    // in an open frame.
    const bool takesPart = isWrapped_ ? (isFramed || isOpen) && size > 0
                           : data_.version >= KOVSince::EmptyRunsUnframed
                               ? (isFramed || isOpen) && !run.isEmpty
                               : isOpen || (isFramed && !(run.endsLine && size <= 1));
    if (takesPart) {
        ExtendFrame(run, *text);
        if (run.frame < 0) CloseFrame(run);
    }
    // Has to come before Advance, since the line starts at the pen position of the text.
    Decorate(run.group, run.style, x_, width);
    // Behind blanks and tabs that have no room, what shows nothing doesn't make the line longer.
    if (hasRoom) Advance(run, width + (run.frame < 0 ? run.margins.right : 0));
}

/// Breaks a run that doesn't fit: first where its words end, else between any characters, so that each line takes as
/// much as it can.
void KOVTextLayout::Wrap(const Run& run, const KOV2DGeometricTextGP& whole)
{
    // Counts the primitives that the text should have: it starts with the number of groups, and
    // grows with each wrapped run and each line at characters. In some versions FinishLine picks
    // the line metric by comparing with it.
    ++expected_;
    const std::u16string_view text = run.content.text.GetView();
    const int size = int(text.size());
    const float space = run.style.GetSpacing() * run.style.height;
    // Where each character begins.
    std::vector<float> begins(text.size() + 1);
    // Sums up the advances once, so that measuring a part is a subtraction and not a new text.
    for (int i = 0; i < size; ++i) begins[std::size_t(i + 1)] = begins[std::size_t(i)] + whole.GetAdvance(i, i + 1);
    auto measure = [&](int from, int to) {
        const float advance = begins[std::size_t(to)] - begins[std::size_t(from)];
        // A part that ends inside the run doesn't need the spacing behind its last character. With
        // advances of 5 and a spacing of 1, two of five characters measure 9, but all five 25.
        return from < to && to < size ? advance - space : advance;
    };
    // How many characters end with a part: one that stands for others counts as they do.
    auto countUpTo = [&](int end) { return end == size ? run.length : std::min(end, run.length); };
    // Places what is left of the run on the current line, for callers that have found it to fit or
    // can't break it further.
    auto placeRest = [&](int from, float advance, float decorated) {
        const Text rest = MakeText(run, from, size);
        AddText(run, rest, run.length);
        if (run.frame != 0 && advance > Tolerance) {
            ExtendFrame(run, *rest);
            if (run.frame < 0) CloseFrame(run);
        }
        Decorate(run.group, run.style, x_, decorated);
        Advance(run, advance);
    };
    auto goToNextLine = [&] {
        // Measured before the new line begins, because FinishLine counts from the old line start.
        // The new line leaves room for the left margin of a frame that starts again.
        FinishLine(false);
        NewLine(run.margins.left);
    };

    const float right = run.margins.right, underFrame = run.frame > 0 ? right : 0;
    // From the second line on, only what a line can hold matters, and the word that it ends in.
    auto getReach = [&](int from) {
        // At the start of the run, before a blank, or with a negative spacing, the whole rest is
        // looked at. Elsewhere the search stops soon behind the width, which spares long texts
        // from being searched to the end for every line.
        if (from == 0 || text[std::size_t(from)] == u' ' || space < 0) return size;
        int end = from + 1;
        while (end < size && x_ + measure(from, end) + right <= data_.wrappingWidth + Tolerance) ++end;
        while (end < size && text[std::size_t(end)] == u' ') ++end;
        ++end;
        // Takes one more if the end would part a surrogate pair.
        return std::min(end + KOVIsInsideCharacter(text, end), size);
    };
    // A surrogate pair counts as one character here.
    auto isOneCharacter = [&](int from) { return from + 1 + KOVIsInsideCharacter(text, from + 1) == size; };
    bool isLineEmpty = isLineEmpty_;
    // Each pass either fills the current line or finds that nothing fits and goes to the next.
    // With a width of 10 and characters 3 wide, "ab cd" puts "ab" on the first line, as 6 fits and
    // 15 doesn't, and "cd" on the second; the blank between them is dropped.
    for (int from = 0;;) {
        const KOVListVal<KOVTextBreak> breaks = TruncateStg(
            text.substr(std::size_t(from), std::size_t(getReach(from) - from)), isLineEmpty ? 1 : 0, lastCharacter_);
        const KOVTextBreak* fitting = nullptr;
        for (const KOVTextBreak& each : breaks) {
            // On an empty line the shortest head is taken even if it is too wide. Going to another
            // line wouldn't give it more room, and the loop wouldn't get on.
            const bool mustFit = isLineEmpty && &each == &breaks[breaks.Size()];
            const float end = x_ + measure(from, from + each.headEnd) + right;
            // A head end of 0 is the sign from TruncateStg that nothing can stay here.
            if (each.headEnd == 0 || (end - data_.wrappingWidth > Tolerance && !mustFit)) continue;
            fitting = &each;
            break;
        }

        if (!fitting) {
            // An empty line has nothing to gain from another line, so the run ends here.
            if (isLineEmpty) return;
            // Blanks at the end of a line aren't drawn, also where a run begins with them.
            if (const int blanks = int(std::min(text.find_first_not_of(u' '), text.size())); from == 0 && blanks) {
                from = blanks;
                // Recorded as if the blank had been drawn, since TruncateStg asks what stood
                // before the rest.
                lastCharacter_ = u' ';
                CountBehindLastText(countUpTo(blanks));
            }
            // The frame ends with the line that it began on; what follows opens its own.
            if (frameRun_.isOpen) CloseFrame(run);
            if (from == size) { // nor do they make the line longer, but they part it from what follows
                x_ += measure(0, size);
                return;
            }
            goToNextLine();
            isLineEmpty = true;
            const float width = measure(from, size), advance = width + (run.frame < 0 ? right : 0);
            // If the rest fits now, it is placed whole; else the next pass breaks it, with the
            // line known to be empty.
            if (x_ + advance <= data_.wrappingWidth + Tolerance) return placeRest(from, advance, width);
            continue;
        }

        const Text head = MakeText(run, from, from + fitting->headEnd);
        const float advance = measure(from, from + fitting->headEnd) + right;
        const bool isOnlyBreak = breaks.Size() == 1 && isLineEmpty;
        // Moves past the dropped blanks. The count given with the head covers them as well, so
        // that they aren't lost to the stored text.
        from += fitting->tailStart;
        AddText(run, head, countUpTo(from));
        // Closed on each line, even if the frame stays open in the text, because the rest goes to
        // another line.
        if ((run.frame != 0 && advance > Tolerance) || frameRun_.isOpen) {
            ExtendFrame(run, *head);
            CloseFrame(run);
        }
        // The line at the characters leaves out the right margin, unless the frame goes on behind
        // this run.
        Decorate(run.group, run.style, x_, advance - right + underFrame);
        Advance(run, advance);
        if (from == size) { // blanks that found no room part what follows all the same
            const int blanks = fitting->tailStart - fitting->headEnd;
            if (blanks > 0) lastCharacter_ = u' ';
            // The pen moves, but not the line's width, so that justification doesn't count these
            // blanks.
            x_ += measure(size - blanks, size);
            return;
        }

        goToNextLine();
        isLineEmpty = true;
        const float width = measure(from, size);
        // A single character left over from the one possible break is placed even if it is too
        // wide, as it can't be broken again.
        if (x_ + width + right <= data_.wrappingWidth + Tolerance || (isOnlyBreak && isOneCharacter(from)))
            return placeRest(from, width + right, width + underFrame);
    }
}

// The count is that from the start of the run, not of this part, so later parts of a wrapped run
// pass growing numbers.
void KOVTextLayout::AddText(const Run& run, const Text& text, int characters)
{
    lastText_ = text;
    lastTextIndex_ = placed_.size();
    AddToLine(text, textLook_, run.start + characters);
    characters_ = run.start + characters;
    if (text->GetText().IsEmpty()) {
        // An empty value adds no height to a line that has characters, see FinishLine. One that
        // ends the line or has tabs does count.
        placed_.back().isEmptyValue = !run.endsLine && !run.group.GetParam(PropertyTab);
        return;
    }
    // The next run needs this to know whether it may begin behind a break.
    lastCharacter_ = text->GetText().GetView().back();
    isLineEmpty_ = false;
}

void KOVTextLayout::Advance(const Run& run, float width)
{
    x_ += width;
    Line& line = rep_.lines_.back();
    line.justification = run.justification;
    line.width = std::max(line.width, x_); // a script may end before the one that it stands above or below
}

/// Moves on to the next tab stop of the line; stops stand four heights apart.
void KOVTextLayout::AddTabs(const Run& run, int count)
{
    const float distance = 4 * run.style.height, from = x_;
    // With height 3.5 the stops stand 14 apart: from 20 one tab goes to 28. The small addend
    // counts a pen just short of a stop as standing on it, so 13.9 also goes to 28 and not to 14.
    if (distance > 0) x_ = (std::floor(x_ / distance + 0.01f) + float(count)) * distance;
    Decorate(run.group, run.style, from, x_ - from);
    // For wrapping, a tab parts words as a blank does, and the line no longer counts as empty.
    lastCharacter_ = u' ';
    isLineEmpty_ = false;
}

/// Characters that end a group without being drawn.
void KOVTextLayout::CountBehindLastText(int characters)
{
    // Lines and frames placed after the last text get the same addition, so their counts stay
    // equal to that of the text.
    for (std::size_t i = lastTextIndex_; i < placed_.size(); ++i) placed_[i].characters += characters;
    characters_ += characters;
}

void KOVTextLayout::AddToLine(const KOVGraphicPrimitive_var& primitive, const KOVGraphicAttributeSet& attributes,
                              int characters)
{
    placed_.push_back({primitive, attributes, characters});
}

void KOVTextLayout::Decorate(const KOVDrwTextGroup& group, const KOV2DGeometricTextGP::Style& style, float x,
                             float width)
{
    // In later versions, a text that is a single empty group gets no line.
    if (data_.version >= KOVSince::NothingTakesNoRoom && groups_.Size() == 1 && !group.HasSymbol() &&
        group.GetString().IsEmpty())
        return;
    auto draw = [&](float y) {
        const float line[] = {x, y, x + width, y};
        // Has the count of the primitive before it, as a line stands for no characters.
        AddToLine(new KOV2DLineGP(line, 2), decorationLook_, placed_.back().characters);
        ++expected_;
    };
    const KOVDrwCharacterProperties& look = group.GetCharacterProperties();
    // An underline stays below the baseline under raised characters, and sinks with lowered ones:
    // a height of 7 puts it 2 below in later versions, where older ones use 1. Underline and
    // overline exclude each other, but a strike-through can join either.
    const float height = style.height, offset = style.offset;
    if (look.underline)
        draw(std::min(0.f, offset) - (data_.version >= KOVSince::UnderlineByHeight ? height / 3.5f : 1));
    else if (look.overline)
        draw(offset + height * 8 / 7);
    if (look.strikeThru) draw(offset + height * 0.5f);
}

// --- lines

void KOVTextLayout::NewLine(float x)
{
    // Call FinishLine first: this moves lineStart_, from which the primitives of a line are
    // counted.
    rep_.lines_.emplace_back();
    lineStart_ = placed_.size();
    isLineEmpty_ = true;
    x_ = x;
}

/// Measures what stands on the line, and places it below the one before.
void KOVTextLayout::FinishLine(bool isLastOfText)
{
    Line& line = rep_.lines_.back();
    // MovePlaced relies on these counts to give each primitive its line.
    line.gpCount = int(placed_.size() - lineStart_);
    const int version = data_.version;
    // The choice stays in force for the lines that follow.
    if (version >= KOVSince::ContentMetrics && version < KOVSince::OuterLinesKeepEnds && line.gpCount == expected_)
        lineMetricMode_ = LineMetricContent;

    const bool isFirst = rep_.lines_.size() == 1;
    const auto getRun = [this](std::size_t i) {
        return KOVSysDynamicCast<KOV2DGeometricTextGP>(placed_[i].primitive.GetObject());
    };
    bool hasCharacters = false; // among which empty values take no room
    for (std::size_t i = lineStart_; i < placed_.size(); ++i)
        hasCharacters = hasCharacters || (getRun(i) && !getRun(i)->GetText().IsEmpty());
    Extent extent;
    // Cuts the line down to its capitals and its baseline. Later versions spare the top of the
    // first line and the bottom of the last, where no other line is near.
    auto tighten = [&] {
        if (version < KOVSince::OuterLinesKeepEnds || !isFirst) extent.top = extent.cap;
        if (version < KOVSince::OuterLinesKeepEnds || !isLastOfText) extent.bottom = 0;
    };
    for (std::size_t i = lineStart_; i < placed_.size(); ++i) {
        const KOV2DBoundingBox box = GetRoom(placed_[i].primitive);
        // Taken before empty values are skipped, so they still count for the width.
        rep_.maxLineExtent_ = std::max(rep_.maxLineExtent_, box.xmax);
        const auto* run = getRun(i);
        if (hasCharacters && placed_[i].isEmptyValue) continue;
        if (!run) {
            extent.top = std::max(extent.top, box.ymax);
            extent.bottom = std::min(extent.bottom, box.ymin);
        } else if (lineMetricMode_ == LineMetricOwnBox) { // the last run decides
            extent.top = extent.cap = box.ymax;
            extent.bottom = box.ymin;
        } else {
            // A script counts with the height of the text that it stands in.
            const float offset = run->GetStyle().offset;
            const bool isRaised = offset > RatioTolerance, isLowered = offset < -RatioTolerance;
            // A superscript with a top of 6 and a size factor of 0.6 counts as 10, so scripts
            // don't make lines lower than plain text would.
            const float scale = isRaised ? data_.superscriptSize : isLowered ? data_.subscriptSize : 1;
            const KOV2DGeometricTextGP::UpValues up = run->GetUpValues();
            extent.top = std::max(extent.top, up.top / scale);
            extent.cap = std::max(extent.cap, up.cap / scale);
            extent.bottom = std::min(extent.bottom, up.bottom / scale);
            if (isRaised && (isFirst || lineMetricMode_ == LineMetricFixed))
                extent.superscriptTop = std::max(extent.superscriptTop, box.ymax);
            if (isLowered) extent.subscriptBottom = std::min(extent.subscriptBottom, box.ymin);
        }
        // Done after each primitive, not at the end. Before TightFrames, lines and frames keep the
        // height they add until a later run cuts it down.
        if (lineMetricMode_ == LineMetricTight && (run || version >= KOVSince::TightFrames)) tighten();
    }

    line.top = extent.top;
    line.bottom = extent.bottom;
    PlaceLine(extent);
}

// Sets the baseline of the line just measured, and brings the extents of the whole text up to
// date. Heights are relative to the first baseline, until the position of the text is added to the
// origin.
void KOVTextLayout::PlaceLine(const Extent& extent)
{
    Line& line = rep_.lines_.back();
    const float top = extent.top, bottom = extent.bottom, spacing = data_.lineSpacing;
    const float highest = std::max(extent.superscriptTop, top), lowest = std::min(extent.subscriptBottom, bottom);
    if (rep_.lines_.size() == 1) {
        rep_.firstLineTop_ = top;
        rep_.firstLineCap_ = extent.cap;
        rep_.textBottom_ = bottom;
        highestPoint_ = highest;
        lowestPoint_ = lowest;
    } else if (lineMetricMode_ == LineMetricFixed) {
        // Baselines stand a fixed distance apart, whatever the lines hold. A high later line may
        // therefore rise above the first, so the top has to be compared as well.
        baseline_ -= spacing;
        rep_.firstLineTop_ = std::max(rep_.firstLineTop_, baseline_ + top);
        rep_.textBottom_ = std::min(rep_.textBottom_, baseline_ + bottom);
        highestPoint_ = std::max(highestPoint_, baseline_ + highest);
        lowestPoint_ = std::min(lowestPoint_, baseline_ + lowest);
    } else {
        // The line goes below the descent of the one before. With a top of 5, a bottom of -1, a
        // descent of 1 and a spacing of 2, both the baseline and the bottom of the text sink by 8.
        baseline_ -= top + rep_.lastLineDescent_ + spacing;
        rep_.textBottom_ -= top - bottom + spacing;
        lowestPoint_ = baseline_ + lowest;
    }
    // Kept as a positive depth, for the next line and for ComputeTextBox.
    rep_.lastLineDescent_ = -bottom;
    line.origin.y = rep_.position_.y + baseline_;
}

void KOVTextLayout::ComputeTextBox(float margin)
{
    const float width = isWrapped_ ? data_.wrappingWidth : rep_.maxLineExtent_;
    for (Line& line : rep_.lines_) {
        // A line may end with the room of a frame around nothing, which the text doesn't have.
        const float room = isWrapped_ ? width - line.width : std::max(width - line.width, 0.f);
        line.origin.x = rep_.position_.x;
        if (line.justification == KOVJustifyCenter) line.origin.x += room * 0.5f;
        if (line.justification == KOVJustifyRight) line.origin.x += room;
    }
    // A symbol of a datum and the like has no room for what hangs below or stands above its capitals.
    const bool isTight = data_.annotationKind != KOVKindText;
    const float top = isTight ? rep_.firstLineCap_ : rep_.firstLineTop_;
    // Adding back the last descent gives the baseline of the last line.
    const float bottom = isTight ? rep_.textBottom_ + rep_.lastLineDescent_ : rep_.textBottom_;
    const auto [x, y] = rep_.position_;
    // For a narrow sign the box loses a tenth of the capital height on the right.
    rep_.textBox_ = {x, x + width - (isNarrow_ ? rep_.firstLineCap_ / 10 : 0), y + bottom, y + top};
    rep_.SetBoundingElement(KOVGrowBox(rep_.textBox_, margin));
}

void KOVTextLayout::MovePlaced()
{
    // The primitives were gathered line by line, so one walk over them suffices, as long as the
    // line counts add up to their number.
    auto placed = placed_.begin();
    for (const Line& line : rep_.lines_)
        for (int i = 0; i < line.gpCount; ++i, ++placed) {
            rep_.AddGP(KOVPlacePrimitive(placed->primitive, KOV3x3Matrix::Translation(line.origin.x, line.origin.y)),
                       placed->attributes);
            // Stays in step with AddGP: the entry at an index belongs to the primitive at the same
            // index. AddBoxes therefore comes afterwards, as boxes have no entry.
            rep_.charEnds_.push_back(placed->characters);
        }
}

/// The box that stands in place of the text, and what the text hides.
void KOVTextLayout::AddBoxes(float margin)
{
    KOV2DBoundingBox box = rep_.textBox_;
    // Unlike the text box, this one goes from the lowest to the highest point, including sub- and
    // superscripts.
    box.ymin = rep_.position_.y + lowestPoint_;
    box.ymax = rep_.position_.y + highestPoint_;
    if (data_.textBoxDisplay == KOVShowGlobalBox) {
        // The size before adding is the index of the box, by which it can be found later.
        rep_.boxGP_ = rep_.GetGPSize();
        rep_.AddGP(new KOV2DRectangleGP({box.xmin, box.ymin}, {box.xmax, box.ymax}, false), {});
    }
    if (data_.blankingMode <= 0) return;
    // From mode 2 on the area hides what is behind it, and is larger by the margin; mode 1 gives a
    // plain area of the box's own size.
    const bool hides = data_.blankingMode >= 2;
    if (hides) box = KOVGrowBox(box, margin);
    const float corners[] = {box.xmin, box.ymin, box.xmin, box.ymax, box.xmax, box.ymax, box.xmax, box.ymin};
    KOVGraphicAttributeSet look;
    // Mode 3 uses the back priority, the others the lowest one.
    look.SetVisualPriority(unsigned(data_.blankingMode == 3 ? data_.backPriority : data_.minPriority));
    look.SetZBufferMode(unsigned(data_.zBufferMode));
    if (!hides && decorationLook_.IsHidden()) look.SetHidden(true); // nor is a text picked that isn't seen
    rep_.blankingGP_ = rep_.GetGPSize();
    rep_.AddGP(new KOV2DPolygonGP(corners, 4, hides ? KOV2DPolygonGP::Blanking : KOV2DPolygonGP::Area), look);
}
