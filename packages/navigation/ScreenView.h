#pragma once

#include "packages/navigation/Navigation.h"
#include "packages/navigation/Navigator.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace navigation {

struct ScreenViewProps {
  Screen screen = {};
  Navigation at = {};
  bool hasTopBar = false;
  bool operator==(const ScreenViewProps&) const = default;
};

// One screen, below its top bar if its stack has one.
class ScreenView : public vuxel::Component<ScreenViewProps> {
  vuxel::Element render() override;

  vuxel::Element bar() const;
  vuxel::Binding<double> _barHeight{0};
};

}  // namespace navigation
