#include "avatar/classic/ThingMenu.h"

#include "avatar/classic/ThingDetails.h"
#include "avatar/wardrobe/slices.h"
#include "common/catalog/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/actions.h"
#include "widgets/menus/ContextualListMenu.h"

namespace avatar {

using namespace vuxel;

void ThingMenu::mapState(const kelta::State& store, Props& props) {
  if (const Shared<CatalogItem> known = store[slices::CatalogItems].get(props.held.item)) props.name = known->name;
  props.isLost = store[slices::LostAssets].contains(AssetId(props.held.item.id));
}

void ThingMenu::closeIfLost() const {
  if (props.isLost) props.onClose();
}

Element ThingMenu::render() {
  const auto wear = [this] {
    if (!std::exchange(_isChosen, true)) props.onToggle();
    props.onClose();
  };
  const auto showDetails = [this] {
    dispatch(actions::SetCentralOverlay{OverlayType::ThingDetails, share(ThingDetailsArguments(props.held.item))});
    props.onClose();
  };
  const char* const toggle = props.isWorn ? "Feature.Avatar.Action.TakeOff" : "Feature.Avatar.Action.Wear";
  return make<widgets::ContextualListMenu>(
      {.title = props.name,
       .items = {{.text = text(toggle), .onSelect = wear},
                 {.text = text("Feature.Avatar.Action.ViewDetails"), .onSelect = showDetails}},
       .anchor = props.held.place,
       .onCancel = props.onClose});
}

}  // namespace avatar
