#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "drawing/Bitmap.h"
#include "engine/painting/PixelRect.h"

namespace engine {

struct Texture {  // a square of premultiplied pixels whose side is a power of two, and its smaller copies
  struct Copy {
    int side = 0;
    std::vector<std::uint32_t> pixels;
  };
  explicit Texture(drawing::Bitmap square);
  std::vector<Copy> copies;  // the largest first
};

// A value that grows evenly over the screen.
struct Plane {
  float x = 0, y = 0, base = 0;
  float at(float px, float py) const { return x * px + y * py + base; }
};

struct WorldTriangle {
  std::array<Plane, 3> edges;  // above 0 inside
  Plane nearness, light;       // nearness: 1 / distance
  Plane u, v;                  // times nearness
  std::array<float, 3> tint;   // blue, green, red; 0 to 1
  const Texture::Copy* texture = nullptr;
  int top = 0, bottom = 0;
};

// What of the world is drawn at once: some rows of the picture, with the triangles that touch them.
struct WorldBand {
  const std::vector<WorldTriangle>& triangles;
  const std::vector<int>& touching;  // by number
  PixelRect area;
  std::uint32_t sky;
};

// Two looks at each pixel: who is seen there, then its colour. A third gives eight samples to those whose neighbours
// differ. The same to the byte on every processor.
void drawBand(const WorldBand& band, drawing::Bitmap& picture);

}  // namespace engine
