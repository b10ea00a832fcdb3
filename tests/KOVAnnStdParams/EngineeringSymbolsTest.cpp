/*
 * Checks how a drafting standard answers for engineering symbols: definition, icons, and the lists
 * of places where a symbol is offered. Small standards are written as text, read, and asked by
 * keyword; the answer tells a symbol of the standard's own from a built-in one and from an unknown
 * one, for which a substitution stands in. The version decides much of this: at 89 the built-in
 * symbols serve, at 90 the entries are read, and from 180 the columns for the places are taken at
 * their word. Entries are kept after the first question, so a changed standard needs a reset
 * before it answers anew.
 */
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "KOVTrace.h"
#include "StandardData.h"

namespace {

/// A standard with these entries: name, position, font, character, and where the symbol is offered.
KOVIDftAnnDataFromStd_var ReadSymbols(const std::string& header, const std::string& entries)
{
    // The first line after the header names the columns, and the fields of an entry follow that
    // order. An entry may stop early, as those of the substitution do.
    return ReadStandard(header +
                        "\nnode EngineeringSymbols Name Position Font Charcode ToleranceValue DatumReference Notes "
                        "Icon16x16 Icon22x22\n" +
                        entries + "\nend");
}

// Gives status, font and character in one text, such as "own monos.pfb E".
std::string Define(const KOVIDftAnnDataFromStd_var& data, const char* keyword)
{
    return Define(data, &KOVIDftAnnDataFromStd::GetEngSymbolDefinition, keyword);
}

TEST(EngineeringSymbols, OldStandardsHaveTheBuiltInOnes)
{
    const KOVIDftAnnDataFromStd_var ansi = ReadStandard("name ANSI\nversion 89"),
                                    iso = ReadStandard("name ISO\nversion 89");
    EXPECT_EQ(Define(ansi, "<DIAMETER>"), "built-in SYM1.font ⌀");
    EXPECT_EQ(Define(iso, "<DIAMETER>"), "built-in SYM2.font ⌀");
    EXPECT_EQ(Define(iso, "<Unequally>"), "built-in SYM2.font Ⓤ");
    // Keywords are compared with their case, so this one is unknown and gets the asterisk.
    EXPECT_EQ(Define(iso, "<UNEQUALLY>"), "unknown SSS4.font ∗");
    // Three answers tell the cases apart: S_OK for an entry of the standard, KOV_S_NOTHANDLED for
    // a built-in symbol and S_FALSE for an unknown one.
    EXPECT_EQ(iso->CheckEngSymbol("<DIAMETER>"), KOV_S_NOTHANDLED);
    EXPECT_EQ(iso->CheckEngSymbol("<SUBSTITUTION>"), S_FALSE);

    Strings keywords;
    EXPECT_EQ(iso->GetEngSymbolList(keywords), KOV_S_NOTHANDLED);
    // The list counts from 1, so the index 40 below is the last keyword. The size must hold before
    // it is used, hence the ASSERT.
    ASSERT_EQ(keywords.Size(), 40);
    EXPECT_EQ(keywords[1], "<DIAMETER>");
    EXPECT_EQ(keywords[40], "<Unequally>");

    const std::string everywhere = "<DIAMETER> <ENVELOPE> <FREESTATE> <LEASTMATERIAL> <MAXMATERIAL> <PROJTOLZONE> "
                                   "<NOACTUALSIZE> <TANGENTPLANE> ";
    EXPECT_EQ(List(iso, &KOVIDftAnnDataFromStd::GetNotesSymbolList), everywhere + "<ST> <ARROW> <Unequally>");
    // The two standards differ here by <SQUARE> alone, which ISO does not offer.
    EXPECT_EQ(List(ansi, &KOVIDftAnnDataFromStd::GetNotesSymbolList), everywhere + "<SQUARE> <ST> <ARROW> <Unequally>");
}

TEST(EngineeringSymbols, AStandardDefinesItsOwn)
{
    // Each entry is a case of its own: 69 is the letter E, 0 leaves the character to the built-in
    // symbol, 63 is the question mark of the substitution, and the last entry has no character at
    // all.
    const KOVIDftAnnDataFromStd_var data = ReadSymbols("name ISO\nversion 180", R"(
        "<ENVELOPE>"     1 monos.pfb 69 No  Yes No  small large
        "<MAXMATERIAL>"  2 monos.pfb 0  No  No  No  small large
        "<NOFONT>"       3 other.otf 70 Yes No  No  -     -
        "<SUBSTITUTION>" 4 monos.pfb 63
        "<INCOMPLETE>"   5 monos.pfb)");
    const KOVCheckLog log;
    EXPECT_EQ(Define(data, "<ENVELOPE>"), "own monos.pfb E");
    // Counted right after the first lookup, before the later ones can add failures of their own.
    ASSERT_EQ(log.GetFailures().size(), 1u);
    EXPECT_EQ(log.GetFailures()[0].expression, "Pb when retrieving datas from standard");
    EXPECT_EQ(Define(data, "<MAXMATERIAL>"), "built-in SYM2.font Ⓜ") << "whatever font the entry names";
    EXPECT_EQ(Define(data, "<NOFONT>"), "unknown monos.pfb ?") << "no drafting font";
    EXPECT_EQ(Define(data, "<DIAMETER>"), "unknown monos.pfb ?");
    EXPECT_EQ(data->CheckEngSymbol("<ENVELOPE>"), S_OK);
    // The entry counts as known although its font can't be used; the definition above falls back
    // to the substitution all the same.
    EXPECT_EQ(data->CheckEngSymbol("<NOFONT>"), S_OK);
    EXPECT_EQ(data->CheckEngSymbol("<INCOMPLETE>"), S_FALSE);

    // "kept" is the value before the call, so it shows outputs left untouched for an unknown
    // symbol. A dash in the entry gives an empty name, and the entry with character 0 gets the
    // built-in icon in place of its own two.
    const struct {
        const char *keyword, *icon16, *icon22;
        HRESULT answer;
    } icons[] = {{"<ENVELOPE>", "small", "large", S_OK},
                 {"<MAXMATERIAL>", "I_GDT_MaxiMaterial", "I_GDT_MaxiMaterial", KOV_S_NOTHANDLED},
                 {"<NOFONT>", "", "", S_OK},
                 {"<DIAMETER>", "kept", "kept", S_FALSE}};
    for (const auto& expected : icons) {
        KOVUnicodeString icon16("kept"), icon22("kept");
        EXPECT_EQ(data->GetEngSymbolIcons(expected.keyword, icon16, icon22), expected.answer) << expected.keyword;
        EXPECT_EQ(icon16, expected.icon16);
        EXPECT_EQ(icon22, expected.icon22);
    }
    // <NOFONT> is here for its Yes. <MAXMATERIAL> has No in the three columns and yet appears in
    // the three lists, because with character 0 the built-in symbol answers for it.
    EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetToleranceValueSymbolList), "<MAXMATERIAL> <NOFONT>");
    EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetDatumReferenceSymbolList), "<ENVELOPE> <MAXMATERIAL>");
    EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetNotesSymbolList), "<MAXMATERIAL>");
}

