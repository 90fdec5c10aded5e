#include "engine/painting/SceneRaster.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>

#include "engine/scene/Camera.h"

namespace engine {

namespace {

constexpr double NEAREST = 0.05;  // what is closer to the camera is cut off

// What the samples of one pixel see, a sample in each lane.
using Floats = float __attribute__((vector_size(32)));
using Ints = std::int32_t __attribute__((vector_size(32)));
constexpr int LANES = 8;

// Four pixels beside each other.
using Four = float __attribute__((vector_size(16)));
using FourInts = std::int32_t __attribute__((vector_size(16)));
constexpr int FOUR = 4;
constexpr FourInts COUNT = {0, 1, 2, 3};

// Where a pixel is looked at: no two in one row or column, so that every edge is as smooth as any other.
constexpr Floats SAMPLE_X = {1 / 16.F, 3 / 16.F, 5 / 16.F, 7 / 16.F, 9 / 16.F, 11 / 16.F, 13 / 16.F, 15 / 16.F};
constexpr Floats SAMPLE_Y = {7 / 16.F, 13 / 16.F, 3 / 16.F, 9 / 16.F, 15 / 16.F, 5 / 16.F, 11 / 16.F, 1 / 16.F};

using Values = Four;  // blue, green, red, nearness: all change evenly across a face
constexpr int NEARNESS = 3;

struct Corner {  // in pixels
  float x, y;
  Values values;
};
struct Edge {
  float x, top, bottom, slope;
};
struct Face {
  std::array<Corner, 3> corners;
  std::array<Edge, 3> edges;
  Values start, right, down;  // at the origin, and how much more for each pixel
  float opacity;
};

class Camera {
 public:
  Camera(const Transform& pose, double fieldOfView, int width, int height)
      : _pose(pose), _fieldOfView(fieldOfView), _size{double(width), double(height)} {}

  void add(const SceneTriangle& triangle, float opacity, std::vector<Face>& faces) const {
    std::vector<ScenePoint> seen;  // what is left in front of the camera
    for (std::size_t i = 0; i < 3; ++i) {
      const ScenePoint& a = triangle[i];
      const ScenePoint& b = triangle[(i + 1) % 3];
      const double depthA = depthOf(a) - NEAREST;
      const double depthB = depthOf(b) - NEAREST;
      if (depthA >= 0) seen.push_back(a);
      if ((depthA >= 0) == (depthB >= 0)) continue;
      const double t = depthA / (depthA - depthB);
      const auto mix = [t](double from, double to) { return from + (to - from) * t; };
      seen.push_back({a.position + (b.position - a.position) * t,
                      {mix(a.color.r, b.color.r), mix(a.color.g, b.color.g), mix(a.color.b, b.color.b)}});
    }
    for (std::size_t i = 2; i < seen.size(); ++i) addSeen({seen[0], seen[i - 1], seen[i]}, opacity, faces);
  }

 private:
  double depthOf(const ScenePoint& point) const { return -_pose.toOwn(point.position).z; }
  Corner cornerOf(const ScenePoint& point) const {
    const Projected at = project(_pose, _fieldOfView, _size, point.position);
    const auto value = [](double number) { return static_cast<float>(number); };
    return {value(at.position.x),
            value(at.position.y),
            {value(point.color.b), value(point.color.g), value(point.color.r), value(1 / at.depth)}};
  }
  void addSeen(const SceneTriangle& triangle, float opacity, std::vector<Face>& faces) const {
    Face face{{cornerOf(triangle[0]), cornerOf(triangle[1]), cornerOf(triangle[2])}, {}, {}, {}, {}, opacity};
    const auto& [a, b, c] = face.corners;
    const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (!(area < 0 && std::isfinite(area))) return;  // it shows us its inside, or stands nowhere
    const Values toB = b.values - a.values;
    const Values toC = c.values - a.values;
    face.right = (toB * (c.y - a.y) - toC * (b.y - a.y)) / area;
    face.down = (toC * (b.x - a.x) - toB * (c.x - a.x)) / area;
    face.start = a.values - face.right * a.x - face.down * a.y;
    for (std::size_t i = 0; i < 3; ++i) {
      const Corner* from = &face.corners[i];
      const Corner* to = &face.corners[(i + 1) % 3];
      if (from->y > to->y) std::swap(from, to);  // neighbours get the very same edge
      const float height = to->y - from->y;
      face.edges[i] = {from->x, from->y, to->y, height > 0 ? (to->x - from->x) / height : 0};
    }
    faces.push_back(face);
  }

