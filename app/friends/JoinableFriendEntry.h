#pragma once

#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"
#include "common/users/User.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace app {

struct JoinableFriendEntryProps {
  Shared<User> user = {};  // as the list holds it
  UniverseId universeId = {};
  // From the store.
  Shared<User> userNow = {};
  Shared<PlaceInfoModel> placeInfo = {};
  bool operator==(const JoinableFriendEntryProps&) const = default;
};

// A friend who plays a game, with the button that joins them there. It is faint while that can't be done.
class JoinableFriendEntry : public vuxel::Component<JoinableFriendEntryProps> {
 public:
  static constexpr double HEIGHT = 67, NAME_LEFT = 71;
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void join() const;

  const vuxel::Binding<double> _buttonWidth{0};
};

}  // namespace app
