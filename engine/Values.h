#pragma once

#include <cstdint>
#include <string>
#include <string_view>

struct Vector2 {
  double x = 0, y = 0;
  bool operator==(const Vector2&) const = default;
  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, double factor) { return {a.x * factor, a.y * factor}; }
};

struct Vector3 {
  double x = 0, y = 0, z = 0;
  bool operator==(const Vector3&) const = default;
};

// A fraction of some length, and pixels.
struct Length {
  double scale = 0, offset = 0;
  bool operator==(const Length&) const = default;
  constexpr double of(double whole) const { return scale * whole + offset; }
};

struct Length2 {
  Length x, y;
  constexpr Length2() = default;
  constexpr Length2(Length horizontal, Length vertical) : x(horizontal), y(vertical) {}
  constexpr Length2(double xScale, double xOffset, double yScale, double yOffset)
      : x{xScale, xOffset}, y{yScale, yOffset} {}
  bool operator==(const Length2&) const = default;
  constexpr Vector2 of(Vector2 whole) const { return {x.of(whole.x), y.of(whole.y)}; }
};

struct Rect {
  Vector2 min, max;
  constexpr Rect() = default;
  constexpr Rect(Vector2 from, Vector2 to) : min(from), max(to) {}
  constexpr Rect(double left, double top, double right, double bottom) : min{left, top}, max{right, bottom} {}
  bool operator==(const Rect&) const = default;
  constexpr Vector2 size() const { return max - min; }
  constexpr bool contains(Vector2 point) const {
    return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
  }
};

struct Color {  // 0 to 1 per channel
  double r = 0, g = 0, b = 0;
  bool operator==(const Color&) const = default;
};
constexpr Color rgb(double r, double g, double b) { return {r / 255, g / 255, b / 255}; }  // 0 to 255

enum class FontWeight : std::uint8_t { Light, Regular, Semibold, Bold, Black };

struct FontFace {  // any family name resolves to the one bundled family
  std::string family = {};
  FontWeight weight = FontWeight::Regular;
  bool italic = false;
  bool operator==(const FontFace&) const = default;
};

struct Fade {  // transparencies at the top and the bottom edge
  double top = 0, bottom = 0;
  bool operator==(const Fade&) const = default;
};

enum class Axis : std::uint8_t { None, X, Y, XY };
enum class Align : std::uint8_t { Start, Center, End };
enum class Arrange : std::uint8_t { None, List, Grid, Table };                     // of `Layout`
enum class Side : std::uint8_t { Both, Width, Height };                            // of `SizeFrom`
enum class PictureFit : std::uint8_t { Stretch, Fit, Crop, Slice };                // of `ScaleType`
enum class Pull : std::uint8_t { Never, WhenScrollable, Always };                  // of `Elastic`
enum class TextInput : std::uint8_t { Default, NoSuggestions, Password, Number };  // of `TextInputType`
enum class ReturnKey : std::uint8_t { Default, Next, Done, Search };               // of `ReturnKeyType`
enum class Direction : std::uint8_t { Up, Down, Left, Right };

constexpr bool has(Axis axes, Axis axis) { return (static_cast<int>(axes) & static_cast<int>(axis)) != 0; }
