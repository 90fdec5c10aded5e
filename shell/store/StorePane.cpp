#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Selected.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/account/BalanceLabel.h"
#include "shell/account/SessionSignals.h"
#include "shell/account/amountText.h"
#include "shell/account/confirmPurchase.h"
#include "shell/account/slices.h"
#include "shell/account/thunks.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/shadow.h"
#include "shell/look/isOnConsole.h"
#include "shell/look/sounds.h"
#include "shell/panels/messages.h"
#include "shell/screens/PaneRegistration.h"
#include "shell/store/offers.h"

namespace shell {

using namespace vuxel;

namespace {

std::string pictureOf(int index, const char* kind) {  // the sixth serves for all that follow
  constexpr int PICTURES = 6;
  return std::string("kvrasset://textures/ui/Shell/Images/Tokka/") + kind + "0" +
         std::to_string(std::min(index + 1, PICTURES)) + ".png";
}

Element offerTile(const TokkaOffer& offer, int index, const Callback<void()>& onPress) {
  constexpr Type LARGE{96, FontWeight::Bold}, MORE{36, FontWeight::Bold};
  constexpr double HIGH = 117;  // the large letters need it
  const auto line = [](const Type& type, const Color& color, const std::string& words) {
    return Attributes{look(type, color),
                      Text = words,
                      FitText = true,
                      MinTextSize = static_cast<int>(0.5 * type.size),
                      MaxTextSize = static_cast<int>(type.size),
                      TextXAlignment = Align::Start};
  };
  const std::string more =
      offer.percentMore > 0 ? text("Shell.PercentMoreTokkaPhrase", {{"percent", offer.percentMore}}) : "";
  return ImageButton(
      {Image = pictureOf(index, "Tokka"), Size = WHOLE, selectable(), Activated = [onPress] { onPress(); }},
      {{"Shadow", shadow()},
       {"Picture", ImageLabel({Image = pictureOf(index, "Tokka"), Size = WHOLE})},
       {"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/TOKKAIcon@1080.png", Size = 80, Position = 5})},
       {"Amount", TextLabel({line(LARGE, colors::TEXT, amountText(offer.amount)), Position = {95, 45 - HIGH / 2},
                             Size = {WHOLE - 105, HIGH}})},
       {"More", TextLabel({line(MORE, colors::TEXT, more), Position = {10, 95}, Size = {WHOLE - 20, 44}})},
       {"Price", TextLabel({line({LARGE.size}, colors::TEXT, offer.price), TextXAlignment = Align::End,
                            At = {HALF, WHOLE - 10}, Size = {WHOLE - 32, HIGH}})}});
}

struct StorePaneProps : PaneProps {
  Balances balances = {};  // from the store
  bool operator==(const StorePaneProps&) const = default;
};

struct StorePaneState {
  std::vector<TokkaOffer> offers;
  bool isLoading = false;
  bool operator==(const StorePaneState&) const = default;
};

