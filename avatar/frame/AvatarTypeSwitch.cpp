/*
 * Shows the two rig types as one toggle whose knob slides under the current one. A press does not
 * move the knob itself: change() dispatches the other type, mapState brings it back from the store
 * as props.type, and render() then gives the knob its new goal.
 */
#include "avatar/frame/AvatarTypeSwitch.h"

#include <algorithm>

#include "avatar/pages/reports.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"

namespace avatar {

using namespace vuxel;

void AvatarTypeSwitch::mapState(const kelta::State& store, Props& props) {
  // While there is no avatar, the type in the props is left untouched.
  if (const Shared<Avatar>& avatar = store[slices::Avatar]) props.type = *avatar->type;
}

void AvatarTypeSwitch::change() const {
  kelta::Store& store = service<kelta::Store>();
  // Taken from the store at the moment of the press and not from the props, which hold a type even
  // when there is no avatar to change.
  const Shared<Avatar> avatar = store.state()[slices::Avatar];
  if (!avatar) return;
  const RigType other = *avatar->type == RigType::R6 ? RigType::R15 : RigType::R6;
  store.dispatch(actions::SetAvatarType{other});
  // The state is fetched anew here, after the dispatch, so the report does not use the one read
  // above.
  reports::toggleAvatarType(store.state(), service<Analytics>().EventStream, other);
}

Element AvatarTypeSwitch::render() {
  constexpr double GRIP = 44, HEIGHT = 28, BESIDE = 9;
  const std::string r6 = text("Feature.Avatar.Label.R6"), r15 = text("Feature.Avatar.Label.R15");
  const Attributes look = textLook({font().Body.Font, font().CaptionHeader.RelativeSize}, theme().TextDefault);
  // Measures with the font and size of the look that the labels are drawn with; a change to one
  // must reach the other.
  const auto width = [&look](const std::string& label) {
    return TextUtility::GetTextWidth(label, *look.get(Font), *look.get(TextSize));
  };
  // Both halves take the width of the longer label, so the knob fits either: labels of 20 and 26
  // give 26 + 18 = 44, and a toggle of 88.
  const double half = std::max(width(r6), width(r15)) + 2 * BESIDE;
  const auto word = [&](const std::string& label, RigType type, Length left) {
    return TextLabel({look, Text = label, TextColor = props.type == type ? theme().TextEmphasis : theme().TextDefault,
                      Position = {left, 0}, Size = {HALF, WHOLE}});
  };
  // The knob covers half the toggle, so its left edge runs from 0 for R6 to 0.5 for R15.
  const Element knob = ImageLabel({Size = {HALF, WHOLE}, Image = "AE/Graphic/gr-toggle-inner",
                                   SliceCenter = Rect(12, 11, 13, 13), ImageColor = theme().UIDefault,
                                   Position = _knob.to(props.type == RigType::R15 ? 0.5 : 0).map([](double left) {
                                     return Length2(left * WHOLE, 0);
                                   })});
  const Element toggle =
      ImageLabel({Size = {WHOLE, HEIGHT}, At = HALF, Image = "AE/Graphic/gr-toggle-outter",
                  SliceCenter = Rect(14, 13, 15, 15), ImageColor = theme().BackgroundContrast},
                 {{"Knob", knob}, {"R6", word(r6, RigType::R6, 0)}, {"R15", word(r15, RigType::R15, HALF)}});
  // The button is 44 high around a toggle of 28, which adds 8 above and below that can be pressed
  // as well.
  return ImageButton({Size = {2 * half, GRIP}, PressTint = false, Activated = [this] { change(); }},
                     {{"Toggle", toggle}});
}

}  // namespace avatar
