/*
 * Checks which weld and roughness symbols a drafting standard offers and how it draws them,
 * depending on its name and version. The tests build a short standard text, read it into data and
 * compare the flattened answers with literals. Because the lists are compared as one string, their
 * order counts as much as their content. The last test also switches the fonts off for one lookup
 * and has to switch them on again.
 */
#include "KOVCheck.h"
#include "KOVDrwFontList.h"
#include "StandardData.h"

namespace {

// The text holds nothing but these two lines, so differences between editions come from name and
// version alone: "ISO" and 229 give "name ISO\nversion 229".
KOVIDftAnnDataFromStd_var GetEdition(const std::string& name, int version)
{
    return ReadStandard("name " + name + "\nversion " + std::to_string(version));
}

// The version is fixed at 270, which leaves the standard's name as the one thing that can change a
// definition.
std::string DefineWeld(const std::string& standard, const char* name)
{
    return Define(GetEdition(standard, 270), &KOVIDftAnnDataFromStd::GetWeldSymbolDefinition, name);
}

TEST(WeldSymbols, AreDrawnByTheStandard)
{
    EXPECT_EQ(DefineWeld("ISO", "VGroove"), "own SYM1.font \uF037");
    EXPECT_EQ(DefineWeld("JIS", "VGroove"), "own SYM2.font \uF037");
    EXPECT_EQ(DefineWeld("ASME", "Scarf"), "own SYM2.font \uF05B");
    // JIS has a definition for Scarf although its symbol list for version 230 below leaves it out,
    // and takes it from another font than its VGroove.
    EXPECT_EQ(DefineWeld("JIS", "Scarf"), "own SYM1.font \uF05B");
    EXPECT_EQ(DefineWeld("JIS", "MeltThrough"), "own QXISO1.otf \uF05A");
    EXPECT_EQ(DefineWeld("ANSI", "Concave"), "own SYM2.font \uF045");
    EXPECT_EQ(DefineWeld("ISO", "Equal"), "own SYM1.font =");
    // The result is S_OK even here, so a caller can tell from the untouched outputs but not from
    // the result.
    EXPECT_EQ(DefineWeld("ISO", "Groove"), "own - -") << "an unknown name changes nothing";

    KOVUnicodeString icon16, icon22;
    for (const auto& [standard, icon] : {std::pair("ANSI", "I_WeldingEdgeAWS"), std::pair("JIS", "I_WeldingEdgeISO")}) {
        // Both icon names are filled in although the answer is KOV_S_NOTHANDLED; that result
        // doesn't mean that the outputs are empty.
        EXPECT_EQ(GetEdition(standard, 1)->GetWeldSymbolIcons("Edge", icon16, icon22), KOV_S_NOTHANDLED);
        EXPECT_EQ(icon16, icon);
        EXPECT_EQ(icon22, icon);
    }
}

TEST(WeldSymbols, DifferByStandardAndVersion)
{
    // The blank at the end is needed, as the rest of each list is appended directly.
    const std::string common = "NoWelding Square VGroove HVGroove ";
    const struct {
        const char* standard;
        int version;
        std::string symbols, contours, letters;
    } cases[] = {
        {"ISO", 229,
         common + "YGroove HYGroove UGroove HUGroove Fillet VFlare HVFlare Spot Back HVOGroove VOGroove Plug BackingMR "
                  "BackingM Recharg VFlareISO Seam Stud Edge EdgeCommon MeltThrough SurfaceJoint InclinedJoint "
                  "Consumable Transparency Overlay EndToEnd",
         "NoWelding Flat Convex Concave Flush Smooth", "NoWelding C F G H M R U P X Equal Perpendicular"},
        {"JIS", 230,
         common + "UGroove HUGroove Fillet CFlange EFlange VFlare HVFlare Spot Back Plug BackingMR BackingM Recharg "
                  "SpotJIS Seam Stud Edge EdgeCommon MeltThrough Consumable Transparency Overlay EndToEnd",
         "NoWelding Flat Convex Concave Smooth", "NoWelding C M R P X Equal Perpendicular"},
        {"ANSI", 230,
         common + "UGroove HUGroove Fillet CFlange EFlange VFlare HVFlare Spot Back Plug Recharg Seam Scarf Stud Edge "
                  "EdgeCommon MeltThrough Consumable Transparency Overlay",
         "NoWelding Flat Convex Concave", "NoWelding C M R"},
    };
    for (const auto& expected : cases) {
        const KOVIDftAnnDataFromStd_var data = GetEdition(expected.standard, expected.version);
        EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetWeldSymbolList), expected.symbols);
        EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetWeldContourList), expected.contours);
        EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetWeldLetterList), expected.letters);
    }
    // ISO knows Edge at 209 and EdgeCommon at 210, but not the other one of the two; its list for
    // 229 above holds both.
    for (int version : {209, 210}) {
        const KOVIDftAnnDataFromStd_var data = GetEdition("ISO", version);
        EXPECT_EQ(data->IsWeldSymbol("Edge"), version == 209);
        EXPECT_EQ(data->IsWeldSymbol("EdgeCommon"), version == 210);
        // Contours pass as weld symbols too: Flush stands in ISO's contour list above, not in its
        // symbol list.
        EXPECT_TRUE(data->IsWeldSymbol("Flush"));
        EXPECT_FALSE(data->IsWeldSymbol("<DIAMETER>"));
    }
}

