#pragma once
#include "KOVIDrwText.h"
#include "KOVUnicodeString.h"
#include <gtest/gtest.h>
#include <string>

/// The characters of a text, or those of a range.
inline std::string GetString(const KOVIDrwText_var& text, int start = 0, int end = 0)
{
    KOVUnicodeString string;
    EXPECT_EQ(text->GetStringAt(string, start, end), S_OK);
    return string.ConvertToUTF8();
}
