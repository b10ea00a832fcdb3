#include "RandomDrawings.h"
#include <gtest/gtest.h>
#include <random>

/// A taste of what the fuzz target of the same name does for hours.
TEST(RandomDrawings, ShowWhatIsThere)
{
    for (unsigned seed = 1; seed <= 40; ++seed) {
        std::mt19937 random(seed);
        RandomDrawings drawings;
        for (int i = 0; i < 40; ++i) {
            RandomDrawings::Edit edit;
            for (unsigned char& byte : edit) byte = static_cast<unsigned char>(random());
            drawings.Make(edit);
            ASSERT_EQ(drawings.FindFault(), "") << "history " << seed << ":\n" << drawings.GetHistory();
        }
    }
}
