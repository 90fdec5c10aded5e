#pragma once

#include <string>
#include <vector>

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/games/Game.h"
#include "common/games/GameSort.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct AppGameTileProps {
  GameSortEntry entry = {};
  Vector2 size = {};
  int index = 0;            // in its list, counted from 1
  std::string source = {};  // where the tile stands, for the game's page
  Callback<void(int index)> reportGameDetailOpened = {};
  bool friendFooterEnabled = false;
  // From the store.
  Shared<Game> game = {};
  std::string thumbnail = {};
  std::vector<Shared<User>> friends = {};  // who play it
  bool operator==(const AppGameTileProps&) const = default;
};

double heightOfGameTile(double width);
Vector2 sizeInGameRow(double room);  // so that the last tile in sight peeks over the edge

// One game in a row or a grid: its picture, its name, and what people think of it, or the friends who play it. A tap
// opens the game's page.
class AppGameTile : public vuxel::Component<AppGameTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderFriends();
  void open();

  ObjectRef _frame = ObjectRef::slot();
  const Callback<void()> _open = [this] { open(); };
};

}  // namespace app
