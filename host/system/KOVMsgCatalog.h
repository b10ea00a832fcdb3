#pragma once
#include "KOVUnicodeString.h"

/// Texts for people, by catalog and key; a catalog is a file of lines `Key "text"` under host/data/messages.
class KOVMsgCatalog {
public:
    /// The text; the default when the catalog has no such key.
    static KOVUnicodeString BuildMessage(const char* catalog, const char* key, const char* defaultText = "");
};