TEST(EngineeringSymbols, BeforeVersion180SomeAreOfferedEverywhere)
{
    // No entry asks to be offered anywhere, so whatever is listed below comes from the rule for
    // older versions.
    const char* entries = R"(
        "<SQUARE>"       9 monos.pfb 65 No No No
        "<Reciprocity>"  2 monos.pfb 66 No No No
        "<ENVELOPE>"     1 monos.pfb 67 No No No
        "<POSITION>"     3 monos.pfb 68 No No No
        "<SUBSTITUTION>" 4 monos.pfb 63)";
    const ListOperation list = &KOVIDftAnnDataFromStd::GetToleranceValueSymbolList;
    // <ENVELOPE> is added for both standards, <Reciprocity> for JIS and <SQUARE> for ASME, while
    // <POSITION> stays out. The order is that of the positions: 1 before 2, and 1 before 9.
    EXPECT_EQ(List(ReadSymbols("name JIS\nversion 179", entries), list), "<ENVELOPE> <Reciprocity>");
    EXPECT_EQ(List(ReadSymbols("name ASME\nversion 179", entries), list), "<ENVELOPE> <SQUARE>");
    // The same entries one version later: No now means no, and the list is empty.
    EXPECT_EQ(List(ReadSymbols("name ASME\nversion 180", entries), list), "");
}

