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

// What stands for a symbol that the standard or the fonts don't know: an asterisk.
const KOVUnicodeString Substitution("<SUBSTITUTION>");
constexpr const char* SubstitutionFont = "SSS4.font";
constexpr KOVUnicodeChar SubstitutionCharacter = 0x2217;
constexpr const char* SubstitutionIcon16 = "AAAAgACAAIAghDicDvADwAPADvA4nCCEAIAAgACAAAA=";
constexpr const char* SubstitutionIcon22 =
    "AAAAAAAAACAAACAAACAAACAAGCBgDCDAByOAAe4AAHgAAHgAAe4AByOADCDAGCBgACAAACAAACAAACAAAAAAAAAA";

constexpr const char* RoughnessFont = "QXISO1.otf";

/// Name and version of a drafting standard, by which its rules differ.
struct Edition {
    KOVUnicodeString name;
    int version;

    bool IsAmerican() const { return name == "ANSI" || name == "ASME"; }
    bool Offers(const KOVStandardAvailability& availability) const
    {
        return IsAmerican() ? availability.ansi : name == "JIS" ? availability.jis : availability.iso;
    }
};

bool IsKeyword(const KOVUnicodeString& text)
{
    return !text.IsEmpty() && text[0] == u'<' && text[text.GetLengthInChar() - 1] == u'>';
}

bool IsValidFont(const KOVUnicodeString& font)
{
    if (font.IsEmpty()) return KOVCheckMessage("Invalid font name");
    const KOVDrwFontList* fonts = KOVDrwFontList::sGetDrwFontList();
    return KOVCheckPointer(fonts) && fonts->Index(font) >= 0;
}

// --- engineering symbols

const char* GetSymbolFont(const Edition& edition) { return edition.IsAmerican() ? "SYM1.font" : "SYM2.font"; }

/// Symbols that every standard before version 180 offers in all places, and built-in ones always.
bool IsOfferedEverywhere(const KOVUnicodeString& keyword, const Edition& edition)
{
    for (const char* known : {"<DIAMETER>", "<ENVELOPE>", "<FREESTATE>", "<LEASTMATERIAL>", "<MAXMATERIAL>",
                              "<PROJTOLZONE>", "<NOACTUALSIZE>", "<TANGENTPLANE>", "<Unequally>", "<ST>", "<ARROW>"})
        if (keyword == known) return true;
    if (edition.IsAmerican()) return keyword == "<SQUARE>" || keyword == "<RIGHTTRIANGLE>";
    return keyword == "<Reciprocity>";
}

KOVDftEngSymbolData MakeBuiltInSymbol(const KOVEngineeringSymbol& symbol, int position, const Edition& edition)
{
    const KOVUnicodeString keyword(symbol.keyword), icon(symbol.internalName);
    const bool everywhere = IsOfferedEverywhere(keyword, edition);
    return {keyword,
            GetSymbolFont(edition),
            KOVUnicodeString(symbol.codePoint),
            position,
            icon,
            icon,
            everywhere,
            everywhere,
            everywhere,
            true};
}

/// Reads one entry of the standard's node "EngineeringSymbols" into the table.
void ReadSymbol(KOVIDrwStandard& standard, int entry, const Edition& edition,
                KOVAnnStdTable<KOVDftEngSymbolData>& table)
{
    constexpr int FirstWithOwnPlaces = 180;
    KOVDftEngSymbolData symbol{};
    int code = 0;
    if (Failed(standard.GetStringAttribute("EngineeringSymbols.Name", entry, symbol.name)) ||
        Failed(standard.GetStringAttribute("EngineeringSymbols.Font", entry, symbol.font)) ||
        Failed(standard.GetIntegerAttribute("EngineeringSymbols.Position", entry, symbol.position)) ||
        Failed(standard.GetIntegerAttribute("EngineeringSymbols.Charcode", entry, code))) {
        KOVCheckMessage("Pb when retrieving datas from standard");
        return;
    }
    standard.GetStringAttribute("EngineeringSymbols.Icon16x16", entry, symbol.icon16);
    standard.GetStringAttribute("EngineeringSymbols.Icon22x22", entry, symbol.icon22);
    const bool everywhere = edition.version < FirstWithOwnPlaces && IsOfferedEverywhere(symbol.name, edition);
    auto isOffered = [&](const char* place) {
        KOVUnicodeString text("No");
        standard.GetStringAttribute(place, entry, text);
        return everywhere || text == "Yes";
    };
    symbol.toleranceValue = isOffered("EngineeringSymbols.ToleranceValue");
    symbol.datumReference = isOffered("EngineeringSymbols.DatumReference");
    symbol.notes = isOffered("EngineeringSymbols.Notes");

    if (code >= 1) {
        symbol.character = KOVUnicodeString(KOVUnicodeChar(code));
    } else if (symbol.name == Substitution) {
        symbol.font = SubstitutionFont;
        symbol.character = KOVUnicodeString(SubstitutionCharacter);
        symbol.icon16 = SubstitutionIcon16;
        symbol.icon22 = SubstitutionIcon22;
    } else {
        const auto builtIn = std::find_if(std::begin(KOVEngineeringSymbols), std::end(KOVEngineeringSymbols),
                                          [&](const auto& known) { return symbol.name == known.keyword; });
        if (!KOVCheckTrue(builtIn != std::end(KOVEngineeringSymbols))) return;
        symbol = MakeBuiltInSymbol(*builtIn, symbol.position, edition);
    }
    table.Insert(symbol);
}

