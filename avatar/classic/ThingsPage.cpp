#include "avatar/classic/ThingsPage.h"

#include "avatar/classic/ThingCard.h"
#include "avatar/classic/ThingMenu.h"
#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/cardPicture.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 12, GAP = 8;

template <class Id>
void read(const Shared<Owned<Id>>& owned, ItemType type, ThingsPageProps& props) {
  if (!owned) return;
  for (const Id& id : owned->ids) props.items.emplace_back(type, id);
  props.hasMore = !owned->next.isAtEnd();
  props.status = RetrievalStatus::Done;
}

std::optional<AssetType> kindOf(const kelta::State& state, const ItemId& item) {
  const Shared<CatalogItem> known = state[slices::CatalogItems].get(item);
  return known ? known->assetType : std::nullopt;
}

}  // namespace

void ThingsPage::mapState(const kelta::State& store, Props& props) {
  const Category& category = categoryAt(PageTable::Classic, props.place);
  const Shared<avatar::Avatar> avatar = store[slices::Avatar];
  if (avatar) {
    for (const AssetId& id : allOf(*avatar->worn)) props.worn.emplace(id);
    if (const auto emote = avatar->emotes->find(openEmoteSlot(store)); emote != avatar->emotes->end())
      props.worn.emplace(emote->second);
  }
  switch (category.type) {
    case PageType::CurrentlyWearing:
      props.items.assign(props.worn.begin(), props.worn.end());
      props.status = avatar ? RetrievalStatus::Done : RetrievalStatus::Fetching;
      break;
    case PageType::RecentAll:
      for (const AssetId& id : store[slices::RecentItems]) props.items.emplace_back(id);
      props.status = thunks::GetRecentItems.GetFetchingStatus(store);
      break;
    case PageType::Costumes:
      props.status = thunks::GetUserOutfits.GetFetchingStatus(store, *category.costumes);
      read(store[slices::OwnedOutfits].get(*category.costumes), ItemType::UserOutfit, props);
      if (avatar) {
        for (const ItemId& item : props.items) {
          const Shared<Outfit> outfit = store[slices::Outfits].get(OutfitId(item.id));
          if (outfit && isWearing(*avatar, *outfit, EditorRules::of(Editor::Classic))) props.worn.insert(item);
        }
      }
      break;
    default:
      if (!category.assetType) break;
      props.status = thunks::GetUserInventory.GetFetchingStatus(store, *category.assetType);
      read(store[slices::OwnedAssets].get(*category.assetType), ItemType::Asset, props);
  }
}

void ThingsPage::didMount() {
  if (props.status == RetrievalStatus::NotStarted || props.status == RetrievalStatus::Failed) run(fetch());
}

Promise<Done> ThingsPage::fetch() const {
  Session& session = service<Session>();
  const Category& shown = category();
  if (shown.type == PageType::CurrentlyWearing) return thunks::GetAvatarData(session);
  if (shown.type == PageType::RecentAll) return thunks::GetRecentItems(session);
  if (shown.type == PageType::Costumes) return thunks::GetUserOutfits(session, *shown.costumes);
  return shown.assetType ? thunks::GetUserInventory(session, *shown.assetType) : Promise<Done>();
}

void ThingsPage::activate(const ItemId& item) const {
  if (item.type == ItemType::UserOutfit) return dispatch(thunks::EquipOutfit, OutfitId(item.id));
  const kelta::State state = service<kelta::Store>().state();
  const std::optional<AssetType> kind = category().assetType ? category().assetType : kindOf(state, item);
  if (!kind) return;  // nobody has told yet what it is
  const auto report = props.worn.contains(item) ? reports::unequipAsset : reports::equipAsset;
  dispatch(thunks::ToggleEquipAsset, *kind, AssetId(item.id), openEmoteSlot(state));
  report(state, service<Analytics>().EventStream, *kind, AssetId(item.id));
}

Element ThingsPage::render() {
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = [this] { return renderCards(); },
                                             .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                             .onRetry = [this] { return fetch(); },
                                             .debugName = "ClassicEditor"});
}

Element ThingsPage::renderCards() {
  const std::string& none = category().emptyText;
  if (props.items.empty() && !props.hasMore) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = none.empty() ? "" : text(none), TextWrap = true,
                      Size = WHOLE, Padding = {24, 0}});
  }
  const double side = uikivo::makeCustomMetricsGetter(4, 84)(props.width - 2 * MARGIN, GAP).itemWidth;
  const auto card = [this](std::size_t index) {
    const ItemId item = props.items[index];
    Callback<void(const Object&)> openMenu;
    if (item.type == ItemType::Asset) {
      openMenu = [this, item](const Object& held) {
        setState(&ThingsPageState::menu, HeldThing{item, widgets::anchorAt(held)});
      };
    }
    return make<ThingCard>({.picture = cardPicture(item),
                            .isWorn = props.worn.contains(item),
                            .onActivated = [this, item] { activate(item); },
                            .onHeld = openMenu});
  };
  const Element grid = make<widgets::GridView>({.count = props.items.size(),
                                                .renderItem = card,
                                                .itemSize = {side, side},
                                                .gap = {GAP, GAP},
                                                .attributes = {HorizontalAlignment = Align::Start}});
  const Element list = make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.attributes = {Padding = MARGIN}, .children = {{"Things", grid}}},
       .onLoadMore = [this] { return fetch(); },
       .hasMoreRows = props.hasMore,
       .marksEnd = false});
  const auto toggle = [this] { activate(state.menu->item); };
  const auto close = [this] { setState(&ThingsPageState::menu, std::nullopt); };
  return Frame({Size = WHOLE}, {{"List", list},
                                {"Menu", state.menu ? make<ThingMenu>({.held = *state.menu,
                                                                       .isWorn = props.worn.contains(state.menu->item),
                                                                       .onToggle = toggle,
                                                                       .onClose = close})
                                                    : nothing}});
}

}  // namespace avatar
