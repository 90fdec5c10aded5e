#pragma once

#include <vector>

#include "common/Ids.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace shell {

struct ScreenshotsProps {
  std::vector<AssetId> images = {};
  Attributes attributes = {};
  bool isFirstHere = false;  // from the store
  bool operator==(const ScreenshotsProps&) const = default;
};

struct ScreenshotsState {
  int shown = 0;
  bool operator==(const ScreenshotsState&) const = default;
};

// A game's pictures, one after the other, each for four seconds.
class Screenshots : public vuxel::Component<ScreenshotsProps, ScreenshotsState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& previous, const ScreenshotsState&) override;
  vuxel::Element render() override;
  void pass(double seconds);

  double _seen = 0;  // how long the present one has been
  vuxel::WhileSeen _time{[this](double seconds) { pass(seconds); }};
};

}  // namespace shell