HRESULT GetAnswer(const KOVDftEngSymbolData& symbol) { return symbol.isBuiltIn ? KOV_S_NOTHANDLED : S_OK; }

// --- frames

constexpr const char* VariableFrames[] = {
    "NoFrame",
    "Variable_Rectangle",
    "Variable_Square",
    "Variable_Circle",
    "Variable_ScoredCircle",
    "Variable_Diamond",
    "Variable_Triangle",
    "Variable_RightFlag",
    "Variable_LeftFlag",
    "Variable_BothFlag",
    "Variable_Oblong",
    "Variable_Ellipse",
    "Variable_RightOblong",
    "Variable_LeftOblong",
    "Variable_Sticking",
    "Variable_Set",
    "Variable_FixedSupport",
    "Variable_Nota",
    "Variable_SymPart",
    "Variable_SymSet",
    "Variable_ScoredRectangle",
    "Variable_Parallelogram",
};

/// Reads one entry of the standard's node "Frames"; what the entry doesn't give is 0.
void ReadFrame(KOVIDrwStandard& standard, int entry, int version, KOVAnnStdTable<KOVDftFrameDefData>& table)
{
    constexpr int FirstWithPositions = 190, NbVariable = std::size(VariableFrames);
    KOVDftFrameDefData frame{};
    if (Failed(standard.GetStringAttribute("Frames.Name", entry, frame.name))) return;
    standard.GetIntegerAttribute("Frames.Type", entry, frame.type);
    frame.type += KOVFrameFixed;
    standard.GetIntegerAttribute("Frames.Behavior", entry, frame.behavior);
    standard.GetDoubleAttribute("Frames.Length", entry, frame.length);
    standard.GetDoubleAttribute("Frames.Height", entry, frame.height);
    standard.GetDoubleAttribute("Frames.Radius", entry, frame.radius);
    standard.GetDoubleAttribute("Frames.Offset", entry, frame.offset);
    standard.GetDoubleAttribute("Frames.VerticalMargin", entry, frame.verticalMargin);
    standard.GetDoubleAttribute("Frames.HorizontalMargin", entry, frame.horizontalMargin);
    if (version < FirstWithPositions) {
        frame.position = NbVariable + entry;
    } else {
        standard.GetIntegerAttribute("Frames.Pos", entry, frame.position);
        frame.position += NbVariable + 1;
    }
    table.Insert(frame);
}

// --- weld symbols

/// The lists of version 230 drop what older ones offer besides.
constexpr int FirstWithShortWeldLists = 230;

KOVAnnStdTable<KOVDftWeldSymbolData> MakeWeldTable(const Edition& edition)
{
    const KOVUnicodeString symbolFont(edition.IsAmerican() || edition.name == "JIS" ? "SYM2.font" : "SYM1.font");
    KOVAnnStdTable<KOVDftWeldSymbolData> table;
    auto insert = [&](const KOVWeldingSymbol& symbol, const KOVUnicodeString& font) {
        table.Insert({symbol.name, font, KOVUnicodeString(symbol.codePoint), symbol.internalName});
    };
    for (const KOVWeldingSymbol& symbol : KOVWeldSymbols) {
        const std::string_view name = symbol.name;
        if (name == "Edge" && !edition.Offers(symbol.availability)) continue;
        const bool isPlainInJis =
            name == "Scarf" || name == "Stud" || name == "InclinedJoint" || name == "SurfaceJoint" || name == "Edge";
        if (name == "MeltThrough")
            insert(symbol, RoughnessFont);
        else
            insert(symbol, edition.name == "JIS" && isPlainInJis ? KOVUnicodeString("SYM1.font") : symbolFont);
    }
    for (std::size_t row = 1; row < std::size(KOVWeldContours); ++row) insert(KOVWeldContours[row], symbolFont);
    for (std::size_t row = 1; row < std::size(KOVWeldLetters); ++row) insert(KOVWeldLetters[row], symbolFont);
    return table;
}

