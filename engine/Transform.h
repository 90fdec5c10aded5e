#pragma once

#include <cmath>

#include "engine/Values.h"

constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(Vector3 a, double factor) { return {a.x * factor, a.y * factor, a.z * factor}; }
constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }  // each by its own
constexpr double dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline double length(Vector3 a) { return std::sqrt(dot(a, a)); }
inline Vector3 unit(Vector3 a) {  // of no length: itself
  const double all = length(a);
  return all > 0 ? a * (1 / all) : a;
}

// A position and a turn: where an object's own axes, of length 1 and at right angles, point.
struct Transform {
  Vector3 position = {};
  Vector3 right = {1, 0, 0}, up = {0, 1, 0}, back = {0, 0, 1};
  bool operator==(const Transform&) const = default;

  constexpr Vector3 toOwn(Vector3 point) const {  // as seen from here
    const Vector3 way = point - position;
    return {dot(way, right), dot(way, up), dot(way, back)};
  }
  constexpr Vector3 turn(Vector3 way) const { return right * way.x + up * way.y + back * way.z; }
  constexpr Vector3 of(Vector3 ownPoint) const { return position + turn(ownPoint); }
  constexpr Transform of(const Transform& own) const {
    return {of(own.position), turn(own.right), turn(own.up), turn(own.back)};
  }
  constexpr Transform inverse() const {
    return {toOwn({}), {right.x, up.x, back.x}, {right.y, up.y, back.y}, {right.z, up.z, back.z}};
  }
};

Transform turned(Vector3 degrees);                                // about x, then about its own y, then about its own z
Transform looking(Vector3 from, Vector3 look, Vector3 up);        // along `look`, with `up` up as far as that goes
Transform mix(const Transform& a, const Transform& b, double t);  // straight on, turning the shortest way
