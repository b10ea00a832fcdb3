#pragma once
#include "KOVInterface.h"

/// Brings the texts and tables that a label has of its own in line with those that an import leaves to its labels: they
/// know the element that they were made from by its name. Those that lost it go, new elements get copies, and what was
/// changed in the label stays.
void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label);

/// Notes that an import takes over what lies in its definition. Labels stay as they are until it has all of it, also
/// when an error came between. So does an import that is a label itself: its elements have no names yet.
void KOVNoteLabelCopying(const KOVBaseUnknown_var& import);
