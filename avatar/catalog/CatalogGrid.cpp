#include "avatar/catalog/CatalogGrid.h"

#include "avatar/catalog/AnimationTabs.h"
#include "avatar/pages/reports.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/slices.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "common/toasts/thunks.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/grids/ItemTile.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/Shimmer.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double GRID_MARGIN = 15, SEARCH_MARGIN = 10;
constexpr int PAGE = 30;
}  // namespace

Vector2 CatalogCard::sizeIn(double width) {
  const double side = uikivo::getSmallMetrics(width, GAP).itemWidth;
  const double footer = side < 100 ? 30 : side < 148 ? 36 : 42;
  return {side, widgets::heightOfItemTile(side, footer)};
}

void CatalogCard::mapState(const kelta::State& store, Props& props) {
  if (!props.item) return;
  props.known = store[slices::CatalogItems].get(*props.item);
  props.isTriedOn = store[slices::TryOn].item == props.item;
}

Element CatalogCard::renderPrice() {
  constexpr double GAP = 4;
  const Attributes look = fittingLook(font().SubHeader1, theme().SecondaryContent);
  const double line = *look.get(TextSize);
  if (!props.known) return widgets::ShimmerPanel({Size = {0.8 * WHOLE, line}});
  const std::optional<double> price = props.known->shownPrice();
  const auto words = [&](const std::string& label, double beside = 0) {
    return TextLabel(
        {look, MinTextSize = 10, Text = label, Size = {WHOLE - beside, line}, TextXAlignment = Align::Start});
  };
  if (!price) return words(text("Feature.Catalog.LabelOffSale"));
  if (*price == 0) return words(text("Feature.Catalog.LabelFree"));
  const std::string number = NumberLocalization::localize(*price, localization().GetLocale());
  return Row({Size = WHOLE, Gap = GAP},
             {{"Sign", ImageLabel({Size = line, Image = "UniApp/icons/tokka-hex", ImageColor = theme().IconEmphasis})},
              {"Number", words(number, line + GAP)}});
}

Element CatalogCard::render() {
  using widgets::TileRestriction, widgets::TileStatus;
  const bool isDancing = props.isTriedOn && props.known && props.known->bundleType == BundleType::AvatarAnimations;
  widgets::ItemTileProps tile = {.footer = props.hasPrice ? renderPrice() : nothing,
                                 .isBundle = props.item && props.item->type == ItemType::Bundle,
                                 .isSelected = props.isTriedOn,
                                 .onActivated = [this] { props.onActivated(); },
                                 .size = props.size};
  if (props.item) tile.thumbnail = pictureOf(*props.item, 150);
  if (props.known) {
    const CatalogItem& item = *props.known;
    tile.name = item.name;
    if (isDancing)
      tile.status = std::nullopt;  // its place is taken
    else if (item.isReduced)
      tile.status = TileStatus{text("Feature.Catalog.Label.Sale"), true};
    else if (item.isNew)
      tile.status = TileStatus{text("Feature.Catalog.Label.New")};
    if (item.isLimitedUnique)
      tile.restriction = TileRestriction::LimitedUnique;
    else if (item.isLimited)
      tile.restriction = TileRestriction::Limited;
  }
  return Frame({Size = {props.size.x, props.size.y}},
               {{"Tile", make<widgets::ItemTile>(std::move(tile))},
                {"Animations", isDancing ? make<AnimationTabs>({.bundle = props.item->id}) : nothing}});
}

void CatalogGrid::mapState(const kelta::State& store, Props& props) {
  props.content = store[slices::CatalogLists].get(props.list);
  props.isOnTop = getCurrentPage(store).name == AppPage::Catalog;
}

void CatalogGrid::didMount() {
  if (props.status == RetrievalStatus::Fetching) return;  // a later page would pass for the first one
  if (thunks::RenewCatalogList(service<kelta::Store>(), props.list) || !hasItems()) run(props.onFetch());
}

