#include "shell/elements/CategoryMenu.h"

#include "packages/gamepad/Section.h"
#include "shell/elements/plate.h"
#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

void CategoryMenu::select(int category) {
  setState(&CategoryMenuState::selected, category);
  props.onChoose(category);
}

void CategoryMenu::unselect(int category) {
  if (state.selected == category) setState(&CategoryMenuState::selected, -1);
}

Element CategoryMenu::render() {
  constexpr double WIDTH = 360, HEIGHT = 80, BESIDE = 24;
  Children buttons;
  for (int i = 0; i < static_cast<int>(props.names.size()); ++i) {
    const ObjectRef box = _buttons.try_emplace(i, ObjectRef::slot()).first->second;
    const bool isChosen = i == props.chosen, isLit = i == state.selected;
    const Element label =
        TextLabel({fittingLook(type::BUTTON, isLit ? colors::SELECTED_TEXT : colors::TEXT), Text = props.names[i],
                   TextXAlignment = Align::Start, Position = {BESIDE, 0}, Size = {WHOLE - 2 * BESIDE, WHOLE}});
    const Element arrow = ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/RightIndicatorIcon@1080.png",
                                      Size = {15, 30}, Position = {WHOLE + 14, 25}});
    buttons.push_back(
        {std::to_string(i),
         ImageButton({Size = {WIDTH, HEIGHT},
                      plate(isLit      ? colors::SELECTED
                            : isChosen ? colors::OWNED_TILE
                                       : colors::BUTTON),
                      PressTint = false, selectable(), Ref = box, GainedSelection = [this, i] { select(i); },
                      LostSelection = [this, i] { unselect(i); }, Activated = props.onEnter},
                     {{"Text", label}, {"Arrow", isChosen && props.onEnter ? arrow : nothing}})});
  }
  return make<gamepad::Section>(
      {.isFocused = props.isFocused,
       .leads = {{Direction::Right, props.onEnter}},
       .start = _buttons.empty() ? ObjectRef() : _buttons.at(props.chosen),
       .attributes = {Layout = Arrange::List, Gap = 20, Size = {WIDTH, WHOLE}, props.attributes},
       .children = std::move(buttons)});
}

}  // namespace shell
