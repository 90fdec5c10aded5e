#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserInfoWidgetProps {
  Shared<User> localUserModel = {};
  Callback<void()> onActivated = {};  // the name was tapped
  double margin = 24;                 // of the page
  double screenWidth = 0;             // from the store
  bool operator==(const UserInfoWidgetProps&) const = default;
};

// The person's own face, name and membership, at the head of Home.
class UserInfoWidget : public vuxel::Component<UserInfoWidgetProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
};

}  // namespace app
