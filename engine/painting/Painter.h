#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "drawing/Bitmap.h"

class Engine;
class Object;
enum class AttributeId : std::uint8_t;

namespace engine {

using drawing::Bitmap;
using drawing::writePng;

class Pictures;

// Draws the shown objects. Only what changed since the last frame is drawn anew.
class Painter {
 public:
  explicit Painter(Engine& engine);
  ~Painter();

  void draw();                    // one frame into the screen's picture
  const Bitmap& screen();         // viewport times resolution scale, as the objects stand now
  std::uint64_t version();        // another number whenever the screen's picture has changed
  void setEnabled(bool enabled);  // off: frames draw nothing until `screen` is wanted

  void attributeChanged(Object& object, AttributeId id);
  void invalidate();
  bool isLoaded(const Object& object) const;
  Pictures& pictures();

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
