#pragma once
#include "KOVBaseUnknown.h"
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <map>
#include <string>

// An undo keeps a copy from before the change (`KOVOsmCloningService::SimpleClone`) and writes its values back part by
// part: those of the feature, and of each of its components (`ListComponents`), which the copy has in the same order.
//
//     std::map<std::string, KOVUnicodeString> values = KOVDescribeValues(part);
//     values.merge(KOVDescribeValues(copyOfPart));
//     for (const auto& [name, value] : values) KOVCopyValue(copyOfPart, part, name);
//
// Annotations are drawn anew with the next update, wherever they are shown. Geometry has to be announced for that, as
// after any change of its attributes: `KOVDibVisuEventsToolbox::DispatchModify(part, KOVI2DGeoVisu::ClassId())`.
// Where parts came or went, or the feature names others than before, the copy takes its place.

/// What a feature keeps by itself, as a text under each name: attributes that name nothing, and untyped properties,
/// with its graphic ones. All of them, or those that are meant.
std::map<std::string, KOVUnicodeString> KOVDescribeValues(const KOVBaseUnknown_var& feature,
                                                          bool (*isMeant)(const std::string&) = nullptr);
/// Takes one of these values over from another feature, or takes it away when that has none.
HRESULT KOVCopyValue(const KOVBaseUnknown_var& source, const KOVBaseUnknown_var& target, const std::string& name);