void CatalogGrid::didUpdate(const Props& previous, const NoState&) {
  if (props.isOnTop && !previous.isOnTop && !hasItems()) run(props.onFetch());  // it has failed
}

void CatalogGrid::open(std::size_t index) {
  const ItemId item = props.content->items[index];
  const kelta::State state = service<kelta::Store>().state();
  if (state[slices::TryOn].item == item) return dispatch(thunks::CloseAllItemDetails);
  const auto report = [&] {  // with the word that was searched for, while its page is open
    reports::clickCatalogItem(service<kelta::Store>().state(), service<Analytics>().EventStream,
                              reports::CardContext::Catalog, item, static_cast<int>(index) + 1, PAGE);
  };
  const bool isReportedFirst = flags::GetFFlagUniCatalogFixSearchParameterAnalytics();
  if (isReportedFirst) report();
  dispatch(thunks::OpenNewItemDetailsPage, item);
  if (!isReportedFirst) report();
}

Element CatalogGrid::render() {
  return make<widgets::LoadingStateWrapper>(
      {.dataStatus = hasItems() ? RetrievalStatus::Done : props.status,
       .renderOnLoaded = [this] { return renderItems(); },
       .renderOnLoading =
           [this] {
             return Frame({Size = WHOLE, Padding = GRID_MARGIN}, {{"Coming", renderCards(PAGE)}});
           },
       .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
       .onRetry = [this] { return props.onFetch(); },
       .debugName = "Catalog"});
}

Element CatalogGrid::renderItems() {
  if (!hasItems()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.Catalog.Response.NoItemsFound"),
                      TextWrap = true, Size = WHOLE, Padding = {24, SEARCH_MARGIN}, TextYAlignment = Align::Start});
  }
  const bool isSearch = !props.content->keyword.empty();
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.parentAppPage = AppPage::Catalog,
                 .attributes = {Padding = {GRID_MARGIN, isSearch ? SEARCH_MARGIN : GRID_MARGIN, GRID_MARGIN,
                                           GRID_MARGIN},
                                Gap = 12},
                 .children = {{"Header", isSearch ? renderKeyword() : nothing},
                              {"Items", renderCards(props.content->items.size())}}},
       .onLoadMore = [this] { return dispatch(thunks::FetchDataWithErrorToasts<Done>, props.onFetch()); },
       .hasMoreRows = !props.content->next.isAtEnd()});
}

Element CatalogGrid::renderKeyword() {
  const Attributes plain = {textLook(font().Body, theme().TextEmphasis), TextXAlignment = Align::Start};
  const std::string label = text("Feature.GamePage.LabelShowingResultsFor") + " ";
  const double width = TextUtility::GetTextWidth(label, *plain.get(Font), *plain.get(TextSize));
  return Frame(
      {Size = {WHOLE, 20}},
      {{"Label", TextLabel({plain, Text = label, Size = {width, WHOLE}})},
       {"Keyword", TextLabel({plain, textLook(font().Header2, theme().TextEmphasis), TextEllipsis = true,
                              Text = props.content->keyword, Position = {width, 0}, Size = {WHOLE - width, WHOLE}})}});
}

// Those that the list does not have yet are placeholders.
Element CatalogGrid::renderCards(std::size_t count) {
  const Vector2 size = CatalogCard::sizeIn(props.width - 2 * GRID_MARGIN);
  const auto card = [this, size](std::size_t index) -> Child {
    if (!props.content || index >= props.content->items.size()) return {"", make<CatalogCard>({.size = size})};
    const ItemId& item = props.content->items[index];
    return {item.text(),
            make<CatalogCard>({.item = item, .size = size, .onActivated = [this, index] { open(index); }})};
  };
  return make<widgets::GridView>({.count = count,
                                  .renderItem = card,
                                  .itemSize = size,
                                  .gap = {CatalogCard::GAP, CatalogCard::GAP},
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

}  // namespace avatar
