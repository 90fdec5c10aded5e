#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/style/FixedColors.h"
#include "common/users/User.h"
#include "packages/vuxel/Element.h"

namespace widgets {

struct UserIconListProps {
  double width = 0, height = 0;  // the room for the row
  std::vector<Shared<User>> users = {};
  std::size_t otherCount = 0;                   // of people beyond these
  Color maskColor = ::Constants::Color::WHITE;  // what lies behind the icons
  Attributes attributes = {};
};

// As many people as fit into a row, and "+3" for all others.
vuxel::Element UserIconList(const UserIconListProps& props);

}  // namespace widgets
