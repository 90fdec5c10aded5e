#include "app/game_details/LeaveKivoraAlert.h"

#include "app/overlay/CentralOverlay.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "common/style/AppTheme.h"
#include "widgets/alerts/AlertWindow.h"

namespace app {

using namespace vuxel;

namespace {

struct LeaveKivoraAlertProps {
  Callback<void()> continueFunc = {};
  bool operator==(const LeaveKivoraAlertProps&) const = default;
};

class LeaveKivoraAlert : public Component<LeaveKivoraAlertProps> {
  Element render() override {
    const auto leave = [this] {
      dispatch(thunks::CloseCentralOverlay);
      props.continueFunc();
    };
    return make<widgets::AlertWindow>({.titleText = text("Feature.GameDetails.Message.LeaveKivoraInquiry"),
                                       .messageText = text("Feature.GameDetails.Message.LeaveKivoraForAnotherSite"),
                                       .confirmButtonText = text("Feature.GameDetails.Action.Continue"),
                                       .onConfirm = leave,
                                       .hasCancelButton = true,
                                       .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }
};

const OverlayEntry ALERT(OverlayType::LeaveKivoraAlert, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<LeaveKivoraArguments>(arguments);
  return given ? InTheme(given->themeName, make<LeaveKivoraAlert>({.continueFunc = given->continueFunc})) : nothing;
});

}  // namespace

}  // namespace app
