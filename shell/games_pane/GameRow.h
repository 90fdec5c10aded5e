#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"
#include "shell/look/Look.h"

namespace shell {

struct GameRowProps {
  Shared<PlaceSort> sort = {};
  bool isLoading = false, isLocked = false;
  bool isSelected = false;  // the gamepad is in it
  double transparency = 0;
  ObjectRef front = {};                                    // a slot for what is selected on the way in
  Callback<void(SortKind kind, int index)> onSelect = {};  // of a game
  bool operator==(const GameRowProps&) const = default;
};

// A line of the Games pane: a sort's name over its games. While it loads, or is locked, one box takes the selection.
class GameRow : public vuxel::Component<GameRowProps> {
 public:
  static constexpr double HEIGHT = 300, TILE = 232, TILE_TOP = 50;

 private:
  vuxel::Element render() override;

  const Callback<void(int)> _select = [this](int index) { props.onSelect(props.sort->kind, index); };
  vello::Animated _transparency{motions::LIST};
};

}  // namespace shell
