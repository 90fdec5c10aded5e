#include "avatar/editor/RecommendedItems.h"

#include <algorithm>

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/grids/GridView.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double MARGIN = 15;
constexpr int COUNT = 6;
}  // namespace

void RecommendedItems::mapState(const kelta::State& store, Props& props) {
  const RecommendedFor kind = categoryAt(PageTable::Redesigned, props.place).recommendations.value();
  props.items = store[slices::RecommendedItems].get(kind);
  props.ownedCount = static_cast<std::size_t>(std::ranges::count_if(props.items, [&](const ItemId& item) {
    const Shared<CatalogItem> known = store[slices::CatalogItems].get(item);
    return known && known->isOwned;
  }));
  props.status = std::holds_alternative<AssetType>(kind)
                     ? thunks::GetRecommendedItems.GetFetchingStatus(store, std::get<AssetType>(kind))
                     : thunks::GetRecommendedBundles.GetFetchingStatus(store, std::get<BundleType>(kind));
}

Promise<Done> RecommendedItems::fetch() const {
  Session& session = service<Session>();
  const RecommendedFor kind = category().recommendations.value();
  if (const AssetType* const type = std::get_if<AssetType>(&kind)) return thunks::GetRecommendedItems(session, *type);
  return thunks::GetRecommendedBundles(session, std::get<BundleType>(kind));
}

void RecommendedItems::didMount() {
  const bool isDone = props.status == RetrievalStatus::Done && flags::GetFFlagAvatarEditorUpdateRecommendations();
  if (!isDone) run(fetch());
}

void RecommendedItems::didUpdate(const Props& previous, const NoState&) {
  const bool hasBought = props.items == previous.items && props.ownedCount > previous.ownedCount;
  if (hasBought) run(fetch());
}

void RecommendedItems::open(std::size_t index) const {
  const ItemId& item = props.items[index];
  const kelta::State state = service<kelta::Store>().state();
  if (state[slices::TryOn].item == item) return dispatch(thunks::CloseAllItemDetails);
  reports::clickCatalogItem(state, service<Analytics>().EventStream, reports::CardContext::AvatarEditorRecommendedItem,
                            item, static_cast<int>(index) + 1, COUNT);
  dispatch(thunks::OpenNewItemDetailsPage, item);
}

void RecommendedItems::shop() const {
  events::Stream stream = service<Analytics>().EventStream;
  dispatch(thunks::OpenCategory, stream, PageTable::Catalog, category().shop.value());
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::Catalog});
  reports::clickShopForMore(service<kelta::Store>().state(), stream);
}

Element RecommendedItems::renderCards() {
  const Vector2 size = CatalogCard::sizeIn(props.width - 2 * MARGIN);
  const auto card = [this, size](std::size_t index) -> Child {
    if (index >= props.items.size()) return {"", make<CatalogCard>({.size = size})};
    const ItemId& item = props.items[index];
    return {item.text(),
            make<CatalogCard>({.item = item, .size = size, .onActivated = [this, index] { open(index); }})};
  };
  const bool isComing = props.items.empty() && props.status == RetrievalStatus::Fetching;
  return make<widgets::GridView>({.count = isComing ? COUNT : props.items.size(),
                                  .renderItem = card,
                                  .itemSize = size,
                                  .gap = {CatalogCard::GAP, CatalogCard::GAP},
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

Element RecommendedItems::render() {
  const bool isNewer = flags::GetFFlagAvatarEditorUpdateRecommendations();
  const Attributes words = textLook(font().Header2, theme().TextEmphasis);
  const auto shop = [this] { this->shop(); };
  const Element title = TextLabel(
      {words, Text = text("Feature.Catalog.Label.Recommendations"), Size = {WHOLE, 24}, TextXAlignment = Align::Start});
  const Element link = ImageButton(
      {Size = {0, 24}, FitContent = Axis::X, Layout = Arrange::List, FillDirection = Axis::X, Gap = 6,
       VerticalAlignment = Align::Center, Activated = shop},
      {{"Words", TextLabel({words, Text = text("Feature.Avatar.Action.ShopForMore"), FitContent = Axis::XY})},
       {"Arrow", ImageLabel({Size = 14, Image = "UniApp/icons/GameDetails/navigation/pushRight_small",
                             ImageColor = theme().TextEmphasis})}});
  const Element button =
      ImageButton({Size = {WHOLE, 48}, buttonStroke(theme().SecondaryContent), Activated = shop},
                  {{"Words", TextLabel({words, Text = text("Feature.Avatar.Action.ShopForMore"), Size = WHOLE})}});
  return Column({BackgroundColor = theme().BackgroundContrast, Padding = {MARGIN, 24, MARGIN, MARGIN}, Gap = 10},
                {{"Head", isNewer ? title : link}, {"Items", renderCards()}, {"Shop", isNewer ? button : nothing}});
}

}  // namespace avatar
