/*
 * Finds the games that hold the typed words and, when asked to correct, a similar word from a
 * game's name. With hits that word is only suggested; without hits the search runs again with it.
 * The result points into world.games, so it must not outlive those entries.
 */
#include "site/searchGames.h"

#include <numeric>

#include "base/Text.h"

namespace site {

namespace {

std::vector<const Game*> gamesCalled(const std::string& keyword, const World& world) {
  std::vector<const Game*> games;
  const std::string wanted = lowered(keyword);
  for (const auto& [id, game] : world.games) {
    const std::string text = lowered(game.name + " " + game.creator + " " + game.genre);
    const std::vector<std::string_view> words = split(wanted, " ");
    const auto isThere = [&](std::string_view word) { return text.find(word) != std::string::npos; };
    // all_of is true for an empty list, so a keyword without words would otherwise match all
    // games.
    if (!words.empty() && std::all_of(words.begin(), words.end(), isThere)) games.push_back(&game);
  }
  std::stable_sort(games.begin(), games.end(), [](const Game* a, const Game* b) { return a->playing > b->playing; });
  return games;
}

std::size_t distance(std::string_view a, std::string_view b) {  // letters to change, add or drop
  std::vector<std::size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (std::size_t i = 0; i < a.size(); ++i) {
    // row still holds the previous round's values; diagonal saves the one that the next write
    // destroys.
    std::size_t diagonal = std::exchange(row[0], i + 1);
    for (std::size_t j = 0; j < b.size(); ++j) {
      const std::size_t changed = diagonal + (a[i] == b[j] ? 0 : 1);
      diagonal = row[j + 1];
      row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

// The word of a game's name that the typed one may have meant; "" for none.
std::string similarWord(const std::string& typed, const World& world) {
  std::string best;
  // A difference must stay below this: 1 passes for fewer than five letters, up to 2 for longer
  // ones. On a tie the first word found stays.
  std::size_t least = typed.size() < 5 ? 2 : 3;
  for (const auto& [id, game] : world.games) {
    const std::string name = lowered(game.name);
    for (const std::string_view word : split(name, " ")) {
      const std::size_t difference = distance(word, typed);
      if (difference == 0) return "";  // it is no typo
      if (difference >= least) continue;
      least = difference;
      best = word;
    }
  }
  return best;
}

}  // namespace

GameSearch searchGames(const std::string& keyword, bool isCorrecting, const World& world) {
  GameSearch found = {.games = gamesCalled(keyword, world)};
  for (const auto& [id, game] : world.games) {
    if (lowered(game.name) == lowered(keyword)) found.featured = &game;
  }
  const std::string similar = isCorrecting && !keyword.empty() ? similarWord(lowered(keyword), world) : "";
  // A corrected search replaces the empty list, while a suggestion leaves the hits alone.
  if (!found.games.empty()) {
    found.suggested = similar;
  } else if (!similar.empty()) {
    found.games = gamesCalled(similar, world);
    found.corrected = similar;
  }
  return found;
}

}  // namespace site
