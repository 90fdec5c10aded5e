#pragma once

#include <map>

#include "engine/painting/Particles.h"
#include "engine/painting/Picture.h"
#include "engine/painting/WorldRaster.h"
#include "engine/scene/Look.h"

class Object;

namespace engine {

Shared<Texture> textureOf(const Painting& painting, int most = 1 << 20);  // pixels along a side
WorldLight lightOf(const Object& world, const Object& lighting);          // with the spot lights that stand there

// What a camera sees of the solids below an object, kept between frames: only what has moved is drawn anew.
class WorldPicture {
 public:
  explicit WorldPicture(Workers& workers) : _workers(workers), _raster(workers) {}

  // Gives what has changed, in a picture of this size.
  PixelRect update(const Object& stage, const Object& camera, const WorldLight& light, int width, int height);
  Shared<Picture> picture() const { return _picture; }  // a blurred one is smaller
  // Where all is out of focus, one frame draws and the next one shows it: both have other things to do.
  bool hasNext() const { return _next != nullptr; }
  bool isMoving() const { return _particles.isMoving(); }  // by itself

 private:
  struct Solid {
    Shared<SolidLook> look;
    BoxForm form;
    WorldBody body;
    PixelRect place;  // that it covers
  };
  PixelRect draw(const Object& stage, const Object& camera, const WorldLight& light, drawing::Bitmap& picture);
  Solid solidOf(const Object& object, const Solid* before, double height) const;
  void addTextures(std::vector<std::pair<const Object*, Solid>>& solids);

  Workers& _workers;
  WorldRaster _raster;
  std::shared_ptr<Picture> _picture, _next;
  drawing::Bitmap _sharp;  // of a blurred one
  PixelRect _all;          // that was drawn last, and how
  WorldEye _eye;
  WorldLight _light;
  std::map<const Object*, Solid> _solids;
  Particles _particles;
  PixelRect _spots;                        // that the particles cover
  std::vector<Shared<Painting>> _ordered;  // are being drawn in the background
};

}  // namespace engine
