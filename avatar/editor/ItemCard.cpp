#include "avatar/editor/ItemCard.h"

#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/cardPicture.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/overlay/actions.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/grids/ItemTile.h"

namespace avatar {

using namespace vuxel;

bool isWorn(const kelta::State& state, const Category& category, const ItemId& item) {
  const Shared<Avatar>& avatar = state[slices::Avatar];
  if (!avatar) return false;
  if (category.type == PageType::Emotes) {
    const auto emote = avatar->emotes->find(openEmoteSlot(state));
    return emote != avatar->emotes->end() && emote->second == item.id;
  }
  if (category.assetType) return isWorn(*avatar->worn, *category.assetType, AssetId(item.id));
  const Shared<Outfit> outfit = state[slices::Outfits].get(OutfitId(item.id));
  return outfit && isWearing(*avatar, *outfit, EditorRules::of(Editor::Redesigned));
}

void ItemCard::mapState(const kelta::State& store, Props& props) {
  if (!props.item) return;
  props.isWorn = avatar::isWorn(store, categoryAt(PageTable::Redesigned, props.place), *props.item);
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
  if (!props.item) return;
  if (props.item->type == ItemType::UserOutfit)
    return (void)thunks::EquipOutfit(service<Session>(), OutfitId(props.item->id));
  const kelta::State state = service<kelta::Store>().state();
  const AssetType kind = categoryAt(PageTable::Redesigned, props.place).assetType.value();
  const AssetId id(props.item->id);
  (props.isWorn ? reports::unequipAsset : reports::equipAsset)(state, service<Analytics>().EventStream, kind, id);
  dispatch(thunks::ToggleEquipAsset, kind, id, openEmoteSlot(state));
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
