#pragma once

/// Text of an environment variable, or null; a switch counts as set when its variable exists, whatever its value.
const char* KOVGetEnv(const char* name);
