/*
 * Asks the dynamic loader which library contains this very function and searches beside it, so
 * moving the function to another library moves the search; `path` changes only on success.
 */
#include "KOVImagePath.h"
#include "KOVUnicodeString.h"
#include <dlfcn.h>
#include <filesystem>

HRESULT KOVGetImagePathName(const char* file, KOVUnicodeString& path)
{
    Dl_info library{};
    if (!dladdr(reinterpret_cast<void*>(&KOVGetImagePathName), &library)) return E_FAIL;
    const std::filesystem::path found = std::filesystem::path(library.dli_fname).parent_path() / "images" / file;
    std::error_code error;
    if (!std::filesystem::is_regular_file(found, error)) return E_FAIL;
    path = KOVUnicodeString(found.string().c_str());
    return S_OK;
}
