#include "shell/elements/plate.h"

#include "shell/look/Look.h"

namespace shell {

Attributes plate(bool isSelected) {
  return {Image = "kvrasset://textures/ui/Shell/Buttons/Button_1080.png", SliceCenter = Rect(8, 8, 9, 9),
          ImageColor = isSelected ? colors::SELECTED : colors::BUTTON};
}

}  // namespace shell
