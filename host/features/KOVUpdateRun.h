#pragma once
#include <functional>

/// The time in which features are built, from the first build to the end of the outermost update. What is shown of the
/// model only notes what is out of date meanwhile, and is drawn once at the end:
///
///     if (KOVUpdateRun::IsActive()) KOVUpdateRun::AtEnd([] { ... });
class KOVUpdateRun {
public:
    KOVUpdateRun();
    ~KOVUpdateRun();

    static bool IsActive();
    /// Tells one run from the next.
    static int GetNumber();
    /// Runs an action when the outermost run ends, in the order in which they came. Its errors are reported.
    static void AtEnd(std::function<void()> action);
};
