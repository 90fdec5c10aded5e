#include "avatar/classic/EmoteWheel.h"

#include <cmath>
#include <numbers>

#include "avatar/pages/slices.h"
#include "common/style/AppStyleProvider.h"

namespace avatar {

using namespace vuxel;

void EmoteWheel::mapState(const kelta::State& store, Props& props) {
  if (const Shared<avatar::Avatar> avatar = store[slices::Avatar]) props.emotes = avatar->emotes;
  props.selected = openEmoteSlot(store);
}

Element EmoteWheel::render() {
  constexpr double TURN = 360.0 / EMOTE_SLOTS, RADIUS = 0.375, BOX = 0.35, EMPTY = 0.5;
  if (!props.emotes) return nothing;  // there is no figure, and a message says so
  Children numbers;
  for (int slot = 1; slot <= EMOTE_SLOTS; ++slot) {
    const double angle = (TURN * (slot - 1) - 90) * std::numbers::pi / 180;
    const bool isBright = slot == props.selected || props.emotes->contains(slot);
    numbers.push_back(
        {std::to_string(slot),
         TextLabel({textLook(font().Header1, Color{1, 1, 1}), Text = std::to_string(slot),
                    TextTransparency = isBright ? 0 : EMPTY, Size = BOX * WHOLE, AnchorPoint = {0.5, 0.5},
                    Position = {(0.5 + RADIUS * std::cos(angle)) * WHOLE, (0.5 + RADIUS * std::sin(angle)) * WHOLE}})});
  }
  return Frame(
      {props.attributes},
      {{"Circle", ImageLabel({Image = "kvrasset://textures/AvatarEditorImages/emote-wheel.png", Size = WHOLE})},
       {"Chosen", ImageLabel({Image = "kvrasset://textures/AvatarEditorImages/emote-wheel-slot.png", Size = WHOLE,
                              Rotation = TURN * (props.selected - 1.5)})},
       {"Numbers", Frame({Size = WHOLE}, std::move(numbers))}});
}

}  // namespace avatar
