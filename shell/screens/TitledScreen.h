#pragma once

#include <string>

#include "packages/vuxel/Component.h"
#include "shell/screens/Route.h"

namespace shell {

struct TitledScreenProps {
  std::string title = {};
  bool isOnTop = false;
  vuxel::Children children = {};  // in the part of the screen that every television shows
  OpenScreens screens = {};       // from the store
  bool operator==(const TitledScreenProps&) const = default;
};

// A full screen with its title and the way back.
class TitledScreen : public vuxel::Component<TitledScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  std::string nameBelow() const;
};

}  // namespace shell
