#include "common/games/ErrorKeys.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace {

TEST(LaunchError, HasATextForEveryReason) {
  EXPECT_EQ(LaunchErrorLocalizationKeys("Failed"), "Feature.GamePage.QuickLaunch.LaunchError.RequestFailed");
  EXPECT_EQ(LaunchErrorLocalizationKeys("SomethingNew"),
            "Feature.GamePage.QuickLaunch.LaunchError.UnplayableOtherReason");
  EXPECT_THROW(LaunchErrorLocalizationKeys(""), Error);
}

}  // namespace
