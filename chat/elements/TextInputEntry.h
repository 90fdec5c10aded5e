#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace chat {

struct TextInputEntryProps {
  std::string icon = {}, placeholderText = {};
  Color fill = {};    // unlike what it stands on
  double indent = 0;  // of the words, in a row across the whole width; without one they stand in a round box
  std::string startText = {};
  bool takesFocus = false;  // at once
  Callback<void(const std::string& text)> onChanged = {};
  Callback<void(const std::string& text)> onFocusLost = {};
  Callback<void()> onCleared = {};  // by the cross at its end, after `onChanged`
  Attributes attributes = {};       // its place; a box is 36 high unless they say otherwise
  bool operator==(const TextInputEntryProps&) const = default;
};

struct TextInputEntryState {
  bool hasText = false;
  bool operator==(const TextInputEntryState&) const = default;
};

// A line to type into, which can be emptied by one tap.
class TextInputEntry : public vuxel::Component<TextInputEntryProps, TextInputEntryState> {
 public:
  static constexpr double ROW = 48;  // the height of one

 private:
  void init() override { setState(&TextInputEntryState::hasText, !props.startText.empty()); }
  void didMount() override;
  vuxel::Element render() override;

  const ObjectRef _box = ObjectRef::slot();
};

}  // namespace chat
