#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserInfoWidgetProps {
  Shared<User> localUserModel = {};
  Callback<void()> onActivated = {};  // the name was tapped
  bool operator==(const UserInfoWidgetProps&) const = default;
};

// The person's own face, name and membership, at the head of Home.
class UserInfoWidget : public vuxel::Component<UserInfoWidgetProps> {
  vuxel::Element render() override;
  const vuxel::Binding<double> _width{0};
};

}  // namespace app
