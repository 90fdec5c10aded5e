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

TEST_F(CarouselTest, ASearchThatFailsIsNotOneThatFindsNothing) {
  signIn();
  rig.advance(2);
  press({ButtonB, ButtonR1, ButtonR1});
  rig.answer("GET", "*keyword=bakery*", {httpReply(500, "")}, 1);
  console.answers["keyboard"] = "bakery";
  press(ButtonX, 1);
  EXPECT_TRUE(shows("We could not connect to Kivora. Please check your connection and try again."));
  rig.advance(3);
  EXPECT_TRUE(shows("Bakery Tycoon"));
}

TEST_F(CarouselTest, ASearchIsToldByItsLastWords) {
  signIn();
  rig.advance(2);
  press({ButtonB, ButtonR1, ButtonR1});
  for (const char* const words : {"fox", "bakery"}) {
    console.answers["keyboard"] = words;
    press(ButtonX, 2);
  }
  press(ButtonB);
  rig.advance(100);
  std::vector<std::string> told;
  for (const auto& entry : rig.analytics()) {
    if (entry.name == "Widget" && entry.fields.at("WidgetName") == "GameSearchScreen")
      told.push_back(entry.fields.at("Status") + " " + entry.fields.at("Title"));
  }
  EXPECT_EQ(told, (std::vector<std::string>{"Show fox", "Focus fox", "Close bakery"}));
}

}  // namespace
