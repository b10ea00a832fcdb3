#pragma once
#include "KOVISpecObject.h"

/// Fills a view with texts: how characters, lines and frames of all kinds are drawn.
void MakeTextSamples(const KOVISpecObject_var& view);
