#include "avatar/classic/look.h"

#include <array>

#include "common/style/StylePalette.h"
#include "engine/Local.h"
#include "engine/Object.h"

namespace avatar {

namespace {

struct Highlights {
  static ObjectRef frame(const char* picture, double beyond, const Rect& slice) {
    return create(Kind::ImageLabel, {Image = std::string("kvrasset://textures/ui/Shell/AvatarEditor/") + picture,
                                     SliceCenter = slice, Position = -beyond, Size = WHOLE + 2 * beyond});
  }
  std::array<ObjectRef, 4> boxes = {frame("graphic/gr-item selector-8px corner.png", 7, {31, 31, 63, 63}),
                                    frame("graphic/gr-item selector-16px corner.png", 7, {51, 51, 103, 103}),
                                    frame("color selector/color dot-select.png", 12, {}),
                                    frame("scale/slider-select.png", 7, {})};
};

}  // namespace

double unit() { return uikivo::font().BaseSize / Gotham->BaseSize; }

Attributes selectable(Mark mark) {
  return {Selectable = true, Highlight = engine::local<Highlights>().boxes.at(static_cast<std::size_t>(mark))};
}

}  // namespace avatar
