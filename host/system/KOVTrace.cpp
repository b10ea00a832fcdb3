/*
 * Prints named traces to stderr, or into a string while `Redirect` has set one. A trace enters a
 * process-wide list when it is built and takes its first state from the environment; `Activate`
 * later walks that list. The scoped traces share one nesting depth, from which the blanks before
 * their lines follow.
 */
#include "KOVTrace.h"
#include "KOVGetEnv.h"
#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstring>
#include <string_view>
#include <vector>

int g_KOVDibTraceIndent = 0;

namespace {

std::string* Redirected = nullptr;

/// The traces that exist; modules build theirs while they are loaded. Never destroyed, since traces of other libraries
/// leave it while the process ends.
std::vector<KOVTrace*>& GetTraces()
{
    static auto& traces = *new std::vector<KOVTrace*>;
    return traces;
}

bool IsSwitchedOn(std::string_view name)
{
    const char* names = KOVGetEnv("KOV_TRACES");
    if (!names) return false;
    for (std::string_view rest = names; !rest.empty();) {
        const std::size_t comma = std::min(rest.find(','), rest.size());
        if (rest.substr(0, comma) == name) return true;
        // The last name has no comma after it, so the step is capped at what is left. Names are
        // compared whole, blanks included.
        rest.remove_prefix(std::min(comma + 1, rest.size()));
    }
    return false;
}

void Write(const std::string& text)
{
    if (Redirected)
        *Redirected += text;
    else
        std::fputs(text.c_str(), stderr);
}

std::string Format(const char* format, va_list arguments, std::size_t bufferSize)
{
    std::string text(bufferSize, '\0');
    const int length = std::vsnprintf(text.data(), text.size(), format, arguments);
    // `vsnprintf` returns the length that the full text would have, or a negative number on
    // failure: with 1024 bytes, 2000 is cut to 1023 and -1 gives an empty text.
    text.resize(std::min(std::size_t(std::max(length, 0)), bufferSize - 1));
    return text;
}

} // namespace

KOVTrace::KOVTrace(const char* name, const char*, KOVTraMode, const char*, int bufferSize)
    : name_(name), bufferSize_(bufferSize), active_(IsSwitchedOn(name))
{
    GetTraces().push_back(this);
}

KOVTrace::~KOVTrace() { std::erase(GetTraces(), this); }

void KOVTrace::Print(const char* format, ...) const
{
    if (!active_) return;
    va_list arguments;
    va_start(arguments, format);
    Write(Format(format, arguments, std::size_t(bufferSize_)));
    va_end(arguments);
}

void KOVTrace::Activate(const char* name, bool on)
{
    for (KOVTrace* trace : GetTraces())
        if (std::strcmp(trace->name_, name) == 0) trace->active_ = on;
}

void KOVTrace::Redirect(std::string* text) { Redirected = text; }

const char* KOVDibIndentation()
{
    static const std::string blanks(64, ' ');
    // Points into the tail of the 64 blanks: at depth 3 it starts at 58 and leaves 6.
    return blanks.c_str() + blanks.size() - std::min<std::size_t>(2 * g_KOVDibTraceIndent, blanks.size());
}

KOVDibTraAutoInOutAndIndent::KOVDibTraAutoInOutAndIndent(const KOVTrace& trace, const char* label, const char* format,
                                                         ...)
    : trace_(trace.IsActive() ? &trace : nullptr), label_(label)
{
    if (!trace_) return;
    va_list arguments;
    va_start(arguments, format);
    trace_->Print("%s-> %s: %s", KOVDibIndentation(), label, Format(format, arguments, 1024).c_str());
    va_end(arguments);
    ++g_KOVDibTraceIndent;
}

KOVDibTraAutoInOutAndIndent::~KOVDibTraAutoInOutAndIndent()
{
    // Goes by the state on entry, so the depth is lowered exactly when it was raised, even if the
    // trace was switched meanwhile.
    if (!trace_) return;
    --g_KOVDibTraceIndent;
    trace_->Print("%s<- %s\n", KOVDibIndentation(), label_);
}
