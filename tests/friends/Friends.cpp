#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "friends/FriendsProgram.h"
#include "site/Site.h"

namespace {

using testing::HasSubstr;

class FriendsTest : public testing::Test {
 protected:
  FriendsTest() { rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"}); }
  std::string textAt(const char* path) { return rig.find(path).get(Text); }
  static HttpReply refusal(int status, HttpHeaders headers = {}) { return httpReply(status, "{}", std::move(headers)); }

  site::Site site;
  Rig rig{{.site = site.responder()}};
};

// Two busy services on the way: the friends come after a retry, their presences when the service says so.
TEST_F(FriendsTest, FriendsComeWithPicturesAndGamesAndOneIsInvited) {
  rig.answer("GET", "https://friends.*/friends", {refusal(503)}, 1);
  rig.answer("POST", "https://presence.*", {refusal(429, {{"Retry-After", "3"}})}, 1);
  const auto program = friends::start(rig.engine());
  rig.advance(1.9);
  EXPECT_FALSE(rig.findText("OakAndEmber"));
  rig.advance(0.5);
  EXPECT_EQ(textAt("1002/Presence"), "");
  rig.advance(4);
  EXPECT_EQ(textAt("1002/Presence"), "Lighthouse Keepers");
  EXPECT_EQ(textAt("1005/Presence"), "Offline");
  EXPECT_TRUE(rig.findText("Friends (44)"));
  ASSERT_EQ(rig.printed().size(), 1u);
  EXPECT_THAT(rig.printed()[0], HasSubstr("OakAndEmber: IN_GAME Lighthouse Keepers, with a picture"));
  EXPECT_THAT(rig.printed()[0], HasSubstr("Rally Ridge by GravelRunner, with an icon"));
  EXPECT_EQ(rig.printed()[0].find("without"), std::string::npos);

  rig.tap(rig.find("GameList/3014/Icon"));
  rig.step();
  const std::size_t before = site.world.talkWith("1053").messages.size();
  rig.tap(rig.find("1053/Invite"));
  rig.advance(0.5);
  const auto& messages = site.world.talkWith("1053").messages;
  ASSERT_EQ(messages.size(), before + 2);
  EXPECT_EQ(messages[before].text, "Come join me in Teapot Regatta");
  EXPECT_EQ(messages[before + 1].gameId, "3014");
  EXPECT_EQ(rig.find("1053/Invite/Icon").get(Image), "UniApp/icons/actions_selectOn");
  rig.tap(rig.find("GameList/3093/Icon"));
  rig.step();
  EXPECT_EQ(rig.find("1053/Invite/Icon").get(Image), "UniApp/icons/GameDetails/share");  // not yet to this one
}

TEST_F(FriendsTest, SomeoneWithoutFriendsSeesThat) {
  rig.answer("GET", "https://friends.*/friends", 200, R"({"data":[]})");
  const auto program = friends::start(rig.engine());
  rig.advance(0.5);
  EXPECT_TRUE(rig.findText("Friends (0)"));
}

TEST_F(FriendsTest, WhatFailedCanBeTriedAgain) {
  rig.answer("GET", "https://friends.*/friends", {refusal(400)}, 1);
  rig.answer("POST", "https://chat.*", {refusal(400)}, 1);
  const auto program = friends::start(rig.engine());
  rig.advance(0.5);
  rig.tap(rig.find("Page/Content"));
  rig.advance(0.5);
  const auto& messages = site.world.talkWith("1053").messages;
  const std::size_t before = messages.size();
  const Object& icon = rig.find("1053/Invite/Icon");
  const Color usual = icon.get(ImageColor);
  rig.tap(icon);
  rig.advance(0.5);
  EXPECT_NE(icon.get(ImageColor), usual);
  EXPECT_EQ(messages.size(), before);
  rig.tap(icon);
  rig.advance(0.5);
  EXPECT_GT(messages.size(), before);
}

TEST_F(FriendsTest, TheLanguageAndTheThemeChangeWhileItRuns) {
  const auto program = friends::start(rig.engine());
  rig.advance(0.5);
  const Color dark = rig.find("Page").get(BackgroundColor);
  rig.host().locale.current.set("de-de");
  rig.host().native.theme.set("Light");
  rig.step();
  EXPECT_TRUE(rig.findText("Freunde (44)"));
  EXPECT_NE(rig.find("Page").get(BackgroundColor), dark);
}

}  // namespace
