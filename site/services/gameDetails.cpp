#include "base/Text.h"
#include "site/Site.h"
#include "site/readRecords.h"

namespace site {

namespace {

struct Pass {
  UniverseId game;
  std::string id, name, description;
  int price = 0;
};

Json details(const Game& game, World&) {
  const auto at = [](const std::string& day) { return day + "T12:00:00Z"; };
  return Json::record(
      {{"id", asNumber(game.id)},
       {"rootPlaceId", asNumber(game.placeId)},
       {"name", game.name},
       {"description", game.description},
       {"creator",
        Json::record({{"id", asNumber(game.creatorId)}, {"name", game.creator}, {"type", game.creatorType}})},
       {"price", game.price > 0 ? Json(game.price) : Json()},
       {"isExperimental", false},
       {"allowedGearGenres", Json::List{game.genre}},
       {"allowedGearCategories", Json::List{}},
       {"playing", game.playing},
       {"visits", game.visits},
       {"maxPlayers", game.maxPlayers},
       {"created", at(game.created)},
       {"updated", at(game.updated)},
       {"forgewellAccessToApisAllowed", false},
       {"universeAvatarType", "MorphToR15"},
       {"genre", game.genre}});
}

Json playability(const Game& game, World& world) {
  const std::string status = world.playabilityOf(game);
  return Json::record(
      {{"universeId", asNumber(game.id)}, {"isPlayable", status == "Playable"}, {"playabilityStatus", status}});
}

Json product(const Game& game, World&) {
  return Json::record({{"universeId", asNumber(game.id)},
                       {"isForSale", game.price > 0},
                       {"productId", asNumber(game.productId())},
                       {"price", game.price},
                       {"sellerId", asNumber(game.creatorId)}});
}

Json media(const Game& game) {
  constexpr int IMAGE = 1;
  constexpr int VIDEO = 33;
  const auto entry = [&](int number, int type, const Json& image, const Json& hash, const Json& title) {
    return Json::record({{"id", asNumber(game.pictureId(number))},
                         {"assetTypeId", type},
                         {"imageId", image},
                         {"videoHash", hash},
                         {"videoTitle", title},
                         {"approved", true}});
  };
  Json::List data;
  for (int i = 1; i <= game.pictures; ++i) data.push_back(entry(i, IMAGE, asNumber(game.pictureId(i)), {}, {}));
  if (!game.video.empty()) data.push_back(entry(0, VIDEO, {}, "video-" + game.id, game.video));
  return dataOf(std::move(data));
}

Json socialLinks(const Game& game) {
  static const std::map<std::string, std::string> TYPES = {{"news", "Twitter"},  {"page", "Facebook"},
                                                           {"chat", "Discord"},  {"group", "KivoraGroup"},
                                                           {"video", "YouTube"}, {"stream", "Twitch"}};
  Json::List data;
  for (const SocialLink& link : game.socialLinks) {
    data.push_back(Json::record({{"title", link.title}, {"url", link.address}, {"type", TYPES.at(link.kind)}}));
  }
  return dataOf(std::move(data));
}

// What `tell` says of one game, or of each that a list names.
void onGame(Site& site, const std::string& path, std::function<Json(const Game&)> tell) {
  site.on("GET", "games", path, [&world = site.world, tell = std::move(tell)](const Call& call) -> Reply {
    return tell(world.game(call["universeId"]));
  });
}
void onGames(Site& site, const std::string& path, Json (*tell)(const Game&, World&)) {
  site.on("GET", "games", path, [&world = site.world, tell](const Call& call) -> Reply {
    Json::List data;
    const std::string ids = call["universeIds"];
    for (const std::string_view id : split(ids, ",")) {
      const auto game = world.games.find(std::string(id));
      if (game != world.games.end()) data.push_back(tell(game->second, world));
    }
    return dataOf(std::move(data));
  });
}

const Service GAME_DETAILS = [](Site& site) {
  onGames(site, "v1/games", details);
  onGames(site, "v1/games/multiget-playability-status", playability);
  onGames(site, "v1/games/games-product-info", product);
  onGame(site, "v1/games/{universeId}/media", media);
  onGame(site, "v2/games/{universeId}/media", media);
  onGame(site, "v1/games/{universeId}/social-links/list", socialLinks);

  const std::vector<Pass> passes = readRecords<Pass>("passes", {{"id", &Pass::id},
                                                                {"game", &Pass::game},
                                                                {"name", &Pass::name},
                                                                {"description", &Pass::description},
                                                                {"price", &Pass::price}});
  onGame(site, "v1/games/{universeId}/game-passes", [passes](const Game& game) {
    Json::List data;
    for (const Pass& pass : passes) {
      if (pass.game != game.id) continue;
      data.push_back(Json::record(
          {{"id", asNumber(pass.id)}, {"name", pass.name}, {"description", pass.description}, {"price", pass.price}}));
    }
    return dataOf(std::move(data));
  });
};

}  // namespace

}  // namespace site
