#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Element.h"

namespace app {

struct HomePageWidgetProps {
  std::string icon = {}, title = {};
  vuxel::Element content = {};
  Callback<void()> onActivated = {};
};

// A card on Home that does one thing, wherever it is pressed.
vuxel::Element HomePageWidget(const HomePageWidgetProps& props);

}  // namespace app
