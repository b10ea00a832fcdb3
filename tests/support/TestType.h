#pragma once
#include "KOVBinding.h"
#include "KOVFeatureType.h"

/// Fakes get a feature type of their own, below the real one, so that the other tests of the program keep what the
/// library has for that:
///
///     KOV_TEST_TYPE(SilentText, "DrwText")
///     KOV_BOA(KOVIDrwText, Silence, SilentText)
///
/// The type lies in "DraftCatalog.feat". Its name, the constant, also holds that of the file, so that two files may use
/// the same one; it stands above what uses it.
#define KOV_TEST_TYPE(Name, Parent)                                                                                    \
    namespace {                                                                                                        \
    constexpr const char* Name = #Name "@" __FILE_NAME__;                                                              \
    [[maybe_unused]] const bool KOV_JOIN(Name, Added) =                                                                \
        (KOVFeatureType::AddTypes("DraftCatalog.feat", "type " #Name "@" __FILE_NAME__ " : " Parent), true);           \
    }
