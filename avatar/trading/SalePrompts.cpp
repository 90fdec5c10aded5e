#include "avatar/trading/SalePrompts.h"

#include <algorithm>
#include <cmath>

#include "avatar/frame/Question.h"
#include "avatar/trading/TokkaAmount.h"
#include "base/Text.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/configuration/Features.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/overlay/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "widgets/inputs/GenericTextBox.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double LINE = 24;

Element row(const std::string& label, const uikivo::TextLook& look, const Color& color, std::optional<double> tokka,
            bool isTaken = false) {
  constexpr double GAP = 6;
  const Attributes number = textLook(look, color);
  const auto widthOf = [&](const std::string& words) {
    return TextUtility::GetTextWidth(words, *number.get(Font), *number.get(TextSize)) + GAP;
  };
  const double width = widthOf(NumberLocalization::localize(tokka.value_or(0), localization().GetLocale())) + GAP +
                       *number.get(TextSize) + (isTaken ? widthOf("-") : 0);
  return Frame(
      {Size = {WHOLE, LINE}},
      {{"Label", TextLabel({fittingLook(look, color), Text = label, MinTextSize = 8, Size = {WHOLE - width, WHOLE},
                            TextXAlignment = Align::Start})},
       {"Amount", Row({Size = WHOLE, Gap = GAP, HorizontalAlignment = Align::End, VerticalAlignment = Align::Center},
                      {{"Minus", isTaken ? TextLabel({number, Text = "-", FitContent = Axis::XY}) : nothing},
                       {"Tokka", tokka ? TokkaAmount(*tokka, look, color, {.gap = GAP}) : nothing}})}});
}

}  // namespace

void SellPrompt::mapState(const kelta::State& store, Props& props) {
  const Shared<CatalogItem> item = store[slices::CatalogItems].get(props.asked->item);
  if (item && item->sales) props.averagePrice = item->sales->averagePrice;
  props.fee = store[slices::MarketplaceFee];
  props.feeStatus = thunks::GetMarketplaceFee.GetFetchingStatus(store);
  props.status = thunks::ChangeSale.GetFetchingStatus(store, props.asked->userAssetId);
}

void SellPrompt::didMount() {
  (void)thunks::GetMarketplaceFee(service<Session>());
  (void)thunks::FetchAssetResaleData(service<Session>(), props.asked->item);
}

double SellPrompt::price() const { return toNumber<double>(state.price).value_or(0); }

void SellPrompt::type(Object& box) {
  const std::size_t most = flags::GetFFlagUniCatalogLimitSellPriceDigitsTo10() ? 10 : 15;
  const std::string typed = box.get(Text);
  const bool isNumber = std::ranges::all_of(typed, [](char letter) { return letter >= '0' && letter <= '9'; });
  if (!isNumber || typed.size() > most) return box.set(Text = state.price);
  setState(&SellPromptState::price, typed);
}

Promise<Done> SellPrompt::sell() {
  const Shared<SaleArguments> asked = props.asked;
  (void)co_await thunks::ChangeSale(service<Session>(), asked->userAssetId, asked->item, price()).outcome();
  dispatch(thunks::CloseQuestion, asked);
  co_return Done{};
}

Element SellPrompt::renderPrice() {
  const uikivo::TextLook &usual = font().Body, &strong = font().Header2;
  const Color &muted = theme().TextDefault, &emphasis = theme().TextEmphasis;
  const double asked = price();
  const double fee = asked > 0 ? std::max(std::floor(props.fee->taxRate * asked + 0.5), props.fee->minimum) : 0;
  const double earned = asked > 0 ? std::floor(asked - fee + 0.5) : 0;
  const double percentage = std::round(props.fee->taxRate * 1000) / 10;
  const auto average = props.averagePrice ? std::optional(std::round(*props.averagePrice)) : std::nullopt;
  const Element box = widgets::GenericTextBox(
      theme().BackgroundMuted,
      {Text = state.price, PlaceholderText = text("Feature.Catalog.Label.Price"), TextInputType = TextInput::Number,
       Padding = {36, 0, 10, 0}, changed(Text) = [this](Object& input) { type(input); }},
      {Size = {WHOLE, 36}},
      {{"Sign", ImageLabel({Size = 18, At = {10, HALF}, Image = "UniApp/icons/tokka-hex", ImageColor = muted})}});
  return Column(
      {Gap = 2, Padding = {0, 12}},
      {{"Price", box},
       {"Minimum",
        TextLabel({fittingLook(font().CaptionBody, state.price.empty() ? muted : theme().Alert), Size = {WHOLE, LINE},
                   MinTextSize = 9, Text = asked > 0 ? "" : text("Feature.Catalog.Label.MinimumAmount"),
                   TextXAlignment = Align::Start})},
       {"Fee", row(text("Feature.Catalog.Label.TokkaFee", {{"feePercentage", percentage}}), usual, muted, fee, true)},
       {"Earned", row(text("Feature.Catalog.Label.SellCut"), strong, emphasis, earned)},
       {"Average", row(text("Feature.Catalog.Label.AveragePrice"), usual, muted, average)}});
}

Element SellPrompt::render() {
  const bool isSelling = props.status == RetrievalStatus::Fetching;
  const bool isFeeKnown = props.fee && props.feeStatus != RetrievalStatus::Failed;
  const Element coming =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.feeStatus,
                                          .renderOnLoaded = [] { return nothing; },
                                          .onRetry = [this] { return thunks::GetMarketplaceFee(service<Session>()); },
                                          .debugName = "SellItemPrompt"});
  return make<Question>({.title = text("Feature.Catalog.Heading.SellItem"),
                         .content = isFeeKnown ? renderPrice() : Frame({Size = {WHOLE, 120}}, {{"Fee", coming}}),
                         .confirm = text("Feature.Catalog.Action.Sell"),
                         .onConfirm = [this] { (void)sell(); },
                         .canConfirm = isFeeKnown && price() > 0,
                         .isConfirming = isSelling});
}

void TakeOffSalePrompt::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::ChangeSale.GetFetchingStatus(store, props.asked->userAssetId);
}

Promise<Done> TakeOffSalePrompt::takeOff() {
  const Shared<SaleArguments> asked = props.asked;
  (void)co_await thunks::ChangeSale(service<Session>(), asked->userAssetId, asked->item, std::nullopt).outcome();
  dispatch(thunks::CloseQuestion, asked);
  co_return Done{};
}

Element TakeOffSalePrompt::render() {
  return make<Question>({.title = text("Feature.Catalog.Heading.RemoveSellItem"),
                         .message = text("Feature.Catalog.Label.RemoveSellItem"),
                         .confirm = text("Feature.Catalog.Action.Remove"),
                         .onConfirm = [this] { (void)takeOff(); },
                         .isConfirming = props.status == RetrievalStatus::Fetching});
}

}  // namespace avatar
