#include "app/more/DevSubOverlays.h"

#include "app/more/thunks.h"
#include "app/overlay/CentralOverlay.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/actions.h"
#include "common/overlay/thunks.h"
#include "widgets/alerts/AlertWindow.h"
#include "widgets/menus/FormBasedContextualMenu.h"
#include "widgets/menus/ListPicker.h"

namespace app {

using namespace vuxel;

namespace {

struct DevSubMoreMenuProps {
  Shared<DevSubMoreArguments> arguments = {};
  bool operator==(const DevSubMoreMenuProps&) const = default;
};

class DevSubMoreMenu : public Component<DevSubMoreMenuProps> {
  void confirmCancel() {
    DevSubConfirmCancelArguments arguments;
    arguments.devSub = props.arguments->devSub;
    dispatch(actions::SetCentralOverlay{OverlayType::DevSubConfirmCancel, share(std::move(arguments))});
  }
  void renew() {
    dispatch(thunks::CloseCentralOverlay);
    thunks::PatchDevSub(service<Session>(), props.arguments->devSub.id, true);
  }

  Element render() override {
    constexpr double MAX_HEIGHT = 162;
    const widgets::PickerItem cancel = {.text = text("Feature.DevSubs.Action.CancelSubscription"),
                                        .onSelect = [this] { confirmCancel(); }};
    const widgets::PickerItem renewal = {.text = text("Feature.DevSubs.Action.RenewSubscription"),
                                         .onSelect = [this] { renew(); }};
    return make<widgets::FormBasedContextualMenu>(
        {.content = widgets::ListPicker({props.arguments->devSub.isAutoRenewing ? cancel : renewal}, MAX_HEIGHT),
         .anchor = props.arguments->anchor,
         .enablePopUpCancelButton = false});
  }
};

struct DevSubConfirmCancelProps {
  std::string id = {};
  bool operator==(const DevSubConfirmCancelProps&) const = default;
};

class DevSubConfirmCancelPrompt : public Component<DevSubConfirmCancelProps> {
  void cancel() {
    dispatch(thunks::CloseCentralOverlay);
    thunks::PatchDevSub(service<Session>(), props.id, false);
  }

  Element render() override {
    return make<widgets::AlertWindow>({.titleText = text("Feature.DevSubs.Action.CancelSubscription"),
                                       .titleTextSize = 22,
                                       .messageText = text("Feature.DevSubs.Message.ConfirmCancellation"),
                                       .confirmButtonText = text("CommonUI.Controls.Action.Confirm"),
                                       .onConfirm = [this] { cancel(); },
                                       .hasCancelButton = true,
                                       .cancelButtonText = text("CommonUI.Controls.Action.Back"),
                                       .onCancel = [this] { dispatch(thunks::CloseCentralOverlay); }});
  }
};

const OverlayEntry MENU(OverlayType::DevSubMore, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<DevSubMoreArguments>(arguments);
  return given ? make<DevSubMoreMenu>({.arguments = given}) : nothing;
});
const OverlayEntry PROMPT(OverlayType::DevSubConfirmCancel, Backdrop::Dimmed, [](const Shared<Arguments>& arguments) {
  const auto given = as<DevSubConfirmCancelArguments>(arguments);
  return given ? make<DevSubConfirmCancelPrompt>({.id = given->devSub.id}) : nothing;
});

}  // namespace

}  // namespace app
