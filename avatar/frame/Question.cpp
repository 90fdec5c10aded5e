#include "avatar/frame/Question.h"

#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/overlay/thunks.h"
#include "widgets/alerts/AlertDialog.h"
#include "widgets/alerts/AlertWindow.h"

namespace avatar {

using namespace vuxel;

Element Question::render() {
  using widgets::AlertDialogProps;
  const std::string cancel = text("Feature.Catalog.Action.Cancel");
  const auto close = [this] { dispatch(thunks::CloseCentralOverlay); };
  if (!flags::GetFFlagAvatarExperienceUseUIKivoAlerts()) {
    return make<widgets::AlertWindow>({.titleText = props.title,
                                       .messageText = props.message,
                                       .content = props.content,
                                       .confirmButtonText = props.confirm,
                                       .onConfirm = props.onConfirm,
                                       .canConfirm = props.canConfirm,
                                       .isConfirming = props.isConfirming,
                                       .hasCancelButton = true,
                                       .cancelButtonText = cancel,
                                       .onCancel = close});
  }
  const auto confirm = [this](const AlertDialogProps::Texts&, const AlertDialogProps::Checks&) {
    props.onConfirm();
    return true;
  };
  return make<widgets::AlertDialog>({.title = props.title,
                                     .bodyText = props.message,
                                     .content = props.content,
                                     .buttons = {{{.text = cancel, .isSecondary = true},
                                                  {.text = props.confirm,
                                                   .isDisabled = !props.canConfirm,
                                                   .isLoading = props.isConfirming,
                                                   .onActivated = confirm}}},
                                     .onClose = close});
}

}  // namespace avatar
