#include "widgets/top_bar/SearchBar.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/inputs/GenericTextBox.h"

namespace widgets {

using namespace vuxel;

void SearchBar::didMount() {
  if (props.isPhone && props.initialSearchText.empty()) later([this] { focus(); });
}

// As if it were pressed: the way back then leaves the box before the page, even if nothing is typed.
void SearchBar::focus() { engine::current().input().activate(*_box, {.kind = InputKind::Key}); }

void SearchBar::clear() {
  _box->set(Text = "");
  focus();
}

void SearchBar::leave(bool isConfirmed, bool isByInput) {
  if (!isConfirmed && isByInput && props.initialSearchText.empty()) return;  // a tap elsewhere: one can go on later
  const std::string typed = _box->get(Text);
  _box->set(Text = props.initialSearchText);  // what the page still shows
  if (isConfirmed) {
    props.confirmSearch(typed);
  } else if (!isByInput) {  // the device's back button
    props.cancelSearch();
  }
}

Element SearchBar::renderBox() {
  constexpr double HEIGHT = 28, ICON = 20, ICON_LEFT = 9, CLEAR = 28, CLEAR_ICON = 16;
  const double left = props.isPhone ? 12 : 36, right = state.hasText ? CLEAR : 0;
  const Attributes input = {
      Ref = _box,
      Padding = {left, 0, right, 0},
      Text = props.initialSearchText,
      PlaceholderText = props.placeholderText,
      ReturnKeyType = ReturnKey::Search,
      GainedFocus = [this] { props.onFocused(); },
      LostFocus = [this](bool isConfirmed, const Input* cause) { leave(isConfirmed, cause != nullptr); },
      changed(Text) = [this](Object& typed) { setState(&SearchBarState::hasText, !typed.get(Text).empty()); }};
  const Element icon = ImageLabel({Size = ICON, Position = {ICON_LEFT, HALF}, AnchorPoint = {0, 0.5},
                                   Image = "UniApp/icons/ic-search-new", ImageColor = theme().SystemPrimaryDefault});
  const Element cross =
      ImageButton({Size = {CLEAR, WHOLE}, At = {WHOLE, HALF}, PressTint = false, Activated = [this] { clear(); }},
                  {{"Icon", ImageLabel({Size = CLEAR_ICON, At = HALF, Image = "UniApp/icons/common_clear_small",
                                        ImageColor = theme().SystemPrimaryDefault})}});
  constexpr double CANCEL = 100;
  return GenericTextBox(theme().UIMuted, input,
                        {Size = {props.isPhone ? WHOLE - CANCEL : WHOLE, HEIGHT},
                         Position = {props.isPhone ? 12 : 0, HALF}, AnchorPoint = {0, 0.5}},
                        {{"Icon", props.isPhone ? nothing : icon}, {"Clear", state.hasText ? cross : nothing}});
}

Element SearchBar::render() {
  const double textSize = font().BaseSize * font().Body.RelativeSize;
  const Element cancel =
      TextButton({textLook(font().Body, theme().SystemPrimaryDefault), Text = text("Feature.GamePage.LabelCancelField"),
                  Size = {88, WHOLE}, At = {WHOLE, HALF}, Padding = {6, 0}, FitText = true, MinTextSize = 10,
                  MaxTextSize = textSize, PressTint = false, Activated = [this] { props.cancelSearch(); }});
  return Frame({Size = WHOLE, props.attributes}, {{"Box", renderBox()}, {"Cancel", props.isPhone ? cancel : nothing}});
}

}  // namespace widgets
