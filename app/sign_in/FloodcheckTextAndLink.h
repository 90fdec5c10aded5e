#pragma once

#include "packages/vuxel/Component.h"
#include "widgets/texts/AdjacentTextAndLink.h"

namespace app {

struct FloodcheckTextAndLinkProps {
  std::string textLabelText = {}, textButtonText = {};
  bool isEnabled = true;
  Callback<void()> onActivated = {};
  bool operator==(const FloodcheckTextAndLinkProps&) const = default;
};

struct FloodcheckTextAndLinkState {
  int timer = 0;  // seconds until the link works again
  bool operator==(const FloodcheckTextAndLinkState&) const = default;
};

// A link that can be used once in a while. It counts the seconds until the next time.
class FloodcheckTextAndLink : public vuxel::Component<FloodcheckTextAndLinkProps, FloodcheckTextAndLinkState> {
  vuxel::Element render() override;
  void activate();
  Promise<Done> coolDown();
};

}  // namespace app
