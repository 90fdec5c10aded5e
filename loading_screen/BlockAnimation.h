#pragma once

#include <array>

#include "engine/ObjectRef.h"
#include "engine/Owner.h"

namespace loading_screen {

// Blocks that run into the middle of the screen, grow into one, and leave it on the other side, over and over.
class BlockAnimation final : public Owner {
 public:
  explicit BlockAnimation(Object& bottomBar);  // they move above it

 private:
  Promise<Done> repeat();
  Promise<Done> leftScreenEntrance();
  Promise<Done> rightScreenExit();

  const double _tweenTime;  // from the edge of the screen to its middle
  std::array<ObjectRef, 6> _blocks;
};

}  // namespace loading_screen
