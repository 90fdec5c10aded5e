#pragma once

#include "avatar/figure/Look.h"
#include "packages/vuxel/Component.h"

namespace app {

struct HomeUserAvatarViewportFrameProps {  // from the store
  Shared<avatar::Look> look = {};
  bool isOnHomePage = false;
  bool operator==(const HomeUserAvatarViewportFrameProps&) const = default;
};

// The person's avatar as a figure that moves while Home is seen.
class HomeUserAvatarViewportFrame : public vuxel::Component<HomeUserAvatarViewportFrameProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
