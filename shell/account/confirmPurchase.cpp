#include "shell/account/confirmPurchase.h"

#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "packages/vuxel/Component.h"
#include "shell/account/BalanceLabel.h"
#include "shell/account/amountText.h"
#include "shell/account/slices.h"
#include "shell/panels/ask.h"

namespace shell {

using namespace vuxel;

namespace {

Element line(const std::string& words, const Color& color) {
  return TextLabel({look(type::DESCRIPTION, color), Text = words, TextXAlignment = Align::Start, TextWrap = true,
                    Size = {WHOLE, 0}, FitContent = Axis::Y});
}

struct BalanceProps {
  int cost = 0;
  Balances balances = {};  // from the store
  bool operator==(const BalanceProps&) const = default;
};

class BalanceAfterwards : public Component<BalanceProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.balances = store[slices::Balances]; }

 private:
  Element render() override {
    const auto& now = props.balances.console;
    if (!now) return nothing;
    return line(text("Shell.RemainingBalancePhrase", {{"balance", amountText(*now - props.cost)}}), colors::TEXT);
  }
};

class BothBalances : public Component<BalanceProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.balances = store[slices::Balances]; }

 private:
  static Element row(const char* title, const std::optional<double>& amount) {
    const auto part = [](const std::string& words, const Color& color) {
      return TextLabel({look(type::DESCRIPTION, color), Text = words, FitContent = Axis::XY});
    };
    return Row({Gap = 12},
               {{"Title", part(text(title), colors::TEXT)}, {"Amount", part(amountText(amount), colors::GOOD)}});
  }
  Element render() override {
    return Column({}, {{"Console", row("Shell.PlatformBalanceTitle", props.balances.console)},
                       {"Total", row("Shell.TotalBalanceTitle", props.balances.total)}});
  }
};

class Legal : public Component<NoState> {
  Element render() override { return line(text("Shell.LegalText"), colors::QUIET_TEXT); }
};

}  // namespace

Promise<bool> confirmPurchase(kelta::Store& store, Purchase purchase) {
  const bool isMoney = !purchase.price.empty(), isFree = !isMoney && purchase.cost == 0;
  const std::string amount = isMoney ? purchase.price : amountText(purchase.cost);
  const std::string& name = purchase.name;
  const char* const question = isFree    ? "Shell.AreYouSureTakePhrase"
                               : isMoney ? "Shell.AreYouSureWithPricePhrase"
                                         : "Shell.AreYouSurePhrase";
  const Element details = isMoney  ? (flags::EnableLegalText() ? make<Legal>({}) : nothing)
                          : isFree ? nothing
                                   : make<BalanceAfterwards>({.cost = purchase.cost});
  const auto button = co_await ask(
      store, {.title = "Shell.ConfirmPurchaseTitle",
              .text = name.empty() ? Words("Shell.UnknownWord", {{"cost", amount}}, question, "productName")
                                   : Words(question, {{"productName", name}, {"cost", amount}}),
              .amount = isFree ? Words("Shell.FreeWord") : Words::asTheyStand(amount),
              .amountIcon = isMoney ? "" : "kvrasset://textures/ui/Shell/Icons/TOKKAIcon@1080.png",
              .buttons = {"Shell.ConfirmWord", "Shell.CancelWord"},
              .pause = 0.5,  // longer than between the presses of a row
              .picture = purchase.picture,
              .pictureSize = purchase.pictureSize,
              .pictureGround = purchase.pictureGround,
              .details = details,
              .corner = isMoney ? nothing : make<BalanceLabel>({.attributes = {At = {0, WHOLE}}}),
              .report = {{"WidgetName", "ConfirmPrompt"},
                         {"ProductName", name.empty() ? "Unknown" : name},
                         {"ProductId", purchase.productId}}});
  co_return button == 0;
}

Promise<Done> explainBalances(kelta::Store& store) {
  co_await ask(store, {.title = "Shell.TokkaBalanceOverlayTitle",
                       .text = "Shell.TokkaBalanceOverlayPhrase",
                       .buttons = {"Shell.OkWord"},
                       .picture = "kvrasset://textures/ui/Shell/Icons/AlertIcon.png",
                       .details = make<BothBalances>({}),
                       .report = {{"WidgetName", "TokkaBalanceOverlay"}}});
  co_return Done{};
}

}  // namespace shell
