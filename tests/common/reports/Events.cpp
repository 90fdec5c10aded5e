#include <gtest/gtest.h>

#include "common/analytics/appStageLoaded.h"
#include "common/reports/events.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

class Events : public testing::Test {
 protected:
  Events() { rig.host().players.local.set(engine::LocalPlayer{.id = "7", .name = "Ada"}); }

  std::string sent() {  // the last event: "context name field=value ..."
    const std::size_t before = rig.analytics().size();
    hub.EventStream.releaseKVREventStream();
    if (rig.analytics().size() == before) return "nothing";
    const engine::AnalyticsService::Entry& event = rig.analytics().back();
    std::string line = event.context + " " + event.name;
    for (const auto& [name, value] : event.fields) line.append(" ").append(name).append("=").append(value);
    return line;
  }

  Rig rig;
  const Analytics hub;
  const analytics::EventStream& stream = hub.EventStream;
};

TEST_F(Events, CarryWhoDidWhatAndLeaveOutWhatIsAbsent) {
  events::buttonClick(stream, "home", "play");
  EXPECT_EQ(sent(), "home buttonClick btn=play");
  events::buttonClick(stream, "home", "play", "big");
  EXPECT_EQ(sent(), "home buttonClick btn=play cstm=big");
  events::screenLoaded(stream, "home");
  EXPECT_EQ(sent(), "home screenLoaded");
  analytics::appStageLoaded(stream, "Chat", "chatRender");
  EXPECT_EQ(sent(), "Chat appStageLoaded stage=chatRender");
  events::pageHeartbeat(stream, 2, "Home");
  EXPECT_EQ(sent(), "heartbeat2 pageHeartbeat url=Home");
  events::gameDetailReferral(stream, "home", "Home", 12, "2001", true);
  EXPECT_EQ(sent(), "home gameDetailReferral ad=yes pg=Home pid=2001 tis=12 uid=7");
  events::touchSwipe(stream, "home", "carousel", Direction::Left);
  EXPECT_EQ(sent(), "home touchSwipe dir=left elt=carousel");
  events::touchSwipe(stream, "home", "carousel", {});
  EXPECT_EQ(sent(), "home touchSwipe elt=carousel");
  events::uniPageLoad(stream, "AppRouter", AppPage::GameDetail, "3001");
  EXPECT_EQ(sent(), "AppRouter uniPageLoad detail=3001 locale=en-us page=GameDetail uid=7");
  events::uniPageLoad(stream, "AppRouter", AppPage::Home, "");
  EXPECT_EQ(sent(), "AppRouter uniPageLoad locale=en-us page=Home uid=7");
}

TEST_F(Events, ThePeekViewIsReportedForALocalPlayerOnly) {
  events::gameDetailsPeekViewEvents(stream, "OpenPeekView", "3001", "None", -1);
  EXPECT_EQ(sent(), "GameDetailsPeekView OpenPeekView index=-1 locale=en-us source=None uid=7 universeId=3001");
  rig.host().players.local.set({});
  events::gameDetailsPeekViewEvents(stream, "OpenPeekView", "3001", "None", -1);
  EXPECT_EQ(sent(), "nothing");
}

TEST_F(Events, SettingsDecideWhatIsToldOfGames) {
  events::gamePlayIntent(stream, "PlayButton", "2001", "2001", "search");
  EXPECT_EQ(sent(), "PlayButton gamePlayIntent placeId=2001 rootPlaceId=2001");
  rig.host().settings.set("UniAppGameplayIntentReferralSource", "true");
  events::gamePlayIntent(stream, "PlayButton", "2001", "2001", "search");
  EXPECT_EQ(sent(), "PlayButton gamePlayIntent placeId=2001 referralSource=search rootPlaceId=2001");

  events::GameDetailsEvents::Favorite(stream, "menu", "2001", true);
  EXPECT_EQ(sent(), "menu favorite placeId=2001 state=on uid=7");
  events::GameDetailsEvents::Vote(stream, "menu", "2001", VoteStatus::VotedUp, VoteStatus::NotVoted);
  EXPECT_EQ(sent(), "menu vote placeId=2001 prevVote=NotVoted uid=7 vote=VotedUp");
  events::GameDetailsEvents::ShareGameToChat(stream, "menu", "2001");
  rig.host().settings.set("ShareGameEventConsolidationEnabled", "true");  // read at the start only
  events::GameDetailsEvents::ShareGameToChat(stream, "menu", "2001");
  EXPECT_EQ(sent(), "menu ShareGameToChat placeId=2001 uid=7");
  events::GameDetailsEvents::OpenMore(stream, "menu", "2001");
  EXPECT_EQ(sent(), "nothing");
  rig.host().settings.set("UniAppPercentRolloutGameDetailMoreAnalytics", "100");
  events::GameDetailsEvents::OpenMore(stream, "menu", "2001");
  EXPECT_EQ(sent(), "menu openMore placeId=2001 uid=7");
}

TEST_F(Events, TheStartTellsHowManyFriendsAreThere) {
  kelta::Store store;
  const auto add = [&](const char* id, bool isFriend, PresenceType presence) {
    User user;
    user.id = id;
    user.isFriend = isFriend;
    user.presence = presence;
    store.dispatch(actions::AddUser{share(std::move(user))});
  };
  add("1", true, PresenceType::OFFLINE);
  add("2", true, PresenceType::ONLINE);
  add("3", true, PresenceType::IN_GAME);
  add("4", true, PresenceType::IN_GAME);
  add("5", false, PresenceType::IN_GAME);
  store.dispatch(actions::SetFriendCount{9});
  events::usersFriendsPresenceOnAppStartup(store.state(), hub);
  EXPECT_EQ(sent(),
            "onlineFriends usersFriendsPresenceOnAppStartup inGameFriendCount=2 onlineFriendCount=3 "
            "totalFriendCount=9");
}

}  // namespace
