#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/friends/PeopleListContextualMenu.h"
#include "app/friends/PlacesListContextualMenu.h"
#include "app/overlay/CentralOverlay.h"
#include "common/events/NotificationType.h"
#include "common/games/gameThunks.h"
#include "common/navigation/slices.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ListMenuTest : public testing::Test {
 protected:
  ListMenuTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
    shapeScreen({375, 667});
    around.show(vuxel::make<app::CentralOverlay>({.displayOrder = 12}));
    (void)thunks::ApiFetchUsersFriends(around.session, UserId(site.world.userId), {});
    rig.advance(2);
  }
  void shapeScreen(Vector2 size) {
    rig.host().screen.viewport.set(size);
    around.store.dispatch(actions::SetScreenSize{size});
    around.store.dispatch(actions::SetFormFactor{size.x > 600 ? FormFactor::WIDE : FormFactor::COMPACT});
  }
  Shared<User> user(const char* id) { return around.store.state()[slices::Users].get(id); }
  void openPerson(const char* id) {
    app::PeopleListArguments arguments;
    arguments.user = user(id);
    arguments.positionIndex = 3;
    arguments.anchor = {200, 100, 296, 220};
    around.store.dispatch(actions::SetCentralOverlay{OverlayType::PeopleList, share(std::move(arguments))});
    rig.advance(1);
  }
  void openGame(GameSortEntry game) {
    app::PlacesListArguments arguments;
    arguments.game = std::move(game);
    arguments.anchor = {200, 100, 296, 220};
    around.store.dispatch(actions::SetCentralOverlay{OverlayType::PlacesList, share(std::move(arguments))});
    rig.advance(2);
  }
  void tap(const char* text) {
    rig.tap(*rig.findText(text));
    rig.advance(0.5);
  }
  bool isOpen() { return around.store.state()[slices::CentralOverlay].type.has_value(); }
  std::vector<std::string> said(NotificationType type) {  // to the host
    std::vector<std::string> payloads;
    for (const auto& broadcast : rig.broadcasts()) {
      if (broadcast.type == numberOf(type)) payloads.push_back(broadcast.payload);
    }
    return payloads;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(ListMenuTest, AFriendWhoPlaysIsJoinedFromTheirMenu) {
  openPerson("1002");
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
  rig.picture("person-playing.png");
  shapeScreen({900, 600});
  rig.advance(1);
  openPerson("1002");
  rig.picture("person-playing-wide.png");
  tap("Join");
  EXPECT_FALSE(isOpen());
  EXPECT_THAT(said(NotificationType::LAUNCH_GAME), ElementsAre(HasSubstr("2001")));
}

TEST_F(ListMenuTest, ChattingLeavesTheMenuOpenAndTheProfileClosesIt) {
  openPerson("1011");
  EXPECT_FALSE(rig.findText("Join"));
  rig.picture("person.png");
  tap("Chat with velvet_moss");
  EXPECT_THAT(said(NotificationType::LAUNCH_CONVERSATION), ElementsAre("1011"));
  EXPECT_TRUE(isOpen());
  tap("View Profile");
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(getCurrentPage(around.store.state()).key(), "ViewUserProfile:1011");
}

TEST_F(ListMenuTest, FriendsOfAGameStayInTheListAndAreJoinedWhileTheyPlay) {
  openGame({.universeId = "3001", .placeId = "2001"});
  rig.picture("game.png");
  around.store.dispatch(actions::SetUserPresence{"1007", PresenceType::ONLINE});
  around.store.dispatch(actions::SetGameUserIsPlaying{"1011", "3001"});
  rig.step();
  EXPECT_TRUE(rig.findText("Nightingale77"));
  EXPECT_FALSE(rig.findText("velvet_moss"));
  rig.tap(rig.find("1007/Join"));
  rig.step();
  EXPECT_THAT(said(NotificationType::LAUNCH_GAME), ElementsAre());
  rig.tap(rig.find("1002/Join"));
  rig.step();
  EXPECT_THAT(said(NotificationType::LAUNCH_GAME), ElementsAre(HasSubstr("2001")));
  EXPECT_TRUE(isOpen());
}

TEST_F(ListMenuTest, OnATurnedPhoneAFriendCanBeJoinedToo) {
  shapeScreen({667, 320});
  around.store.dispatch(actions::SetTopBarHeight{90});  // with a long message of the site
  openGame({.universeId = "3001", .placeId = "2001"});
  rig.tap(rig.find("1002/Join"));
  rig.step();
  EXPECT_THAT(said(NotificationType::LAUNCH_GAME), ElementsAre(HasSubstr("2001")));
}

TEST_F(ListMenuTest, WhatIsKnownOfAGameComesAfterARefusal) {
  rig.answer("GET", "*multiget-place-details*", {httpReply(400, "{}")}, 1);
  openGame({.universeId = "3116", .placeId = "2116"});
  EXPECT_FALSE(rig.findText("25"));
  rig.advance(2);
  EXPECT_TRUE(rig.findText("25"));
}

TEST_F(ListMenuTest, AFriendCanBeJoinedOnceTheirGameIsPaidFor) {
  site.world.people.at("1002").presence = {{0, site::Presence::InGame, "3116"}};
  (void)thunks::ApiFetchUsersPresences(around.session, {UserId("1002")});
  rig.advance(1);
  openPerson("1002");
  EXPECT_TRUE(rig.findText("25"));
  site.world.user().products.insert(site.world.games.at("3116").productId());
  (void)thunks::FetchGamePlayabilityAndProductInfo(around.session, "3116");  // as its page does
  rig.advance(1);
  tap("Join");
  EXPECT_THAT(said(NotificationType::LAUNCH_GAME), ElementsAre(HasSubstr("2116")));
}

TEST_F(ListMenuTest, AGameThatMustBePaidForTellsItsPriceAndOpensItsPage) {
  openGame({.universeId = "3116", .placeId = "2116"});
  tap("25");
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(getCurrentPage(around.store.state()).key(), "GameDetail:3116");
}

}  // namespace
