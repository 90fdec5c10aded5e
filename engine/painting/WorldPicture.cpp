#include "engine/painting/WorldPicture.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "drawing/Cairo.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/painting/Marks.h"
#include "engine/painting/Painter.h"
#include "engine/painting/Soften.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Model.h"

namespace engine {

namespace {

// An edge bends in as many steps as can be seen.
int stepsFor(double radius) {  // in pixels
  return radius < 1.5 ? 0 : radius < 12 ? 1 : radius < 30 ? 2 : 5;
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

Shared<Texture> textureOf(const Painting& painting, int most) {
  const int side = std::min(painting.side, most);
  drawing::Bitmap bitmap(side, side);
  {
    const drawing::Surface surface = drawing::surfaceOf(bitmap);
    const drawing::Cairo cairo = drawing::cairoOn(surface);
    cairo_scale(cairo.get(), side, side);
    painting.draw(cairo.get());
  }
  return share(Texture(std::move(bitmap)));
}

WorldPicture::Solid WorldPicture::solidOf(const Object& object, const Solid* before, double height) const {
  static const Shared<SolidLook> PLAIN = share(SolidLook());
  const Vector3 extent = object.get(Extent);
  Solid solid{.look = lookOf(object) ? lookOf(object) : PLAIN, .form = {.extent = extent}};
  const SolidLook& look = *solid.look;
  solid.body = {.pose = object.get(Pose),
                .tint = object.get(Tint),
                .opacity = 1 - std::clamp(object.get(Transparency), 0.0, 1.0),
                .isSoft = look.isSoft};
  if (look.shape) {
    solid.body.shape = look.shape;
    solid.body.scale = extent;
    return solid;
  }
  solid.form.from = look.from;
  solid.form.to = look.to;
  solid.form.isFrontOnly = look.isFrontOnly;
  solid.form.hasOwnFront = look.hasOwnFront;
  const double radius = std::min(look.roundness, 0.5) * std::min({extent.x, extent.y, extent.z});
  const double distance = length(solid.body.pose.position - _eye.pose.position);
  const double unit = height / 2 / std::tan(_eye.fieldOfView * std::numbers::pi / 360);
  solid.form.steps = stepsFor(radius * unit / distance);
  solid.form.radius = solid.form.steps > 0 ? radius : 0;
  const bool isKnown = before && !before->look->shape && before->form == solid.form;
  solid.body.shape = isKnown ? before->body.shape : share(boxOf(solid.form));
  return solid;
}

// A solid's first painting is drawn at once. While a later one is drawn in the background, the old one stays.
void WorldPicture::addTextures(std::vector<std::pair<const Object*, Solid>>& solids) {
  std::erase_if(_ordered, [](const Shared<Painting>& painting) { return painting->texture != nullptr; });
  std::vector<const Painting*> missing;
  for (auto& [object, solid] : solids) {
    const Shared<Painting>& painting = solid.look->painting;
    if (!painting || painting->texture) continue;
    const auto before = _solids.find(object);
    if (before == _solids.end() || !before->second.body.texture) {
      if (std::ranges::find(missing, painting.get()) == missing.end()) missing.push_back(painting.get());
      continue;
    }
    solid.body.texture = before->second.body.texture;
    if (std::ranges::find(_ordered, painting) != _ordered.end()) continue;
    _ordered.push_back(painting);
    _workers.order(0, [painting] {
      return [painting, texture = textureOf(*painting)] {
        painting->texture = texture;
        engine::current().painter().invalidate();
      };
    });
  }
  _workers.share(static_cast<int>(missing.size()), [&](int i) {
    const Painting& painting = *missing[static_cast<std::size_t>(i)];
    painting.texture = textureOf(painting);
  });
  for (auto& [object, solid] : solids) {
    if (solid.look->painting && solid.look->painting->texture) solid.body.texture = solid.look->painting->texture;
  }
}

PixelRect WorldPicture::update(const Object& stage, const Object& camera, const WorldLight& light, int width,
                               int height) {
  constexpr double BLURRED_HEIGHT = 270, BLUR_COUNTS_FROM = 1080;
  const double blur = std::max(0.0, light.filter.blur);
  const double smaller = blur > 0 ? std::max(1.0, height / BLURRED_HEIGHT) : 1;
  const int drawnWidth = std::max(1, pixelAt(width / smaller)), drawnHeight = std::max(1, pixelAt(height / smaller));
  const auto fits = [&](const drawing::Bitmap& bitmap) {
    return bitmap.width == drawnWidth && bitmap.height == drawnHeight;
  };
  const PixelRect whole{0, 0, width, height};
  const std::shared_ptr<Picture> next = std::exchange(_next, nullptr);
  if (next && blur > 0 && fits(next->bitmap)) {
    _picture = next;
    return whole;
  }
  if (!_picture) _picture = std::make_shared<Picture>();
  _picture->isOpaque = light.sky.has_value();
  drawing::Bitmap& sharp = blur > 0 ? _sharp : _picture->bitmap;
  if (!fits(sharp)) sharp = drawing::Bitmap(drawnWidth, drawnHeight);
  const PixelRect changed = draw(stage, camera, light, sharp);
  if (blur <= 0 || changed.isEmpty()) return changed;
  const auto softened = std::make_shared<Picture>(Picture{.bitmap = _sharp, .isOpaque = _picture->isOpaque});
  soften(softened->bitmap, blur * drawnHeight / BLUR_COUNTS_FROM, _workers);
  const bool isFirst = !fits(_picture->bitmap);
  (isFirst ? _picture : _next) = softened;
  return isFirst ? whole : PixelRect();
}

PixelRect WorldPicture::draw(const Object& stage, const Object& camera, const WorldLight& light,
                             drawing::Bitmap& picture) {
  const PixelRect all{0, 0, picture.width, picture.height};
  const WorldEye eye{camera.get(Pose), std::clamp(camera.get(FieldOfView), 1.0, 120.0)};
  PixelRect changed = all != _all || !(eye == _eye) || !(light == _light) ? all : PixelRect();
  _all = all;
  _eye = eye;
  _light = light;

  std::vector<std::pair<const Object*, Solid>> solids;
  for (const Object* const object : solidsOf(stage)) {
    const Vector3 extent = object->get(Extent);
    if (object->get(Transparency) >= 1 || std::min({extent.x, extent.y, extent.z}) <= 0) continue;
    const auto before = _solids.find(object);
    solids.emplace_back(object, solidOf(*object, before == _solids.end() ? nullptr : &before->second, all.height()));
  }
  addTextures(solids);

  std::vector<WorldBody> bodies;
  for (auto& [object, solid] : solids) {
    const auto known = _solids.find(object);
    const Solid* const before = known == _solids.end() ? nullptr : &known->second;
    const bool isSame = before && before->body == solid.body;
    solid.place = isSame && !(changed == all) ? before->place : placeOf(solid.body, solid.form.extent, eye, all);
    if (!isSame) changed = join(changed, before ? join(before->place, solid.place) : solid.place);
    if (!solid.place.isEmpty()) bodies.push_back(solid.body);
    if (before) _solids.erase(known);
  }
  for (const auto& [object, gone] : _solids) changed = join(changed, gone.place);
  _solids = {std::make_move_iterator(solids.begin()), std::make_move_iterator(solids.end())};

  _particles.advance(objectsOf(stage, Kind::Emitter), engine::current().now());
  const std::size_t solidCount = bodies.size();
  _particles.addTo(bodies, eye.pose);
  changed = join(changed, std::exchange(_spots, {}));
  for (std::size_t i = solidCount; i < bodies.size(); ++i)
    _spots = join(_spots, placeOf(bodies[i], bodies[i].scale, eye, all));
  changed = cut(join(changed, _spots), all);  // what is gone may have been seen on a larger screen
  if (!changed.isEmpty()) _raster.draw(bodies, eye, light, changed, picture);
  return changed;
}

WorldLight lightOf(const Object& world, const Object& lighting) {
  WorldLight light{
      .direction = lighting.get(LightDirection),
      .color = lighting.get(LightColor),
      .around = lighting.get(AmbientColor),
      .sky = WorldSky{lighting.get(SkyColor), lighting.get(FogColor), lighting.get(FogStart), lighting.get(FogEnd)},
      .filter = {lighting.get(Brightness), lighting.get(Contrast), lighting.get(Saturation), lighting.get(Tint),
                 lighting.get(Blur)}};
  for (const Object* const spot : objectsOf(world, Kind::SpotLight)) {
    const Object* const solid = spot->above(Kind::Solid);
    if (solid && spot->get(Enabled)) light.spots.push_back({solid->get(Pose).position, spot->get(Brightness)});
  }
  return light;
}

}  // namespace engine
