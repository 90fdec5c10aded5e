#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/screens/ChatScreens.h"
#include "common/account/actions.h"
#include "common/games/gameThunks.h"
#include "common/http/PerformFetch.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/thumbnails/slices.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace chat {
namespace {

using testing::ElementsAre;

class Browsing : public testing::Test {
 protected:
  explicit Browsing(std::map<std::string, std::string> settings = {})
      : rig({.settings = std::move(settings), .site = site.responder()}) {
    std::erase_if(site.world.sorts, [](const auto& sort) { return sort.name == "FriendActivity"; });
    rig.step();
    store().dispatch(actions::SetScreenSize{{375, 667}});
    store().dispatch(actions::SetLocalUserId{"1"});
    store().dispatch(actions::ReceivedConversation{{.id = "9", .participants = {"1", "2"}}});
    store().dispatch(actions::ReceivedConversation{{.id = "10", .participants = {"1", "3"}}});
    browse("9");
  }
  kelta::Store& store() { return around.store; }
  void browse(const ConversationId& id) {
    store().dispatch(actions::SetRoute{Intent::Conversation, {.conversationId = id}, Intent::ConversationHub});
    store().dispatch(actions::SetRoute{Intent::BrowseGames, {.conversationId = id}});
    rig.advance(1);
  }
  void reply(const std::string& result) {
    rig.answer("POST", "*send-game-link-message", 200,
               R"({"resultType":")" + result +
                   R"(","messageId":"m1","sent":"2026-12-23T10:00:00Z","messageType":"Link",)"
                   R"("link":{"type":"Game","game":{"universeId":5}}})");
  }
  std::vector<std::string> sent(const std::string& address) const {
    std::vector<std::string> all;
    for (const auto& request : rig.requests()) {
      if (request.url.find(address) != std::string::npos) all.push_back(request.method == "POST" ? request.body : "");
    }
    return all;
  }
  analytics::Fields reported(const std::string& name) {
    around.analytics.EventStream.releaseKVREventStream();
    for (const auto& event : rig.analytics()) {
      if (event.name == name) return event.fields;
    }
    return {};
  }
  Intent shown() { return store().state()[slices::Location].current()->intent; }
  std::size_t messages() { return store().state()[slices::Conversations].get("9")->messages.size(); }

  site::Site site;
  Rig rig;
  Surroundings around{vuxel::make<ChatScreens>({.isVisible = true})};
};

TEST_F(Browsing, AGameWithoutACreatorCanBeSharedToo) {
  rig.answer("GET", "*games/list*", 200,
             R"({"games":[{"universeId":1,"placeId":1,"name":"Old Harbor"},)"
             R"({"universeId":2,"placeId":2,"name":"Rally","creatorId":1}]})");
  browse("10");
  EXPECT_TRUE(rig.findText("Rally"));
  EXPECT_TRUE(rig.findText("Old Harbor"));
  EXPECT_FALSE(rig.findText("By "));
}

