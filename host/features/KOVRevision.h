#pragma once
#include "KOVBaseUnknown.h"
#include <cstdint>

/// A higher number after each change of a feature, of its components, or of what it depends on: while it stays, what
/// was computed of the feature holds. 0 for what is no feature.
std::uint64_t KOVGetRevision(const KOVBaseUnknown_var& object);
/// The highest number up to now.
std::uint64_t KOVGetLastRevision();
