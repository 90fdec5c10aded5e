#include "tests/shell/ShellFixture.h"

namespace {

using enum KeyCode;

class CarouselTest : public ShellTest {
 protected:
  void open(std::initializer_list<KeyCode> way) {  // the page of all games of a list
    signIn();
    rig.advance(2);
    press(way);
    press({ButtonA, DPadDown});
    ASSERT_EQ(selected(), "Play");
  }
  std::vector<std::string> begun() const {  // games
    std::vector<std::string> games;
    for (const std::string& call : console.calls) {
      if (call.starts_with("beginGame")) games.push_back(call);
    }
    return games;
  }
  std::vector<UniverseId>& favorites() { return site.world.people.at("1001").favorites; }
};

TEST_F(CarouselTest, AFavouriteThatIsTakenAwayStaysAtHand) {
  open({DPadRight, DPadDown, DPadDown});
  press(DPadRight);
  EXPECT_EQ(selected(), "Favorited");
  const auto before = favorites();
  press(ButtonA);
  EXPECT_EQ(selected(), "Favorite");
  EXPECT_EQ(favorites().size(), before.size() - 1);
  press(ButtonA);
  EXPECT_EQ(selected(), "Favorited");
  EXPECT_TRUE(std::ranges::is_permutation(favorites(), before));
  press(DPadRight);
  EXPECT_EQ(selected(), "Favorited");  // nothing lies beyond
}

TEST_F(CarouselTest, PlayStartsTheSameGameAgain) {
  rig.host().screen.overscan.set({0.9, 0.9});
  open({DPadRight, DPadRight, DPadRight, DPadDown, DPadDown});
  press({DPadUp, DPadRight, DPadRight, DPadDown, ButtonA});
  console.fire("gameJoined", {Json(0), Json(begun().at(0).substr(begun().at(0).rfind(' ') + 1))});
  rig.advance(2);
  press(ButtonA);
  ASSERT_EQ(begun().size(), 2);
  EXPECT_EQ(begun()[0], begun()[1]);
}

}  // namespace
