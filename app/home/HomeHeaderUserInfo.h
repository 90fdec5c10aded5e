#pragma once

#include "base/Shared.h"
#include "common/screen/ScreenShape.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct HomeHeaderUserInfoProps {
  Shared<User> localUserModel = {};
  FormFactor formFactor = FormFactor::UNKNOWN;
  double sidePadding = 15, sectionPadding = 15;  // to the left; above and below
  bool operator==(const HomeHeaderUserInfoProps&) const = default;
};

// The person in large letters, with a large picture where there is room. A tap leads to the profile.
class HomeHeaderUserInfo : public vuxel::Component<HomeHeaderUserInfoProps> {
  vuxel::Element render() override;
  void openProfile() const;
};

}  // namespace app
