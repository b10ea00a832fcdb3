/*
 * Sends a failed check to the innermost living KOVCheckLog, or without one to the standard
 * streams, as the stage decides. The logs form a stack linked through outer_, so they must end in
 * reverse order of their construction.
 */
#include "KOVCheck.h"
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

bool DevelopmentStage = false;
KOVCheckLog* InnermostLog = nullptr;

const char* GetFileName(const char* path)
{
    const char* slash = std::strrchr(path, '/');
    return slash ? slash + 1 : path;
}

} // namespace

void KOVAnnAssert(const char* kind, const char* expression, KOVSourcePlace place)
{
    const char* file = GetFileName(place.file);
    char text[287];
    // The precisions keep the text within the buffer; a captured failure still holds kind,
    // expression and file uncut.
    std::snprintf(text, sizeof text, ">> ASSERTION FAILED %.32s: %.40s [File: %.128s:%4d].<<\n", kind, expression, file,
                  place.line);
    if (InnermostLog) {
        InnermostLog->failures_.push_back({kind, expression, file, place.line, text});
    } else if (DevelopmentStage) {
        std::fputs(text, stdout);
        KOVSysLogAbend(text);
    } else {
        KOVSysLogError(text);
    }
}

KOVCheckLog::KOVCheckLog() : outer_(std::exchange(InnermostLog, this)) {}

KOVCheckLog::~KOVCheckLog() { InnermostLog = outer_; }

bool KOVDevelopmentStage() { return DevelopmentStage; }

void KOVSetDevelopmentStage(bool on) { DevelopmentStage = on; }

// Only writes and returns, so the caller of a failed check goes on.
void KOVSysLogAbend(const char* text) { std::fputs(text, stderr); }

void KOVSysLogError(const char* text) { std::fputs(text, stderr); }

void KOVFatalErrorSimple(const char* expression, KOVSourcePlace place)
{
    // Bypasses every KOVCheckLog; abort then runs no destructors.
    std::fprintf(stderr, "FATAL ERROR: %s [File: %s:%d]\n", expression, GetFileName(place.file), place.line);
    std::abort();
}
