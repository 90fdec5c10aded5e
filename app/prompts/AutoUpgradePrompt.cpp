#include "app/prompts/AutoUpgradePrompt.h"

#include "app/overlay/CentralOverlay.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/DisplayOrder.h"
#include "common/overlay/thunks.h"
#include "common/screen/actions.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/frames/ScreenLayers.h"

namespace app {

using namespace vuxel;

namespace {

constexpr int UPGRADE_ORDER = Constants::DisplayOrder::AutoUpgradePrompt;

const OverlayEntry AUTO_UPGRADE_PROMPT(OverlayType::AutoUpgradePrompt, Backdrop::DimmedProgram,
                                       [](const Shared<Arguments>& arguments) {
                                         const auto given = as<AutoUpgradeArguments>(arguments);
                                         return make<AutoUpgradePrompt>({.isForced = given && given->isForced});
                                       });

int secondsToThink() {
  constexpr int USUAL = 60;
  const long seconds = flags::AutoUpgradeAlertWindowCountdown();
  return seconds > 0 ? static_cast<int>(seconds) : USUAL;
}

}  // namespace

void AutoUpgradePrompt::didMount() {
  engine::current().input().release();
  dispatch(actions::SetScreenGuiBlur{"AutoUpgradePrompt", true, UPGRADE_ORDER});
  service<Analytics>().Diag.reportCounter(props.isForced ? "AutoUpgradePrompt_Force" : "AutoUpgradePrompt_Idle", 1);
  if (!props.isForced) run(countDown());
}

void AutoUpgradePrompt::willUnmount() {
  dispatch(actions::SetScreenGuiBlur{"AutoUpgradePrompt", false, UPGRADE_ORDER});
}

Promise<Done> AutoUpgradePrompt::countDown() {
  for (int left = secondsToThink(); left > 0; --left) {
    setState(&AutoUpgradePromptState::secondsLeft, left);
    co_await wait(1);
  }
  service<Analytics>().Diag.reportCounter("AutoUpgradePrompt_Idle_Timeout", 1);
  upgrade();
  co_return Done{};
}

void AutoUpgradePrompt::answer(bool mayUpgrade) {
  if (!props.isForced) {
    const auto& counters = service<Analytics>().Diag;
    counters.reportCounter(mayUpgrade ? "AutoUpgradePrompt_Idle_Ok" : "AutoUpgradePrompt_Idle_Cancel", 1);
    counters.reportStats("AutoUpgradePrompt_Idle_Response", secondsToThink() - state.secondsLeft);
  }
  mayUpgrade ? upgrade() : dispatch(thunks::CloseCentralOverlay);
}

void AutoUpgradePrompt::upgrade() const {
  dispatch(thunks::CloseCentralOverlay);
  engine::current().host().memory.set("DoUpgrade", "");
}

std::string AutoUpgradePrompt::message() const {
  if (props.isForced) return text("CommonUI.Controls.Label.AutoUpgradeForce");
  const int minutes = state.secondsLeft / 60;
  const char* const unit = minutes > 0 ? "CommonUI.Controls.Label.Minutes" : "CommonUI.Controls.Label.Seconds";
  return text("CommonUI.Controls.Label.AutoUpgradeIdle",
              {{"time", minutes > 0 ? minutes : state.secondsLeft}, {"unit", text(unit)}});
}

Element AutoUpgradePrompt::render() {
  const Element window = make<widgets::AlertWindow>({.titleText = text("CommonUI.Messages.Label.Alert"),
                                                     .messageText = message(),
                                                     .confirmButtonText = text("CommonUI.Messages.Action.OK"),
                                                     .onConfirm = [this] { answer(true); },
                                                     .hasCancelButton = !props.isForced,
                                                     .onCancel = [this] { answer(false); }});
  const Element all = Frame({Size = WHOLE, Active = true}, {{"Window", window}});  // a play-time message lies below
  return make<widgets::ScreenGuiWithBlurControl>({.displayOrder = UPGRADE_ORDER, .children = {{"Prompt", all}}});
}

}  // namespace app
