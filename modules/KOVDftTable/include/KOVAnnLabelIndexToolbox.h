#pragma once
#include "KOVDrwTableDefinitions.h"
#include "KOVUnicodeString.h"

/// The labels that the rows and columns of a table go by, and the numbers that they stand for, counted from 1. A label
/// of letters repeats one letter: after Z come AA, BB and so on.
class KOVAnnLabelIndexToolbox {
public:
    /// 0 to 25 for a Latin letter, small or capital, full-width ones included; -1 for any other character.
    static int GetAlphabetIndex(KOVUnicodeChar character);
    /// An index below 1 counts as 1.
    static KOVUnicodeString IndexToLabel(int index, KOVReferenceType type);
    /// Whether a user may have meant the label: letters of any case and width will do, and so does no label at all.
    static bool IsValidLabel(const KOVUnicodeString& label, KOVReferenceType type);
    /// 1 for a label that isn't valid, or empty.
    static int LabelToIndex(const KOVUnicodeString& label, KOVReferenceType type);
};
