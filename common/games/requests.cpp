#include "common/games/requests.h"

#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/SitePages.h"
#include "common/http/Url.h"

namespace {

std::string game(const UniverseId& universeId, const char* rest) {
  return Url().GAME_URL + "v1/games/" + encodeUri(universeId) + rest;
}

std::string following(const UserId& userId, const UniverseId& universeId) {
  return Url().FOLLOWINGS_URL + "v1/users/" + encodeUri(userId) + "/universes/" + encodeUri(universeId);
}

std::string ofMany(const char* path, const std::vector<UniverseId>& universeIds) {
  constexpr std::size_t MOST = 100;
  if (universeIds.empty() || universeIds.size() > MOST) throw Error("A request asks for 1 to 100 games at once");
  return Url().GAME_URL + path + makeQueryString({{"universeIds", joined(universeIds, ",")}});
}

GamesList listIn(const Json& reply) {
  GamesList list{.games = recordsIn(reply["games"], Game::fromJsonData),
                 .entries = recordsIn(reply["games"], GameSortEntry::fromJsonData),
                 .hasMoreRows = reply["hasMoreRows"].boolean().value_or(false),
                 .nextPageExclusiveStartId = reply["nextPageExclusiveStartId"].integer().value_or(0),
                 .suggestedKeyword = reply["suggestedKeyword"].text(),
                 .correctedKeyword = reply["correctedKeyword"].text(),
                 .filteredKeyword = reply["filteredKeyword"].text(),
                 .featuredSearchUniverseId = reply["featuredSearchUniverseId"].id()};
  return list;
}

Promise<std::vector<GameFilter>> allFilters(const Networking& networking, const char* kind) {
  const HttpResponse response = co_await networking.request(Url().GAME_URL + "v1/games/all-" + kind + "-filters");
  co_return recordsIn(response.responseBody["filters"], [](const Json& entry) {
    return GameFilter{textIfAny(entry, "token"), textIfAny(entry, "name")};
  });
}

template <class Read>
auto dataIn(const HttpResponse& response, Read read) {
  return recordsIn(response.responseBody["data"], read);
}

}  // namespace

