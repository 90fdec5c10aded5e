#pragma once

#include <array>

#include "common/style/FixedColors.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace widgets {

struct LoadingIndicatorProps {
  double animationSpeedMultiplier = 1.75;  // dots a second
  Color dotColor = ::Constants::Color::GRAY3, dotHighlightColor = ::Constants::Color::BLUE_PRIMARY;
  double dotScale = 0.7;       // of a dot at rest to the indicator's height
  Attributes attributes = {};  // its size is 70 x 16 unless they say otherwise
  bool operator==(const LoadingIndicatorProps&) const = default;
};

// Three dots that grow and shine one after the other.
class LoadingIndicator : public vuxel::Component<LoadingIndicatorProps> {
  void init() override { shine(); }
  vuxel::Element render() override;

  void shine();
  std::array<vuxel::Binding<double>, 3> _light{vuxel::Binding(0.0), vuxel::Binding(0.0), vuxel::Binding(0.0)};
  const vuxel::WhileSeen _frames{[this](double) { shine(); }};
};

}  // namespace widgets
