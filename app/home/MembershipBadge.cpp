#include "app/home/MembershipBadge.h"

#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

Element MembershipBadge(const User& user) {
  constexpr const char* IMAGES[] = {"UniApp/icons/status_PG", "UniApp/icons/status_TPG", "UniApp/icons/status_OPG",
                                    "UniApp/icons/status_premium"};
  const double size = sizeOfMembershipBadge(user);
  if (size == 0) return nothing;
  return ImageLabel({Size = size, Image = IMAGES[*user.membership - 1], ImageColor = theme().TextEmphasis});
}

double sizeOfMembershipBadge(const User& user) {
  const int level = user.membership.value_or(0);
  if (level < 1 || level > 4) return 0;
  return user.isPremium() ? 36 : 24;
}

}  // namespace app
