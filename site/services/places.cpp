#include "site/Site.h"
#include "site/searchGames.h"

namespace site {

namespace {

Json detailsOf(const Game& game, const std::string& playability) {
  const bool isPlayable = playability == "Playable";
  return Json::record({{"placeId", asNumber(game.placeId)},
                       {"name", game.name},
                       {"description", game.description},
                       {"url", "https://www.kivora.example/games/" + game.placeId},
                       {"builder", game.creator},
                       {"builderId", asNumber(game.creatorId)},
                       {"isPlayable", isPlayable},
                       {"reasonProhibited", isPlayable ? "None" : playability},
                       {"universeId", asNumber(game.id)},
                       {"universeRootPlaceId", asNumber(game.placeId)},
                       {"price", game.price},
                       {"imageToken", "T_" + game.placeId}});
}

// A game in the older site's lists.
Json olderEntry(const Game& game) {
  return Json::record({{"CreatorID", asNumber(game.creatorId)},
                       {"CreatorName", game.creator},
                       {"Name", game.name},
                       {"UniverseID", asNumber(game.id)},
                       {"PlaceID", asNumber(game.placeId)},
                       {"ImageId", asNumber(game.placeId)},
                       {"TotalUpVotes", game.upVotes},
                       {"TotalDownVotes", game.downVotes}});
}

// `count` of them after the first `start`.
Json::List olderPage(const std::vector<const Game*>& games, int start, int count) {
  const auto first = std::clamp<std::size_t>(std::max(start, 0), 0, games.size());
  const auto last = std::min(first + std::max(count, 0), games.size());
  Json::List entries;
  for (std::size_t i = first; i < last; ++i) entries.push_back(olderEntry(*games[i]));
  return entries;
}

std::string writtenDay(const std::string& day) {  // "2026-12-03" as 12/3/2026
  const std::vector<std::string_view> parts = split(day, "-");
  return std::to_string(toNumber<int>(parts.at(1)).value()) + "/" + std::to_string(toNumber<int>(parts.at(2)).value()) +
         "/" + std::string(parts.at(0));
}

const Service PLACES = [](Site& site) {
  site.on("GET", "api", "places/{placeId}/product-info", [&world = site.world](const Call& call) -> Reply {
    if (const auto item = world.items.find(call["placeId"]); item != world.items.end()) {  // it knows all that is sold
      const Item& thing = item->second;
      return Json::record({{"name", thing.name},
                           {"description", thing.description},
                           {"creator", Json::record({{"id", thing.creatorId}, {"name", thing.creator}})},
                           {"productId", thing.productId()},
                           {"assetTypeId", thing.typeNumber()}});
    }
    const Game* const game = world.gameAt(call["placeId"]);
    if (!game) return Reply::notFound();
    return Json::record({{"name", game->name},
                         {"description", game->description},
                         {"creator", Json::record({{"id", game->creatorId}, {"name", game->creator}})},
                         {"productId", game->id}});
  });

  site.on("GET", "www", "places/icons/json", [&world = site.world](const Call& call) -> Reply {
    const Game* const game = world.gameAt(call["placeId"]);
    return game ? Json::record({{"ImageId", asNumber(game->placeId)}}) : Reply::notFound();
  });

  site.on("GET", "games", "v1/games/multiget-place-details", [&world = site.world](const Call& call) -> Reply {
    Json::List details;
    for (const PlaceId id : call.all("placeIds")) {
      if (const Game* const game = world.gameAt(id)) details.push_back(detailsOf(*game, world.playabilityOf(*game)));
    }
    return Json(std::move(details));
  });
};

const Service OLDER_PLACES = [](Site& site) {
  World& world = site.world;

  site.on("GET", "www", "places/api-get-details", [&world](const Call& call) -> Reply {
    const Game& game = world.gameOf(call["assetId"]);
    const std::vector<UniverseId>& favorites = world.user().favorites;
    return Json::record(
        {{"Name", game.name},
         {"Builder", game.creator},
         {"BuilderId", asNumber(game.creatorId)},
         {"Description", game.description},
         {"IsFavoritedByUser", std::find(favorites.begin(), favorites.end(), game.id) != favorites.end()},
         {"Updated", writtenDay(game.updated)},
         {"Created", writtenDay(game.created)},
         {"MaxPlayers", game.maxPlayers},
         {"IsExperimental", false},
         {"UniverseId", asNumber(game.id)}});
  });
  site.on("GET", "www", "thumbnail/place-thumbnails", [&world](const Call& call) -> Reply {
    constexpr int IMAGE = 1;
    constexpr int VIDEO = 33;
    const Game& game = world.gameOf(call["placeId"]);
    Json::List pictures;
    for (int i = game.video.empty() ? 1 : 0; i <= game.pictures; ++i) {
      const int type = i == 0 ? VIDEO : IMAGE;
      pictures.push_back(Json::record({{"AssetTypeId", type}, {"AssetId", asNumber(game.pictureId(i))}}));
    }
    return Json::record({{"thumbnails", std::move(pictures)}});
  });
  site.on("GET", "www", "Games/GetRecommendedGamesJson", [&world](const Call& call) -> Reply {
    constexpr std::size_t MOST = 6;
    const Game& current = world.gameOf(call["currentPlaceId"]);
    std::vector<const Game*> alike;
    for (const auto& [id, game] : world.games) {
      if (game.genre == current.genre && id != current.id) alike.push_back(&game);
    }
    std::stable_sort(alike.begin(), alike.end(), [](auto* a, auto* b) { return a->playing > b->playing; });
    alike.resize(std::min(alike.size(), MOST));
    Json::List entries;
    for (const Game* const game : alike) {
      entries.push_back(Json::record({{"GameName", game->name},
                                      {"PlaceId", asNumber(game->placeId)},
                                      {"ImageId", asNumber(game->placeId)},
                                      {"Creator", Json::record({{"CreatorName", game->creator},
                                                                {"CreatorTargetId", asNumber(game->creatorId)}})}}));
    }
    return Json(std::move(entries));
  });

  site.on("GET", "www", "games/list-users-games-json", [&world](const Call& call) -> Reply {
    std::vector<const Game*> own;
    for (const auto& [id, game] : world.games) {
      if (game.creatorType == "User" && game.creatorId == call["userid"]) own.push_back(&game);
    }
    return Json(olderPage(own, call.number("startIndex", 0), call.number("pageSize", 40)));
  });
  site.on("GET", "www", "games/list-json", [&world](const Call& call) -> Reply {
    return Json(olderPage(searchGames(call["keyword"], true, world).games, call.number("StartRows", 0),
                          call.number("MaxRows", 40)));
  });
  // A sort by its number. Its pages name each other.
  site.on("GET", "www", "games/set", [&world](const Call& call) -> Reply {
    const int number = call.number("GameSetTargetId", 0);
    if (number < 1 || number > static_cast<int>(world.sorts.size())) return Reply::notFound();
    std::vector<const Game*> games;
    for (const UniverseId& id : world.sorts[number - 1].games) games.push_back(&world.game(id.substr(0, id.find('*'))));
    const int first = std::max(call.number("StartRows", 0), 0);
    const int rows = std::max(call.number("MaxRows", 40), 1);
    const auto address = [&](int row) {
      return "https://www.kivora.example/games/set?GameSetTargetId=" + std::to_string(number) +
             "&MaxRows=" + std::to_string(rows) + "&StartRows=" + std::to_string(row);
    };
    const bool hasMore = first + rows < static_cast<int>(games.size());
    return Json::record(
        {{"data", olderPage(games, first, rows)},
         {"paging", Json::record({{"nextUrl", hasMore ? address(first + rows) : ""},
                                  {"previousUrl", first > 0 ? address(std::max(first - rows, 0)) : ""}})}});
  });
};

}  // namespace

}  // namespace site
