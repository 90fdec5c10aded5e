#pragma once

#include <memory>
#include <string>

#include "base/Promise.h"
#include "drawing/Bitmap.h"
#include "engine/Values.h"

class Engine;
class Object;

namespace engine {

struct Picture {
  drawing::Bitmap bitmap;
  bool isOpaque = false;
};

// One use of a picture: how much of it, into how many pixels.
struct PictureUse {
  std::string address;
  Vector2 offset, part;  // in its own pixels; no `part`: the whole, a negative one: mirrored
  PictureFit fit = PictureFit::Stretch;
  Rect slice;       // with PictureFit::Slice: its stretched middle, in its own pixels
  double unit = 1;  // with PictureFit::Slice: how many pixels one of its own takes
  int width = 0, height = 0;
  bool isMirroredX = false, isMirroredY = false;
  bool operator==(const PictureUse&) const = default;
};

// Pictures by address, made once for each size in use. The client's own are drawn at that size, never enlarged.
class Pictures : public TaskOwner {
 public:
  explicit Pictures(Engine& engine);
  ~Pictures();

  void imageChanged(Object& object);  // loads what it wants; its IsLoaded turns true in a later frame
  bool isLoaded(const Object& object) const;
  Promise<Done> preload(std::string address);  // ends after the attempt, whatever came of it

  Vector2 sizeOf(const std::string& address);          // 0 while it is not there
  std::shared_ptr<const Picture> get(PictureUse use);  // none while it is not there
  void forgetUnused();                                 // once a drawn frame

 private:
  struct State;
  void start(const std::string& address);
  Promise<Done> load(std::string address, std::string url);
  std::unique_ptr<State> _state;
};

}  // namespace engine