// Sells Tokka for money.
class StorePane : public Component<StorePaneProps, StorePaneState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.balances = store[slices::Balances]; }

 private:
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const StorePaneState&) override {
    if (!props.isSeen) return;
    if (!previous.isSeen) {
      run(load());
      run(thunks::FetchBalances(service<Session>()));
    }
    const auto& before = previous.balances.console;
    if (before && props.balances.console && before < props.balances.console) play(Sound::PurchaseSuccess);
  }

  Promise<Done> load() {
    constexpr int ATTEMPTS = 5;
    constexpr double REST = 10;
    const auto busy = _loading.enter();
    if (!busy || !state.offers.empty()) co_return Done{};
    const auto bridge = engine::current().host().console.bridge;
    if (!isOnConsole() || !bridge) {
      setState(&StorePaneState::offers, offersOf(sampleProducts()));
      co_return Done{};
    }
    setState(&StorePaneState::isLoading, true);
    for (int attempt = 0; attempt < ATTEMPTS; ++attempt) {
      const Result<std::vector<engine::ConsoleProduct>> products = co_await bridge->catalogue().outcome();
      if (products.isSuccess()) {
        setState(&StorePaneState::offers, offersOf(products.unwrap()));
        break;
      }
      if (attempt + 1 < ATTEMPTS) co_await wait(REST);
    }
    setState(&StorePaneState::isLoading, false);
    co_return Done{};
  }

  Promise<Done> buy(int index) {
    const auto busy = _buying.enter();
    if (!busy) co_return Done{};
    play(Sound::ButtonPress);
    const TokkaOffer offer = state.offers.at(static_cast<std::size_t>(index));
    kelta::Store& store = service<kelta::Store>();
    const bool isMeant = co_await confirmPurchase(store, {.productId = offer.productId,
                                                          .name = offer.name,
                                                          .price = offer.price,
                                                          .picture = pictureOf(index, "TokkaSquare"),
                                                          .pictureSize = {576, 642}});
    if (!isMeant) co_return Done{};
    const auto bridge = engine::current().host().console.bridge;
    if (!isOnConsole() || !bridge) {
      co_await tell(store, messages::BUY_TOKKA);
      co_return Done{};
    }
    const Result<int> result = co_await bridge->buy(offer.productId).outcome();
    if (result.isSuccess() && result.unwrap() == 0) sessionSignals().paid.fire();
    co_await thunks::FetchBalances(service<Session>());
    co_return Done{};
  }

  Element balance() {
    const auto& [console, total, isAwaited] = props.balances;
    const bool needsWords = console && total && console != total;
    constexpr double BESIDE = 12;
    const Color ground = _help ? colors::PANEL : Color(colors::PANEL, 1);
    const auto explain = [this, needsWords] {
      if (needsWords) (void)explainBalances(service<kelta::Store>());
    };
    const Element help =
        ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/HelpIconSmall.png", Size = 42, Visible = needsWords});
    return ImageButton(
        {selectable(), Selectable = needsWords, At = {-BESIDE, WHOLE - 25}, Size = {0, 75}, Padding = {BESIDE, 0},
         FitContent = Axis::X, Layout = Arrange::List, FillDirection = Axis::X, Gap = 12,
         VerticalAlignment = Align::Center, BackgroundColor = ground, _help.follow(), Activated = explain},
        {{"Help", help}, {"Balance", make<BalanceLabel>({})}});
  }

  Element render() override {
    _wasSeen |= props.isSeen;
    constexpr double EDGE = 10;  // room for the frame of the selected one
    const bool isEmpty = state.offers.empty();
    const auto item = [this](int index) {
      const TokkaOffer& offer = state.offers.at(static_cast<std::size_t>(index));
      return Child{std::to_string(index), offerTile(offer, index, [this, index] { run(buy(index)); })};
    };
    const Element offers = make<gamepad::SelectionList>(
        {.count = static_cast<int>(state.offers.size()),
         .item = item,
         .cell = {520, 285},
         .gap = {20, 20},
         .padding = {EDGE, EDGE},
         .across = 3,
         .margins = {EDGE, EDGE},
         .attributes = {Position = {40 - EDGE, 65 - EDGE}, Size = {1600 + 2 * EDGE, 590 + 2 * EDGE}}});
    const auto words = [](const Color& color, const char* key) {
      return Attributes{look(type::TEXT, color), Text = text(key), TextWrap = true};
    };
    return Frame(
        {Size = WHOLE},
        {{"Description", isEmpty ? nothing
                                 : TextLabel({words(colors::TEXT, "Shell.TokkaStoreDescription"), TextWrap = false,
                                              TextXAlignment = Align::Start, TextEllipsis = true, Size = {WHOLE, 50}})},
         {"Offers", isEmpty ? nothing : offers},
         {"Spinner", state.isLoading ? make<Spinner>({}) : nothing},
         {"NothingThere", isEmpty && !state.isLoading
                              ? TextLabel({words(colors::QUIET_TEXT, "Shell.TokkaStoreNoItemsPhrase"), At = {HALF, 0},
                                           Position = {HALF, 275}, Size = {0.8 * WHOLE, 150}})
                              : nothing},
         {"Balance", _wasSeen ? balance() : nothing}});
  }

  bool _wasSeen = false;
  Busy _loading, _buying;
  gamepad::Selected _help{*this};  // the balance, where it needs words
};

const PaneRegistration STORE{
    HubTab::Catalog,
    {.make = [](const PaneProps& props) { return make<StorePane>({props}); }, .reportName = "StorePane"}};

}  // namespace

}  // namespace shell
