// What the copy of text properties answers and writes, whatever its source answers.
#include "KOVDrwExtITextProperties.h"
#include "TestDrawing.h"
#include <map>

namespace {

using Results = std::map<std::string, HRESULT>;

/// Answers what it is told to for some properties, and keeps none of the others.
class Source : public StubKOVIDrwTextProperties<> {
public:
    explicit Source(const Results& results, bool raised = false) : results_(results), raised_(raised) {}

    // The getters fill in their value whatever they answer, so the copy must go by the answer and
    // not by the value.
    HRESULT GetFontName(KOVUnicodeString& name) override { return name = "Monospace", Answer("font"); }
    HRESULT GetFontSize(double& size) override { return size = 7, Answer("size"); }
    // Superscript and subscript are opposites here, so exactly one of them is on.
    HRESULT GetSuperscript(bool& on) override { return on = raised_, Answer("super"); }
    HRESULT GetSubscript(bool& on) override { return on = !raised_, Answer("sub"); }
    HRESULT GetFrameMargin(double& vertical, double& horizontal) override
    {
        return vertical = 3, horizontal = 4, Answer("margin");
    }
    HRESULT GetSymbol(KOVUnicodeString& symbol) override { return symbol = "<DIAMETER>", Answer("symbol"); }
    HRESULT GetScaleMode(KOVDrwScaleMode& mode) override { return mode = KOVScaleApplied, Answer("scale"); }

private:
    // A property that is not listed answers E_NOTIMPL. The empty first case shows that the copy
    // passes over this without failing.
    HRESULT Answer(const char* property) const
    {
        const auto result = results_.find(property);
        return result == results_.end() ? E_NOTIMPL : result->second;
    }

    const Results results_;
    const bool raised_;
};

/// Notes what is written, and refuses one property.
class Target : public KOVDrwExtITextProperties {
public:
    explicit Target(const std::string& refused) : refused_(refused) {}

    HRESULT SetFontName(const KOVUnicodeString& name) override { return Write("font", name); }
    HRESULT SetFontSize(double size) override { return Write("size", size); }
    HRESULT SetSuperscript(bool on) override { return Write("super", on); }
    HRESULT SetSubscript(bool on) override { return Write("sub", on); }
    HRESULT SetFrameMargin(double vertical, double horizontal) override
    {
        // Puts both margins in one number: 3 and 4 give 34, and exchanged they would give 43.
        return Write("margin", 10 * vertical + horizontal);
    }
    HRESULT SetSymbol(const KOVUnicodeString& symbol) override { return Write("symbol", symbol); }
    HRESULT SetScaleMode(KOVDrwScaleMode mode) override { return Write("scale", mode); }

private:
    HRESULT Write(const std::string& property, const KOVUnicodeString& value)
    {
        // Noted before the refusal, so the log also shows attempts that failed.
        Note(property + "=" + value);
        return property == refused_ ? E_INVALIDARG : S_OK;
    }
    // Takes switches and modes as well, since they convert to double: true is logged as 1.
    // Fractions are cut off.
    HRESULT Write(const std::string& property, double value)
    {
        return Write(property, KOVUnicodeString::BuildFromNum(int(value)));
    }

    const std::string refused_;
};

TEST(PropertyCopy, GoesOnPastWhatFails)
{
    // A failing font does not keep the size from being written, but the result is E_FAIL, also
    // when the target refused with E_INVALIDARG. KOV_S_NOTHANDLED still counts as a value,
    // KOV_S_NOVALUE and S_FALSE do not, except that the scale is written even with KOV_S_NOVALUE.
    // A failing margin is no error. If both scripts can be read, just the one that is on is
    // written; if superscript fails, subscript is written even when off.
    const struct {
        Results source;
        HRESULT result;
        const char* written;
        const char* refused = "";
        bool raised = false;
    } cases[] = {
        {{}, S_OK, ""},
        {{{"font", S_OK}, {"size", KOV_S_NOTHANDLED}}, S_OK, "font=Monospace size=7 "},
        {{{"font", E_FAIL}, {"size", S_OK}}, E_FAIL, "size=7 "},
        {{{"font", S_OK}, {"size", S_OK}}, E_FAIL, "font=Monospace size=7 ", "font"},
        {{{"font", KOV_S_NOVALUE}, {"size", S_FALSE}, {"sub", E_UNEXPECTED}}, S_OK, ""},

        {{{"super", S_OK}, {"sub", S_OK}}, S_OK, "super=1 ", "", true},
        {{{"super", S_OK}, {"sub", S_OK}}, S_OK, "sub=1 "},
        {{{"super", KOV_S_NOVALUE}, {"sub", S_OK}}, S_OK, "", "", true},
        {{{"super", E_FAIL}, {"sub", S_OK}}, E_FAIL, "sub=0 ", "", true},

        {{{"margin", S_OK}}, S_OK, "margin=34 "},
        {{{"margin", E_FAIL}}, S_OK, ""},
        {{{"scale", KOV_S_NOVALUE}}, S_OK, "scale=1 "},
        {{{"scale", E_FAIL}}, E_FAIL, ""},
    };
    for (const auto& each : cases) {
        const KOVIDrwTextProperties_var source(new Source(each.source, each.raised)), target(new Target(each.refused));
        const int number = int(&each - cases);
        EXPECT_EQ(target->SetValue(source), each.result) << number;
        // Taking the log also empties it, so no case sees the writes of another.
        EXPECT_EQ(TakeLog(), each.written) << number;
    }
}

TEST(PropertyCopy, LeavesTheSymbolOnDemand)
{
    const KOVIDrwTextProperties_var source(new Source({{"size", S_OK}, {"symbol", S_OK}})), target(new Target(""));
    // The second argument leaves the symbol out; without it the symbol is copied, as the next call
    // shows.
    EXPECT_EQ(target->SetValue(source, false), S_OK);
    EXPECT_EQ(TakeLog(), "size=7 ");
    EXPECT_EQ(target->SetValue(source), S_OK);
    EXPECT_EQ(TakeLog(), "size=7 symbol=<DIAMETER> ");
    EXPECT_EQ(target->SetValue(nullptr), E_INVALIDARG);
}

} // namespace
