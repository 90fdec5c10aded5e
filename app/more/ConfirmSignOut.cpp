#include "app/overlay/CentralOverlay.h"
#include "app/sign_in/thunks.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/BackNavigationLock.h"
#include "common/overlay/thunks.h"
#include "widgets/alerts/AlertWindow.h"

namespace app {

using namespace vuxel;

namespace {

struct ConfirmSignOutState {
  bool isLeaving = false;  // there is no way back
  bool operator==(const ConfirmSignOutState&) const = default;
};

class ConfirmSignOut : public Component<NoState, ConfirmSignOutState> {
  void leave() {
    if (_locked) return;
    _locked.emplace(service<kelta::Store>());
    setState(&ConfirmSignOutState::isLeaving, true);
    (void)dispatch(thunks::Leave, service<Session>());
  }

  Element render() override {
    return make<widgets::AlertWindow>({.titleText = text("Application.Logout.Title.Logout"),
                                       .messageText = text("Application.Logout.Message.Confirmation"),
                                       .confirmButtonText = text("Application.Logout.Action.Logout"),
                                       .onConfirm = [this] { leave(); },
                                       .isConfirming = state.isLeaving,
                                       .hasCancelButton = !state.isLeaving,
                                       .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }

  std::optional<BackNavigationLock> _locked;
};

const OverlayEntry CONFIRM_SIGN_OUT(OverlayType::ConfirmSignOut, Backdrop::Dimmed,
                                    [](const Shared<Arguments>&) { return make<ConfirmSignOut>({}); });

}  // namespace

}  // namespace app
