#include "widgets/toasts/Toast.h"

#include <algorithm>

#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/BarSizes.h"
#include "common/screen/slices.h"
#include "common/toasts/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/uikivo/SlideFromTopToast.h"
#include "widgets/frames/ScreenLayers.h"
#include "widgets/toasts/CapsuleToast.h"

namespace widgets {

using namespace vuxel;

void Toast::mapState(const kelta::State& store, Props& props) {
  props.message = store[slices::CurrentToastMessage];
  props.route = currentRoute(store);
  // No page has a top bar where people sign in. The chat has its own, which tells nobody how high it is.
  const TopBarHeights& bars = store[slices::TopBar];
  const bool hasBar = !store[slices::LocalUserId].empty();
  props.barHeight =
      hasBar ? std::max(bars.topBarHeight, bars.statusBarHeight + Constants::TOP_BAR_SIZE) : bars.statusBarHeight;
  props.screenWidth = store[slices::ScreenSize].x;
}

void Toast::didMount() { receive(props.message); }

void Toast::didUpdate(const Props& previous, const ToastState&) {
  if (props.message != previous.message) receive(props.message);
  const bool isOfLastPage =
      props.route != previous.route && state.shown && state.shown->toastType == ToastType::QuickLaunchError;
  if (isOfLastPage) dispatch(thunks::DismissToast, state.shown);
}

void Toast::receive(Shared<ToastMessage> message) {
  if (message && message->toastMessage.empty()) message = nullptr;
  setState([&](ToastState& now) {
    if (now.isOpen || now.waiting) {
      now.waiting = message;
      now.isOpen = false;
    } else if (message) {
      now.shown = message;  // also in place of one that is just leaving
      now.isOpen = true;
    }
  });
}

void Toast::activate() {
  const Shared<ToastMessage> toast = state.shown;
  if (!toast) return;
  const bool isOwnPage = flags::IsUniGameDetailsPageEnabled();
  const std::string game = isOwnPage ? std::string(toast->universeId) : std::string(toast->placeId);
  if (toast->toastType == ToastType::QuickLaunchError && !game.empty())
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = game});
  dispatch(thunks::DismissToast, toast);
}

void Toast::dismissed() {
  dispatch(thunks::DismissToast, state.shown);
  setState([](ToastState& now) {
    now.shown = std::exchange(now.waiting, nullptr);
    now.isOpen = now.shown != nullptr;
  });
}

Element Toast::render() {
  return make<ScreenGuiWithBlurControl>(
      {.displayOrder = props.displayOrder, .children = {{"Toast", state.shown ? renderToast() : nothing}}});
}

Element Toast::renderToast() {
  constexpr double MARGIN = 10, MAX_WIDTH = 400;
  const ToastMessage& toast = *state.shown;
  const auto localized = [&](const std::string& shown) {
    return toast.isLocalized || shown.empty() ? shown : text(shown);
  };
  const std::string title = localized(toast.toastMessage), subtitle = localized(toast.toastSubMessage);
  if (!flags::GetFFlagUniAppUseUIKivoToasts()) {
    return make<CapsuleToast>({.title = title,
                               .subtitle = subtitle,
                               .show = state.isOpen,
                               .isHurried = state.waiting != nullptr,
                               .top = std::max(props.barHeight, toast.top),
                               .maxWidth = std::min(props.screenWidth - 2 * MARGIN, MAX_WIDTH),
                               .onActivated = _activate,
                               .onDismissed = _dismissed});
  }
  const char* const icon =
      toast.toastType == ToastType::NetworkingError ? "UniApp/graphic/ic_alert"
      : toast.toastType == ToastType::SuccessConfirmation || toast.toastType == ToastType::InformationMessage
          ? "UniApp/graphic/ic_logo"
          : "";
  uikivo::ToastContent content{.toastTitle = title, .onDismissed = _dismissed};
  if (!subtitle.empty()) content.toastSubtitle = subtitle;
  if (*icon) content.iconImage = {Image = icon};
  if (toast.toastType == ToastType::QuickLaunchError) content.onActivated = _activate;
  uikivo::SlideFromTopToastProps given{.show = state.isOpen, .toastContent = std::move(content)};
  if (flags::IsFFlagUniAppFixToastNotchOverlapEnabled())
    given.position = Length2(HALF, engine::current().host().screen.statusBar.get().y + 20);
  return make<uikivo::SlideFromTopToast>(std::move(given));
}

}  // namespace widgets