namespace requests {

Promise<PlaceInfoList> GamesMultigetPlaceDetails(const Networking& networking, std::vector<PlaceId> placeIds) {
  const HttpResponse response = co_await networking.request(Url().GAME_URL + "/v1/games/multiget-place-details?" +
                                                            makeQueryString({{"placeIds", placeIds}}));
  co_return recordsIn(response.responseBody, [](const Json& entry) { return share(PlaceInfoModel::fromWeb(entry)); });
}

Promise<std::vector<GameSort>> GamesGetSorts(const Networking& networking, Constants::GameSortGroups sortCategory) {
  const std::string context(Constants::ApiUsedForSorts(sortCategory));
  const HttpResponse response =
      co_await networking.request(Url().GAME_URL + "v1/games/sorts?gameSortsContext=" + context);
  co_return recordsIn(response.responseBody["sorts"], GameSort::fromJsonData);
}

Promise<std::vector<GameSort>> GamesGetAllSorts(const Networking& networking) {
  const HttpResponse response = co_await networking.request(Url().GAME_URL + "v1/games/all-sorts");
  co_return recordsIn(response.responseBody["sorts"], GameSort::fromJsonData);
}

Promise<std::vector<GameFilter>> GamesGetAllFiltersGame(const Networking& networking) {
  return allFilters(networking, "game");
}
Promise<std::vector<GameFilter>> GamesGetAllFiltersTime(const Networking& networking) {
  return allFilters(networking, "time");
}
Promise<std::vector<GameFilter>> GamesGetAllFiltersGenre(const Networking& networking) {
  return allFilters(networking, "genre");
}

Promise<GamesList> GamesGetList(const Networking& networking, GamesListQuery query) {
  const auto unlessEmpty = [](const std::string& text) { return text.empty() ? std::nullopt : std::optional(text); };
  const bool isSearch = query.sortToken.empty();  // also for an empty keyword
  const HttpResponse response = co_await networking.request(
      Url().GAME_URL + "v1/games/list?" +
      makeQueryString({{"sortToken", unlessEmpty(query.sortToken)},
                       {"keyword", isSearch ? std::optional(query.keyword) : std::nullopt},
                       {"isKeywordSuggestionEnabled", unlessEmpty(!isSearch                          ? ""
                                                                  : query.isKeywordSuggestionEnabled ? "true"
                                                                                                     : "false")},
                       {"gameFilter", unlessEmpty(query.gameFilter)},
                       {"timeFilter", unlessEmpty(query.timeFilter)},
                       {"genreFilter", unlessEmpty(query.genreFilter)},
                       {"startRows", query.startRows},
                       {"maxRows", query.maxRows},
                       {"exclusiveStartId", std::to_string(query.exclusiveStartId)},
                       {"sortOrder", unlessEmpty(query.sortOrder)},
                       {"contextCountryRegionId", unlessEmpty(query.contextCountryRegionId)},
                       {"contextUniverseId", unlessEmpty(query.contextUniverseId)}}));
  co_return listIn(response.responseBody);
}

Promise<GamesList> GameGetRecommendedGames(const Networking& networking, UniverseId universeId, int maxRows,
                                           std::optional<std::string> paginationKey) {
  const HttpResponse response =
      co_await networking.request(GameUrlPatterns::recommended(universeId, std::move(paginationKey), maxRows));
  co_return listIn(response.responseBody);
}

Promise<std::optional<UniverseId>> GameSearchGetUITreatmentByKeyword(const Networking& networking,
                                                                     std::string keyword) {
  const std::string key = flags::GameSearchUITreatmentByKeywordAPIKey();
  const HttpResponse response =
      co_await networking.request(Url().GAME_SEARCH_UI_TREATMENTS + "v1/GetGameSearchUITreatmentByKeyword" +
                                      (key.empty() ? "" : "?" + makeQueryString({{"apikey", key}})),
                                  "POST", {.postBody = Json::record({{"keyword", keyword}}).dump()});
  const auto featured = dataIn(response, [](const Json& entry) { return UniverseId(idIn(entry, "universeId")); });
  co_return featured.empty() ? std::nullopt : std::optional(featured.front());
}

Promise<std::vector<GameDetail>> GamesMultigetDetails(const Networking& networking,
                                                      std::vector<UniverseId> universeIds) {
  co_return dataIn(co_await networking.request(ofMany("v1/games?", universeIds)), GameDetail::fromJsonData);
}

Promise<std::vector<GameProductInfo>> GamesGetProductInfo(const Networking& networking,
                                                          std::vector<UniverseId> universeIds) {
  co_return dataIn(co_await networking.request(ofMany("v1/games/games-product-info?", universeIds)),
                   GameProductInfo::fromJsonData);
}

Promise<std::vector<GamePlayability>> GamesMultigetPlayabilityStatus(const Networking& networking,
                                                                     std::vector<UniverseId> universeIds) {
  co_return dataIn(co_await networking.request(ofMany("v1/games/multiget-playability-status?", universeIds)),
                   GamePlayability::fromJsonData);
}

Promise<std::vector<GameMediaEntry>> GamesGetMedia(const Networking& networking, UniverseId universeId) {
  const char* const version = flags::UniAppUseGameMediaV2() ? "v2/games/" : "v1/games/";
  co_return dataIn(co_await networking.request(Url().GAME_URL + version + encodeUri(universeId) + "/media"),
                   GameMediaEntry::fromJsonData);
}

Promise<std::vector<GameSocialLink>> GamesGetSocialLinks(const Networking& networking, UniverseId universeId) {
  co_return dataIn(co_await networking.request(game(universeId, "/social-links/list")), GameSocialLink::fromJsonData);
}

Promise<Shared<Json>> GamesGetPasses(const Networking& networking, UniverseId universeId) {
  const HttpResponse response = co_await networking.request(game(universeId, "/game-passes"));
  co_return share(Json(response.responseBody["data"]));
}

Promise<Shared<Json>> BadgesGetBadges(const Networking& networking, UniverseId universeId) {
  const HttpResponse response =
      co_await networking.request(Url().BADGES_URL + "v1/universes/" + encodeUri(universeId) + "/badges");
  co_return share(Json(response.responseBody["data"]));
}

Promise<GameVotes> GetGameVotes(const Networking& networking, UniverseId universeId) {
  const HttpResponse response = co_await networking.request(game(universeId, "/votes"));
  co_return GameVotes{response.responseBody["upVotes"].integer().value_or(0),
                      response.responseBody["downVotes"].integer().value_or(0)};
}

// The service says true, false or nothing of the user's vote.
Promise<UserGameVote> GetUserGameVotes(const Networking& networking, UniverseId universeId) {
  const HttpResponse response = co_await networking.request(game(universeId, "/votes/user"));
  const Json& reply = response.responseBody;
  const auto vote = reply["userVote"].boolean();
  const VoteStatus status = !vote ? VoteStatus::NotVoted : *vote ? VoteStatus::VotedUp : VoteStatus::VotedDown;
  co_return UserGameVote{.canVote = reply["canVote"].boolean().value_or(false),
                         .userVote = std::string(toText(status)),
                         .reasonForNotVoteable = textIfAny(reply, "reasonForNotVoteable")};
}

Promise<Done> GamesPatchUserVotes(const Networking& networking, UniverseId universeId, VoteStatus vote) {
  const Json sent = vote == VoteStatus::NotVoted ? Json("null") : Json(vote == VoteStatus::VotedUp);
  co_await networking.request(game(universeId, "/user-votes"), "PATCH",
                              {.postBody = Json::record({{"vote", sent}}).dump()});
  co_return Done{};
}

Promise<bool> GameGetIsFavorite(const Networking& networking, UniverseId universeId) {
  const HttpResponse response = co_await networking.request(game(universeId, "/favorites"));
  co_return response.responseBody["isFavorited"].boolean().value_or(false);
}

Promise<Done> GamePostFavorite(const Networking& networking, UniverseId universeId, bool isFavorited) {
  co_await networking.request(game(universeId, "/favorites"), "POST",
                              {.postBody = Json::record({{"isFavorited", isFavorited}}).dump()});
  co_return Done{};
}

Promise<GameFollowing> FollowingsGetStatus(const Networking& networking, UserId userId, UniverseId universeId) {
  const HttpResponse response = co_await networking.request(following(userId, universeId) + "/status");
  co_return GameFollowing{response.responseBody["canFollow"].boolean().value_or(false),
                          response.responseBody["isFollowed"].boolean().value_or(false)};
}

// The service refuses both without a body.
Promise<Done> FollowingsPostFollow(const Networking& networking, UserId userId, UniverseId universeId) {
  co_await networking.request(following(userId, universeId), "POST", {.postBody = "[]"});
  co_return Done{};
}

Promise<Done> FollowingsDeleteFollow(const Networking& networking, UserId userId, UniverseId universeId) {
  co_await networking.request(following(userId, universeId), "DELETE", {.postBody = "[]"});
  co_return Done{};
}

Promise<std::vector<SponsoredEvent>> GetSponsoredEvents(const Networking& networking) {
  const HttpResponse response = co_await networking.request(Url().ADS_URL + "v1/sponsored-pages");
  co_return recordsIn(response.responseBody, SponsoredEvent::fromJsonData);
}

Promise<Done> SponsoredGamesRecordClick(const Networking& networking, std::string sponsoredGameCode) {
  co_await networking.request(Url().ADS_URL + "v1/sponsored-games/click", "POST",
                              {.postBody = Json(sponsoredGameCode).dump()});
  co_return Done{};
}

}  // namespace requests
