#include "avatar/classic/TypeSwitch.h"

#include "avatar/pages/reports.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void TypeSwitch::mapState(const kelta::State& store, Props& props) {
  if (const Shared<avatar::Avatar> avatar = store[slices::Avatar]) props.type = avatar->type;
}

void TypeSwitch::change() const {
  const RigType other = props.type == RigType::R15 ? RigType::R6 : RigType::R15;
  reports::toggleAvatarType(service<kelta::Store>().state(), service<Analytics>().EventStream, other);
  dispatch(actions::SetAvatarType{other});
}

Element TypeSwitch::render() {
  constexpr double WIDTH = 88, HEIGHT = 32, EDGE = 2;
  if (!props.type) return nothing;
  const bool isR15 = props.type == RigType::R15;
  const auto word = [](const char* label, bool isOn, Length left) {
    return TextLabel({textLook(font().CaptionHeader, isOn ? theme().SystemPrimaryContent : theme().TextDefault),
                      Text = text(label), Position = {left, 0}, Size = {HALF, WHOLE}});
  };
  const auto place = [](double way) { return Length2(way / 2 * WHOLE + EDGE, EDGE); };
  return ImageButton(
      {Size = {WIDTH, HEIGHT}, buttonFill(theme().BackgroundUIDefault), Activated = [this] { change(); },
       props.attributes},
      {{"Mark", ImageLabel({Position = _way.to(isR15 ? 1 : 0).map(place), Size = {HALF - 2 * EDGE, WHOLE - 2 * EDGE},
                            buttonFill(theme().SystemPrimaryDefault)})},
       {"R6", word("Feature.Avatar.Label.R6", !isR15, 0)},
       {"R15", word("Feature.Avatar.Label.R15", isR15, HALF)}});
}

}  // namespace avatar
