#pragma once

#include <initializer_list>

#include "drawing/Cairo.h"
#include "engine/scene/Thing.h"

namespace engine {

Color mixed(Color a, Color b, double share);  // of b
inline Color darker(Color color, double by) { return mixed(color, {0, 0, 0}, by); }
inline Color lighter(Color color, double by) { return mixed(color, {1, 1, 1}, by); }

// Draws what figures and their things are covered with: on them, and on the site's pictures.
struct Brush {
  cairo_t* cairo;

  void color(Color color, double opacity = 1) { cairo_set_source_rgba(cairo, color.r, color.g, color.b, opacity); }
  void gradient(Color top, Color bottom, double from = 0, double to = 1);  // from then on, as a colour
  void all() { cairo_paint(cairo); }
  void circle(double x, double y, double radius) { oval(x, y, radius, radius); }
  void oval(double x, double y, double radiusX, double radiusY);
  void star(double x, double y, double radius);
  void line(Vector2 from, Vector2 to);
  void box(double x, double y, double width, double height, double corner = 0);
  void traceBox(double x, double y, double width, double height, double corner);  // a path for cairo's own calls
  void trace(std::initializer_list<Vector2> corners);                             // a path for cairo's own calls
  void shape(std::initializer_list<Vector2> corners);

  void cover(const Cover& cover);  // a field of 1 by 1, and all that it is clipped to

  // An emoji, or a sign in the colour that is set, with a white rim.
  void sticker(std::string_view sign, Vector2 middle, double height, double turn = 0);
};

}  // namespace engine
