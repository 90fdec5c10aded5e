#pragma once

#include <optional>
#include <string>

#include "common/style/AppTheme.h"
#include "packages/vuxel/Element.h"

namespace widgets {

struct PrimaryStatWidgetProps {
  std::string icon = {}, number = {}, label = {};
  std::optional<AppTheme::TextStyle> textStyle = {};  // in place of the design system's
  double width = 0;                                   // texts that need more are drawn smaller
  const PrimaryStatWidgetProps* neighbor = nullptr;   // as wide: their texts shrink alike
  Attributes attributes = {};
};

// A large number with what it counts below it, beside an icon.
vuxel::Element PrimaryStatWidget(const PrimaryStatWidgetProps& props);

// At which its texts have their full size. Those that stand in a group all take the largest.
double GetMinimumWidth(const PrimaryStatWidgetProps& props);

}  // namespace widgets
