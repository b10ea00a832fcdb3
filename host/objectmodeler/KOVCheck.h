#pragma once
#include "KOVBaseUnknown.h"
#include <string>
#include <vector>

// Failed checks. A check answers whether it held; when it did not, it has been reported, and the caller goes on with an
// error code or a null answer:
//
//     if (!KOVCheckHandle(attributes)) return E_UNEXPECTED;

/// Where a check stands; filled by the compiler at the place of the call.
struct KOVSourcePlace {
    const char* file;
    int line;
    static constexpr KOVSourcePlace Here(const char* file = __builtin_FILE(), int line = __builtin_LINE())
    {
        return {file, line};
    }
};

/// Reports ">> ASSERTION FAILED kind: expression [File: ...]" to the log.
void KOVAnnAssert(const char* kind, const char* expression, KOVSourcePlace place = KOVSourcePlace::Here());

template <class I>
[[nodiscard]] bool KOVCheckHandle(const KOVHandle<I>& handle, KOVSourcePlace place = KOVSourcePlace::Here())
{
    if (!handle) KOVAnnAssert("ON POINTER ", "NULL handler", place);
    return bool(handle);
}
[[nodiscard]] inline bool KOVCheckPointer(const void* pointer, KOVSourcePlace place = KOVSourcePlace::Here())
{
    if (!pointer) KOVAnnAssert("ON POINTER ", "", place);
    return pointer;
}
[[nodiscard]] inline bool KOVCheckTrue(bool condition, KOVSourcePlace place = KOVSourcePlace::Here())
{
    if (!condition) KOVAnnAssert("BOOL IS FALSE", "", place);
    return condition;
}
[[nodiscard]] inline bool KOVCheckSuccess(HRESULT result, KOVSourcePlace place = KOVSourcePlace::Here())
{
    return KOVCheckTrue(Succeeded(result), place);
}
/// Reports a free message; always false.
inline bool KOVCheckMessage(const char* message, KOVSourcePlace place = KOVSourcePlace::Here())
{
    KOVAnnAssert("", message, place);
    return false;
}

struct KOVFailedCheck {
    std::string kind, expression;
    std::string file; ///< name of the source file, without its folder
    int line;
    std::string text; ///< as the log gets it
};

/// Takes the failed checks for as long as it lives, in place of the logs. Logs may be nested; the innermost takes all.
class KOVCheckLog {
public:
    KOVCheckLog();
    ~KOVCheckLog();
    KOVCheckLog(const KOVCheckLog&) = delete;
    const std::vector<KOVFailedCheck>& GetFailures() const { return failures_; }
    void Clear() { failures_.clear(); }

private:
    friend void KOVAnnAssert(const char*, const char*, KOVSourcePlace);
    KOVCheckLog* const outer_;
    std::vector<KOVFailedCheck> failures_;
};

/// Whether the host runs in its development stage, where failed checks are also printed.
bool KOVDevelopmentStage();
void KOVSetDevelopmentStage(bool on);

void KOVSysLogAbend(const char* text);
void KOVSysLogError(const char* text);
/// Reports a broken model and ends the process.
[[noreturn]] void KOVFatalErrorSimple(const char* expression, KOVSourcePlace place = KOVSourcePlace::Here());
