#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct JoinableFriendsListProps {
  UniverseId universeId = {};
  double maxHeight = 0;
  std::vector<Shared<User>> friends = {};  // from the store: who plays the game now
  bool operator==(const JoinableFriendsListProps&) const = default;
};

// The friends who played a game when the list was opened, so that nobody moves away under a finger. Those who still do
// can be joined.
class JoinableFriendsList : public vuxel::Component<JoinableFriendsListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { _friends = props.friends; }
  vuxel::Element render() override;

  std::vector<Shared<User>> _friends;
};

}  // namespace app
