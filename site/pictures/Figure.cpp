#include "site/pictures/Figure.h"

#include <cmath>

#include "engine/painting/ThingPicture.h"

namespace site {

namespace {

constexpr double HEAD = 0.3;  // of a figure that is 1 high

// Rounded boxes that are covered; the box's corners may be round up to a ball.
void part(Brush& brush, double x, double y, double width, double height, double corner, const Cover& cover) {
  brush.traceBox(x, y, width, height, corner);
  fill(brush, Rect(x, y, x + width, y + height), cover);
}

void ball(Brush& brush, double x, double y, double radius, const Cover& cover) {
  part(brush, x - radius, y - radius, radius * 2, radius * 2, radius, cover);
}

// The head lies between -0.5 and 0.5.
void hairBehind(Brush& brush, std::string_view form, const Cover& cover) {
  if (form == "long" || form == "waves") part(brush, -0.6, -0.62, 1.2, 1.5, form == "waves" ? 0.5 : 0.3, cover);
  if (form == "bob" || form == "fringe") part(brush, -0.6, -0.6, 1.2, 1.06, 0.34, cover);
  if (form == "tail") part(brush, 0.42, -0.5, 0.34, 1.2, 0.17, cover);
  if (form == "bun") {
    ball(brush, -0.4, -0.66, 0.24, cover);
    ball(brush, 0.4, -0.66, 0.24, cover);
  }
  if (form == "braids") {
    for (double y = 0; y < 0.9; y += 0.2) {
      ball(brush, -0.58, y, 0.14, cover);
      ball(brush, 0.58, y, 0.14, cover);
    }
  }
}

void hairInFront(Brush& brush, std::string_view form, const Cover& cover) {
  if (form == "curls") {
    for (const double x : {-0.5, 0.5, -0.3, 0.3, 0.0}) ball(brush, x, -0.38 - (0.5 - std::abs(x)) * 0.4, 0.21, cover);
    return;
  }
  if (form == "spikes") return block(brush, "spikes", Rect(-0.56, -0.82, 0.56, -0.24), cover);
  const double low = form == "fringe" ? -0.12 : -0.24;
  cairo_t* const cairo = brush.cairo;
  cairo_move_to(cairo, -0.56, low + 0.16);
  cairo_curve_to(cairo, -0.62, -0.76, 0.62, -0.76, 0.56, low + 0.16);
  if (form == "fringe") {
    cairo_line_to(cairo, 0.44, low);
    cairo_line_to(cairo, -0.44, low);
  } else {
    cairo_curve_to(cairo, 0.46, low - 0.1, 0.1, low - 0.1, -0.1, low - 0.2);  // a parting
    cairo_curve_to(cairo, -0.2, low, -0.4, low - 0.04, -0.56, low + 0.16);
  }
  cairo_close_path(cairo);
  fill(brush, Rect(-0.56, -0.7, 0.56, low + 0.16), cover);
}

// The head is 1.25 wide for a hat, which hangs from its top.
void putOn(Brush& brush, std::string_view hat, const Cover& cover) {
  constexpr Rect PART = {-1.5, -0.8, 1.5, 2.2};
  constexpr double HEAD_WIDTH = 1.25;
  double side = PART.size().x / HEAD_WIDTH, none = 0;
  cairo_user_to_device_distance(brush.cairo, &side, &none);
  const int pixels = std::max(1, int(std::ceil(std::hypot(side, none))));
  drawing::Bitmap picture = engine::pictureOf({"", "Hat", std::string(hat), cover}, pixels, pixels, PART);
  const drawing::Surface surface = surfaceOf(picture);
  cairo_save(brush.cairo);
  cairo_translate(brush.cairo, PART.min.x / HEAD_WIDTH, -0.5 - PART.max.y / HEAD_WIDTH);
  cairo_scale(brush.cairo, PART.size().x / HEAD_WIDTH / pixels, PART.size().y / HEAD_WIDTH / pixels);
  cairo_set_source_surface(brush.cairo, surface.get(), 0, 0);
  cairo_paint(brush.cairo);
  cairo_restore(brush.cairo);
}

}  // namespace

void Figure::draw(Brush& brush, Vector2 hips, double height, const Pose& pose) const {
  cairo_t* const cairo = brush.cairo;
  const Cover bare = {.color = skin, .second = skin};
  const double wide = build == "slim" ? 0.2 : build == "broad" ? 0.32 : 0.26;
  const double corner = build == "round" ? 0.08 : build == "tapered" ? 0.05 : 0.03;
  cairo_save(cairo);
  cairo_translate(cairo, hips.x, hips.y);
  cairo_scale(cairo, height, height);
  cairo_rotate(cairo, pose.lean);

  const auto limb = [&](double x, double y, double turn, double width, double length, const Cover& cover,
                        double share) {
    cairo_save(cairo);
    cairo_translate(cairo, x, y);
    cairo_rotate(cairo, turn);
    part(brush, -width / 2, 0, width, length, std::min(corner, width / 2.1), bare);
    if (share > 0)
      part(brush, -width / 2 - 0.004, -0.004, width + 0.008, length * share, std::min(corner, width / 2.1), cover);
    cairo_restore(cairo);
  };
  const double leg = legs == "long" ? 0.84 : legs == "short" ? 0.42 : 0;
  limb(-wide / 4, 0, pose.leftLeg, wide / 2 - 0.008, 0.34, pants, leg);
  limb(wide / 4, 0, -pose.rightLeg, wide / 2 - 0.008, 0.34, pants, leg);
  const double sleeve = sleeves == "long" ? 0.82 : sleeves == "short" ? 0.4 : 0;
  limb(-wide / 2 - 0.045, -0.29, pose.leftArm, 0.09, 0.28, shirt, sleeve);
  limb(wide / 2 + 0.045, -0.29, -pose.rightArm, 0.09, 0.28, shirt, sleeve);
  if (legs == "skirt") block(brush, "cloth", Rect(-wide * 0.72, -0.06, wide * 0.72, 0.16), pants);

  const auto atHead = [&](const std::function<void()>& draw) {
    cairo_save(cairo);
    cairo_translate(cairo, 0, -0.3 - HEAD / 2);
    cairo_scale(cairo, HEAD, HEAD);
    if (hasHead) draw();
    cairo_restore(cairo);
  };
  atHead([&] { hairBehind(brush, hair, hairCover); });
  part(brush, -wide / 2, -0.31, wide, 0.32, corner, shirt);
  atHead([&] {
    part(brush, -0.5, -0.5, 1, 1, 0.3, bare);
    const bool hasHair = !hair.empty();
    engine::Face{face.shape, face.cover, hasHair ? darker(hairCover.color, 0.2) : face.cover.color}.draw(brush);
    if (!hair.empty()) hairInFront(brush, hair, hairCover);
    if (!hat.empty()) putOn(brush, hat, hatCover);
  });
  cairo_restore(cairo);
}

}  // namespace site
