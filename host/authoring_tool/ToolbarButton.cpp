#include "host/authoring_tool/ToolbarButton.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace host {

using namespace localization_tools;

void ToolbarButton::init() {
  const auto read = [this] {
    const engine::ToolButton& button = *props.button;
    setState([&](ToolbarButtonState& next) {
      next.icon = button.icon.get();
      next.isEnabled = button.enabled.get();
      next.isActive = button.active.get();
    });
  };
  read();
  listen(props.button->icon.changed, read);
  listen(props.button->enabled.changed, read);
  listen(props.button->active.changed, read);
}

Element ToolbarButton::render() {
  const bool isLit = state.isHovered && state.isEnabled;
  const Element icon =
      vuxel::ImageLabel({Image = state.icon, ImageTransparency = state.isEnabled ? 0.0 : 0.6, Size = pixels(30, 30),
                         Position = Length2(0.5, 0, 0, 4), AnchorPoint = Vector2{0.5, 0}, bare()});
  const Element name =
      Label(props.button->name,
            {Size = Length2(1, 0, 0, 16), Position = Length2(0, 0, 1, -18), TextXAlignment = Align::Center,
             TextSize = 11, TextColor = state.isEnabled ? theme().BrightText : theme().DimmedText});
  return vuxel::TextButton({Size = Length2(0, 84, 1, 0),
                            BackgroundColor = state.isActive ? theme().Pressed
                                              : isLit        ? theme().Hover
                                                             : theme().RibbonTab,
                            BorderSizePixel = 0, PressTint = false, PointerEntered = [this] { hover(true); },
                            PointerLeft = [this] { hover(false); },
                            Activated =
                                [button = props.button] {
                                  if (button->enabled.get()) button->clicked.fireGuarded();
                                }},
                           {{"Icon", icon}, {"Name", name}});
}

void ToolbarButton::hover(bool isOver) {
  setState([&](ToolbarButtonState& next) { next.isHovered = isOver; });
  props.explain(isOver ? props.button->tooltip : "");
}

}  // namespace host
