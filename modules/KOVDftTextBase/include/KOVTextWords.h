#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwText);

/// Widens a range of characters to the words that it touches: from the first character of the first word to the
/// separator after the last.
void GetWord(const KOVIDrwText_var& text, int& start, int& end);
