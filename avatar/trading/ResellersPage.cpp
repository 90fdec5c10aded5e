#include "avatar/trading/ResellersPage.h"

#include "avatar/trading/BuyItem.h"
#include "avatar/trading/TokkaAmount.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "common/toasts/thunks.h"
#include "common/users/UserPictures.h"
#include "widgets/frames/Line.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"
#include "widgets/texts/IconText.h"
#include "widgets/top_bar/PageWithTopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 24, GAP = 12, PICTURE = 48, BUTTON = 44, WIDE = 600;

}  // namespace

double ResellerCard::heightIn(double width) { return width < WIDE ? PICTURE + 8 + BUTTON + 8 : PICTURE + 8; }

Element ResellerCard::renderSeller() {
  const AssetCopy& copy = props.copy;
  const Element picture =
      ImageLabel({Size = PICTURE, Image = headShotOf(copy.ownerId, 150)},
                 {{"Mask", ImageLabel({Size = WHOLE, Image = "kvrasset://textures/ui/UniApp/graphic/profilemask.png",
                                       ImageColor = theme().BackgroundDefault})}});
  const Element number = ImageLabel(
      {buttonFill(theme().BackgroundMuted), Layout = Arrange::List, FitContent = Axis::XY, Padding = 4},
      {{"Number",
        widgets::FitImageTextFrame(4,
                                   {Size = font().BaseSize * font().Footer.RelativeSize,
                                    Image = "UniApp/icons/status_item_limited", ImageColor = theme().IconEmphasis},
                                   {textLook(font().Footer, theme().TextEmphasis), Text = "#" + copy.serialNumber})}});
  const Element name = TextLabel({textLook(font().Header2, theme().TextEmphasis), Text = copy.ownerName,
                                  Size = {WHOLE, 20}, TextXAlignment = Align::Start, TextEllipsis = true});
  return Row({Size = WHOLE, Gap = GAP},
             {{"Picture", picture},
              {"Texts", Column({Size = {WHOLE - (PICTURE + GAP), WHOLE}, Gap = 3, VerticalAlignment = Align::Center},
                               {{"Name", name}, {"Number", copy.serialNumber.empty() ? nothing : number}})}});
}

Element ResellerCard::render() {
  const bool isNarrow = props.width < WIDE;
  const Shared<Offer> offer = offerOf(props.item, props.copy);
  const auto openProfile = [this] {
    dispatch(thunks::NavigateDown,
             webPage(UserUrlPatterns::profile(props.copy.ownerId), "CommonUI.Features.Label.Profile"));
  };
  const auto buy = [this, offer] {
    if (!props.isBuying) (void)thunks::AskToBuy(service<Session>(), offer);
  };
  const Attributes where = isNarrow ? Attributes{Position = {0, PICTURE + 8}, Size = {WHOLE, BUTTON}}
                                    : Attributes{Position = {WHOLE - 200, 2}, Size = {200, BUTTON}};
  const Element price =
      Row({Size = WHOLE, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
          {{"Price", offer ? TokkaAmount(offer->price, font().Header2, theme().ContextualPrimaryContent, {.size = 25})
                           : nothing}});
  return Frame({Size = {props.width, heightIn(props.width)}, Padding = {MARGIN, 0}},
               {{"Seller", ImageButton({Size = {isNarrow ? WHOLE : WHOLE - 212, PICTURE}, Activated = openProfile},
                                       {{"Content", renderSeller()}})},
                {"Buy", offer ? ImageButton({buttonFill(theme().ContextualPrimaryDefault), where,
                                             ImageTransparency = props.isBuying ? 0.5 : 0, Activated = buy},
                                            {{"Price", price}})
                              : nothing},
                {"Line", widgets::Line({At = {0, WHOLE}, Size = {WHOLE + MARGIN, 1}})}});
}

void ResellersPage::mapState(const kelta::State& store, Props& props) {
  const engine::Insets inset = store[slices::GlobalGuiInset];
  props.width = store[slices::ScreenSize].x - inset.left - inset.right;
  props.resale = store[slices::Resales].get(props.item);
  props.status = thunks::FetchAssetResellers.GetFetchingStatus(store, props.item);
  const Shared<CatalogItem> item = store[slices::CatalogItems].get(props.item);
  props.isBuying = item && thunks::BuyItem.GetFetchingStatus(store, item->productId) == RetrievalStatus::Fetching;
}

Promise<Done> ResellersPage::fetch() const {
  return thunks::FetchAssetResellers(service<Session>(), props.item, thunks::SellersPage::First);
}

// The first page may be asked for anew just now, under the same key.
Promise<Done> ResellersPage::fetchMore() const {
  const kelta::State now = service<kelta::Store>().state();
  if (thunks::FetchAssetResellers.GetFetchingStatus(now, props.item) == RetrievalStatus::Fetching) co_await fetch();
  co_return co_await thunks::FetchAssetResellers(service<Session>(), props.item, thunks::SellersPage::Next);
}

Element ResellersPage::render() {
  const bool hasSellers = props.resale && !props.resale->sellers.empty();
  const Element sellers =
      make<widgets::LoadingStateWrapper>({.dataStatus = hasSellers ? RetrievalStatus::Done : props.status,
                                          .renderOnLoaded = [this] { return renderSellers(); },
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = [this] { return fetch(); },
                                          .debugName = "ResellersPage"});
  return make<widgets::PageWithTopBar>({.isPlain = true, .children = {{"Sellers", sellers}}});
}

Element ResellersPage::renderSellers() {
  if (!props.resale || props.resale->sellers.empty()) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = text("Feature.Catalog.Label.NoSellersWarning"),
                      TextWrap = true, Size = WHOLE, Padding = {MARGIN, 0}});
  }
  const Vector2 size{props.width, ResellerCard::heightIn(props.width)};
  const auto card = [item = props.item, resale = props.resale, size, isBuying = props.isBuying](std::size_t index) {
    const AssetCopy& copy = resale->sellers[index];
    return Child{copy.userAssetId,
                 make<ResellerCard>({.item = item, .copy = copy, .width = size.x, .isBuying = isBuying})};
  };
  const auto loadMore = [this] { return dispatch(thunks::FetchDataWithErrorToasts<Done>, fetchMore()); };
  return make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.refresh = [this] { return fetch(); },
                 .attributes = {Padding = {0, MARGIN}},
                 .children = {{"Cards", make<widgets::GridView>({.count = props.resale->sellers.size(),
                                                                 .renderItem = card,
                                                                 .itemSize = size,
                                                                 .gap = {0, GAP}})}}},
       .onLoadMore = loadMore,
       .hasMoreRows = !props.resale->moreSellers.isAtEnd()});
}

}  // namespace avatar
