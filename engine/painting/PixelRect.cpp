#include "engine/painting/PixelRect.h"

#include <cstddef>

namespace engine {

void add(std::vector<PixelRect>& rects, PixelRect rect) {
  constexpr std::size_t MOST = 6;
  if (rect.isEmpty()) return;
  for (std::size_t i = 0; i < rects.size();) {
    if (cut(rects[i], rect).isEmpty()) {
      ++i;
    } else {
      rect = join(rects[i], rect);
      rects.erase(rects.begin() + static_cast<std::ptrdiff_t>(i));
      i = 0;
    }
  }
  rects.push_back(rect);
  if (rects.size() <= MOST) return;
  PixelRect all;
  for (const PixelRect& one : rects) all = join(all, one);
  rects = {all};
}

}  // namespace engine
