#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Values.h"

class Engine;
class Object;
enum class AttributeId : std::uint8_t;

namespace engine {

struct Bitmap {  // premultiplied, 4 bytes a pixel: blue, green, red, alpha
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;
};
void writePng(const Bitmap& bitmap, const std::string& file);

// Draws the shown objects.
class Painter {
 public:
  explicit Painter(Engine& engine);
  ~Painter();

  void draw();  // one frame into the screen's picture; nothing to do when nothing changed
  const Bitmap& screen() const;  // viewport times resolution scale
  void attributeChanged(Object& object, AttributeId id);
  bool isLoaded(const Object& object) const;
  void invalidate();
  void setEnabled(bool enabled);  // off: frames draw nothing until `screen` is wanted

 private:
  struct State;
  std::unique_ptr<State> _state;
};

}  // namespace engine
