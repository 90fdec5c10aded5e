#pragma once

#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"
#include "shell/pictures/PictureId.h"

namespace shell {

struct GameTileProps {
  GameSortEntry game = {};
  bool isFramed = true;    // while it is selected; else the list around shows that
  bool isLocked = false;   // and cannot be selected
  PictureId picture = {};  // from the store
  bool operator==(const GameTileProps&) const = default;
};

// A game's icon, which leads to the game. It fills what it stands in.
class GameTile : public vuxel::Component<GameTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace shell
