#pragma once

// Frames that follow their text, which are the same in every drafting standard.

/// The standards' name of a type of frame, as "Variable_Circle", or "NoFrame"; null for a type of fixed size.
const char* KOVGetVariableFrameName(int type);

struct KOVFrameMargins {
    double vertical, horizontal;
};
/// The space that a frame leaves around its text unless it has margins of its own.
KOVFrameMargins KOVGetUsualFrameMargins(int type);
