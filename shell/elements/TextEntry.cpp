#include "shell/elements/TextEntry.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/elements/plate.h"
#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Promise<Done> TextEntry::type() {
  const auto bridge = engine::current().host().console.bridge;
  if (!bridge) co_return Done{};
  const std::string typed = co_await bridge->keyboard(
      {.title = props.title, .description = props.description, .text = props.text, .isPassword = props.isPassword});
  props.onTyped(typed);
  co_return Done{};
}

Element TextEntry::render() {
  const bool isEmpty = props.text.empty();
  const std::string shown = isEmpty            ? props.placeholder
                            : props.isPassword ? std::string(props.text.size(), '*')
                                               : props.text;
  return ImageButton({plate(_selected ? colors::SELECTED : colors::BUTTON), selectable(), _selected.follow(),
                      Activated = [this] { run(type()); }, props.attributes},
                     {{"Text", TextLabel({fittingLook(type::BUTTON, _selected ? colors::SELECTED_TEXT
                                                                    : isEmpty ? colors::QUIET_TEXT
                                                                              : colors::TEXT),
                                          Text = shown, TextXAlignment = Align::Start, TextEllipsis = true,
                                          Position = {20, 0}, Size = {WHOLE - 40, WHOLE}})}});
}

}  // namespace shell
