#pragma once

#include "packages/vuxel/Component.h"
#include "shell/friends/Friend.h"

namespace shell {

struct SocialPaneProps {
  bool isFocused = false;           // the gamepad is in it
  Shared<FriendList> friends = {};  // from the store
  bool operator==(const SocialPaneProps&) const = default;
};

// All friends, in as many columns of five as it takes.
class SocialPane : public vuxel::Component<SocialPaneProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element grid(const FriendList& friends);
};

}  // namespace shell
