#include "avatar/trading/BuyButton.h"

#include "avatar/pages/slices.h"
#include "avatar/trading/LeavePrompts.h"
#include "avatar/trading/TokkaAmount.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/overlay/actions.h"
#include "common/style/AppStyleProvider.h"
#include "common/toasts/thunks.h"
#include "widgets/pictures/Shimmer.h"

namespace avatar {

using namespace vuxel;

void BuyButton::mapState(const kelta::State& store, Props& props) {
  props.known = store[slices::CatalogItems].get(props.item);
  props.offer = offerOf(store, props.item);
  const RetrievalStatus status = thunks::FetchItemData.GetFetchingStatus(store, props.item);
  const bool isBuying =
      props.known && thunks::BuyItem.GetFetchingStatus(store, props.known->productId) == RetrievalStatus::Fetching;
  props.hasFailed = status == RetrievalStatus::Failed;
  props.isLoading = status == RetrievalStatus::NotStarted || status == RetrievalStatus::Fetching || isBuying;
  if (const double* const balance = store[slices::UserTokka].find(store[slices::LocalUserId])) props.balance = *balance;
}

BuyButton::Way BuyButton::way() const {
  const bool isResellable = props.known && props.known->isResellable();
  if (!props.known || !props.known->hasDetails || !props.balance || props.known->isForRent) return Way::Blocked;
  if (props.known->isOwned && !isResellable) return Way::Customize;
  return props.offer ? Way::Buy : Way::Blocked;
}

void BuyButton::fetchBalance() {
  Session& session = service<Session>();
  if (!props.balance && !session.userId().empty()) (void)thunks::ApiFetchEconomyCurrency(session);
}

void BuyButton::explain() {
  if (!props.balance) return fetchBalance();
  const bool isGone = props.known && props.known->isGone;
  if (!isGone && (!props.known || !props.known->hasDetails || props.hasFailed))
    return (void)thunks::FetchDataWithErrorToasts(service<kelta::Store>(),
                                                  thunks::FetchItemData(service<Session>(), props.item));
  const bool hasNoSellers = props.known && props.known->isResellable();
  dispatch(thunks::ShowToast,
           ToastMessage{
               .toastType = ToastType::SuccessConfirmation,
               .toastMessage = hasNoSellers ? "Feature.Catalog.LabelNoResellers" : "Feature.Catalog.Heading.NotForSale",
               .toastSubMessage = hasNoSellers ? "Feature.Catalog.Label.NoSellersWarning"
                                               : "Feature.Catalog.Label.NoLongerAvailable"});
}

void BuyButton::customize() const {
  const bool isInEditor = tableOnTop(service<kelta::Store>().state()) == runningTable();
  if (isInEditor && flags::GetFFlagAvatarEditorUpdateRecommendations())
    return dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::InformationMessage,
                                                    .toastMessage = "Feature.Avatar.Message.AlreadyAcquired"});
  dispatch(
      actions::SetCentralOverlay{OverlayType::LeaveCatalogToAvatarPrompt, share(LeaveCatalogArguments(props.item))});
}

Promise<Done> BuyButton::buy() {
  setState(&BuyButtonState::isAsking, true);
  (void)co_await thunks::AskToBuy(service<Session>(), props.offer).outcome();
  setState(&BuyButtonState::isAsking, false);
  co_return Done{};
}

void BuyButton::activate() {
  if (isLoading()) return;
  switch (way()) {
    case Way::Blocked: return explain();
    case Way::Customize: return customize();
    case Way::Buy: return run(buy());
  }
}

Element BuyButton::render() {
  constexpr double ICON = 30, GAP = 5;
  const Way shown = way();
  const Color& ink = theme().ContextualPrimaryContent;
  const auto icon = [&](const std::string& image) {
    return ImageLabel({Size = ICON, Image = image, ImageColor = ink});
  };
  const auto words = [&](const std::string& label) {
    return TextLabel({fittingLook(font().Header1, ink), Text = label, Size = {0, HEIGHT}, FitContent = Axis::X,
                      MinTextSize = 12, MaxSize = {props.width - ICON - 3 * GAP, HEIGHT}});
  };
  Children content;
  if (shown == Way::Blocked) content = {{"Icon", icon("UniApp/icons/actions_block")}};
  if (shown == Way::Customize)
    content = {{"Icon", icon("UniApp/icons/menu/avatar_on")},
               {"Text", words(text("Feature.Catalog.Action.Customize"))}};
  if (shown == Way::Buy && props.offer->price == 0) content = {{"Text", words(text("Feature.Catalog.LabelFree"))}};
  if (shown == Way::Buy && props.offer->price != 0)
    content = {{"Icon", icon(TokkaSign().image)},
               {"Text", words(NumberLocalization::localize(props.offer->price, localization().GetLocale()))}};
  const double faded = shown == Way::Blocked || isLoading() ? 0.5 : _pointer.isPressed() ? 0.3 : 0;
  const Element row =
      Row({Size = WHOLE, Gap = GAP, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
          std::move(content));
  return ImageButton({Size = {WHOLE, HEIGHT}, buttonFill(theme().ContextualPrimaryDefault), ImageTransparency = faded,
                      ClipsDescendants = true, _pointer.follow(), Activated = [this] { activate(); }},
                     {{"Content", isLoading() ? make<widgets::ShimmerAnimation>({}) : row}});
}

}  // namespace avatar