  Transform _pose;
  double _fieldOfView;
  Vector2 _size;
};

struct Area {
  int left, top, right, bottom;
  int width() const { return right - left; }
  int height() const { return bottom - top; }
};

Area areaOf(const std::vector<Face>& faces, int width, int height) {
  float left = static_cast<float>(width), top = static_cast<float>(height), right = 0, bottom = 0;
  for (const Face& face : faces) {
    for (const Corner& corner : face.corners) {
      left = std::min(left, corner.x), right = std::max(right, corner.x);
      top = std::min(top, corner.y), bottom = std::max(bottom, corner.y);
    }
  }
  const auto clamp = [](float value, int limit) {
    return static_cast<int>(std::clamp(value, 0.0F, static_cast<float>(limit)));
  };
  return {clamp(left, width), clamp(top, height), clamp(right + 1, width), clamp(bottom + 1, height)};
}

// A pixel through which an edge runs: what each of its samples sees.
struct Cell {
  std::size_t place;  // of the pixel
  Floats nearness;
  Ints color;  // as in a Bitmap

  std::uint32_t mixed() const {
    constexpr std::uint32_t EVERY_OTHER = 0x00FF00FF;
    std::uint32_t even = 0x00040004;  // half of a sample's part, to round
    std::uint32_t odd = even;
    for (int lane = 0; lane < LANES; ++lane) {
      const auto seen = static_cast<std::uint32_t>(color[lane]);
      even += seen & EVERY_OTHER;
      odd += seen >> 8 & EVERY_OTHER;
    }
    return (even / LANES & EVERY_OTHER) | (odd / LANES & EVERY_OTHER) << 8;
  }
};

// The colour of a face, laid over what is below it.
std::uint32_t over(std::uint32_t below, Values color, float opacity) {
  using Channels = std::uint8_t __attribute__((vector_size(4)));
  color = color > 0 ? color : Values{};  // also what is no number
  color = color < 1 ? color : Values{} + 1;
  color[NEARNESS] = 1;  // in the place of the alpha
  const FourInts channels = __builtin_convertvector(std::bit_cast<Channels>(below), FourInts);
  const Values rest = __builtin_convertvector(channels, Values) * (1 - opacity);
  const FourInts result = __builtin_convertvector(color * (opacity * 255) + rest + 0.5F, FourInts);
  return std::bit_cast<std::uint32_t>(__builtin_convertvector(result, Channels));
}

// A few rows at a time: so few that they stay in the processor's own memory.
class Band {
 public:
  static constexpr int HEIGHT = 16;

  explicit Band(const Area& area)
      : _area(area),
        _nearness(std::size_t(area.width()) * HEIGHT + LANES),
        _colors(_nearness.size()),
        _cells(_nearness.size()) {}

  void draw(const std::vector<Face>& faces, int top, drawing::Bitmap& picture) {
    const int bottom = std::min(top + HEIGHT, _area.bottom);
    std::ranges::fill(_nearness, 0.0F);
    std::ranges::fill(_colors, 0);
    _edges.clear();
    for (const Face& face : faces) {
      const auto [high, low] = std::minmax({face.corners[0].y, face.corners[1].y, face.corners[2].y});
      if (low <= static_cast<float>(top) || high >= static_cast<float>(bottom)) continue;
      const int first = std::max(top, static_cast<int>(std::max(high, 0.0F)));
      const int end = static_cast<int>(std::min(std::ceil(low), static_cast<float>(bottom)));
      for (int row = first; row < end; ++row) drawRow(face, row, placeOf(row - top));
    }
    for (const Cell& cell : _edges) _colors[cell.place] = cell.mixed();
    for (int row = top; row < bottom; ++row) {
      std::copy_n(_colors.data() + placeOf(row - top), _area.width(), picture.row(row) + _area.left);
    }
  }

