#pragma once

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace shell {

struct ArrivingProps {
  bool isSeen = true;
  bool slides = true;  // else it only fades in
  Attributes attributes = {};
  vuxel::Children children = {};
  bool operator==(const ArrivingProps&) const = default;
};

// Comes from the right and fades in, with a sound, each time that it is to be seen: a screen, or a pane of the hub.
class Arriving : public vuxel::Component<ArrivingProps> {
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void arrive();

  vuxel::Binding<double> _way{1};
  vello::Motor _motor{1, [this](double way) { _way.set(way); }};
};

}  // namespace shell
