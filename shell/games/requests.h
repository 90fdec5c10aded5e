#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/SharedNames.h"
#include "shell/games/Place.h"
#include "shell/games/Sorts.h"

class Networking;

SHARED_NAMES(shell)

// What the console asks the site's services about games: mostly the older ones, by place.
namespace shell::requests {

struct SortsReply {
  std::vector<PlaceSort> sorts;  // those that the shell shows, without numbers
  double secondsLeft = 0;        // until the first of their tokens expires
};
Promise<SortsReply> GetSorts(const Networking& networking);

struct PlaceList {
  std::vector<Place> places;
  std::vector<GameSortEntry> entries;
  bool isLast = false;  // of its pages
};
Promise<PlaceList> GetSortPage(const Networking& networking, PlaceSort sort, int count);  // after what it holds
Promise<PlaceList> SearchGames(const Networking& networking, std::string keyword, int startRow, int count);

struct CuratedSort {  // one page of a set of games that somebody has put together
  std::vector<Place> places;
  std::string nextUrl, previousUrl;  // of its neighbours; "": there is none
};
Promise<CuratedSort> GetCuratedSort(const Networking& networking, int gameSetTargetId, int count);
Promise<CuratedSort> GetCuratedSortByUrl(const Networking& networking, std::string pageUrl);

// Each with the part of the place that it is about.
Promise<Place> GetPlaceDetails(const Networking& networking, PlaceId placeId);
Promise<Place> GetPlaceVotes(const Networking& networking, PlaceId placeId);
Promise<Place> GetPlaceImages(const Networking& networking, PlaceId placeId);
Promise<Place> GetPlaceBadges(const Networking& networking, PlaceId placeId, UniverseId universeId, UserId userId);
Promise<std::vector<Place>> GetRelatedPlaces(const Networking& networking, PlaceId placeId);
Promise<AssetId> GetPlaceIcon(const Networking& networking, PlaceId placeId);

// "" once it is done, else why not.
Promise<std::string> ToggleFavorite(const Networking& networking, PlaceId placeId);
Promise<std::string> PostVote(const Networking& networking, PlaceId placeId, std::optional<bool> vote);

}  // namespace shell::requests
