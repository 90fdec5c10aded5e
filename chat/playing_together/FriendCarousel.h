#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct FriendCarouselProps {
  std::vector<Shared<User>> friends = {};
  double itemSize = 32, itemGap = 9, dotSize = 10;
  Color ground = {};                  // what lies behind it
  Callback<void()> onActivated = {};  // tapped, on a face or beside them
  Attributes attributes = {};
  bool operator==(const FriendCarouselProps&) const = default;
};

// The faces of those who play a game, side by side. They fade where more of them can be scrolled to.
class FriendCarousel : public vuxel::Component<FriendCarouselProps> {
  vuxel::Element render() override;
  const vuxel::Binding<Vector2> _hidden{{}};  // how much of the row: to the left, and to the right
};

}  // namespace chat
