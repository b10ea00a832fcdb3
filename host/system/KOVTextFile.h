#pragma once
#include "KOVResult.h"
#include "KOVUnicodeString.h"
#include <cstddef>

// Files that are read as text. Whatever ends a line in them, a line feed, a carriage return or both, is read as one
// line feed; a UTF-8 byte-order mark is passed over.

struct KOVTextFile;

/// The mode is "rt". E_FAIL for what is no file or can't be read; an opened file has to be closed.
HRESULT KOVFOpen(const KOVUnicodeString& path, const char* mode, KOVTextFile*& file);
/// In bytes, as the file lies there.
HRESULT KOVFSize(KOVTextFile* file, std::size_t& size);
/// Reads up to and with the next line feed, or as much as the buffer takes before its closing zero; an empty string at
/// the end of the file. E_FAIL when the file can't be read further, and where it holds a zero, which no text does.
HRESULT KOVFGets(char* buffer, int size, KOVTextFile* file);
/// 1 as long as no read has met the end of the file, then 0.
int KOVFEof(KOVTextFile* file);
void KOVFClose(KOVTextFile* file);
