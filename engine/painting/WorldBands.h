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

// An edge from its upper end down. Neighbours have the very same one, so that nothing shows between them.
struct EdgeLine {
  float x = 0, y = 0, slope = 0;
  float at(float py) const { return x + (py - y) * slope; }
};

using Channels = std::array<float, 3>;  // blue, green, red; 0 to 1

struct WorldTriangle {
  std::array<Plane, 3> edges;  // above 0 inside
  std::array<EdgeLine, 3> lines;
  Plane nearness, light;  // nearness: 1 / distance
  Plane u, v;             // times nearness
  Channels tint;
  float tintOpacity = 1;  // where the texture is clear
  float opacity = 1;      // of it all
  bool isSoft = false;    // fades out towards the texture's edges
  bool isInFog = false;
  const Texture::Copy* texture = nullptr;
  PixelRect place;    // that it touches
  float nearest = 0;  // of its corners
};

// What is done to each finished colour: its channels are mixed by `factors`, a row for each new one, and moved.
struct Correction {
  std::array<Channels, 3> factors;
  Channels more;  // of 255
};

// What of the world is drawn at once: some rows of the picture, with the triangles that touch them.
struct WorldBand {
  const std::vector<WorldTriangle>& triangles;
  const std::vector<int>& solid;  // by number
  const std::vector<int>& clear;  // those that can be seen through, from far to near
  PixelRect area;
  const std::vector<std::uint32_t>& ground;  // where nothing stands, by row of the picture
  Channels around, lamp;                     // the light that is everywhere, and what a triangle's `light` counts
  Channels fog = {};                         // what all fades into, from this distance on
  float fogStart = 0, fogPerLength = 0;
  const Correction* correction = nullptr;
  bool hasSmoothEdges = true;
};

// Two looks at each pixel: who is seen there, then its colour. A third gives eight samples to those whose neighbours
// differ, and what can be seen through comes last. The same to the byte on every processor.
using BandDrawer = void(const WorldBand& band, drawing::Bitmap& picture);
BandDrawer drawBand;
BandDrawer drawBandPlainly;  // as processors without wide vectors do

}  // namespace engine
