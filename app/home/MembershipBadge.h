#pragma once

#include "common/users/User.h"
#include "packages/vuxel/Element.h"

namespace app {

vuxel::Element MembershipBadge(const User& user);  // nothing for who is no member
double sizeOfMembershipBadge(const User& user);

}  // namespace app
