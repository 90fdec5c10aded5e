#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

struct BubbleProps {
  bool isOwn = false;           // the local user's stand at the right
  bool hasTail = false;         // at the upper corner, to the one who speaks
  vuxel::Element picture = {};  // of that one, beside the bubble
  double nameHeight = 0;        // of a line over the bubble, at which the picture begins
  Color fill = {};
  Attributes attributes = {};  // its size, unless it fits what it holds
  vuxel::Children children = {};
};

// What somebody says, inside a box with a tail.
vuxel::Element Bubble(BubbleProps props);

namespace BubbleSizes {
inline constexpr double PADDING = 10, FAR_SIDE = 54, NEAR_SIDE = 12;  // the sides of a row that it keeps free
}

}  // namespace chat
