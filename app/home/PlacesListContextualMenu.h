#pragma once

#include "app/games/PlacesListArguments.h"
#include "packages/vuxel/Component.h"

namespace app {

struct PlacesListContextualMenuProps {
  Shared<PlacesListArguments> arguments = {};
  // From the store.
  bool isWide = false;
  double screenHeight = 0, topBarHeight = 0;
  bool operator==(const PlacesListContextualMenuProps&) const = default;
};

// A game and the friends who play it, each of whom can be joined.
class PlacesListContextualMenu : public vuxel::Component<PlacesListContextualMenuProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  vuxel::Element render() override;
};

}  // namespace app
