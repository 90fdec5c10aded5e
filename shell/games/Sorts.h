#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "base/Shared.h"
#include "common/games/GameSort.h"

namespace shell {

// The lists of games that the shell shows, by the service's names for them. The last two are made here: the user's own
// games, and what a search finds.
ENUMERATION(SortKind, MyRecent, MyFavorite, Popular, Featured, TopGrossing, TopRated, PopularInCountry, Curated,
            MyGames, Search);

// One that has been refreshed is another, with a number of its own.
struct PlaceSort {
  int number = 0;
  SortKind kind = SortKind::Popular;
  std::string name = {};               // as the service calls it; `titleOf` gives what to show
  std::string key = {};                // what its games are asked for with: a token, a user, what was typed
  std::string timeFilter = {};         // its token
  std::vector<GameSortEntry> entries;  // so far. What is known of each stands in the slice `Places`
  int rows = 0;                        // asked for so far; the entries can be fewer
  bool isWhole = false;
  bool hasFailed = false;  // its first games; they are asked for again
  bool operator==(const PlaceSort&) const = default;
};
int newSortNumber();
std::string titleOf(const PlaceSort& sort);                             // while rendering
std::string homeTitleOf(SortKind kind, const Shared<PlaceSort>& sort);  // on Home and the list's own screen, as above
std::string homeTitleKeyOf(SortKind kind);                              // "": the site's name stands there

inline constexpr int MOST_RECENT = 50;
bool isFull(const PlaceSort& sort);  // the games played last end here
inline bool isComing(const PlaceSort& sort) { return sort.rows == 0 && !sort.hasFailed; }
bool isAmong(const std::vector<GameSortEntry>& games, const PlaceId& placeId);
void addNew(std::vector<GameSortEntry>& games, const std::vector<GameSortEntry>& more);  // none comes twice

using SortList = std::vector<Shared<PlaceSort>>;

struct Sorts {
  std::optional<SortList> latest;  // refreshed while nobody looks
  std::optional<SortList> shown;  // what screens show: it stays as it is until another tab is chosen. Nothing: none yet
  SortList searches;              // of the open screens
  bool operator==(const Sorts&) const = default;

  Shared<PlaceSort> shownOf(SortKind kind) const;  // null: there is none
  Shared<PlaceSort> latestOf(SortKind kind) const;
  Shared<PlaceSort> numbered(int number) const;  // wherever it is
};

}  // namespace shell
