#pragma once

#include <string_view>

#include "common/users/User.h"
#include "packages/vuxel/Element.h"

namespace app {

// A face in a circle, on the page's ground. `standIn` is the address of what is seen until there is one.
vuxel::Element Headshot(const User& user, double size, std::string_view standIn = "");

}  // namespace app
