#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/http/PerformFetch.h"
#include "common/program/Surroundings.h"
#include "engine/Object.h"
#include "engine/Rig.h"
#include "shell/pictures/Picture.h"
#include "shell/pictures/slices.h"
#include "shell/pictures/thunks.h"
#include "site/Site.h"

namespace {

using shell::PictureId;
using shell::PictureKind;

constexpr const char* TOKENS = "*game-thumbnails*";

class PicturesTest : public testing::Test {
 protected:
  PicturesTest() { around.session.begin("1001"); }
  void ask(PictureKind kind, const std::string& id) {
    (void)shell::thunks::FetchPicture(around.session, PictureId{kind, id});
  }
  std::string address(PictureKind kind, const std::string& id) {
    const std::string* const found = around.store.state()[shell::slices::Pictures].find(PictureId{kind, id}.key());
    return found ? *found : "";
  }
  int count(std::string_view part) {  // of requests
    int all = 0;
    for (const auto& request : rig.requests()) all += request.url.find(part) != std::string::npos ? 1 : 0;
    return all;
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(PicturesTest, ComeFromWhereTheSiteDrawsTheirKind) {
  const std::vector<std::pair<PictureKind, std::string>> all = {
      {PictureKind::GameToken, "T_2001"}, {PictureKind::GameIcon, "2001"}, {PictureKind::Screenshot, "2001"},
      {PictureKind::Badge, "2001"},       {PictureKind::Outfit, "7001"},   {PictureKind::Head, "1002"},
      {PictureKind::Figure, "1001"}};
  for (const auto& [kind, id] : all) ask(kind, id);
  rig.advance(2);
  for (const auto& [kind, id] : all) EXPECT_NE(address(kind, id), "") << toText(kind);
  EXPECT_TRUE(rig.unexpectedRequests().empty());
}

TEST_F(PicturesTest, OfGamesAreAskedForTogetherTheNewestFirst) {
  for (int i = 0; i < 31; ++i) ask(PictureKind::GameToken, "T_" + std::to_string(2001 + i));
  rig.advance(1);
  ASSERT_EQ(count("game-thumbnails"), 2);
  EXPECT_NE(rig.requests().front().url.find("imageTokens=T_2031"), std::string::npos);
  EXPECT_EQ(rig.requests().front().url.find("imageTokens=T_2001"), std::string::npos);
  ask(PictureKind::GameToken, "T_2002");  // it is here
  rig.advance(1);
  EXPECT_EQ(count("game-thumbnails"), 2);
}

TEST_F(PicturesTest, AreAskedForUntilTheyAreDrawn) {
  const auto state = [](const char* json) { return httpReply(200, json); };
  rig.answer("GET", "*asset-thumbnail*",
             {state(R"({"Final": false})"), state(R"({"Final": true, "SubstitutionType": 2})"),
              state(R"({"thumbnailFinal": true})")});
  ask(PictureKind::Badge, "5");
  rig.advance(4.5);
  EXPECT_EQ(address(PictureKind::Badge, "5"), "");
  rig.advance(1);  // after 1 and 4 s
  EXPECT_NE(address(PictureKind::Badge, "5"), "");
  EXPECT_EQ(count("asset-thumbnail"), 3);

  rig.answer("GET", TOKENS, 200, "[]");
  const auto asked = shell::thunks::FetchPicture(around.session, {PictureKind::GameToken, "T_2001"});
  rig.advance(4);
  EXPECT_EQ(count("game-thumbnails"), 1);
  rig.advance(0.5);
  EXPECT_EQ(count("game-thumbnails"), 2);
  rig.advance(300);
  EXPECT_TRUE(asked.isSettled());
  EXPECT_EQ(address(PictureKind::GameToken, "T_2001"), "");
}

TEST_F(PicturesTest, AreNotAskedForOnceTheirUserHasLeft) {
  rig.answer("GET", TOKENS, 200, "[]");
  ask(PictureKind::GameToken, "T_2001");
  rig.advance(2);
  endRequestSession(around.session);
  const int before = count("game-thumbnails");
  rig.advance(100);
  EXPECT_EQ(count("game-thumbnails"), before);
  around.session.begin("1002");
  ask(PictureKind::GameToken, "T_2001");
  rig.advance(1);
  EXPECT_GT(count("game-thumbnails"), before);
}

// Somebody's picture is asked for again whenever it does not come, also when it ends with the session.
TEST_F(PicturesTest, HoldUpNoSignOut) {
  site.delay = 3;
  around.show(vuxel::make<shell::Picture>({.picture = {PictureKind::Head, "1002"}}));
  rig.advance(1);
  endRequestSession(around.session);
  around.store.reset({});
  around.session.begin("1001");
  ask(PictureKind::Head, "1002");
  rig.advance(10);
  EXPECT_NE(address(PictureKind::Head, "1002"), "");
}

TEST_F(PicturesTest, ComeAfterALongOutage) {
  around.show(vuxel::make<shell::Picture>({.picture = {PictureKind::GameToken, "T_2001"}}));
  rig.fail("GET", TOKENS);
  rig.advance(200);
  EXPECT_EQ(address(PictureKind::GameToken, "T_2001"), "");
  rig.answer("GET", TOKENS, 200, R"([{"final":true,"url":"https://pictures.example/a.png"}])");
  rig.advance(60);
  EXPECT_NE(address(PictureKind::GameToken, "T_2001"), "");
}

}  // namespace
