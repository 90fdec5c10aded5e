#include "app/prompts/AntiAddictionPrompt.h"

#include "app/sign_in/thunks.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/overlay/DisplayOrder.h"
#include "common/screen/actions.h"
#include "common/screen/slices.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/frames/ScreenLayers.h"
#include "widgets/frames/Shade.h"

namespace app {

using namespace vuxel;

namespace {
constexpr int DISPLAY_ORDER = Constants::DisplayOrder::AntiAddictionPrompt;
}

void AntiAddictionPrompt::mapState(const kelta::State& store, Props& props) {
  props.userId = store[slices::LocalUserId];
  props.screenSize = store[slices::ScreenSize];
  props.inset = store[slices::GlobalContextMenuInset];
}

void AntiAddictionPrompt::init() {
  keep(observeEvent("AntiAddictionNotifications", [this](const Json& detail, const std::string& detailType) {
    if (detailType == "InvalidAuthToken") return (void)dispatch(thunks::Logout, service<Session>());
    receive(detail["response"]["state"]);
  }));
}

// What was told to somebody is nothing for the next one.
void AntiAddictionPrompt::didUpdate(const Props& previous, const AntiAddictionPromptState&) {
  if (!previous.userId.empty() && previous.userId != props.userId) show({});
}

void AntiAddictionPrompt::receive(const Json& told) {
  constexpr int LOCKED_OUT = 2;
  AntiAddictionPromptState next{.isLockedOut = told["type"].integer() == LOCKED_OUT};
  for (const Json& message : told["messages"].items())
    next.messages.push_back({message["id"].id().value_or(""), message["text"].text().value_or("")});
  show(std::move(next));
}

void AntiAddictionPrompt::show(AntiAddictionPromptState next) {
  const bool isBlurred = next.isLockedOut && !next.messages.empty();
  dispatch(actions::SetScreenGuiBlur{"AntiAddictionPrompt", isBlurred, DISPLAY_ORDER});
  if (!next.messages.empty()) {
    engine::current().input().release();
    run(requests::AntiAddictionPostMessageRead(service<Networking>(), next.messages.front().id));
  }
  setState([&](AntiAddictionPromptState& now) { now = std::move(next); });
}

void AntiAddictionPrompt::confirm() {
  if (!state.isLockedOut) {
    AntiAddictionPromptState next = state;
    next.messages.erase(next.messages.begin());
    show(std::move(next));
  } else if (flags::UniAppStartupEnabled()) {
    run(leave());
  } else {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::LogoutConfirmation});
  }
}

Promise<Done> AntiAddictionPrompt::leave() {
  setState(&AntiAddictionPromptState::isLeaving, true);
  co_await dispatch(thunks::Leave, service<Session>());
  show({});
  co_return Done{};
}

Element AntiAddictionPrompt::render() {
  if (state.messages.empty()) return nothing;
  const Element window =
      make<widgets::AlertWindow>({.containerWidth = 400,
                                  .titleText = text("CommonUI.Messages.Label.Alert"),
                                  .messageText = state.messages.front().text,
                                  .confirmButtonText = text(state.isLockedOut ? "Application.Logout.Action.Logout"
                                                                              : "CommonUI.Messages.Action.OK"),
                                  .onConfirm = [this] { confirm(); },
                                  .isConfirming = state.isLeaving});
  return make<widgets::ScreenGuiWithBlurControl>(
      {.displayOrder = DISPLAY_ORDER, .children = {{"Prompt", widgets::Shade(props.screenSize, props.inset, window)}}});
}

}  // namespace app
