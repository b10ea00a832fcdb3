#pragma once
#include "KOVRep.h"

/// Every symbol at the ends and on the line of leaders, gaps, and leaders to every frame under two standards. 420 x 297
/// millimetres, from the origin on.
KOV2DRep_var MakeLeaderSamples();
