#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/http/Networking.h"
#include "common/thumbnails/requests.h"
#include "common/thumbnails/slices.h"
#include "common/thumbnails/thunks.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "engine/Rig.h"

namespace {

class Thumbnails : public testing::Test {
 protected:
  Thumbnails() {
    rig.engine().web().setSiteAddress("https://www.kivora.example");
    rig.host().players.local.set(engine::LocalPlayer{.id = "1"});
  }
  void set(const std::string& name, const std::string& value) { rig.host().settings.set(name, value); }
  static HttpReply pictures(std::vector<std::pair<int, std::string>> states) {
    Json::List data;
    for (const auto& [id, state] : states) {
      data.push_back(Json::record({{"targetId", id},
                                   {"state", state},
                                   {"imageUrl", state == "Completed" ? Json("p" + std::to_string(id)) : Json()}}));
    }
    return httpReply(200, Json::record({{"data", data}}).dump());
  }
  RetrievalStatus iconStatus(const std::string& id) const {
    return ApiFetchThumbnails::GetFetchingStatus(store.state(), id, "150x150", "Game");
  }
  Shared<Thumbnail> icon(const std::string& id) const { return store.state()[slices::GameIcons].get(id); }
  std::vector<double> sentAt(double seconds) {  // to half a second
    std::vector<double> times;
    const double began = rig.engine().now();
    const Connection listener = rig.engine().web().sent.connect(
        [&](const auto&) { times.push_back(std::round((rig.engine().now() - began) * 2) / 2); });
    rig.advance(seconds, 0.02);
    return times;
  }

