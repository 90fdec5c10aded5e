#pragma once

#include <string>
#include <vector>

#include "site/World.h"

namespace site {

struct GameSearch {
  std::vector<const Game*> games;  // the most played first
  const Game* featured = nullptr;  // whose whole name was typed
  std::string corrected;           // the word that was searched for instead of one that nothing is called
  std::string suggested;           // a similar word that games are called, too
};
GameSearch searchGames(const std::string& keyword, bool isCorrecting, const World& world);

}  // namespace site
