#include "avatar/editor/ItemCard.h"

#include "avatar/pages/Things.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/overlay/actions.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/grids/ItemTile.h"

namespace avatar {

using namespace vuxel;

void ItemCard::mapState(const kelta::State& store, Props& props) {
  if (!props.item) return;
  const Shared<CatalogItem> known = store[slices::CatalogItems].get(*props.item);
  props.isKnown = props.item->type != ItemType::Asset || (known && !known->name.empty());
}

void ItemCard::didUpdate(const Props& previous, const NoState&) {
  if (props.item != previous.item) learn();
}

void ItemCard::learn() {
  if (props.item && !props.isKnown) run(thunks::FetchItemData(service<Session>(), *props.item));
}

void ItemCard::activate() const {
  if (props.item) thunks::ToggleThing(service<Session>(), service<Analytics>().EventStream, props.place, *props.item);
}

Element ItemCard::render() {
  return make<widgets::ItemTile>({.thumbnail = props.item ? cardPicture(*props.item) : "",
                                  .titleTextLineCount = 0,
                                  .isBundle = props.item && props.item->type == ItemType::UserOutfit,
                                  .isSelected = props.isWorn,
                                  .onActivated = [this] { activate(); },
                                  .size = {props.side, props.side}});
}

namespace {

class SaveTileButton : public Component<NoState> {
  Element render() override {
    const auto ask = [this] { dispatch(actions::SetCentralOverlay{OverlayType::SaveOutfitPrompt}); };
    return ImageButton({Size = WHOLE, buttonStroke(theme().SecondaryDefault), Activated = ask},
                       {{"Icon", ImageLabel({Size = 40, At = HALF, Image = "UniApp/icons/actions_edit_add",
                                             ImageColor = theme().IconEmphasis})}});
  }
};

}  // namespace

Element SaveTile() { return make<SaveTileButton>({}); }

}  // namespace avatar
