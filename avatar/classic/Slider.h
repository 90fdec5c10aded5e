#pragma once

#include "packages/vuxel/Component.h"

namespace avatar {

struct SliderProps {
  double value = 0;                             // 0 to 1
  Callback<void(double value)> onChanged = {};  // while the finger moves
  Attributes attributes = {};
  bool operator==(const SliderProps&) const = default;
};

// A knob on a line. A finger takes it along from wherever it touches the line.
class Slider : public vuxel::Component<SliderProps> {
  vuxel::Element render() override;
  void move(const Input& input);

  const ObjectRef _line = ObjectRef::slot();
};

}  // namespace avatar
