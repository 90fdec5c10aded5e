#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "drawing/Bitmap.h"
#include "engine/painting/PixelRect.h"

class Engine;
class Object;
enum class AttributeId : std::uint8_t;

namespace engine {

using drawing::Bitmap;
using drawing::writePng;

class Originals;

// Draws the shown objects. Only what changed since the last frame is drawn anew.
class Painter {
 public:
  explicit Painter(Engine& engine);
  ~Painter();

  void draw();                           // one frame into the screen's picture
  const Bitmap& drawn() const;           // the screen's picture: viewport times resolution scale
  const Bitmap& screen();                // the same as the objects stand now, after all pictures that are being made
  bool isDirty() const;                  // something has changed since
  std::vector<PixelRect> takeChanges();  // what of it has changed since they were last taken
  void setEnabled(bool enabled);         // off: frames draw nothing until `screen` is wanted

  void attributeChanged(Object& object, AttributeId id);
  void invalidate();
  bool isLoaded(const Object& object) const;
  Originals& originals();

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
