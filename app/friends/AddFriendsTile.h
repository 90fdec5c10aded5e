#pragma once

#include "packages/vuxel/Component.h"

namespace app {

struct AddFriendsTileProps {
  double thumbnailSize = 96;
  bool operator==(const AddFriendsTileProps&) const = default;
};

// The first tile of the friends' row: leads to where friends are found.
class AddFriendsTile : public vuxel::Component<AddFriendsTileProps> {
  vuxel::Element render() override;
  void open(bool hasFriendFinder);
};

// Says beside it what friends are good for, to somebody who has none.
vuxel::Element AddFriendHint(const Attributes& attributes);

}  // namespace app
