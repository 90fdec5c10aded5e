#include "site/pictures/Brush.h"

#include <mutex>
#include <numbers>

#include "base/Utf8.h"
#include "drawing/FontFile.h"

namespace site {

void Brush::sticker(std::string_view emoji, Vector2 middle, double height, double turn) {
  static const drawing::FontFile FONT("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf");
  constexpr int COPIES = 12;  // of the rim
  const double rim = 0.03 * height;
  double pixels = 1;  // for one unit
  double none = 0;
  cairo_user_to_device_distance(cairo, &none, &pixels);
  static std::mutex reading;  // pictures are drawn in the background, several at a time
  drawing::GlyphMask glyph;
  {
    const std::scoped_lock lock(reading);
    glyph = FONT.mask(FONT.glyphOf(decodeUtf8(emoji).value), {.size = height * pixels * 0.85});
  }
  if (glyph.colors.empty()) return;
  drawing::Bitmap bitmap(glyph.width, glyph.height);
  bitmap.pixels = std::move(glyph.colors);
  const drawing::Surface picture = surfaceOf(bitmap);

  cairo_save(cairo);
  cairo_translate(cairo, middle.x, middle.y);
  cairo_rotate(cairo, turn);
  cairo_scale(cairo, 1 / pixels, 1 / pixels);
  cairo_translate(cairo, -glyph.width / 2.0, -glyph.height / 2.0);
  color({0, 0, 0}, 0.22);
  cairo_mask_surface(cairo, picture.get(), 0, rim * 2 * pixels);
  color({1, 1, 1});
  for (int i = 0; i < COPIES; ++i) {
    const double angle = i * 2 * std::numbers::pi / COPIES;
    cairo_mask_surface(cairo, picture.get(), std::cos(angle) * rim * pixels, std::sin(angle) * rim * pixels);
  }
  cairo_set_source_surface(cairo, picture.get(), 0, 0);
  cairo_paint(cairo);
  cairo_restore(cairo);
}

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
