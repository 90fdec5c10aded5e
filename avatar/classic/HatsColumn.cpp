#include "avatar/classic/HatsColumn.h"

#include <algorithm>

#include "avatar/pages/reports.h"
#include "avatar/wardrobe/cardPicture.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

void HatsColumn::mapState(const kelta::State& store, Props& props) {
  const Shared<avatar::Avatar> avatar = store[slices::Avatar];
  if (!avatar) return;
  if (const auto hats = avatar->worn->find(AssetType::Hat); hats != avatar->worn->end()) props.hats = hats->second;
}

void HatsColumn::takeOff(const AssetId& hat) const {
  dispatch(thunks::ToggleEquipAsset, AssetType::Hat, hat, 1);
  reports::unequipAsset(service<kelta::Store>().state(), service<Analytics>().EventStream, AssetType::Hat, hat);
}

Element HatsColumn::renderSlot(std::size_t index, double side) {
  const Attributes look = {Size = side, buttonFill(theme().BackgroundUIDefault)};
  if (index >= props.hats.size()) {
    return ImageLabel({look}, {{"None", ImageLabel({Size = side / 2, At = HALF, Image = "AE/Icons/ic-hat",
                                                    ImageColor = theme().IconDefault, ImageTransparency = 0.6})}});
  }
  const AssetId& hat = props.hats[index];
  const auto open = [this, hat](Object& slot, const Input&) {
    setState(&HatsColumnState::menu, HeldThing{ItemId(hat), widgets::anchorAt(slot)});
  };
  const Attributes menu = flags::ChinaLicensingApp() ? Attributes() : Attributes{LongPressed = open};
  return ImageButton({look, Activated = [this, hat] { takeOff(hat); }, menu},
                     {{"Picture", make<widgets::LoadableImage>({.image = cardPicture(ItemId(hat)),
                                                                .useShimmerAnimationWhileLoading = true,
                                                                .attributes = {Size = WHOLE, Padding = 4}})}});
}

Element HatsColumn::render() {
  constexpr std::size_t SLOTS = 3;
  constexpr double GAP = 8, LARGEST = 48;
  const double side = std::clamp((state.height - (SLOTS - 1) * GAP) / SLOTS, 0.0, LARGEST);
  Children slots;
  for (std::size_t index = 0; index < SLOTS; ++index)
    slots.push_back({std::to_string(index + 1), renderSlot(index, side)});
  const auto toggle = [this] { takeOff(AssetId(state.menu->item.id)); };
  const auto close = [this] { setState(&HatsColumnState::menu, std::nullopt); };
  return Frame(
      {Size = {LARGEST, WHOLE},
       changed(SizeOnScreen) = [this](Object& box) { setState(&HatsColumnState::height, box.get(SizeOnScreen).y); }},
      {{"Slots", Column({Gap = GAP}, std::move(slots))},
       {"Menu", state.menu
                    ? make<ThingMenu>({.held = *state.menu, .isWorn = true, .onToggle = toggle, .onClose = close})
                    : nothing}});
}

}  // namespace avatar
