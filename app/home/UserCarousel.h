#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/screen/ScreenShape.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserCarouselProps {
  double margin = 24;  // of the page
  int layoutOrder = 0;
  // From the store.
  std::vector<Shared<User>> friends = {};
  int friendCount = 0;
  FormFactor formFactor = FormFactor::UNKNOWN;
  bool operator==(const UserCarouselProps&) const = default;
};

struct UserCarouselState {
  std::vector<Shared<User>> frozen = {};  // while a menu stands beside a tile nobody moves
  bool isFrozen = false;
  bool operator==(const UserCarouselState&) const = default;
};

// All friends in a row, who plays first; a tap opens what one can do with a friend.
class UserCarousel : public vuxel::Component<UserCarouselProps, UserCarouselState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderTitle();
  vuxel::Element renderTile(std::size_t index);
  void openMenu(const Shared<User>& user, const Object& tile);
  const std::vector<Shared<User>>& friends() const { return state.isFrozen ? state.frozen : props.friends; }

  const Callback<void(const Shared<User>&, const Object&)> _openMenu =
      [this](const Shared<User>& user, const Object& tile) { openMenu(user, tile); };
};

}  // namespace app
