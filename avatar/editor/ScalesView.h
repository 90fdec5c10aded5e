#pragma once

#include "avatar/frame/NavigationFrame.h"
#include "avatar/wardrobe/slices.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ScalesViewProps {  // from the store
  Shared<Avatar> avatar = {};
  Shared<AvatarRules> rules = {};
  bool operator==(const ScalesViewProps&) const = default;
};

struct ScalesViewState {
  double padScale = 1;
  bool operator==(const ScalesViewState&) const = default;
};

// The redesigned editor's page on which the figure gets its shape. An R6 figure keeps its own.
class ScalesView : public vuxel::Component<ScalesViewProps, ScalesViewState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderHead();
  void moveHead(double share) const;
  void fitPads(double height);

  int _held = 0;  // knobs: meanwhile nothing else moves
  std::unique_ptr<Busy::Guard> _tabs;
  const vuxel::Binding<bool> _canScroll{true};
  const Callback<void(bool)> _hold = [this](bool isHeld) {
    _held += isHeld ? 1 : -1;
    _canScroll.set(_held == 0);
    if (_held == 0) _tabs = nullptr;
    if (_held == 1 && isHeld) _tabs = holdTabs(*this);
  };
};

}  // namespace avatar
