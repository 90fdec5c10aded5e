#pragma once

#include "packages/vuxel/Component.h"

namespace app {

struct GameDetailsTopBarProps {
  Color background = {Color(), 1};
  // From the store.
  double statusBarHeight = 0;
  bool isFirst = true;  // there is no other game's page below this one
  bool operator==(const GameDetailsTopBarProps&) const = default;
};

// The way back from a game's page.
class GameDetailsTopBar : public vuxel::Component<GameDetailsTopBarProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  static double height(const kelta::State& store);  // the site has no message below this bar

 private:
  vuxel::Element render() override;
  void leave();
};

}  // namespace app
