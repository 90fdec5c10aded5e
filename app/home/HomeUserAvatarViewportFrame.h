#pragma once

#include "base/Shared.h"
#include "engine/scene/Figure.h"
#include "packages/vuxel/Component.h"

namespace app {

struct HomeUserAvatarViewportFrameProps {  // from the store
  bool isOnHomePage = false;
  bool operator==(const HomeUserAvatarViewportFrameProps&) const = default;
};

struct HomeUserAvatarViewportFrameState {
  Shared<AvatarDescription> avatar = {};
  bool operator==(const HomeUserAvatarViewportFrameState&) const = default;
};

// The person's avatar as a figure that moves while Home is seen. What it wears is looked up whenever Home comes up.
class HomeUserAvatarViewportFrame
    : public vuxel::Component<HomeUserAvatarViewportFrameProps, HomeUserAvatarViewportFrameState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const HomeUserAvatarViewportFrameState&) override;
  vuxel::Element render() override;
  Promise<Done> load();
};

}  // namespace app
