#pragma once

#include <vector>

#include "base/Shared.h"
#include "common/http/PerformFetch.h"
#include "common/screen/ScreenShape.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserCarouselProps {
  double margin = 24;  // of the page
  // From the store.
  std::vector<Shared<User>> friends = {};
  int friendCount = 0;
  UserId localUserId = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  FormFactor formFactor = FormFactor::UNKNOWN;
  bool isMenuOpen = false;  // of a friend
  bool operator==(const UserCarouselProps&) const = default;
};

// All friends in a row, who plays first; a tap opens what one can do with a friend. That there are none it says only
// when the site does.
class UserCarousel : public vuxel::Component<UserCarouselProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderFriends();
  vuxel::Element renderNobody();
  vuxel::Element renderHint() const;
  vuxel::Child renderTile(std::size_t index);
  Promise<Done> load();
  void seeAll();
  void openMenu(const Shared<User>& user, const Object& tile);
  int placeInSight(const Shared<User>& user, const Object& tile) const;

  std::vector<Shared<User>> _friends;  // nobody moves while a menu stands beside a tile

  const Callback<void(const Shared<User>&, const Object&)> _openMenu =
      [this](const Shared<User>& user, const Object& tile) { openMenu(user, tile); };
};

}  // namespace app
