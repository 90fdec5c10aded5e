/*
 * Defines the small values that layout, colour and text are described with. A Length stays a
 * fraction plus pixels until of() is given the whole, so one value fits a box of any size. Single
 * numbers convert implicitly, which keeps settings short. Comparisons are exact, so two results
 * that differ only by rounding are not equal.
 */
#pragma once

#include <cstdint>
#include <iosfwd>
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

// A fraction of some length, and pixels: `12`, `WHOLE - 12`, `0.25 * WHOLE`.
struct Length {
  double scale = 0, offset = 0;
  constexpr Length() = default;
  // Implicit, so that the 12 in `WHOLE - 12` becomes a Length. The result is {1, -12}, which is
  // 188 of 200.
  constexpr Length(double pixels) : offset(pixels) {}  // NOLINT
  constexpr Length(double fraction, double pixels) : scale(fraction), offset(pixels) {}
  bool operator==(const Length&) const = default;
  friend constexpr Length operator+(Length a, Length b) { return {a.scale + b.scale, a.offset + b.offset}; }
  friend constexpr Length operator-(Length a, Length b) { return {a.scale - b.scale, a.offset - b.offset}; }
  // Scales both parts: `0.5 * (WHOLE - 12)` is {0.5, -6}. The factor has to stand on the left.
  friend constexpr Length operator*(double factor, Length a) { return {factor * a.scale, factor * a.offset}; }
  constexpr double of(double whole) const { return scale * whole + offset; }
};
inline constexpr Length WHOLE{1, 0}, HALF{0.5, 0};

struct Length2 {  // `Size = {WHOLE, 44}`; one length stands for both: `Size = 24`
  Length x, y;
  constexpr Length2() = default;
  // Needed beside the one for Length: C++ applies only one user-defined conversion by itself, so a
  // plain 24 would not get here by way of Length.
  constexpr Length2(double pixels) : x(pixels), y(pixels) {}  // NOLINT
  constexpr Length2(Length both) : x(both), y(both) {}        // NOLINT
  constexpr Length2(Length horizontal, Length vertical) : x(horizontal), y(vertical) {}
  // Fraction before pixels, x before y: {0.5, -10, 1, 0} of {200, 100} is {90, 100}.
  constexpr Length2(double xScale, double xOffset, double yScale, double yOffset)
      : x{xScale, xOffset}, y{yScale, yOffset} {}
  bool operator==(const Length2&) const = default;
  constexpr Vector2 of(Vector2 whole) const { return {x.of(whole.x), y.of(whole.y)}; }
};

struct Rect {
  Vector2 min, max;
  constexpr Rect() = default;
  // The corners are not sorted. If they are swapped, size() is negative and contains() is false
  // for every point.
  constexpr Rect(Vector2 from, Vector2 to) : min(from), max(to) {}
  constexpr Rect(double left, double top, double right, double bottom) : min{left, top}, max{right, bottom} {}
  bool operator==(const Rect&) const = default;
  constexpr Vector2 size() const { return max - min; }
  // The left and top edges belong to it, the right and bottom ones do not, so neighbours that
  // share an edge never both contain a point. One without width or height contains nothing.
  constexpr bool contains(Vector2 point) const {
    return point.x >= min.x && point.y >= min.y && point.x < max.x && point.y < max.y;
  }
};

struct Edges {  // of a box
  Length left, top, right, bottom;
  constexpr Edges(double all) : Edges(all, all) {}  // NOLINT
  // Edges(8, 4) puts 8 at the left and right, 4 at the top and bottom.
  constexpr Edges(Length horizontal, Length vertical) : Edges(horizontal, vertical, horizontal, vertical) {}
  constexpr Edges(Length l, Length t, Length r, Length b) : left(l), top(t), right(r), bottom(b) {}
};

// 0 to 1 per channel. What it lets through, an attribute beside it (`TextTransparency`) lets through in part.
struct Color {
  // Transparency 0 is opaque, so a default colour is solid black.
  double r = 0, g = 0, b = 0, transparency = 0;
  constexpr Color() = default;
  constexpr Color(double red, double green, double blue) : r(red), g(green), b(blue) {}
  // Replaces the other colour's transparency; the two are not multiplied.
  constexpr Color(const Color& other, double transparent) : Color(other) { transparency = transparent; }
  bool operator==(const Color&) const = default;
};
// Nothing is clamped: values outside 0 to 255 give channels outside 0 to 1.
constexpr Color rgb(double r, double g, double b) { return {r / 255, g / 255, b / 255}; }  // 0 to 255

// What a failed test shows.
void PrintTo(const Vector2& vector, std::ostream* out);
void PrintTo(const Vector3& vector, std::ostream* out);
void PrintTo(const Length& length, std::ostream* out);
void PrintTo(const Length2& length, std::ostream* out);
void PrintTo(const Rect& rect, std::ostream* out);
void PrintTo(const Color& color, std::ostream* out);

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

// The order matters: the values 0, 1, 2 and 3 serve as bits, with XY being X and Y together, and
// has() relies on that.
enum class Axis : std::uint8_t { None, X, Y, XY };
enum class Align : std::uint8_t { Start, Center, End };
enum class Arrange : std::uint8_t { None, List, Grid, Table };                     // of `Layout`
enum class Side : std::uint8_t { Both, Width, Height };                            // of `SizeFrom`
enum class PictureFit : std::uint8_t { Stretch, Fit, Crop };                       // of `ScaleType`
enum class Pull : std::uint8_t { Never, WhenScrollable, Always };                  // of `Elastic`
enum class TextInput : std::uint8_t { Default, NoSuggestions, Password, Number };  // of `TextInputType`
enum class ReturnKey : std::uint8_t { Default, Next, Done, Search };               // of `ReturnKeyType`
enum class Direction : std::uint8_t { Up, Down, Left, Right };

// True if the two share at least one axis: XY and X give 3 & 1 = 1, X and Y give 1 & 2 = 0. Asking
// for None is always false.
constexpr bool has(Axis axes, Axis axis) { return (static_cast<int>(axes) & static_cast<int>(axis)) != 0; }
