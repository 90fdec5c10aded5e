#include "engine/painting/SceneRaster.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/scene/Camera.h"

namespace engine {

namespace {

constexpr double NEAREST = 0.05;  // what is closer to the camera is cut off

// Where a pixel is looked at: no two in one row or column, so that every edge is as smooth as any other.
constexpr std::array<std::pair<double, double>, 8> SAMPLES = {{{1.0 / 16, 7.0 / 16},
                                                               {3.0 / 16, 13.0 / 16},
                                                               {5.0 / 16, 3.0 / 16},
                                                               {7.0 / 16, 9.0 / 16},
                                                               {9.0 / 16, 15.0 / 16},
                                                               {11.0 / 16, 5.0 / 16},
                                                               {13.0 / 16, 11.0 / 16},
                                                               {15.0 / 16, 1.0 / 16}}};

struct Corner {  // in pixels
  float x, y;
  std::array<float, 4> values;  // nearness, red, green, blue: all change evenly across the picture
};
struct Face {
  std::array<Corner, 3> corners;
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
    Face face{{cornerOf(triangle[0]), cornerOf(triangle[1]), cornerOf(triangle[2])}, {}, opacity};
    const auto& [a, b, c] = face.corners;
    const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    if (!(area < 0)) return;  // it shows us its inside
    for (std::size_t i = 0; i < face.values.size(); ++i) {
      const float toB = b.values[i] - a.values[i];
      const float toC = c.values[i] - a.values[i];
      const float right = (toB * (c.y - a.y) - toC * (b.y - a.y)) / area;
      const float down = (toC * (b.x - a.x) - toB * (c.x - a.x)) / area;
      face.values[i] = {a.values[i] - right * a.x - down * a.y, right, down};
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

class Layer {  // the picture as seen through one point of every pixel
 public:
  struct Pixel {
    std::array<float, 3> color = {};  // premultiplied
    float alpha = 0;
  };

  explicit Layer(const Area& area)
      : _area(area),
        _pixels(static_cast<std::size_t>(area.width()) * static_cast<std::size_t>(area.height())),
        _nearness(_pixels.size()) {}

  void clear() {
    std::fill(_pixels.begin(), _pixels.end(), Pixel());
    std::fill(_nearness.begin(), _nearness.end(), 0.0F);
  }
  const std::vector<Pixel>& pixels() const { return _pixels; }

  void draw(const Face& face, float sampleX, float sampleY) {
    const auto& corners = face.corners;
    const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y});
    const int firstRow = std::max(_area.top, static_cast<int>(std::ceil(std::max(top - sampleY, -1.0F))));
    const int endRow = std::min<int>(
        _area.bottom, static_cast<int>(std::ceil(std::min(bottom - sampleY, static_cast<float>(_area.bottom)))));
    for (int row = firstRow; row < endRow; ++row) {
      const float y = static_cast<float>(row) + sampleY;
      float from = static_cast<float>(_area.right);
      float to = static_cast<float>(_area.left);
      for (std::size_t i = 0; i < 3; ++i) {
        const Corner* a = &corners[i];
        const Corner* b = &corners[(i + 1) % 3];
        if (a->y > b->y) std::swap(a, b);  // neighbours find the very same edge
        if (y < a->y || y >= b->y) continue;
        const float x = a->x + (b->x - a->x) * ((y - a->y) / (b->y - a->y));
        from = std::min(from, x);
        to = std::max(to, x);
      }
      if (from >= to) continue;
      const int first = std::max(_area.left, static_cast<int>(std::ceil(std::max(from - sampleX, -1.0F))));
      const int end = static_cast<int>(std::ceil(std::min(to - sampleX, static_cast<float>(_area.right))));
      drawRow(face, row, first, end, sampleX, y);
    }
  }

 private:
  void drawRow(const Face& face, int row, int first, int end, float sampleX, float y) {
    const std::size_t start = static_cast<std::size_t>(row - _area.top) * static_cast<std::size_t>(_area.width()) -
                              static_cast<std::size_t>(_area.left);
    for (int column = first; column < end; ++column) {
      const std::size_t at = start + static_cast<std::size_t>(column);
      const float x = static_cast<float>(column) + sampleX;
      const auto value = [&](std::size_t i) {
        return face.values[i][0] + face.values[i][1] * x + face.values[i][2] * y;
      };
      const float nearness = value(0);
      if (nearness <= _nearness[at]) continue;
      Pixel& pixel = _pixels[at];
      const float rest = 1 - face.opacity;
      for (std::size_t i = 0; i < 3; ++i) {
        pixel.color[i] = pixel.color[i] * rest + std::clamp(value(i + 1), 0.0F, 1.0F) * face.opacity;
      }
      pixel.alpha = pixel.alpha * rest + face.opacity;
      if (rest <= 0) _nearness[at] = nearness;
    }
  }

  Area _area;
  std::vector<Pixel> _pixels;
  std::vector<float> _nearness;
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
  Layer layer(area);
  std::vector<std::array<float, 4>> sums(layer.pixels().size());  // blue, green, red, alpha
  for (const auto& [x, y] : SAMPLES) {
    layer.clear();
    for (const Face& face : faces) layer.draw(face, static_cast<float>(x), static_cast<float>(y));
    for (std::size_t i = 0; i < sums.size(); ++i) {
      const Layer::Pixel& pixel = layer.pixels()[i];
      sums[i][0] += pixel.color[2], sums[i][1] += pixel.color[1], sums[i][2] += pixel.color[0],
          sums[i][3] += pixel.alpha;
    }
  }
  constexpr float FULL = 255.0F / SAMPLES.size();
  for (int y = 0; y < area.height(); ++y) {
    std::uint32_t* const row = picture.row(area.top + y) + area.left;
    const auto* const sum = sums.data() + static_cast<std::ptrdiff_t>(y) * area.width();
    for (int x = 0; x < area.width(); ++x) {
      for (std::size_t channel = 0; channel < 4; ++channel) {
        row[x] |= static_cast<std::uint32_t>(sum[x][channel] * FULL + 0.5F) << (channel * 8);
      }
    }
  }
  return picture;
}

}  // namespace engine
