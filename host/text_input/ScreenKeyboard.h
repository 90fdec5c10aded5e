#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Component.h"

namespace host {

struct ScreenKeyboardProps {
  ObjectRef box;  // that it types into
  TextInput type = TextInput::Default;
  ReturnKey returnKey = ReturnKey::Default;
  bool isDark = true;
  bool operator==(const ScreenKeyboardProps&) const = default;
};

enum class KeyPage : std::uint8_t { Letters, Capitals, Signs };
struct ScreenKeyboardState {
  KeyPage page = KeyPage::Letters;
  bool operator==(const ScreenKeyboardState&) const = default;
};

// Stands for the device's own keyboard. It fills its parent, and begins anew with each text box.
class ScreenKeyboard final : public vuxel::Component<ScreenKeyboardProps, ScreenKeyboardState> {
 public:
  static constexpr int ROWS = 4;

 private:
  struct Key {
    std::string name;  // "a" types itself
    double width = 1;  // in tenths of the keyboard
  };
  using Row = std::vector<Key>;

  vuxel::Element render() override;
  void willUpdate(const Props& next) override;
  void willUnmount() override { _erasing.cancel(); }

  std::vector<Row> rows() const;
  vuxel::Element keyOf(const Key& key);
  void press(const std::string& name);
  void erase(double pause);  // and again after it, while the key is held

  Timer _erasing;
};

}  // namespace host
