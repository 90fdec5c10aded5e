#include "avatar/catalog/ItemFacts.h"

#include <algorithm>

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/pages/Category.h"
#include "avatar/pages/reports.h"
#include "base/Text.h"
#include "common/analytics/Analytics.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/http/SitePages.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "widgets/frames/Line.h"
#include "widgets/frames/PrimaryStatWidget.h"
#include "widgets/grids/GridView.h"
#include "widgets/grids/ItemTile.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/pictures/Shimmer.h"
#include "widgets/texts/SectionHeader.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 24, ROW = 53;
constexpr std::size_t CARDS = 6;  // as many recommendations are asked for

struct Row {
  const char* label;
  std::string value;
  Callback<void()> onActivated = {};  // of a link
};

Element renderRow(const Row& row, double width, bool isLast) {
  constexpr double ARROW = 14, BEFORE_ARROW = 11;
  const bool isLink = bool(row.onActivated);
  const double beside = isLink ? ARROW + BEFORE_ARROW : 0;
  const std::string label = text(row.label);
  const Attributes plain = fittingLook(font().Body, theme().TextDefault);
  const double needed = TextUtility::GetTextWidth(label, *plain.get(Font), *plain.get(TextSize)) + BEFORE_ARROW;
  const double named = std::min(needed, 0.65 * width);
  const Attributes value = isLink ? fittingLook(font().Header2, theme().TextEmphasis) : plain;
  const Element arrow =
      ImageLabel({Size = ARROW, At = {WHOLE, HALF}, Image = "UniApp/icons/GameDetails/navigation/pushRight_small",
                  ImageColor = theme().TextEmphasis});
  return ImageButton({Size = {WHOLE, ROW}, PressTint = isLink, Active = isLink, Activated = row.onActivated},
                     {{"Label", TextLabel({plain, Text = label, Size = {named, WHOLE}, TextXAlignment = Align::Start})},
                      {"Value", TextLabel({value, Text = row.value, Position = {named, 0},
                                           Size = {WHOLE - (named + beside), WHOLE}, TextXAlignment = Align::End})},
                      {"Arrow", isLink ? arrow : nothing},
                      {"Line", isLast ? nothing : widgets::Line({At = {0, WHOLE}, Size = {WHOLE, 1}})}});
}

std::string typeOf(const CatalogItem& item) {
  if (item.id.type == ItemType::Bundle) return text("Feature.Catalog.Label.Bundle");
  const auto place = item.assetType ? placeOf(PageTable::Redesigned, *item.assetType) : std::nullopt;
  if (!place) return "";
  const std::string category = text(categoryAt(PageTable::Redesigned, {place->category, 0}).title);
  return place->tab == 0 ? category : category + " | " + text(categoryAt(PageTable::Redesigned, *place).title);
}

std::string written(double number) { return NumberLocalization::localize(number, localization().GetLocale()); }

}  // namespace

void ItemFacts::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
}

void ItemFacts::load(const Shared<CatalogItem>& before) {
  const bool isBundle = props.item.type == ItemType::Bundle;
  const auto hasKind = [=](const Shared<CatalogItem>& item) { return item && (isBundle || item->assetType); };
  const auto isResold = [=](const Shared<CatalogItem>& item) { return item && !isBundle && item->isResellable(); };
  if (hasKind(props.known) && !hasKind(before)) (void)thunks::GetRecommendations(service<Session>(), props.item);
  if (isResold(props.known) && !isResold(before))
    (void)thunks::FetchAssetResaleData(service<Session>(), AssetId(props.item.id));
}

void ItemFacts::open(std::size_t recommended) {
  const std::vector<ItemId>& items = *props.known->recommended;
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ItemDetails, .detail = items[recommended].text()});
  reports::clickCatalogItem(service<kelta::Store>().state(), service<Analytics>().EventStream,
                            reports::CardContext::ItemDetailsRecommendedItem, items[recommended],
                            static_cast<int>(recommended) + 1, CARDS);
}

