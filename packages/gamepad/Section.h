#pragma once

#include <map>
#include <set>
#include <string>

#include "base/Callback.h"
#include "engine/input/Input.h"
#include "packages/vuxel/Component.h"

namespace gamepad {

struct SectionProps {
  bool isFocused = true;  // the gamepad is here, or in a section inside; never while that around is not
  std::map<KeyCode, Callback<void()>> keys = {};  // at their release, if the press was seen here
  bool isModal = false;                           // sections around hear no button at all
  Callback<void(Direction)> onLeave = {};         // pushed to where nothing more lies
  ObjectRef start = {};                           // the box to begin at, and to go to when it is another one
  Attributes attributes = {};
  vuxel::Children children = {};
  bool operator==(const SectionProps&) const = default;
};

// A part of the screen in which the gamepad can be: a screen, a pane, a list, a side bar. The innermost focused one
// keeps the selection: it comes back to the box that had it, or to the nearest one when that is gone.
class Section : public vuxel::Component<SectionProps> {
  void init() override;
  vuxel::Element render() override;

  struct Focus {  // of the section around
    bool is = true;
    bool operator==(const Focus&) const = default;
  };
  bool press(const Input& input);
  void keepSelection();

  const ObjectRef _frame = ObjectRef::slot();
  const std::string _name;
  std::shared_ptr<void> _listening;
  std::set<KeyCode> _pressed;
  ObjectRef _selected, _start;
  Rect _place;
  bool _isFocused = false, _wasFocused = false;

 public:
  Section();
  ~Section() override;
};

}  // namespace gamepad
