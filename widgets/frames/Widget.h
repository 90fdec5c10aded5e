#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace widgets {

struct IconTextBarProps {
  std::string icon = {}, text = {};  // either may be left out
  double iconSize = 26, gutterSize = 9;
  Attributes textAttributes = {};  // its colour is the icon's, too
  Attributes attributes = {};
};

// A title with its icon, over the whole width.
vuxel::Element IconTextBar(const IconTextBarProps& props);

struct WidgetProps {
  IconTextBarProps title = {};
  vuxel::Element content = {};
  Attributes contentAttributes = {};  // of the box round it: its padding
  Attributes attributes = {};         // of the card, as `buttonFill(color)`
};

// A card as high as what it holds: a title, and content below.
vuxel::Element Widget(const WidgetProps& props);

}  // namespace widgets
