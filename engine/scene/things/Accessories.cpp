#include "engine/scene/things/Accessories.h"

#include <algorithm>

#include "engine/scene/things/Brush.h"
#include "engine/scene/things/Clothes.h"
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

std::vector<Piece> underHat(const std::vector<Piece>& hair) {
  constexpr double BRIM = 0.2, LEAST = 0.15;  // from the middle of the head; what is left of a tuft
  std::vector<Piece> seen;
  for (Piece lock : hair) {
    double& middle = lock.place.position.y;
    const bool isTuft = lock.form == "box";
    const double hidden = isTuft ? std::max(0.0, middle + lock.extent.y / 2 - BRIM) : 0;
    lock.extent.y -= hidden;
    middle -= hidden / 2;
    if (isTuft ? lock.extent.y > LEAST : middle < BRIM) seen.push_back(std::move(lock));
  }
  return seen;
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
  constexpr Vector3 HELD = {-90, 0, 0}, SHOULDER = {1.42, 0, 0};  // up, in a hand whose palm looks ahead
  const Transform base = thing.kind == "Gear" ? at({}, HELD) : thing.kind == "Shoulder" ? at(SHOULDER) : Transform();
  const Cover cover = hasLeggings(thing) ? Cover{thing.cover.color, thing.cover.color} : thing.cover;
  const std::vector<Piece> pieces = build(modelOf(thing.shape), base, cover);
  const auto hats = worn.find("HatAccessory");
  const bool isCovered = thing.kind == "Hair" && hats != worn.end() &&
                         std::ranges::any_of(hats->second, [](const Shared<Thing>& hat) { return coversHair(*hat); });
  return isCovered ? underHat(pieces) : pieces;
}

}  // namespace engine
