#include "shell/elements/plate.h"

namespace shell {

Attributes plate(const Color& color) {
  return {Image = "kvrasset://textures/ui/Shell/Buttons/Button_1080.png", SliceCenter = Rect(8, 8, 9, 9),
          ImageColor = color};
}

}  // namespace shell
