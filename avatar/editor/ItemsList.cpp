#include "avatar/editor/ItemsList.h"

#include <algorithm>

#include "avatar/editor/ItemCard.h"
#include "avatar/editor/RecommendedItems.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/thunks.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double LIST_MARGIN = 15, LIST_GAP = 10;

template <class Id>
void read(const Shared<Owned<Id>>& list, ItemType type, RetrievalStatus status, ItemsListProps& props) {
  props.status = list && list->isLoaded() ? RetrievalStatus::Done : status;
  if (!list) return;
  for (const Id& id : list->ids) props.owned.emplace_back(type, id);
  props.hasMore = !list->next.isAtEnd();
}

std::vector<ItemId> wornOf(const kelta::State& state, const Category& category, const std::vector<ItemId>& owned) {
  const Avatar& avatar = *state[slices::Avatar];
  std::vector<ItemId> items;
  if (category.type == PageType::Emotes) {
    const auto emote = avatar.emotes->find(openEmoteSlot(state));
    if (emote != avatar.emotes->end()) items.emplace_back(emote->second);
  } else if (category.assetType) {
    const auto worn = avatar.worn->find(*category.assetType);
    if (worn != avatar.worn->end()) items.assign(worn->second.begin(), worn->second.end());
  } else {
    const auto worn = std::ranges::find_if(owned, [&](const ItemId& item) { return isWorn(state, category, item); });
    if (worn != owned.end()) items.push_back(*worn);
  }
  return items;
}

}  // namespace

void ItemsList::mapState(const kelta::State& store, Props& props) {
  const Category& category = categoryAt(PageTable::Redesigned, props.place);
  if (category.costumes) {
    read(store[slices::OwnedOutfits].get(*category.costumes), ItemType::UserOutfit,
         thunks::GetUserOutfits.GetFetchingStatus(store, *category.costumes), props);
  } else if (category.assetType) {
    read(store[slices::OwnedAssets].get(*category.assetType), ItemType::Asset,
         thunks::GetUserInventory.GetFetchingStatus(store, *category.assetType), props);
  }
  props.hasAvatar = store[slices::Avatar] != nullptr;
  props.isOnTop = getCurrentPage(store).name == AppPage::AvatarEditor;
  props.lost = store[slices::LostAssets];
  if (category.type == PageType::Emotes) props.emoteSlot = openEmoteSlot(store);
}

void ItemsList::didMount() {
  if (props.status == RetrievalStatus::NotStarted || props.status == RetrievalStatus::Failed) run(fetch());
  putWornFirst();
}

void ItemsList::didUpdate(const Props& previous, const ItemsListState&) {
  if (!state.first || props.emoteSlot != previous.emoteSlot || (props.isOnTop && !previous.isOnTop)) putWornFirst();
}

Promise<Done> ItemsList::fetch() const {
  Session& session = service<Session>();
  if (category().costumes) return thunks::GetUserOutfits(session, *category().costumes);
  return thunks::GetUserInventory(session, category().assetType.value());
}

void ItemsList::putWornFirst() {
  if (props.status != RetrievalStatus::Done || !props.hasAvatar) return;
  setState(&ItemsListState::first, wornOf(service<kelta::Store>().state(), category(), props.owned));
}

Element ItemsList::render() {
  constexpr std::size_t PLACEHOLDERS = 30;
  return make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.status,
       .renderOnLoaded = [this] { return renderItems(); },
       .renderOnLoading =
           [this] {
             const std::vector<std::optional<ItemId>> coming(PLACEHOLDERS);
             return Frame({Size = WHOLE, Padding = LIST_MARGIN}, {{"Coming", renderCards(coming)}});
           },
       .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
       .onRetry = [this] { return fetch(); },
       .debugName = "Editor"});
}

Element ItemsList::renderItems() {
  std::vector<std::optional<ItemId>> items;
  for (const ItemId& item : state.first.value_or(std::vector<ItemId>())) {
    if (!isLost(props.lost, item)) items.emplace_back(item);
  }
  const std::size_t firstCount = items.size();
  for (const ItemId& item : props.owned) {
    const auto end = items.begin() + static_cast<std::ptrdiff_t>(firstCount);
    if (std::find(items.begin(), end, item) == end) items.emplace_back(item);
  }
  const bool isEmpty = items.empty() && !props.hasMore;
  const bool hasShop = !props.hasMore && category().recommendations && flags::IsUniCatalogPageEnabled();
  const Element list = Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {LIST_MARGIN, 0}},
                             {{"Items", isEmpty ? renderNone() : renderCards(items)}});
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.parentAppPage = AppPage::AvatarEditor,
                 .attributes = {Padding = {0, LIST_MARGIN, 0, hasShop ? 0 : LIST_MARGIN}, Gap = 24},
                 .children = {{"List", list},
                              {"Recommended", hasShop
                                                  ? make<RecommendedItems>({.place = props.place, .width = props.width})
                                                  : nothing}}},
       .onLoadMore = [this] { return fetch(); },
       .hasMoreRows = props.hasMore,
       .marksEnd = false});
}

Element ItemsList::renderCards(const std::vector<std::optional<ItemId>>& items) {
  const double side = uikivo::makeCustomMetricsGetter(4, 140)(props.width - 2 * LIST_MARGIN, LIST_GAP).itemWidth;
  const std::size_t before = category().costumes && !props.owned.empty() ? 1 : 0;
  const auto card = [place = props.place, items, side, before](std::size_t index) {
    return index < before ? SaveTile() : make<ItemCard>({.place = place, .item = items[index - before], .side = side});
  };
  return make<widgets::GridView>({.count = items.size() + before,
                                  .renderItem = card,
                                  .itemSize = {side, side},
                                  .gap = {LIST_GAP, LIST_GAP},
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

Element ItemsList::renderNone() {
  const std::string& name = category().emptyText.empty() ? category().title : category().emptyText;
  return TextLabel({textLook(font().Header2, theme().TextDefault), TextWrap = true, Size = {WHOLE, 0},
                    FitContent = Axis::Y, Padding = {0, 9, 0, 24},
                    Text = text("Feature.Avatar.Label.NoItems", {{"itemType", text(name)}})});
}

}  // namespace avatar
