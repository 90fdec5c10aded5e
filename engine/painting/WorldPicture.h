#pragma once

#include <map>

#include "engine/painting/Picture.h"
#include "engine/painting/WorldRaster.h"

class Object;

namespace engine {

class Scene;

// What stands behind all layers, kept between frames: only what has moved is drawn anew.
class WorldPicture {
 public:
  explicit WorldPicture(Workers& workers) : _raster(workers) {}

  PixelRect update(Scene& scene, int width, int height);  // gives what has changed
  Shared<Picture> picture() const { return _picture; }

 private:
  struct Solid {
    BoxForm form;
    WorldBody body;
    PixelRect place;  // that it covers
  };
  Solid solidOf(const Object& object, const Solid* before, double height);

  WorldRaster _raster;
  std::shared_ptr<Picture> _picture;
  WorldEye _eye;
  std::map<const Object*, Solid> _solids;
  Shared<Texture> _face;
};

}  // namespace engine
