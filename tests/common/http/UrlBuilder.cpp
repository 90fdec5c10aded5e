#include "common/http/UrlBuilder.h"

#include <gtest/gtest.h>

#include "common/http/SitePages.h"
#include "engine/Rig.h"
#include "engine/web/Web.h"

namespace {

using List = std::vector<std::string>;

TEST(UrlBuilder, FillsInAndEncodes) {
  const Rig rig;
  struct Case {
    const char* pattern;
    UrlBuilder::Input input;
    const char* url;
  };
  const Case cases[] = {
      {"games:{universeId}?{height|150}", {{"universeId", 7}, {"height", 50}}, "games.kivora.example/v1/7?height=50"},
      {"games:{universeId}?{height|150}", {{"universeId", "7"}}, "games.kivora.example/v1/7?height=150"},
      {"games:{universeId}?{height|150}",
       {{"universeId", List{"7", "8"}}, {"height", List{"1", "2"}}},
       "games.kivora.example/v1/7/8?height=1&height=2"},
      {"games:x?{height|150}", {{"height", List()}}, "games.kivora.example/v1/x"},
      {"games:x?{height|150}", {{"height", std::optional<int>()}}, "games.kivora.example/v1/x?height=150"},
      {"games:x?id={id|}&{cursor|}&", {{"id", ""}}, "games.kivora.example/v1/x"},
      {"www: a // {b} /c?d={e}", {{"b", "../$ !"}, {"e", "1&f=2"}}, "www.kivora.example/a/..%2F%24%20!/c?d=1%26f%3D2"},
      {"https://other.example/a?b={b}#c", {{"b", true}}, "other.example/a?b=true#c"},
      {"www:my/account#!/info", {}, "www.kivora.example/my/account#!/info"},
      {"corp:", {}, "corp.kivora.example/"},
      {"Games:", {}, "games.kivora.example/v1"}};
  for (const Case& c : cases) EXPECT_EQ(UrlBuilder::build(c.pattern, c.input), "https://" + std::string(c.url));
  EXPECT_EQ(UrlBuilder::addQueryString(" https://a.example/b?c=1", {{"d", "x y"}}), "https://a.example/b?c=1&d=x%20y");
}

TEST(UrlBuilder, RefusesWhatIsNoPatternOrLacksItsValues) {
  const Rig rig;
  const std::pair<const char*, const char*> cases[] = {
      {"a/b", "invalid pattern: base should not be empty"},
      {"www:{a}b", "invalid pattern: placeholder items should end with `}`"},
      {"www:?=a", "invalid pattern: element name should not be empty"},
      {"www:?a", "invalid pattern: element value should be a string or number"},
      {"www:{a}", "UrlBuilder: missing parameter: `{a}`"},
      {"nowhere:a", "UrlBuilder: there is no service \"nowhere\""}};
  for (const auto& [pattern, problem] : cases) {
    try {
      ADD_FAILURE() << UrlBuilder::build(pattern);
    } catch (const Error& error) {
      EXPECT_STREQ(error.what(), problem);
    }
  }
}

TEST(UrlBuilder, OnlyAFirstLabelWwwIsNotPartOfTheDomain) {
  Rig rig;
  rig.engine().web().setSiteAddress("https://test.kivora.example/home");
  EXPECT_EQ(UrlBuilder::build("friends:a"), "https://friends.test.kivora.example/v1/a");
}

TEST(SitePages, HaveAddresses) {
  Rig rig;
  const std::string site = "https://www.kivora.example/";
  EXPECT_EQ(UserUrlPatterns::profile("12"), site + "users/12/profile");
  EXPECT_EQ(UserUrlPatterns::search("a&b = c"), site + "search/users?keyword=a%26b%20%3D%20c");
  EXPECT_EQ(UserUrlPatterns::report("12", "34"),
            site +
                "abusereport/embedded/chat?id=12&actionName=chat&conversationId=34&redirecturl="
                "https%3A%2F%2Fwww.kivora.example%2Fhome");
  rig.host().settings.set("UniAppHttpsWebViews", "false");
  EXPECT_EQ(UserUrlPatterns::report("12", "34"),
            site + "abusereport/embedded/chat?id=12&actionName=chat&conversationId=34&redirecturl=" + site +
                "home&conversationid=34#!/");
  EXPECT_EQ(StaticUrlPatterns::settings::privacy(), site + "my/account#!/privacy");
  EXPECT_EQ(StaticUrlPatterns::about::careers(), "https://corp.kivora.example/careers");

  EXPECT_EQ(GameUrlPatterns::info::creator("Group", "5"), site + "groups/5");
  EXPECT_EQ(GameUrlPatterns::info::creator("Robot", "5"), "");
  EXPECT_EQ(rig.warnings(), List{"GameUrlPatterns - unknown creatorType of Robot"});
  const std::string games = "https://games.kivora.example/v1/games/";
  EXPECT_EQ(GameUrlPatterns::recommended("7", {}, {}), games + "recommendations/game/7?maxRows=6");
  EXPECT_EQ(GameUrlPatterns::thumbnail({}, 50, {"a", "b"}),
            games + "game-thumbnails?height=150&width=50&imageTokens=a&imageTokens=b");
  EXPECT_EQ(GameUrlPatterns::follow::get("1", "7"), "https://followings.kivora.example/v1/users/1/universes/7/status");
}

}  // namespace
