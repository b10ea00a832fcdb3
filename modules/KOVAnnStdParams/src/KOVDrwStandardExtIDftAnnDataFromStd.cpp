/*
 * Answers questions about the symbols and frames of a drafting standard. Three tables, for
 * engineering symbols, welds and frames, are filled by the first call that needs them and kept
 * until ResetHashData or a change of component state drops them; roughness symbols come from one
 * table common to all standards. Definitions and icons are looked up in these tables, while the
 * lists of weld and roughness symbols run over the built-in rows and filter them by edition. Name
 * and version are asked of the standard anew on each use and aren't kept with the tables.
 */
#include "KOVAnnStdTables.h"
#include "KOVBinding.h"
#include "KOVCheck.h"
#include "KOVDibInstCount.h"
#include "KOVDrwFontList.h"
#include "KOVDrwTextDefinitions.h"
#include "KOVIDftAnnDataFromStd.h"
#include "KOVIDrwStandard.h"
#include "KOVTracedObject.h"
#include <algorithm>
#include <optional>

namespace {

const KOVTrace Trace("Ann_Standard", "Traces to follow annotations standard access");
KOVDibInstCount Instances("KOVDrwStandardExtIDftAnnDataFromStd");

/// Names the operation and the standard in the trace.
class TracedCall {
public:
    // standard_ has to be declared before scope_: members are initialised in the order of
    // declaration, and the scope's text is made from standard_.
    TracedCall(const char* label, KOVBaseUnknown* standard)
        : standard_(Trace, standard), scope_(Trace, label, "name=%s @=%X\n", standard_.Name(), standard_.Address())
    {
    }

private:
    const KOVTracedObject standard_;
    const KOVDibTraAutoInOutAndIndent scope_;
};

bool IsKeyword(const KOVUnicodeString& text)
{
    // The check for an empty text comes first, as both index expressions need at least one
    // character.
    return KOVCheckTrue(!text.IsEmpty()) && text[0] == u'<' && text[text.GetLengthInChar() - 1] == u'>';
}

bool IsValidFont(const KOVUnicodeString& font)
{
    if (font.IsEmpty()) return KOVCheckMessage("Invalid font name");
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return KOVCheckPointer(fonts) && fonts->Index(font) >= 0;
}

// KOV_S_NOTHANDLED isn't a failure: the symbol was found, and the code only tells that it comes
// from the built-in rows.
HRESULT GetAnswer(const KOVDftEngSymbolData& symbol) { return symbol.isBuiltIn ? KOV_S_NOTHANDLED : S_OK; }

/// Hands out how a symbol is drawn.
template <class Symbol> void Define(const Symbol& symbol, KOVUnicodeString& font, KOVUnicodeString& character)
{
    font = symbol.font;
    character = symbol.character;
}

/// The last version in which all standards offer the lay symbols and the types of roughness that the American ones do.
constexpr int LastWithAmericanRoughness = 260;

/// Reads the standard once for each kind of data, when it is first asked for, and answers from these tables.
class KOVDrwStandardExtIDftAnnDataFromStd : public KOVIDftAnnDataFromStd {
public:
    explicit KOVDrwStandardExtIDftAnnDataFromStd(KOVBaseUnknown* standard) : KOVIDftAnnDataFromStd(standard)
    {
        // The count changes before the trace, so the printed number includes this object.
        if (counted_) ++Instances;
        TraceLife("KOVDrwStandardExtIDftAnnDataFromStd");
    }
    ~KOVDrwStandardExtIDftAnnDataFromStd() override
    {
        if (counted_) --Instances;
        TraceLife("~KOVDrwStandardExtIDftAnnDataFromStd");
    }

    KOVUnicodeString GetStandardName() override;
    int GetStandardVersion() override;
    HRESULT ResetHashData() override;
    HRESULT ChangeComponentState(KOVComponentState from, KOVComponentState to, void* context) override
    {
        // Drops the tables before the base class handles the change, whatever the two states are,
        // so the next question reads the standard again.
        ResetHashData();
        return KOVIDftAnnDataFromStd::ChangeComponentState(from, to, context);
    }