template <std::size_t N>
HRESULT ListWeld(const KOVWeldingSymbol (&symbols)[N], std::initializer_list<std::string_view> dropped,
                 const Edition& edition, KOVListValKOVUnicodeString& names)
{
    names.RemoveAll();
    const bool isShort = edition.version >= FirstWithShortWeldLists;
    for (const KOVWeldingSymbol& symbol : symbols) {
        const bool isDropped = isShort && std::find(dropped.begin(), dropped.end(), symbol.name) != dropped.end();
        if (!isDropped && edition.Offers(symbol.availability)) names.Append(symbol.name);
    }
    return S_OK;
}

// --- roughness symbols

const KOVAnnStdTable<KOVDftRoughSymbolData>& GetRoughTable()
{
    static const auto table = [] {
        KOVAnnStdTable<KOVDftRoughSymbolData> made;
        auto insert = [&](const KOVRoughnessSymbol& symbol) {
            made.Insert({symbol.keyword, RoughnessFont, KOVUnicodeString(symbol.codePoint)});
        };
        std::for_each(std::begin(KOVRoughParameters), std::end(KOVRoughParameters), insert);
        std::for_each(std::begin(KOVRoughLays), std::end(KOVRoughLays), insert);
        return made;
    }();
    return table;
}

template <std::size_t N, class Test>
HRESULT ListRough(const KOVRoughnessSymbol (&symbols)[N], Test isOffered, KOVListValKOVUnicodeString& keywords)
{
    keywords.RemoveAll();
    for (const KOVRoughnessSymbol& symbol : symbols)
        if (isOffered(symbol.availability)) keywords.Append(symbol.keyword);
    return S_OK;
}

constexpr int LastWithOldRoughness = 260;

// --- the service

/// Reads the standard once for each kind of data, when it is first asked for, and answers from these tables.
class KOVDrwStandardExtIDftAnnDataFromStd : public KOVIDftAnnDataFromStd {
public:
    explicit KOVDrwStandardExtIDftAnnDataFromStd(KOVBaseUnknown* standard) : KOVIDftAnnDataFromStd(standard)
    {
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
        return ListWeld(KOVWeldSymbols, {"VFlareISO", "SurfaceJoint", "InclinedJoint"}, GetEdition(), names);
    }
    HRESULT GetWeldContourList(KOVListValKOVUnicodeString& names) override
    {
        return ListWeld(KOVWeldContours, {"Flush"}, GetEdition(), names);
    }
    HRESULT GetWeldLetterList(KOVListValKOVUnicodeString& names) override
    {
        return ListWeld(KOVWeldLetters, {"F", "G", "H", "U"}, GetEdition(), names);
    }
    HRESULT GetWeldSymbolIcons(const KOVUnicodeString& name, KOVUnicodeString& icon16,
                               KOVUnicodeString& icon22) override;

    bool IsRoughSymbol(const KOVUnicodeString& keyword) override;
    HRESULT GetRoughSymbolDefinition(const KOVUnicodeString& keyword, KOVUnicodeString& font,
                                     KOVUnicodeString& character) override;
    HRESULT GetRoughParameterList(KOVListValKOVUnicodeString& keywords) override;
    HRESULT GetRoughLaySymbolList(KOVListValKOVUnicodeString& keywords) override;
    HRESULT GetRoughBaseLaySymbolList(KOVListValKOVUnicodeString& keywords) override;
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
            Trace.Print("%s%s impl= %#x count=%d\n", KOVDibIndentation(), what, KOVTracedObject(Trace, this).Address(),
                        Instances.GetCount());
    }
    Edition GetEdition() { return {GetStandardName(), GetStandardVersion()}; }
    const KOVAnnStdTable<KOVDftEngSymbolData>& GetSymbols();
    const KOVAnnStdTable<KOVDftWeldSymbolData>& GetWelds();
    const KOVAnnStdTable<KOVDftFrameDefData>& GetFrames();
    HRESULT ListSymbols(bool KOVDftEngSymbolData::*place, KOVListValKOVUnicodeString& keywords);

    const bool counted_ = KOVDevelopmentStage();
    std::optional<KOVAnnStdTable<KOVDftEngSymbolData>> symbols_;
    std::optional<KOVAnnStdTable<KOVDftWeldSymbolData>> welds_;
    std::optional<KOVAnnStdTable<KOVDftFrameDefData>> frames_;
    bool hasOldSymbols_ = false; ///< the standard names no symbols of its own
};

