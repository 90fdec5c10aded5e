#include "avatar/trading/SellPage.h"

#include <algorithm>

#include "avatar/trading/SalePrompts.h"
#include "avatar/trading/TokkaAmount.h"
#include "common/catalog/pictures.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/actions.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/Line.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double PAGE_MARGIN = 24, LINE_GAP = 8;  // around the line between two rows

Element words(const std::string& shown, const uikivo::TextLook& look) {
  return TextLabel({textLook(look, theme().TextEmphasis), Text = shown, FitContent = Axis::XY});
}

Element section(const char* title, Children rows) {
  if (rows.empty()) return nothing;
  const Element header =
      Frame({Size = {WHOLE, 22}, Padding = {PAGE_MARGIN, 0}},
            {{"Text", TextLabel({textLook(font().CaptionSubHeader, theme().TextEmphasis), Text = text(title),
                                 Size = WHOLE, TextXAlignment = Align::Start})}});
  rows.insert(rows.begin(), {"Header", header});
  return Column({Gap = LINE_GAP}, std::move(rows));
}

}  // namespace

void SellPage::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.resale = store[slices::Resales].get(props.item);
  props.status = thunks::FetchSellPageData.GetFetchingStatus(store, props.item);
  for (const AssetCopy& copy : props.resale ? props.resale->own : std::vector<AssetCopy>()) {
    const RetrievalStatus change = thunks::ChangeSale.GetFetchingStatus(store, copy.userAssetId);
    if (change == RetrievalStatus::Fetching) props.changing.insert(copy.userAssetId);
  }
}

void SellPage::didMount() { (void)thunks::FetchSellPageData(service<Session>(), props.item); }

Element SellPage::renderRow(const AssetCopy& copy, const Element& content) {
  constexpr double ROW = 70, TOUCH = 50, ICON = 40;
  const bool isOnSale = copy.price.has_value(), isChanging = props.changing.contains(copy.userAssetId);
  const auto ask = [this, isOnSale, id = copy.userAssetId] {
    SaleArguments question;
    question.item = props.item;
    question.userAssetId = id;
    dispatch(actions::SetCentralOverlay{
        isOnSale ? OverlayType::RemoveCurrentlySellingItemPrompt : OverlayType::SellItemPrompt, share(question)});
  };
  const Element icon =
      ImageLabel({Size = ICON, At = HALF, ImageColor = theme().IconEmphasis, ImageTransparency = isChanging ? 0.5 : 0,
                  Image = isOnSale ? "UniApp/icons/actions_edit_remove" : "UniApp/icons/actions_edit_add"});
  return Frame({Size = {WHOLE, ROW + LINE_GAP}, Padding = {PAGE_MARGIN, 0, PAGE_MARGIN - (TOUCH - ICON) / 2, LINE_GAP}},
               {{"Content", Column({Size = {WHOLE - TOUCH, WHOLE}, Gap = 6, VerticalAlignment = Align::Center},
                                   {{"Row", content}})},
                {"Control", ImageButton({Size = TOUCH, At = {WHOLE, HALF}, Active = !isChanging, Activated = ask},
                                        {{"Icon", icon}})},
                {"Line", widgets::Line({At = {0, WHOLE + LINE_GAP}, Size = {WHOLE + PAGE_MARGIN, 1}})}});
}

Element SellPage::renderThing() {
  constexpr double PICTURE = 64, GAP = 12;
  const Element name = TextLabel({textLook(font().Header2, theme().TextEmphasis), TextWrap = true,
                                  Text = props.known ? props.known->name : "", Size = {WHOLE - (PICTURE + GAP), WHOLE},
                                  TextXAlignment = Align::Start});
  return Row({Size = {WHOLE, PICTURE}, Padding = {PAGE_MARGIN, 0}, Gap = GAP},
             {{"Picture", ImageLabel({Size = PICTURE, Image = pictureOf(props.item, 150)})}, {"Name", name}});
}

Element SellPage::renderCopies() {
  const bool isNumbered = props.known && props.known->isLimitedUnique;
  const std::vector<AssetCopy> own = props.resale ? props.resale->own : std::vector<AssetCopy>();
  const auto isOnSale = [](const AssetCopy& copy) { return copy.price.has_value(); };
  const auto hasNumber = [&](const AssetCopy& copy) { return isNumbered && !copy.serialNumber.empty(); };
  const auto numberOf = [&](const AssetCopy& copy) {
    return hasNumber(copy) ? words("# " + copy.serialNumber, font().Body) : nothing;
  };
  Children sold, left;
  for (const AssetCopy& copy : own) {
    if (isOnSale(copy)) {
      const Element price = TokkaAmount(*copy.price, font().Body, theme().TextEmphasis);
      sold.push_back({copy.userAssetId, renderRow(copy, Fragment({{"Number", numberOf(copy)}, {"Price", price}}))});
    } else if (hasNumber(copy)) {
      left.push_back({copy.userAssetId, renderRow(copy, numberOf(copy))});
    }
  }
  const auto isAlike = [&](const AssetCopy& copy) { return !isOnSale(copy) && !hasNumber(copy); };
  auto alike = std::ranges::find_if(
      own, [&](const AssetCopy& copy) { return isAlike(copy) && !props.changing.contains(copy.userAssetId); });
  if (alike == own.end()) alike = std::ranges::find_if(own, isAlike);
  if (alike != own.end()) {
    const auto count = std::ranges::count_if(own, isAlike);
    const char* const key = count == 1 ? "Feature.Catalog.Label.ItemCount" : "Feature.Catalog.Label.ItemsCount";
    const std::string label = text(key, {{"itemCount", static_cast<double>(count)}});
    left.push_back({"Count", renderRow(*alike, words(label, font().Body))});
  }
  if (own.empty()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.Catalog.Response.NoItemsFound"),
                      TextWrap = true, Size = WHOLE, Padding = {PAGE_MARGIN, 0}});
  }
  return make<widgets::ScrollingFrameWithExternalScrollBar>(
      {.attributes = {Size = WHOLE, Gap = PAGE_MARGIN, Padding = {0, PAGE_MARGIN}},
       .children = {{"Thing", renderThing()},
                    {"OnSale", section("Feature.Catalog.Label.OnSale", std::move(sold))},
                    {"Available", section("Feature.Catalog.Label.AvailableForSale", std::move(left))}}});
}

Element SellPage::render() {
  const bool hasCopies = props.resale && !props.resale->own.empty();
  const bool isAskedAgain = hasCopies && props.status == RetrievalStatus::Fetching;
  const Element copies = make<widgets::LoadingStateWrapper>(
      {.dataStatus = isAskedAgain ? RetrievalStatus::Done : props.status,
       .renderOnLoaded = [this] { return renderCopies(); },
       .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
       .onRetry = [this] { return thunks::FetchSellPageData(service<Session>(), props.item); },
       .stateMappingStyle = widgets::StateMappingStyle::AllowReloadAfterLoaded,
       .debugName = "SellPage"});
  return make<widgets::PageWithTopBar>({.isPlain = true, .children = {{"Copies", copies}}});
}

}  // namespace avatar