Element ItemFacts::renderPicture() {
  const double side = std::max(props.width * 9 / 16, 0.0);
  const Element picture = make<widgets::LoadableImage>({.image = pictureOf(props.item, 420),
                                                        .useShimmerAnimationWhileLoading = true,
                                                        .attributes = {Size = side, At = HALF}});
  return Frame({Size = {WHOLE, side}}, {{"Band", Frame({Size = {WHOLE + 2 * MARGIN, WHOLE}, Position = {-MARGIN, 0},
                                                        BackgroundColor = theme().BackgroundMuted})},
                                        {"Image", picture}});
}

// Placeholders stand for things that nobody has told yet.
Element ItemFacts::renderCards(const std::optional<std::vector<ItemId>>& items,
                               const Callback<void(std::size_t)>& onActivated) {
  // Without a price, which not every reply tells.
  const double width = CatalogCard::sizeIn(props.width - 2 * MARGIN).x;
  const Vector2 size = {width, widgets::heightOfItemTile(width, 0)};
  const auto card = [items, size, onActivated](std::size_t index) -> Child {
    if (!items) return {"", make<CatalogCard>({.size = size, .hasPrice = false})};
    const ItemId& item = (*items)[index];
    const auto press = [onActivated, index] { onActivated(index); };
    return {item.text(), make<CatalogCard>({.item = item, .size = size, .hasPrice = false, .onActivated = press})};
  };
  return make<widgets::GridView>({.count = items ? items->size() : CARDS,
                                  .renderItem = card,
                                  .itemSize = size,
                                  .gap = {CatalogCard::GAP, CatalogCard::GAP},
                                  .attributes = {HorizontalAlignment = Align::Start}});
}

Element ItemFacts::renderContent() {
  std::optional<std::vector<ItemId>> things = props.known ? props.known->content : std::nullopt;
  if (things) std::erase_if(*things, [](const ItemId& thing) { return thing.type != ItemType::Asset; });
  return renderCards(things);
}

// Three lines of it, until it is tapped.
Element ItemFacts::renderDescription() {
  const Attributes look = textLook(font().Body, theme().TextDefault);
  const double line = *look.get(TextSize) * 1.25, width = props.width - 2 * MARGIN;
  const bool isTold = props.known && (props.known->hasDetails || !props.known->description.empty());
  if (!isTold) return widgets::ShimmerPanel({Size = {WHOLE, 3 * line}});
  const std::string& words = props.known->description;
  if (words.empty()) return nothing;
  const bool isLong = TextUtility::GetTextHeight(words, *look.get(Font), *look.get(TextSize), width) > 3.5 * line;
  const bool isCut = isLong && !state.isWhole;
  const Element shown = TextLabel({look, Text = words, TextWrap = true, TextEllipsis = isCut,
                                   TextXAlignment = Align::Start, TextYAlignment = Align::Start,
                                   Size = {WHOLE, isCut ? 3 * line : 0.0}, FitContent = isCut ? Axis::None : Axis::Y});
  if (!isLong) return shown;
  const auto turn = [this] { setState([](ItemFactsState& now) { now.isWhole = !now.isWhole; }); };
  const Element arrow = ImageLabel({Size = 20, At = HALF, Image = "UniApp/icons/dropdown_arrowDown",
                                    Rotation = isCut ? 0 : 180, ImageColor = theme().IconEmphasis});
  return Column({},
                {{"Text", shown},
                 {"More", ImageButton({Size = {WHOLE, 32}, PressTint = false, Activated = turn}, {{"Arrow", arrow}})}});
}

