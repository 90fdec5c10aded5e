#include "widgets/inputs/PasswordBox.h"

#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/inputs/GenericTextBox.h"

namespace widgets {

using namespace vuxel;

void PasswordBox::init() {
  listen(engine::current().input().ended, [this](const Input& input, bool) {
    if (input.kind == InputKind::Touch || input.kind == InputKind::Mouse) endTyping(input.position);
  });
}

void PasswordBox::endTyping(Vector2 tap) {
  engine::InputService& input = engine::current().input();
  if (!_input || !(input.focusedBox() == _input) || props.input.get(ManualFocusRelease).value_or(false)) return;
  const Vector2 corner = _box->get(PositionOnScreen);
  if (!Rect(corner, corner + _box->get(SizeOnScreen)).contains(tap)) input.release();
}

void PasswordBox::toggle() {
  const bool wasHidden = state.isHidden;
  props.onToggleCallback(wasHidden);
  setState(&PasswordBoxState::isHidden, !wasHidden);
}

Element PasswordBox::render() {
  const auto room = _height.map([](double height) { return Length2(WHOLE - height, WHOLE); });
  const char* const picture = state.isHidden ? "UniApp/icons/actions_privacy_show" : "UniApp/icons/actions_edit_hide";
  const Element eye =
      ImageButton({Size = WHOLE, SizeFrom = Side::Height, At = {WHOLE, HALF}, Activated = [this] { toggle(); }},
                  {{"Icon", ImageLabel({Size = 16, At = HALF, Image = picture, ImageColor = theme().UIDefault})}});
  return GenericTextBox(
      props.fill,
      {Padding = {10, 7}, props.input, Ref = _input, Size = room, ManualFocusRelease = true,
       TextInputType = state.isHidden ? TextInput::Password : TextInput::NoSuggestions},
      {Ref = _box, changed(SizeOnScreen) = [this](Object& box) { _height.set(box.get(SizeOnScreen).y); },
       props.attributes},
      {{"Eye", eye}});
}

}  // namespace widgets
