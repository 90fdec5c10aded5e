#pragma once

#include <string>

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"

namespace shell {

struct CaptionProps {
  std::string text = {};
  bool isShown = false;
  bool operator==(const CaptionProps&) const = default;
};

// What a picture shows, over its lower edge. It slides in and out.
class Caption : public vuxel::Component<CaptionProps> {
  vuxel::Element render() override;
  vello::Animated _shown{motions::PANEL};
};

}  // namespace shell
