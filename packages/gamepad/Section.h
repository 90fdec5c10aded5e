#pragma once

#include <concepts>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "base/Callback.h"
#include "engine/input/Input.h"
#include "packages/vuxel/Component.h"

namespace gamepad {

// What a button does. It may ask for the `Input`, which tells the gamepad.
class Press : public Callback<void(const Input&)> {
 public:
  using Callback::Callback;
  template <std::invocable Act>
  Press(Act act) : Callback([act = std::move(act)](const Input&) { act(); }) {}  // NOLINT
};

struct SectionProps {
  bool isFocused = true;               // the gamepad is here, or in a section inside; never while that around is not
  std::map<KeyCode, Press> keys = {};  // at their release, if the press was seen here
  Callback<void(const Input&)> onInput = {};  // at once, all else that the gamepad does
  bool isModal = false;                       // sections around hear nothing of it
  // Where pushes lead that find nothing more inside. Of the other directions the section around hears.
  std::map<Direction, Callback<void()>> leads = {};
  ObjectRef start = {};  // the box to begin at, or one around it, as soon as it is there
  bool forgets = false;  // it begins anew each time, not at the box that one left
  Attributes attributes = {};
  vuxel::Children children = {};
  bool operator==(const SectionProps&) const = default;
};

// A part of the screen in which the gamepad can be: a screen, a pane, a list, a side bar. In the innermost focused one
// something is always selected, if there is anything: the box that had it last, or the nearest when that is gone.
// Another `start` takes the selection there.
class Section : public vuxel::Component<SectionProps> {
  friend class ButtonListener;
  vuxel::Element render() override;
  void didMount() override { follow({}); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override { follow(previous.start); }

  struct Around {  // what sections inside know of this one
    Section* section = nullptr;
    bool isFocused = true;
    bool operator==(const Around&) const = default;
  };
  struct Listener {
    KeyCode key;
    Press act;
  };
  void follow(const ObjectRef& previousStart);
  Press actionOf(KeyCode key) const;  // empty for none
  bool press(const Input& input);
  void leave(Direction way);
  void keepSelection();
  ObjectRef startBox() const;

  const ObjectRef _frame = ObjectRef::slot();
  Around _around;
  std::shared_ptr<void> _area;
  bool _isFocused = false;
  std::set<KeyCode> _pressed;
  std::vector<std::weak_ptr<const Listener>> _listeners;
  ObjectRef _selected;
  Rect _place;  // where it was
  bool _isStartAwaited = true;
};

}  // namespace gamepad
