#include "app/overlay/CentralOverlay.h"
#include "app/sign_in/thunks.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "widgets/alerts/AlertWindow.h"

namespace app {

using namespace vuxel;

namespace {

class ConfirmSignOut : public Component<NoState> {
  Element render() override {
    return make<widgets::AlertWindow>({.titleText = text("Application.Logout.Title.Logout"),
                                       .messageText = text("Application.Logout.Message.Confirmation"),
                                       .confirmButtonText = text("Application.Logout.Action.Logout"),
                                       .onConfirm = [this] { (void)dispatch(thunks::Logout, service<Session>()); },
                                       .hasCancelButton = true,
                                       .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }
};

const OverlayEntry ENTRY(OverlayType::ConfirmSignOut, Backdrop::Dimmed,
                         [](const Shared<Arguments>&) { return make<ConfirmSignOut>({}); });

}  // namespace

}  // namespace app
