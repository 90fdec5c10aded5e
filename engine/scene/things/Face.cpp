/*
 * Paints a face with cairo in the unit space of the head, where y grows downwards. Cheeks and
 * freckles come first, then an eye, a brow and whiskers on either side, and the mouth last, so
 * later strokes cover earlier ones. The shape is picked by plain comparison, and a name that no
 * test knows gets open eyes and a simple smile. Colour and line width stay set in the cairo
 * context from step to step, so a step that is moved must set its own.
 */
#include "engine/scene/things/Face.h"

#include <algorithm>
#include <numbers>

#include "engine/scene/things/Brush.h"

namespace engine {

namespace {

using std::numbers::pi;
constexpr Color WHITE = {1, 1, 1};

// The middle is that of the circle, not of the line. With y downwards, 0.15 to 0.85 pi passes the
// lowest point and 1.15 to 1.85 pi the highest: the plain smile, round 0.08 with radius 0.135,
// hangs down to 0.215.
void arc(const Brush& brush, Vector2 middle, double radius, bool isSmile) {
  cairo_new_path(brush.cairo);
  cairo_arc(brush.cairo, middle.x, middle.y, radius, isSmile ? 0.15 * pi : 1.15 * pi, isSmile ? 0.85 * pi : 1.85 * pi);
  cairo_stroke(brush.cairo);
}

}  // namespace

void Face::draw(Brush& brush) const {
  cairo_t* const cairo = brush.cairo;
  cairo_save(cairo);
  cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
  cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
  const Color ink = cover.color;
  const auto isPale = [](Color color) { return std::min({color.r, color.g, color.b}) > 0.85; };  // teeth, not cheeks
  // A second colour of {1, 0.9, 0.9} counts as pale and leaves the usual pink, while {1, 0.8, 0.9}
  // paints. The tongue and the surprised mouth go by this, too.
  const bool isPainted = !(cover.second == ink) && !isPale(cover.second);
  const bool isOpen = shape == "grin" || shape == "laughing" || shape == "tongue";

  brush.color(isPainted ? cover.second : rgb(240, 106, 116), isPainted ? 0.62 : 0.34);
  const double blush = shape == "shy" || shape == "proud" ? 1.3 : 1;
  for (const double side : {-1.0, 1.0}) brush.oval(side * 0.31, 0.135, 0.068 * blush, 0.042 * blush);
  if (cover.pattern == "dots") {
    brush.color(ink, 0.8);
    for (const double side : {-1.0, 1.0}) {
      for (const Vector2 spot : {Vector2{0.2, 0.13}, {0.27, 0.09}, {0.28, 0.17}, {0.35, 0.13}, {0.12, 0.17}})
        brush.circle(side * spot.x, spot.y, 0.014);
    }
  }

  for (const double side : {-1.0, 1.0}) {
    const double x = side * 0.185;
    const bool isShut = shape == "sleepy" || shape == "calm" || (shape == "wink" && side > 0);
    brush.color(ink);
    cairo_set_line_width(cairo, 0.034);
    if (isShut) {
      cairo_new_path(cairo);
      cairo_arc(cairo, x, -0.05, 0.085, 0.2 * pi, 0.8 * pi);
      cairo_stroke(cairo);
      if (shape == "calm")  // its lashes
        for (const double way : {0.5, 1.0}) brush.line({x + side * 0.075 * way, 0.02}, {x + side * 0.1 * way, 0.055});
    } else if (shape == "laughing" || shape == "proud") {
      arc(brush, {x, 0.03}, 0.075, false);
    } else {
      const double size = shape == "surprised" ? 1.22 : 1;
      brush.color(WHITE);
      brush.oval(x, -0.01, 0.08 * size, 0.105 * size);
      brush.color(ink);
      brush.oval(x - side * 0.006, 0, 0.055 * size, 0.078 * size);
      brush.color(WHITE);
      // The glints are not mirrored by the side: they lie the same way in both eyes, as from one
      // light.
      brush.circle(x + 0.014, -0.034, 0.02);
      brush.circle(x - 0.018, 0.03, 0.009);
    }
    if (cover.pattern == "stars") {
      brush.color(cover.second);
      brush.star(x, -0.01, 0.115);
    }

    brush.color(brows);
    cairo_set_line_width(cairo, 0.03);
    // Less is higher. A determined brow has its inner end at -0.135 and its outer one at -0.2, so
    // it falls towards the nose; a worried one rises towards it.
    const double inner = shape == "determined" ? -0.135 : shape == "worried" || shape == "shy" ? -0.215 : -0.17;
    const double outer = shape == "determined" ? -0.2 : shape == "worried" || shape == "shy" ? -0.15 : -0.165;
    const double up = shape == "surprised" ? -0.05 : shape == "sleepy" ? 0.03 : 0;
    cairo_move_to(cairo, side * 0.11, inner + up);
    cairo_curve_to(cairo, side * 0.15, inner + up - 0.025, side * 0.21, outer + up - 0.03, side * 0.26, outer + up);
    cairo_stroke(cairo);
    if (cover.pattern == "stripes") {  // whiskers
      brush.color(ink);
      cairo_set_line_width(cairo, 0.014);
      // They fan out: the upper one goes from 0.152 to 0.118, the lower one from 0.212 to 0.258.
      for (const double y : {0.12, 0.17, 0.22})
        brush.line({side * 0.24, y * 0.6 + 0.08}, {side * 0.44, y * 1.4 - 0.05});
    }
  }

  brush.color(ink);
  cairo_set_line_width(cairo, 0.03);
  if (isOpen) {
    const double wide = shape == "laughing" ? 0.17 : 0.145;
    const auto mouth = [&] {
      cairo_new_path(cairo);
      cairo_arc(cairo, 0, 0.14, wide, 0, pi);
      cairo_close_path(cairo);
    };
    mouth();
    cairo_stroke_preserve(cairo);
    cairo_fill(cairo);
    cairo_save(cairo);
    // The fill has used up the path, so it is made again for the clip. Only the restore lifts the
    // clip, and the tongue drawn after it can hang down to 0.36, below the mouth's edge at 0.285.
    mouth();
    cairo_clip(cairo);
    brush.color(rgb(238, 104, 116));
    brush.oval(0, 0.31, 0.11, 0.07);
    brush.color(WHITE);
    brush.box(-wide, 0.12, 2 * wide, 0.06);
    cairo_restore(cairo);
    if (shape == "tongue") {
      brush.color(isPainted ? cover.second : rgb(238, 104, 116));
      brush.box(-0.015, 0.2, 0.12, 0.16, 0.06);
    }
  } else if (shape == "surprised") {
    brush.oval(0, 0.22, 0.062, 0.08);
    brush.color(isPainted ? cover.second : rgb(238, 104, 116));
    brush.oval(0, 0.235, isPainted ? 0.05 : 0.036, isPainted ? 0.064 : 0.045);
  } else if (shape == "worried") {
    arc(brush, {0, 0.32}, 0.11, false);
  } else if (shape == "determined") {
    brush.line({-0.07, 0.2}, {0.09, 0.185});
  } else if (shape == "sleepy") {
    brush.oval(0.02, 0.2, 0.034, 0.03);
  } else {
    const bool isSmall = shape == "shy" || shape == "calm";
    arc(brush, {0, isSmall ? 0.13 : 0.08}, isSmall ? 0.085 : 0.135, true);
  }
  cairo_restore(cairo);
}

}  // namespace engine
