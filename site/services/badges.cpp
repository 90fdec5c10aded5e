/*
 * Lists the badges of a game and tells when a person won theirs. The table is read once, when the
 * service is set up, and each handler keeps its own copy of the records. Nothing stores who won a
 * badge: it is worked out from the games that the person has played.
 */
#include "base/Text.h"
#include "site/Site.h"
#include "site/readRecords.h"

namespace site {

namespace {

// One line of the badges table. A number whose field is empty stays 0.
struct Badge {
  UniverseId game;
  std::string id, name, description;
  int percentWon = 0;
  std::int64_t won = 0;
};

const Service BADGES = [](Site& site) {
  World& world = site.world;
  const std::vector<Badge> badges = readRecords<Badge>("badges", {{"id", &Badge::id},
                                                                  {"game", &Badge::game},
                                                                  {"name", &Badge::name},
                                                                  {"description", &Badge::description},
                                                                  {"percentWon", &Badge::percentWon},
                                                                  {"won", &Badge::won}});
  site.on("GET", "badges", "v1/universes/{universeId}/badges", [&world, badges](const Call& call) -> Reply {
    const Game& game = world.game(call["universeId"]);
    Json::List data;
    for (const Badge& badge : badges) {
      if (badge.game != game.id) continue;
      // The icons go round the game's pictures: with three of them, four badges get pictures 1, 2,
      // 3 and 1. A game with badges therefore needs at least one picture.
      data.push_back(Json::record(
          {{"id", asNumber(badge.id)},
           {"name", badge.name},
           {"description", badge.description},
           {"enabled", true},
           {"iconImageId", asNumber(game.pictureId(1 + static_cast<int>(data.size()) % game.pictures))},
           {"statistics", Json::record({{"awardedCount", badge.won}, {"winRatePercentage", badge.percentWon}})}}));
    }
    return pageOf(data, call, 100);
  });
  // Who has played a game has won what is easy there.
  site.on("GET", "badges", "v1/users/{userId}/badges/awarded-dates", [&world, badges](const Call& call) -> Reply {
    constexpr int EASY = 30;
    const auto person = world.people.find(call["userId"]);
    if (person == world.people.end()) return Reply::notFound();
    const std::vector<UniverseId>& played = person->second.played;
    // The ids are views, so the text that they are cut from needs a variable that outlives them.
    const std::string asked = call["badgeIds"];
    const std::vector<std::string_view> ids = split(asked, ",");
    Json::List data;
    for (const Badge& badge : badges) {
      const bool isAsked = std::find(ids.begin(), ids.end(), badge.id) != ids.end();
      // A badge that 30 percent win counts as won by whoever has played its game; one at 29 does
      // not. The date given is that of the game's last update, at noon.
      const bool isWon =
          badge.percentWon >= EASY && std::find(played.begin(), played.end(), badge.game) != played.end();
      if (isAsked && isWon)
        data.push_back(Json::record(
            {{"badgeId", asNumber(badge.id)}, {"awardedDate", world.game(badge.game).updated + "T12:00:00Z"}}));
    }
    return dataOf(std::move(data));
  });
};

}  // namespace

}  // namespace site