Element ItemFacts::renderCounts() {
  constexpr double HEIGHT = 70, GAP = 10, NARROW = 300;
  const double room = props.width - 2 * MARGIN;
  const bool isNarrow = props.width < NARROW;  // on a turned phone: one stands below the other
  const bool isTold = props.known && (props.known->hasDetails || props.known->favoriteCount > 0);
  if (!isTold) return widgets::ShimmerPanel({Size = {WHOLE, HEIGHT}});
  const auto count = [&](const char* icon, const char* label, std::int64_t number) {
    return widgets::PrimaryStatWidgetProps{
        .icon = icon,
        .number = NumberLocalization::abbreviate(static_cast<double>(number), localization().GetLocale()),
        .label = text(label),
        .width = isNarrow ? room : (room - GAP) / 2};
  };
  widgets::PrimaryStatWidgetProps favorites =
      count("UniApp/icons/actions_favoriteOn", "Feature.Catalog.Label.Favorites", props.known->favoriteCount);
  widgets::PrimaryStatWidgetProps purchases =
      count("UniApp/icons/menu/menu_shop", "Feature.Catalog.Label.Purchases", props.known->purchaseCount);
  favorites.neighbor = &purchases;
  purchases.neighbor = &favorites;
  Children counts = {{"Favorites", PrimaryStatWidget(favorites)}, {"Purchases", PrimaryStatWidget(purchases)}};
  if (isNarrow) return Column({Gap = GAP}, std::move(counts));
  return vuxel::Row({Size = {WHOLE, HEIGHT}, Gap = GAP, VerticalAlignment = Align::Center}, std::move(counts));
}

Element ItemFacts::renderRows() {
  const CatalogItem& item = props.known ? *props.known : CatalogItem{.id = props.item};
  const auto openMaker = [this, id = item.creator.id] {
    if (!id.empty())
      dispatch(thunks::NavigateDown, webPage(UserUrlPatterns::profile(UserId(id)), "CommonUI.Features.Label.Profile"));
  };
  std::vector<Row> rows = {{"Feature.Catalog.Label.Filter.Creator", item.creator.name, openMaker},
                           {"Feature.Catalog.Label.CategoryType", typeOf(item)},
                           {"Feature.Catalog.Label.Filter.Genre", joined(item.genres, ", ")}};
  if (props.item.type == ItemType::Asset && item.isResellable()) {
    const auto openSellers = [this] {
      dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::ResellersPage, .detail = props.item.text()});
    };
    const auto shown = [&](double CatalogItem::Sales::*fact) {
      return item.sales ? written(std::round((*item.sales).*fact)) : "";
    };
    rows.push_back({"Feature.Catalog.Heading.Sellers", "", openSellers});
    rows.push_back(
        {"Feature.Catalog.Label.QuantitySold", item.sales ? written(static_cast<double>(item.sales->sold)) : ""});
    rows.push_back({"Feature.Catalog.Label.OriginalPrice", shown(&CatalogItem::Sales::originalPrice)});
    rows.push_back({"Feature.Catalog.Label.AveragePrice", shown(&CatalogItem::Sales::averagePrice)});
  }
  Children lines;
  for (const Row& row : rows)
    lines.push_back({row.label, renderRow(row, props.width - 2 * MARGIN, &row == &rows.back())});
  return Column({}, std::move(lines));
}

Element ItemFacts::renderRecommended() {
  const std::optional<std::vector<ItemId>> items = props.known ? props.known->recommended : std::nullopt;
  if (items && items->empty()) return nothing;
  return Column({Gap = 24}, {{"Title", widgets::SectionHeader(text("Feature.Catalog.Label.Recommendations"))},
                             {"Items", renderCards(items, [this](std::size_t index) { open(index); })}});
}

Element ItemFacts::render() {
  const Element name =
      props.known ? widgets::SectionHeader(props.known->name) : widgets::ShimmerPanel({Size = {0.6 * WHOLE, 28}});
  return Column({Gap = 24, Padding = MARGIN},
                {{"Thing", Column({Gap = 12}, {{"Name", name}, {"Picture", renderPicture()}})},
                 {"Content", props.item.type == ItemType::Bundle ? renderContent() : nothing},
                 {"Description", renderDescription()},
                 {"Counts", renderCounts()},
                 {"Rows", renderRows()},
                 {"Recommended", renderRecommended()}});
}

}  // namespace avatar