    HRESULT CheckEngSymbol(const KOVUnicodeString& keyword) override;
    HRESULT GetEngSymbolDefinition(const KOVUnicodeString& keyword, KOVUnicodeString& font,
                                   KOVUnicodeString& character) override;
    HRESULT GetEngSymbolList(KOVListValKOVUnicodeString& keywords) override;
    HRESULT GetEngSymbolIcons(const KOVUnicodeString& keyword, KOVUnicodeString& icon16,
                              KOVUnicodeString& icon22) override;
    HRESULT GetToleranceValueSymbolList(KOVListValKOVUnicodeString& keywords) override
    {
        return ListSymbols(&KOVDftEngSymbolData::toleranceValue, keywords);
    }
    HRESULT GetDatumReferenceSymbolList(KOVListValKOVUnicodeString& keywords) override
    {
        return ListSymbols(&KOVDftEngSymbolData::datumReference, keywords);
    }
    HRESULT GetNotesSymbolList(KOVListValKOVUnicodeString& keywords) override
    {
        return ListSymbols(&KOVDftEngSymbolData::notes, keywords);
    }

    bool IsWeldSymbol(const KOVUnicodeString& name) override;
    HRESULT GetWeldSymbolDefinition(const KOVUnicodeString& name, KOVUnicodeString& font,
                                    KOVUnicodeString& character) override;
    HRESULT GetWeldSymbolList(KOVListValKOVUnicodeString& names) override
    {
        // From version 230 on these three are no longer listed, though GetWeldSymbolDefinition
        // still knows them.
        return ListOffered(KOVWeldSymbols, names, {"VFlareISO", "SurfaceJoint", "InclinedJoint"});
    }
    HRESULT GetWeldContourList(KOVListValKOVUnicodeString& names) override
    {
        return ListOffered(KOVWeldContours, names, {"Flush"});
    }
    HRESULT GetWeldLetterList(KOVListValKOVUnicodeString& names) override
    {
        return ListOffered(KOVWeldLetters, names, {"F", "G", "H", "U"});
    }
    HRESULT GetWeldSymbolIcons(const KOVUnicodeString& name, KOVUnicodeString& icon16,
                               KOVUnicodeString& icon22) override;

    bool IsRoughSymbol(const KOVUnicodeString& keyword) override;
    HRESULT GetRoughSymbolDefinition(const KOVUnicodeString& keyword, KOVUnicodeString& font,
                                     KOVUnicodeString& character) override;
    HRESULT GetRoughParameterList(KOVListValKOVUnicodeString& keywords) override
    {
        return ListOffered(KOVRoughParameters, keywords);
    }
    HRESULT GetRoughLaySymbolList(KOVListValKOVUnicodeString& keywords) override;
    HRESULT GetRoughBaseLaySymbolList(KOVListValKOVUnicodeString& keywords) override
    {
        return ListOffered(KOVRoughBaseLays, keywords);
    }
    HRESULT GetRoughSymbolTypeList(KOVRawCollint& types) override;

    HRESULT GetFrameTypeFromName(const KOVUnicodeString& name, int& type) override;
    HRESULT GetFrameDefType(const KOVUnicodeString& name, int& type) override
    {
        return GetFrameTypeFromName(name, type);
    }
    HRESULT GetFrameNameFromType(int type, KOVUnicodeString& name) override;
    HRESULT GetFrameDefinition(const KOVUnicodeString& name, int& type, int& behavior, double& length, double& height,
                               double& radius, double& offset, double& verticalMargin,
                               double& horizontalMargin) override;
    HRESULT GetFrameNameList(KOVListValKOVUnicodeString& names) override;

private:
    void TraceLife(const char* what)
    {
        if (Trace.IsActive())
            Trace.Print("%s%s impl= %#x count=%d\n", KOVDibIndentation(), what,
                        unsigned(reinterpret_cast<std::uintptr_t>(GetImpl())), Instances.GetCount());
    }
    KOVAnnStdEdition GetEdition() { return {GetStandardName(), GetStandardVersion()}; }
    const KOVAnnStdTable<KOVDftEngSymbolData>& GetSymbols();
    const KOVAnnStdTable<KOVDftWeldSymbolData>& GetWelds();
    const KOVAnnStdTable<KOVDftFrameDefData>& GetFrames();
    // `place` selects one of three flags, so that one method serves the lists for tolerance
    // values, datum references and notes.
    HRESULT ListSymbols(bool KOVDftEngSymbolData::*place, KOVListValKOVUnicodeString& keywords);
    /// Lists the rows that the standard offers; those dropped only before version 230.
    template <class Symbol, std::size_t N>
    HRESULT ListOffered(const Symbol (&symbols)[N], KOVListValKOVUnicodeString& names,
                        std::initializer_list<std::string_view> dropped = {});

