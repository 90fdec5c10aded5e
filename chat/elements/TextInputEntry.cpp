#include "chat/elements/TextInputEntry.h"

#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/inputs/GenericTextBox.h"

namespace chat {

using namespace vuxel;

void TextInputEntry::didMount() {
  if (props.takesFocus) later([this] { engine::current().input().focus(*_box); });
}

Element TextInputEntry::render() {
  constexpr double ICON = 24, BESIDE = 8, CLEAR = 40;
  const double left = props.icon.empty() ? 12 : BESIDE + ICON + BESIDE;
  const auto icon = [](const std::string& image) {
    return ImageLabel({Size = ICON, At = HALF, Image = image, ImageColor = theme().IconDefault});
  };
  const auto typed = [this](Object& box) {
    setState(&TextInputEntryState::hasText, !box.get(Text).empty());
    props.onChanged(box.get(Text));
  };
  const auto clear = [this] {
    _box->set(Text = "");
    props.onCleared();
  };
  const Element cross = ImageButton({Size = {CLEAR, WHOLE}, At = {WHOLE, HALF}, PressTint = false, Activated = clear},
                                    {{"Icon", icon("UniApp/icons/navigation/close")}});
  return widgets::GenericTextBox(
      props.fill,
      {Ref = _box, Text = props.startText, PlaceholderText = props.placeholderText,
       Padding = {left, 0, state.hasText ? CLEAR : BESIDE, 0}, changed(Text) = typed,
       LostFocus = [this](Object& box, bool, const Input*) { props.onFocusLost(box.get(Text)); }},
      {Size = {WHOLE, 36}, props.attributes},
      {{"Icon", props.icon.empty() ? nothing : Frame({Size = {left, WHOLE}}, {{"Icon", icon(props.icon)}})},
       {"Clear", state.hasText ? cross : nothing}});
}

}  // namespace chat
