/*
 * Answers with a fixed list of three sponsored pages and checks clicks on sponsored games. A click
 * is compared with the world's games but not recorded.
 */
#include "site/Site.h"

namespace site {

namespace {

const Service ADS = [](Site& site) {
  site.on("GET", "ads", "v1/sponsored-pages", [](const Call&) -> Reply {
    // The name serves twice, as the page's name and as the end of its path.
    const auto page = [](const std::string& name, const char* title, const char* placeId) {
      return Json::record({{"name", name},
                           {"title", title},
                           {"logoImageUrl", "kvrthumb://type=GameIcon&id=" + std::string(placeId) + "&w=670&h=140"},
                           {"pageType", "Sponsored"},
                           {"pagePath", "/sponsored/" + name}});
    };
    return Json(Json::List{page("WinterHarbor", "Winter in the Harbor", "2105"),
                           page("GoatCup", "The Great Goat Cup", "2002"), page("NoodleNight", "Noodle Night", "2087")});
  });

  site.on("POST", "ads", "v1/sponsored-games/click", [&world = site.world](const Call& call) -> Reply {
    const std::string code = call.json().text().value_or("");  // what the entry's nativeAdData says: "ad-3104"
    // The prefix is tested first, so substr(3) runs only on a text of at least three characters;
    // "ad-3104" looks up the game "3104".
    return code.starts_with("ad-") && world.games.contains(code.substr(3)) ? Json::record()
                                                                           : Reply::error(400, "BadCode");
  });
};

}  // namespace

}  // namespace site
