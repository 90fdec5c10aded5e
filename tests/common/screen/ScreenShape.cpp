#include "common/screen/ScreenShape.h"

#include <gtest/gtest.h>

namespace {

TEST(ScreenShape, FollowsTheViewport) {
  EXPECT_EQ(orientationOf({800, 800}), DeviceOrientationMode::Portrait);
  EXPECT_EQ(formFactorOf({599, 100}, true), FormFactor::COMPACT);
  EXPECT_EQ(formFactorOf({600, 900}, true), FormFactor::WIDE);
  EXPECT_EQ(formFactorOf({800, 800}, false), FormFactor::WIDE);
}

}  // namespace