TEST(EngineeringSymbols, TheListLeavesOutTheSubstitution)
{
    // Positions 1, 2 and 4 give A, B and C whatever the order of the entries. The substitution at
    // 3 is left out and leaves no gap.
    const KOVIDftAnnDataFromStd_var data = ReadSymbols("name ISO\nversion 90", R"(
        "<C>"            4 monos.pfb 67
        "<SUBSTITUTION>" 3 monos.pfb 0
        "<A>"            1 monos.pfb 65
        "<B>"            2 monos.pfb 66)");
    EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetEngSymbolList), "<A> <B> <C>");
    EXPECT_EQ(Define(data, "<D>"), "unknown SSS4.font ∗") << "without a character it is an asterisk";

    // Two entries share position 0, and positions 1 and 2 are free. The list must still be dense,
    // with <C> first and then 3 and 4.
    const KOVIDftAnnDataFromStd_var withHoles = ReadSymbols("name ISO\nversion 90", R"(
        "<SUBSTITUTION>" 0 monos.pfb 63
        "<A>"            3 monos.pfb 65
        "<B>"            4 monos.pfb 66
        "<C>"            0 monos.pfb 67)");
    Strings keywords;
    EXPECT_EQ(withHoles->GetEngSymbolList(keywords), S_OK);
    EXPECT_EQ(keywords, (Strings{"<C>", "<A>", "<B>"}));
}

TEST(EngineeringSymbols, HaveNoCharactersThatTextsCantHold)
{
    // 65601 is 65536 + 65, so cut to 16 bits it would turn into the letter A. It has to be
    // refused: the known keyword falls back to the built-in symbol, the other to the substitution.
    const KOVIDftAnnDataFromStd_var data = ReadSymbols("name ISO\nversion 270", R"(
        "<DIAMETER>"     1 monos.pfb 65601
        "<OWN>"          2 monos.pfb 65601
        "<SUBSTITUTION>" 3 monos.pfb 63)");
    const KOVCheckLog log;
    EXPECT_EQ(Define(data, "<DIAMETER>"), "built-in SYM2.font ⌀");
    EXPECT_EQ(Define(data, "<OWN>"), "unknown monos.pfb ?");
    EXPECT_FALSE(log.GetFailures().empty());
}

TEST(EngineeringSymbols, WhatIsMissingIsReportedAndAnAsteriskStandsIn)
{
    KOVCheckLog log;
    // Joins the failures since the last call and clears the log, so every expectation below sees
    // just what its own steps caused.
    auto reported = [&] {
        std::string all;
        for (const KOVFailedCheck& failure : log.GetFailures()) all += failure.kind + failure.expression + "; ";
        log.Clear();
        return all;
    };
    const KOVIDftAnnDataFromStd_var bare = ReadStandard("name ISO\nversion 270");
    EXPECT_EQ(Define(bare, "<DIAMETER>"), "unknown SSS4.font ∗");
    // At this version the built-in symbols no longer stand in for a missing node, so both the node
    // and the substitution are reported.
    EXPECT_EQ(reported(), "No EngineeringSymbols node found; No SUBSTITUTION Symbol node found; ");
    // A keyword needs its angle brackets. Without them it is refused silently, whereas an empty
    // one is also reported.
    EXPECT_EQ(bare->CheckEngSymbol("DIAMETER"), E_INVALIDARG);
    EXPECT_EQ(reported(), "");
    EXPECT_EQ(bare->CheckEngSymbol(""), E_INVALIDARG);
    EXPECT_EQ(reported(), "BOOL IS FALSE; ");

    const KOVIDftAnnDataFromStd_var strange = ReadStandard("name DIN\nversion 89");
    EXPECT_EQ(strange->GetStandardName(), "ISO");
    EXPECT_EQ(ReadStandard("version 1")->GetStandardName(), "ISO");
    // Two reports in the order of the questions: first the name that isn't known, then the
    // standard without a name. Both go on as ISO.
    EXPECT_EQ(reported(), "WRONG VALUE DINname; BOOL IS FALSE; ");

    KOVDrwFontList::SetAvailable(false);
    // Without the font list not even the asterisk is given.
    EXPECT_EQ(Define(strange, "<DIAMETER>"), "refused - -");
    // The switch is static and outlives this test, so it must be set back for those that follow.
    KOVDrwFontList::SetAvailable(true);
}

