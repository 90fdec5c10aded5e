#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"
#include "shell/look/Look.h"

namespace shell {

struct GamePreviewProps {
  GameSortEntry game = {};  // without a place: nothing to tell
  bool isLocked = false;
  bool isShown = false;
  std::vector<AssetId> images = {};  // from the store
  bool operator==(const GamePreviewProps&) const = default;
};

// What is known of the game that the gamepad is on, over the rows: it rises while they make room for it.
class GamePreview : public vuxel::Component<GamePreviewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vello::Animated _shown{motions::DOCK};
};

}  // namespace shell
