#pragma once

#include <string>
#include <string_view>

#include "base/Shared.h"
#include "common/games/PlaceInfoModel.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace app {

struct UserActiveGameProps {
  UniverseId universeId = {};
  PlaceId placeId = {};
  Shared<User> player = {};  // the friend whose menu it is; none in the menu of the game itself
  int index = 0;             // the friend's place in the row, counted from 1
  // From the store.
  Shared<PlaceInfoModel> placeInfo = {};
  std::string icon = {};
  bool isCompact = true;
  double screenWidth = 0;
  bool operator==(const UserActiveGameProps&) const = default;
};

// The head of a menu in the central overlay: a game, and the button that joins the friend in it, tells what it costs or
// opens its page. What leaves the app's page closes the menu.
class UserActiveGame : public vuxel::Component<UserActiveGameProps> {
 public:
  static constexpr double WIDE_HEIGHT = 114;  // beside what was tapped; as a sheet's head it is as high as its name
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderIcon();
  vuxel::Element renderName(const Attributes& attributes);
  vuxel::Element renderButton(double maxWidth);

  Promise<Done> load();
  void openDetails(std::string_view fromWhere);
  void join();
};

}  // namespace app
