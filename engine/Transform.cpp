/*
 * Builds transforms from angles, from a line of sight or as a blend of two others. mix() goes
 * through unit quaternions and turns the three basic axes by the result, which keeps them at
 * length 1 and at right angles, provided both inputs are so; the position is blended separately.
 */
#include "engine/Transform.h"

#include <algorithm>
#include <numbers>

namespace {

struct Quaternion {
  double w;
  Vector3 v;
};

// Each case divides by four times a large component, so never by almost 0. A half turn about y has
// trace -1 and takes the `up.y` case: s is 4, which gives w = 0 and v = {0, 1, 0}.
Quaternion quaternionOf(const Transform& t) {
  const double trace = t.right.x + t.up.y + t.back.z;
  if (trace > 0) {
    const double s = 2 * std::sqrt(trace + 1);
    return {s / 4, Vector3{t.up.z - t.back.y, t.back.x - t.right.z, t.right.y - t.up.x} * (1 / s)};
  }
  if (t.right.x >= t.up.y && t.right.x >= t.back.z) {
    const double s = 2 * std::sqrt(1 + t.right.x - t.up.y - t.back.z);
    return {(t.up.z - t.back.y) / s, {s / 4, (t.up.x + t.right.y) / s, (t.back.x + t.right.z) / s}};
  }
  if (t.up.y >= t.back.z) {
    const double s = 2 * std::sqrt(1 + t.up.y - t.right.x - t.back.z);
    return {(t.back.x - t.right.z) / s, {(t.up.x + t.right.y) / s, s / 4, (t.back.y + t.up.z) / s}};
  }
  const double s = 2 * std::sqrt(1 + t.back.z - t.right.x - t.up.y);
  return {(t.right.y - t.up.x) / s, {(t.back.x + t.right.z) / s, (t.back.y + t.up.z) / s, s / 4}};
}

Vector3 turn(const Quaternion& q, Vector3 way) {
  const Vector3 side = cross(q.v, way) * 2;
  return way + side * q.w + cross(q.v, side);
}

}  // namespace

Transform turned(Vector3 degrees) {
  const Vector3 angle = degrees * (std::numbers::pi / 180);
  const double cx = std::cos(angle.x), sx = std::sin(angle.x);
  const double cy = std::cos(angle.y), sy = std::sin(angle.y);
  const double cz = std::cos(angle.z), sz = std::sin(angle.z);
  const Transform x{{}, {1, 0, 0}, {0, cx, sx}, {0, -sx, cx}};
  const Transform y{{}, {cy, 0, -sy}, {0, 1, 0}, {sy, 0, cy}};
  const Transform z{{}, {cz, sz, 0}, {-sz, cz, 0}, {0, 0, 1}};
  return x.of(y).of(z);
}

Transform looking(Vector3 from, Vector3 look, Vector3 up) {
  const Vector3 ahead = unit(look);
  Vector3 right = cross(ahead, up);
  // `look` runs along `up`, so another axis that is not parallel to it has to serve; straight down
  // gives right = {0, 0, 1}.
  if (length(right) < 1e-9) right = cross(ahead, std::abs(ahead.x) < 0.9 ? Vector3{1, 0, 0} : Vector3{0, 0, 1});
  right = unit(right);
  return {from, right, cross(right, ahead), ahead * -1};
}

Transform mix(const Transform& a, const Transform& b, double t) {
  const Quaternion from = quaternionOf(a);
  Quaternion to = quaternionOf(b);
  double cosine = from.w * to.w + dot(from.v, to.v);
  // A quaternion and its negative are the same turn; the nearer one gives the shorter way.
  if (cosine < 0) to = {-to.w, to.v * -1}, cosine = -cosine;
  // Rounding can lift the cosine just above 1, where acos gives NaN.
  const double angle = std::acos(std::min(cosine, 1.0));
  const double whole = std::sin(angle);
  const double first = whole > 1e-9 ? std::sin((1 - t) * angle) / whole : 1 - t;
  const double last = whole > 1e-9 ? std::sin(t * angle) / whole : t;
  const Quaternion q{from.w * first + to.w * last, from.v * first + to.v * last};
  const Vector3 position = a.position + (b.position - a.position) * t;
  return {position, turn(q, {1, 0, 0}), turn(q, {0, 1, 0}), turn(q, {0, 0, 1})};
}
