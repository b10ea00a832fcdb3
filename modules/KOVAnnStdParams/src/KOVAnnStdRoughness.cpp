/*
 * Holds the characters of the roughness symbols and makes one lookup table by keyword for
 * parameters and lay symbols together. The table is built from the arrays below on the first call
 * and then shared by all standards, since it depends on none of them. Which symbols a standard
 * offers isn't decided here: the flags in the rows serve the methods that list the arrays, while a
 * lookup finds a keyword whatever its flags are.
 */
#include "KOVAnnStdTables.h"

const KOVAnnStdTable<KOVDftRoughSymbolData>& KOVGetRoughSymbols()
{
    // A local static is initialised once, even when several threads meet here, and the reference
    // handed out stays good until the program ends.
    static const auto symbols = [] {
        KOVAnnStdTable<KOVDftRoughSymbolData> table;
        auto insert = [&](const KOVRoughnessSymbol& symbol) {
            table.Insert({symbol.name, KOVRoughnessFont, KOVUnicodeString(symbol.codePoint)});
        };
        for (const KOVRoughnessSymbol& symbol : KOVRoughParameters) insert(symbol);
        // "<R>" stands in both arrays with the same character, 0xF192, and one font serves all
        // rows, so it is drawn alike whichever row is found.
        for (const KOVRoughnessSymbol& symbol : KOVRoughLays) insert(symbol);
        return table;
    }();
    return symbols;
}

// GetRoughParameterList keeps the order of these rows, which isn't that of the characters: "<R>"
// with 0xF192 stands between 0xF15E and 0xF15F. The last two rows, "<RzSubScript>" and "<Sm>",
// have the opposite flags of all the others.
const KOVRoughnessSymbol KOVRoughParameters[] = {
    {0xF151, "<Rp>", {true, false, true}},      {0xF152, "<Rv>", {true, false, true}},
    {0xF153, "<Rz>", {true, false, true}},      {0xF154, "<Rc>", {true, false, true}},
    {0xF155, "<Rt>", {true, false, true}},      {0xF156, "<Ra>", {true, false, true}},
    {0xF157, "<Rq>", {true, false, true}},      {0xF158, "<Rsk>", {true, false, true}},
    {0xF159, "<Rku>", {true, false, true}},     {0xF15A, "<RSm>", {true, false, true}},
    {0xF15B, "<RTriq>", {true, false, true}},   {0xF15C, "<Rmrc>", {true, false, true}},
    {0xF15D, "<RDeltac>", {true, false, true}}, {0xF15E, "<Rmr>", {true, false, true}},
    {0xF192, "<R>", {true, false, true}},       {0xF15F, "<Rx>", {true, false, true}},
    {0xF160, "<AR>", {true, false, true}},      {0xF161, "<Rk>", {true, false, true}},
    {0xF162, "<RPk>", {true, false, true}},     {0xF163, "<Rvk>", {true, false, true}},
    {0xF164, "<Mr1>", {true, false, true}},     {0xF165, "<Mr2>", {true, false, true}},
    {0xF166, "<Rke>", {true, false, true}},     {0xF167, "<RPke>", {true, false, true}},
    {0xF168, "<Rvke>", {true, false, true}},    {0xF169, "<Mr1e>", {true, false, true}},
    {0xF16A, "<Mr2e>", {true, false, true}},    {0xF16B, "<Rpq>", {true, false, true}},
    {0xF16C, "<Rvq>", {true, false, true}},     {0xF16D, "<Rmq>", {true, false, true}},
    {0xF16E, "<Wp>", {true, false, true}},      {0xF16F, "<Wv>", {true, false, true}},
    {0xF170, "<Wz>", {true, false, true}},      {0xF171, "<Wc>", {true, false, true}},
    {0xF172, "<Wt>", {true, false, true}},      {0xF173, "<Wa>", {true, false, true}},
    {0xF174, "<Wq>", {true, false, true}},      {0xF175, "<Wsk>", {true, false, true}},
    {0xF176, "<Wku>", {true, false, true}},     {0xF177, "<WSm>", {true, false, true}},
    {0xF178, "<WTriq>", {true, false, true}},   {0xF179, "<Wmrc>", {true, false, true}},
    {0xF17A, "<WDeltac>", {true, false, true}}, {0xF17B, "<Wmr>", {true, false, true}},
    {0xF193, "<W>", {true, false, true}},       {0xF17C, "<Wx>", {true, false, true}},
    {0xF17D, "<AW>", {true, false, true}},      {0xF17E, "<Wte>", {true, false, true}},
    {0xF17F, "<Pp>", {true, false, true}},      {0xF180, "<Pv>", {true, false, true}},
    {0xF181, "<Pz>", {true, false, true}},      {0xF182, "<Pc>", {true, false, true}},
    {0xF183, "<Pt>", {true, false, true}},      {0xF184, "<Pa>", {true, false, true}},
    {0xF185, "<Pq>", {true, false, true}},      {0xF186, "<Psk>", {true, false, true}},
    {0xF187, "<Pku>", {true, false, true}},     {0xF188, "<PSm>", {true, false, true}},
    {0xF189, "<Ptriq>", {true, false, true}},   {0xF18A, "<Pmrc>", {true, false, true}},
    {0xF18B, "<Pdeltac>", {true, false, true}}, {0xF18C, "<Pmr>", {true, false, true}},
    {0xF18D, "<Ppq>", {true, false, true}},     {0xF18E, "<Pvq>", {true, false, true}},
    {0xF18F, "<Pmq>", {true, false, true}},     {0xF190, "<RzSubScript>", {false, true, false}},
    {0xF191, "<Sm>", {false, true, false}},
};

// The first seven rows have just the second flag set, the last four just the other two.
// GetRoughLaySymbolList looks at availability.ansi besides asking the edition, so changing that
// flag also alters the lists of other standards through version 260.
const KOVRoughnessSymbol KOVRoughLays[] = {
    {0xF13C, "<Parallel>", {false, true, false}},
    {0x22A5, "<PERPENDICULAR>", {false, true, false}},
    {0x0058, "<X>", {false, true, false}},
    {0x004D, "<M>", {false, true, false}},
    {0x0043, "<C>", {false, true, false}},
    {0xF192, "<R>", {false, true, false}},
    {0x0050, "<P>", {false, true, false}},
    {0xF19D, "<PerpPredomDir>", {true, false, true}},
    {0xF19E, "<ParallelPredomDir>", {true, false, true}},
    {0xF19F, "<CircularToCenter>", {true, false, true}},
    {0xF200, "<AngledPredomDir>", {true, false, true}},
};

// These have the keywords and characters of the first seven rows above, with the opposite flags.
// They aren't inserted in the lookup table, so a keyword added here alone would be listed but not
// found.
const KOVRoughnessSymbol KOVRoughBaseLays[] = {
    {0xF13C, "<Parallel>", {true, false, true}}, {0x22A5, "<PERPENDICULAR>", {true, false, true}},
    {0x0058, "<X>", {true, false, true}},        {0x004D, "<M>", {true, false, true}},
    {0x0043, "<C>", {true, false, true}},        {0xF192, "<R>", {true, false, true}},
    {0x0050, "<P>", {true, false, true}},
};
