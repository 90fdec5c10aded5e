#include "engine/Engine.h"
#include "engine/Host.h"
#include "site/Site.h"
#include "site/readRecords.h"
#include "site/searchGames.h"
#include "site/timeText.h"

namespace site {

namespace {

struct Filter {
  std::string token, name;
  std::function<bool(const Game&)> holds;
};

struct Entry {
  const Game* game;
  bool isSponsored = false;
};

const std::vector<Filter> GAME_FILTERS = {{"Free", "Free", [](const Game& game) { return game.price == 0; }},
                                          {"Paid", "Paid", [](const Game& game) { return game.price > 0; }}};

bool isUpdatedWithin(const Game& game, int days) {
  return game.updated > timeText(engine::current().now() - days * 86400.0).substr(0, game.updated.size());
}
const std::vector<Filter> TIME_FILTERS = {
    {"Week", "PastWeek", [](const Game& game) { return isUpdatedWithin(game, 7); }},
    {"Month", "PastMonth", [](const Game& game) { return isUpdatedWithin(game, 30); }}};

std::vector<Filter> genreFilters(const World& world) {
  std::set<std::string> genres;
  for (const auto& [id, game] : world.games) genres.insert(game.genre);
  std::vector<Filter> filters;
  for (const std::string& genre : genres) {
    filters.push_back({genre, genre, [genre](const Game& game) { return game.genre == genre; }});
  }
  return filters;
}

Json toJson(const std::vector<Filter>& filters) {
  Json::List list;
  for (const Filter& filter : filters) list.push_back(Json::record({{"token", filter.token}, {"name", filter.name}}));
  return list;
}

// What stays of the entries when the call names a filter.
void apply(const std::vector<Filter>& filters, const std::string& token, std::vector<Entry>& entries) {
  const auto filter = std::find_if(filters.begin(), filters.end(), [&](const Filter& f) { return f.token == token; });
  if (filter != filters.end()) std::erase_if(entries, [&](const Entry& entry) { return !filter->holds(*entry.game); });
}

struct SortTitle {
  std::string language, name, title;
};

std::string titleOf(const Sort& sort) {  // in the device's language
  const std::string& language = engine::current().host().locale.system;
  for (const SortTitle& title : readRecords<SortTitle>(
           "sort_titles",
           {{"language", &SortTitle::language}, {"name", &SortTitle::name}, {"title", &SortTitle::title}})) {
    if (title.name == sort.name && title.language == language) return title.title;
  }
  return sort.displayName;
}

Json toJson(const Sort& sort, int place) {
  return Json::record({{"token", "sort-" + sort.name},
                       {"tokenExpiryInSeconds", 3600},
                       {"name", sort.name},
                       {"displayName", titleOf(sort)},
                       {"gameSetTargetId", place},
                       {"timeOptionsAvailable", false},
                       {"genreOptionsAvailable", true},
                       {"numberOfRows", 1},
                       {"isDefaultSort", true},
                       {"contextUniverseId", nullptr},
                       {"contextCountryRegionId", nullptr}});
}

Json toJson(const Entry& entry) {
  const Game& game = *entry.game;
  return Json::record({{"universeId", asNumber(game.id)},
                       {"placeId", asNumber(game.placeId)},
                       {"name", game.name},
                       {"creatorId", asNumber(game.creatorId)},
                       {"creatorName", game.creator},
                       {"creatorType", game.creatorType},
                       {"imageToken", "T_" + game.placeId},
                       {"totalUpVotes", game.upVotes},
                       {"totalDownVotes", game.downVotes},
                       {"price", game.price > 0 ? Json(game.price) : Json()},
                       {"playerCount", game.playing},
                       {"isSponsored", entry.isSponsored},
                       {"nativeAdData", entry.isSponsored ? "ad-" + game.id : ""}});
}

std::vector<Entry> entriesOf(const std::vector<UniverseId>& ids, const World& world) {
  std::vector<Entry> entries;
  for (const UniverseId& id : ids) {
    const bool isSponsored = id.ends_with('*');
    entries.push_back({&world.games.at(id.substr(0, id.size() - (isSponsored ? 1 : 0))), isSponsored});
  }
  return entries;
}

std::vector<UniverseId> friendsGames(World& world) {  // where most friends are comes first
  std::map<UniverseId, int> friends;
  for (const UserId& id : world.user().friends) {
    const Whereabouts& now = world.whereabouts(world.people.at(id));
    if (now.presence == Presence::InGame) ++friends[now.gameId];
  }
  std::vector<UniverseId> ids;
  for (const auto& [id, count] : friends) ids.push_back(id);
  std::stable_sort(ids.begin(), ids.end(), [&](const auto& a, const auto& b) { return friends[a] > friends[b]; });
  return ids;
}

std::vector<Entry> entriesOf(const Sort& sort, World& world) {
  if (sort.name == "FriendActivity") return entriesOf(friendsGames(world), world);
  if (sort.name == "MyFavorite") return entriesOf(world.user().favorites, world);
  if (sort.name == "MyRecent") return entriesOf(world.user().played, world);
  return entriesOf(sort.games, world);
}

// `maxRows` entries after the first `startRows`; sponsored ones are not counted.
Json page(const std::vector<Entry>& entries, const Call& call) {
  const int first = call.number("startRows", 0);
  const int end = first + call.number("maxRows", 40);
  Json::List games;
  int row = 0;
  for (const Entry& entry : entries) {
    if (row >= first && row < end) games.push_back(toJson(entry));
    if (!entry.isSponsored) ++row;
  }
  const Json last = games.empty() ? Json(0) : games.back()["universeId"];
  return Json::record({{"games", std::move(games)}, {"hasMoreRows", row > end}, {"nextPageExclusiveStartId", last}});
}

const Service GAMES = [](Site& site) {
  World& world = site.world;
  const auto sortsIn = [&world](const std::string& group) {  // all for ""
    Json::List list;
    for (const Sort& sort : world.sorts) {
      const bool isIn = std::find(sort.groups.begin(), sort.groups.end(), group) != sort.groups.end();
      if (group.empty() || isIn) list.push_back(toJson(sort, static_cast<int>(&sort - world.sorts.data()) + 1));
    }
    return Json(std::move(list));
  };

  site.on("GET", "games", "v1/games/all-sorts", [sortsIn](const Call&) -> Reply {
    return Json::record({{"sorts", sortsIn("")}});
  });
  site.on("GET", "games", "v1/games/all-game-filters", [](const Call&) -> Reply {
    return Json::record({{"filters", toJson(GAME_FILTERS)}});
  });
  site.on("GET", "games", "v1/games/all-time-filters", [](const Call&) -> Reply {
    return Json::record({{"filters", toJson(TIME_FILTERS)}});
  });
  site.on("GET", "games", "v1/games/all-genre-filters", [&world](const Call&) -> Reply {
    return Json::record({{"filters", toJson(genreFilters(world))}});
  });
  site.on("GET", "games", "v1/games/sorts", [&world, sortsIn](const Call& call) -> Reply {
    static const std::map<std::string, std::string> GROUPS = {{"ChatSorts", "ChatGames"},
                                                              {"GamesDefaultSorts", "Games"},
                                                              {"HomeSorts", "HomeGames"},
                                                              {"GamesAllSorts", "GamesSeeAll"},
                                                              {"UnifiedHomeSorts", "UnifiedHomeSorts"}};
    const auto group = GROUPS.find(call["gameSortsContext"]);
    if (group == GROUPS.end()) return Reply::error(400, "BadContext");
    return Json::record({{"sorts", sortsIn(group->second)},
                         {"gameFilters", toJson(GAME_FILTERS)},
                         {"timeFilters", toJson(TIME_FILTERS)},
                         {"genreFilters", toJson(genreFilters(world))}});
  });

  site.on("GET", "games", "v1/games/list", [&world](const Call& call) -> Reply {
    GameSearch found;
    std::vector<Entry> entries;
    const std::string token = call["sortToken"];
    if (token.empty()) {
      found = searchGames(call["keyword"], call["isKeywordSuggestionEnabled"] != "false", world);
      for (const Game* const game : found.games) entries.push_back({game});
    } else {
      const auto sort = std::find_if(world.sorts.begin(), world.sorts.end(),
                                     [&](const Sort& sort) { return "sort-" + sort.name == token; });
      if (sort == world.sorts.end()) return Reply::error(400, "BadSortToken");
      entries = entriesOf(*sort, world);
    }
    apply(GAME_FILTERS, call["gameFilter"], entries);
    apply(TIME_FILTERS, call["timeFilter"], entries);
    apply(genreFilters(world), call["genreFilter"], entries);
    Json reply = page(entries, call);
    const auto orNull = [](const std::string& text) { return text.empty() ? Json() : Json(text); };
    reply.set("suggestedKeyword", orNull(found.suggested));
    reply.set("correctedKeyword", orNull(found.corrected));
    reply.set("filteredKeyword", nullptr);
    reply.set("featuredSearchUniverseId", found.featured ? Json(asNumber(found.featured->id)) : Json());
    return reply;
  });

  // Games of the same genre first.
  site.on("GET", "games", "v1/games/recommendations/game/{universeId}", [&world](const Call& call) -> Reply {
    const auto game = world.games.find(call["universeId"]);
    if (game == world.games.end()) return Reply::notFound();
    std::vector<Entry> entries;
    for (const auto& [id, other] : world.games) {
      if (id != game->first) entries.push_back({&other});
    }
    std::stable_partition(entries.begin(), entries.end(),
                          [&](const Entry& entry) { return entry.game->genre == game->second.genre; });
    const int first = call.number("paginationKey", 0);
    const int end = std::min(first + call.number("maxRows", 6), static_cast<int>(entries.size()));
    Json::List games;
    for (int i = first; i < end; ++i) games.push_back(toJson(entries[static_cast<std::size_t>(i)]));
    const bool hasMore = end < static_cast<int>(entries.size());
    return Json::record(
        {{"games", std::move(games)}, {"nextPaginationKey", hasMore ? Json(std::to_string(end)) : Json()}});
  });

  // Which games a search shows large.
  site.on("POST", "gamesearchuitreatments", "v1/GetGameSearchUITreatmentByKeyword",
          [&world](const Call& call) -> Reply {
            const std::string keyword = call.json()["keyword"].text().value_or("");
            Json::List data;
            if (const Game* const game = searchGames(keyword, false, world).featured) {
              data.push_back(Json::record({{"universeId", asNumber(game->id)}}));
            }
            return dataOf(std::move(data));
          });
};

}  // namespace

}  // namespace site
