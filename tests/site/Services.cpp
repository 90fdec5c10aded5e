#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/scene/Scene.h"
#include "site/Site.h"

namespace {

class Services : public testing::Test {
 protected:
  Json ask(const std::string& method, const std::string& address, const std::string& body = "") {
    const auto answer = site.answer({.method = method, .url = address, .body = body, .authenticated = true});
    return answer ? Json::parse(answer->reply.Body) : Json("nobody");
  }
  site::Site site;
  Rig rig;
};

TEST_F(Services, PeopleHaveFriendsPresencesAndPictures) {
  EXPECT_EQ(ask("GET", "https://friends.kivora.example//v1/my/friends/count")["count"], Json(44));
  EXPECT_EQ(ask("GET", "https://api.kivora.example//user/get-friendship-count?userId=1001")["count"], Json(44));
  const Json friends = ask("GET", "https://friends.kivora.example/v1/users/1003/friends")["data"];
  EXPECT_EQ(friends.items().size(), 4u);
  rig.setWallTime(1'000'000'000);
  const Json presences =
      ask("POST", "https://presence.kivora.example/v1/presence/users", R"({"userIds":[1002,1005,1]})");
  ASSERT_EQ(presences["userPresences"].items().size(), 2u);
  EXPECT_EQ(presences["userPresences"].items()[0]["universeId"], Json(3001));
  EXPECT_EQ(presences["userPresences"].items()[1]["lastOnline"], Json("2001-09-08T20:46:40.000Z"));
  const Json pictures =
      ask("GET", "https://thumbnails.kivora.example/v1/users/avatar-headshot?userIds=1002,7&size=48x48");
  ASSERT_EQ(pictures["data"].items().size(), 1u);
  EXPECT_EQ(pictures["data"].items()[0]["imageUrl"], Json("kvrthumb://type=AvatarHeadShot&id=1002&w=48&h=48"));
}

TEST_F(Services, FiguresBreathe) {
  rig.engine().web().respond(site.responder());
  engine::Scene& scene = rig.engine().scene();
  const ObjectRef figure = create(Kind::Model);
  engine::shapeFigure(*figure, {}, RigType::R15);
  figure->setParent(&scene.world());
  const ObjectRef animation = create(Kind::Animation, {Source = "https://www.kivora.example/asset/?id=507766388"});
  const ObjectRef track = scene.tracks.load(*figure->find("Humanoid"), *animation);
  rig.settle();
  const Transform atRest = figure->find("LeftHand")->get(Pose);
  scene.tracks.play(*track);
  rig.advance(track->get(Duration) / 2);
  EXPECT_LT(figure->find("LeftHand")->get(Pose).position.x, atRest.position.x - 0.05);  // away from the body
}

TEST_F(Services, GamesAreFoundByPlaceAndByUniverse) {
  const Json places =
      ask("GET", "https://games.kivora.example//v1/games/multiget-place-details?placeIds=2001&placeIds=2003");
  ASSERT_EQ(places.items().size(), 2u);
  EXPECT_EQ(places.items()[1]["name"], Json("Bakery Tycoon"));
  const Json icons = ask("GET", "https://thumbnails.kivora.example/v1/games/icons?universeIds=3001,3003&size=150x150");
  EXPECT_EQ(icons["data"].items().size(), 2u);
  const std::string token = places.items()[1]["imageToken"].text().value();
  const Json older =
      ask("GET", "https://games.kivora.example/v1/games/game-thumbnails?height=9&width=9&imageTokens=" + token);
  EXPECT_EQ(older.items().at(0)["universeId"], Json(3003));
}

TEST_F(Services, ConversationsKeepWhatTheUserSends) {
  const std::string chat = "https://chat.kivora.example/v2/";
  const auto start = [&](const char* id) {
    return ask("POST", chat + "start-one-to-one-conversation", R"({"participantuserId":")" + std::string(id) + "\"}");
  };
  const std::string id = start("1002")["conversation"]["id"].id().value();
  EXPECT_EQ(start("1002")["conversation"]["id"].id(), id);
  EXPECT_TRUE(start("1006")["conversation"].isNull());  // no friend
  const auto& messages = site.world.conversations.at(id).messages;
  const std::size_t before = messages.size();
  const std::string to = R"({"conversationId":)" + id;
  EXPECT_EQ(ask("POST", chat + "send-message", to + R"(,"message":"Hi"})")["resultType"], Json("Success"));
  EXPECT_EQ(ask("POST", chat + "send-game-link-message", to + R"(,"universeId":3002})")["messageType"], Json("Link"));
  ask("POST", chat + "send-message", R"({"conversationId":1,"message":"Hi"})");
  ASSERT_EQ(messages.size(), before + 2);
  EXPECT_EQ(messages[before].text, "Hi");
  EXPECT_EQ(messages[before + 1].gameId, "3002");
}

}  // namespace
