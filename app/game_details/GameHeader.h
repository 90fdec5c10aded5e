#pragma once

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameHeaderProps {
  UniverseId universeId = {};
  Attributes attributes = {};
  // From the store.
  Shared<GameDetail> game = {};
  GameVotes votes = {};
  bool operator==(const GameHeaderProps&) const = default;
};

// A game's name, and what people think of it.
class GameHeader : public vuxel::Component<GameHeaderProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