KOVUnicodeString KOVDrwStandardExtIDftAnnDataFromStd::GetStandardName()
{
    KOVIDrwStandard_var standard(this);
    KOVUnicodeString name;
    if (!KOVCheckHandle(standard) || !KOVCheckSuccess(standard->GetName(name))) return "ISO";
    for (const char* known : {"ISO", "ANSI", "JIS", "ASME"})
        if (name == known) return name;
    (void)KOVCheckTrue(false);
    return "ISO";
}

int KOVDrwStandardExtIDftAnnDataFromStd::GetStandardVersion()
{
    KOVIDrwStandard_var standard(this);
    return KOVCheckHandle(standard) ? standard->GetVersion() : 0;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::ResetHashData()
{
    symbols_.reset();
    welds_.reset();
    frames_.reset();
    return S_OK;
}

// --- engineering symbols

const KOVAnnStdTable<KOVDftEngSymbolData>& KOVDrwStandardExtIDftAnnDataFromStd::GetSymbols()
{
    if (symbols_) return *symbols_;
    auto& table = symbols_.emplace();
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwStandardExtIDftAnnDataFromStd::InitHashData",
                                            "name=%s @=%X\n", self.Name(), self.Address());
    KOVIDrwStandard_var standard(this);
    if (!KOVCheckHandle(standard)) return table;
    const Edition edition = GetEdition();
    constexpr int FirstWithOwnSymbols = 90;
    hasOldSymbols_ = edition.version < FirstWithOwnSymbols;
    if (Trace.IsActive())
        Trace.Print("%sStandard version is %d. Level is higher than Pesk ? %s\n", KOVDibIndentation(), edition.version,
                    hasOldSymbols_ ? "Yes" : "No");
    if (hasOldSymbols_) {
        int position = 0;
        for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols)
            table.Insert(MakeBuiltInSymbol(symbol, position++, edition));
        return table;
    }
    int count = 0;
    if (Failed(standard->GetNumberOfEntries("EngineeringSymbols", count)) || count < 1) {
        KOVCheckMessage("No EngineeringSymbols node found");
        return table;
    }
    for (int entry = 1; entry <= count; ++entry) ReadSymbol(*standard, entry, edition, table);
    if (!table.Find(Substitution)) KOVCheckMessage("No SUBSTITUTION Symbol node found");
    return table;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::CheckEngSymbol(const KOVUnicodeString& keyword)
{
    if (!KOVCheckTrue(!keyword.IsEmpty()) || !IsKeyword(keyword)) return E_INVALIDARG;
    const KOVDftEngSymbolData* symbol = GetSymbols().Find(keyword);
    return symbol ? GetAnswer(*symbol) : S_FALSE;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolDefinition(const KOVUnicodeString& keyword,
                                                                    KOVUnicodeString& font, KOVUnicodeString& character)
{
    if (!KOVCheckTrue(!keyword.IsEmpty()) || !IsKeyword(keyword)) return E_INVALIDARG;
    if (!KOVCheckPointer(KOVDrwFontList::sGetDrwFontList())) return E_UNEXPECTED;
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolDefinition",
                                            "name=%s @=%X\n", self.Name(), self.Address());
    auto answer = [&](const KOVDftEngSymbolData& symbol) {
        font = symbol.font;
        character = symbol.character;
    };
    const auto& symbols = GetSymbols();
    if (const KOVDftEngSymbolData* symbol = symbols.Find(keyword)) {
        answer(*symbol);
        if (symbol->isBuiltIn) return KOV_S_NOTHANDLED;
        if (IsValidFont(symbol->font)) return S_OK;
    }
    if (!hasOldSymbols_) {
        if (const KOVDftEngSymbolData* substitution = symbols.Find(Substitution)) {
            answer(*substitution);
            if (IsValidFont(substitution->font)) return S_FALSE;
        } else {
            KOVCheckMessage("No SUBSTITUTION Symbol node found");
        }
    }
    font = SubstitutionFont;
    character = KOVUnicodeString(SubstitutionCharacter);
    return S_FALSE;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolIcons(const KOVUnicodeString& keyword,
                                                               KOVUnicodeString& icon16, KOVUnicodeString& icon22)
{
    const HRESULT result = CheckEngSymbol(keyword);
    if (result != S_OK && result != KOV_S_NOTHANDLED) return result;
    const KOVDftEngSymbolData* symbol = GetSymbols().Find(keyword);
    icon16 = symbol->icon16;
    icon22 = symbol->icon22;
    return result;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetEngSymbolList(KOVListValKOVUnicodeString& keywords)
{
    keywords.RemoveAll();
    const auto& symbols = GetSymbols();
    const KOVDftEngSymbolData* substitution = symbols.Find(Substitution);
    if (!substitution) {
        for (const KOVEngineeringSymbol& symbol : KOVEngineeringSymbols) keywords.Append(symbol.keyword);
        return KOV_S_NOTHANDLED;
    }
    // Each stands at its position; those behind the substitution, which is not listed, move up.
    keywords = KOVListValKOVUnicodeString(int(symbols.GetAll().size()) - 1);
    for (const KOVDftEngSymbolData& symbol : symbols.GetAll()) {
        if (symbol.position == substitution->position) continue;
        const bool isBehind = substitution->position != 0 && symbol.position > substitution->position;
        const int place = symbol.position - isBehind;
        if (place >= 1 && place <= keywords.Size()) keywords[place] = symbol.name;
    }
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::ListSymbols(bool KOVDftEngSymbolData::*place,
                                                         KOVListValKOVUnicodeString& keywords)
{
    std::vector<const KOVDftEngSymbolData*> offered;
    for (const KOVDftEngSymbolData& symbol : GetSymbols().GetAll())
        if (symbol.*place) offered.push_back(&symbol);
    std::stable_sort(offered.begin(), offered.end(),
                     [](const auto* a, const auto* b) { return a->position < b->position; });
    keywords.RemoveAll();
    for (const KOVDftEngSymbolData* symbol : offered) keywords.Append(symbol->name);
    return S_OK;
}

// --- weld symbols

const KOVAnnStdTable<KOVDftWeldSymbolData>& KOVDrwStandardExtIDftAnnDataFromStd::GetWelds()
{
    if (!welds_) welds_ = MakeWeldTable(GetEdition());
    return *welds_;
}

bool KOVDrwStandardExtIDftAnnDataFromStd::IsWeldSymbol(const KOVUnicodeString& name)
{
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
    const KOVTracedObject self(Trace, this);
    const KOVDibTraAutoInOutAndIndent scope(Trace, "KOVDrwStandardExtIDftAnnDataFromStd::GetWeldSymbolDefinition",
                                            "name=%s @=%X\n", self.Name(), self.Address());
    if (const KOVDftWeldSymbolData* symbol = GetWelds().Find(name)) {
        font = symbol->font;
        character = symbol->character;
    }
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetWeldSymbolIcons(const KOVUnicodeString& name, KOVUnicodeString& icon16,
                                                                KOVUnicodeString& icon22)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    if (const KOVDftWeldSymbolData* symbol = GetWelds().Find(name)) icon16 = icon22 = symbol->icon;
    return KOV_S_NOTHANDLED;
}

// --- roughness symbols

bool KOVDrwStandardExtIDftAnnDataFromStd::IsRoughSymbol(const KOVUnicodeString& keyword)
{
    return KOVCheckTrue(!keyword.IsEmpty()) && IsKeyword(keyword) && GetRoughTable().Find(keyword);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughSymbolDefinition(const KOVUnicodeString& keyword,
                                                                      KOVUnicodeString& font,
                                                                      KOVUnicodeString& character)
{
    if (!KOVCheckTrue(!keyword.IsEmpty()) || !IsKeyword(keyword)) return E_INVALIDARG;
    font = SubstitutionFont;
    character = KOVUnicodeString(SubstitutionCharacter);
    const KOVDftRoughSymbolData* symbol = GetRoughTable().Find(keyword);
    if (!symbol) return S_FALSE;
    if (IsValidFont(symbol->font)) {
        font = symbol->font;
        character = symbol->character;
        return S_OK;
    }
    if (const KOVDftEngSymbolData* substitution = GetSymbols().Find(Substitution)) {
        font = substitution->font;
        character = substitution->character;
    }
    return S_FALSE;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughParameterList(KOVListValKOVUnicodeString& keywords)
{
    const Edition edition = GetEdition();
    return ListRough(
        KOVRoughParameters, [&](const auto& availability) { return edition.Offers(availability); }, keywords);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughLaySymbolList(KOVListValKOVUnicodeString& keywords)
{
    const Edition edition = GetEdition();
    const bool alsoAmerican = edition.version <= LastWithOldRoughness;
    return ListRough(
        KOVRoughLays,
        [&](const auto& availability) { return edition.Offers(availability) || (alsoAmerican && availability.ansi); },
        keywords);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughBaseLaySymbolList(KOVListValKOVUnicodeString& keywords)
{
    const Edition edition = GetEdition();
    return ListRough(
        KOVRoughBaseLays, [&](const auto& availability) { return edition.Offers(availability); }, keywords);
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetRoughSymbolTypeList(KOVRawCollint& types)
{
    const Edition edition = GetEdition();
    if (edition.IsAmerican() || edition.version <= LastWithOldRoughness)
        for (int type : {0, 1, 2}) types.Append(type);
    if (!edition.IsAmerican())
        for (int type : {4, 5, 6, 7, 8, 9}) types.Append(type);
    return S_OK;
}

// --- frames

const KOVAnnStdTable<KOVDftFrameDefData>& KOVDrwStandardExtIDftAnnDataFromStd::GetFrames()
{
    if (frames_) return *frames_;
    auto& table = frames_.emplace();
    KOVIDrwStandard_var standard(this);
    if (!KOVCheckHandle(standard)) return table;
    for (int type = 0; type < int(std::size(VariableFrames)); ++type)
        table.Insert({VariableFrames[type], type, 0, 0, 0, 0, 0, 1, 1, type + 1});
    int count = 0;
    if (Failed(standard->GetNumberOfEntries("Frames", count))) return table;
    const int version = standard->GetVersion();
    for (int entry = 1; entry <= count; ++entry) ReadFrame(*standard, entry, version, table);
    return table;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameTypeFromName(const KOVUnicodeString& name, int& type)
{
    type = 0;
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    const KOVDftFrameDefData* frame = GetFrames().Find(name);
    if (!frame) return E_FAIL;
    type = frame->type;
    return S_OK;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameNameFromType(int type, KOVUnicodeString& name)
{
    constexpr int Last = KOVFrameFixed + KOVFrameParallelogram, NoFrameAsked = 255;
    name = {};
    if (!KOVCheckTrue((type >= 0 && type <= Last) || type == NoFrameAsked)) return E_INVALIDARG;
    const KOVDftFrameDefData* first = nullptr;
    for (const KOVDftFrameDefData& frame : GetFrames().GetAll())
        if (frame.type == type && (!first || frame.position < first->position)) first = &frame;
    if (first)
        name = first->name;
    else if (type == NoFrameAsked)
        name = VariableFrames[0];
    return first ? S_OK : E_FAIL;
}

HRESULT KOVDrwStandardExtIDftAnnDataFromStd::GetFrameDefinition(const KOVUnicodeString& name, int& type, int& behavior,
                                                                double& length, double& height, double& radius,
                                                                double& offset, double& verticalMargin,
                                                                double& horizontalMargin)
{
    if (!KOVCheckTrue(!name.IsEmpty())) return E_INVALIDARG;
    const KOVDftFrameDefData* frame = GetFrames().Find(name);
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
    const auto& frames = GetFrames().GetAll();
    names = KOVListValKOVUnicodeString(int(frames.size()));
    for (const KOVDftFrameDefData& frame : frames)
        if (frame.position >= 1 && frame.position <= names.Size()) names[frame.position] = frame.name;
    return S_OK;
}

} // namespace

KOV_BOA(KOVIDftAnnDataFromStd, KOVDrwStandardExtIDftAnnDataFromStd, "DrwStandard", "KOVDifTransientStandard",
        "PCCMemDIFStandardRep", "PCCMemDIFSystemOptionRep", "DibLocalStandard", "DifStandard", "DifStandardDefinition")
