#pragma once

#include <string>

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/games/Game.h"
#include "common/games/GameSort.h"
#include "packages/vuxel/Component.h"

namespace app {

struct AppFeaturedGameTileProps {
  GameSortEntry entry = {};
  Vector2 size = {};  // of one cell of its grid
  int index = 0;      // in its list, counted from 1
  Callback<void(int index)> reportGameDetailOpened = {};
  // From the store.
  Shared<Game> game = {};
  std::string icon = {};
  bool operator==(const AppFeaturedGameTileProps&) const = default;
};

// The game that a search puts first: a wide picture of its place, and before it the icon and what people think of it.
// It lies over the cell after its own, too.
class AppFeaturedGameTile : public vuxel::Component<AppFeaturedGameTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderPhoto(double width) const;
  void open();
};

}  // namespace app
