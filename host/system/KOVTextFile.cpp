/*
 * Reads a text file through C stdio, opened in binary so that `ReadCharacter` alone decides what
 * ends a line. `KOVFOpen` hands out a `KOVTextFile` that owns the stream, `KOVFGets` takes
 * characters from it, and `KOVFClose` releases both.
 */
#include "KOVTextFile.h"
#include "KOVUnicodeString.h"
#include <cstdio>
#include <filesystem>

struct KOVTextFile {
    std::FILE* const stream;
    const std::size_t size;
    bool isAfterReturn = false; ///< a line feed that follows belongs to the same line end

    int ReadCharacter()
    {
        int character = getc_unlocked(stream);
        // The line feed of a pair is dropped only on the next read, so "a\r\nb" gives a, one line
        // feed and b.
        if (character == '\n' && isAfterReturn) character = getc_unlocked(stream);
        isAfterReturn = character == '\r';
        return isAfterReturn ? '\n' : character;
    }
};

HRESULT KOVFOpen(const KOVUnicodeString& path, const char* mode, KOVTextFile*& file)
{
    const std::string name = path.ConvertToUTF8();
    std::error_code error;
    if (std::string_view(mode) != "rt" || !std::filesystem::is_regular_file(name, error)) return E_FAIL;
    const std::uintmax_t size = std::filesystem::file_size(name, error);
    std::FILE* const stream = error ? nullptr : std::fopen(name.c_str(), "rb");
    if (!stream) return E_FAIL;
    char mark[3];
    // Without a mark these bytes are text, so reading starts over; the rewind also clears the
    // end-of-file state that a file shorter than three bytes has set.
    if (std::fread(mark, 1, 3, stream) != 3 || std::string_view(mark, 3) != "\xEF\xBB\xBF") std::rewind(stream);
    file = new KOVTextFile{stream, std::size_t(size)};
    return S_OK;
}

HRESULT KOVFSize(KOVTextFile* file, std::size_t& size) { return size = file->size, S_OK; }

HRESULT KOVFGets(char* buffer, int size, KOVTextFile* file)
{
    int character = 0;
    for (; size > 1 && character != '\n'; --size) {
        character = file->ReadCharacter();
        if (character == EOF) break;
        if (character == 0) return E_FAIL;
        *buffer++ = char(character);
    }
    *buffer = 0;
    return std::ferror(file->stream) ? E_FAIL : S_OK;
}

int KOVFEof(KOVTextFile* file) { return !std::feof(file->stream); }

void KOVFClose(KOVTextFile* file)
{
    std::fclose(file->stream);
    delete file;
}
