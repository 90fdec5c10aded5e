#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "shell/elements/voteBar.h"

namespace {

TEST(VoteBar, IsFilledByTenths) {
  struct Votes {
    int up, down;
    double filled;
  };
  for (const auto& [up, down, filled] : {Votes{2, 1, 0.7}, Votes{1, 19, 0.1}, Votes{19, 1, 1}, Votes{0, 3, 0}}) {
    Rig rig{{.viewport = {1920, 1080}}};
    const Surroundings around{shell::voteBar(up, down)};
    rig.advance(0.1);
    EXPECT_NEAR(rig.find("Up").get(SizeOnScreen).x, 203 * filled, 0.01) << up << " to " << down;
    EXPECT_NEAR(rig.find("Down").get(SizeOnScreen).x, 203 * (1 - filled), 0.01);
  }
}

}  // namespace
