#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwAnnotation);

/// Whether `b` follows `a`: 1 when its position or orientation leads there through any chain of annotations, else 0.
/// Mode 0 also follows leaders; mode 1 answers 2 when it is `a` that follows `b` or what `b` follows. Chains that run
/// in a circle end.
int IsLinkedWithAssocElt(const KOVIDrwAnnotation_var& a, const KOVIDrwAnnotation_var& b, int mode);
