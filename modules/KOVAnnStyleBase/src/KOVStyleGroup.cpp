#include "KOVStyleGroup.h"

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
