#pragma once

#include <map>

#include "engine/painting/Picture.h"
#include "engine/painting/WorldRaster.h"
#include "engine/scene/Look.h"

class Object;

namespace engine {

// What a camera sees of the solids below an object, kept between frames: only what has moved is drawn anew.
class WorldPicture {
 public:
  explicit WorldPicture(Workers& workers) : _workers(workers), _raster(workers) {}

  PixelRect update(const Object& stage, const Object& camera, const WorldLight& light, int width, int height);
  Shared<Picture> picture() const { return _picture; }  // `update` gives what has changed in it

 private:
  struct Solid {
    Shared<SolidLook> look;
    BoxForm form;
    WorldBody body;
    PixelRect place;  // that it covers
  };
  Solid solidOf(const Object& object, const Solid* before, double height) const;
  void addTextures(std::vector<std::pair<const Object*, Solid>>& solids);

  Workers& _workers;
  WorldRaster _raster;
  std::shared_ptr<Picture> _picture;
  WorldEye _eye;
  WorldLight _light;
  std::map<const Object*, Solid> _solids;
  std::vector<Shared<Painting>> _ordered;  // are being drawn in the background
};

}  // namespace engine
