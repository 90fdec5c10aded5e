#include "avatar/editor/ItemsList.h"

#include <algorithm>

#include "avatar/editor/ItemCard.h"
#include "avatar/editor/RecommendedItems.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/thunks.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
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

}  // namespace

void ItemsList::mapState(const kelta::State& store, Props& props) {
  props.things = Things::of(store, props.place);
  props.hasAvatar = store[slices::Avatar] != nullptr;
  props.isOnTop = tableOnTop(store) == PageTable::Redesigned;  // also below the details of a thing
  if (categoryAt(PageTable::Redesigned, props.place).type == PageType::Emotes) props.emoteSlot = openEmoteSlot(store);
}

void ItemsList::didMount() {
  if (props.things.isMissing()) run(fetch());
  putWornFirst();
}

void ItemsList::didUpdate(const Props& previous, const ItemsListState&) {
  if (props.isOnTop && !previous.isOnTop && props.things.isMissing()) run(fetch());
  if (!state.first || props.emoteSlot != previous.emoteSlot || (props.isOnTop && !previous.isOnTop)) putWornFirst();
}

Promise<Done> ItemsList::fetch() const { return thunks::FetchThings(service<Session>(), props.place); }

void ItemsList::putWornFirst() {
  if (props.things.status == RetrievalStatus::Done && props.hasAvatar)
    setState(&ItemsListState::first, props.things.worn);
}

Element ItemsList::render() {
  constexpr std::size_t PLACEHOLDERS = 30;
  return make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.things.status,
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
    if (!isLost(props.things.lost, item)) items.emplace_back(item);
  }
  const std::size_t firstCount = items.size();
  for (const ItemId& item : props.things.items) {
    const auto end = items.begin() + static_cast<std::ptrdiff_t>(firstCount);
    if (std::find(items.begin(), end, item) == end) items.emplace_back(item);
  }
  const bool isEmpty = items.empty() && !props.things.hasMore;
  const bool hasShop = !props.things.hasMore && category().recommendations && flags::IsUniCatalogPageEnabled();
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
       .hasMoreRows = props.things.hasMore,
       .marksEnd = false});
}

Element ItemsList::renderCards(const std::vector<std::optional<ItemId>>& items) {
  const double side = uikivo::makeCustomMetricsGetter(4, 140)(props.width - 2 * LIST_MARGIN, LIST_GAP).itemWidth;
  const std::size_t before = category().costumes && !props.things.items.empty() ? 1 : 0;
  const auto card = [this, items, side, before](std::size_t index) -> Child {
    if (index < before) return {"Save", SaveTile()};
    const std::optional<ItemId>& item = items[index - before];
    const bool isWorn = item && props.things.isWorn(*item);
    return {item ? item->text() : "",
            make<ItemCard>({.place = props.place, .item = item, .side = side, .isWorn = isWorn})};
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
