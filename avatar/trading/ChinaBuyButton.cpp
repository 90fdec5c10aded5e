#include "avatar/trading/ChinaBuyButton.h"

#include "avatar/trading/BuyItem.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/pictures/Shimmer.h"

namespace avatar {

using namespace vuxel;

namespace {

Promise<Done> getIsPurchasable(Session& session, std::string productId, BundleId bundle) {
  const HttpResponse reply = co_await session.networking.request(Url().ECONOMY_URL + "v1/products/" +
                                                                 encodeUri(productId) + "?showPurchasable=true");
  thunks::ChangeItem(session.store, bundle, [&](CatalogItem& item) {
    item.isOwned = reply.responseBody["owned"].boolean().value_or(false);
    item.isPurchasable = reply.responseBody["purchasable"].boolean().value_or(false);
  });
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&, std::string, BundleId)> thunks::GetIsPurchasable{"catalog.getispurchasable.",
                                                                            getIsPurchasable};

void ChinaBuyButton::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.bundle);
  if (const double* const balance = store[slices::UserTokka].find(store[slices::LocalUserId])) props.balance = *balance;
  if (!props.known || props.known->productId.empty()) return;
  const std::string& product = props.known->productId;
  props.isChecked = thunks::GetIsPurchasable.GetFetchingStatus(store, product) == RetrievalStatus::Done;
  props.isBuying = thunks::BuyItem.GetFetchingStatus(store, product) == RetrievalStatus::Fetching;
}

void ChinaBuyButton::didMount() { run(check()); }
void ChinaBuyButton::didUpdate(const Props& previous, const NoState&) {
  if (props.bundle != previous.bundle) run(check());
}

Promise<Done> ChinaBuyButton::check() const {
  Session& session = service<Session>();
  (void)thunks::ApiFetchEconomyCurrency(session);
  co_await thunks::FetchBundleInfo(session, props.bundle);
  const Shared<CatalogItem> known = session.state()[slices::CatalogItems].get(props.bundle);
  if (known && !known->productId.empty()) co_await thunks::GetIsPurchasable(session, known->productId, props.bundle);
  co_return Done{};
}

bool ChinaBuyButton::canBuy() const {
  return props.known && props.known->isPurchasable && !props.known->isOwned && props.known->price &&
         props.balance.value_or(-1) >= *props.known->price;
}

void ChinaBuyButton::buy() const {
  if (!canBuy()) return;
  Offer offer;
  offer.item = props.bundle;
  offer.price = *props.known->price;
  offer.sellerId = props.known->creator.id;
  offer.sellerName = props.known->creator.name;
  (void)thunks::BuyItem(service<Session>(), props.known->productId, share(std::move(offer)), false);
}

Element ChinaBuyButton::render() {
  constexpr double ICON = 26;
  const AppTheme::Button& look = appTheme().SystemPrimaryButton;
  if (props.isBuying) {
    const bool shimmers = flags::UniAppShimmerOnChinaBuyButton();
    return ImageLabel({buttonFill(look.Disabled), ClipsDescendants = true, props.attributes},
                      {{"Loading", shimmers ? make<widgets::ShimmerAnimation>({}) : make<widgets::LoadingBar>({})}});
  }
  const bool isOwned = props.known && props.known->isOwned;
  const std::optional<double> price = props.known ? props.known->price : std::nullopt;
  const bool hasPrice = !isOwned && price && *price != 0;
  const std::string words = isOwned    ? text("Feature.Catalog.Label.Owned")
                            : hasPrice ? NumberLocalization::localize(*price, "en-us")
                            : price    ? text("Feature.Catalog.LabelFree")
                                       : "";
  const Element sign = ImageLabel({Size = ICON, Image = "UniApp/icons/tokka_white", ImageColor = look.Text});
  const Element label =
      TextLabel({textLook(font().Header1, look.Text), TextSize = 22, Text = words, FitContent = Axis::XY});
  return ImageButton(
      {buttonFill(canBuy() ? look.Color : look.Disabled), PressTint = false, ClipsDescendants = true,
       Visible = props.isChecked, Activated = [this] { buy(); }, props.attributes},
      {{"Content", Row({Size = WHOLE, Gap = 8, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
                       {{"Sign", hasPrice ? sign : nothing}, {"Text", label}})}});
}

}  // namespace avatar
