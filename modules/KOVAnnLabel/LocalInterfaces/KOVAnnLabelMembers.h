#pragma once
#include "KOVInterface.h"

/// Brings the texts and tables that a label has of its own in line with those that an import leaves to its labels: they
/// know the element that they were made from. Those that lost it go, new elements get copies, and what was changed in
/// the label stays.
void KOVMatchLabelMembers(const KOVBaseUnknown_var& import, const KOVBaseUnknown_var& label);
