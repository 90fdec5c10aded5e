#pragma once

#include <string>

#include "packages/gamepad/Section.h"
#include "packages/vuxel/Component.h"
#include "shell/screens/Route.h"

namespace shell {

struct TitledScreenProps {
  std::string title = {};
  bool isOnTop = false;
  std::map<KeyCode, gamepad::Press> keys = {};  // besides B, which closes it
  ObjectRef start = {};                         // selected at first
  vuxel::Children children = {};                // in the part of the screen that every television shows
  OpenScreens screens = {};                     // from the store
  bool operator==(const TitledScreenProps&) const = default;
};

// A full screen with its title and the way back, which names the screen below.
class TitledScreen : public vuxel::Component<TitledScreenProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  std::string nameBelow() const;
};

}  // namespace shell
