#pragma once

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "packages/vuxel/Component.h"

// A screen for widgets, with everything that they read. What `show` is given renders as a component does, so plain
// functions that give elements may be called in it.
class Stage {
 public:
  explicit Stage(Rig::Options options = {}) : rig(std::move(options)) { rig.host().native.theme.set("light"); }

  void show(Callback<vuxel::Element()> render) {
    _around.show(vuxel::make<Scene>({.render = std::move(render)}));
    rig.step(0);
  }

  Rig rig;

 private:
  struct SceneProps {
    Callback<vuxel::Element()> render = {};
    bool operator==(const SceneProps&) const = default;
  };
  struct Scene : vuxel::Component<SceneProps> {
    vuxel::Element render() override { return props.render(); }
  };

  Surroundings _around;

 public:
  kelta::Store& store = _around.store;
};
