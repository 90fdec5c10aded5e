#pragma once

#include "app/sign_up/Wave.h"
#include "packages/vuxel/Component.h"

namespace app {

// The keeper of the house, who waves to whoever is new. Needs no network.
class Greeter : public vuxel::Component<vuxel::NoState> {
  void init() override;
  void willUnmount() override { _figure->destroy(); }
  vuxel::Element render() override;

  ObjectRef _figure;
  Wave _wave;
  const Callback<void(Object&, double)> _move = [this](Object& figure, double seconds) { _wave.move(figure, seconds); };
};

}  // namespace app
