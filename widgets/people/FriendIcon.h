#pragma once

#include "base/Promise.h"
#include "base/Shared.h"
#include "common/style/FixedColors.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct FriendIconProps {
  Shared<User> user = {};  // without one only the empty disc is seen
  double itemSize = 32;
  double dotSize = 0;                           // of the dot that tells the presence; 0: none
  Color maskColor = ::Constants::Color::WHITE;  // what lies behind the icon
  Attributes attributes = {};
  bool operator==(const FriendIconProps&) const = default;
};

// A person's face in a circle. It fetches a face that the record lacks.
class FriendIcon : public vuxel::Component<FriendIconProps> {
  void didMount() override { fetchMissing(); }
  void didUpdate(const Props&, const vuxel::NoState&) override { fetchMissing(); }
  vuxel::Element render() override;

  bool lacksFace() const;
  void fetchMissing();
  Promise<Done> askForFace();

  Newest _newest;
};

}  // namespace widgets
