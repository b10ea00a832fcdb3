#pragma once
#include "KOVCollections.h"

/// How many rows each piece of a table takes, from the first row on, so that none is higher than a limit. A row that is
/// higher by itself is a piece of its own.
KOVRawCollint KOVPlanPieces(const KOVRawColldouble& heights, double maxHeight);
