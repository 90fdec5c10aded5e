#include "shell/screens/TitledScreen.h"

#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "shell/elements/Arriving.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/backHint.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

void TitledScreen::mapState(const kelta::State& store, Props& props) { props.screens = store[slices::Screens]; }

std::string TitledScreen::nameBelow() const {
  const auto own = std::ranges::find(props.screens, context<ScreenPlace>().number, &OpenScreen::number);
  const Route* const below =
      own == props.screens.end() || std::next(own) == props.screens.end() ? nullptr : std::next(own)->route.get();
  const auto name = below ? kindOf(below->screen).name : nullptr;
  return name ? name(service<kelta::Store>().state(), *below) : text("Shell.BackWord");
}

Element TitledScreen::render() {
  Children content = {
      {"Back", backHint(nameBelow())},
      {"Title", TextLabel({look(type::TITLE, colors::TEXT), TextXAlignment = Align::Start, Text = props.title,
                           TextEllipsis = true, Position = {16, 104}, Size = {WHOLE - 16, 72}})}};
  content.insert(content.end(), props.children.begin(), props.children.end());

  std::map<KeyCode, gamepad::Press> keys = props.keys;
  keys.emplace(KeyCode::ButtonB, [this] { dispatch(actions::CloseScreen{context<ScreenPlace>().number}); });
  const Vector2 size = TITLE_SAFE.size();
  return make<gamepad::Section>(
      {.isFocused = props.isOnTop,
       .keys = std::move(keys),
       .start = props.start,
       .children = {
           {"Arriving", make<Arriving>({.isSeen = context<ScreenPlace>().isSeen,
                                        .children = {{"Safe", Frame({Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y},
                                                                     Size = {size.x, size.y}},
                                                                    std::move(content))}}})}}});
}

}  // namespace shell
