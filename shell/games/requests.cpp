#include "shell/games/requests.h"

#include <algorithm>
#include <set>

#include "common/http/Networking.h"
#include "common/http/PageCursor.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "common/http/askAnew.h"

namespace shell {

namespace {

std::string byPlace(const char* path, const char* name, const PlaceId& placeId) {
  return Url().WWW_URL + path + "?" + makeQueryString({{name, std::string(placeId)}});
}

// Only those that the shell shows, and none of another set of games.
std::vector<PlaceSort> sortsIn(const Json& reply) {
  const auto filter = std::ranges::find(reply["timeFilters"].items(), Json("PastWeek"),
                                        [](const Json& entry) { return entry["name"]; });
  std::vector<PlaceSort> sorts;
  for (const Json& entry : reply["sorts"].items()) {
    const auto kind = fromText<SortKind>(textIfAny(entry, "name"));
    if (!kind || *kind == SortKind::MyGames || *kind == SortKind::Search) continue;
    const std::string name = textIfAny(entry, "displayName");
    sorts.push_back({.kind = *kind,
                     .name = name.empty() ? textIfAny(entry, "name") : name,
                     .key = textIfAny(entry, "token"),
                     .timeFilter = *kind != SortKind::TopRated                    ? ""
                                   : filter == reply["timeFilters"].items().end() ? "2"
                                                                                  : textIfAny(*filter, "token")});
  }
  return sorts;
}

// Whether somebody has made it their own set of games.
bool isOther(const Json& sort) { return sort["GameSetTargetId"].integer().value_or(0) != 0; }

std::string addressOf(const PlaceSort& sort, int count) {
  switch (sort.kind) {
    case SortKind::MyGames:
      return Url().WWW_URL + "games/list-users-games-json?" +
             makeQueryString({{"userid", sort.key}, {"startIndex", sort.rows}, {"pageSize", count}});
    case SortKind::Search:
      return Url().WWW_URL + "games/list-json?" +
             makeQueryString(
                 {{"keyword", sort.key}, {"StartRows", sort.rows}, {"MaxRows", count}, {"filterByDeviceType", true}});
    default:
      return Url().GAME_URL + "v1/games/list?" +
             makeQueryString(
                 {{"model.sortToken", sort.key},
                  {"model.startRows", sort.rows},
                  {"model.maxRows", count},
                  {"model.timeFilter", sort.timeFilter.empty() ? std::nullopt : std::optional(sort.timeFilter)}});
  }
}

}  // namespace

Promise<requests::SortsReply> requests::GetSorts(const Networking& networking) {
  const HttpResponse response =
      co_await networking.request(Url().GAME_URL + "v1/games/sorts?model.gameSortsContext=GamesAllSorts");
  Json::List entries = response.responseBody["sorts"].items();
  std::erase_if(entries, isOther);
  if (entries.empty()) throw JsonError("The reply has no sorts");
  double secondsLeft = entries.front()["tokenExpiryInSeconds"].number().value_or(0);
  for (const Json& entry : entries)
    secondsLeft = std::min(secondsLeft, entry["tokenExpiryInSeconds"].number().value_or(0));
  co_return {sortsIn(Json::record({{"sorts", entries}, {"timeFilters", response.responseBody["timeFilters"]}})),
             secondsLeft};
}

Promise<requests::PlaceList> requests::GetSortPage(const Networking& networking, PlaceSort sort, int count) {
  const bool isOlder = sort.kind == SortKind::MyGames || sort.kind == SortKind::Search;
  const HttpResponse response = co_await networking.request(addressOf(sort, count));
  const Json& games = isOlder ? response.responseBody : response.responseBody["games"];
  PlaceList list{.isLast = static_cast<int>(games.items().size()) < count};
  if (isOlder) {
    list.places = recordsIn(games, Place::ofOlderList);
    for (const Place& place : list.places)
      list.entries.push_back({.universeId = place.universeId, .placeId = place.id});
  } else {
    list.places = recordsIn(games, Place::ofSort);
    list.entries = recordsIn(games, GameSortEntry::fromJsonData);
  }
  co_return list;
}

Promise<requests::PlaceList> requests::SearchGames(const Networking& networking, std::string keyword, int startRow,
                                                   int count) {
  const HttpResponse response = co_await networking.request(
      Url().GAME_URL + "v1/games/list?" +
      makeQueryString({{"model.keyword", keyword}, {"model.startRows", startRow}, {"model.maxRows", count}}));
  const Json& games = response.responseBody["games"];
  co_return {.places = recordsIn(games, Place::ofSort),
             .entries = recordsIn(games, GameSortEntry::fromJsonData),
             .isLast = static_cast<int>(games.items().size()) < count};
}

Promise<requests::CuratedSort> requests::GetCuratedSort(const Networking& networking, int gameSetTargetId, int count) {
  return GetCuratedSortByUrl(
      networking,
      Url().WWW_URL + "games/set?" + makeQueryString({{"GameSetTargetId", gameSetTargetId}, {"MaxRows", count}}));
}

Promise<requests::CuratedSort> requests::GetCuratedSortByUrl(const Networking& networking, std::string pageUrl) {
  if (!pageUrl.starts_with(Url().WWW_URL)) throw Refusal("Only the site itself may see who asks");
  const HttpResponse response = co_await networking.request(pageUrl);
  const Json& reply = response.responseBody;
  co_return {.places = recordsIn(reply["data"], Place::ofOlderList),
             .nextUrl = textIfAny(reply["paging"], "nextUrl"),
             .previousUrl = textIfAny(reply["paging"], "previousUrl")};
}

Promise<Place> requests::GetPlaceDetails(const Networking& networking, PlaceId placeId) {
  const Json reply = co_await askTwice(networking, byPlace("places/api-get-details", "assetId", placeId));
  co_return {.id = placeId,
             .universeId = reply["UniverseId"].id().value_or(""),
             .name = textIn(reply, "Name"),
             .creatorName = textIfAny(reply, "Builder"),
             .creatorId = reply["BuilderId"].id().value_or(""),
             .details = PlaceDetails{.description = textIfAny(reply, "Description"),
                                     .updated = textIfAny(reply, "Updated"),
                                     .created = textIfAny(reply, "Created"),
                                     .maxPlayers = static_cast<int>(reply["MaxPlayers"].integer().value_or(0)),
                                     .isFavorited = reply["IsFavoritedByUser"].boolean().value_or(false),
                                     .isExperimental = reply["IsExperimental"].boolean().value_or(false)}};
}

Promise<Place> requests::GetPlaceVotes(const Networking& networking, PlaceId placeId) {
  const Json reply = co_await askTwice(networking, byPlace("PlaceItem/GameDetailsVotingPanelJson", "placeId", placeId));
  const Json& votes = reply["VotingModel"];
  if (!votes.isRecord()) throw JsonError("The reply has no votes");
  co_return {.id = placeId,
             .upVotes = votes["UpVotes"].integer().value_or(0),
             .downVotes = votes["DownVotes"].integer().value_or(0),
             .ownVote = OwnVote{.vote = votes["UserVote"].boolean(),
                                .canVote = votes["CanVote"].boolean().value_or(false),
                                .whyNot = textIfAny(votes, "ReasonForNotVoteable")}};
}

Promise<Place> requests::GetPlaceImages(const Networking& networking, PlaceId placeId) {
  constexpr int IMAGE = 1;  // 33 is a video
  const Json reply = co_await askTwice(networking, byPlace("thumbnail/place-thumbnails", "placeId", placeId));
  std::vector<AssetId> images;
  for (const Json& entry : reply["thumbnails"].items()) {
    if (entry["AssetTypeId"].integer() != IMAGE) continue;
    if (const auto id = entry["AssetId"].id()) images.emplace_back(*id);
  }
  co_return {.id = placeId, .images = std::move(images)};
}

// A page that fails ends the list: what has come is shown.
Promise<Place> requests::GetPlaceBadges(const Networking& networking, PlaceId placeId, UniverseId universeId,
                                        UserId userId) {
  std::vector<PlaceBadge> badges;
  for (PageCursor at; !at.isAtEnd();) {
    std::string next = Url().BADGES_URL + "v1/universes/" + encodeUri(universeId) + "/badges?sortOrder=Asc&limit=100";
    if (!at.text().empty()) next += "&" + makeQueryString({{"cursor", at.text()}});
    const Result<HttpResponse> page = co_await networking.request(next).outcome();
    if (!page.isSuccess() || !page.unwrap().responseBody["data"].isList()) {
      if (at.text().empty()) throw Failure("The badges could not be had");
      break;
    }
    const Json reply = page.unwrap().responseBody;
    std::vector<std::string> ids;
    std::vector<PlaceBadge> found;
    for (const Json& entry : reply["data"].items()) {
      if (entry["enabled"].boolean() != true || !entry["id"].id()) continue;
      ids.push_back(*entry["id"].id());
      found.push_back({.name = textIfAny(entry, "name"),
                       .description = textIfAny(entry, "description"),
                       .pictureId = entry["iconImageId"].id().value_or("")});
    }
    if (!ids.empty()) {
      const Result<HttpResponse> awards =
          co_await networking
              .request(Url().BADGES_URL + "v1/users/" + encodeUri(userId) + "/badges/awarded-dates?" +
                       makeQueryString({{"badgeIds", joined(ids, ",")}}))
              .outcome();
      std::set<std::string> own;
      if (awards.isSuccess()) {
        for (const Json& entry : awards.unwrap().responseBody["data"].items())
          own.insert(entry["badgeId"].id().value_or(""));
      }
      for (std::size_t i = 0; i < ids.size(); ++i) found[i].isOwned = own.contains(ids[i]);
    }
    badges.insert(badges.end(), found.begin(), found.end());
    at = at.after(textIfAny(reply, "nextPageCursor"), !reply["data"].items().empty());
  }
  std::ranges::stable_partition(badges, &PlaceBadge::isOwned);
  co_return {.id = placeId, .badges = std::move(badges)};
}

Promise<std::vector<Place>> requests::GetRelatedPlaces(const Networking& networking, PlaceId placeId) {
  co_return recordsIn(
      co_await askTwice(networking, byPlace("Games/GetRecommendedGamesJson", "currentPlaceId", placeId)),
      Place::ofRelated);
}

Promise<AssetId> requests::GetPlaceIcon(const Networking& networking, PlaceId placeId) {
  const HttpResponse response = co_await networking.request(byPlace("places/icons/json", "placeId", placeId));
  co_return response.responseBody["ImageId"].id().value_or(placeId);
}

Promise<std::string> requests::ToggleFavorite(const Networking& networking, PlaceId placeId) {
  const HttpResponse response = co_await networking.request(byPlace("favorite/toggle", "assetID", placeId), "POST",
                                                            {.postBody = "favoriteToggle", .isOnceOnly = true});
  if (response.responseBody["success"] == Json(true)) co_return "";
  co_return response.responseBody["message"].isText() ? "FloodCheck" : "Failed";
}

Promise<std::string> requests::PostVote(const Networking& networking, PlaceId placeId, std::optional<bool> vote) {
  const std::string wish = !vote ? "nil" : *vote ? "true" : "false";
  const HttpResponse response = co_await networking.request(
      byPlace("voting/vote", "assetId", placeId) + "&vote=" + wish, "POST", {.postBody = "vote", .isOnceOnly = true});
  if (response.responseBody["Success"] == Json(true)) co_return "";
  const std::string reason = textIfAny(response.responseBody, "ModalType");
  co_return reason.empty() ? "Failed" : reason;
}

}  // namespace shell
