#pragma once
#include "KOVResult.h"
#include "KOVUnicodeString.h"

/// Finds one of the application's pictures by the name of its file; E_FAIL when there is none. They lie in the folder
/// "images" beside the host's library.
HRESULT KOVGetImagePathName(const char* file, KOVUnicodeString& path);
