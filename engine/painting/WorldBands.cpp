#include "engine/painting/WorldBands.h"

#include <algorithm>
#include <cmath>
#include <cstring>

// Nothing here is called with such a value: all of it stands in one function.
#pragma clang diagnostic ignored "-Wpsabi"

#pragma STDC FP_CONTRACT OFF  // fused multiplications round otherwise

namespace engine {

namespace {

#define INLINE __attribute__((always_inline))

constexpr int LANES = 8;
using Floats = float __attribute__((vector_size(4 * LANES)));
using Ints = std::int32_t __attribute__((vector_size(4 * LANES)));
constexpr Floats MIDDLES = {0.5F, 1.5F, 2.5F, 3.5F, 4.5F, 5.5F, 6.5F, 7.5F};
constexpr Ints COUNT = {0, 1, 2, 3, 4, 5, 6, 7};
// Where in a pixel the eight samples lie, from its middle.
constexpr Floats SAMPLE_X = {-0.4375F, -0.3125F, -0.1875F, -0.0625F, 0.0625F, 0.1875F, 0.3125F, 0.4375F};
constexpr Floats SAMPLE_Y = {-0.0625F, 0.3125F, -0.3125F, 0.1875F, -0.1875F, 0.4375F, -0.4375F, 0.0625F};
constexpr int NOBODY = -1;
constexpr int BLOCK = 16;         // pixels of a row
constexpr int VISIBLE_STEP = 10;  // of 255: a smaller one needs no smooth edge

struct Cell {  // a pixel with samples of its own
  int x = 0, at = 0;
  Floats nearness = {};
  Ints who = Ints{} + NOBODY;
};

struct Buffers {  // of one thread, kept for the next band
  std::vector<float> nearness;
  std::vector<int> who;
  std::vector<std::uint32_t> colors;
  std::vector<float> farthest;  // nearness of each block of columns
  std::vector<int> seen;        // triangles
  std::vector<Cell> cells;
  std::vector<std::uint32_t> starts;  // the first cell of each block, by row
};

template <class Vector, class T>
INLINE inline Vector load(const T* from) {
  Vector value;
  std::memcpy(&value, from, sizeof value);
  return value;
}
template <class Vector, class T>
INLINE inline void store(const Vector& value, T* to) {
  std::memcpy(to, &value, sizeof value);
}

struct Span {
  float from, to;
  INLINE bool isEmpty() const { return !(from < to); }
};

// Where a line of the screen lies between the triangle's edges; `room`: half a pixel more for each.
INLINE inline Span spanOf(const WorldTriangle& triangle, float y, Span all, float room = 0) {
  for (std::size_t i = 0; i < 3; ++i) {
    const Plane& edge = triangle.edges[i];
    const EdgeLine& line = triangle.lines[i];
    if (edge.x == 0) {
      if (edge.y * y + edge.base + room * std::abs(edge.y) < 0) return {0, 0};
      continue;
    }
    const float x = line.at(y), more = room * (1 + std::abs(line.slope));
    edge.x > 0 ? all.from = std::max(all.from, x - more) : all.to = std::min(all.to, x + more);
  }
  return all;
}

INLINE inline bool isEdge(const std::uint32_t* color, int stride) {
  for (const int to : {-1, 1, -stride, stride}) {
    for (int shift = 0; shift < 32; shift += 8) {
      if (std::abs(int(color[to] >> shift & 255) - int(*color >> shift & 255)) > VISIBLE_STEP) return true;
    }
  }
  return false;
}

constexpr float DARKEST = -0.1F, BRIGHTEST = 1.5F;  // what a corner's light can be

struct Shade {  // of eight pixels: premultiplied, 0 to 255
  std::array<Floats, 3> colors;
  Floats alpha;
  INLINE Ints pixels() const {
    Ints all = __builtin_convertvector(alpha + 0.5F, Ints) << 24;
    for (int i = 0; i < 3; ++i) all |= __builtin_convertvector(colors[std::size_t(i)] + 0.5F, Ints) << (8 * i);
    return all;
  }
};

INLINE inline Floats smaller(const Floats& a, const Floats& b) { return a < b ? a : b; }
INLINE inline Floats larger(const Floats& a, const Floats& b) { return a > b ? a : b; }

// At pixels whose middles lie there. Outside of the triangle it goes on, within limits.
INLINE inline Shade shadeAt(const WorldBand& band, const WorldTriangle& triangle, const Floats& x, float y) {
  const auto at = [&](const Plane& plane) INLINE { return plane.y * y + plane.base + plane.x * x; };
  Shade shade;
  shade.alpha = Floats{} + 255 * triangle.tintOpacity;
  for (std::size_t i = 0; i < 3; ++i) shade.colors[i] = shade.alpha * triangle.tint[i];
  Floats opacity = Floats{} + triangle.opacity;
  if (triangle.texture || triangle.isSoft) {
    const Floats distance = 1 / at(triangle.nearness);
    const Floats u = at(triangle.u) * distance, v = at(triangle.v) * distance;
    if (const Texture::Copy* const texture = triangle.texture) {
      const auto side = float(texture->side);
      const auto texel = [&](const Floats& part) INLINE {
        const Floats inside = smaller(larger(part * side - 0.5F, Floats{}), Floats{} + (side - 1.01F));
        return __builtin_convertvector(inside * 256, Ints);
      };
      const Ints column = texel(u), row = texel(v);
      const Ints first = (row >> 8) * texture->side + (column >> 8), partU = column & 255, partV = row & 255;
      Ints a, b, c, d;
      const std::uint32_t* const pixels = texture->pixels.data();
      for (int i = 0; i < LANES; ++i) {
        const std::uint32_t* const from = pixels + first[i];
        a[i] = int(from[0]);
        b[i] = int(from[1]);
        c[i] = int(from[texture->side]);
        d[i] = int(from[texture->side + 1]);
      }
      const auto mixed = [&](int shift) INLINE {
        const auto channel = [shift](const Ints& pixel) INLINE { return pixel >> shift & 255; };
        const Ints above = channel(a) * 256 + (channel(b) - channel(a)) * partU;
        const Ints below = channel(c) * 256 + (channel(d) - channel(c)) * partU;
        return __builtin_convertvector(above + ((below - above) >> 8) * partV, Floats) * (1.0F / 256);
      };
      const Floats painted = mixed(24), rest = 1 - painted * (1.0F / 255);
      for (std::size_t i = 0; i < 3; ++i) shade.colors[i] = shade.colors[i] * rest + mixed(8 * int(i));
      shade.alpha = shade.alpha * rest + painted;
    }
    if (triangle.isSoft) {
      const Floats across = 2 * u - 1, down = 2 * v - 1;
      const Floats inside = larger(1 - across * across - down * down, Floats{});
      opacity *= inside * inside;
    }
  }
  const Floats light = smaller(larger(at(triangle.light), Floats{} + DARKEST), Floats{} + BRIGHTEST);
  for (std::size_t i = 0; i < 3; ++i) {
    const Floats lit = shade.colors[i] * (band.around[i] + band.lamp[i] * light);
    shade.colors[i] = smaller(lit, shade.alpha);
  }
  if (triangle.isInFog) {
    const Floats distance = 1 / at(triangle.nearness);
    const Floats part = smaller(larger((distance - band.fogStart) * band.fogPerLength, Floats{}), Floats{} + 1);
    for (std::size_t i = 0; i < 3; ++i) shade.colors[i] += (shade.alpha * band.fog[i] - shade.colors[i]) * part;
  }
  for (Floats& color : shade.colors) color *= opacity;
  shade.alpha *= opacity;
  return shade;
}

INLINE inline void blend(const Shade& shade, const Ints& isSeen, std::uint32_t* to, int count) {
  const auto bytes = std::size_t(count) * sizeof *to;
  Ints below = {};
  std::memcpy(&below, to, bytes);
  const Floats rest = 1 - shade.alpha * (1.0F / 255);
  const auto mixed = [&](const Floats& color, int shift) INLINE {
    const Floats old = __builtin_convertvector(below >> shift & 255, Floats);
    return __builtin_convertvector(smaller(color + old * rest + 0.5F, Floats{} + 255), Ints) << shift;
  };
  const Ints all =
      mixed(shade.colors[0], 0) | mixed(shade.colors[1], 8) | mixed(shade.colors[2], 16) | mixed(shade.alpha, 24);
  const Ints result = isSeen ? all : below;
  std::memcpy(to, &result, bytes);
}

INLINE inline void correct(const Correction& correction, std::uint32_t* pixels, int count) {
  const auto bytes = std::size_t(count) * sizeof *pixels;
  Ints old = {};
  std::memcpy(&old, pixels, bytes);
  std::array<Floats, 3> channels;
  for (int i = 0; i < 3; ++i) channels[std::size_t(i)] = __builtin_convertvector(old >> (8 * i) & 255, Floats);
  Ints result = Ints{} + int(0xFF000000);
  for (std::size_t i = 0; i < 3; ++i) {
    const Channels& factors = correction.factors[i];
    const Floats mixed =
        channels[0] * factors[0] + channels[1] * factors[1] + channels[2] * factors[2] + correction.more[i];
    const Floats inside = smaller(larger(mixed, Floats{}), Floats{} + 255);
    result |= __builtin_convertvector(inside + 0.5F, Ints) << (8 * int(i));
  }
  std::memcpy(pixels, &result, bytes);
}

// Draws one band, look by look. One pixel more all round is looked at, for the edges; rows have room for whole vectors.
class BandPainter {
 public:
  INLINE BandPainter(const WorldBand& whole, drawing::Bitmap& target, Buffers& kept)
      : _band(whole),
        _picture(target),
        _buffers(kept),
        _left(_band.area.left - 1),
        _top(_band.area.top - 1),
        _width(_band.area.width() + 2),
        _height(_band.area.height() + 2),
        _stride((_width + 2 * LANES - 1) / LANES * LANES),
        _blocks(std::size_t(_width / BLOCK + 1)) {
    const auto size = std::size_t(_stride) * std::size_t(_height) + LANES;
    _buffers.nearness.assign(size, 0);
    _buffers.who.assign(size, NOBODY);
    _buffers.colors.resize(std::max(_buffers.colors.size(), size));
    _buffers.farthest.assign(_blocks, 0);
    _nearness = _buffers.nearness.data();
    _who = _buffers.who.data();
    _colors = _buffers.colors.data();
  }

