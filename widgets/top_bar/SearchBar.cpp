#include "widgets/top_bar/SearchBar.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/inputs/GenericTextBox.h"

namespace widgets {

using namespace vuxel;

void SearchBar::didMount() {
  if (props.isPhone) later([this] { engine::current().input().focus(*_box); });
}

void SearchBar::leave(bool isConfirmed) {
  setState(&SearchBarState::isFocused, false);
  if (isConfirmed) {
    props.confirmSearch(_box->get(Text));
  } else {
    props.cancelSearch();
  }
}

Element SearchBar::render() {
  constexpr double ICON = 20, INSET = 8;
  const double clear = state.hasText ? 36 : 0;
  const Attributes input = {
      Ref = _box,
      Position = {INSET + ICON + INSET, 0},
      Size = {WHOLE - (INSET + ICON + INSET + clear), WHOLE},
      PlaceholderText = props.placeholderText,
      ReturnKeyType = ReturnKey::Search,
      ClearTextOnFocus = false,
      GainedFocus =
          [this] {
            setState(&SearchBarState::isFocused, true);
            props.onFocused();
          },
      LostFocus = [this](bool isConfirmed, const Input*) { leave(isConfirmed); },
      changed(Text) = [this](Object& typed) { setState(&SearchBarState::hasText, !typed.get(Text).empty()); }};
  const Element cross = ImageButton(
      {Size = {36, WHOLE}, At = {WHOLE, HALF}, PressTint = false, Activated = [this] { _box->set(Text = ""); }},
      {{"Icon", ImageLabel({Size = ICON, At = HALF, Image = "UniApp/icons/navigation/close",
                            ImageColor = theme().IconDefault})}});
  const Element icon = ImageLabel({Size = ICON, At = {INSET, HALF}, AnchorPoint = {0, 0.5},
                                   Image = "UniApp/icons/ic-search-new", ImageColor = theme().IconDefault});
  return GenericTextBox(theme().BackgroundUIDefault, input, props.attributes,
                        {{"Icon", icon}, {"Clear", state.hasText ? cross : nothing}});
}

}  // namespace widgets
