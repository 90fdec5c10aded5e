#include "shell/screens/TitledScreen.h"

#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "packages/gamepad/Section.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

void TitledScreen::mapState(const kelta::State& store, Props& props) { props.screens = store[slices::Screens]; }

std::string TitledScreen::nameBelow() const {
  const auto own = std::ranges::find(props.screens, context<OpenScreen>().number, &OpenScreen::number);
  if (own == props.screens.end() || std::next(own) == props.screens.end()) return text("Shell.BackWord");
  const Route& below = *std::next(own)->route;
  const auto name = kindOf(below.screen).name;
  return name ? name(service<kelta::Store>().state(), below) : text("Shell.BackWord");
}

Element TitledScreen::render() {
  const auto close = [this] { dispatch(actions::CloseScreen{context<OpenScreen>().number}); };
  const Vector2 size = TITLE_SAFE.size();
  Children content = {
      {"BackIcon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/BackIcon@1080.png", Size = 48})},
      {"BackText", TextLabel({look(type::BUTTON, colors::TEXT), TextXAlignment = Align::Start, Text = nameBelow(),
                              Position = {56, 0}, Size = {800, 48}})},
      {"Title", TextLabel({look(type::TITLE, colors::TEXT), TextXAlignment = Align::Start, Text = props.title,
                           Position = {16, 104}, Size = {WHOLE, 72}})}};
  content.insert(content.end(), props.children.begin(), props.children.end());
  return make<gamepad::Section>(
      {.isFocused = props.isOnTop,
       .keys = {{KeyCode::ButtonB, close}},
       .children = {
           {"Safe", Frame({Position = {TITLE_SAFE.min.x, TITLE_SAFE.min.y}, Size = {size.x, size.y}}, content)}}});
}

}  // namespace shell
