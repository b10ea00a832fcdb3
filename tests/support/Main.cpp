#include "KOVCheck.h"
#include "KOVOMModule.h"
#include <gtest/gtest.h>
#include <optional>

KOV_LOCAL_MODULE("tests")

namespace {

/// Takes the checks that nobody expected and fails for each.
class UnexpectedChecks {
public:
    ~UnexpectedChecks()
    {
        for (const KOVFailedCheck& each : log_.GetFailures())
            ADD_FAILURE() << "Unexpected " << each.text << "A test that expects a failed check takes it: KOVCheckLog";
    }

private:
    const KOVCheckLog log_;
};

class CheckListener : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { checks_.emplace(); }
    void OnTestEnd(const testing::TestInfo&) override { checks_.reset(); }

    std::optional<UnexpectedChecks> checks_;
};

/// Loads the library into the host as an application would, with the test program's own bindings; at the end nothing
/// that the library made may be left.
class LoadedLibrary : public testing::Environment {
    void SetUp() override
    {
        const UnexpectedChecks checks;
        KOVRegisterModule(KOVThisModule());
        ASSERT_EQ(KOVLoadLibrary(KOV_LIBRARY), S_OK);
    }
    void TearDown() override
    {
        EXPECT_EQ(KOVUnloadLibrary(KOV_LIBRARY), S_OK) << "an extension of the library is still alive";
        EXPECT_TRUE(KOVUnregisterModule(KOVThisModule()));
    }
};

} // namespace

int main(int argc, char** argv)
{
    testing::InitGoogleTest(&argc, argv);
    testing::AddGlobalTestEnvironment(new LoadedLibrary);
    testing::UnitTest::GetInstance()->listeners().Append(new CheckListener);
    return RUN_ALL_TESTS();
}
