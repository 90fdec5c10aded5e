#include "avatar/trading/Prompts.h"

#include "avatar/frame/Question.h"
#include "avatar/trading/TokkaAmount.h"
#include "common/account/slices.h"
#include "common/catalog/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/inputs/CheckBox.h"

namespace avatar {

using namespace vuxel;

namespace {

Element amount(const char* label, double tokka, const char* sign = "UniApp/icons/tokka-hex") {
  const Color& ink = theme().TextEmphasis;
  return Row({Size = {WHOLE, 32}, Gap = 6, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
             {{"Label", TextLabel({textLook(font().Header2, ink), Text = text(label), FitContent = Axis::XY})},
              {"Tokka", TokkaAmount(tokka, font().Header2, ink, {.image = sign})}});
}

Element message(const std::string& words) {
  return TextLabel({textLook(font().Body, theme().TextDefault), Text = words, TextWrap = true, Size = {WHOLE, 0},
                    FitContent = Axis::Y});
}

}  // namespace

void PurchasePrompt::mapState(const kelta::State& store, Props& props) {
  props.item = store[slices::CatalogItems].get(props.offer->item);
  if (props.item) props.status = thunks::BuyItem.GetFetchingStatus(store, props.item->productId);
}

Promise<Done> PurchasePrompt::buy() {
  const Shared<Offer> asked = props.offer;
  (void)co_await thunks::BuyItem(service<Session>(), props.item->productId, asked, state.isWornAtOnce).outcome();
  dispatch(thunks::CloseQuestion, asked);
  co_return Done{};
}

Element PurchasePrompt::render() {
  constexpr double READ = 0.7;  // in seconds: before that nobody knows yet what they are asked
  const Offer& offer = *props.offer;
  const bool isFree = offer.price == 0;
  const TextArguments names = {{"itemName", props.item ? props.item->name : ""}, {"creatorName", offer.sellerName}};
  const bool canBeWorn = props.item && offer.item.type == ItemType::Asset && props.item->assetType != AssetType::Emote;
  const auto turn = [this] { setState([](PurchasePromptState& now) { now.isWornAtOnce = !now.isWornAtOnce; }); };
  const Element wear =
      ImageButton({Size = {WHOLE, 36}, PressTint = false, Activated = turn},
                  {{"Box", make<widgets::CheckBox>({.selected = state.isWornAtOnce,
                                                    .enabled = true,
                                                    .onActivated = turn,
                                                    .attributes = {Size = 20, At = {0, HALF}}})},
                   {"Label", TextLabel({fittingLook(font().Body, theme().TextDefault), Position = {28, 0},
                                        Text = text("Feature.Catalog.Label.WearAfterPurchase"), MinTextSize = 10,
                                        Size = {WHOLE - 28, WHOLE}, TextXAlignment = Align::Start})}});
  const Element content = Column({Gap = 8, Padding = {0, 12}},
                                 {{"Message", message(text(isFree ? "Feature.Catalog.Label.FreeItemConfirmation"
                                                                  : "Feature.Catalog.Label.BuyConfirmation",
                                                           names))},
                                  {"Price", isFree ? nothing : amount("Feature.Catalog.Label.PriceColon", offer.price)},
                                  {"Wear", canBeWorn ? wear : nothing}});
  return make<Question>(
      {.title = text(isFree ? "Feature.Catalog.Heading.FreeItemConfirmation" : "Feature.Catalog.Heading.BuyItem"),
       .content = content,
       .confirm = text(isFree ? "Feature.Catalog.Label.Get" : "Feature.Catalog.Heading.BuyItem"),
       .onConfirm =
           [this] {
             if (engine::now() - _cameAt < READ) return;
             if (props.item && props.status != RetrievalStatus::Fetching) (void)buy();
           },
       .isConfirming = props.status == RetrievalStatus::Fetching});
}

void ShortfallPrompt::mapState(const kelta::State& store, Props& props) {
  props.balance = store[slices::UserTokka].get(store[slices::LocalUserId]);
}

Element ShortfallPrompt::render() {
  const bool isOlder = flags::GetFFlagUniCatalogUseOriginalInsufficentTokkaIcon();
  const char* const sign = isOlder ? "UniApp/icons/ic-TOKKA" : "UniApp/icons/tokka-hex";
  const auto buyTokka = [this] {
    dispatch(thunks::CloseCentralOverlay);
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::PurchaseTokka});
  };
  return make<Question>(
      {.title = text("Feature.Catalog.Heading.InsufficientFunds"),
       .content = Column({Gap = 8, Padding = {0, 12}},
                         {{"Message", message(text("Feature.Catalog.Label.InsufficientFunds"))},
                          {"Balance", amount("Feature.Catalog.Label.CurrentBalance", props.balance, sign)}}),
       .confirm = text("Feature.GameDetails.Action.BuyTokka"),
       .onConfirm = buyTokka});
}

}  // namespace avatar
