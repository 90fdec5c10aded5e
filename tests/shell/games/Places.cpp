#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "shell/games/actions.h"
#include "shell/games/requests.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/screens/actions.h"
#include "site/Site.h"

namespace shell {

namespace {

using testing::ElementsAre;

class PlacesTest : public testing::Test {
 protected:
  PlacesTest() { around.session.begin("1001"); }
  Place place(const PlaceId& id = "2001") const {
    const Shared<Place> found = around.store.state()[slices::Places].get(id);
    return found ? *found : Place();
  }
  int asked(const std::string& path) const {  // so far
    int count = 0;
    for (const auto& request : rig.requests()) count += request.url.find(path) == std::string::npos ? 0 : 1;
    return count;
  }
  template <class Thunk, class... Args>
  void fetch(const Thunk& thunk, const Args&... args) {
    (void)thunk(around.session, args...);
    rig.advance(0.5);
  }

  // The next answer comes after a second.
  void hold() { engine::after(1, rig.hold("GET", "*", httpReply(200, R"([{"PlaceID":2003,"Name":"Late"}])"))); }

  site::Site site;
  Rig rig{{.viewport = {1920, 1080}, .site = site.responder()}};
  Surroundings around;
};

TEST_F(PlacesTest, PartsAreAskedForWhenTheyAreOld) {
  fetch(thunks::FetchPlaceDetails, PlaceId("2001"));
  fetch(thunks::FetchPlaceDetails, PlaceId("2001"));
  EXPECT_EQ(asked("api-get-details"), 1);
  EXPECT_EQ(place().name, "Lighthouse Keepers");
  EXPECT_EQ(place().details->maxPlayers, 12);
  rig.advance(1801);
  fetch(thunks::FetchPlaceDetails, PlaceId("2001"));
  EXPECT_EQ(asked("api-get-details"), 2);
}

TEST_F(PlacesTest, AreFoundByTheNewerSearch) {
  std::optional<requests::PlaceList> found;
  requests::SearchGames(around.session.networking, "rally & co", 0, 2).andThen([&](const auto& list) { found = list; });
  rig.advance(0.5);
  EXPECT_EQ(
      asked("games.kivora.example/v1/games/list?model.keyword=rally%20%26%20co&model.startRows=0&model.maxRows=2"), 1);
  ASSERT_TRUE(found);
  EXPECT_EQ(found->places.size(), found->entries.size());
}

TEST_F(PlacesTest, OfACuratedSetAreReadPageByPage) {
  requests::CuratedSort page;
  const auto read = [&](const Promise<requests::CuratedSort>& request) {
    bool isRead = false;
    request.outcome().andThen([&](const auto& reply) {
      if ((isRead = reply.isSuccess())) page = reply.unwrap();
    });
    rig.advance(0.5);
    return isRead;
  };
  ASSERT_TRUE(read(requests::GetCuratedSort(around.session.networking, 5, 2)));
  const PlaceId first = page.places.at(0).id;
  EXPECT_EQ(page.previousUrl, "");
  ASSERT_TRUE(read(requests::GetCuratedSortByUrl(around.session.networking, page.nextUrl)));
  EXPECT_FALSE(page.places.at(0).id == first);
  ASSERT_TRUE(read(requests::GetCuratedSortByUrl(around.session.networking, page.previousUrl)));
  EXPECT_EQ(page.places.at(0).id, first);
  EXPECT_FALSE(read(requests::GetCuratedSortByUrl(around.session.networking, "https://elsewhere.example/games/set")));
  EXPECT_EQ(asked("elsewhere"), 0);
}

TEST_F(PlacesTest, AnEmptyReplyTellsNothing) {
  rig.answer("GET", "*api-get-details*", 200, "{}");
  fetch(thunks::FetchPlaceDetails, PlaceId("2001"));
  EXPECT_FALSE(place().details);
}

TEST_F(PlacesTest, ARefreshedListForgetsNothingOfTheUsersVote) {
  fetch(thunks::FetchPlaceVotes, PlaceId("2001"));
  const std::int64_t before = *place().upVotes;
  fetch(thunks::PostVote, PlaceId("2001"), std::optional(true));
  EXPECT_EQ(place().upVotes, before + 1);
  around.store.dispatch(actions::AddPlaces{{{.id = "2001", .imageToken = "T", .upVotes = 7, .downVotes = 2}}});
  EXPECT_EQ(place().ownVote->vote, true);
  EXPECT_EQ(place().upVotes, 7);
  fetch(thunks::FetchPlaceVotes, PlaceId("2001"));  // the service knows whether these hold the user's
  EXPECT_EQ(place().upVotes, before + 1);
  around.store.dispatch(actions::AddPlaces{{{.id = "2001", .name = "Renamed"}}});  // it tells of no votes
  EXPECT_EQ(place().upVotes, before + 1);
  around.store.dispatch(actions::AddPlaces{{{.id = "2001", .upVotes = before + 1, .downVotes = 3}}});
  EXPECT_EQ(place().downVotes, 3);
}

TEST_F(PlacesTest, AChangedVoteLeavesTheOtherSide) {
  around.store.dispatch(actions::AddPlaces{{{.id = "1", .upVotes = 10, .downVotes = 5}}});
  const auto vote = [&](std::optional<bool> now) {
    around.store.dispatch(actions::SetPlaceVote{"1", now});
    return std::pair(*place("1").upVotes, *place("1").downVotes);
  };
  EXPECT_EQ(vote(false), std::pair(10L, 6L));
  EXPECT_EQ(vote(true), std::pair(11L, 5L));
  EXPECT_EQ(vote({}), std::pair(10L, 5L));
}

TEST_F(PlacesTest, OwnBadgesComeFirst) {
  fetch(thunks::FetchPlaceBadges, PlaceId("2001"));
  const std::vector<PlaceBadge> badges = place().badges.value();
  EXPECT_TRUE(badges.front().isOwned);
  EXPECT_FALSE(badges.back().isOwned);
  EXPECT_TRUE(std::ranges::is_partitioned(badges, &PlaceBadge::isOwned));
}

TEST_F(PlacesTest, AReplyThatComesAfterTheSignOutIsForgotten) {
  hold();
  (void)thunks::FetchPlaceDetails(around.session, "2001");
  endRequestSession(around.session);
  rig.advance(3);
  EXPECT_TRUE(place().name.empty());
}

class SortsTest : public PlacesTest {
 protected:
  Shared<PlaceSort> sort(SortKind kind) const { return around.store.state()[slices::Sorts].shownOf(kind); }
  std::vector<std::string> places(SortKind kind, std::size_t count) const {
    std::vector<std::string> ids;
    for (const auto& entry : sort(kind)->entries) {
      if (ids.size() < count) ids.push_back(entry.placeId);
    }
    return ids;
  }
  void favor(bool isFavorite) {
    (void)thunks::SetFavorite(around.session, "2004", isFavorite);
    rig.advance(1);
  }
  bool isHeld() {
    std::optional<bool> isFavorited;
    requests::GetPlaceDetails(around.session.networking, "2004").andThen([&](const Place& place) {
      isFavorited = place.details->isFavorited;
    });
    rig.advance(1);
    return isFavorited.value();
  }
  const engine::WebRequest toggling{
      .method = "POST", .url = "https://www.kivora.example/favorite/toggle?assetID=2004", .authenticated = true};
};

TEST_F(SortsTest, GoOnUntilTheyAreWhole) {
  fetch(thunks::FetchSorts);
  const int number = sort(SortKind::Popular)->number;
  EXPECT_EQ(sort(SortKind::MyGames)->isWhole, true);
  EXPECT_EQ(sort(SortKind::MyRecent)->isWhole, true);
  EXPECT_EQ(sort(SortKind::Popular)->rows, 100);
  for (int i = 0; i < 4; ++i) fetch(thunks::FetchSortPage, number);
  EXPECT_TRUE(sort(SortKind::Popular)->isWhole);
  EXPECT_EQ(sort(SortKind::Popular)->entries.size(), 130);
  EXPECT_EQ(asked("sort-Popular&"), 3);
}

TEST_F(SortsTest, DoNotEndWithAnOddEntry) {
  Json::List games;
  for (int i = 0; i < 100; ++i)
    games.push_back(i == 7 ? Json("odd") : Json::record({{"placeId", 9000 + i}, {"universeId", 9000 + i}}));
  rig.answer("GET", "*sort-Popular&*", 200, Json::record({{"games", games}}).dump());
  fetch(thunks::FetchSorts);
  EXPECT_EQ(sort(SortKind::Popular)->entries.size(), 99);
  EXPECT_FALSE(sort(SortKind::Popular)->isWhole);
}

TEST_F(SortsTest, GoOnWithATokenThatStillHolds) {
  fetch(thunks::FetchSorts);
  const PlaceSort shown = *sort(SortKind::Popular);
  around.store.dispatch(actions::SetLatestSorts{{share(PlaceSort{.kind = SortKind::Popular, .key = "newer"})}});
  fetch(thunks::FetchSortPage, shown.number);
  EXPECT_EQ(asked("newer&model.startRows=100"), 1);
}

TEST_F(SortsTest, StandStillUntilAnotherTabIsChosen) {
  fetch(thunks::FetchSorts);
  const int number = sort(SortKind::Popular)->number;
  fetch(thunks::FetchSorts);
  EXPECT_EQ(sort(SortKind::Popular)->number, number);
  around.store.dispatch(actions::SelectTab{HubTab::Home});
  EXPECT_NE(sort(SortKind::Popular)->number, number);
  EXPECT_FALSE(sort(SortKind::Popular)->entries.empty());
}

TEST_F(SortsTest, FollowWhatTheUserDoes) {
  fetch(thunks::FetchSorts);
  const auto favorites = places(SortKind::MyFavorite, 3);
  fetch(thunks::FetchPlaceDetails, PlaceId("2004"));
  favor(true);
  EXPECT_THAT(places(SortKind::MyFavorite, 2), ElementsAre("2004", favorites[0]));
  favor(false);
  EXPECT_EQ(places(SortKind::MyFavorite, 3), favorites);
  site.answerAs("1001", toggling);  // on another device
  favor(true);
  EXPECT_TRUE(isHeld());

  const std::size_t played = sort(SortKind::MyRecent)->entries.size();
  around.store.dispatch(actions::PlayedPlace{"2002"});
  EXPECT_EQ(places(SortKind::MyRecent, 1).front(), "2002");
  EXPECT_EQ(sort(SortKind::MyRecent)->entries.size(), played);
  for (int i = 0; i < 60; ++i) around.store.dispatch(actions::PlayedPlace{std::to_string(9000 + i)});
  EXPECT_EQ(sort(SortKind::MyRecent)->entries.size(), 50);
}

TEST_F(SortsTest, AFavoriteWhoseAnswerIsLostIsAsTheSiteSays) {
  fetch(thunks::FetchSorts);
  fetch(thunks::FetchPlaceDetails, PlaceId("2004"));
  for (const bool isDone : {true, false}) {
    const bool wish = !isHeld();
    rig.answer("POST", "*favorite/toggle*", {httpReply(HttpProblem::TimedOut)}, 1);
    if (isDone) site.answerAs("1001", toggling);
    favor(wish);
    rig.advance(7);
    EXPECT_EQ(around.store.state()[slices::Places].get("2004")->details->isFavorited, isHeld());
  }
}

TEST_F(SortsTest, APageForASearchThatHasGoneIsDropped) {
  hold();
  const int first = thunks::beginSearch(around.session, around.analytics, "bakery");
  (void)thunks::FetchSortPage(around.session, first);
  around.store.dispatch(actions::RemoveSearch{first});
  const int second = thunks::beginSearch(around.session, around.analytics, "rally");
  rig.advance(2);
  EXPECT_TRUE(around.store.state()[slices::Sorts].numbered(second)->entries.empty());
}

}  // namespace

}  // namespace shell
