#pragma once

#include <string>

#include "chat/dialogs/DialogBackdrop.h"

namespace chat {

struct ConfirmationDialogProps {
  std::string titleText = {}, messageText = {};
  std::string confirmText = {}, cancelText = {};
  Callback<void()> onConfirmed = {};
  bool operator==(const ConfirmationDialogProps&) const = default;
};

// Asks before something is done that cannot be undone.
class ConfirmationDialog : public vuxel::Component<ConfirmationDialogProps> {
  vuxel::Element render() override;
  DialogClosing _closing{*this};
};

}  // namespace chat
