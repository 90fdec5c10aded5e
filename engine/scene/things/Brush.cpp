#include "engine/scene/things/Brush.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {
constexpr double PI = std::numbers::pi;
}  // namespace

Color mixed(Color a, Color b, double share) {
  return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share};
}

void Brush::gradient(Color top, Color bottom, double from, double to) {
  const drawing::Pattern pattern(cairo_pattern_create_linear(0, from, 0, to));
  cairo_pattern_add_color_stop_rgb(pattern.get(), 0, top.r, top.g, top.b);
  cairo_pattern_add_color_stop_rgb(pattern.get(), 1, bottom.r, bottom.g, bottom.b);
  cairo_set_source(cairo, pattern.get());
}

void Brush::oval(double x, double y, double radiusX, double radiusY) {
  cairo_save(cairo);
  cairo_translate(cairo, x, y);
  cairo_scale(cairo, radiusX, radiusY);
  cairo_arc(cairo, 0, 0, 1, 0, 2 * PI);
  cairo_restore(cairo);
  cairo_fill(cairo);
}

void Brush::star(double x, double y, double radius) {
  for (int i = 0; i < 10; ++i) {
    const double angle = i * PI / 5 - PI / 2;
    const double reach = i % 2 == 0 ? radius : radius * 0.45;
    cairo_line_to(cairo, x + reach * std::cos(angle), y + reach * std::sin(angle));
  }
  cairo_close_path(cairo);
  cairo_fill(cairo);
}

void Brush::line(Vector2 from, Vector2 to) {
  cairo_move_to(cairo, from.x, from.y);
  cairo_line_to(cairo, to.x, to.y);
  cairo_stroke(cairo);
}

void Brush::traceBox(double x, double y, double width, double height, double corner) {
  constexpr double QUARTER = PI / 2;
  corner = std::min({corner, width / 2, height / 2});
  cairo_new_sub_path(cairo);
  cairo_arc(cairo, x + width - corner, y + corner, corner, -QUARTER, 0);
  cairo_arc(cairo, x + width - corner, y + height - corner, corner, 0, QUARTER);
  cairo_arc(cairo, x + corner, y + height - corner, corner, QUARTER, 2 * QUARTER);
  cairo_arc(cairo, x + corner, y + corner, corner, 2 * QUARTER, 3 * QUARTER);
  cairo_close_path(cairo);
}

void Brush::box(double x, double y, double width, double height, double corner) {
  traceBox(x, y, width, height, corner);
  cairo_fill(cairo);
}

void Brush::trace(std::initializer_list<Vector2> corners) {
  cairo_new_path(cairo);
  for (const Vector2 corner : corners) cairo_line_to(cairo, corner.x, corner.y);
  cairo_close_path(cairo);
}

void Brush::shape(std::initializer_list<Vector2> corners) {
  trace(corners);
  cairo_fill(cairo);
}

void Brush::form(std::string_view form) {
  const auto oval = [&](double y, double height, double from = 0, double to = 2 * PI) {
    cairo_save(cairo);
    cairo_translate(cairo, 0.5, y);
    cairo_scale(cairo, 0.5, height);
    cairo_arc(cairo, 0, 0, 1, from, to);
    cairo_restore(cairo);
  };
  const auto line = [&](std::initializer_list<Vector2> corners) {
    for (const Vector2 corner : corners) cairo_line_to(cairo, corner.x, corner.y);
  };
  if (form == "ball" || form == "disc" || form == "ring") {
    oval(0.5, 0.5);
    if (form == "ring") {
      cairo_new_sub_path(cairo);
      cairo_save(cairo);
      cairo_translate(cairo, 0.5, 0.44);
      cairo_scale(cairo, 0.36, 0.3);
      cairo_arc_negative(cairo, 0, 0, 1, 2 * PI, 0);
      cairo_restore(cairo);
    }
  } else if (form == "dome") {
    oval(1, 1, PI, 2 * PI);
  } else if (form == "cone") {
    line({{0.5, 0}});
    oval(0.92, 0.08, 0, PI);
  } else if (form == "tube") {
    oval(0.1, 0.1, PI, 2 * PI);
    oval(0.9, 0.1, 0, PI);
  } else if (form == "wedge") {
    line({{0, 1}, {0.12, 0.35}, {1, 0}, {1, 1}});
  } else if (form == "wings") {
    cairo_move_to(cairo, 0.5, 0.75);
    cairo_curve_to(cairo, 0.4, 0, 0.1, -0.1, 0, 0.1);
    cairo_curve_to(cairo, 0, 0.7, 0.2, 1, 0.5, 0.75);
    cairo_curve_to(cairo, 0.8, 1, 1, 0.7, 1, 0.1);
    cairo_curve_to(cairo, 0.9, -0.1, 0.6, 0, 0.5, 0.75);
  } else if (form == "cloth") {
    line({{0.18, 0}, {0.82, 0}, {1, 0.92}});
    cairo_curve_to(cairo, 0.8, 1.04, 0.7, 0.84, 0.5, 0.94);
    cairo_curve_to(cairo, 0.3, 1.04, 0.2, 0.84, 0, 0.92);
  } else if (form == "spikes") {
    line({{0, 1}, {0, 0.15}, {0.2, 0.55}, {0.35, 0}, {0.5, 0.5}, {0.65, 0}, {0.8, 0.55}, {1, 0.15}, {1, 1}});
  } else {  // a box or a stick
    cairo_rectangle(cairo, 0, 0, 1, 1);
  }
  cairo_close_path(cairo);
}

void Brush::cover(const Cover& cover) {
  const std::string& kind = cover.pattern;
  color(cover.color);
  all();
  color(cover.second);
  if (kind == "plain") {
    box(0, 0.8, 1, 0.1);  // a ribbon, unless both colours are the same
  } else if (kind == "fade") {
    gradient(cover.color, cover.second);
    all();
  } else if (kind == "halves") {
    box(0.5, 0, 0.5, 1);
  } else if (kind == "patch") {
    box(0.3, 0.3, 0.4, 0.4, 0.06);
  } else if (kind == "stripes") {
    for (double x = 0.08; x < 1; x += 0.28) box(x, 0, 0.14, 1);
  } else if (kind == "hoops") {
    for (double y = 0.12; y < 1; y += 0.3) box(0, y, 1, 0.15);
  }
  for (int row = 0; row < 6; ++row) {
    for (int column = 0; column < 6; ++column) {
      const double x = column * 0.2 + (row % 2 == 0 ? 0 : 0.1);
      const double y = row * 0.2;
      if (kind == "dots") circle(x, y + 0.08, 0.045);
      if (kind == "stars") star(x, y + 0.08, 0.07);
      if (kind == "checks" && (row + column) % 2 == 0) box(column * 0.2, y, 0.2, 0.2);
      if (kind == "scales") {
        cairo_arc(cairo, x, y, 0.1, 0, PI);
        cairo_set_line_width(cairo, 0.03);
        cairo_stroke(cairo);
      }
    }
    if (kind == "zigzag" && row % 2 == 0) {
      for (int i = 0; i <= 10; ++i) cairo_line_to(cairo, i * 0.1, row * 0.2 + (i % 2 == 0 ? 0.1 : 0.22));
      cairo_set_line_width(cairo, 0.08);
      cairo_stroke(cairo);
    }
  }
}

}  // namespace engine
