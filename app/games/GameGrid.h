#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "common/games/GameSort.h"
#include "packages/uikivo/GridMetrics.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameGridProps {
  std::vector<GameSortEntry> entries = {};
  bool hasMediumTiles = false;                         // and not small ones
  std::optional<std::size_t> numberOfRowsToShow = {};  // at most
  double margin = 24;                                  // of the page
  std::string source = {};                             // where the tiles stand, for the games' pages
  Callback<void(int index)> reportGameDetailOpened = {};
  bool friendFooterEnabled = false;
  bool isSearchResult = false;  // whose first game can be a featured one, in a wide tile
  // From the store.
  double screenWidth = 0;
  bool isFirstFeatured = false;
  bool operator==(const GameGridProps&) const = default;
};

uikivo::GridMetrics gameGridMetrics(double screenWidth, double margin, bool hasMediumTiles);

// Games in rows, as many side by side as the screen has room for.
class GameGrid : public vuxel::Component<GameGridProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Child renderCell(std::size_t cell, Vector2 size);
};

}  // namespace app
