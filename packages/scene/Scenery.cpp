/*
 * Builds a tree of objects from a table and can copy a scenery's light to the running scene.
 * `makeScenery` reads the rows in order: one with a path makes an object, and those without a path
 * add their forms to the latest solid. The parts gather in one shape, which the solid gets as its
 * look when the next object begins or the table ends, so the order of rows matters. Unknown names
 * and malformed numbers throw an `Error`.
 */
#include "packages/scene/Scenery.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/scene/Look.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Thing.h"

namespace scene {

namespace {

using engine::colorOf, engine::floats, engine::Shape;

// The words are views into `text`, which must outlive them. Several spaces in a row give no empty
// words.
std::vector<std::string_view> words(std::string_view text) {
  std::vector<std::string_view> all;
  for (std::size_t at = 0; at < text.size();) {
    // Without a further space `find` gives `npos`, which `min` turns into the end, so the last
    // word is taken too.
    const std::size_t end = std::min(text.find(' ', at), text.size());
    if (end > at) all.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return all;
}

double number(std::string_view text) {
  const std::optional<double> value = toNumber<double>(text);
  if (!value) throw Error("A scenery has no number there: " + std::string(text));
  return *value;
}

// Any count of words other than three gives `otherwise`; that is how an empty cell gets its
// default.
Vector3 vector(std::string_view text, Vector3 otherwise = {}) {
  const std::vector<std::string_view> parts = words(text);
  return parts.size() == 3 ? Vector3{number(parts[0]), number(parts[1]), number(parts[2])} : otherwise;
}

// Half a circle from the lower pole (0, -0.5) by (0.5, 0) to the upper one (0, 0.5), turned round
// the upright axis.
Shape ball() {
  constexpr int STEPS = 8;
  std::vector<Vector2> outline;
  for (int i = 0; i <= STEPS; ++i) {
    const double angle = std::numbers::pi * (double(i) / STEPS - 0.5);
    outline.push_back({std::cos(angle) / 2, std::sin(angle) / 2});
  }
  return engine::turnedOutline(outline, 16);
}

Shape ring() {
  constexpr int STEPS = 10;
  constexpr double THICK = 0.06;
  std::vector<Vector2> outline;
  for (int i = 0; i <= STEPS; ++i) {
    const double angle = 2 * std::numbers::pi * i / STEPS;
    outline.push_back({0.5 - THICK + THICK * std::cos(angle), std::sin(angle) / 2});
  }
  return engine::turnedOutline(outline, 32);
}

Shape floor() {  // in rings, for the light
  constexpr int RINGS = 24;
  std::vector<Vector2> outline;
  // Squaring crowds the rings towards the middle: ring 12 of 24 lies at 0.125, not at 0.25. The
  // outline runs inwards like the top of the tube, so that it faces the same way.
  for (int i = RINGS; i >= 0; --i) outline.push_back({std::pow(double(i) / RINGS, 2) / 2, 0});
  return engine::turnedOutline(outline, 32);
}

Shape shapeOf(std::string_view form) {  // in a box of side 1; a corner that stands twice is sharp
  if (form == "box") return engine::boxOf({.extent = {1, 1, 1}});
  if (form == "ball") return ball();
  if (form == "tube")
    return engine::turnedOutline({{0, -0.5}, {0.5, -0.5}, {0.5, -0.5}, {0.5, 0.5}, {0.5, 0.5}, {0, 0.5}});
  if (form == "cone") return engine::turnedOutline({{0, -0.5}, {0.5, -0.5}, {0.5, -0.5}, {0, 0.5}});
  if (form == "ring") return ring();
  if (form == "floor") return floor();
  // A spot ends here too when it is given as a part, since only a row with a path may be one.
  throw Error("A scenery has an unknown form: " + std::string(form));
}

// Adds a part to a shape that is kept in units of the solid's `extent`. With size 2, place 1 and
// extent 4, a point at 0.5 comes to 0.5 * 2 + 1 = 2 and is stored as 2 / 4 = 0.5. No side of
// `size` or `extent` may be 0, as both divide.
void addPart(Shape& whole, const Vector3& extent, const Shape& part, const Transform& pose, const Vector3& size) {
  const auto first = static_cast<std::uint32_t>(whole.points.size());
  for (engine::ShapePoint point : part.points) {
    const auto& [x, y, z] = point.place;
    const auto& [normalX, normalY, normalZ] = point.normal;
    const Vector3 place = pose.of(Vector3{x, y, z} * size);
    // Normals scale inversely to places, so they are divided by `size` here and multiplied by
    // `extent` below; otherwise they would lean on stretched parts.
    const Vector3 normal = pose.turn(unit({normalX / size.x, normalY / size.y, normalZ / size.z}));
    point.place = floats({place.x / extent.x, place.y / extent.y, place.z / extent.z});
    point.normal = floats(normal * extent);
    whole.points.push_back(point);
  }
  // A part counts its corners from its own first point, so they shift by the points already there.
  for (const std::uint32_t corner : part.corners) whole.corners.push_back(first + corner);
}

Value valueOf(std::string_view text) {  // "true", "#D9CFC4", "0.5", "1,0,-1"
  if (text == "true" || text == "false") return text == "true";
  if (text.starts_with('#')) return toValue(colorOf(text));
  // Vectors are written with commas because spaces already separate the words of `more`.
  if (text.find(',') == text.npos) return number(text);
  std::string parts(text);
  std::ranges::replace(parts, ',', ' ');
  return toValue(vector(parts));
}

void write(Object& object, std::string_view attributes) {
  const std::vector<std::string_view> all = words(attributes);
  // Names and values alternate; a last name without a value is passed over.
  for (std::size_t i = 0; i + 1 < all.size(); i += 2) {
    std::size_t id = 0;
    while (toText(static_cast<AttributeId>(id)) != all[i]) {
      if (++id == ATTRIBUTE_COUNT) throw Error("A scenery has an unknown attribute: " + std::string(all[i]));
    }
    object.write(static_cast<AttributeId>(id), valueOf(all[i + 1]));
  }
}

Kind kindOf(std::string_view name) {
  if (name.empty()) return Kind::Solid;
  for (int i = 0; i < static_cast<int>(Kind::Count); ++i) {
    if (toText(static_cast<Kind>(i)) == name) return static_cast<Kind>(i);
  }
  throw Error("A scenery has an unknown kind: " + std::string(name));
}

// Walks down `path` and makes a model for each missing step. For "a/b" it finds or makes `a`, then
// makes `b` anew, even if `a` has a child of that name.
Object& make(Object& model, std::string_view path, Kind kind) {
  Object* parent = &model;
  while (true) {
    const std::size_t end = path.find('/');
    const std::string name(path.substr(0, end));
    Object* next = end == path.npos ? nullptr : parent->find(name);
    if (!next) {
      next = create(end == path.npos ? kind : Kind::Model, {Name = name}).get();
      next->setParent(parent);
    }
    if (end == path.npos) return *next;
    parent = next;
    path.remove_prefix(end + 1);
  }
}

}  // namespace

ObjectRef makeScenery(std::string_view name) {
  const ObjectRef model = create(Kind::Model, {Name = std::string(name)});
  const Table table = Table::read(dataFile("sceneries/" + std::string(name) + ".tsv"));
  Object* solid = nullptr;
  Shape shape;
  const auto finish = [&] {
    if (!shape.corners.empty()) engine::setLook(*solid, share(engine::SolidLook{.shape = share(std::move(shape))}));
    // A moved-from shape has no promised content, so the next solid starts from a new one.
    shape = {};
  };
  for (const Table::Row& row : table.rows()) {
    const Vector3 size = vector(row["extent"], {1, 1, 1});
    Transform pose = turned(vector(row["turn"]));
    pose.position = vector(row["place"]);
    if (row["path"].empty()) {
      if (!solid) throw Error("A scenery begins with a part of nothing");
      addPart(shape, solid->get(Extent), shapeOf(row["form"]), pose, size);
      continue;
    }
    // Must come before `solid` changes, or the gathered parts would go to the wrong object.
    finish();
    Object& object = make(*model, row["path"], kindOf(row["kind"]));
    object.set(Pose = pose, Extent = size);
    if (object.kind() == Kind::Solid) {
      solid = &object;
      if (row["form"] == "spot") {
        static const Shared<engine::SolidLook> SPOT =
            share(engine::SolidLook{.shape = share(engine::squareOf()), .isSoft = true});
        // The turn lays the square's own y along the row's z, so these two sides change places: an
        // extent of 4, 1, 2 becomes 4, 2, 1.
        object.set(Pose = pose.of(turned({-90, 0, 0})), Extent = Vector3{size.x, size.z, size.y});
        engine::setLook(object, SPOT);
      } else if (!row["form"].empty()) {
        // With `size` also as the extent, the places cancel out and the form keeps its box of side
        // 1.
        addPart(shape, size, shapeOf(row["form"]), {}, size);
      }
    }
    // Comes last, so that `more` may overrule the pose and extent set above.
    write(object, row["more"]);
  }
  // No further row follows to finish the last solid.
  finish();
  return model;
}

void useSky(const Object& sky) {
  Object& lighting = engine::current().scene().lighting();
  for (const AttributeId id :
       {AttributeId::LightDirection, AttributeId::LightColor, AttributeId::AmbientColor, AttributeId::SkyColor,
        AttributeId::FogColor, AttributeId::FogStart, AttributeId::FogEnd})
    lighting.write(id, sky.value(id));
}

}  // namespace scene