 private:
  static constexpr float HAS_CELL = HUGE_VALF;  // instead of a nearness

  std::size_t placeOf(int row) const { return std::size_t(row) * std::size_t(_area.width()); }

  void drawRow(const Face& face, int row, std::size_t place) {
    const Floats lines = SAMPLE_Y + static_cast<float>(row);
    Floats from = Floats{} + static_cast<float>(_area.right);
    Floats to = Floats{} + static_cast<float>(_area.left);
    for (const Edge& edge : face.edges) {
      const Floats x = edge.x + (lines - edge.top) * edge.slope;
      const Ints isOn = (lines >= edge.top) & (lines < edge.bottom);
      from = (isOn & (x < from)) ? x : from;
      to = (isOn & (x > to)) ? x : to;
    }
    Ints firsts;
    Ints ends;
    findColumns(from, firsts);
    findColumns(to, ends);
    int first = _area.right;
    int end = _area.left;
    for (int lane = 0; lane < LANES; ++lane) {
      if (firsts[lane] >= ends[lane]) continue;
      first = std::min(first, firsts[lane]);
      end = std::max(end, ends[lane]);
    }
    if (first >= end) return;
    const Values start = face.start + face.down * (static_cast<float>(row) + 0.5F);
    const auto drawEdge = [&](int column) {
      const Values values = start + face.right * (static_cast<float>(column) + 0.5F);
      drawSamples(face, values, (firsts <= column) & (ends > column), place + std::size_t(column - _area.left));
    };
    // Between these, all samples lie in the face.
    const int firstWhole = face.opacity < 1 ? end : std::clamp(__builtin_reduce_max(firsts), first, end);
    const int endWhole = std::clamp(__builtin_reduce_min(ends), firstWhole, end);
    for (int column = first; column < firstWhole; ++column) drawEdge(column);
    for (int column = firstWhole; column < endWhole; column += FOUR) {
      const FourInts isInside = COUNT < endWhole - column;
      const FourInts hasCell = drawWhole(face, start, column, isInside, place + std::size_t(column - _area.left));
      if (__builtin_reduce_or(hasCell) == 0) continue;
      for (int i = 0; i < FOUR; ++i) {
        if (hasCell[i] != 0) drawEdge(column + i);
      }
    }
    for (int column = endWhole; column < end; ++column) drawEdge(column);
  }

  // Four pixels that lie wholly in an opaque face. Gives those whose samples are kept apart.
  FourInts drawWhole(const Face& face, const Values& start, int column, FourInts isInside, std::size_t place) {
    const Four x = __builtin_convertvector(COUNT, Four) + (static_cast<float>(column) + 0.5F);
    const auto channel = [&](int i) {
      const Four own = start[i] + face.right[i] * x;
      const Four lit = own > 0 ? own : Four{};  // also what is no number
      return __builtin_convertvector((lit < 1 ? lit : Four{} + 1) * 255 + 0.5F, FourInts);
    };
    const FourInts color = channel(0) | channel(1) << 8 | channel(2) << 16 | static_cast<std::int32_t>(0xFF000000);
    const Four nearness = start[NEARNESS] + face.right[NEARNESS] * x;
    Four nearest;
    FourInts seen;
    std::memcpy(&nearest, _nearness.data() + place, sizeof nearest);
    std::memcpy(&seen, _colors.data() + place, sizeof seen);
    const FourInts isSeen = isInside & (nearest < nearness);
    const FourInts hasCell = isInside & (nearest == HAS_CELL);
    nearest = isSeen ? nearness : nearest;
    seen = isSeen ? color : seen;
    std::memcpy(_nearness.data() + place, &nearest, sizeof nearest);
    std::memcpy(_colors.data() + place, &seen, sizeof seen);
    return hasCell;
  }