/// A standard whose name and version can change.
class ChangingStandard : public KOVDrwStandard {
public:
    using KOVDrwStandard::KOVDrwStandard;
    // Overrides what the text says, so the standard below needs no version line.
    int GetVersion() override { return version; }
    HRESULT GetName(KOVUnicodeString& found) override { return found = name, S_OK; }
    const char* name = "ISO";
    int version = 89;
};

TEST(EngineeringSymbols, AreReadAgainAfterAReset)
{
    const KOVHandle<ChangingStandard> standard(
        new ChangingStandard("name ISO\nnode EngineeringSymbols Name Position "
                             "Font Charcode\n<A> 1 monos.pfb 65\n<SUBSTITUTION> 2 monos.pfb 66\nend"));
    const KOVIDftAnnDataFromStd_var data = standard;
    EXPECT_EQ(data->CheckEngSymbol("<A>"), S_FALSE);
    standard->version = 90;
    // Still the old answer, although version 90 would read the entry: what was found at 89 is kept
    // until the reset.
    EXPECT_EQ(data->CheckEngSymbol("<A>"), S_FALSE);
    EXPECT_EQ(data->ResetHashData(), S_OK);
    EXPECT_EQ(data->CheckEngSymbol("<A>"), S_OK);

    standard->version = 89;
    // Removing the component drops the kept data as well. Back at version 89 the entry is unknown
    // again, this time without a call of ResetHashData.
    EXPECT_EQ(standard->ChangeComponentState(KOVComponentAlive, KOVComponentRemoved, nullptr), S_OK);
    EXPECT_EQ(data->CheckEngSymbol("<A>"), S_FALSE);

    // The whole definition is compared, not the font alone. The name of the standard is kept like
    // its version, so JIS takes effect after the reset.
    const auto getWeldFont = [&data] {
        return Define(data, &KOVIDftAnnDataFromStd::GetWeldSymbolDefinition, "VGroove");
    };
    const std::string before = getWeldFont();
    standard->name = "JIS";
    EXPECT_EQ(getWeldFont(), before);
    EXPECT_EQ(data->ResetHashData(), S_OK);
    EXPECT_NE(getWeldFont(), before);
}

TEST(EngineeringSymbols, AreTraced)
{
    std::string text;
    KOVTrace::Redirect(&text);
    KOVTrace::Activate("Ann_Standard");
    // The handle is a temporary that dies at the end of this statement, so the destructor's line
    // is written while the trace still goes to the text.
    Define(ReadStandard("name ISO\nversion 89"), "<DIAMETER>");
    KOVTrace::Activate("Ann_Standard", false);
    // The trace must let go of the string before it goes out of scope.
    KOVTrace::Redirect(nullptr);
    // Parts of lines are looked for, since the addresses after 0x differ from run to run. Their
    // order is not checked.
    for (const char* line :
         {"KOVDrwStandardExtIDftAnnDataFromStd impl= 0x", "::GetEngSymbolDefinition", "::InitHashData",
          "Standard version is 89. Level is higher than Pesk ? Yes\n", "~KOVDrwStandardExtIDftAnnDataFromStd impl= 0x"})
        EXPECT_NE(text.find(line), text.npos) << line << " in\n" << text;
}

} // namespace
