#include "host/authoring_tool/ToolbarButton.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace host {

using namespace vuxel;
using namespace localization_tools;

void ToolbarButton::init() {
  const auto again = [this] { renderAgain(); };
  listen(props.button->icon.changed, again);
  listen(props.button->enabled.changed, again);
  listen(props.button->active.changed, again);
}

Element ToolbarButton::render() {
  engine::ToolButton& button = *props.button;
  const bool isEnabled = button.enabled.get();
  const Color background = button.active.get()              ? theme().Pressed
                           : isEnabled && _pointer.isOver() ? theme().Hover
                                                            : theme().RibbonTab;
  const Element icon =
      ImageLabel({Image = button.icon.get(), ImageTransparency = isEnabled ? 0.0 : 0.6, Size = 30, At = {HALF, 4}});
  const Element name =
      Label(button.name, {Size = {WHOLE, 16}, Position = {0, WHOLE - 18}, TextXAlignment = Align::Center, TextSize = 11,
                          TextColor = isEnabled ? theme().BrightText : theme().DimmedText});
  return TextButton(
      {Size = {84, WHOLE}, BackgroundColor = background, _pointer.follow(),
       PointerEntered = [this] { props.explain(props.button->tooltip); }, PointerLeft = [this] { props.explain(""); },
       Activated =
           [&button] {
             if (button.enabled.get()) button.clicked.fireGuarded();
           }},
      {{"Icon", icon}, {"Name", name}});
}

}  // namespace host
