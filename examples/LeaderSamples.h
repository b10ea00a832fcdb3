#pragma once
#include "KOVRep.h"

KOV_DECLARE_HANDLE(KOVISpecObject);

/// Every symbol at the ends and on the line of leaders, gaps, and leaders to every frame under two standards, on 420 x
/// 297 millimetres. What has an end symbol is put into the view, which lies at the origin of its sheet; the rest is
/// answered.
KOV2DRep_var MakeLeaderSamples(const KOVISpecObject_var& view);
