#pragma once

#include <string>
#include <vector>

#include "base/Shared.h"
#include "common/Ids.h"
#include "common/games/Game.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GameInfoListProps {
  UniverseId universeId = {};
  double margin = 0;  // of the page: what is pressed lights up from edge to edge
  Attributes attributes = {};
  // From the store.
  Shared<GameDetail> game = {};
  bool hasPasses = true, hasBadges = true;  // or nobody knows yet
  std::string groupLink = {};
  bool operator==(const GameInfoListProps&) const = default;
};

// Facts about a game, and the ways to its pages on the site.
class GameInfoList : public vuxel::Component<GameInfoListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
