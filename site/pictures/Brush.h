#pragma once

#include <functional>
#include <random>
#include <string>
#include <string_view>

#include "drawing/Cairo.h"
#include "engine/Values.h"
#include "site/Pictures.h"

namespace site {

Color colorOf(std::string_view hex);          // "#D9CFC4"
Color mixed(Color a, Color b, double share);  // of b
inline Color darker(Color color, double by) { return mixed(color, {0, 0, 0}, by); }
inline Color lighter(Color color, double by) { return mixed(color, {1, 1, 1}, by); }

// Draws on a field that is 1 high. Two brushes of one seed draw the same.
struct Brush {
  cairo_t* cairo;
  double width;
  std::mt19937 random;

  double between(double low, double high) { return low + (high - low) * (random() / 4294967296.0); }

  void color(Color color, double opacity = 1) { cairo_set_source_rgba(cairo, color.r, color.g, color.b, opacity); }
  void gradient(Color top, Color bottom, double from = 0, double to = 1);  // from then on, as a colour
  void all() { cairo_paint(cairo); }
  void circle(double x, double y, double radius) { oval(x, y, radius, radius); }
  void oval(double x, double y, double radiusX, double radiusY);
  void box(double x, double y, double width, double height, double corner = 0);
  void traceBox(double x, double y, double width, double height, double corner);  // a path for cairo's own calls
  void trace(std::initializer_list<Vector2> corners);                             // a path for cairo's own calls
  void shape(std::initializer_list<Vector2> corners);

  void sticker(std::string_view emoji, Vector2 middle, double height, double turn);  // with a white rim
};

std::string paint(Size size, const std::string& seed, const std::function<void(Brush&)>& draw);  // a PNG

}  // namespace site
