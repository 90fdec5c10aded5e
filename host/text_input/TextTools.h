#pragma once

#include <optional>

#include "engine/input/Editing.h"
#include "packages/vuxel/Component.h"

namespace host {

struct TextToolsState {
  engine::TextRange selected;
  std::optional<Rect> first, last;  // the selection's ends on the screen, where they can be seen
  std::optional<double> menuX;      // open there
  bool mayCopy = false, mayPaste = false, maySelect = false;
  bool operator==(const TextToolsState&) const = default;
};

// What helps to edit a text without a keyboard's keys: a menu that cuts, copies and pastes, and under fingers a grip at
// each end of what is selected.
class TextTools final : public vuxel::Component<vuxel::NoState, TextToolsState> {
  void init() override;
  vuxel::Element render() override;

  void follow();
  void open(double x);
  void close();
  vuxel::Element menu();
  vuxel::Element grip(const Rect& end, bool isFirst);

  ObjectRef _box;
  Connection _moved;  // the box, on the screen
};

}  // namespace host
