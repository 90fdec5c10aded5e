#include "app/friends/UserCarousel.h"

#include <gtest/gtest.h>

#include "app/friends/PeopleListContextualMenu.h"
#include "app/friends/UserTile.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/slices.h"
#include "common/overlay/thunks.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/users/actions.h"
#include "common/users/thunks.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class UserCarouselTest : public testing::Test {
 protected:
  UserCarouselTest() {
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    around.show(vuxel::make<app::UserCarousel>({}));
    rig.step();
  }
  void befriend(int count) {
    for (int i = 1; i <= count; ++i) {
      const std::string id = std::to_string(1000 + i);
      around.store.dispatch(actions::AddUser{share(User{.id = id, .name = "Friend " + id, .isFriend = true})});
    }
    around.store.dispatch(actions::SetFriendCount{count});
    rig.advance(0.5);
  }
  void tap(const char* text) {
    rig.tap(*rig.findText(text));
    rig.advance(0.5);
  }
  Shared<app::PeopleListArguments> menu() {
    return as<app::PeopleListArguments>(around.store.state()[slices::CentralOverlay].arguments);
  }
  double left(const char* text) { return rig.findText(text)->get(PositionOnScreen).x; }
  std::string pageOpenedBy(const char* text) {
    tap(text);
    const std::string page = getCurrentPage(around.store.state()).key();
    thunks::SetNavigationLocked(around.store, false);
    return page;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(UserCarouselTest, NobodyMovesWhileAMenuStandsBesideAFriend) {
  befriend(40);
  tap("Friend 1002");
  ASSERT_TRUE(menu());
  EXPECT_EQ(std::pair(menu()->user->id, menu()->positionIndex), std::pair(UserId("1002"), 3));
  const double before = left("Friend 1001");
  around.store.dispatch(actions::SetUserPresence{"1030", PresenceType::IN_GAME});
  rig.advance(0.5);
  EXPECT_EQ(left("Friend 1001"), before);
  thunks::CloseCentralOverlay(around.store);
  rig.advance(0.5);
  EXPECT_GT(left("Friend 1001"), before);
}

TEST_F(UserCarouselTest, APressOpensNobodyElseWhoComesUnderTheFinger) {
  befriend(3);
  const int finger = rig.press(rig.findText("Friend 1001")->get(PositionOnScreen) + Vector2(5, 5));
  rig.step();
  around.store.dispatch(actions::SetUserPresence{"1003", PresenceType::IN_GAME});
  rig.step();
  rig.release(finger);
  rig.advance(0.5);
  EXPECT_FALSE(menu());
}

TEST_F(UserCarouselTest, OnlyWhoIsThereHasADot) {
  const std::pair<std::optional<PresenceType>, bool> CASES[] = {{PresenceType::ONLINE, true},
                                                                {PresenceType::IN_GAME, true},
                                                                {PresenceType::IN_FORGEWELL, true},
                                                                {PresenceType::OFFLINE, false},
                                                                {{}, false}};  // not known yet
  for (const auto& [presence, hasDot] : CASES) {
    around.show(vuxel::make<app::UserTile>({.user = share(User{.id = "1", .name = "Ada", .presence = presence})}));
    rig.step();
    EXPECT_EQ(std::ranges::any_of(rig.dump(), [](const auto& shown) { return shown.path.ends_with("/Dot"); }), hasDot);
  }
}

TEST_F(UserCarouselTest, AReportCountsTheTilesInSight) {
  befriend(40);
  rig.drag(rig.find("Page/Row"), {-1080, 0});
  rig.advance(0.5);
  tap("Friend 1011");
  ASSERT_TRUE(menu());
  EXPECT_EQ(menu()->positionIndex, 3);
}

TEST_F(UserCarouselTest, SaysThatThereIsNobodyOnlyWhenTheSiteDoes) {
  const auto fetch = [this] {
    (void)thunks::ApiFetchUsersFriends(around.session, "", {});
    rig.advance(1);
  };
  rig.answer("GET", "*/friends", {httpReply(500, "{}"), httpReply(200, R"({"data":[]})")}, 2);
  around.store.dispatch(actions::SetFriendCount{44});  // another service knows that there are some
  fetch();
  EXPECT_FALSE(rig.findText("Find Your Friends"));
  rig.tap(rig.find("Loaded"));
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Find Your Friends"));
}

TEST_F(UserCarouselTest, BesideAFigureItsHintCanBeDrawnIntoSight) {
  constexpr double ROOM = 135;  // on a phone that is 375 wide
  rig.set("screen.viewport", Json::List{ROOM, 667});
  around.show(vuxel::make<app::UserCarousel>({.margin = 0}));
  around.store.dispatch(actions::UpdateFetchingStatus{"UserFriends", RetrievalStatus::Done});
  rig.step();
  rig.drag({80, 80}, {-200, 0}, 0.2);
  rig.advance(1);
  const Object& words = *rig.findText("Find Your Friends");
  EXPECT_GE(words.get(PositionOnScreen).x, 0);
  EXPECT_LE(words.get(PositionOnScreen).x + words.get(SizeOnScreen).x, ROOM);
}

TEST_F(UserCarouselTest, LeadsToWhereFriendsAreListedAndFound) {
  around.store.dispatch(actions::UpdateFetchingStatus{"UserFriends", RetrievalStatus::Done});
  rig.step();
  EXPECT_TRUE(rig.findText("Find Your Friends"));
  EXPECT_EQ(pageOpenedBy("Friends"), "ViewProfile:https://www.kivora.example/users/friends");
  rig.host().settings.set("UniAppSeeAllFriendsWebPage", "true");
  EXPECT_EQ(pageOpenedBy("Friends"), "ViewFriends");
  rig.tap(rig.find("Add/Button"));
  rig.advance(0.5);
  EXPECT_EQ(getCurrentPage(around.store.state()).key(), "AddFriends");
}

}  // namespace
