#pragma once
#include "KOVBaseUnknown.h"
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <map>
#include <string>

/// What a feature keeps by itself, as a text under each name: attributes that name nothing, and untyped properties,
/// with its graphic ones. All of them, or those that are meant.
std::map<std::string, KOVUnicodeString> KOVDescribeValues(const KOVBaseUnknown_var& feature,
                                                          bool (*isMeant)(const std::string&) = nullptr);
/// Takes one of these values over from another feature, or takes it away when that has none.
HRESULT KOVCopyValue(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target, const std::string& name);
