#pragma once

#include "engine/Values.h"

constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(Vector3 a, Vector3 b) {
  return {a.x * b.x, a.y * b.y, a.z * b.z};
}  // component by component
constexpr double dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// A position and a turn: where an object's own axes, of length 1 and at right angles, point.
struct Transform {
  Vector3 position = {};
  Vector3 right = {1, 0, 0}, up = {0, 1, 0}, back = {0, 0, 1};
  bool operator==(const Transform&) const = default;

  constexpr Vector3 toOwn(Vector3 point) const {  // as seen from here
    const Vector3 way = point - position;
    return {dot(way, right), dot(way, up), dot(way, back)};
  }
};
