#include "app/sign_in/CodeBoxes.h"

#include "base/Text.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace app {

using namespace vuxel;

Promise<Done> CodeBoxes::blink() {
  constexpr double RATE = 0.5;
  for (;;) {
    co_await wait(RATE);
    setState(&CodeBoxesState::isCursorVisible, !state.isCursorVisible);
  }
}

void CodeBoxes::follow(Object& box) const {
  const std::string typed = box.get(Text);
  std::string digits = typed;
  std::erase_if(digits, [](char c) { return !isDigit(c); });
  digits.resize(std::min(digits.size(), props.characterCount));
  if (digits != typed) return box.set({Text = digits});  // comes back here clean
  props.onValueChanged(digits);
}

Element CodeBoxes::render() {
  const bool isTyping = props.input && engine::current().input().focusedBox() == props.input;
  const double share = 1.0 / static_cast<double>(props.characterCount);
  const auto begin = [input = props.input] {
    if (input) engine::current().input().focus(*input);
  };
  Children boxes;
  for (std::size_t i = 0; i < props.characterCount; ++i) {
    const bool isNext = i == props.value.size() && isTyping && state.isCursorVisible;
    const std::string shown = i < props.value.size() ? props.value.substr(i, 1) : isNext ? "|" : "";
    const Element digit = TextLabel({textLook(font().Header1, theme().TextEmphasis), Text = shown, Size = WHOLE});
    boxes.push_back(
        {std::to_string(i + 1), Frame({Size = {share * WHOLE, WHOLE}, Padding = {3, 0}},
                                      {{"Box", ImageButton({buttonFill(theme().BackgroundUIContrast), Size = WHOLE,
                                                            PressTint = false, Activated = begin},
                                                           {{"Digit", digit}})}})});
  }
  const Element hidden =
      TextBox({Ref = props.input, Size = 1, TextTransparency = 1, Text = props.value, TextInputType = TextInput::Number,
               ClearTextOnFocus = false, NativeOverlay = true, ManualFocusRelease = true,
               changed(Text) = [this](Object& box) { follow(box); }, GainedFocus = [this] { props.onFocused(); }});
  return Frame(props.attributes, {{"Input", hidden}, {"Boxes", Row({Size = WHOLE}, std::move(boxes))}});
}

}  // namespace app
