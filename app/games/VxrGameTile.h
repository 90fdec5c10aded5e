#pragma once

#include <string>

#include "base/Shared.h"
#include "common/games/Game.h"
#include "packages/vuxel/Component.h"

namespace app {

struct VxrGameTileProps {
  UniverseId universeId = {};
  double width = 0;
  // From the store.
  Shared<GameDetail> game = {};
  std::string icon = {};
  bool operator==(const VxrGameTileProps&) const = default;
};

// A game as the edition for China shows it: an icon and a name. A tap opens the game's page.
class VxrGameTile : public vuxel::Component<VxrGameTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  static double getHeight(double width);

 private:
  vuxel::Element render() override;
};

}  // namespace app
