#include "shell/elements/shadow.h"

namespace shell {

vuxel::Element shadow() {
  return vuxel::ImageLabel({Image = "kvrasset://textures/ui/Shell/Buttons/Generic9ScaleShadow.png",
                            SliceCenter = Rect(10, 10, 28, 28), Size = WHOLE + 3});
}

}  // namespace shell
