#pragma once

#include <string>

#include "chat/dialogs/DialogBackdrop.h"

namespace chat {

struct TextInputDialogProps {
  std::string titleText = {}, placeholderText = {};
  std::string startText = {};
  std::size_t maxBytes = 150;
  Callback<void(const std::string& text)> onSaved = {};
  bool operator==(const TextInputDialogProps&) const = default;
};

struct TextInputDialogState {
  std::string text = {};  // in the box
  bool operator==(const TextInputDialogState&) const = default;
};

// Asks for a line of text, such as a group's name.
class TextInputDialog : public vuxel::Component<TextInputDialogProps, TextInputDialogState> {
  void init() override;
  void didMount() override;
  vuxel::Element render() override;

  std::string _start;  // whatever becomes of it meanwhile
  const ObjectRef _box = ObjectRef::slot();
  DialogClosing _closing{*this};
};

}  // namespace chat
