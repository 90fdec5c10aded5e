#include "engine/painting/SceneRaster.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/scene/Camera.h"

namespace engine {

namespace {

constexpr double NEAREST = 0.05;  // what is closer to the camera is cut off

// What the samples of one pixel see, a sample in each lane.
using Floats = float __attribute__((vector_size(32)));
using Ints = std::int32_t __attribute__((vector_size(32)));
constexpr int LANES = 8;

// Where a pixel is looked at: no two in one row or column, so that every edge is as smooth as any other.
constexpr Floats SAMPLE_X = {1 / 16.F, 3 / 16.F, 5 / 16.F, 7 / 16.F, 9 / 16.F, 11 / 16.F, 13 / 16.F, 15 / 16.F};
constexpr Floats SAMPLE_Y = {7 / 16.F, 13 / 16.F, 3 / 16.F, 9 / 16.F, 15 / 16.F, 5 / 16.F, 11 / 16.F, 1 / 16.F};

struct Corner {  // in pixels
  float x, y;
  std::array<float, 4> values;  // nearness, red, green, blue: all change evenly across the picture
};
struct Edge {
  float x, top, bottom, slope;
};
struct Face {
  std::array<Corner, 3> corners;
  std::array<Edge, 3> edges;
  std::array<std::array<float, 3>, 4> values;  // at the origin, for each pixel to the right, for each down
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
            {value(1 / at.depth), value(point.color.r), value(point.color.g), value(point.color.b)}};
  }
  void addSeen(const SceneTriangle& triangle, float opacity, std::vector<Face>& faces) const {
    Face face{{cornerOf(triangle[0]), cornerOf(triangle[1]), cornerOf(triangle[2])}, {}, {}, opacity};
    const auto& [a, b, c] = face.corners;
    const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (!(area < 0 && std::isfinite(area))) return;  // it shows us its inside, or stands nowhere
    for (std::size_t i = 0; i < face.values.size(); ++i) {
      const float toB = b.values[i] - a.values[i];
      const float toC = c.values[i] - a.values[i];
      const float right = (toB * (c.y - a.y) - toC * (b.y - a.y)) / area;
      const float down = (toC * (b.x - a.x) - toB * (c.x - a.x)) / area;
      face.values[i] = {a.values[i] - right * a.x - down * a.y, right, down};
    }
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

struct Cell {
  Floats nearness = {};
  Ints color = {};  // as in a Bitmap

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

std::uint32_t over(std::uint32_t below, const std::array<float, 3>& color, float opacity) {
  std::uint32_t result = 0;
  for (int channel = 0; channel < 4; ++channel) {
    const float own = channel == 3 ? 1 : color[static_cast<std::size_t>(2 - channel)];
    const float rest = static_cast<float>(below >> (channel * 8) & 255) * (1 - opacity);
    result |= static_cast<std::uint32_t>(own * opacity * 255 + rest + 0.5F) << (channel * 8);
  }
  return result;
}

// A few rows at a time: so few that they stay in the processor's own memory.
class Band {
 public:
  static constexpr int HEIGHT = 8;

  explicit Band(const Area& area)
      : _area(area), _cells(static_cast<std::size_t>(area.width()) * static_cast<std::size_t>(HEIGHT)) {}

  void draw(const std::vector<Face>& faces, int top, drawing::Bitmap& picture) {
    const int bottom = std::min(top + HEIGHT, _area.bottom);
    std::fill(_cells.begin(), _cells.end(), Cell());
    for (const Face& face : faces) {
      const auto [high, low] = std::minmax({face.corners[0].y, face.corners[1].y, face.corners[2].y});
      if (low <= static_cast<float>(top) || high >= static_cast<float>(bottom)) continue;
      const int first = std::max(top, static_cast<int>(std::max(high, 0.0F)));
      const int end = static_cast<int>(std::min(std::ceil(low), static_cast<float>(bottom)));
      for (int row = first; row < end; ++row) drawRow(face, row, rowOf(row - top));
    }
    for (int row = top; row < bottom; ++row) {
      const Cell* const cells = rowOf(row - top);
      for (int x = 0; x < _area.width(); ++x) picture.row(row)[_area.left + x] = cells[x].mixed();
    }
  }

 private:
  Cell* rowOf(int row) { return _cells.data() + static_cast<std::ptrdiff_t>(row) * _area.width(); }

  void drawRow(const Face& face, int row, Cell* cells) const {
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
    const float y = static_cast<float>(row) + 0.5F;
    for (int column = first; column < end; ++column) {
      const float x = static_cast<float>(column) + 0.5F;
      const auto value = [&](std::size_t i) {
        return face.values[i][0] + face.values[i][1] * x + face.values[i][2] * y;
      };
      Cell& cell = cells[column - _area.left];
      const Floats nearness = Floats{} + value(0);
      const Ints isSeen = (firsts <= column) & (ends > column) & (cell.nearness < nearness);
      const auto shade = [&](std::size_t i) { return std::min(std::max(0.0F, value(i)), 1.0F); };  // 0 for no number
      const std::array<float, 3> color = {shade(1), shade(2), shade(3)};
      if (face.opacity >= 1) {
        const Ints all = Ints{} + static_cast<std::int32_t>(over(0, color, 1));
        cell.color = (all & isSeen) | (cell.color & ~isSeen);
        cell.nearness = isSeen ? nearness : cell.nearness;
      } else {
        for (int lane = 0; lane < LANES; ++lane) {
          if (isSeen[lane] == 0) continue;
          cell.color[lane] =
              static_cast<std::int32_t>(over(static_cast<std::uint32_t>(cell.color[lane]), color, face.opacity));
        }
      }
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
  std::vector<Cell> _cells;
};

}  // namespace

drawing::Bitmap drawScene(const std::vector<SceneBody>& bodies, const Transform& camera, double fieldOfView, int width,
                          int height) {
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
  Band band(area);
  for (int top = area.top; top < area.bottom; top += Band::HEIGHT) band.draw(faces, top, picture);
  return picture;
}

}  // namespace engine
