#include "site/Site.h"

#include <gtest/gtest.h>

#include "engine/Rig.h"

namespace {

TEST(Site, KnowsItsGamesAndDrawsThem) {
  site::Site site;
  Rig rig({.site = site.responder()});
  std::string name;
  std::string picture;
  std::string missing;
  rig.host().content.productInfo("2001").andThen(
      [&](const engine::ProductInfo& info) { name = info.name + " by " + info.creator; });
  rig.host().content.productInfo("1").catch_([&](const std::exception_ptr& error) { missing = messageOf(error); });
  const std::string address = rig.host().content.webAddress("kvrthumb://type=GameIcon&id=2001&w=128&h=64");
  rig.engine().web().getPicture(address).andThen([&](const Shared<std::string>& bytes) { picture = *bytes; });
  rig.settle();
  EXPECT_EQ(name, "Lighthouse Keepers by TinyForge");
  EXPECT_EQ(missing, "HTTP 404 (HTTP/1.1 404 Not Found)");
  EXPECT_EQ(picture.substr(1, 3), "PNG");
}

TEST(Site, RoutesByServiceMethodAndPathAndAnswersNobodyElse) {
  site::Site site;
  site.on("POST", "friends", "v1/users/{userId}/block", [](const site::Call& call) -> site::Reply {
    return Json::record({{"user", call["userId"]}, {"why", call.json()["why"]}, {"q", call["q"]}});
  });
  const auto ask = [&](const std::string& method, const std::string& url, const std::string& body = "") {
    const auto answer = site.answer(
        {.method = method, .url = url, .body = body, .authenticated = url.find("foreign") == std::string::npos});
    return answer ? std::to_string(answer->reply.StatusCode) + " " + answer->reply.Body : std::string("nobody");
  };
  const std::string path = ".kivora.example/v1/users/a%2Fb/block?q=x%20y";
  EXPECT_EQ(ask("POST", "https://friends.kivora.example/v1/users/7/block?q=x%20y", R"({"why":null})"),
            R"(200 {"user":"7","why":null,"q":"x y"})");
  EXPECT_TRUE(ask("POST", "https://friends.kivora.example/v1/users/7/block?q=", "{").starts_with("400 "));
  EXPECT_EQ(ask("GET", "https://friends" + path), "nobody");
  EXPECT_EQ(ask("POST", "https://chat" + path), "nobody");
  EXPECT_EQ(ask("POST", "https://friends.foreign.example/v1/users/7/block"), "nobody");
}

}  // namespace
