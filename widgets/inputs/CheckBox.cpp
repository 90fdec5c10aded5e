#include "widgets/inputs/CheckBox.h"

namespace widgets {

using namespace vuxel;

Element CheckBox::render() {
  const char* const box = _pointer.isOver() ? "UniApp/graphic/checkbox_unchecked_hover"
                          : props.enabled   ? "UniApp/graphic/checkbox_unchecked"
                                            : "UniApp/graphic/checkbox_unchecked_disabled";
  const char* const mark =
      props.enabled ? "UniApp/graphic/checkbox_checked" : "UniApp/graphic/checkbox_checked_disabled";
  const auto press = [this] {
    if (props.enabled) props.onActivated();
  };
  return ImageButton({Size = 20, _pointer.follow(), Activated = press, Image = box,
                      ImageTransparency = props.enabled ? 0 : 0.4, props.attributes},
                     {{"Mark", props.selected ? ImageLabel({Size = WHOLE, Image = mark}) : nothing}});
}

}  // namespace widgets
