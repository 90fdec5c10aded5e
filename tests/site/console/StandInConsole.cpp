#include "site/console/StandInConsole.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

using site::ConsoleAccount;
using testing::ElementsAre;

class StandInConsoleTest : public testing::Test {
 protected:
  engine::ConsoleBridge& bridge() { return *rig.host().console.bridge; }
  int result(const Promise<int>& call) {
    std::optional<int> answer;
    call.andThen([&](int number) { answer = number; });
    rig.advance(0.5);
    return answer.value_or(-100);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  site::StandInConsole console{site, rig.host().console};
};

TEST_F(StandInConsoleTest, ANewUserGetsAnAccountAndLinksAnother) {
  constexpr int FAILED = -1, UNLINKED = 2, TAKEN = 16, WRONG = 17;
  EXPECT_EQ(site.world.userId, "");
  console.account = ConsoleAccount::New;
  EXPECT_EQ(result(bridge().link("OakAndEmber", "long-walks")), FAILED) << "It asks for a second step";
  EXPECT_EQ(result(bridge().hasLinked()), UNLINKED);
  EXPECT_EQ(result(bridge().signUp("MiraStone", "sail-away")), TAKEN);
  EXPECT_EQ(result(bridge().signUp("AdaPilot", "sail-away")), 0);
  EXPECT_EQ(result(bridge().hasLinked()), 0);
  EXPECT_EQ(result(bridge().logIn()), 0);
  EXPECT_EQ(rig.host().players.local.get()->name, "AdaPilot");
  EXPECT_EQ(result(bridge().link("AdaPilot", "sailaway")), WRONG);
  EXPECT_EQ(result(bridge().link("AdaPilot", "sail-away")), 0);
  EXPECT_EQ(rig.host().console.user->displayName(), "Mira");  // as before
  for (const std::string& call : console.calls) EXPECT_EQ(call.find("sail"), std::string::npos) << call;
}

TEST_F(StandInConsoleTest, OnlyWhoOpenedTheKeyboardLastHearsWhatIsTyped) {
  std::vector<Promise<Json>> windows;
  std::vector<Resolver<Json>> ends;
  console.show = [&](const site::StandInConsole::Window&) {
    return Promise<Json>::create([&](Resolver<Json> end) { ends.push_back(std::move(end)); });
  };
  std::vector<std::string> heard;
  const auto open = [&](const std::string& name) {
    bridge().keyboard({.title = name}).andThen([&heard, name](const std::string& text) {
      heard.push_back(name + ": " + text);
    });
    rig.step();
  };
  open("Password");
  open("Search");
  ASSERT_EQ(ends.size(), 2U);
  ends[0].resolve("secret");
  ends[1].resolve("boats");
  rig.step();
  EXPECT_THAT(heard, ElementsAre("Search: boats"));
  console.show = nullptr;
}

TEST_F(StandInConsoleTest, AnswersAsItIsTold) {
  console.set("answer.buy", 7);
  console.set("answer.link", Json());
  EXPECT_EQ(result(bridge().buy("tokka-400")), 7);
  EXPECT_EQ(result(bridge().link("MiraStone", "x")), -100);  // it fails
  EXPECT_THROW(console.set("account", "Nobody"), Failure);
  EXPECT_THROW(console.fire("exploded", {}), Failure);
  EXPECT_THAT(console.calls, ElementsAre("buy tokka-400", "link MiraStone"));
}

}  // namespace
