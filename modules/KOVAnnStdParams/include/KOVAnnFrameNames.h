#pragma once

/// What every drafting standard calls a frame that follows its text, as "Variable_Circle", or "NoFrame"; null for
/// another type.
const char* KOVGetVariableFrameName(int type);
