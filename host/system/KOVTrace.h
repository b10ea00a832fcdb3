#pragma once
#include <string>

/// Mode in which a trace is built; there is only the one.
using KOVTraMode = int;

/// A named trace. It prints while the host has switched its name on, with `Activate` or in the environment variable
/// "KOV_TRACES", a list of names separated by commas. The description is for who reads the code.
class KOVTrace {
public:
    KOVTrace(const char* name, const char* description, KOVTraMode mode = 0, const char* output = "STDERR",
             int bufferSize = 1024);
    ~KOVTrace();
    KOVTrace(const KOVTrace&) = delete;

    const char* GetName() const { return name_; }
    bool IsActive() const { return active_; }
    [[gnu::format(printf, 2, 3)]] void Print(const char* format, ...) const;

    /// Switches every trace of that name, whichever module built it.
    static void Activate(const char* name, bool on = true);
    /// Takes what active traces print, in place of their output, until it is called with null.
    static void Redirect(std::string* text);

private:
    const char* const name_;
    const int bufferSize_;
    bool active_;
};

/// How deep the scoped traces are nested, shared by all.
extern int g_KOVDibTraceIndent;
/// The blanks that a line inside the open scopes begins with.
const char* KOVDibIndentation();

/// Writes an entry line, indents what is traced while it lives, and writes the exit line.
class KOVDibTraAutoInOutAndIndent {
public:
    [[gnu::format(printf, 4, 5)]] KOVDibTraAutoInOutAndIndent(const KOVTrace& trace, const char* label,
                                                              const char* format, ...);
    ~KOVDibTraAutoInOutAndIndent();
    KOVDibTraAutoInOutAndIndent(const KOVDibTraAutoInOutAndIndent&) = delete;

private:
    const KOVTrace* const trace_; ///< null when the trace was inactive on entry
    const char* const label_;
};
