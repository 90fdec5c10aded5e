#include "site/pictures/Brush.h"

namespace site {

std::string paint(Size size, const std::string& seed, const std::function<void(Brush&)>& draw) {
  drawing::Bitmap picture(size.width, size.height);
  const drawing::Surface surface = surfaceOf(picture);
  const drawing::Cairo cairo = cairoOn(surface);
  cairo_scale(cairo.get(), size.height, size.height);
  std::seed_seq seeds(seed.begin(), seed.end());
  Brush brush{{cairo.get()}, static_cast<double>(size.width) / size.height, std::mt19937(seeds)};
  draw(brush);
  return encodePng(picture);
}

}  // namespace site