TEST_F(Browsing, EachSortIsFetchedOnceAVisit) {
  const std::size_t lists = sent("games/list").size(), sorts = sent("games/sorts").size();
  rig.tap(*rig.findText("Recent"));
  rig.step();
  rig.tap(*rig.findText("Favorites"));  // while the other one is on its way
  rig.advance(1);
  rig.tap(*rig.findText("Recent"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Rally Ridge"));
  EXPECT_EQ(sent("games/list").size(), lists + 2);
  EXPECT_EQ(sent("games/sorts").size(), sorts);
}

TEST_F(Browsing, AGameThatOneMakesAFavoriteMeanwhileIsAvailable) {
  rig.tap(*rig.findText("Favorites"));
  rig.advance(1);
  const Vector2 first = rig.findText("Lighthouse Keepers")->get(PositionOnScreen);
  ::thunks::GamePostFavorite(around.session, "3093", true);
  rig.advance(1);
  EXPECT_EQ(rig.findText("Lighthouse Keepers")->get(PositionOnScreen), first) << "Nothing else comes under the finger";
  for (const char* const sort : {"Recent", "Favorites"}) {
    rig.tap(*rig.findText(sort));
    rig.advance(1);
  }
  EXPECT_TRUE(rig.findText("Spell It or Sink"));
  EXPECT_FALSE(rig.findText("Not Available"));
}

TEST_F(Browsing, PicturesComeFromTheServiceThatTheSwitchNames) {
  EXPECT_FALSE(sent("game-thumbnails?height=150").empty());
  const UniverseId game = site.world.sorts.front().games.front();
  EXPECT_NE(store().state()[slices::GameThumbnails].get(game), "");
}

TEST(BrowsingWithTheNewerPictures, AsksForNoOthers) {
  site::Site site;
  Rig rig{{.settings = {{"UniChatShareGameThumbnailMigrationV3", "true"}}, .site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  Surroundings around{vuxel::make<ChatScreens>({.isVisible = true})};
  around.store.dispatch(actions::ReceivedConversation{{.id = "9", .participants = {"1", "2"}}});
  around.store.dispatch(actions::SetRoute{Intent::BrowseGames, {.conversationId = "9"}});
  rig.advance(1);
  EXPECT_TRUE(std::ranges::none_of(rig.requests(), [](const auto& request) {
    return request.url.find("game-thumbnails?height=150") != std::string::npos;
  }));
}

TEST_F(Browsing, ALostConnectionIsNotTakenForHavingNoGames) {
  rig.answer("GET", "*games/list*", 400, "{}");
  rig.tap(*rig.findText("Favorites"));
  rig.advance(2);
  EXPECT_FALSE(rig.findText("You have no favorite games."));
  rig.answer("GET", "*games/list*", 200, R"({"games":[]})");
  rig.tap(rig.find("MyFavorite/Retry"));
  rig.advance(2);
  EXPECT_TRUE(rig.findText("You have no favorite games."));
}

TEST_F(Browsing, ASortThatTheServiceDoesNotHaveIsEmptyUntilItComes) {
  rig.tap(*rig.findText("Friend Activity"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("None of your friends are playing right now."));

  site.world.sorts = site::Site().world.sorts;
  rig.advance(600, 10);  // its list of sorts is that old, at the most
  browse("10");
  rig.tap(*rig.findText("Friend Activity"));
  rig.advance(1);
  EXPECT_FALSE(rig.findText("None of your friends are playing right now."));
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
}

TEST_F(Browsing, AGameIsSharedOnceAndStandsInTheConversation) {
  reply("Success");
  rig.tap(rig.find("Send"));
  rig.step();
  rig.tap(rig.find("Send"));
  rig.advance(1);
  EXPECT_EQ(sent("send-game-link-message").size(), 1u);
  EXPECT_EQ(shown(), Intent::Conversation);
  EXPECT_EQ(messages(), 1u);
}

TEST_F(Browsing, AGameThatCannotBeSharedLeavesOneWithTheGames) {
  for (const char* result : {"Moderated", "Failed"}) {
    store().dispatch(actions::ToastComplete{});
    reply(result);
    rig.tap(rig.find("Send"));
    rig.advance(1);
    EXPECT_EQ(store().state()[slices::Toast]->id, ToastIDs::GAME_NOT_SHAREABLE);
    EXPECT_EQ(shown(), Intent::BrowseGames);
    EXPECT_EQ(messages(), 0u);
  }
  EXPECT_EQ(sent("send-game-link-message").size(), 2u) << "It can be tried again";
}

TEST_F(Browsing, AGameWhoseAnswerWasLostIsSharedOnce) {
  rig.fail("POST", "*send-game-link-message", HttpProblem::TimedOut);
  const auto tell = rig.hold("GET", "*get-messages*", httpReply(200, "[]"));
  rig.tap(rig.find("Send"));
  rig.advance(1);
  EXPECT_FALSE(store().state()[slices::Toast]) << "Nobody knows yet";
  EXPECT_EQ(shown(), Intent::BrowseGames);
  tell();
  rig.advance(6);  // it may have been late
  EXPECT_EQ(store().state()[slices::Toast]->id, ToastIDs::GAME_NOT_SHAREABLE);

  store().dispatch(actions::ToastComplete{});
  const std::string universe = *Json::parse(sent("send-game-link-message").back())["universeId"].id();
  rig.answer("GET", "*get-messages*", 200,
             R"([{"id":"m1","senderTargetId":1,"senderType":"User","sent":"2026-12-24T10:00:00Z","read":true,)"
             R"("messageType":"Link","link":{"type":"Game","game":{"universeId":)" +
                 universe + "}}}]");
  rig.tap(rig.find("Send"));
  rig.advance(2);
  EXPECT_EQ(shown(), Intent::Conversation);
  EXPECT_FALSE(store().state()[slices::Toast]);
  EXPECT_EQ(messages(), 1u);
}

TEST_F(Browsing, WhoHasGoneElsewhereStaysThere) {
  reply("Success");
  rig.tap(rig.find("Send"));
  rig.step();
  store().dispatch(actions::PopRoute{});
  browse("10");
  EXPECT_EQ(messages(), 1u);
  EXPECT_EQ(shown(), Intent::BrowseGames);
}

TEST_F(Browsing, AfterALogOutNobodyHearsOfIt) {
  reply("Failed");
  rig.tap(rig.find("Send"));
  rig.step();
  endRequestSession(store());
  rig.advance(2);
  EXPECT_FALSE(store().state()[slices::Toast]);
}

TEST_F(Browsing, WhatIsSharedIsReported) {
  rig.tap(rig.find("Send"));
  rig.advance(1);
  EXPECT_EQ(reported("shareGameToChatFromChat").at("cid"), "9");
}

class BrowsingWithCommonEvents : public Browsing {
 protected:
  BrowsingWithCommonEvents() : Browsing({{"ShareGameEventConsolidationEnabled", "true"}}) {}
};

TEST_F(BrowsingWithCommonEvents, WhatIsSharedIsReportedAsFromAGamesPage) {
  EXPECT_EQ(reported("inputShareGameEntryPoint"), (analytics::Fields{{"btn", "uniChatInputBar"}}));
  rig.tap(rig.find("Send"));
  rig.advance(1);
  const analytics::Fields invite = reported("inputShareGameInviteSent");
  EXPECT_EQ(invite.at("participants"), "1,2");
  EXPECT_EQ(invite.at("senderId"), "1");
}

}  // namespace
}  // namespace chat
