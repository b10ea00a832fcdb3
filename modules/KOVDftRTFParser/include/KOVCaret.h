#pragma once
#include "KOVIDrwSubString.h"

class KOVDrwTextGroup;

/// Whether something that is put into a text now goes to a caret. It then looks as was chosen there: `look` is a group
/// that looks so, for the shared header group as it is now.
bool KOVGetCaretLook(const KOVIDrwSubString_var& selection, KOVDrwTextGroup& look);

/// Lets a caret stand behind what was put in place of the selection, so that what comes next goes there. `characters`
/// is the place; a text without a selection is appended to, and has none afterwards.
void KOVMoveCaretBehind(const KOVIDrwSubString_var& selection, int characters);
