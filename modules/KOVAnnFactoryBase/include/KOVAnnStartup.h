#pragma once
#include "KOVIContainer.h"
#include "KOVISpecObject.h"

/// A new feature from a startup of the catalogs, without father; null, and reported, when it can't be made.
KOVISpecObject_var KOVInstantiateStartup(const KOVIContainer_var& container, const char* type, const char* catalog,
                                         const char* clientId = "");

/// The startup itself; null, and reported, when there is none or it is no kind of that type.
KOVISpecObject_var KOVFindStartup(const char* type, const char* clientId, const char* catalog, const char* kindOf);

/// A new feature for a part of an annotation, such as a leader or a frame: it has black lines, and the interface asked
/// for.
KOVBaseUnknown_var KOVCreateAnnotationPart(const KOVIContainer_var& container, const char* type, const char* catalog,
                                           const IID& interfaceId);
