#include "engine/scene/things/Accessories.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/things/Brush.h"
#include "engine/scene/things/Models.h"

namespace engine {

namespace {

Transform at(Vector3 position, Vector3 turn = {}) {
  Transform place = turned(turn);
  place.position = position;
  return place;
}

Cover coverOf(const Part& part, const Cover& thing) {
  if (part.cover.empty()) return thing;
  const Color color = part.cover == "1"      ? thing.color
                      : part.cover == "2"    ? thing.second
                      : part.cover == "dark" ? darker(thing.color, 0.35)
                                             : colorOf(part.cover);
  return {color, color};
}

std::vector<Piece> build(const std::vector<Part>& model, const Transform& base, const Cover& cover) {
  std::vector<Piece> pieces;
  for (const Part& part : model) {
    pieces.push_back({part.form, part.extent, base.of(at(part.place, part.turn)), coverOf(part, cover), part.roundness,
                      part.opacity});
  }
  return pieces;
}

// What goes round the head leaves no room for hair on it; a crown does.
bool coversHair(const Thing& hat) {
  constexpr double HEAD = 1.4, DOWN = -0.1, UP = 0.2;
  return std::ranges::any_of(modelOf(hat.shape), [](const Part& part) {
    const bool isOpen = part.form == "ring" || part.form == "spikes" || part.opacity < 1;
    return !isOpen && std::min(part.extent.x, part.extent.z) > HEAD - 0.1 && part.extent.x > HEAD &&
           part.place.y - part.extent.y / 2 < DOWN && part.place.y + part.extent.y / 2 > UP;
  });
}

// From the middle of the head.
std::vector<Piece> hair(const Thing& thing, const Things& worn) {
  const std::string& style = thing.shape;
  std::vector<Piece> pieces;
  const auto add = [&](std::string_view form, Vector3 extent, const Transform& place, const Cover& cover,
                       double roundness = 0.2) {
    pieces.push_back({std::string(form), extent, place, cover, roundness});
  };
  const auto hats = worn.find("HatAccessory");
  const bool isCovered = hats != worn.end() &&
                         std::ranges::any_of(hats->second, [](const Shared<Thing>& hat) { return coversHair(*hat); });
  const double brim = isCovered ? 0.2 : 2;  // nothing is to be seen above
  const auto tuft = [&](Vector3 size, Vector3 place, Vector3 turn = {}) {
    const double hidden = std::max(0.0, place.y + size.y / 2 - brim);
    if (size.y - hidden < 0.1) return;
    size.y -= hidden;
    place.y -= hidden / 2;
    add("box", size, at(place, turn), thing.cover, 0.42);
  };
  const auto lock = [&](double size, Vector3 place) {
    if (place.y < brim) add("ball", {size, size, size}, at(place), thing.cover);
  };
  const auto split = [&] {  // a parting
    tuft({0.62, 0.3, 0.26}, {0.33, 0.33, -0.53}, {0, 0, 9});
    tuft({0.7, 0.26, 0.26}, {-0.26, 0.36, -0.54}, {0, 0, -7});
  };
  const auto fringe = [&](double high) { tuft({1.3, high, 0.26}, {0, 0.47 - high / 2, -0.53}); };

  if (style == "three") {
    for (const double side : {-1.0, 0.0, 1.0})
      add("stick", {0.05, 0.5, 0.05}, at({side * 0.2, 0.74, 0}, {0, 0, side * -24}), thing.cover);
    for (const double side : {-1.0, 1.0}) tuft({0.2, 0.34, 0.7}, {side * 0.6, 0.02, 0.2});
    return pieces;
  }
  if (style == "swirl") {
    constexpr Vector3 RINGS[] = {{1.5, 0.4, 0.34}, {1.3, 0.42, 0.62}, {0.95, 0.42, 0.88}, {0.56, 0.4, 1.1}};
    for (const auto& [wide, high, y] : RINGS) {
      if (y < brim) add("ball", {wide, high, wide * 0.95}, at({0, y, 0.02}, {0, 0, 5}), thing.cover);
    }
    if (!isCovered) add("cone", {0.3, 0.44, 0.3}, at({0.04, 1.38, 0.02}, {0, 0, -16}), thing.cover);
    tuft({1.36, 0.7, 0.4}, {0, 0.16, 0.42});
    return pieces;
  }
  if (style == "rainbow") {
    constexpr Color STRIPS[] = {rgb(201, 47, 63), rgb(232, 114, 46), rgb(242, 194, 62),
                                rgb(63, 163, 91), rgb(79, 134, 217), rgb(74, 84, 160)};
    for (int i = 0; i < 6; ++i) {
      const double x = (i - 2.5) * 0.235;
      const Cover strip = {STRIPS[i], STRIPS[i]};
      if (!isCovered) add("box", {0.26, 0.68, 1.34}, at({x, 0.4, 0.03}), strip, 0.42);
      add("box", {0.26, 1.5, 0.42}, at({x, -0.2, 0.48}), strip, 0.42);
      if (!isCovered) add("box", {0.26, 0.24, 0.26}, at({x, 0.34, -0.54}), strip, 0.42);
    }
    return pieces;
  }
  if (style == "curls") {
    for (int i = 0; i < 11; ++i) {
      const double angle = i * 2 * std::numbers::pi / 11, x = std::sin(angle), z = std::cos(angle);
      lock(0.5, {x * 0.56, z < -0.5 ? 0.42 : 0.28, z * 0.5 + 0.03});
      if (z > -0.5) lock(0.46, {x * 0.58, -0.04, z * 0.5 + 0.06});
      if (i % 2 == 0) lock(0.58, {x * 0.36, 0.6, z * 0.32});
    }
    lock(0.66, {0, 0.68, 0});
    return pieces;
  }
  if (!isCovered) tuft({1.41, 0.66, 1.32}, {0, 0.4, 0.03});
  for (const double side : {-1.0, 1.0}) tuft({0.16, 0.42, 0.7}, {side * 0.62, 0.1, 0.18});
  if (style == "spikes") {
    tuft({1.37, 0.7, 0.36}, {0, 0.18, 0.46});
    for (int i = 0; i < 9 && !isCovered; ++i) {
      const double x = (i % 3 - 1) * 0.44, z = (i / 3 - 1) * 0.4;
      add("cone", {0.48, 0.62, 0.48}, at({x * 1.1, 0.82, z}, {z * 50, 0, -x * 55}), thing.cover);
    }
    const Cover plain = {thing.cover.color, thing.cover.color};
    for (const double x : {-0.42, 0.0, 0.42}) {
      if (!isCovered) add("cone", {0.4, 0.36, 0.22}, at({x, 0.27, -0.54}, {0, 0, 180 + x * 20}), plain);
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
      if (style == "knot" && side > 0) lock(0.74, {0, isCovered ? 0.1 : 0.86, isCovered ? 0.8 : 0.14});
      if (style == "bun") lock(0.58, {side * 0.5, isCovered ? 0.1 : 0.78, isCovered ? 0.7 : 0.08});
      if (style != "braids") continue;
      for (int i = 0; i < 5; ++i) lock(0.34 - i * 0.02, {side * 0.68, 0.1 - i * 0.25, 0.04 - i * 0.05});
    }
  }
  return pieces;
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
  if (thing.kind == "Hair") return hair(thing, worn);
  if (thing.kind == "Pants" && thing.shape == "skirt")
    return {{"skirt", {2.66, 1.1, 2.06}, at({0, -0.54, 0}), thing.cover}};
  constexpr Vector3 HELD = {-90, 0, 0}, SHOULDER = {1.42, 0, 0};  // up, in a hand whose palm looks ahead
  const Transform base = thing.kind == "Gear" ? at({}, HELD) : thing.kind == "Shoulder" ? at(SHOULDER) : Transform();
  return build(modelOf(thing.shape), base, thing.cover);
}

}  // namespace engine
