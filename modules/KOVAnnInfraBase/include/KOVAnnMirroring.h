#pragma once
#include "KOVInterface.h"

KOV_DECLARE_HANDLE(KOVIDrwText);

/// How a text is drawn in its view or symbol, so that it stays legible on the sheet: its angle (radians) and its
/// mirroring, where 2 and 3 turn the text's own x axis around. `reference` says what the angle is measured from, as
/// in `KOVIDrwAnnotationComponent`.
HRESULT KOVComputeMirrorAndAngle(const KOVIDrwText_var& text, bool autoFlip, int mirrorMode, float angle, int reference,
                                 int version, int& drawnMirrorMode, float& drawnAngle);
