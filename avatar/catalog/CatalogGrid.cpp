#include "avatar/catalog/CatalogGrid.h"

#include "avatar/pages/reports.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/slices.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/grids/ItemTile.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/Shimmer.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double MARGIN = 15, GAP = 10, PRICE = 24;
constexpr int PAGE = 30;
}  // namespace

void CatalogCard::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.isTriedOn = store[slices::TryOn].item == props.item;
}

Element CatalogCard::renderPrice() {
  if (!props.known) return widgets::ShimmerPanel({Size = {0.6 * WHOLE, 16}});
  const std::optional<double> price = props.known->shownPrice();
  const auto words = [&](const std::string& label) {
    return TextLabel({textLook(font().SubHeader1, theme().SecondaryContent), Text = label, FitContent = Axis::XY});
  };
  if (!price) return words(text("Feature.Catalog.LabelOffSale"));
  if (*price == 0) return words(text("Feature.Catalog.LabelFree"));
  const std::string number =
      NumberLocalization::localize(std::to_string(std::llround(*price)), localization().GetLocale());
  return Row({Size = {WHOLE, PRICE}, Gap = 4, VerticalAlignment = Align::Center},
             {{"Sign", ImageLabel({Size = 16, Image = "UniApp/icons/tokka-hex", ImageColor = theme().IconEmphasis})},
              {"Number", words(number)}});
}

Element CatalogCard::render() {
  const std::string badge = !props.known             ? ""
                            : props.known->isReduced ? text("Feature.Catalog.Label.Sale")
                            : props.known->isNew     ? text("Feature.Catalog.Label.New")
                                                     : "";
  const Color& ground = props.known && props.known->isReduced ? theme().Alert : theme().SystemPrimaryDefault;
  const Element mark = TextLabel({textLook(font().Footer, theme().SystemPrimaryContent), Text = badge, Position = 4,
                                  FitContent = Axis::XY, Padding = {6, 2}, BackgroundColor = ground});
  const Element frame = ImageLabel({Size = props.size.x, buttonStroke(theme().Success)});
  return Frame({Size = {props.size.x, props.size.y}},
               {{"Tile", make<widgets::ItemTile>({.thumbnail = pictureOf(props.item, 150),
                                                  .name = props.known ? std::optional(props.known->name) : std::nullopt,
                                                  .footer = renderPrice(),
                                                  .onActivated = [this] { props.onActivated(); },
                                                  .size = props.size})},
                {"Badge", badge.empty() ? nothing : mark},
                {"TriedOn", props.isTriedOn ? frame : nothing}});
}

void CatalogGrid::mapState(const kelta::State& store, Props& props) {
  props.content = store[slices::CatalogLists].get(props.list);
}

void CatalogGrid::didMount() {
  if ((!props.content || props.content->items.empty()) && props.status != RetrievalStatus::Fetching)
    run(props.onFetch());
}

void CatalogGrid::open(std::size_t index) {
  const ItemId item = props.content->items[index];
  const kelta::State state = service<kelta::Store>().state();
  if (state[slices::TryOn].item == item) return dispatch(thunks::CloseAllItemDetails);
  reports::clickCatalogItem(state, service<Analytics>().EventStream, reports::CardContext::Catalog, item,
                            static_cast<int>(index) + 1, PAGE);
  dispatch(thunks::OpenNewItemDetailsPage, item);
}

Element CatalogGrid::render() {
  const bool hasItems = props.content && !props.content->items.empty();
  return make<widgets::LoadingStateWrapper>({.dataStatus = hasItems ? RetrievalStatus::Done : props.status,
                                             .renderOnLoaded = [this] { return renderItems(); },
                                             .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                             .onRetry = [this] { return props.onFetch(); },
                                             .debugName = "Catalog"});
}

Element CatalogGrid::renderItems() {
  if (!props.content || props.content->items.empty()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.Catalog.Response.NoItemsFound"),
                      TextWrap = true, Size = WHOLE, Padding = {24, 0}});
  }
  const double width = uikivo::makeCustomMetricsGetter(3, 110)(props.width - 2 * MARGIN, GAP).itemWidth;
  const Vector2 size = {width, widgets::heightOfItemTile(width, PRICE)};
  const Element grid = make<widgets::GridView>(
      {.count = props.content->items.size(),
       .renderItem =
           [this, size](std::size_t index) {
             return make<CatalogCard>(
                 {.item = props.content->items[index], .size = size, .onActivated = [this, index] { open(index); }});
           },
       .itemSize = size,
       .gap = {GAP, GAP},
       .attributes = {HorizontalAlignment = Align::Start}});
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.parentAppPage = AppPage::Catalog, .attributes = {Padding = MARGIN}, .children = {{"Items", grid}}},
       .onLoadMore = [this] { return props.onFetch(); },
       .hasMoreRows = !props.content->next.isAtEnd()});
}

}  // namespace avatar