  // Who is nearest at each pixel's middle.
  INLINE void findTriangles() {
    std::vector<int>& seen = _buffers.seen;
    seen.clear();
    std::size_t nextLook = FEW;
    for (const int number : _band.solid) {
      const WorldTriangle& triangle = triangleOf(number);
      if (isHidden(triangle)) continue;
      seen.push_back(number);
      if (seen.size() == nextLook) {
        findFarthest();
        nextLook *= 2;
      }
      const int last = std::min(_top + _height, triangle.place.bottom);
      for (int y = std::max(_top, triangle.place.top); y < last; ++y) {
        const float middle = float(y) + 0.5F;
        const Span span = spanOf(triangle, middle, {float(_left), float(_left + _width)});
        if (span.isEmpty()) continue;
        const int from = int(std::ceil(span.from - 0.5F)), to = int(std::ceil(span.to - 0.5F));
        const int row = (y - _top) * _stride - _left;
        const float base = triangle.nearness.y * middle + triangle.nearness.base;
        for (int x = from; x < to; x += LANES) {
          const auto old = load<Floats>(_nearness + row + x);
          const Floats now = base + triangle.nearness.x * (MIDDLES + float(x));
          const Ints wins = (COUNT < to - x) & (now > old);
          store(wins ? now : old, _nearness + row + x);
          store(wins ? Ints{} + number : load<Ints>(_who + row + x), _who + row + x);
        }
      }
    }
  }

