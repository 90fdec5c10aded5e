#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chat/playing_together/GameDrawer.h"
#include "chat/playing_together/GamesButton.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/slices.h"
#include "common/account/actions.h"
#include "common/games/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace chat {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const PlaceId LIGHTHOUSE = "2001", RALLY = "2002", BAKERY = "2003";

struct BarState {
  bool isOpen = false;
  bool operator==(const BarState&) const = default;
};

class Bar : public vuxel::Component<vuxel::NoState, BarState> {  // of the conversation "9"
  vuxel::Element render() override {
    const auto turn = [this](bool isOpen) { setState(&BarState::isOpen, isOpen); };
    const auto conversation = service<kelta::Store>().state()[slices::Conversations].get("9");
    return vuxel::Column(
        {}, {{"GamesButton", vuxel::make<GamesButton>({.conversation = conversation,
                                                       .isOpen = state.isOpen,
                                                       .onActivated = [=, this] { turn(!state.isOpen); }})},
             {"Drawer", vuxel::make<GameDrawer>(
                            {.conversationId = "9", .isOnTop = true, .isOpen = state.isOpen, .onTurned = turn})}});
  }
};

class PlayingTogether : public testing::Test {
 protected:
  PlayingTogether() {
    rig.step();
    store().dispatch(actions::SetScreenSize{{375, 667}});
    store().dispatch(actions::SetLocalUserId{"1"});
    rig.answer("GET", "*games/list*", 500, "{}");
  }
  kelta::Store& store() { return around.store; }
  void play(const UserId& id, const PlaceId& game, double lastOnline = 0, const PlaceId& place = {}) {
    thunks::UpdateUsers(store(), {{.id = id,
                                   .name = "friend " + id,
                                   .presence = PresenceType::IN_GAME,
                                   .placeId = place.empty() ? game : place,
                                   .rootPlaceId = game,
                                   .gameInstanceId = "server-" + id,
                                   .lastOnline = lastOnline}});
  }
  Conversation conversation(const PlaceId& pinned = {}) const {
    return {.id = "9",
            .participants = {"1", "2", "3", "4", "5", "6", "7"},
            .serverState = ServerState::CREATED,
            .pinnedGame = {.universeId = pinned.empty() ? "" : "300" + pinned.substr(3), .rootPlaceId = pinned}};
  }
  void open(const PlaceId& pinned = {}) {
    store().dispatch(actions::ReceivedConversation{conversation(pinned)});
    around.show(vuxel::make<Bar>({}));
    rig.advance(1);
  }
  void tap(const std::string& text) {
    ASSERT_TRUE(rig.findText(text)) << text;
    rig.tap(*rig.findText(text));
    rig.advance(0.5);
  }
  std::string launched() const { return rig.broadcasts().empty() ? "" : rig.broadcasts().back().payload; }
  std::vector<std::string> reportedCards() const {
    around.analytics.EventStream.releaseKVREventStream();
    std::vector<std::string> places;
    for (const auto& entry : rig.analytics()) {
      if (entry.name == "loadGameLinkCardInChat") places.push_back(entry.fields.at("pid"));
    }
    return places;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

std::vector<std::string> told(const PlayedGames& games) {  // "2001: 3 2"
  std::vector<std::string> all;
  for (const PlayedGame& game : games) {
    std::string one = (game.isPinned ? "*" : "") + game.placeId + ":";
    for (const Shared<User>& user : game.players) one += " " + user->id;
    all.push_back(std::move(one));
  }
  return all;
}

TEST_F(PlayingTogether, GamesAreOrderedByWhoPlaysThem) {
  EXPECT_THAT(playedGames(store().state(), conversation(RALLY)), IsEmpty());
  EXPECT_THAT(told(offeredGames(store().state(), conversation(RALLY))), ElementsAre("*2002:"));
  store().dispatch(actions::SetMostRecentlyPlayedGames{{.playableGamePlaceId = BAKERY}});
  EXPECT_THAT(told(offeredGames(store().state(), conversation())), ElementsAre("2003:"));

  play("1", LIGHTHOUSE, 99);  // the user does not count
  play("2", LIGHTHOUSE, 10);
  play("3", LIGHTHOUSE, 30);
  play("4", RALLY, 20);
  play("5", BAKERY, 40);
  play("6", "0", 50);
  EXPECT_THAT(told(playedGames(store().state(), conversation())), ElementsAre("2001: 3 2", "2003: 5", "2002: 4"));
  EXPECT_THAT(told(playedGames(store().state(), conversation(RALLY))), ElementsAre("*2002: 4", "2001: 3 2", "2003: 5"));
  EXPECT_THAT(told(playedGames(store().state(), conversation("2004"))).size(), 3u);
  EXPECT_THAT(told(offeredGames(store().state(), conversation("2004"))).front(), "*2004:");
}

TEST_F(PlayingTogether, FriendsAreJoinedWhereTheyPlay) {
  play("2", LIGHTHOUSE, 20);
  play("3", LIGHTHOUSE, 10);
  play("4", RALLY, 10, "777");
  open();
  EXPECT_TRUE(rig.findText("Rally Ridge")) << "The drawer has opened by itself";
  EXPECT_THAT(reportedCards(), ElementsAre(LIGHTHOUSE, RALLY));
  play("5", RALLY);
  play("6", RALLY);  // most are there now, but nothing moves
  rig.advance(0.5);
  tap("Join");  // the frontmost is the last
  EXPECT_EQ(launched(), R"({"referralPage":"UniChat","userId":"4"})") << "In another place one follows the friend";
  tap("Show Less");
  EXPECT_FALSE(rig.findText("Rally Ridge"));
  EXPECT_TRUE(rig.findText("Show More (+1)"));
  tap("Join");
  EXPECT_EQ(launched(), R"({"referralPage":"UniChat","placeId":"2001","gameInstanceId":"server-2"})");
}

TEST_F(PlayingTogether, WhoseGameDidNotComeAtOnceCanStillBeJoined) {
  rig.answer("GET", "*place-details*", {httpReply(500, "{}")}, 3);
  rig.answer("GET", "*game-thumbnails*", {httpReply(500, "{}")}, 2);
  play("2", LIGHTHOUSE);
  open();
  EXPECT_FALSE(rig.findText("Join"));
  rig.advance(30);
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
  EXPECT_TRUE(rig.findText("Join"));
  const std::string token = store().state()[slices::PlaceInfos].get(LIGHTHOUSE)->imageToken;
  EXPECT_FALSE(store().state()[slices::PlaceThumbnails].get(token).empty()) << "It has its picture";
}

TEST_F(PlayingTogether, APinnedGameIsStartedForTheConversation) {
  open(BAKERY);
  EXPECT_FALSE(rig.findText("Pinned Game"));
  rig.tap(rig.find("GamesButton"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Pinned Game"));
  tap("Play");
  EXPECT_EQ(launched(), R"({"referralPage":"UniChat","placeId":"2003","conversationId":"9"})");
}

TEST_F(PlayingTogether, GamesArePinnedAndUnpinned) {
  play("2", LIGHTHOUSE);
  play("3", BAKERY);
  open(BAKERY);
  rig.answer("POST", "*set-conversation-universe", 200, "{}");
  rig.answer("POST", "*reset-conversation-universe", 400, "{}");
  tap("Lighthouse Keepers");
  tap("Pin Game");
  EXPECT_FALSE(rig.findText("Pin Game")) << "The menu has closed";
  EXPECT_THAT(rig.requests().back().body, HasSubstr("3001"));
  rig.tap(rig.find("2003Pinned/Entry"));  // where the faces are
  rig.advance(0.5);
  tap("Unpin Game");
  EXPECT_EQ(store().state()[slices::Toast]->id, ToastIDs::UNPIN_GAME_FAILED);
}

}  // namespace
}  // namespace chat
