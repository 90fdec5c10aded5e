#pragma once

#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"
#include "shell/friends/Friend.h"

namespace shell {

struct FriendCardProps {
  Friend who = {};
  bool isPlain = false;    // no box around it; with a line below
  bool isCurrent = false;  // the gamepad has been on it, and will come back
  Callback<void()> onPress = {};
  bool operator==(const FriendCardProps&) const = default;
};

// Somebody's face, names, and where they are now. It fills what it stands in.
class FriendCard : public vuxel::Component<FriendCardProps> {
  vuxel::Element render() override;
  vuxel::Children lines(const Color& text, const Color& quiet);

  gamepad::Selected _selected{*this};
};

}  // namespace shell
