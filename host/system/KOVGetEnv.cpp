#include "KOVGetEnv.h"
#include <cstdlib>

const char* KOVGetEnv(const char* name) { return std::getenv(name); }