  INLINE void paint() {
    for (int y = 0; y < _height; ++y) {
      const float middle = float(_top + y) + 0.5F;
      const int row = y * _stride;
      for (int x = 0; x < _width;) {
        const int number = _who[row + x];
        int end = x + 1;
        while (end < _width && _who[row + end] == number) ++end;
        if (number == NOBODY) {
          std::fill(_colors + row + x, _colors + row + end, groundAt(_top + y));
          x = end;
          continue;
        }
        for (; x < end; x += LANES) {  // what is written behind the run's end, the next run writes over
          const Floats place = MIDDLES + float(_left + x);
          store(shadeAt(_band, triangleOf(number), place, middle).pixels(), _colors + row + x);
        }
        x = end;
      }
      if (y > 0 && y < _height - 1)
        std::copy_n(_colors + row + 1, _band.area.width(), _picture.row(_top + y) + _band.area.left);
    }
  }

  // Pixels whose neighbours belong to others, and look different, get samples of their own.
  INLINE void smoothEdges() {
    findCells();
    if (_buffers.cells.empty()) return;
    if (_buffers.seen.size() > FEW) findFarthest();
    for (const int number : _buffers.seen) {
      if (!isHidden(triangleOf(number))) addSamples(number);
    }
    for (const Cell& cell : _buffers.cells) _picture.row(_top + cell.at / _stride)[cell.x] = mixed(cell);
  }

