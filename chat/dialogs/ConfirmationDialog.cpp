#include "chat/dialogs/ConfirmationDialog.h"

#include "widgets/alerts/AlertWindow.h"

namespace chat {

using namespace vuxel;

Element ConfirmationDialog::render() {
  const auto cancel = [this] { _closing.close(); };
  const auto confirm = [this] {
    if (_closing.close()) props.onConfirmed();
  };
  return DialogBackdrop(cancel, make<widgets::AlertWindow>({.titleText = props.titleText,
                                                            .messageText = props.messageText,
                                                            .confirmButtonText = props.confirmText,
                                                            .onConfirm = confirm,
                                                            .hasCancelButton = true,
                                                            .cancelButtonText = props.cancelText,
                                                            .onCancel = cancel}));
}

}  // namespace chat
