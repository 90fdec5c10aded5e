#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserTileProps {
  Shared<User> user = {};
  double thumbnailSize = 96;
  Callback<void(const Shared<User>&, const Object& tile)> onActivated = {};
  bool operator==(const UserTileProps&) const = default;
};

double heightOfUserTile(double thumbnailSize);

// A friend's face and name; a dot before the name says that the friend is there.
class UserTile : public vuxel::Component<UserTileProps> {
  vuxel::Element render() override;
  ObjectRef _tile = ObjectRef::slot();
};

}  // namespace app
