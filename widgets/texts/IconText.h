#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace widgets {

// An icon, by its address and size, and a text beside it, as wide as both: a game's votes, a price.
vuxel::Element FitImageTextFrame(double padding, const Attributes& icon, const Attributes& text,
                                 const Attributes& attributes = {});

struct FitImageTextButtonProps {
  std::string text = {}, leftIcon = {};  // without an icon the text stands alone
  double minWidth = 1000, maxWidth = 0;  // give both: between them the button is as wide as what it holds
  double iconSize = 16, iconRightPadding = 3, horizontalPadding = 7;
  Attributes textAttributes = {};
  Attributes attributes = {};  // of the ImageButton, 32 high: its `buttonFill(color)` and what it does
};

// A button as wide as its caption. One that is too long for it ends with "...".
vuxel::Element FitImageTextButton(const FitImageTextButtonProps& props);

}  // namespace widgets