  void drawSamples(const Face& face, const Values& values, const Ints& isInside, std::size_t place) {
    if (_nearness[place] != HAS_CELL) {
      _cells[place] = static_cast<int>(_edges.size());
      _edges.push_back({place, Floats{} + _nearness[place], Ints{} + static_cast<std::int32_t>(_colors[place])});
      _nearness[place] = HAS_CELL;
    }
    Cell& cell = _edges[static_cast<std::size_t>(_cells[place])];
    const Floats nearness = Floats{} + values[NEARNESS];
    const Ints isSeen = isInside & (cell.nearness < nearness);
    if (face.opacity >= 1) {
      const Ints all = Ints{} + static_cast<std::int32_t>(over(0, values, 1));
      cell.color = (all & isSeen) | (cell.color & ~isSeen);
      cell.nearness = isSeen ? nearness : cell.nearness;
      return;
    }
    for (int lane = 0; lane < LANES; ++lane) {
      if (isSeen[lane] == 0) continue;
      cell.color[lane] =
          static_cast<std::int32_t>(over(static_cast<std::uint32_t>(cell.color[lane]), values, face.opacity));
    }
  }

  // The first columns whose samples lie there or to the right of it.
  void findColumns(const Floats& x, Ints& columns) const {
    const Floats left = Floats{} + static_cast<float>(_area.left);
    const Floats right = Floats{} + static_cast<float>(_area.right);
    Floats at = x - SAMPLE_X;
    at = at < left ? left : at > right ? right : at;
    const Ints whole = __builtin_convertvector(at, Ints);
    columns = whole - (__builtin_convertvector(whole, Floats) < at);  // a true lane is -1
  }

  Area _area;
  std::vector<float> _nearness;  // of each pixel, or that it has a cell
  std::vector<std::uint32_t> _colors;
  std::vector<int> _cells;  // which, where there is one
  std::vector<Cell> _edges;
};

}  // namespace

drawing::Bitmap drawScene(const std::vector<SceneBody>& bodies, const Transform& camera, double fieldOfView, int width,
                          int height, Workers& workers) {
  std::vector<const SceneBody*> order;
  for (const SceneBody& body : bodies) order.push_back(&body);
  const auto distance = [&camera](const SceneBody& body) {
    return body.triangles.empty() ? 0 : length(body.triangles.front()[0].position - camera.position);
  };
  std::stable_sort(order.begin(), order.end(), [&](const SceneBody* a, const SceneBody* b) {
    const bool isClearA = a->transparency > 0;
    const bool isClearB = b->transparency > 0;
    return isClearA != isClearB ? isClearB : isClearA && distance(*a) > distance(*b);
  });
  const Camera eye(camera, fieldOfView, width, height);
  std::vector<Face> faces;
  for (const SceneBody* const body : order) {
    const auto opacity = static_cast<float>(1 - std::clamp(body->transparency, 0.0, 1.0));
    for (const SceneTriangle& triangle : body->triangles) eye.add(triangle, opacity, faces);
  }

  drawing::Bitmap picture(width, height);
  const Area area = areaOf(faces, width, height);
  if (area.width() <= 0 || area.height() <= 0) return picture;
  constexpr int WORTH_SHARING = 256 * 256;  // pixels
  const int parts = area.width() * area.height() < WORTH_SHARING ? 1 : 8;
  workers.share(parts, [&](int part) {
    Band band(area);
    for (int top = area.top + part * Band::HEIGHT; top < area.bottom; top += parts * Band::HEIGHT) {
      band.draw(faces, top, picture);
    }
  });
  return picture;
}

}  // namespace engine
