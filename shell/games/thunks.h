#pragma once

#include <optional>
#include <string>

#include "common/SharedNames.h"
#include "common/http/Fetch.h"
#include "shell/games/Place.h"
#include "shell/games/Sorts.h"

class Analytics;

SHARED_NAMES(shell)

namespace shell::thunks {

// Parts of a place. Each asks only when what the slice `Places` has is missing or old: call it whenever a screen that
// shows the part opens. What is known stays while it is fetched anew, and when that fails.
extern const Fetch<Done(Session&, PlaceId)> FetchPlaceDetails, FetchPlaceVotes, FetchRelatedPlaces, FetchPlaceImages,
    FetchPlaceBadges;
// Name, creator and icon of a place that no list has told of.
extern const Fetch<Done(Session&, PlaceId)> FetchPlace;

// What the user thinks of a place. A favourite counts at once, a vote when the site has taken it; a panel tells of a
// refusal.
Promise<Done> SetFavorite(Session& session, PlaceId placeId, bool isFavorite);
extern const Fetch<Done(Session&, PlaceId, std::optional<bool>)> PostVote;  // up, down, or no longer

// The latest sorts, with the first games of each: for how many seconds they are good.
extern const Fetch<double(Session&)> FetchSorts;
// The next games of a sort: 25, and at first as many as most people ever walk through. Nothing for a whole one.
extern const Fetch<Done(Session&, int)> FetchSortPage;
// The first games of a sort, until they are here.
void fetchFirstGames(Session& session, int number);

// Shows a game that somebody has chosen in a list.
void OpenGame(Session& session, const GameSortEntry& entry);

// A search of one's own for a screen: its number in the slice `Sorts`. The screen calls `RemoveSearch` in the end.
int beginSearch(Session& session, const Analytics& analytics, const std::string& words);

}  // namespace shell::thunks
