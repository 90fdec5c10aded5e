#include "app/sign_in/FloodcheckTextAndLink.h"

#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

void FloodcheckTextAndLink::activate() {
  if (state.timer > 0 || !props.isEnabled) return;
  run(coolDown());
  props.onActivated();
}

Promise<Done> FloodcheckTextAndLink::coolDown() {
  for (int left = static_cast<int>(flags::UniSignupCooldownTimerSeconds()); left >= 0; --left) {
    setState(&FloodcheckTextAndLinkState::timer, left);
    co_await wait(1);
  }
  co_return Done{};
}

Element FloodcheckTextAndLink::render() {
  const bool isReady = state.timer == 0;
  const Attributes look = textLook(font().Footer, theme().TextEmphasis);
  const Element line =
      widgets::AdjacentTextAndLink({.textLabelText = props.textLabelText,
                                    .textButtonText = props.textButtonText,
                                    .textLabelColor = theme().TextDefault,
                                    .textButtonColor = isReady ? theme().TextEmphasis : theme().TextDefault,
                                    .onActivated = [this] { activate(); },
                                    .textAttributes = look});
  const Element timer = TextLabel({look, Text = std::to_string(state.timer), FitContent = Axis::XY});
  return Row({Gap = 4, VerticalAlignment = Align::Center}, {{"Line", line}, {"Timer", isReady ? nothing : timer}});
}

}  // namespace app
