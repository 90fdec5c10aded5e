#include "engine/scene/things/Accessories.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Text.h"
#include "engine/scene/things/Brush.h"
#include "engine/scene/things/Clothes.h"
#include "engine/scene/things/Forms.h"
#include "engine/scene/things/Models.h"

namespace engine {

namespace {

constexpr Vector3 UPRIGHT = {}, AHEAD = {-90, 0, 0};  // where the top of a form points
constexpr Vector3 HELD = AHEAD;                       // up, in a hand whose palm looks ahead

Transform at(Vector3 position, Vector3 turn = UPRIGHT) {
  Transform place = turned(turn);
  place.position = position;
  return place;
}

// Round the upright axis: so far out, turned with it, then tilted.
Transform around(double angle, Vector3 middle, double out, double tilt = 0) {
  Transform place = turned({0, angle, 0});
  place.position = middle + place.back * out;
  return place.of(turned({tilt, 0, 0}));
}

class Pieces {
 public:
  explicit Pieces(const Thing& thing) : forms(split(thing.shape, "+")), _cover(thing.cover), _later(thing.cover) {
    if (_cover.pattern == "plain") _later.color = _cover.second;
  }

  // The thing's first form has its own cover; what stands on a plain one shows the second colour.
  void first(std::string_view form, Vector3 extent, const Transform& place) { add(form, extent, place, _cover); }
  void next(std::string_view form, Vector3 extent, const Transform& place) { add(form, extent, place, _later); }
  void add(std::string_view form, Vector3 extent, const Transform& place, const Cover& cover, double roundness = 0.2) {
    all.push_back({std::string(form), extent, place, cover, roundness});
  }
  void build(const std::vector<Part>& model, const Transform& base);
  // A stack of its forms, as large as fits, that stands there.
  void pile(const Transform& base, Vector2 size);

  bool is(std::string_view form) const { return !forms.empty() && forms[0] == form; }
  std::string_view second() const { return forms.size() > 1 ? forms[1] : std::string_view(); }
  bool isPair() const { return forms.size() == 2 && forms[0] == forms[1]; }
  const Cover& cover() const { return _cover; }

  const std::vector<std::string_view> forms;
  std::vector<Piece> all;