  INLINE void addClear() {
    for (const int number : _band.clear) {
      const WorldTriangle& triangle = triangleOf(number);
      const int last = std::min(_band.area.bottom, triangle.place.bottom);
      for (int y = std::max(_band.area.top, triangle.place.top); y < last; ++y) {
        const float middle = float(y) + 0.5F;
        const Span span = spanOf(triangle, middle, {float(_band.area.left), float(_band.area.right)});
        if (span.isEmpty()) continue;
        const int from = int(std::ceil(span.from - 0.5F)), to = int(std::ceil(span.to - 0.5F));
        const float* const kept = _nearness + (y - _top) * _stride - _left;
        for (int x = from; x < to; x += LANES) {
          const Floats place = MIDDLES + float(x);
          const Floats now = triangle.nearness.y * middle + triangle.nearness.base + triangle.nearness.x * place;
          const Ints isSeen = (COUNT < to - x) & (now > load<Floats>(kept + x));
          if (__builtin_reduce_or(isSeen) == 0) continue;
          blend(shadeAt(_band, triangle, place, middle), isSeen, _picture.row(y) + x, std::min(LANES, to - x));
        }
      }
    }
  }

  INLINE void correctColors() {
    for (int y = _band.area.top; y < _band.area.bottom; ++y) {
      std::uint32_t* const row = _picture.row(y);
      for (int x = _band.area.left; x < _band.area.right; x += LANES)
        correct(*_band.correction, row + x, std::min(LANES, _band.area.right - x));
    }
  }

 private:
  static constexpr std::size_t FEW = 16;

  INLINE const WorldTriangle& triangleOf(int number) const { return _band.triangles[std::size_t(number)]; }
  INLINE std::uint32_t groundAt(int y) const {
    return _band.ground[std::size_t(std::clamp(y, 0, int(_band.ground.size()) - 1))];
  }

  // Whether something nearer fills all _blocks that a triangle touches.
  INLINE bool isHidden(const WorldTriangle& triangle) const {
    const int first = std::max(triangle.place.left - _left, 0) / BLOCK;
    const int last = std::clamp(triangle.place.right - _left, 0, _width - 1) / BLOCK;
    for (int i = first; i <= last; ++i) {
      if (_buffers.farthest[std::size_t(i)] <= triangle.nearest) return false;
    }
    return true;
  }
  INLINE void findFarthest() {
    for (int x = 0; x < _width; x += BLOCK) {
      auto least = load<Floats>(_nearness + x);
      for (int y = 0; y < _height; ++y) {
        for (int i = x; i < std::min(x + BLOCK, _width); i += LANES) {
          const auto now = load<Floats>(_nearness + y * _stride + i);
          least = smaller(least, COUNT < _width - i ? now : least);
        }
      }
      _buffers.farthest[std::size_t(x / BLOCK)] = __builtin_reduce_min(least);
    }
  }

  INLINE void findCells() {
    std::vector<Cell>& cells = _buffers.cells;
    std::vector<std::uint32_t>& starts = _buffers.starts;
    cells.clear();
    starts.assign(_blocks, 0);  // the first row has none
    for (int y = 1; y < _height - 1; ++y) {
      const int row = y * _stride;
      const std::size_t rowEnd = starts.size() + _blocks;
      for (int x = 1; x < _width - 1; x += LANES) {
        if (x % BLOCK == 1) starts.push_back(std::uint32_t(cells.size()));
        const auto own = load<Ints>(_who + row + x);
        const Ints differs = (own != load<Ints>(_who + row + x + 1)) | (own != load<Ints>(_who + row + x - 1)) |
                             (own != load<Ints>(_who + row + x - _stride)) |
                             (own != load<Ints>(_who + row + x + _stride));
        if (__builtin_reduce_or(differs) == 0) continue;
        for (int i = 0; i < LANES && x + i < _width - 1; ++i) {
          if (differs[i] != 0 && isEdge(_colors + row + x + i, _stride)) cells.push_back({_left + x + i, row + x + i});
        }
      }
      starts.resize(rowEnd, std::uint32_t(cells.size()));
    }
    starts.push_back(std::uint32_t(cells.size()));
  }

