/*
 * Turns the text of a standard into annotation data and flattens the answers of that data into
 * single strings. A test can then compare a whole list or definition with one literal.
 * ReadStandard makes the data, and List and Define call on it the member function they are handed.
 */
#pragma once
#include "KOVDrwStandard.h"
#include "KOVIDftAnnDataFromStd.h"
#include <gtest/gtest.h>

using Strings = KOVListValKOVUnicodeString;
using ListOperation = HRESULT (KOVIDftAnnDataFromStd::*)(Strings&);

/// The data of a drafting standard that consists of this text.
inline KOVIDftAnnDataFromStd_var ReadStandard(const std::string& text)
{
    return KOVDrwStandard_var(new KOVDrwStandard(text));
}

/// The names in one line.
inline std::string List(const KOVIDftAnnDataFromStd_var& data, ListOperation operation)
{
    // This entry would lead the result if the operation added to the list instead of replacing it.
    Strings names{"what was there"};
    EXPECT_EQ((data.Get()->*operation)(names), S_OK);
    std::string all;
    for (const KOVUnicodeString& name : names) all += (all.empty() ? "" : " ") + name.ConvertToUTF8();
    return all;
}

using DefinitionOperation = HRESULT (KOVIDftAnnDataFromStd::*)(const KOVUnicodeString&, KOVUnicodeString&,
                                                               KOVUnicodeString&);

/// The answer, font and character of a symbol in one line.
inline std::string Define(const KOVIDftAnnDataFromStd_var& data, DefinitionOperation operation, const char* name)
{
    // The dashes stay visible in the answer when the operation leaves its outputs alone.
    KOVUnicodeString font("-"), character("-");
    const HRESULT result = (data.Get()->*operation)(name, font, character);
    const char* answer = result == S_OK               ? "own "
                         : result == KOV_S_NOTHANDLED ? "built-in "
                         : result == S_FALSE          ? "unknown "
                                                      : "refused ";
    return answer + font.ConvertToUTF8() + " " + character.ConvertToUTF8();
}
