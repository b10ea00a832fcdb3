#include "KOVOMModule.h"
#include <gtest/gtest.h>

KOV_LOCAL_MODULE("tests")

namespace {

/// Loads the library into the host as an application would, with the test program's own bindings; at the end nothing
/// that the library made may be left.
class LoadedLibrary : public testing::Environment {
    void SetUp() override
    {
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
    return RUN_ALL_TESTS();
}
