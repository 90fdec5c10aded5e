#pragma once

#include <string>

#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"

namespace shell {

struct TextEntryProps {
  std::string text = {}, placeholder = {};
  std::string title = {}, description = {};  // of the console's keyboard
  bool isPassword = false;
  Callback<void(const std::string&)> onTyped = {};  // also when the person has left the text as it was
  Attributes attributes = {};                       // with its size
  bool operator==(const TextEntryProps&) const = default;
};

// A text that is typed with the console's own keyboard. What is typed reaches nobody else, and nobody once this is
// gone.
class TextEntry : public vuxel::Component<TextEntryProps> {
  vuxel::Element render() override;
  Promise<Done> type();

  gamepad::Selected _selected{*this};
};

}  // namespace shell
