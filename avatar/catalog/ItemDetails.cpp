#include "avatar/catalog/ItemDetails.h"

#include <algorithm>

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/catalog/ItemMenu.h"
#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/trading/BuyButton.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "base/Text.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/Line.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/sheets/PeekView.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double MARGIN = 20, NAME = 36, BAR = NAME + BuyButton::HEIGHT + MARGIN, MORE = BuyButton::HEIGHT + 10;
}

void ItemDetails::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.status = thunks::FetchItemData.GetFetchingStatus(store, props.item);
  const PageInfo& top = getCurrentPage(store);
  const auto lowest = std::ranges::find(*currentRoute(store), AppPage::ItemDetails, &PageInfo::name);
  props.isAboveOthers = lowest != currentRoute(store)->end() && lowest->detail != props.item.text();
  props.isOnTop = top.name == AppPage::ItemDetails && top.detail == props.item.text();
  props.isTriedOn = store[slices::TryOn].item == props.item;
  const auto table = tableOnTop(store);
  props.isFullView = table && store[slices::AvatarPages].get(*table).isFullView;
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void ItemDetails::didMount() {
  (void)thunks::FetchItemData(service<Session>(), props.item);
  fetchRecommendations();
  tryOn();
}

void ItemDetails::fetchRecommendations() {
  if (props.item.type == ItemType::Bundle || (props.known && props.known->assetType))
    (void)thunks::GetRecommendations(service<Session>(), props.item);
}

void ItemDetails::didUpdate(const Props& previous, const NoState&) {
  if (props.isOnTop && !previous.isOnTop) tryOn();
  const auto kind = [](const Props& then) { return then.known ? then.known->assetType : std::nullopt; };
  if (kind(props) && !kind(previous)) fetchRecommendations();
}

void ItemDetails::willUnmount() {
  if (service<kelta::Store>().state()[slices::TryOn].item == props.item) dispatch(actions::ClearSelectedItem{});
}

void ItemDetails::tryOn() {
  if (props.isOnTop && !props.isTriedOn) (void)thunks::TryOn(service<Session>(), props.item);
}

void ItemDetails::follow(PeekViewState now) {
  const bool isClosed = now == PeekViewState::Closed || now == PeekViewState::Hidden;
  if (isClosed || now == PeekViewState::Full)
    events::CatalogEvents::Details(service<Analytics>().EventStream, props.item.id, toText(props.item.type), !isClosed);
  if (!isClosed) return;
  dispatch(actions::ClearSelectedItem{});
  dispatch(thunks::CloseAllItemDetails);
}

Element ItemDetails::render() {
  const bool isUpright = orientationOf(props.screen) == DeviceOrientationMode::Portrait;
  const double width = isUpright ? props.screen.x : 0.4 * props.screen.x;
  const Attributes place = {Position = {isUpright ? Length(0) : 0.6 * WHOLE, props.topBarHeight},
                            Size = {width, WHOLE - props.topBarHeight}};
  const std::string name = props.known ? props.known->name : "";
  const Element bar = Frame(
      {Size = {WHOLE, BAR}, BackgroundColor = theme().BackgroundDefault, Padding = {MARGIN, 0}},
      {{"Name", TextLabel({fittingLook(font().Header1, theme().TextEmphasis), Text = name, Size = {WHOLE, NAME},
                           TextXAlignment = Align::Start, MinTextSize = 12, TextEllipsis = true})},
       {"Buy", Frame({Position = {MORE, NAME}, Size = {WHOLE - MORE, BuyButton::HEIGHT}},
                     {{"Button", make<BuyButton>({.item = props.item})}})},
       {"More",
        Frame({Position = {0, NAME}, Size = BuyButton::HEIGHT}, {{"Button", make<ItemMenu>({.item = props.item})}})}});
  const Element facts = make<widgets::LoadingStateWrapper>(
      {.dataStatus = props.known ? RetrievalStatus::Done : props.status,
       .renderOnLoaded = [this, width] { return renderFacts(width); },
       .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
       .onRetry = [this] { return thunks::FetchItemData(service<Session>(), props.item); },
       .debugName = "ItemDetails"});
  const bool isOpen = props.isAboveOthers || props.isLinked;
  const Element sheet =
      make<widgets::PeekView>({.briefViewContentHeight = BAR,
                               .bottomDockedContainerHeight = BAR,
                               .bottomDockedContainerContent = bar,
                               .mountAsFullView = isOpen,
                               .mountAnimation = !isOpen,
                               .canDragFullViewToBrief = true,
                               .viewStateChanged = [this](PeekViewState now, PeekViewState) { follow(now); },
                               .children = {{"Facts", facts}}});
  return Frame({Size = WHOLE, Visible = !props.isFullView},
               {{"Place", Frame({place, ClipsDescendants = true}, {{"Sheet", sheet}})}});
}

