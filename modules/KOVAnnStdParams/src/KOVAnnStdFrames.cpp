/*
 * Gathers the frames that can be put around a text: first the variable ones from a fixed array,
 * then those that the standard defines in its "Frames" entries. Both go into one table, where
 * KOVFrameFixed is added to the type of the standard's frames to keep them apart from variable
 * ones of the same shape. Two small lookups give the name and the usual margins of a variable
 * type, and answer a number outside the array with a null name and default margins.
 */
#include "KOVAnnStdTables.h"
#include "KOVAnnVariableFrames.h"
#include "KOVCheck.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwStandard.h"

namespace {

/// The frames that follow the text, by their type.
constexpr struct {
    // A row's index is its type number, so "Variable_Square" is type 2; inserting or moving a row
    // renumbers others.
    const char* name;
    KOVFrameMargins margins{};
} VariableFrames[] = {
    {"NoFrame"},
    {"Variable_Rectangle", {2, 2}},
    {"Variable_Square", {2, 0}},
    {"Variable_Circle"},
    {"Variable_ScoredCircle"},
    {"Variable_Diamond"},
    {"Variable_Triangle"},
    {"Variable_RightFlag", {2, 2}},
    {"Variable_LeftFlag", {2, 2}},
    {"Variable_BothFlag", {2, 2}},
    {"Variable_Oblong", {2, 2}},
    {"Variable_Ellipse"},
    {"Variable_RightOblong", {2, 2}},
    {"Variable_LeftOblong", {2, 2}},
    {"Variable_Sticking"},
    {"Variable_Set"},
    {"Variable_FixedSupport"},
    {"Variable_Nota"},
    {"Variable_SymPart"},
    {"Variable_SymSet"},
    {"Variable_ScoredRectangle", {2, 2}},
    {"Variable_Parallelogram"},
};
constexpr int NbVariable = std::size(VariableFrames);

} // namespace

const char* KOVGetVariableFrameName(int type)
{
    return type >= 0 && type < NbVariable ? VariableFrames[type].name : nullptr;
}

KOVFrameMargins KOVGetUsualFrameMargins(int type)
{
    return type >= 0 && type < NbVariable ? VariableFrames[type].margins : KOVFrameMargins{};
}

KOVAnnStdTable<KOVDftFrameDefData> KOVReadFrames(KOVIDrwStandard& standard)
{
    KOVAnnStdTable<KOVDftFrameDefData> table;
    // Variable frames take the positions 1 to 22, each one above its type.
    for (int type = 0; type < NbVariable; ++type)
        table.Insert({VariableFrames[type].name, type, 0, 0, 0, 0, 0, 1, 1, type + 1});

    constexpr int FirstWithPositions = 190;
    const bool hasPositions = standard.GetVersion() >= FirstWithPositions;
    int count = 0;
    standard.GetNumberOfEntries("Frames", count);
    for (int entry = 1; entry <= count; ++entry) {
        KOVDftFrameDefData frame{}; // what the entry doesn't give is 0
        if (Failed(standard.GetStringAttribute("Frames.Name", entry, frame.name))) continue;
        standard.GetIntegerAttribute("Frames.Type", entry, frame.type);
        if (frame.type <= KOVFrameNone || frame.type >= NbVariable) {
            KOVAnnAssert("FRAME WITHOUT SHAPE", frame.name.ConvertToUTF8().c_str());
            continue; // texts with it have the first frame of their type
        }
        frame.type += KOVFrameFixed;
        standard.GetIntegerAttribute("Frames.Behavior", entry, frame.behavior);
        standard.GetDoubleAttribute("Frames.Length", entry, frame.length);
        standard.GetDoubleAttribute("Frames.Height", entry, frame.height);
        standard.GetDoubleAttribute("Frames.Radius", entry, frame.radius);
        standard.GetDoubleAttribute("Frames.Offset", entry, frame.offset);
        standard.GetDoubleAttribute("Frames.VerticalMargin", entry, frame.verticalMargin);
        standard.GetDoubleAttribute("Frames.HorizontalMargin", entry, frame.horizontalMargin);
        // Before version 190 the order of the entries counts: the first gets 0 here and 23 after
        // the shift below.
        frame.position = entry - 1;
        if (hasPositions) {
            // From 190 on an entry that gives no position counts as 0, whatever its entry number
            // is.
            frame.position = 0;
            standard.GetIntegerAttribute("Frames.Pos", entry, frame.position);
        }
        // Puts the standard's frames behind the 22 variable ones, as position 0 becomes 23.
        frame.position += NbVariable + 1;
        table.Insert(frame);
    }
    return table;
}
