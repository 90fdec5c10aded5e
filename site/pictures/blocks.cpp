#include "site/pictures/blocks.h"

#include <numbers>

#include "base/Text.h"

namespace site {

namespace {

constexpr double PI = std::numbers::pi;

void star(cairo_t* cairo, double x, double y, double radius) {
  for (int i = 0; i < 10; ++i) {
    const double angle = i * PI / 5 - PI / 2;
    const double reach = i % 2 == 0 ? radius : radius * 0.45;
    cairo_line_to(cairo, x + reach * std::cos(angle), y + reach * std::sin(angle));
  }
  cairo_close_path(cairo);
  cairo_fill(cairo);
}

// In a field of 1 by 1, clipped to the thing.
void pattern(Brush& brush, const Cover& cover) {
  const std::string_view kind = cover.pattern;
  cairo_t* const cairo = brush.cairo;
  brush.color(cover.second);
  if (kind == "fade") {
    brush.gradient(cover.color, cover.second);
    brush.all();
  } else if (kind == "halves") {
    brush.box(0.5, 0, 0.5, 1);
  } else if (kind == "patch") {
    brush.box(0.3, 0.3, 0.4, 0.4, 0.06);
  } else if (kind == "stripes") {
    for (double x = 0.08; x < 1; x += 0.28) brush.box(x, 0, 0.14, 1);
  } else if (kind == "hoops") {
    for (double y = 0.12; y < 1; y += 0.3) brush.box(0, y, 1, 0.15);
  }
  for (int row = 0; row < 6; ++row) {
    for (int column = 0; column < 6; ++column) {
      const double x = column * 0.2 + (row % 2 == 0 ? 0 : 0.1);
      const double y = row * 0.2;
      if (kind == "dots") brush.circle(x, y + 0.08, 0.045);
      if (kind == "stars") star(cairo, x, y + 0.08, 0.07);
      if (kind == "checks" && (row + column) % 2 == 0) brush.box(column * 0.2, y, 0.2, 0.2);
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

void trace(cairo_t* cairo, std::string_view form) {  // in a field of 1 by 1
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

struct Proportion {
  double width, height;  // of a stack's
};
Proportion proportionOf(std::string_view form) {
  if (form == "disc") return {1, 0.22};
  if (form == "ring") return {0.9, 0.34};
  if (form == "stick") return {0.14, 0.7};
  if (form == "wings") return {1, 0.7};
  if (form == "cone") return {0.62, 0.8};
  if (form == "dome") return {0.72, 0.42};
  if (form == "spikes") return {0.7, 0.4};
  if (form == "wedge") return {0.85, 0.45};
  if (form == "tube") return {0.54, 0.6};
  return {0.66, 0.6};
}

void outline(Brush& brush, Color color) {  // of the current path
  brush.color(darker(color, 0.45));
  cairo_set_line_width(brush.cairo, 0.012);
  cairo_set_line_join(brush.cairo, CAIRO_LINE_JOIN_ROUND);
  cairo_stroke(brush.cairo);
}

// Seen from the front, with its top and its right side.
void cube(Brush& brush, Rect box, const Cover& cover) {
  const double depth = std::min(box.size().x, box.size().y) * 0.18;
  const Rect front(box.min.x, box.min.y + depth, box.max.x - depth, box.max.y);
  const std::initializer_list<Vector2> top = {
      front.min, {box.min.x + depth, box.min.y}, {box.max.x, box.min.y}, {front.max.x, front.min.y}};
  const std::initializer_list<Vector2> side = {
      {front.max.x, front.min.y}, {box.max.x, box.min.y}, {box.max.x, box.max.y - depth}, front.max};
  for (const auto& [corners, color] :
       {std::pair(top, lighter(cover.color, 0.35)), std::pair(side, darker(cover.color, 0.3))}) {
    brush.color(color);
    brush.trace(corners);
    cairo_fill_preserve(brush.cairo);
    outline(brush, cover.color);
  }
  cairo_rectangle(brush.cairo, front.min.x, front.min.y, front.size().x, front.size().y);
  fill(brush, front, cover);
}

}  // namespace

void fill(Brush& brush, Rect box, const Cover& cover) {
  cairo_t* const cairo = brush.cairo;
  cairo_path_t* const path = cairo_copy_path(cairo);
  cairo_save(cairo);
  cairo_clip(cairo);
  cairo_translate(cairo, box.min.x, box.min.y);
  cairo_scale(cairo, box.size().x, box.size().y);
  brush.color(cover.color);
  brush.all();
  pattern(brush, cover);
  const drawing::Pattern light(cairo_pattern_create_linear(0, 0, 1, 0.3));
  cairo_pattern_add_color_stop_rgba(light.get(), 0, 1, 1, 1, 0.2);
  cairo_pattern_add_color_stop_rgba(light.get(), 0.45, 1, 1, 1, 0);
  cairo_pattern_add_color_stop_rgba(light.get(), 1, 0, 0, 0, 0.2);
  cairo_set_source(cairo, light.get());
  brush.all();
  cairo_restore(cairo);
  cairo_new_path(cairo);
  cairo_append_path(cairo, path);
  cairo_path_destroy(path);
  outline(brush, cover.color);
}

void block(Brush& brush, std::string_view form, Rect box, const Cover& cover) {
  if (form == "box") return cube(brush, box, cover);
  cairo_save(brush.cairo);
  cairo_translate(brush.cairo, box.min.x, box.min.y);
  cairo_scale(brush.cairo, box.size().x, box.size().y);
  trace(brush.cairo, form);
  cairo_restore(brush.cairo);
  fill(brush, box, cover);
}

void blocks(Brush& brush, std::string_view forms, Rect box, const Cover& cover) {
  const std::vector<std::string_view> parts = split(forms, "+");
  double height = 0;
  double width = 0;
  for (const std::string_view form : parts) {
    height += proportionOf(form).height;
    width = std::max(width, proportionOf(form).width);
  }
  const double unit = std::min(box.size().x / width, box.size().y / height);
  const double middle = (box.min.x + box.max.x) / 2;
  double bottom = box.max.y - (box.size().y - height * unit) / 2;
  double share = 1;  // what stands on another is smaller
  Cover dressed = cover;
  for (const std::string_view form : parts) {
    const Proportion size = proportionOf(form);
    const double wide = size.width * unit * share;
    const double top = bottom - size.height * unit;
    block(brush, form, Rect(middle - wide / 2, top, middle + wide / 2, bottom + (share < 1 ? 0.03 * unit : 0)),
          dressed);
    bottom = top + 0.02 * unit;
    share = 0.78;
    if (cover.pattern == "plain") dressed.color = cover.second;
  }
}

}  // namespace site
