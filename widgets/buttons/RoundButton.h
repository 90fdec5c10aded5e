#pragma once

#include "packages/vuxel/Element.h"

namespace widgets {

struct RoundButtonProps {
  Color fill = {}, border = {};
  double transparency = 0;  // of both, beside their own
  bool isLoading = false;   // a light runs over it
  Attributes attributes = {};
  vuxel::Children children = {};
};

// The box that the buttons here have in common. Their makers show what is pressed; `PressTint = true` does it for them.
vuxel::Element RoundButton(const RoundButtonProps& props);

}  // namespace widgets