  INLINE void addSamples(int number) {
    const WorldTriangle& triangle = triangleOf(number);
    Floats bias[3];
    for (std::size_t i = 0; i < 3; ++i) {
      const Plane& edge = triangle.edges[i];
      bias[i] = edge.x * SAMPLE_X + edge.y * SAMPLE_Y;
    }
    const Floats deeper = triangle.nearness.x * SAMPLE_X + triangle.nearness.y * SAMPLE_Y;
    const int last = std::min(_top + _height - 1, triangle.place.bottom);
    for (int y = std::max(_top + 1, triangle.place.top); y < last; ++y) {
      const std::uint32_t* const starts = _buffers.starts.data() + std::size_t(y - _top) * _blocks;
      if (starts[0] == starts[_blocks]) continue;
      const float middle = float(y) + 0.5F;
      const Span span = spanOf(triangle, middle, {float(_left), float(_left + _width)}, 0.5F);
      if (span.from > span.to) continue;
      const int from = std::max(int(span.from - 0.5F), _left + 1);
      Cell* cell = _buffers.cells.data() + starts[(from - _left - 1) / BLOCK];
      const Cell* const end = _buffers.cells.data() + starts[_blocks];
      while (cell != end && cell->x < from) ++cell;
      for (; cell != end && float(cell->x) <= span.to; ++cell) {
        const float x = float(cell->x) + 0.5F;
        const Floats now = deeper + triangle.nearness.at(x, middle);
        Ints wins = now > cell->nearness;
        for (std::size_t i = 0; i < 3; ++i) wins &= bias[i] + triangle.edges[i].at(x, middle) >= 0;
        cell->nearness = wins ? now : cell->nearness;
        cell->who = wins ? Ints{} + number : cell->who;
      }
    }
  }

  INLINE std::uint32_t colorOf(int number, const Cell& cell) const {
    const int y = _top + cell.at / _stride;
    if (number == NOBODY) return groundAt(y);
    for (const int to : {0, -1, 1, -_stride, _stride}) {
      if (_who[cell.at + to] == number) return _colors[cell.at + to];
    }
    const Floats place = Floats{} + (float(cell.x) + 0.5F);
    return std::uint32_t(shadeAt(_band, triangleOf(number), place, float(y) + 0.5F).pixels()[0]);
  }
  INLINE std::uint32_t mixed(const Cell& cell) const {
    std::uint32_t color = 0, even = 0x00040004, odd = even;  // two channels each; half of the eight rounds the sum
    for (int i = 0; i < LANES; ++i) {
      if (i == 0 || cell.who[i] != cell.who[i - 1]) color = colorOf(cell.who[i], cell);
      even += color & 0x00FF00FF;
      odd += color >> 8 & 0x00FF00FF;
    }
    return (even >> 3 & 0x00FF00FF) | (odd >> 3 & 0x00FF00FF) << 8;
  }

  const WorldBand& _band;
  drawing::Bitmap& _picture;
  Buffers& _buffers;
  const int _left, _top, _width, _height, _stride;
  const std::size_t _blocks;  // of a row
  float* _nearness;
  int* _who;  // a triangle's number
  std::uint32_t* _colors;
};

INLINE inline void draw(const WorldBand& band, drawing::Bitmap& picture) {
  thread_local Buffers buffers;
  BandPainter painter(band, picture, buffers);
  painter.findTriangles();
  painter.paint();
  if (band.hasSmoothEdges) painter.smoothEdges();
  painter.addClear();
  if (band.correction) painter.correctColors();
}

#ifdef __x86_64__
__attribute__((target("avx2"))) void drawWide(const WorldBand& band, drawing::Bitmap& picture) { draw(band, picture); }
#endif

}  // namespace

Texture::Texture(drawing::Bitmap square) {
  copies.push_back({square.width, std::move(square.pixels)});
  while (copies.back().side > 4) {
    const Copy& large = copies.back();
    const int side = large.side / 2;
    Copy small{side, std::vector<std::uint32_t>(std::size_t(side) * std::size_t(side))};
    for (int i = 0; i < side * side; ++i) {
      const std::uint32_t* const from = large.pixels.data() + i / side * 2 * large.side + i % side * 2;
      for (int shift = 0; shift < 32; shift += 8) {
        unsigned sum = 2;
        for (const int to : {0, 1, large.side, large.side + 1}) sum += from[to] >> shift & 255;
        small.pixels[std::size_t(i)] |= sum / 4 << shift;
      }
    }
    copies.push_back(std::move(small));
  }
}

void drawBand(const WorldBand& band, drawing::Bitmap& picture) {
#ifdef __x86_64__
  static const bool IS_WIDE = __builtin_cpu_supports("avx2") != 0;
  if (IS_WIDE) return drawWide(band, picture);
#endif
  drawBandPlainly(band, picture);
}

void drawBandPlainly(const WorldBand& band, drawing::Bitmap& picture) { draw(band, picture); }

}  // namespace engine
