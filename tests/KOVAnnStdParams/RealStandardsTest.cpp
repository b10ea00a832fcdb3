/*
 * Runs the same checks on four complete standards, loaded by name, to find entries that can't be
 * used. One test follows each listed symbol to its definition and on to a font that can draw it;
 * the other takes each frame name to its type and back.
 */
#include "KOVCheck.h"
#include "KOVFont.h"
#include "StandardData.h"

namespace {

class RealStandards : public testing::TestWithParam<const char*> {
protected:
    // Made anew for each test and standard from the parameter.
    const KOVIDftAnnDataFromStd_var data_ = KOVDrwStandard::Create(GetParam());
};
// The last argument makes the standard's name the end of the test's name.
INSTANTIATE_TEST_SUITE_P(, RealStandards, testing::Values("ISO", "ANSI", "ASME", "JIS"),
                         [](const auto& standard) { return std::string(standard.param); });

/// Whether a drawing shows a character of a font: with lines of its own, or as one that every viewer's font has.
bool IsDrawn(const KOVUnicodeString& font, const KOVUnicodeString& character)
{
    // Just one character may come back, since only the first is looked up below.
    if (!KOVFont::Find(font) || character.GetLengthInChar() != 1) return false;
    const KOVUnicodeChar code = character[0];
    return KOVFont::FindGlyph(code) || code < 0x100 || code == u'\u2126' || code == u'≤' || code == u'≥';
}

TEST_P(RealStandards, DrawEverySymbolThatTheyList)
{
    const KOVCheckLog log;
    // Pairs each list with the operation that defines its names. Symbols, contours and letters of
    // welds share one.
    const std::pair<ListOperation, DefinitionOperation> kinds[] = {
        {&KOVIDftAnnDataFromStd::GetEngSymbolList, &KOVIDftAnnDataFromStd::GetEngSymbolDefinition},
        {&KOVIDftAnnDataFromStd::GetWeldSymbolList, &KOVIDftAnnDataFromStd::GetWeldSymbolDefinition},
        {&KOVIDftAnnDataFromStd::GetWeldContourList, &KOVIDftAnnDataFromStd::GetWeldSymbolDefinition},
        {&KOVIDftAnnDataFromStd::GetWeldLetterList, &KOVIDftAnnDataFromStd::GetWeldSymbolDefinition},
        {&KOVIDftAnnDataFromStd::GetRoughParameterList, &KOVIDftAnnDataFromStd::GetRoughSymbolDefinition},
        {&KOVIDftAnnDataFromStd::GetRoughLaySymbolList, &KOVIDftAnnDataFromStd::GetRoughSymbolDefinition},
    };
    for (const auto& [list, define] : kinds) {
        Strings names;
        // A pointer to a member is applied here, which takes the plain pointer from the handle.
        EXPECT_EQ((data_.Get()->*list)(names), S_OK);
        EXPECT_FALSE(names.IsEmpty());
        for (const KOVUnicodeString& name : names) {
            KOVUnicodeString font, character;
            const HRESULT result = (data_.Get()->*define)(name, font, character);
            EXPECT_TRUE(result == S_OK || result == KOV_S_NOTHANDLED) << "a hole or an unknown symbol";
            EXPECT_TRUE(IsDrawn(font, character)) << name.ConvertToUTF8() << " in " << font.ConvertToUTF8();
        }
    }
    // Looked at last, so that it covers the reading of the standard and every lookup above.
    EXPECT_TRUE(log.GetFailures().empty());
}

TEST_P(RealStandards, ListEveryFrameOnce)
{
    Strings names;
    EXPECT_EQ(data_->GetFrameNameList(names), S_OK);
    // The 22 built-in frames and 21 of the standard.
    EXPECT_EQ(names.Size(), 43);
    for (const KOVUnicodeString& name : names) {
        int type = 0;
        KOVUnicodeString back;
        EXPECT_EQ(data_->GetFrameTypeFromName(name, type), S_OK) << name.ConvertToUTF8();
        EXPECT_EQ(data_->GetFrameNameFromType(type, back), S_OK);
        // A type gives back a single name, so two names with the same type would fail here.
        EXPECT_EQ(back, name);
    }
}

} // namespace
