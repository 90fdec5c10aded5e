#include "avatar/classic/HatsColumn.h"

#include <algorithm>

#include "avatar/classic/HatSlot.h"
#include "avatar/pages/Things.h"
#include "common/analytics/Analytics.h"
#include "common/session/Session.h"
#include "widgets/menus/AnchoredMenu.h"

namespace avatar {

using namespace vuxel;

void HatsColumn::mapState(const kelta::State& store, Props& props) {
  const Shared<avatar::Avatar> avatar = store[slices::Avatar];
  if (!avatar) return;
  if (const auto hats = avatar->worn->find(AssetType::Hat); hats != avatar->worn->end()) props.hats = hats->second;
}

void HatsColumn::takeOff(const AssetId& hat) const {
  const PagePlace hats = placeOf(PageTable::Classic, AssetType::Hat).value();
  thunks::ToggleThing(service<Session>(), service<Analytics>().EventStream, hats, hat);
}

Element HatsColumn::renderSlot(std::size_t index, double side) {
  const AssetId hat = index < props.hats.size() ? props.hats[index] : AssetId();
  return make<HatSlot>({.index = static_cast<int>(index),
                        .side = side,
                        .hat = hat,
                        .onActivated = [this, hat] { takeOff(hat); },
                        .onHeld =
                            [this, hat](const Object& slot) {
                              setState(&HatsColumnState::menu, HeldThing{ItemId(hat), widgets::anchorAt(slot)});
                            }});
}

Element HatsColumn::render() {
  constexpr std::size_t SLOTS = 3;
  constexpr double LEAST = 34, LARGE = 60, BESIDE_LARGE = 24;
  const bool isLarge = props.isTurned && state.height >= SLOTS * LARGE + (SLOTS - 1) * BESIDE_LARGE;
  const double largest = isLarge ? LARGE : 48, gap = isLarge ? BESIDE_LARGE : 8;
  const double room = (state.height - (SLOTS - 1) * gap) / SLOTS;
  const bool isRow = room < LEAST;  // they don't fit above each other, and leave the head free
  const double side = std::clamp(room, LEAST, largest);
  Children slots;
  for (std::size_t index = 0; index < SLOTS; ++index)
    slots.push_back({std::to_string(index + 1), renderSlot(index, side)});
  const auto toggle = [this, menu = state.menu] { takeOff(AssetId(menu->item.id)); };
  const auto close = [this] { setState(&HatsColumnState::menu, std::nullopt); };
  return Frame(
      {Size = {largest, WHOLE},
       changed(SizeOnScreen) = [this](Object& box) { setState(&HatsColumnState::height, box.get(SizeOnScreen).y); }},
      {{"Slots", Frame({Size = WHOLE, Layout = Arrange::List, FillDirection = isRow ? Axis::X : Axis::Y,
                        Gap = isRow ? gap / 2 : gap, VerticalAlignment = isRow ? Align::End : Align::Start},
                       std::move(slots))},
       {"Menu", state.menu
                    ? make<ThingMenu>({.held = *state.menu, .isWorn = true, .onToggle = toggle, .onClose = close})
                    : nothing}});
}

}  // namespace avatar
