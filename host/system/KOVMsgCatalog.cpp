/*
 * Looks the key up line by line in the catalog's host text and gives the default when no line has
 * it.
 */
#include "KOVMsgCatalog.h"
#include "KOVHostData.h"

KOVUnicodeString KOVMsgCatalog::BuildMessage(const char* catalog, const char* key, const char* defaultText)
{
    std::string_view text = KOVGetHostText("messages/" + std::string(catalog) + ".txt"), line;
    while (KOVReadHostLine(text, line))
        if (KOVReadHostWord(line) == key) return std::string(KOVReadHostWord(line));
    return defaultText;
}
