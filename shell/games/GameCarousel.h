#pragma once

#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"

namespace shell {

struct GameCarouselProps {
  Shared<PlaceSort> sort = {};
  double tile = 200, frontTile = 232;  // how large they are
  double gap = 20;
  int ahead = 10;         // with so many games left behind those in sight, the next ones are fetched
  bool isEntered = true;  // the gamepad is in it: its front game is larger
  bool isFramed = true;   // else the front game has no frame of its own
  bool isLocked = false;
  int start = 0;            // the front game. Another one takes the selection along
  ObjectRef selected = {};  // a slot for its cell
  Callback<void(int index)> onSelect = {};
  bool operator==(const GameCarouselProps&) const = default;
};

// The games of a sort, side by side, however many. The selected one comes to the front, at the left, and the earlier
// ones leave the screen there.
class GameCarousel : public vuxel::Component<GameCarouselProps> {
  vuxel::Element render() override;
};

}  // namespace shell
