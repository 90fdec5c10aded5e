#pragma once

#include <string>

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"
#include "shell/screens/Route.h"

namespace shell {

struct ScreenStackProps {
  OpenScreens screens = {};  // from the store
  bool operator==(const ScreenStackProps&) const = default;
};

// Draws what is open, and tells the analytics what comes before the person and what goes.
class ScreenStack : public vuxel::Component<ScreenStackProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { reportChange({}); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override { reportChange(previous.screens); }
  vuxel::Element render() override;

  void reportChange(const OpenScreens& before);
  void report(const Route& route, const std::string& status, bool isNew = false) const;
  vello::Animated _shade{motions::PANEL};  // under the panels
  std::vector<int> _shown;                 // the screens that the one above does not hide
};

}  // namespace shell
