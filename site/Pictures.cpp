#include "site/Pictures.h"

#include <array>
#include <functional>
#include <numbers>
#include <random>

#include "drawing/Cairo.h"
#include "engine/Values.h"

namespace site {

namespace {

struct Brush {
  cairo_t* cairo;
  std::mt19937 random;  // its numbers are the same everywhere

  double between(double low, double high) { return low + (high - low) * (random() / 4294967296.0); }
  void colour(Color color, double opacity = 1) { cairo_set_source_rgba(cairo, color.r, color.g, color.b, opacity); }
  void circle(double x, double y, double radius) {
    cairo_arc(cairo, x, y, radius, 0, 2 * std::numbers::pi);
    cairo_fill(cairo);
  }
  void box(double x, double y, double width, double height) {
    cairo_rectangle(cairo, x, y, width, height);
    cairo_fill(cairo);
  }
  void gradient(Color top, Color bottom, double height) {
    const drawing::Pattern pattern(cairo_pattern_create_linear(0, 0, 0, height));
    cairo_pattern_add_color_stop_rgb(pattern.get(), 0, top.r, top.g, top.b);
    cairo_pattern_add_color_stop_rgb(pattern.get(), 1, bottom.r, bottom.g, bottom.b);
    cairo_set_source(cairo, pattern.get());
    cairo_paint(cairo);
  }
};

// Draws on a field 1 high and as wide as the picture's shape asks.
std::string draw(const std::string& id, int width, int height, const std::function<void(Brush&, double width)>& paint) {
  drawing::Bitmap picture(width, height);
  const drawing::Surface surface = surfaceOf(picture);
  const drawing::Cairo cairo = cairoOn(surface);
  cairo_scale(cairo.get(), height, height);
  std::seed_seq seed(id.begin(), id.end());
  Brush brush{cairo.get(), std::mt19937(seed)};
  paint(brush, static_cast<double>(width) / height);
  return encodePng(picture);
}

struct Scene {
  Color sky, horizon, sun, far, near, house;
};
constexpr std::array<Scene, 5> SCENES = {{
    {rgb(38, 70, 130), rgb(247, 178, 133), rgb(255, 233, 190), rgb(96, 88, 140), rgb(48, 54, 92), rgb(236, 98, 82)},
    {rgb(66, 160, 220), rgb(206, 236, 246), rgb(255, 250, 214), rgb(122, 180, 130), rgb(66, 132, 92),
     rgb(244, 190, 72)},
    {rgb(22, 28, 60), rgb(74, 86, 150), rgb(236, 240, 255), rgb(44, 56, 104), rgb(24, 32, 66), rgb(104, 214, 196)},
    {rgb(236, 130, 108), rgb(252, 220, 168), rgb(255, 246, 222), rgb(190, 104, 104), rgb(116, 62, 88),
     rgb(252, 240, 220)},
    {rgb(92, 190, 190), rgb(232, 244, 214), rgb(255, 255, 255), rgb(88, 150, 140), rgb(40, 92, 100),
     rgb(240, 112, 140)},
}};

void hills(Brush& brush, double width, double top, Color colour) {
  brush.colour(colour);
  cairo_move_to(brush.cairo, 0, 1);
  cairo_line_to(brush.cairo, 0, top);
  const double step = brush.between(0.3, 0.5);
  for (double x = 0; x < width; x += step) {
    const double rise = brush.between(0.05, 0.16);
    cairo_curve_to(brush.cairo, x + step * 0.3, top - rise, x + step * 0.7, top - rise, x + step, top);
  }
  cairo_line_to(brush.cairo, width + step, 1);
  cairo_fill(brush.cairo);
}

}  // namespace

std::string scenery(const std::string& id, int width, int height) {
  return draw(id, width, height, [](Brush& brush, double wide) {
    const Scene& scene = SCENES[brush.random() % SCENES.size()];
    brush.gradient(scene.sky, scene.horizon, 0.8);
    const double sunX = brush.between(0.2, 0.8) * wide;
    const double sunY = brush.between(0.18, 0.4);
    brush.colour(scene.sun, 0.25);
    brush.circle(sunX, sunY, 0.17);
    brush.colour(scene.sun);
    brush.circle(sunX, sunY, 0.1);
    hills(brush, wide, 0.68, scene.far);

    const int towers = 3 + static_cast<int>(brush.random() % 4);
    for (int i = 0; i < towers; ++i) {
      const double side = brush.between(0.08, 0.15);
      const double x = (i + brush.between(0.25, 0.6)) / towers * wide;
      const double top = brush.between(0.38, 0.64);
      brush.colour(scene.house);
      brush.box(x, top, side, 1 - top);
      brush.colour({0, 0, 0}, 0.16);
      brush.box(x + side * 0.62, top, side * 0.38, 1 - top);
      brush.colour(scene.sun, 0.9);
      for (double y = top + side * 0.3; y < 0.8; y += side * 0.55)
        brush.box(x + side * 0.16, y, side * 0.26, side * 0.26);
    }
    hills(brush, wide, 0.86, scene.near);
  });
}

std::string portrait(const std::string& id, int width, int height) {
  return draw(id, width, height, [](Brush& brush, double wide) {
    constexpr std::array<Color, 5> SKINS = {rgb(250, 214, 180), rgb(232, 184, 140), rgb(196, 140, 100),
                                            rgb(146, 98, 70), rgb(98, 66, 50)};
    constexpr std::array<Color, 5> HAIRS = {rgb(48, 36, 34), rgb(112, 66, 40), rgb(214, 160, 84), rgb(170, 62, 44),
                                            rgb(84, 92, 140)};
    constexpr std::array<Color, 5> SHIRTS = {rgb(232, 92, 84), rgb(62, 140, 200), rgb(76, 168, 122), rgb(240, 180, 70),
                                             rgb(140, 104, 190)};
    const Color skin = SKINS[brush.random() % SKINS.size()];
    const Color hair = HAIRS[brush.random() % HAIRS.size()];
    const Color shirt = SHIRTS[brush.random() % SHIRTS.size()];
    const double x = wide / 2;
    brush.gradient(rgb(222, 232, 242), rgb(190, 206, 224), 1);
    brush.colour(shirt);
    brush.circle(x, 1.08, 0.36);
    brush.colour(skin);
    brush.box(x - 0.07, 0.62, 0.14, 0.16);
    brush.colour(hair);
    brush.circle(x, 0.42, 0.265);
    brush.colour(skin);
    brush.circle(x, 0.47, 0.225);
    brush.colour(rgb(40, 36, 44));
    brush.circle(x - 0.085, 0.46, 0.024);
    brush.circle(x + 0.085, 0.46, 0.024);
    cairo_set_line_width(brush.cairo, 0.022);
    cairo_set_line_cap(brush.cairo, CAIRO_LINE_CAP_ROUND);
    cairo_arc(brush.cairo, x, 0.52, 0.085, 0.2 * std::numbers::pi, 0.8 * std::numbers::pi);
    cairo_stroke(brush.cairo);
  });
}

}  // namespace site
