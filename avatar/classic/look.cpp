#include "avatar/classic/look.h"

#include <array>

#include "common/style/AppStyleProvider.h"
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

vuxel::Element wornMark(const Attributes& place) {
  const double size = 22 * unit();
  return vuxel::ImageLabel(
      {Size = size, Image = "AE/Graphic/gr-nav-selected", ImageColor = theme().Success, place},
      {{"Check", vuxel::ImageLabel({Size = 0.64 * size, At = HALF, Image = "UniApp/icons/actions_selectOn"})}});
}

std::string iconOf(const Category& category, bool isOpen) {
  return "AE/Icons/" + category.icon + (isOpen ? "-on" : "");
}

vuxel::Children signOf(const Category& category, const std::string& name, bool isOpen, const Attributes& words) {
  const Color& color = isOpen ? theme().TextEmphasis : theme().TextDefault;
  return {
      {"Icon", vuxel::ImageLabel({Size = 24, At = {HALF, 8}, Image = iconOf(category, isOpen), ImageColor = color})},
      {"Label", vuxel::TextLabel(
                    {textLook(font().Footer, color), Text = name, At = {HALF, WHOLE - 6}, Size = {WHOLE, 16}, words})}};
}

Attributes selectable(Mark mark) {
  return {Selectable = true, Highlight = engine::local<Highlights>().boxes.at(static_cast<std::size_t>(mark))};
}

}  // namespace avatar
