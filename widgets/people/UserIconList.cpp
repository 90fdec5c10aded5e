#include "widgets/people/UserIconList.h"

#include "base/Sorted.h"
#include "widgets/people/FriendIcon.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double LARGE = 32, SMALL = 24;
constexpr double GAP = 3;

}  // namespace

Element UserIconList(const UserIconListProps& props) {
  const std::size_t count = props.users.size() + props.otherCount;
  if (count == 0) return nothing;
  const auto roomFor = [&props](double size) {
    return static_cast<std::size_t>(floorIndex((props.width + GAP) / (size + GAP), 0, 1000));
  };
  const bool areLarge = props.height >= LARGE && roomFor(LARGE) >= 3;
  const double size = areLarge ? LARGE : std::clamp(props.height, 0.0, SMALL);
  const std::size_t room = roomFor(size);
  const bool hasMore = props.otherCount > 0 || count > room;

  Children icons;
  for (const Shared<User>& user : props.users) {
    if (icons.size() + (hasMore ? 1 : 0) >= room) break;
    icons.push_back({user->id, make<FriendIcon>({.user = user, .itemSize = size, .maskColor = props.maskColor})});
  }
  if (hasMore && room > 0) {
    const Element number = TextLabel({Size = WHOLE, Text = "+" + std::to_string(count - icons.size()), TextSize = 15,
                                      TextColor = Constants::Color::GRAY2});
    icons.push_back(
        {"More", ImageLabel({Size = size, Image = "UniApp/graphic/gr-counter-slot-32x32"}, {{"Number", number}})});
  }
  return Row({Size = {props.width, props.height}, Gap = GAP, HorizontalAlignment = Align::Center,
              VerticalAlignment = Align::Center, props.attributes},
             std::move(icons));
}

}  // namespace widgets
