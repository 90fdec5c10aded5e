#include "engine/host/Screen.h"

#include "engine/Engine.h"
#include "engine/layout/Layouter.h"
#include "engine/painting/Painter.h"

namespace engine {

Screen::Screen(Engine& engine, const Refusals& refusals)
    : statusBar({}, refusals, "screen.statusBar"),
      bottomBar({}, refusals, "screen.bottomBar"),
      rightBar({}, refusals, "screen.rightBar"),
      navigationBar({}, refusals, "screen.navigationBar") {
  const auto follow = [&](Signal<>& changed, bool isLayout) {
    _connections.push_back(changed.connect([&engine, isLayout] {
      if (isLayout) engine.layouter().areaChanged();
      engine.painter().invalidate();
    }));
  };
  follow(viewport.changed, true);
  follow(inset.changed, true);
  follow(scale.changed, false);
  follow(blur.changed, false);
}

}  // namespace engine