  Rig rig;
  Networking networking;
  kelta::Store store;
};

TEST_F(Thumbnails, IconsAreAskedForUntilAllAreFinalWithShrinkingWaits) {
  rig.answer("GET", "*games/icons*",
             {pictures({{1, "Completed"}, {2, "Pending"}, {3, "Error"}}), httpReply(400, "{}"),
              pictures({{1, "Completed"}, {2, "Completed"}, {3, "Error"}})});
  (void)thunks::ApiFetchGameIcons(store, networking, {"1", "2", "3"});
  EXPECT_EQ(iconStatus("2"), RetrievalStatus::Fetching);
  EXPECT_EQ(sentAt(20), (std::vector<double>{4, 6}));
  EXPECT_EQ(icon("2")->url, "p2");
  EXPECT_EQ(icon("3")->url, std::nullopt);  // it will never come
  for (const char* id : {"1", "2", "3"}) EXPECT_EQ(iconStatus(id), RetrievalStatus::Done);
  (void)thunks::ApiFetchGameIcons(store, networking, {"1", "2", "3"});
  EXPECT_EQ(rig.requests().size(), 3u);
}

TEST_F(Thumbnails, WhatNeverBecomesFinalHasFailed) {
  rig.answer("GET", "*games/icons*", {pictures({{1, "Pending"}})});
  (void)thunks::ApiFetchGameIcons(store, networking, {"1"});
  EXPECT_EQ(sentAt(20), (std::vector<double>{4, 6, 7}));
  EXPECT_EQ(iconStatus("1"), RetrievalStatus::Failed);
  EXPECT_FALSE(icon("1"));
}

TEST_F(Thumbnails, ACounterOfZeroStillAsksOnceMore) {
  set("UniAppNonFinalThumbnailMaxRetries", "0");
  rig.answer("GET", "*games/icons*", {pictures({{1, "Pending"}})});
  (void)thunks::ApiFetchGameIcons(store, networking, {"1"});
  EXPECT_EQ(sentAt(20), (std::vector<double>{0.5}));
}

TEST_F(Thumbnails, AHundredTargetsAPage) {
  rig.answer("GET", "*games/icons*", {pictures({})});
  std::vector<UniverseId> ids;
  for (int i = 0; i < 250; ++i) ids.push_back(std::to_string(i));
  (void)thunks::ApiFetchGameIcons(store, networking, ids);
  EXPECT_EQ(rig.requests().size(), 3u);
}

TEST_F(Thumbnails, OnlyPendingUserPicturesAreAskedForAgain) {
  for (const char* id : {"1", "2", "3"}) store.dispatch(actions::AddUser{share(User{.id = id})});
  rig.answer("GET", "*avatar-headshot*",
             {pictures({{1, "Completed"}, {2, "Pending"}, {3, "Error"}}), pictures({{2, "Completed"}})});
  (void)thunks::ApiFetchUsersThumbnail(store, networking, {"1", "2", "3"},
                                       {{AvatarThumbnailTypes::HeadShot, "Size48x48"}});
  EXPECT_EQ(sentAt(20), (std::vector<double>{4}));
  EXPECT_THAT(rig.requests()[1].url, testing::HasSubstr("userIds=2&"));
  EXPECT_EQ(store.state()[slices::Users].get("2")->thumbnail(AvatarThumbnailTypes::HeadShot, "Size48x48"), "p2");
  const auto status = [&](const char* id) {
    return GetUserThumbnailStatus(store.state(), id, AvatarThumbnailTypes::HeadShot, "Size48x48");
  };
  EXPECT_EQ(status("2"), RetrievalStatus::Done);
  EXPECT_EQ(status("3"), RetrievalStatus::Failed);
  EXPECT_EQ(status("4"), RetrievalStatus::NotStarted);
  EXPECT_THROW(
      (void)thunks::ApiFetchUsersThumbnail(store, networking, {"1"}, {{AvatarThumbnailTypes::HeadShot, "48x48"}}),
      Error);
  std::string problem;
  requests::ThumbnailsGetAvatar(networking, std::vector<UserId>(101, "1"), "48x48")
      .catch_([&](const std::exception_ptr& error) { problem = messageOf(error); });
  EXPECT_EQ(problem, "ThumbnailsGetAvatar request expects userIds count between 1-100");
}

TEST_F(Thumbnails, AUserPictureWithoutAWholeIdIsLeftOut) {
  rig.answer("GET", "*avatar-headshot*", 200,
             R"({"data":[{"targetId":0.5,"state":"Pending"},{"targetId":1,"state":"Completed","imageUrl":"p1"}]})");
  (void)thunks::ApiFetchUsersThumbnail(store, networking, {"1"}, {{AvatarThumbnailTypes::HeadShot, "Size48x48"}});
  EXPECT_EQ(sentAt(20), std::vector<double>());
  EXPECT_EQ(GetUserThumbnailStatus(store.state(), "1", AvatarThumbnailTypes::HeadShot, "Size48x48"),
            RetrievalStatus::Done);
}

TEST_F(Thumbnails, OlderThumbnailsAreAskedForByTheirRetryTokens) {
  rig.answer(
      "GET", "*game-thumbnails*",
      {httpReply(
           200,
           R"([{"universeId":1,"url":"one","final":true},{"universeId":2,"url":"draft","final":false,"retryToken":"r2"},{"url":"lost"}])"),
       httpReply(200, R"([{"universeId":2,"url":"two"}])")});
  (void)thunks::ApiFetchGameThumbnails(store, networking, {"t1", "t2"});
  EXPECT_EQ(sentAt(20), (std::vector<double>{2}));
  EXPECT_THAT(rig.requests()[0].url, testing::EndsWith("?height=150&width=150&imageTokens=t1&imageTokens=t2"));
  EXPECT_THAT(rig.requests()[1].url, testing::EndsWith("&imageTokens=r2"));
  EXPECT_EQ(store.state()[slices::GameThumbnails].get("1"), "one");
  EXPECT_EQ(store.state()[slices::GameThumbnails].get("2"), "two");
}

TEST_F(Thumbnails, TheOlderRulesHoldWithoutTheNewerService) {
  set("WhitelistThumbnailsAPI", "false");
  EXPECT_FALSE(Thumbnail::checkStateIsFinal("Blocked"));
  EXPECT_FALSE(
      Thumbnail::isCompleteThumbnailData(Json::parse(R"({"targetId":1,"state":"Completed","imageUrl":null})")));
}

}  // namespace
