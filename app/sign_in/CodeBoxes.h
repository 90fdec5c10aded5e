#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace app {

struct CodeBoxesProps {
  std::size_t characterCount = 6;
  std::string value = {};
  Callback<void(const std::string& digits)> onValueChanged = {};  // all that there are so far
  Callback<void()> onFocused = {};
  ObjectRef input = {};  // a slot for the text box behind them
  Attributes attributes = {};
  bool operator==(const CodeBoxesProps&) const = default;
};

struct CodeBoxesState {
  bool isCursorVisible = true;
  bool operator==(const CodeBoxesState&) const = default;
};

// A box for each digit of a code. Whatever is typed or pasted, only its digits arrive.
class CodeBoxes : public vuxel::Component<CodeBoxesProps, CodeBoxesState> {
  void didMount() override { run(blink()); }
  vuxel::Element render() override;
  Promise<Done> blink();
  void follow(Object& box) const;
};

}  // namespace app
