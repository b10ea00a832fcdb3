/*
 * Asks annotation editors what they permit for leaders, symbols and application zones, and
 * compares the answers as one value. Ask puts the questions in a fixed order and gathers them in
 * Rights. The application's refusals come from an extension that a test adds to a symbol and
 * removes again, so the same editor is asked before and after.
 */
#include "KOVCheck.h"
#include "KOVEDrwAnnotationEditor.h"
#include "KOVIAnnExtensionBehavior.h"
#include "KOVIOsmExtendable.h"
#include "StubKOVIDftAnnotationAppExtension.h"
#include "TestDrawing.h"

KOV_TEST_TYPE(SymbolType, "AnnCalloutSymbol")
KOV_TEST_TYPE(ApplicationType, "DrwParmLink")

namespace {

/// Refuses a second leader, the removal of any, one symbol and two zones.
class Application : public StubKOVIDftAnnotationAppExtension<> {
public:
    using StubKOVIDftAnnotationAppExtension::StubKOVIDftAnnotationAppExtension;
    // Index 1 passes and 2 doesn't, matching the two indexes that Ask tries.
    bool IsAddLeaderAllowed(const KOVIDftLeader_var&, int index) override { return index != 2; }
    bool IsLeaderSymbolAllowed(const KOVIDftLeader_var&, int symbol) override { return symbol != 32; }
    // Zones 0 and 4 are refused, 0 through the first operand.
    bool IsApplicationZoneAllowed(const KOVIDftLeader_var&, int zone) override { return zone && zone != 4; }
};

class Extendable : public KOVIAnnExtensionBehavior {
public:
    using KOVIAnnExtensionBehavior::KOVIAnnExtensionBehavior;
    bool AreExtensionsAllowed() override { return true; }
};

// The order counts, as the lists are compared entry by entry.
const KOVRawCollint Symbols = {0, 14, 15, 16, 17, 32, 18, 19, 20, 21, 22, 23, 24, 25, 30, 31, 1, 2};
const KOVRawCollint Zones = {0, 1, 2, 3, 4, 5, 6, 7, 8};

/// What an editor answers, in the order of its operations.
struct Rights {
    bool firstLeader, secondLeader, removal;
    HRESULT result;
    KOVRawCollint symbols, zones;
    bool operator==(const Rights&) const = default;
};

Rights Ask(const KOVIDrwAnnotationEditor_var& editor)
{
    EXPECT_FALSE(editor->IsFrameFillAuthorized() || editor->IsFrameMarginAuthorized());
    // The lists start with 99, a value in neither Symbols nor Zones, so a call that left them
    // alone or merely appended would show.
    Rights rights{editor->IsAddLeaderAuthorized(nullptr, 1),
                  editor->IsAddLeaderAuthorized(nullptr, 2),
                  editor->IsRemoveLeaderAuthorized(nullptr),
                  S_OK,
                  {99},
                  {99}};
    rights.result = editor->GetAuthorizedLeaderSymbols(nullptr, rights.symbols);
    EXPECT_EQ(editor->GetAuthorizedApplicationZones(nullptr, rights.zones), rights.result);
    return rights;
}

class Editor : public TestDrawing {};

TEST_F(Editor, AllowsAllButWhatTheApplicationRefuses)
{
    const KOVISpecObject_var symbol = Make(SymbolType);
    const KOVIOsmExtendable_var extendable = symbol;
    EXPECT_EQ(Ask(symbol), (Rights{true, true, true, S_OK, Symbols, Zones}));

    const KOVISpecObject_var application = Make(ApplicationType), other = Make("DifLine");
    extendable->AddExtension(application);
    KOVRawCollint symbols = Symbols, zones = Zones;
    symbols.RemoveValue(32);
    zones.RemoveValue(4);
    zones.RemoveValue(0);
    EXPECT_EQ(Ask(symbol), (Rights{true, false, false, S_OK, symbols, zones}));

    // The lists come back full although the calls fail, so a caller has to look at the result
    // first.
    const Rights refused{false, false, false, E_FAIL, Symbols, Zones};
    extendable->AddExtension(other);
    EXPECT_EQ(Ask(symbol), refused) << "of two applications none is asked";
    extendable->RemoveExtension(application);
    EXPECT_EQ(Ask(symbol), refused) << "the application has no say in annotations";
}

TEST_F(Editor, HasNoApplicationZonesForWeldingSymbols)
{
    const KOVISpecObject_var welding = Make("DrwWelding");
    // Having no zones isn't a failure: the result is S_OK and the 99 is cleared away.
    EXPECT_EQ(Ask(welding), (Rights{true, true, true, S_OK, Symbols, {}}));
}

TEST_F(Editor, AllowsAllWhereNoApplicationCanBe)
{
    const KOVCheckLog log;
    const KOVIDrwAnnotationEditor_var plain(new KOVEDrwAnnotationEditor(nullptr));
    EXPECT_EQ(Ask(plain), (Rights{true, true, true, E_UNEXPECTED, Symbols, Zones}));
    // As many as Ask has questions about leaders: two additions, the removal, the symbols and the
    // zones.
    EXPECT_EQ(log.GetFailures().size(), 5u);
}

} // namespace

// SymbolType must allow extensions for AddExtension to have an effect on the answers.
KOV_BOA(KOVIDftAnnotationAppExtension, Application, ApplicationType)
KOV_BOA(KOVIAnnExtensionBehavior, Extendable, SymbolType)
