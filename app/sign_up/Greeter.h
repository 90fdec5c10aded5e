#pragma once

#include "engine/scene/things/Movement.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace app {

// The keeper of the house, who waves to whoever is new. Needs no network.
class Greeter : public vuxel::Component<vuxel::NoState> {
  void init() override;
  void willUnmount() override { _figure->destroy(); }
  vuxel::Element render() override;
  void move(double seconds);

  ObjectRef _figure;
  const engine::Movement _wave = engine::movementOf("Emote", "wave");
  double _time = 0;
  const vuxel::WhileSeen _frames{[this](double seconds) { move(seconds); }};
};

}  // namespace app
