/*
 * Picks the component for a destination: a screen gets its own, a navigator with stack options a
 * stack, and one without them a switch.
 */
#include "packages/navigation/NavigatorView.h"

#include "packages/navigation/ScreenView.h"
#include "packages/navigation/StackView.h"
#include "packages/navigation/SwitchView.h"

namespace navigation {

vuxel::Element viewOf(const Destination& destination, const Navigation& at, bool hasTopBar) {
  if (const auto* const screen = std::get_if<Screen>(&destination)) {
    return vuxel::make<ScreenView>({.screen = *screen, .at = at, .hasTopBar = hasTopBar});
  }
  // The flag for the top bar is not handed on: bars inside a navigator follow from its own
  // options.
  const NavigatorViewProps props{.navigator = std::get<Navigator>(destination), .at = at};
  return props.navigator->stack ? vuxel::make<StackView>(props) : vuxel::make<SwitchView>(props);
}

}  // namespace navigation
