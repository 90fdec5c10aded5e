#pragma once

#include <string>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace friends {

enum class Invitation { None, OnItsWay, Sent, Failed };

inline const ThumbnailRequest FRIEND_PICTURE{AvatarThumbnailTypes::HeadShot, "Size150x150"};

struct FriendTileProps {
  UserId userId = {};
  Invitation invitation = Invitation::None;
  int layoutOrder = 0;
  Callback<void(const UserId& userId)> onInvite = {};  // empty: there is nothing to invite to
  Shared<User> user = {};                              // from the store
  bool operator==(const FriendTileProps&) const = default;
};

// A friend's picture, name and presence, and the button that invites.
class FriendTile : public vuxel::Component<FriendTileProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;

  vuxel::Element renderInvite() const;
};

}  // namespace friends
