#pragma once

#include <array>
#include <optional>

#include "packages/vuxel/Component.h"

namespace avatar {

struct SliderProps {
  double value = 0;                             // 0 to 1, like the next two
  double step = 0.01;                           // that a gamepad goes
  std::optional<double> usual = {};             // marked on the line
  Callback<void(double value)> onChanged = {};  // while the finger moves; nothing: the knob stays where it is
  Callback<void(bool isHeld)> onHeld = {};      // a list around it shall not scroll meanwhile
  Attributes attributes = {};
  bool operator==(const SliderProps&) const = default;
};

// A knob on a line, which a finger takes along. One that goes up or down from it scrolls the list instead. A gamepad
// moves the selected knob step by step, and on as long as it is pushed.
class Slider : public vuxel::Component<SliderProps> {
  struct Press {
    int finger = 0;
    Vector2 start = {};
    double value = 0;  // where the knob was
    bool isHeld = false;
  };

  vuxel::Element render() override;
  void press(const Input& input);
  void drag(const Input& input);
  void release(const Input& input);
  void hearGamepad();
  void push(double way);
  Promise<Done> slide();

  const ObjectRef _line = ObjectRef::slot(), _knob = ObjectRef::slot();
  std::optional<Press> _press;
  std::array<Connection, 3> _gamepad;  // while the knob is selected
  double _push = 0;                    // what it adds each time
  Newest _sliding;
};

}  // namespace avatar