    // Asked once and kept const, so that constructor and destructor agree on whether this object
    // is counted.
    const bool counted_ = KOVDevelopmentStage();
    // No value means not yet read; a table without rows counts as read.
    std::optional<KOVAnnStdTable<KOVDftEngSymbolData>> symbols_;
    std::optional<KOVAnnStdTable<KOVDftWeldSymbolData>> welds_;
    std::optional<KOVAnnStdTable<KOVDftFrameDefData>> frames_;
};

KOVUnicodeString KOVDrwStandardExtIDftAnnDataFromStd::GetStandardName()
{
    KOVIDrwStandard_var standard(this);
    KOVUnicodeString name;
    // Callers can rely on one of four names: "ISO" stands in for a missing interface, for a failed
    // GetName and for a name that isn't among those below.
    if (!KOVCheckHandle(standard) || !KOVCheckSuccess(standard->GetName(name))) return "ISO";
    const bool isKnown = name == "ISO" || name == "ANSI" || name == "JIS" || name == "ASME";
    return KOVCheckTrue(isKnown) ? name : "ISO";
}

int KOVDrwStandardExtIDftAnnDataFromStd::GetStandardVersion()
{
    KOVIDrwStandard_var standard(this);
    // Version 0 lies below each version limit in this file, so a missing interface is treated as
    // the oldest edition.
    return KOVCheckHandle(standard) ? standard->GetVersion() : 0;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::ResetHashData()
{
    symbols_.reset();
    welds_.reset();
    frames_.reset();
    return S_OK;
}

template <class Symbol, std::size_t N>
HRESULT KOVDrwStandardExtIDftAnnDataFromStd::ListOffered(const Symbol (&symbols)[N], KOVListValKOVUnicodeString& names,
                                                         std::initializer_list<std::string_view> dropped)
{
    constexpr int FirstWithShortLists = 230;
    const KOVAnnStdEdition edition = GetEdition();
    names.RemoveAll();
    for (const Symbol& symbol : symbols) {
        // At version 229 "Flush" still depends on its availability alone; at 230 it is left out
        // for every standard.
        const bool isDropped = edition.version >= FirstWithShortLists &&
                               std::find(dropped.begin(), dropped.end(), symbol.name) != dropped.end();
        if (!isDropped && edition.Offers(symbol.availability)) names.Append(symbol.name);
    }
    return S_OK;
}

// --- engineering symbols

const KOVAnnStdTable<KOVDftEngSymbolData>& KOVDrwStandardExtIDftAnnDataFromStd::GetSymbols()
{
    // A filled optional ends the work, even if its table has no rows: a failed read isn't repeated
    // on each question but only after ResetHashData.
    if (symbols_) return *symbols_;
    const TracedCall call("KOVDrwStandardExtIDftAnnDataFromStd::InitHashData", this);
    KOVIDrwStandard_var standard(this);
    if (!KOVCheckHandle(standard)) return symbols_.emplace();
    const KOVAnnStdEdition edition = GetEdition();
    if (Trace.IsActive())
        Trace.Print("%sStandard version is %d. Level is higher than Pesk ? %s\n", KOVDibIndentation(), edition.version,
                    edition.HasOwnEngSymbols() ? "No" : "Yes");
    return symbols_.emplace(KOVReadEngSymbols(*standard, edition));
}

// S_OK stands for a symbol of the standard's own, KOV_S_NOTHANDLED for a built-in one, S_FALSE for
// an unknown keyword and E_INVALIDARG for a text without angle brackets.
HRESULT KOVDrwStandardExtIDftAnnDataFromStd::CheckEngSymbol(const KOVUnicodeString& keyword)
{
    if (!IsKeyword(keyword)) return E_INVALIDARG;
    const KOVDftEngSymbolData* symbol = GetSymbols().Find(keyword);
    return symbol ? GetAnswer(*symbol) : S_FALSE;
}

// Tries three sources in turn: the keyword's own row, the substitution row of a standard with
// symbols of its own, and the fixed substitution font and character. Past the checks at the top,
// font and character are thus filled in every case. S_FALSE marks the last two sources, and
// GetUCFromSymbolName relies on it to try the roughness symbols.
HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolDefinition(const KOVUnicodeString& keyword,
                                                                    KOVUnicodeString& font, KOVUnicodeString& character)
{
    if (!IsKeyword(keyword)) return E_INVALIDARG;
    if (!KOVCheckPointer(KOVDrwFontList::sGetDrwFontList())) return E_UNEXPECTED;
    const TracedCall call("KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolDefinition", this);
    const auto& symbols = GetSymbols();
    const KOVDftEngSymbolData* symbol = symbols.Find(keyword);
    // Built-in symbols are taken without looking for their font in the list; a standard's own
    // symbol whose font isn't there is drawn as the substitution symbol instead.
    if (symbol && (symbol->isBuiltIn || IsValidFont(symbol->font))) {
        Define(*symbol, font, character);
        return GetAnswer(*symbol);
    }
    if (GetEdition().HasOwnEngSymbols()) {
        const KOVDftEngSymbolData* substitution = symbols.Find(KOVSubstitutionKeyword);
        if (!substitution) KOVCheckMessage("No SUBSTITUTION Symbol node found");
        if (substitution && IsValidFont(substitution->font)) {
            Define(*substitution, font, character);
            return S_FALSE;
        }
    }
    font = KOVSubstitutionFont;
    character = KOVUnicodeString(KOVSubstitutionCharacter);
    return S_FALSE;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolIcons(const KOVUnicodeString& keyword,
                                                               KOVUnicodeString& icon16, KOVUnicodeString& icon22)
{
    if (!IsKeyword(keyword)) return E_INVALIDARG;
    const KOVDftEngSymbolData* symbol = GetSymbols().Find(keyword);
    if (!symbol) return S_FALSE;
    // For a built-in symbol these are names like "I_GDT_Depth", the same in both sizes.
    icon16 = symbol->icon16;
    icon22 = symbol->icon22;
    return GetAnswer(*symbol);
}

/// The names of some records of a standard, which may leave out positions or give one twice.
template <class Data, class Predicate>
void ListByPosition(const KOVAnnStdTable<Data>& table, KOVListValKOVUnicodeString& names, Predicate isListed)
{
    std::vector<const Data*> listed;
    for (const Data& each : table.GetAll())
        if (isListed(each)) listed.push_back(&each);
    // Gaps do no harm, as positions are only compared. Records with the same position stay in the
    // order of the table: for positions 5, 2, 5 the result is second, first, third.
    std::stable_sort(listed.begin(), listed.end(),
                     [](const Data* a, const Data* b) { return a->position < b->position; });
    names.RemoveAll();
    for (const Data* each : listed) names.Append(each->name);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolList(KOVListValKOVUnicodeString& keywords)
{
    keywords.RemoveAll();
    const auto& symbols = GetSymbols();
    const KOVDftEngSymbolData* substitution = symbols.Find(KOVSubstitutionKeyword);
    // Without a substitution row the table isn't taken as the standard's list: the built-in
    // keywords are given in row order instead, even if some entries were read.
    if (!substitution) {
        for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols) keywords.Append(symbol.keyword);
        return KOV_S_NOTHANDLED;
    }
    // The substitution symbol is left out of the list. Comparing addresses needs Find and GetAll
    // to lead to the same records, and the predicate to take them by reference.
    ListByPosition(symbols, keywords, [&](const KOVDftEngSymbolData& symbol) { return &symbol != substitution; });
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::ListSymbols(bool KOVDftEngSymbolData::*place,
                                                         KOVListValKOVUnicodeString& keywords)
{
    // The substitution symbol isn't filtered out here; its own flag decides.
    ListByPosition(GetSymbols(), keywords, [=](const KOVDftEngSymbolData& symbol) { return symbol.*place; });
    return S_OK;
}

// --- weld symbols

const KOVAnnStdTable<KOVDftWeldSymbolData>& KOVDrwStandardExtIDftAnnDataFromStd::GetWelds()
{
    // Depends on the edition alone; no entry of the standard is read for welds.
    if (!welds_) welds_ = KOVMakeWeldSymbols(GetEdition());
    return *welds_;
}

bool KOVDrwStandardExtIDftAnnDataFromStd::IsWeldSymbol(const KOVUnicodeString& name)
{
    // The version picks one of two names: at 209 "Edge" is a weld symbol and "EdgeCommon" isn't,
    // at 210 it is the reverse.
    constexpr int FirstWithCommonEdge = 210;
    if (!KOVCheckTrue(!name.IsEmpty()) || !GetWelds().Find(name)) return false;
    if (name == "Edge") return GetStandardVersion() < FirstWithCommonEdge;
    return name != "EdgeCommon" || GetStandardVersion() >= FirstWithCommonEdge;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetWeldSymbolDefinition(const KOVUnicodeString& name,
                                                                     KOVUnicodeString& font,
                                                                     KOVUnicodeString& character)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    const TracedCall call("KOVDrwStandardExtIDftAnnDataFromStd::GetWeldSymbolDefinition", this);
    // For an unknown name font and character keep what the caller passed, and the result is S_OK
    // all the same.
    if (const KOVDftWeldSymbolData* symbol = GetWelds().Find(name)) Define(*symbol, font, character);
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetWeldSymbolIcons(const KOVUnicodeString& name, KOVUnicodeString& icon16,
                                                                KOVUnicodeString& icon22)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    // Weld icons come from the built-in rows alone, one name for both sizes, hence
    // KOV_S_NOTHANDLED at the end.
    if (const KOVDftWeldSymbolData* symbol = GetWelds().Find(name)) icon16 = icon22 = symbol->icon;
    return KOV_S_NOTHANDLED;
}

// --- roughness symbols

bool KOVDrwStandardExtIDftAnnDataFromStd::IsRoughSymbol(const KOVUnicodeString& keyword)
{
    return IsKeyword(keyword) && KOVGetRoughSymbols().Find(keyword);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughSymbolDefinition(const KOVUnicodeString& keyword,
                                                                      KOVUnicodeString& font,
                                                                      KOVUnicodeString& character)
{
    if (!IsKeyword(keyword)) return E_INVALIDARG;
    const TracedCall call("KOVDrwStandardExtIDftAnnDataFromStd::GetRoughSymbolDefinition", this);
    const KOVDftRoughSymbolData* symbol = KOVGetRoughSymbols().Find(keyword);
    if (symbol && IsValidFont(symbol->font)) {
        Define(*symbol, font, character);
        return S_OK;
    }
    // These stay for an unknown keyword. The standard's substitution symbol, if it has one,
    // replaces them only when the keyword is known but its font isn't in the list.
    font = KOVSubstitutionFont;
    character = KOVUnicodeString(KOVSubstitutionCharacter);
    const KOVDftEngSymbolData* substitution = symbol ? GetSymbols().Find(KOVSubstitutionKeyword) : nullptr;
    if (substitution) Define(*substitution, font, character);
    return S_FALSE;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughLaySymbolList(KOVListValKOVUnicodeString& keywords)
{
    const KOVAnnStdEdition edition = GetEdition();
    keywords.RemoveAll();
    for (const KOVRoughnessSymbol& symbol : KOVRoughLays) {
        // Through version 260 an ISO standard also gets the rows marked for ansi, such as
        // "<Parallel>"; from 261 on the edition's own offer decides alone.
        const bool isAmerican = edition.version <= LastWithAmericanRoughness && symbol.availability.ansi;
        if (isAmerican || edition.Offers(symbol.availability)) keywords.Append(symbol.name);
    }
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughSymbolTypeList(KOVRawCollint& types)
{
    const KOVAnnStdEdition edition = GetEdition();
    // An American standard has the types 0 to 2 at any version. Another one has 0 to 2 and 4 to 9
    // through version 260, and 4 to 9 alone from 261 on.
    if (edition.IsAmerican() || edition.version <= LastWithAmericanRoughness) types.Append({0, 1, 2});
    if (!edition.IsAmerican()) types.Append({4, 5, 6, 7, 8, 9});
    return S_OK;
}

// --- frames

const KOVAnnStdTable<KOVDftFrameDefData>& KOVDrwStandardExtIDftAnnDataFromStd::GetFrames()
{
    if (frames_) return *frames_;
    KOVIDrwStandard_var standard(this);
    // The empty table is kept, so without the interface even the variable frames are unknown.
    if (!KOVCheckHandle(standard)) return frames_.emplace();
    return frames_.emplace(KOVReadFrames(*standard));
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameTypeFromName(const KOVUnicodeString& name, int& type)
{
    // Set before the checks, so that each failure leaves KOVFrameNone.
    type = KOVFrameNone;
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    const KOVDftFrameDefData* frame = GetFrames().Find(name);
    if (!frame) return E_FAIL;
    type = frame->type;
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameNameFromType(int type, KOVUnicodeString& name)
{
    constexpr int Last = KOVFrameFixed + KOVFrameParallelogram, Undefined = 255;
    name = {};
    if (!KOVCheckTrue((type >= 0 && type <= Last) || type == Undefined)) return E_INVALIDARG;
    const KOVDftFrameDefData* first = nullptr;
    // Several frames of a standard can have one type. The one with the lowest position wins, and
    // at equal positions the one that comes first in the table.
    for (const KOVDftFrameDefData& frame : GetFrames().GetAll())
        if (frame.type == type && (!first || frame.position < first->position)) first = &frame;
    // When no frame has the type, the result is E_FAIL even for 255, which still gets the name
    // "NoFrame"; for other types the name stays empty.
    if (first)
        name = first->name;
    else if (type == Undefined)
        name = "NoFrame";
    return first ? S_OK : E_FAIL;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameDefinition(const KOVUnicodeString& name, int& type, int& behavior,
                                                                double& length, double& height, double& radius,
                                                                double& offset, double& verticalMargin,
                                                                double& horizontalMargin)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    const KOVDftFrameDefData* frame = GetFrames().Find(name);
    // Unlike GetFrameTypeFromName, this leaves `type` and the other outputs untouched on failure.
    if (!frame) return E_FAIL;
    type = frame->type;
    behavior = frame->behavior;
    length = frame->length;
    height = frame->height;
    radius = frame->radius;
    offset = frame->offset;
    verticalMargin = frame->verticalMargin;
    horizontalMargin = frame->horizontalMargin;
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameNameList(KOVListValKOVUnicodeString& names)
{
    // KOVReadFrames gives the variable frames the positions 1 to 22 and shifts the standard's own
    // by 23, so that these follow.
    ListByPosition(GetFrames(), names, [](const KOVDftFrameDefData&) { return true; });
    return S_OK;
}

} // namespace

KOV_BOA(KOVIDftAnnDataFromStd, KOVDrwStandardExtIDftAnnDataFromStd, "DrwStandard", "KOVDifTransientStandard",
        "PCCMemDIFStandardRep", "PCCMemDIFSystemOptionRep", "DibLocalStandard", "DifStandard", "DifStandardDefinition")
