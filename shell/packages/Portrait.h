#pragma once

#include <string>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace shell {

struct PortraitProps {
  std::string picture = {};
  bool isBeingDrawn = false;  // a new one will come
  Attributes attributes = {};
  bool operator==(const PortraitProps&) const = default;
};

struct PortraitState {
  std::string shown, before;
  bool operator==(const PortraitState&) const = default;
};

// Somebody from head to toe, in a slowly turning glow. A new picture fades over the old one.
class Portrait : public vuxel::Component<PortraitProps, PortraitState> {
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const PortraitState&) override {
    if (props.picture != previous.picture) run(load());
  }
  Promise<Done> load();
  vuxel::Element render() override;

  Newest _pictures;
  vuxel::Binding<double> _way{1}, _seconds{0};
  vello::Motor _motor{1, [this](double way) { _way.set(way); }};
  vuxel::WhileSeen _frames{[this](double seconds) { _seconds.set(_seconds.get() + seconds); }};
};

}  // namespace shell
