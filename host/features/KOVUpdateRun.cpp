#include "KOVUpdateRun.h"
#include "KOVSteps.h"
#include <utility>
#include <vector>

namespace {

int Depth = 0, Number = 0;

/// Never destroyed, like the features that add to it.
std::vector<std::function<void()>>& GetActions()
{
    static auto& actions = *new std::vector<std::function<void()>>;
    return actions;
}

} // namespace

KOVUpdateRun::KOVUpdateRun()
{
    if (Depth++ == 0) ++Number;
}

KOVUpdateRun::~KOVUpdateRun()
{
    while (Depth == 1 && !GetActions().empty())
        for (const auto& action : std::exchange(GetActions(), {})) KOVStopErrors(action);
    --Depth;
}

bool KOVUpdateRun::IsActive() { return Depth > 0; }

int KOVUpdateRun::GetNumber() { return Number; }

void KOVUpdateRun::AtEnd(std::function<void()> action) { GetActions().push_back(std::move(action)); }