Element ItemDetails::renderFacts(double width) {
  const CatalogItem& item = *props.known;
  const double side = std::max(width * 9 / 16, 0.0);
  const auto row = [](const char* label, const std::string& value) {
    return Frame(
        {Size = {WHOLE, 44}},
        {{"Label", TextLabel({textLook(font().Body, theme().TextDefault), Text = text(label), Size = WHOLE,
                              TextXAlignment = Align::Start})},
         {"Value", TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = value, Position = {0.4 * WHOLE, 0},
                              Size = {0.6 * WHOLE, WHOLE}, TextEllipsis = true, TextXAlignment = Align::End})},
         {"Line", widgets::Line({At = {0, WHOLE}, Size = {WHOLE, 1}})}});
  };
  const auto count = [](std::int64_t number) {
    return NumberLocalization::localize(std::to_string(number), localization().GetLocale());
  };
  const Element description =
      TextLabel({textLook(font().Body, theme().TextDefault), Text = item.description, TextWrap = true,
                 Size = {WHOLE, 0}, FitContent = Axis::Y, TextXAlignment = Align::Start});
  const Element picture = make<widgets::LoadableImage>(
      {.image = pictureOf(props.item, 420), .useShimmerAnimationWhileLoading = true, .attributes = {Size = side}});
  return Column(
      {Gap = 16, Padding = {MARGIN, 12, MARGIN, BAR}},
      {{"Picture", Row({Size = {WHOLE, side}, HorizontalAlignment = Align::Center}, {{"Image", picture}})},
       {"Description", item.description.empty() ? nothing : description},
       {"Rows", Column({}, {{"Creator", row("Feature.Catalog.Label.Filter.Creator", item.creator.name)},
                            {"Genre", item.genres.empty()
                                          ? nothing
                                          : row("Feature.Catalog.Label.Filter.Genre", joined(item.genres, ", "))},
                            {"Favorites", row("Feature.Catalog.Label.Favorites", count(item.favoriteCount))},
                            {"Purchases", row("Feature.Catalog.Label.Purchases", count(item.purchaseCount))}})},
       {"Recommended",
        item.recommended && !item.recommended->empty() ? renderRecommended(width - 2 * MARGIN) : nothing}});
}

Element ItemDetails::renderRecommended(double width) {
  const std::vector<ItemId>& items = *props.known->recommended;
  const Vector2 size = CatalogCard::sizeIn(width);
  const auto open = [this, items](std::size_t index) {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ItemDetails, .detail = items[index].text()});
    reports::clickCatalogItem(service<kelta::Store>().state(), service<Analytics>().EventStream,
                              reports::CardContext::ItemDetailsRecommendedItem, items[index],
                              static_cast<int>(index) + 1, static_cast<int>(items.size()));
  };
  const auto card = [items, size, open](std::size_t index) {
    return make<CatalogCard>({.item = items[index], .size = size, .onActivated = [open, index] { open(index); }});
  };
  return Column(
      {Gap = 12},
      {{"Title", TextLabel({textLook(font().Header1, theme().TextEmphasis), Size = {WHOLE, 30},
                            Text = text("Feature.Catalog.Label.Recommendations"), TextXAlignment = Align::Start})},
       {"Items", make<widgets::GridView>({.count = items.size(),
                                          .renderItem = card,
                                          .itemSize = size,
                                          .gap = {CatalogCard::GAP, CatalogCard::GAP},
                                          .attributes = {HorizontalAlignment = Align::Start}})}});
}

}  // namespace avatar