 private:
  Cover _cover, _later;
};

void Pieces::build(const std::vector<Part>& model, const Transform& base) {
  for (const Part& part : model) {
    const Color color = part.color == "1" ? _cover.color : part.color == "2" ? _cover.second : colorOf(part.color);
    const Cover cover = part.color.empty() ? _cover : Cover{color, color};
    add(part.form, part.extent, base.of(at(part.place, part.turn)), cover, part.roundness);
  }
}

double depthOf(std::string_view form) {  // for a width of 1
  if (form == "wings" || form == "cloth") return 0.16;
  return form == "wedge" ? 0.45 : form == "box" ? 0.75 : 1;
}

void Pieces::pile(const Transform& base, Vector2 size) {
  double width = 0, height = 0;
  for (const std::string_view form : forms) {
    width = std::max(width, proportionOf(form).x);
    height += proportionOf(form).y;
  }
  const double unit = std::min(size.x / width, size.y / height);
  double bottom = 0, share = 1;
  for (const std::string_view form : forms) {
    const double wide = proportionOf(form).x * unit * share, high = proportionOf(form).y * unit;
    Transform place = base;
    place.position = base.of(Vector3{0, bottom + high / 2, 0});
    add(form, {wide, high, wide * depthOf(form)}, place, share == 1 ? _cover : _later);
    bottom += high * 0.94;
    share = 0.78;
  }
}

// From the top of the head, which is 1.25 wide; hair is a little wider.
void hat(Pieces& to) {
  const std::string_view second = to.second();
  const auto knob = [&](double y, double size) { to.next(second, {size, size, size}, at({0, y + size / 2, 0})); };
  if (to.is("disc")) {
    if (second.empty()) return to.first("disc", {1.6, 0.2, 1.6}, at({0, 0.16, 0}, {8, 0, 6}));
    const bool isLid = second == "ball";
    to.first("disc", {isLid ? 1.75 : 2.1, 0.12, isLid ? 1.7 : 2.05}, at({0, isLid ? 0.02 : -0.3, 0}));
    if (isLid) {
      to.first("dome", {1.35, 0.32, 1.3}, at({0, 0.2, 0}));
      return knob(0.32, 0.34);
    }
    const double high = second == "cone" ? 1.55 : second == "tube" ? 0.86 : 0.84;
    const double wide = second == "tube" ? 1.46 : 1.52;
    to.next(second, {wide, high, wide * 0.97}, at({0, high / 2 - 0.3, 0.02}));
  } else if (to.is("dome")) {
    to.first("dome", {1.54, 0.84, 1.48}, at({0, 0.06, 0.03}));
    if (second == "ball") knob(0.4, 0.36);
    if (second == "stick") {
      to.next("stick", {0.1, 0.34, 0.1}, at({0, 0.6, 0}));
      if (to.cover().pattern == "halves") to.next("box", {1, 0.05, 0.16}, at({0, 0.78, 0}, {0, 25, 0}));  // a propeller
    }
    if (second == "spikes") {
      for (const double side : {-1.0, 1.0}) {
        to.next("stick", {0.13, 0.8, 0.13}, at({side * 0.62, 0.62, 0}, {0, 0, side * -28}));
        to.next("stick", {0.11, 0.42, 0.11}, at({side * 0.94, 0.74, 0}, {0, 0, side * -72}));
      }
    }
    if (second == "disc") {
      for (const double side : {-1.0, 1.0})
        to.next("disc", {0.46, 0.14, 0.4}, at({side * 0.27, -0.02, -0.74}, {-80, 0, 0}));
    }
    if (second == "tube") {
      for (const double side : {-1.0, 1.0}) to.next("tube", {0.34, 0.7, 0.34}, at({side * 0.74, -0.42, 0.1}));
    }
  } else if (to.is("tube")) {
    const double high = second.empty() ? 1.1 : 0.86;
    to.first("tube", {1.5, high, 1.46}, at({0, high / 2 - 0.33, 0.02}));
    const double top = high - 0.33;
    if (second == "spikes") to.next("spikes", {1.3, 0.55, 1.3}, at({0, top + 0.2, 0}));
    if (second == "ball") to.next("ball", {1.72, 0.86, 1.66}, at({0, top + 0.24, 0}));
    if (second == "dome") to.next("dome", {1.9, 0.62, 1.85}, at({0, top + 0.28, 0}));
    if (second == "ring") to.next("ring", {1.46, 0.22, 1.42}, at({0, top + 0.04, 0}));
  } else if (to.is("ring")) {
    to.first("ring", {1.62, 0.28, 1.54}, at({0, 0.02, 0.02}));
    if (second == "spikes") to.next("spikes", {1.56, 0.5, 1.5}, at({0, 0.28, 0.02}));
    if (second == "ball") {
      to.next("ball", {0.66, 0.6, 0.66}, at({-0.1, 0.36, 0}));
      to.next("ball", {0.36, 0.34, 0.36}, at({0.26, 0.62, -0.1}));
    }
    if (second == "box") {
      for (const double angle : {0.0, 90.0, 180.0, 270.0}) {
        to.next("box", {0.62, 0.56, 0.16}, around(angle, {0, 0.36, 0.02}, 0.68));
      }
    }
  } else if (to.is("ball")) {
    const double size = second.empty() ? 1.25 : 0.95;
    to.first("ball", {size, size * 0.92, size}, at({0, size * 0.46 + 0.1, 0}));
    const double top = size * 0.92 + 0.1;
    if (second == "ball") {
      for (const double side : {-1.0, 1.0}) to.next("ball", {0.7, 0.6, 0.7}, at({side * 0.5, 0.42, 0}));
    }
    if (second == "spikes") to.next("spikes", {0.62, 0.5, 0.62}, at({0, top + 0.14, 0}));
  } else if (to.is("cone")) {
    to.first("cone", {1.74, 1.5, 1.66}, at({0, 0.45, 0.02}));
  } else if (to.is("box")) {
    if (second == "box") {
      to.first("box", {1.3, 0.28, 0.95}, at({0, 0.26, 0}, {0, 6, 0}));
      to.next("box", {1.15, 0.24, 0.86}, at({0.04, 0.52, 0}, {0, -9, 0}));
      to.first("box", {1.22, 0.2, 0.9}, at({-0.03, 0.74, 0}, {0, 14, 0}));
    } else {
      to.first("box", {1.5, 0.85, 1.45}, at({0, 0.16, 0.02}));
      if (second == "stick") {
        to.next("stick", {0.09, 0.44, 0.09}, at({0.3, 0.78, 0}));
        to.next("ball", {0.2, 0.2, 0.2}, at({0.3, 1.04, 0}));
      }
    }
  } else if (to.is("stick")) {
    to.first("stick", {0.1, 1, 0.1}, at({0, 0.55, 0}));
    if (second == "dome") to.first("dome", {2.3, 0.62, 2.3}, at({0, 1.2, 0}));
    if (second == "disc") to.next("disc", {1, 0.12, 1}, at({0, 1.3, 0}, AHEAD));
    if (second == "box") to.next("box", {0.62, 0.62, 0.62}, at({0, 1.2, 0}));
  } else if (to.is("wedge") && second.empty()) {  // folded from paper
    to.first("tent", {1.9, 1.15, 1.5}, at({0, 0.36, 0}));
    to.next("box", {1.98, 0.24, 1.56}, at({0, -0.12, 0}));
  } else if (second == "wedge") {  // three corners
    to.first("dome", {1.5, 0.7, 1.45}, at({0, 0.06, 0}));
    for (const double angle : {0.0, 120.0, 240.0}) {
      to.next("box", {1.9, 0.44, 0.12}, around(angle + 60, {0, 0.04, 0}, 0.74, 14));
    }
  } else {  // a cap
    const Cover peak = {to.cover().second, to.cover().second};
    to.add("box", {1.16, 0.1, 0.86}, at({0, -0.25, -0.9}, {-7, 0, 0}), peak, 0.5);
    if (second == "dome") {
      to.first("dome", {1.52, 0.78, 1.46}, at({0, 0.08, 0.03}));
      to.add("ball", {0.16, 0.1, 0.16}, at({0, 0.48, 0.03}), peak);
    } else {
      to.first("tube", {1.52, 0.5, 1.46}, at({0, -0.08, 0.02}));
      to.first("disc", {1.85, 0.24, 1.8}, at({0, 0.24, 0.02}, {-6, 0, 0}));
    }
  }
}

bool coversHair(const Thing& hat) {
  const std::string& shape = hat.shape;
  const auto& model = modelOf(shape);
  if (!model.empty()) return model.front().extent.x > 1.5;  // wider than hair
  const auto begins = [&](std::string_view form) { return shape.starts_with(form); };
  return begins("dome") || begins("tube") || begins("cone") || begins("box+stick") || begins("wedge") ||
         (begins("disc+") && shape != "disc+ball");
}

// From the middle of the head.
void hair(Pieces& to, const Things& worn) {
  const std::string_view style = to.forms.empty() ? "short" : to.forms[0];
  const auto hats = worn.find("HatAccessory");
  const bool isCovered = hats != worn.end() &&
                         std::ranges::any_of(hats->second, [](const Shared<Thing>& hat) { return coversHair(*hat); });
  const double brim = isCovered ? 0.2 : 2;  // nothing is to be seen above
  const auto tuft = [&](Vector3 size, Vector3 place, Vector3 turn = {}) {
    const double hidden = std::max(0.0, place.y + size.y / 2 - brim);
    if (size.y - hidden < 0.1) return;
    size.y -= hidden;
    place.y -= hidden / 2;
    to.add("box", size, at(place, turn), to.cover(), 0.42);
  };
  const auto lock = [&](double size, Vector3 place) {
    if (place.y < brim) to.first("ball", {size, size, size}, at(place));
  };
  const auto split = [&] {  // a parting
    tuft({0.62, 0.3, 0.26}, {0.33, 0.33, -0.53}, {0, 0, 9});
    tuft({0.7, 0.26, 0.26}, {-0.26, 0.36, -0.54}, {0, 0, -7});
  };
  const auto fringe = [&](double high) { tuft({1.3, high, 0.26}, {0, 0.47 - high / 2, -0.53}); };

  if (style == "curls") {
    for (int i = 0; i < 11; ++i) {
      const double angle = i * 2 * std::numbers::pi / 11, x = std::sin(angle), z = std::cos(angle);
      lock(0.5, {x * 0.56, z < -0.5 ? 0.42 : 0.28, z * 0.5 + 0.03});
      if (z > -0.5) lock(0.46, {x * 0.58, -0.04, z * 0.5 + 0.06});
      if (i % 2 == 0) lock(0.58, {x * 0.36, 0.6, z * 0.32});
    }
    lock(0.66, {0, 0.68, 0});
    return;
  }
  if (!isCovered) tuft({1.41, 0.66, 1.32}, {0, 0.4, 0.03});
  for (const double side : {-1.0, 1.0}) tuft({0.16, 0.42, 0.7}, {side * 0.62, 0.1, 0.18});
  if (style == "spikes") {
    tuft({1.37, 0.7, 0.36}, {0, 0.18, 0.46});
    for (int i = 0; i < 9 && !isCovered; ++i) {
      const double x = (i % 3 - 1) * 0.44, z = (i / 3 - 1) * 0.4;
      to.first("cone", {0.48, 0.62, 0.48}, at({x * 1.1, 0.82, z}, {z * 50, 0, -x * 55}));
    }
    const Cover plain = {to.cover().color, to.cover().color};
    for (const double x : {-0.42, 0.0, 0.42}) {
      if (!isCovered) to.add("cone", {0.4, 0.36, 0.22}, at({x, 0.27, -0.54}, {0, 0, 180 + x * 20}), plain);
    }
  } else if (style == "long" || style == "waves") {
    const bool isWavy = style == "waves";
    if (isWavy) {
      for (int i = 0; i < 4; ++i)
        tuft({i % 2 == 0 ? 1.56 : 1.36, 0.52, 0.5}, {0, 0.14 - i * 0.36, 0.46 + (i % 2) * 0.06});
    } else {
      tuft({1.42, 1.6, 0.42}, {0, -0.24, 0.47});
    }
    for (const double side : {-1.0, 1.0})
      tuft({0.25, isWavy ? 1.05 : 1.36, 0.62}, {side * 0.62, isWavy ? 0.02 : -0.14, 0.16});
    isWavy ? split() : fringe(0.24);
  } else if (style == "bob") {
    tuft({1.46, 1.02, 0.46}, {0, 0.02, 0.44});
    for (const double side : {-1.0, 1.0}) tuft({0.26, 0.92, 0.98}, {side * 0.64, 0.02, 0.04});
    split();
  } else if (style == "fringe") {
    tuft({1.4, 0.86, 0.42}, {0, 0.1, 0.46});
    for (const double side : {-1.0, 1.0}) tuft({0.2, 0.62, 0.7}, {side * 0.62, 0.16, 0.1});
    fringe(0.4);
  } else {
    tuft({1.37, 0.82, 0.4}, {0, 0.14, 0.47});
    style == "braids" ? fringe(0.2) : split();
    if (style == "tail") {
      lock(0.3, {0, 0.36, 0.76});
      tuft({0.46, 1.2, 0.42}, {0, -0.2, 0.92}, {-12, 0, 0});
    }
    for (const double side : {-1.0, 1.0}) {
      if (style == "bun") lock(0.58, {side * 0.5, isCovered ? 0.1 : 0.78, isCovered ? 0.7 : 0.08});
      if (style != "braids") continue;
      for (int i = 0; i < 5; ++i) lock(0.34 - i * 0.02, {side * 0.68, 0.1 - i * 0.25, 0.04 - i * 0.05});
    }
  }
}

// From the middle of the head's front.
void onFace(Pieces& to) {
  const std::string_view second = to.second();
  const Vector3 eye = {0.235, 0.03, -0.05};
  if (to.isPair()) {
    for (const double side : {-1.0, 1.0}) {
      const Vector3 place = {side * eye.x, eye.y, eye.z};
      if (second == "stick") to.first("stick", {0.07, 0.34, 0.09}, at({place.x, 0.23, -0.04}, {0, 0, 90 - side * 10}));
      if (second == "wedge") to.first("cone", {0.2, 0.46, 0.14}, at({side * 0.2, -0.15, -0.05}, {0, 0, side * -102}));
      if (second == "cone") to.first("cone", {0.28, 0.6, 0.28}, at({place.x, place.y, -0.32}, AHEAD));
      if (second == "disc" || second == "ring")
        to.first(second, {0.42, second == "disc" ? 0.08 : 0.12, 0.4}, at(place, AHEAD));
      if (second == "disc") to.next("disc", {0.3, 0.08, 0.28}, at(place + Vector3{0, 0, -0.02}, AHEAD));
    }
    if (second == "disc" || second == "ring") to.first("box", {0.16, 0.05, 0.05}, at({0, 0.05, -0.05}));
    return;
  }
  if (to.is("ring")) {
    const bool isSnorkel = second == "stick";
    const bool isMouth = to.cover().color == to.cover().second;
    const Vector3 place = isMouth ? Vector3{0, -0.22, -0.02} : Vector3{isSnorkel ? 0 : -eye.x, eye.y, -0.05};
    to.first("ring", {isSnorkel ? 0.95 : 0.44, 0.14, isSnorkel ? 0.5 : isMouth ? 0.3 : 0.44}, at(place, AHEAD));
    if (!isSnorkel && !isMouth) to.next("stick", {0.04, 0.66, 0.04}, at({-0.46, -0.26, -0.04}, {0, 0, -8}));  // a chain
    if (isSnorkel) to.next("stick", {0.12, 1.1, 0.12}, at({0.62, 0.3, 0.02}));
  } else if (to.is("disc")) {
    to.first("disc", {0.46, 0.09, 0.44}, at({-eye.x, eye.y, -0.05}, AHEAD));
    if (second == "stick")
      to.first("disc", {0.46, 0.09, 0.44}, at({eye.x, eye.y, -0.05}, AHEAD)),
          to.next("stick", {0.07, 0.8, 0.07}, at({-0.48, -0.3, -0.07}));
    if (second.empty()) to.next("box", {1.27, 0.05, 0.04}, at({0, 0.13, -0.01}, {0, 0, 8}));
  } else if (to.is("cone")) {
    to.first("cone", {0.95, 0.75, 0.34}, at({0, -0.56, 0.02}, {0, 0, 180}));
  } else if (to.is("ball")) {
    to.first("ball", {0.28, 0.26, 0.3}, at({0, -0.06, -0.1}));
  } else if (to.is("box")) {
    to.first("box", {1.16, 0.95, 0.14}, at({0, 0, -0.07}));
    to.add("box", {0.74, 0.2, 0.05}, at({0, 0.1, -0.14}), {rgb(36, 42, 54), rgb(36, 42, 54)});
  } else {
    to.first("cone", {0.2, 0.34, 0.2}, at({0, -0.02, -0.14}, {-55, 0, 0}));
  }
}

// From the middle of the trunk's top.
void onNeck(Pieces& to) {
  constexpr double CHEST = -0.57;
  const std::string_view second = to.second();
  if (to.is("wedge")) {
    for (const double side : {-1.0, 1.0})
      to.first("cone", {0.34, 0.42, 0.18}, at({side * 0.2, -0.16, CHEST}, {0, 0, side * 90}));
    to.next("box", {0.15, 0.19, 0.2}, at({0, -0.16, CHEST}));
  } else if (to.is("cloth")) {
    to.first("cloth", {1.15, 0.95, 0.16}, at({0, -0.46, CHEST}));
  } else if (to.is("stick")) {
    to.first("box", {0.24, 0.2, 0.12}, at({0, -0.12, CHEST}));
    to.first("box", {0.3, 0.95, 0.07}, at({0, -0.66, CHEST + 0.02}));
  } else {
    const bool isScarf = second == "cloth", isGarland = second.empty();
    to.first("ring",
             {isScarf ? 1.6 : 1.5,
              isScarf     ? 0.36
              : isGarland ? 0.24
                          : 0.1,
              1.24},
             at({0, isScarf ? 0.08 : 0.02, -0.03}, {isScarf ? 0.0 : -9.0, 0, 0}));
    if (isScarf) {
      to.first("cloth", {0.42, 1.1, 0.13}, at({-0.36, -0.5, CHEST}, {0, 0, 5}));
      to.first("cloth", {0.4, 0.8, 0.13}, at({-0.12, -0.4, CHEST - 0.03}, {0, 0, -6}));
    } else if (!isGarland) {
      for (const double side : {-1.0, 1.0})
        to.first("stick", {0.05, 0.62, 0.05}, at({side * 0.17, -0.26, CHEST + 0.02}, {0, 0, side * -32}));
      const bool isFlat = second == "disc";
      const double wide = second == "stick" ? 0.12 : second == "box" ? 0.56 : 0.38;
      to.next(second, {wide, isFlat ? 0.08 : 0.4, isFlat ? 0.38 : std::min(wide, 0.26)},
              at({0, -0.66, CHEST - 0.06}, isFlat ? AHEAD : UPRIGHT));
    }
  }
}

void onShoulders(Pieces& to) {
  constexpr double OUT = 1.42;
  if (to.isPair() && to.is("ball") == false) {
    for (const double side : {-1.0, 1.0}) {
      const bool isFlat = to.is("disc");
      to.first(to.forms[0], {1.02, isFlat ? 0.16 : 0.34, 1.06},
               at({side * (OUT + 0.06), isFlat ? 0.08 : 0.16, 0}, {0, 0, side * -7}));
    }
    return;
  }
  if (to.second() == "wings") {  // something with a head
    to.first("ball", {0.56, 0.6, 0.68}, at({OUT, 0.3, 0.06}));
    to.first("ball", {0.42, 0.4, 0.42}, at({OUT, 0.7, -0.14}));
    to.next("cone", {0.15, 0.24, 0.15}, at({OUT, 0.68, -0.42}, AHEAD));
    for (const double side : {-1.0, 1.0})
      to.add("ball", {0.08, 0.1, 0.06}, at({OUT + side * 0.12, 0.77, -0.32}), {rgb(36, 28, 34), rgb(36, 28, 34)});
    to.next("wings", {1.3, 0.62, 0.2}, at({OUT, 0.5, 0.3}));
    return;
  }
  to.pile(at({OUT, 0.02, 0}), {0.86, 0.95});
}

// From the middle of the chest.
void inFront(Pieces& to) {
  const std::string_view second = to.second();
  if (to.is("cloth")) {
    to.first("cloth", {1.75, 2, 0.14}, at({0, -0.4, -0.08}));
    if (second == "tube") to.next("tube", {0.5, 1, 0.5}, at({0, -0.1, -0.36}, {0, 0, 80}));
  } else if (to.isPair()) {  // to look through
    for (const double side : {-1.0, 1.0}) to.first("tube", {0.3, 0.46, 0.3}, at({side * 0.18, 0.02, -0.3}, AHEAD));
    for (const double side : {-1.0, 1.0})
      to.next("stick", {0.05, 0.82, 0.05}, at({side * 0.32, 0.44, -0.05}, {0, 0, side * -20}));
  } else if (to.is("disc")) {
    to.first("disc", {1.6, 0.1, 0.95}, at({0, -0.3, -0.6}));
    for (const double x : {-0.42, 0.0, 0.42})
      to.next("tube", {0.22, 0.36, 0.22}, at({x, -0.08, x == 0 ? -0.75 : -0.55}));
  } else if (to.is("tube")) {
    to.first("tube", {1.3, 0.72, 1}, at({0, -0.45, -0.62}));
    to.add("disc", {1.26, 0.05, 0.96}, at({0, -0.08, -0.62}), {rgb(244, 241, 234), rgb(244, 241, 234)});
  } else if (to.is("ball")) {
    to.first("ball", {0.85, 0.95, 0.75}, at({0, -0.25, -0.42}));
    to.next("ball", {0.2, 0.16, 0.12}, at({0.08, -0.2, -0.78}));
  } else {
    to.first("box", {1.25, 0.86, 0.3}, at({0, -0.18, -0.3}));
    if (second == "stick") {
      for (const double side : {-1.0, 1.0})
        to.next("stick", {0.07, 1, 0.07}, at({side * 0.45, 0.5, -0.14}, {-12, 0, side * 6}));
    }
  }
}

// From the middle of the back.
void onBack(Pieces& to) {
  const std::string_view second = to.second();
  constexpr Vector3 BEHIND = {90, 0, 0};
  const auto straps = [&] {
    const Color dark = darker(to.cover().color, 0.35);
    for (const double side : {-1.0, 1.0})
      to.add("box", {0.17, 1.34, 0.05}, at({side * 0.56, 0.12, -1.02}), {dark, dark});
  };
  if (to.is("wings")) {
    to.first("wings", {4.4, 2.5, 0.7}, at({0, 0.35, 0.28}));
  } else if (to.is("cloth")) {
    to.first("cloth", {2.3, 3.1, 0.36}, at({0, -0.75, 0.24}, {-8, 0, 0}));
  } else if (to.is("dome")) {
    const bool isHive = to.cover().pattern == "hoops";
    isHive ? to.first("dome", {1.4, 1.5, 1}, at({0, 0, 0.5}))
           : to.first("dome", {1.9, 0.7, 2}, at({0, 0, 0.32}, BEHIND));
    straps();
  } else if (to.is("disc")) {
    to.first("disc", {1.8, 0.2, 1.8}, at({0, 0.05, 0.14}, BEHIND));
    to.next("stick", {0.07, 0.6, 0.07}, at({0, 0.28, 0.26}));
    to.next("stick", {0.07, 0.42, 0.07}, at({-0.16, 0.05, 0.26}, {0, 0, 90}));
  } else if (second == "tube" || second == "stick") {  // two beside each other
    const bool isJet = second == "tube";
    for (const double side : {-1.0, 1.0}) {
      to.first(second, {isJet ? 0.6 : 0.12, isJet ? 1.4 : 3, isJet ? 0.6 : 0.12},
               at({side * (isJet ? 0.36 : 0.4), isJet ? 0.05 : 0.2, isJet ? 0.32 : 0.14}));
      if (isJet) to.next("cone", {0.6, 0.36, 0.6}, at({side * 0.36, 0.92, 0.32}));
    }
    for (int i = 0; i < 6 && !isJet; ++i) to.next("stick", {0.1, 0.8, 0.1}, at({0, -1 + i * 0.48, 0.14}, {0, 0, 90}));
    if (isJet) straps();
  } else if (to.is("wedge")) {
    if (second == "wedge") {
      for (const double side : {-1.0, 1.0})
        to.first("wedge", {0.95, 1.5, 0.16}, at({side * 0.7, -0.1, 0.12}, {0, side > 0 ? 0.0 : 180.0, 0}));
      to.next("tube", {0.5, 1.6, 0.5}, at({0, 0, 0.26}));
    } else {
      to.first("box", {1.7, 1.7, 0.08}, at({0, 0.75, 0.3}, {8, 0, 45}));
      to.next("cloth", {0.36, 1.5, 0.1}, at({0, -0.9, 0.3}));
    }
  } else if (to.is("tube")) {
    const bool isRolled = to.cover().pattern == "hoops";
    const bool isTall = to.cover().pattern == "plain";
    if (isRolled) {
      to.first("tube", {0.75, 2, 0.75}, at({0, 0.45, 0.38}, {0, 0, 90}));
    } else {
      to.first("tube", {isTall ? 0.95 : 1.4, isTall ? 2.3 : 1.1, isTall ? 0.6 : 0.95},
               at({0, isTall ? 0.15 : -0.1, isTall ? 0.3 : 0.48}));
      for (const double x : {-0.32, 0.1, 0.4}) {
        if (!isTall) to.next("ball", {0.5, 0.4, 0.5}, at({x, 0.5, 0.5}));
      }
      if (isTall) to.next("box", {0.98, 0.1, 0.62}, at({0, 0.3, 0.3}));
    }
    straps();
  } else {
    to.first("box", {1.5, 1.45, 0.62}, at({0, -0.02, 0.32}));
    to.next("box", {1.05, 0.5, 0.2}, at({0, -0.34, 0.68}));
    if (second == "ball") {
      for (const double x : {-0.4, 0.0, 0.4}) to.next("ball", {0.36, 0.36, 0.36}, at({x, 0.84, 0.32}));
    }
    straps();
  }
}

// From the middle of the hips.
void onWaist(Pieces& to) {
  const std::string_view second = to.second();
  if (to.is("ring")) {
    const bool isRubber = second == "ball" && to.cover().color.b < 0.4;
    to.first("ring", {isRubber ? 3 : 2.36, isRubber ? 0.6 : 0.26, isRubber ? 2 : 1.36}, at({0, 0.06, 0}));
    if (second == "cloth") {
      for (const double side : {-1.0, 1.0})
        to.first("cloth", {0.36, 0.85, 0.14}, at({side * 0.2, -0.4, -0.66}, {0, 0, side * 12}));
    } else if (isRubber) {
      to.first("ball", {0.66, 0.66, 0.66}, at({0, 0.56, -1}));
      to.next("cone", {0.3, 0.34, 0.2}, at({0, 0.5, -1.4}, AHEAD));
    } else if (second == "stick") {
      const int count = to.cover().color.r > 0.8 ? 5 : 1;  // keys, or one spoon
      for (int i = 0; i < count; ++i)
        to.next("stick", {0.1, 0.6, 0.1}, at({0.78 - i * 0.13, -0.24, -0.62}, {0, 0, i * 7.0}));
    } else if (!second.empty()) {
      to.next(second, {0.5, 0.52, 0.42}, at({0.7, -0.24, -0.62}));
    }
  } else if (to.is("tube")) {  // a tail
    to.first("tube", {0.36, 0.9, 0.36}, at({0, -0.06, 0.82}, {62, 0, 0}));
    to.first("tube", {0.4, 0.8, 0.4}, at({0, 0.52, 1.32}, {18, 0, 0}));
    to.next("ball", {0.44, 0.5, 0.44}, at({0, 0.96, 1.42}));
  } else if (to.is("disc")) {
    to.first("disc", {3.3, 0.2, 2.5}, at({0, 0, 0}));
    to.next("disc", {2.9, 0.18, 2.1}, at({0, -0.16, 0}));
  } else if (to.cover().pattern == "stripes") {  // a tray
    to.first("box", {1.9, 0.28, 0.95}, at({0, 0.2, -0.98}));
    for (const double x : {-0.5, 0.0, 0.5}) to.next("tube", {0.2, 0.7, 0.2}, at({x, 0.4, -0.98}, {80, 0, 0}));
  } else {
    to.first("box", {0.8, 0.85, 0.4}, at({0.75, -0.12, -0.62}));
  }
}

// From the hand, whose palm looks ahead while it holds something: its back is up.
void inHand(Pieces& to) {
  constexpr Vector3 UP = {-90, 0, 0};
  const bool isLong = to.is("stick");
  const Transform grip = at({0, 0.02, isLong ? 0.5 : 0.05}, UP);
  if (!isLong || to.forms.size() > 1) return to.pile(grip, {isLong ? 1.5 : 1.05, isLong ? 2.6 : 1.2});
  const bool isRod = to.cover().color != to.cover().second;
  to.first("stick", {0.12, isRod ? 3.4 : 1.5, 0.12}, at({0, 0.02, isRod ? -1.2 : -0.3}, UP));
  if (isRod) return to.next("ball", {0.2, 0.2, 0.2}, at({0, 0.02, -2.9}));
  to.first("ball", {0.5, 0.66, 0.18}, at({0, 0.02, -1.25}, UP));
}

}  // namespace

const std::vector<Socket>& sockets() {
  static const std::vector<Socket> ALL = {
      {"HatAccessory", "HatAttachment", "Head", "Head", {0, 0.55, 0}, {0, 0.55, 0}},
      {"HairAccessory", "HairAttachment", "Head", "Head", {}, {}},
      {"FaceAccessory", "FaceAttachment", "Head", "Head", {0, 0, -0.55}, {0, 0, -0.55}},
      {"NeckAccessory", "NeckAttachment", "Torso", "UpperTorso", {0, 1, 0}, {0, 0.8, 0}},
      {"ShouldersAccessory", "ShouldersAttachment", "Torso", "UpperTorso", {0, 1, 0}, {0, 0.8, 0}},
      {"FrontAccessory", "FrontAttachment", "Torso", "UpperTorso", {0, 0.2, -0.5}, {0, 0, -0.5}},
      {"BackAccessory", "BackAttachment", "Torso", "UpperTorso", {0, 0.2, 0.5}, {0, 0, 0.5}},
      {"WaistAccessory", "WaistAttachment", "Torso", "LowerTorso", {0, -0.8, 0}, {}},
      {"Pants", "SkirtAttachment", "Torso", "LowerTorso", {0, -0.8, 0}, {}},
      {"Gear", "RightGripAttachment", "Right Arm", "RightHand", {0, -1, 0}, {0, -0.15, 0}}};
  return ALL;
}

std::vector<Piece> piecesOf(const Thing& thing, const Things& worn) {
  Pieces pieces(thing);
  const std::string& kind = thing.kind;
  if (const auto& model = modelOf(thing.shape); !model.empty()) {
    pieces.build(model, kind == "Gear" ? at({}, HELD) : kind == "Shoulder" ? at({1.42, 0, 0}) : Transform{});
    return std::move(pieces.all);
  }
  if (kind == "Hat") hat(pieces);
  if (kind == "Hair") hair(pieces, worn);
  if (kind == "FaceAccessory") onFace(pieces);
  if (kind == "Neck") onNeck(pieces);
  if (kind == "Shoulder") onShoulders(pieces);
  if (kind == "Front") inFront(pieces);
  if (kind == "Back") onBack(pieces);
  if (kind == "Waist") onWaist(pieces);
  if (kind == "Gear") inHand(pieces);
  if (kind == "Pants" && thing.shape == "skirt") pieces.first("skirt", {2.66, 1.1, 2.06}, at({0, -0.54, 0}));
  return std::move(pieces.all);
}

}  // namespace engine
