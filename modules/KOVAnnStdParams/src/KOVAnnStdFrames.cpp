#include "KOVAnnFrameNames.h"
#include "KOVAnnStdTables.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDrwStandard.h"

namespace {

/// The frames that follow the text, by their type.
constexpr const char* VariableFrames[] = {
    "NoFrame",
    "Variable_Rectangle",
    "Variable_Square",
    "Variable_Circle",
    "Variable_ScoredCircle",
    "Variable_Diamond",
    "Variable_Triangle",
    "Variable_RightFlag",
    "Variable_LeftFlag",
    "Variable_BothFlag",
    "Variable_Oblong",
    "Variable_Ellipse",
    "Variable_RightOblong",
    "Variable_LeftOblong",
    "Variable_Sticking",
    "Variable_Set",
    "Variable_FixedSupport",
    "Variable_Nota",
    "Variable_SymPart",
    "Variable_SymSet",
    "Variable_ScoredRectangle",
    "Variable_Parallelogram",
};
constexpr int NbVariable = std::size(VariableFrames);

} // namespace

const char* KOVGetVariableFrameName(int type)
{
    return type >= 0 && type < NbVariable ? VariableFrames[type] : nullptr;
}

KOVAnnStdTable<KOVDftFrameDefData> KOVReadFrames(KOVIDrwStandard& standard)
{
    KOVAnnStdTable<KOVDftFrameDefData> table;
    for (int type = 0; type < NbVariable; ++type)
        table.Insert({VariableFrames[type], type, 0, 0, 0, 0, 0, 1, 1, type + 1});

    constexpr int FirstWithPositions = 190;
    const bool hasPositions = standard.GetVersion() >= FirstWithPositions;
    int count = 0;
    standard.GetNumberOfEntries("Frames", count);
    for (int entry = 1; entry <= count; ++entry) {
        KOVDftFrameDefData frame{}; // what the entry doesn't give is 0
        if (Failed(standard.GetStringAttribute("Frames.Name", entry, frame.name))) continue;
        standard.GetIntegerAttribute("Frames.Type", entry, frame.type);
        frame.type += KOVFrameFixed;
        standard.GetIntegerAttribute("Frames.Behavior", entry, frame.behavior);
        standard.GetDoubleAttribute("Frames.Length", entry, frame.length);
        standard.GetDoubleAttribute("Frames.Height", entry, frame.height);
        standard.GetDoubleAttribute("Frames.Radius", entry, frame.radius);
        standard.GetDoubleAttribute("Frames.Offset", entry, frame.offset);
        standard.GetDoubleAttribute("Frames.VerticalMargin", entry, frame.verticalMargin);
        standard.GetDoubleAttribute("Frames.HorizontalMargin", entry, frame.horizontalMargin);
        frame.position = entry - 1;
        if (hasPositions) {
            frame.position = 0;
            standard.GetIntegerAttribute("Frames.Pos", entry, frame.position);
        }
        frame.position += NbVariable + 1;
        table.Insert(frame);
    }
    return table;
}