TEST(RoughnessSymbols, DifferByStandardAndVersion)
{
    const std::string american = "<Parallel> <PERPENDICULAR> <X> <M> <C> <R> <P>";
    const std::string predominant = "<PerpPredomDir> <ParallelPredomDir> <CircularToCenter> <AngledPredomDir>";
    const struct {
        const char* standard;
        int version;
        std::string lays, baseLays;
        KOVRawCollint types;
    } cases[] = {
        {"JIS", 260, american + " " + predominant, american, {7, 0, 1, 2, 4, 5, 6, 7, 8, 9}},
        {"ISO", 261, predominant, american, {7, 4, 5, 6, 7, 8, 9}},
        {"ASME", 261, american, "", {7, 0, 1, 2}},
    };
    for (const auto& expected : cases) {
        const KOVIDftAnnDataFromStd_var data = GetEdition(expected.standard, expected.version);
        EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetRoughLaySymbolList), expected.lays);
        EXPECT_EQ(List(data, &KOVIDftAnnDataFromStd::GetRoughBaseLaySymbolList), expected.baseLays);
        // Unlike the lists of names, this one is added to. The 7 put in here stays in front, and
        // JIS then brings a 7 of its own, so duplicates are kept.
        KOVRawCollint types{7};
        EXPECT_EQ(data->GetRoughSymbolTypeList(types), S_OK);
        EXPECT_EQ(types, expected.types) << "behind what was there";
    }
    EXPECT_EQ(List(GetEdition("ANSI", 270), &KOVIDftAnnDataFromStd::GetRoughParameterList), "<RzSubScript> <Sm>");
    Strings parameters;
    GetEdition("ISO", 270)->GetRoughParameterList(parameters);
    // The list counts from 1, so 65 is both its size and its last index. The test stops here on
    // another size, before it reads entries that may not exist.
    ASSERT_EQ(parameters.Size(), 65);
    EXPECT_EQ(parameters[1], "<Rp>");
    EXPECT_EQ(parameters[65], "<Pmq>");
}

TEST(RoughnessSymbols, AreKnownByKeyword)
{
    const KOVIDftAnnDataFromStd_var data =
        ReadStandard("name ISO\nversion 270\nnode EngineeringSymbols Name Position Font Charcode\n"
                     "<SUBSTITUTION> 1 monos.pfb 63\nend");
    const DefinitionOperation definition = &KOVIDftAnnDataFromStd::GetRoughSymbolDefinition;
    EXPECT_TRUE(data->IsRoughSymbol("<Ra>"));
    // A keyword needs its angle brackets and its exact case: neither "Ra" nor "<RA>" passes for
    // "<Ra>".
    EXPECT_FALSE(data->IsRoughSymbol("Ra"));
    EXPECT_FALSE(data->IsRoughSymbol("<RA>"));
    EXPECT_EQ(Define(data, definition, "<Ra>"), "own QXISO1.otf \uF156");
    EXPECT_EQ(Define(data, definition, "<AngledPredomDir>"), "own QXISO1.otf \uF200");
    // An unknown keyword in brackets still gets a font and character to draw, with S_FALSE. A name
    // without brackets is refused and the outputs stay as they were.
    EXPECT_EQ(Define(data, definition, "<RA>"), "unknown SSS4.font ∗");
    EXPECT_EQ(Define(data, definition, "Ra"), "refused - -");

    const KOVCheckLog log;
    EXPECT_FALSE(data->IsRoughSymbol(""));
    EXPECT_FALSE(data->IsWeldSymbol(""));
    // The switch is static and outlives this test, so it must be turned back on before other tests
    // look up symbols.
    KOVDrwFontList::SetAvailable(false);
    EXPECT_EQ(Define(data, definition, "<Ra>"), "unknown monos.pfb ?") << "without fonts, the standard's substitution";
    KOVDrwFontList::SetAvailable(true);
    // The two empty names and the lookup without fonts are reported, three failures together.
    EXPECT_EQ(log.GetFailures().size(), 3u);
}

} // namespace
