#include <array>
#include <numbers>

#include "site/Pictures.h"
#include "site/pictures/Brush.h"

namespace site {

namespace {

struct Palette {
  Color sky, horizon, ground;
};
constexpr std::array<Palette, 14> PALETTES = {{
    {rgb(38, 92, 190), rgb(120, 200, 240), rgb(28, 66, 132)},     // sea
    {rgb(255, 126, 95), rgb(254, 202, 130), rgb(178, 62, 84)},    // evening
    {rgb(32, 150, 120), rgb(170, 226, 140), rgb(18, 96, 88)},     // wood
    {rgb(104, 70, 190), rgb(214, 142, 232), rgb(62, 40, 124)},    // violet
    {rgb(255, 184, 48), rgb(255, 236, 150), rgb(226, 120, 30)},   // noon
    {rgb(18, 30, 74), rgb(72, 92, 176), rgb(10, 18, 48)},         // night
    {rgb(232, 62, 96), rgb(255, 156, 160), rgb(146, 26, 70)},     // berry
    {rgb(0, 168, 190), rgb(176, 240, 226), rgb(0, 106, 132)},     // lagoon
    {rgb(150, 92, 58), rgb(238, 198, 146), rgb(96, 54, 38)},      // cocoa
    {rgb(120, 190, 60), rgb(228, 244, 150), rgb(66, 132, 48)},    // meadow
    {rgb(246, 120, 186), rgb(255, 214, 226), rgb(184, 62, 136)},  // sugar
    {rgb(70, 84, 104), rgb(168, 188, 206), rgb(42, 52, 70)},      // slate
    {rgb(250, 108, 40), rgb(255, 200, 96), rgb(170, 52, 30)},     // fire
    {rgb(60, 60, 170), rgb(110, 220, 220), rgb(36, 34, 110)},     // aurora
}};

void rays(Brush& brush, const Palette& palette) {
  const Vector2 from = {brush.width / 2, 0.56};
  brush.color(lighter(palette.horizon, 0.5), 0.35);
  constexpr int COUNT = 12;
  const double start = brush.between(0, 1);
  for (int i = 0; i < COUNT; ++i) {
    const double angle = start + i * 2 * std::numbers::pi / COUNT;
    const double next = angle + std::numbers::pi / COUNT;
    brush.shape({from,
                 {from.x + 3 * std::cos(angle), from.y + 3 * std::sin(angle)},
                 {from.x + 3 * std::cos(next), from.y + 3 * std::sin(next)}});
  }
}

void hills(Brush& brush, const Palette& palette) {
  brush.color(lighter(palette.horizon, 0.6));
  brush.circle(brush.between(0.15, 0.85) * brush.width, brush.between(0.16, 0.3), 0.11);
  for (const auto& [top, share] : {std::pair(0.6, 0.45), std::pair(0.74, 0.75), std::pair(0.88, 1.0)}) {
    brush.color(mixed(palette.horizon, palette.ground, share));
    for (double x = brush.between(-0.2, 0.1); x < brush.width + 0.3; x += brush.between(0.35, 0.6))
      brush.oval(x, 1.02, brush.between(0.35, 0.5), 1.02 - top + brush.between(-0.05, 0.05));
  }
}

void waves(Brush& brush, const Palette& palette) {
  brush.color(lighter(palette.horizon, 0.7), 0.7);
  for (int i = 0; i < 3; ++i) {
    const double x = brush.between(0, brush.width);
    const double y = brush.between(0.1, 0.36);
    brush.box(x - 0.14, y, 0.28, 0.06, 0.03);
    brush.circle(x - 0.03, y, 0.06);
    brush.circle(x + 0.05, y + 0.01, 0.045);
  }
  for (int row = 0; row < 4; ++row) {
    brush.color(mixed(palette.horizon, palette.ground, 0.3 + row * 0.23));
    constexpr double STEP = 0.16;
    const double top = 0.64 + row * 0.1;
    const double start = brush.between(-STEP, 0);
    cairo_move_to(brush.cairo, start, 1.1);
    cairo_line_to(brush.cairo, start, top);
    for (double x = start; x < brush.width; x += STEP)
      cairo_curve_to(brush.cairo, x + STEP / 3, top + 0.05, x + STEP * 2 / 3, top + 0.05, x + STEP, top);
    cairo_line_to(brush.cairo, brush.width + STEP, 1.1);
    cairo_fill(brush.cairo);
  }
}

void stars(Brush& brush, const Palette& palette) {
  brush.gradient(darker(palette.ground, 0.4), palette.sky);
  brush.all();
  for (int i = 0; i < 40; ++i) {
    brush.color({1, 1, 1}, brush.between(0.3, 1));
    brush.circle(brush.between(0, brush.width), brush.between(0, 0.8), brush.between(0.004, 0.012));
  }
  brush.color(lighter(palette.horizon, 0.3));
  brush.oval(brush.width / 2, 1.25, 0.5 + brush.width * 0.4, 0.5);
  brush.color(palette.ground, 0.25);
  for (int i = 0; i < 5; ++i)
    brush.oval(brush.between(0, brush.width), brush.between(0.86, 0.98), brush.between(0.04, 0.1), 0.02);
}

void dots(Brush& brush, const Palette& palette) {
  brush.color(palette.ground, 0.35);
  constexpr double STEP = 0.1;
  for (int row = 0; row < 11; ++row) {
    for (double x = row % 2 * STEP / 2; x < brush.width + STEP; x += STEP)
      brush.circle(x, row * STEP, 0.006 + row * 0.0045);
  }
}

void skyline(Brush& brush, const Palette& palette) {
  for (const double share : {0.4, 0.8}) {
    for (double x = brush.between(-0.1, 0); x < brush.width;) {
      const double wide = brush.between(0.1, 0.2);
      const double top = brush.between(0.35, 0.6) + share * 0.2;
      brush.color(mixed(palette.horizon, palette.ground, share));
      brush.box(x, top, wide, 1, 0.012);
      brush.color(lighter(palette.horizon, 0.6), 0.8);
      for (double y = top + 0.05; y < 0.95; y += 0.08) {
        for (double at = x + 0.025; at < x + wide - 0.03; at += 0.045) {
          if (brush.random() % 3 != 0) brush.box(at, y, 0.022, 0.034);
        }
      }
      x += wide + 0.01;
    }
  }
}

void stripes(Brush& brush, const Palette& palette) {
  brush.color(palette.ground, 0.3);
  for (double x = -1.2; x < brush.width; x += 0.3) brush.shape({{x, 1}, {x + 0.15, 1}, {x + 1.15, 0}, {x + 1, 0}});
  brush.color(lighter(palette.horizon, 0.5), 0.45);
  brush.circle(brush.width / 2, 0.52, 0.42);
}

constexpr std::array BACKDROPS = {rays, hills, waves, dots, skyline, stripes, stars};

}  // namespace

// Neighbours in a list have other colours and backdrops.
std::string gamePicture(const Game& game, int number, Size size) {
  return paint(size, game.id + "/" + std::to_string(number), [&](Brush& brush) {
    const auto place = toNumber<std::size_t>(game.id).value() + static_cast<std::size_t>(number);
    const Palette& palette = PALETTES[place * 5 % PALETTES.size()];
    brush.gradient(palette.sky, palette.horizon);
    brush.all();
    BACKDROPS[(place + place / BACKDROPS.size()) % BACKDROPS.size()](brush, palette);

    const auto emblem = [&](int index) {  // in colours, also where letters have such a sign
      constexpr const char* AS_PICTURE = "\uFE0F";
      return game.emblems[static_cast<std::size_t>(number + index) % game.emblems.size()] + AS_PICTURE;
    };
    const double middle = brush.width / 2;
    const double aside = (number % 2 == 0 ? 1 : -1) * std::min(0.01 + brush.width * 0.35, middle - 0.1);
    brush.sticker(emblem(1), {middle - aside, 0.27}, 0.3, brush.between(-0.3, 0.3));
    brush.sticker(emblem(2), {middle + aside, 0.78}, 0.28, brush.between(-0.3, 0.3));
    brush.sticker(emblem(0), {middle, 0.53}, 0.66, brush.between(-0.1, 0.1));
  });
}

}  // namespace site
