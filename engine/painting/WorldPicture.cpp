#include "engine/painting/WorldPicture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "drawing/Cairo.h"
#include "engine/Object.h"
#include "engine/painting/Marks.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

void oval(cairo_t* cairo, Vector2 middle, Vector2 radius) {
  cairo_save(cairo);
  cairo_translate(cairo, middle.x, middle.y);
  cairo_scale(cairo, radius.x, radius.y);
  cairo_arc(cairo, 0, 0, 1, 0, 2 * std::numbers::pi);
  cairo_restore(cairo);
  cairo_fill(cairo);
}

// On white, which the skin tints.
Shared<Texture> drawFace() {
  constexpr int SIDE = 512;
  drawing::Bitmap bitmap(SIDE, SIDE);
  {
    const drawing::Surface surface = drawing::surfaceOf(bitmap);
    const drawing::Cairo owned = drawing::cairoOn(surface);
    cairo_t* const cairo = owned.get();
    cairo_scale(cairo, SIDE, SIDE);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_paint(cairo);
    for (const double side : {-1.0, 1.0}) {
      cairo_set_source_rgb(cairo, 0.17, 0.13, 0.16);
      oval(cairo, {0.5 + side * 0.165, 0.48}, {0.052, 0.076});
      cairo_set_source_rgb(cairo, 1, 1, 1);
      oval(cairo, {0.5 + side * 0.165 + 0.017, 0.45}, {0.018, 0.022});
      cairo_set_source_rgba(cairo, 0.94, 0.4, 0.42, 0.35);
      oval(cairo, {0.5 + side * 0.29, 0.62}, {0.06, 0.035});
    }
    cairo_set_source_rgb(cairo, 0.17, 0.13, 0.16);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_width(cairo, 0.028);
    cairo_arc(cairo, 0.5, 0.6, 0.12, 0.15 * std::numbers::pi, 0.85 * std::numbers::pi);
    cairo_stroke(cairo);
  }
  return share(Texture(std::move(bitmap)));
}

bool hasFace(const Object& solid) {
  return std::ranges::any_of(solid.children(), [](const Object* child) { return child->kind() == Kind::Decal; });
}

PixelRect placeOf(const WorldBody& body, Vector3 extent, const WorldEye& eye, const PixelRect& all) {
  PixelRect place;
  const Vector2 viewport{double(all.width()), double(all.height())};
  for (int i = 0; i < 8; ++i) {
    const Vector3 side{i & 1 ? 0.5 : -0.5, i & 2 ? 0.5 : -0.5, i & 4 ? 0.5 : -0.5};
    const Projected seen = project(eye.pose, eye.fieldOfView, viewport, body.pose.of(extent * side));
    if (seen.depth < 0.1) return all;
    const int x = pixelAt(seen.position.x), y = pixelAt(seen.position.y);
    place = join(place, {x - 1, y - 1, x + 2, y + 2});
  }
  return cut(place, all);
}

}  // namespace

WorldPicture::Solid WorldPicture::solidOf(const Object& object, const Solid* before, double height) {
  const Vector3 extent = object.get(Extent);
  const double least = std::min({extent.x, extent.y, extent.z});
  const bool isHead = hasFace(object);
  BoxForm form{
      .extent = extent, .radius = (isHead ? 0.28 : 0.09) * least, .steps = isHead ? 5 : 2, .isFrontOnly = isHead};
  constexpr double WORTH_IT = 4, SMALL = 12;  // pixels
  const double distance = length(object.get(Pose).position - _eye.pose.position);
  const double unit = height / 2 / std::tan(_eye.fieldOfView * std::numbers::pi / 360);
  const double size = form.radius * unit / distance;
  if (size < WORTH_IT) {
    form.radius = form.steps = 0;
  } else if (size < SMALL) {
    form.steps = 1;
  }
  Solid solid{form, {.pose = object.get(Pose), .tint = object.get(Tint)}, {}};
  solid.body.shape = before && before->form == form ? before->body.shape : share(boxOf(form));
  if (isHead) {
    if (!_face) _face = drawFace();
    solid.body.texture = _face;
  }
  return solid;
}

PixelRect WorldPicture::update(Scene& scene, int width, int height) {
  const PixelRect all{0, 0, width, height};
  const WorldEye eye{scene.camera().get(Pose), std::clamp(scene.camera().get(FieldOfView), 1.0, 120.0)};
  const bool isNew = !_picture || _picture->bitmap.width != width || _picture->bitmap.height != height;
  if (isNew) _picture = std::make_shared<Picture>(Picture{drawing::Bitmap(width, height), true});
  PixelRect changed = isNew || !(eye == _eye) ? all : PixelRect();
  _eye = eye;

  std::map<const Object*, Solid> solids;
  std::vector<WorldBody> bodies;
  for (const Object* const object : solidsOf(scene.world())) {
    if (object->get(Transparency) >= 1) continue;
    const auto known = _solids.find(object);
    const Solid* const before = known == _solids.end() ? nullptr : &known->second;
    Solid solid = solidOf(*object, before, height);
    const bool isSame = before && before->body == solid.body;
    solid.place = isSame && !(changed == all) ? before->place : placeOf(solid.body, solid.form.extent, eye, all);
    if (!isSame) changed = join(changed, before ? join(before->place, solid.place) : solid.place);
    if (!solid.place.isEmpty()) bodies.push_back(solid.body);
    solids.emplace(object, std::move(solid));
  }
  for (const auto& [object, solid] : _solids) {
    if (!solids.contains(object)) changed = join(changed, solid.place);
  }
  _solids = std::move(solids);
  if (!changed.isEmpty()) _raster.draw(bodies, eye, changed, _picture->bitmap);
  return changed;
}

}  // namespace engine
