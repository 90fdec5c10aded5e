#include "site/pictures/blocks.h"

#include "engine/scene/things/Forms.h"

namespace site {

namespace {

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
  brush.cover(cover);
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
  brush.form(form);
  cairo_restore(brush.cairo);
  fill(brush, box, cover);
}

void fitted(Brush& brush, std::string_view form, Rect box, const Cover& cover) {
  const Vector2 size = engine::proportionOf(form), middle = (box.min + box.max) * 0.5;
  const Vector2 half = size * (std::min(box.size().x / size.x, box.size().y / size.y) / 2);
  block(brush, form, Rect(middle - half, middle + half), cover);
}

}  // namespace site
