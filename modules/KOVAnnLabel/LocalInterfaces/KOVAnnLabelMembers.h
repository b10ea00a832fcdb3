#pragma once
#include "KOVInterface.h"

// Texts and tables of a definition that can be picked in its labels: each label has copies of its own, which know the
// element that they were made from.

/// Brings the copies in a label in line with an import: those that lost their element go, new elements get copies. What
/// was modified in the label stays.
void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label);

/// Deletes the copies in a label.
void KOVRemoveLabelMembers(const KOVBaseUnknown_var& label);
