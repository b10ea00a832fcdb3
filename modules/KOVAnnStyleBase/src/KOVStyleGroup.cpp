#include "KOVStyleGroup.h"
#include "KOVGetEnv.h"
#include "KOVIDrwStandard.h"

bool KOVFindStyleFrame(const KOVUnicodeString& word, KOVDrwFrameType& type)
{
    static constexpr const char* Frames[] = {
        "None",          "Rectangle", "Square",  "Circle",  "ScoredCircle",    "Diamond",      "Triangle", "RightFlag",
        "LeftFlag",      "BothFlag",  "Oblong",  "Ellipse", "RightOblong",     "LeftOblong",   "Sticking", "Set",
        "Fixed support", "Nota",      "SymPart", "SymSet",  "ScoredRectangle", "Parallelogram"};
    for (int shape = KOVFrameNone; shape <= KOVFrameParallelogram; ++shape) {
        const KOVUnicodeString name = Frames[shape];
        const bool isFixed = shape != KOVFrameNone && word == name + " (fixed)";
        if (word != name && !isFixed) continue;
        type = KOVDrwFrameType(isFixed ? shape + KOVFrameFixed : shape);
        return true;
    }
    return false;
}

bool KOVUsesIsoFont(const KOVIDftStyle_var& style)
{
    constexpr int FirstVersionWithIsoFont = 170;
    static const bool IsSwitchedOff = KOVGetEnv("KOV_NO_DFQXISO_LA");
    const KOVIDrwStandard_var standard = style->GetStandard();
    if (IsSwitchedOff || !standard || style->GetVersion() < FirstVersionWithIsoFont) return false;
    KOVUnicodeString name;
    standard->GetName(name);
    return name != "ASME" && name != "ANSI";
}
