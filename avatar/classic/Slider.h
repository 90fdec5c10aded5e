#pragma once

#include <optional>

#include "packages/vuxel/Component.h"

namespace avatar {

struct SliderProps {
  double value = 0;                             // 0 to 1
  Callback<void(double value)> onChanged = {};  // while the finger moves; nothing: the knob stays where it is
  Callback<void(bool isHeld)> onHeld = {};      // a list around it shall not scroll meanwhile
  Attributes attributes = {};
  bool operator==(const SliderProps&) const = default;
};

// A knob on a line, which a finger takes along. One that goes up or down from it scrolls the list instead.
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

  const ObjectRef _line = ObjectRef::slot();
  std::optional<Press> _press;
};

}  // namespace avatar
