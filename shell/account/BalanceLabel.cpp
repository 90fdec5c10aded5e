#include "shell/account/BalanceLabel.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/account/amountText.h"
#include "shell/account/slices.h"
#include "shell/account/thunks.h"
#include "shell/elements/Spinner.h"

namespace shell {

using namespace vuxel;

void BalanceLabel::mapState(const kelta::State& store, Props& props) { props.balances = store[slices::Balances]; }

void BalanceLabel::init() {
  setState(&BalanceLabelState::hasAnswer, props.balances.console.has_value());
  run(load());  // what is known is shown meanwhile
  if (state.hasAnswer) return;
  after(1, [this] { setState(&BalanceLabelState::isLate, true); });
}

Promise<Done> BalanceLabel::load() {
  co_await thunks::FetchBalances(service<Session>()).outcome();
  setState(&BalanceLabelState::hasAnswer, true);
  co_return Done{};
}

void BalanceLabel::willUpdate(const Props& next) {
  if (next.balances.console) setState(&BalanceLabelState::hasAnswer, true);
}

Element BalanceLabel::render() {
  constexpr double HEIGHT = 58;
  const auto words = [](const std::string& shown, const Color& color) {
    return Attributes{look(type::TEXT, color), Text = shown, Size = {0, HEIGHT}, FitContent = Axis::X};
  };
  const bool isTurning = props.balances.isAwaited || (state.isLate && !state.hasAnswer);
  return Row(
      {Gap = 12, FitContent = Axis::X, Size = {0, HEIGHT}, VerticalAlignment = Align::Center, props.attributes},
      {{"Title", TextLabel(words(text("Shell.TokkaBalanceTitle"), colors::TEXT))},
       {"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/TOKKAIconOutlined@1080.png", Size = 46})},
       {"Amount", TextLabel({words(amountText(props.balances.console), colors::GOOD),
                             TextTransparency = _clearness.to(state.hasAnswer ? 0 : 1)})},
       {"Spinner", isTurning ? make<Spinner>({.attributes = {Size = 50, At = 0}}) : nothing}});
}

}  // namespace shell
