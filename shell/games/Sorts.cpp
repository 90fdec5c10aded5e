#include "shell/games/Sorts.h"

#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "engine/Local.h"

namespace shell {

int newSortNumber() {
  struct Numbers {
    int last = 0;
  };
  return ++engine::local<Numbers>().last;
}

std::string titleOf(const PlaceSort& sort) {
  return sort.kind == SortKind::MyGames ? text(homeTitleKeyOf(sort.kind)) : sort.name;
}

std::string homeTitleOf(SortKind kind, const Shared<PlaceSort>& sort) {
  const std::string key = homeTitleKeyOf(kind);
  return !key.empty() ? text(key) : sort ? titleOf(*sort) : "";
}

std::string homeTitleKeyOf(SortKind kind) {
  switch (kind) {
    case SortKind::MyFavorite: return "Shell.FavoritesSortTitle";
    case SortKind::MyRecent: return "Shell.RecentlyPlayedSortTitle";
    case SortKind::Featured: return "Shell.FeaturedTitle";
    case SortKind::MyGames: return "Shell.PlayMyPlaceMoreGamesTitle";
    default: return "";
  }
}

bool isAmong(const std::vector<GameSortEntry>& games, const PlaceId& placeId) {
  return std::ranges::find(games, placeId, &GameSortEntry::placeId) != games.end();
}

void addNew(std::vector<GameSortEntry>& games, const std::vector<GameSortEntry>& more) {
  for (const GameSortEntry& game : more) {
    if (!isAmong(games, game.placeId)) games.push_back(game);
  }
}

bool isFull(const PlaceSort& sort) { return sort.kind == SortKind::MyRecent && sort.entries.size() >= MOST_RECENT; }

namespace {

Shared<PlaceSort> find(const std::optional<SortList>& sorts, SortKind kind) {
  if (!sorts) return nullptr;
  const auto sort = std::ranges::find(*sorts, kind, [](const auto& one) { return one->kind; });
  return sort == sorts->end() ? nullptr : *sort;
}

}  // namespace

Shared<PlaceSort> Sorts::shownOf(SortKind kind) const { return find(shown, kind); }

Shared<PlaceSort> Sorts::latestOf(SortKind kind) const { return find(latest, kind); }

Shared<PlaceSort> Sorts::numbered(int number) const {
  for (const SortList* const list : {shown ? &*shown : nullptr, latest ? &*latest : nullptr, &searches}) {
    if (!list) continue;
    const auto sort = std::ranges::find(*list, number, [](const auto& one) { return one->number; });
    if (sort != list->end()) return *sort;
  }
  return nullptr;
}

}  // namespace shell
