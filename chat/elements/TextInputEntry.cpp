#include "chat/elements/TextInputEntry.h"

#include "common/configuration/Features.h"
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
  constexpr double ICON = 24, BESIDE = 8;
  const bool isRow = props.indent > 0;
  const double left = isRow ? props.indent : BESIDE + ICON + BESIDE, clearing = isRow ? ROW : 40;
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
  const Element cross =
      ImageButton({Size = {clearing, WHOLE}, At = {WHOLE, HALF}, PressTint = false, Activated = clear},
                  {{"Icon", icon("UniApp/icons/navigation/close")}});
  const Attributes box = {Size = {WHOLE, 36}};
  const Attributes row = {Size = {WHOLE, ROW}, Image = "", BackgroundColor = props.fill};
  const Element line = Frame({Size = {WHOLE, 1}, At = {0, WHOLE}, BackgroundColor = theme().Divider});
  return widgets::GenericTextBox(
      props.fill,
      {state.hasText ? Attributes() : fittingLook(font().Body, theme().TextEmphasis), Ref = _box,
       Text = props.startText, PlaceholderText = props.placeholderText,
       Padding = {left, 0, state.hasText ? clearing : BESIDE, 0}, changed(Text) = typed,
       ManualFocusRelease = flags::TextBoxOverrideManualFocusRelease(),
       LostFocus = [this](Object& box, bool, const Input*) { props.onFocusLost(box.get(Text)); }},
      {isRow ? row : box, props.attributes},
      {{"Icon", Frame({Size = {left, WHOLE}}, {{"Icon", icon(props.icon)}})},
       {"Clear", state.hasText ? cross : nothing},
       {"Line", isRow ? line : nothing}});
}

}  // namespace chat
