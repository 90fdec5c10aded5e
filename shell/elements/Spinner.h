#pragma once

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace shell {

struct SpinnerProps {
  Attributes attributes = {};  // it stands in the middle unless they say otherwise
  bool operator==(const SpinnerProps&) const = default;
};

// Something is loading: it turns once a second.
class Spinner : public vuxel::Component<SpinnerProps> {
  vuxel::Element render() override;
  vuxel::Binding<double> _angle{0};
  vuxel::WhileSeen _frames{[this](double seconds) { _angle.set(_angle.get() + 360 * seconds); }};
};

}  // namespace shell
