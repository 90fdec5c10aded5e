#include "shell/elements/notice.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace {

TEST(Notice, StandsAtTheRight) {
  Rig rig{{.viewport = {1920, 1080}}};
  const Surroundings around{shell::notice("You have been away for a while.")};
  rig.advance(0.1);
  const ObjectRef words = rig.findText("You have been away for a while.");
  ASSERT_TRUE(words);
  EXPECT_NEAR(words->get(PositionOnScreen).x + words->get(SizeOnScreen).x, 1920, 1);
}

}  // namespace
