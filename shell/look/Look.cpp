#include "shell/look/Look.h"

#include "engine/Local.h"
#include "engine/Object.h"

namespace shell {

Attributes look(const Type& type, const Color& color) {
  return {Font = FontFace{.weight = type.weight}, TextSize = type.size, TextColor = color};
}

Attributes fittingLook(const Type& type, const Color& color) {
  constexpr double LEAST = 0.7;
  return {look(type, color), FitText = true, MinTextSize = static_cast<int>(LEAST * type.size),
          MaxTextSize = static_cast<int>(type.size)};
}

Attributes selectionFrame() {
  return {Image = "kvrasset://textures/ui/Shell/Buttons/gr-item selector-8px corner.png",
          SliceCenter = Rect(31, 31, 63, 63), Position = -7.0, Size = WHOLE + 14};
}

Attributes selectable() {
  struct Frame {
    ObjectRef box = create(Kind::ImageLabel, selectionFrame());
  };
  return {Selectable = true, Highlight = engine::local<Frame>().box};
}

Attributes selectableByLook() {
  struct Nothing {
    ObjectRef box = create(Kind::Frame);
  };
  return {Selectable = true, Highlight = engine::local<Nothing>().box};
}

Attributes wholeScreen() {
  return {Position = {-BEYOND.x, -BEYOND.y}, Size = {WHOLE + 2 * BEYOND.x, WHOLE + 2 * BEYOND.y}};
}

}  // namespace shell
