#pragma once

#include <array>

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace chat {

struct TypingDotsProps {
  Vector2 size = {50, 12};
  bool operator==(const TypingDotsProps&) const = default;
};

// Somebody writes: three dots that swell one after the other.
class TypingDots : public vuxel::Component<TypingDotsProps> {
  void init() override { swell(); }
  vuxel::Element render() override;

  void swell();
  std::array<vuxel::Binding<double>, 3> _sizes{vuxel::Binding(0.5), vuxel::Binding(0.5), vuxel::Binding(0.5)};
  const vuxel::WhileSeen _frames{[this](double) { swell(); }};
};

}  // namespace chat
