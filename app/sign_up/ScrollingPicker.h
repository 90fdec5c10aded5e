#pragma once

#include <optional>

#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace app {

struct ScrollingPickerProps {
  std::size_t count = 0;
  double entrySize = 50;  // along the way that it scrolls
  bool isHorizontal = false, clips = true;
  Callback<vuxel::Element(std::size_t index)> renderEntry = {};  // fills its parent
  double target = 0;  // the entry in the middle; between two where it ends in .5
  // The person wants another entry there: it stays as the new target.
  Callback<void(std::size_t index)> onSelected = {};
  Attributes attributes = {};
  bool operator==(const ScrollingPickerProps&) const = default;
};

// A strip of entries that is dragged, flung, tapped or turned by the wheel, and rests with one of them in the middle.
class ScrollingPicker : public vuxel::Component<ScrollingPickerProps> {
  void init() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;

  struct Press {
    double began = 0, start = 0, last = 0;
    bool hasMoved = false;
  };
  void press(const Input& input);
  void turn(Vector2 notches);
  void drag(const Input& input);
  void release(const Input& input);
  void select(double index);
  void moveTo(double index);

  double along(Vector2 point) const { return props.isHorizontal ? point.x : point.y; }
  double last() const { return props.count > 0 ? static_cast<double>(props.count - 1) : 0; }

  const ObjectRef _frame = ObjectRef::slot();
  const vuxel::Binding<double> _middle{0};  // which entry is there
  vello::Motor _motor{0, [this](double index) { _middle.set(index); }};
  std::optional<Press> _press;
  double _target = 0;
  double _turned = 0;  // by the wheel, of a notch: touchpads tell parts of them
};

}  // namespace app
