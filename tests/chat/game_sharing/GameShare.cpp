#include "chat/game_sharing/GameShare.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "common/account/actions.h"
#include "common/account/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace chat {
namespace {

using testing::HasSubstr;

class SharingAGame : public testing::Test {
 protected:
  SharingAGame() {
    rig.setWallTime(1.8e9);
    around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
  }
  void open(PlaceId placeId = "2003") {
    around.show(vuxel::make<GameShare>({.placeId = std::move(placeId)}));
    rig.advance(2);
  }
  std::vector<std::string> titles() const {
    std::vector<std::string> all;
    for (const auto& one : rig.dump()) {
      if (one.path.ends_with("Words/Title")) all.push_back(one.text);
    }
    return all;
  }
  std::vector<std::string> sent() const {
    std::vector<std::string> bodies;
    for (const auto& request : rig.requests()) {
      if (request.url.ends_with("send-game-link-message")) bodies.push_back(request.body);
    }
    return bodies;
  }
  void tapSendOf(const std::string& title) {
    const Vector2 place = rig.findText(title)->get(PositionOnScreen);
    rig.tap({rig.find("Search").get(SizeOnScreen).x - 30, place.y + 12});
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(SharingAGame, GoesOutOnceAndMovesNothing) {
  open();
  const std::vector<std::string> before = titles();
  tapSendOf("Ivo");
  rig.step();
  tapSendOf("Ivo");
  rig.advance(2);
  ASSERT_EQ(sent().size(), 1u);
  EXPECT_THAT(sent().front(), HasSubstr("3003"));
  EXPECT_TRUE(rig.findText("Sent"));
  EXPECT_EQ(titles(), before);
}

TEST_F(SharingAGame, AConversationThatComesMeanwhileMovesNobodyUnderTheFinger) {
  open();
  const Vector2 place = rig.findText("Ivo")->get(PositionOnScreen);
  around.store.dispatch(actions::ReceivedConversation{{.id = "9",
                                                       .title = "Strangers",
                                                       .participants = {"1", "2", "3"},
                                                       .serverState = ServerState::CREATED,
                                                       .lastUpdated = DateTime::now()}});
  rig.advance(0.1);
  EXPECT_EQ(rig.findText("Ivo")->get(PositionOnScreen), place);
}

TEST_F(SharingAGame, SomebodyIsSeenAboveTheKeyboardOfATurnedPhone) {
  rig.set("screen.viewport", Json::List{568, 170});
  open();
  EXPECT_FALSE(titles().empty());
}

TEST_F(SharingAGame, CanBeTriedAgainAfterAFailure) {
  open();
  rig.answer("POST", "*send-game-link-message", 200, R"({"resultType":"Moderated"})");
  tapSendOf("Ivo");
  rig.step();
  EXPECT_TRUE(rig.findText("Sent"));
  rig.advance(2);
  EXPECT_FALSE(rig.findText("Sent"));
  EXPECT_EQ(around.store.state()[slices::Toast]->id, ToastIDs::GAME_NOT_SHAREABLE);
}

TEST_F(SharingAGame, IsReportedWithWhatTheServiceAnswered) {
  open();
  rig.answer("POST", "*send-game-link-message", 400, "{}");
  tapSendOf("Ivo");
  rig.advance(2);
  const auto& events = rig.analytics();
  const auto send = std::ranges::find(events, "clickSendBtnFromGameShareCard", &engine::AnalyticsService::Entry::name);
  ASSERT_NE(send, events.end());
  EXPECT_EQ(send->fields.at("httpStatus"), "400");
}

TEST_F(SharingAGame, TheNewerPageTellsHowFarEachSendIs) {
  rig.host().settings.set("VuxelShareTargetGame_DEV", "true");
  open();
  tapSendOf("Ivo");
  rig.step();
  EXPECT_TRUE(rig.findText("Sending"));
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Sent"));
  rig.answer("POST", "*send-game-link-message", 200, R"({"resultType":"Moderated"})");
  tapSendOf("pixel_heron");
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Failed"));
}

TEST_F(SharingAGame, BeginsAConversationWithAFriend) {
  open();
  const std::vector<std::string> before = titles();
  while (!around.store.state()[slices::OldestConversationIsFetched]) {
    (void)thunks::GetLocalUserConversations(around.session);
    rig.advance(1);
  }
  EXPECT_EQ(titles(), before) << "Friends who come later push nobody down";
  rig.tap(rig.find("Search"));
  rig.advance(0.1);
  rig.type("lina_l");
  rig.advance(1);
  tapSendOf("lina_limao");
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Sent"));
  const auto& conversations = site.world.conversations;
  EXPECT_TRUE(std::ranges::any_of(
      conversations, [&](const auto& entry) { return sent().front().find(entry.first) != std::string::npos; }));
}

TEST_F(SharingAGame, WhatCouldNotBeLoadedComesWithARetry) {
  rig.answer("GET", "*multiget-place-details*", {httpReply(400, "{}")}, 1);
  open();
  EXPECT_TRUE(titles().empty());
  rig.tap(rig.find("Retry"));
  rig.advance(3);
  EXPECT_FALSE(titles().empty());
}

TEST_F(SharingAGame, TellsWhoHasNobodyToSendItTo) {
  site.world.userId = "1019";
  around.store.dispatch(::actions::SetLocalUserId{site.world.userId});
  const auto arrive = rig.hold("GET", "https://friends.*/friends*", httpReply(200, R"({"data":[]})"));
  open();
  EXPECT_TRUE(rig.find("Indicator").get(Visible)) << "The friends may still come";
  arrive();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Make friends to start chatting."));
}

TEST_F(SharingAGame, OutlivesWhoWantedToShareIt) {  // while the page slides away
  open();
  ::thunks::ClearUserSpecificData(around.store);
  rig.advance(0.1);
  EXPECT_TRUE(titles().empty());
}

}  // namespace
}  // namespace chat
