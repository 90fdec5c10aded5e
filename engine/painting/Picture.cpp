#include "engine/painting/Picture.h"

#include <algorithm>
#include <cmath>

#include "drawing/Drawings.h"
#include "drawing/Stretched.h"

namespace engine {

using drawing::Bitmap;
using drawing::Drawings;

namespace {

constexpr double LONGEST = 8192;  // side of a bitmap; a longer picture is stretched when it is drawn
constexpr double MOST_PIXELS = 1 << 24;
constexpr double LONGEST_SLICED = 2048;

void paste(const Bitmap& part, Bitmap& target, int left, int top) {  // what lies outside is cut off
  const int from = std::max(0, -left);
  const int to = std::min(part.width, target.width - left);
  for (int y = std::max(0, -top); from < to && y < std::min(part.height, target.height - top); ++y) {
    std::copy(part.row(y) + from, part.row(y) + to, target.row(top + y) + left + from);
  }
}

Vector2 sizeOf(const Bitmap& bitmap) { return {double(bitmap.width), double(bitmap.height)}; }
Vector2 sizeOf(const Drawings& drawings, const std::string& address) {
  const auto [width, height] = *drawings.find(address);
  return {width, height};
}

Bitmap makePlain(const PictureUse& use, const Drawings& drawings, const Bitmap* given) {
  const double most = std::clamp(use.size.x, 1.0, LONGEST);
  const int width = static_cast<int>(std::lround(most));
  const int height = static_cast<int>(std::lround(std::clamp(use.size.y, 1.0, std::min(LONGEST, MOST_PIXELS / most))));
  if (given) {
    const Rect part = use.partOf(sizeOf(*given));
    return stretched(*given, {part.min.x, part.max.x, width}, {part.min.y, part.max.y, height});
  }
  // The whole is drawn, so large that the wanted part has the wanted size.
  const Vector2 own = sizeOf(drawings, use.address);
  const Rect part = use.partOf(own);
  const Vector2 scale{width / part.size().x, height / part.size().y};
  const auto side = [](double length) { return static_cast<int>(std::lround(std::clamp(length, 1.0, LONGEST))); };
  Bitmap whole = drawings.draw(use.address, side(own.x * scale.x), side(own.y * scale.y));
  if (whole.width == width && whole.height == height) return whole;
  Bitmap cut(width, height);
  paste(whole, cut, -static_cast<int>(std::lround(part.min.x * scale.x)),
        -static_cast<int>(std::lround(part.min.y * scale.y)));
  return cut;
}

// One side of a nine-slice: which pixels of a bitmap make up its three parts, and how long each becomes.
std::array<drawing::Stretch, 3> partsOf(double start, double length, double first, double second, double unit) {
  first = std::clamp(first, 0.0, length);
  second = std::clamp(second, first, length);
  const auto pixels = [unit](double own) { return static_cast<int>(std::lround(std::min(own * unit, LONGEST))); };
  // An empty middle is made of the line before it.
  return {{{start, start + first, pixels(first)},
           {start + std::min(first, second - 1), start + second, std::max(1, pixels(second - first))},
           {start + second, start + length, pixels(length - second)}}};
}

// Of a part of a bitmap, and of the part's middle.
Picture cutUp(const Bitmap& bitmap, const Rect& part, const Rect& slice, double unit) {
  const auto across = partsOf(part.min.x, part.size().x, slice.min.x, slice.max.x, unit);
  const auto down = partsOf(part.min.y, part.size().y, slice.min.y, slice.max.y, unit);
  const auto [left, middle, right] = std::tuple(across[0].length, across[1].length, across[2].length);
  const auto [top, centre, bottom] = std::tuple(down[0].length, down[1].length, down[2].length);
  Picture made{.bitmap = Bitmap(left + middle + right, top + centre + bottom),
               .middle = Rect(left, top, left + middle, top + centre),
               .unit = unit};
  int y = 0;
  for (const drawing::Stretch& high : down) {
    int x = 0;
    for (const drawing::Stretch& wide : across) {
      if (wide.length > 0 && high.length > 0) paste(stretched(bitmap, wide, high), made.bitmap, x, y);
      x += wide.length;
    }
    y += high.length;
  }
  return made;
}

Picture makeSliced(const PictureUse& use, const Drawings& drawings, const Bitmap* given) {
  const Vector2 own = given ? sizeOf(*given) : sizeOf(drawings, use.address);
  const Rect part = use.partOf(own);
  const double unit = std::min(use.size.x, LONGEST_SLICED / std::max(own.x, own.y));
  if (given) return cutUp(*given, part, use.slice, unit);
  // Its corners are drawn at the size that they will have, and cut out at whole pixels to stay sharp.
  const auto side = [unit](double length) { return std::max(1, static_cast<int>(std::ceil(length * unit))); };
  const auto pixels = [unit](Vector2 place) { return Vector2{std::round(place.x * unit), std::round(place.y * unit)}; };
  const Bitmap drawn = drawings.draw(use.address, side(own.x), side(own.y), unit);
  const Rect cut(pixels(part.min), sizeOf(drawn) - pixels(own - part.max));
  Picture made = cutUp(drawn, cut, {pixels(use.slice.min), cut.size() - pixels(part.size() - use.slice.max)}, 1);
  made.unit = unit;
  return made;
}

void mirror(Picture& picture, bool isAcross, bool isUpsideDown) {
  Bitmap& bitmap = picture.bitmap;
  Rect& middle = picture.middle;
  if (isAcross) {
    for (int y = 0; y < bitmap.height; ++y) std::reverse(bitmap.row(y), bitmap.row(y) + bitmap.width);
    middle = Rect(bitmap.width - middle.max.x, middle.min.y, bitmap.width - middle.min.x, middle.max.y);
  }
  if (isUpsideDown) {
    for (int y = 0; y < bitmap.height / 2; ++y) {
      std::swap_ranges(bitmap.row(y), bitmap.row(y) + bitmap.width, bitmap.row(bitmap.height - 1 - y));
    }
    middle = Rect(middle.min.x, bitmap.height - middle.max.y, middle.max.x, bitmap.height - middle.min.y);
  }
}

bool isAlike(std::uint32_t a, std::uint32_t b, int noise) {
  for (int shift = 0; shift < 32; shift += 8) {
    if (std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)) > noise) return false;
  }
  return true;
}

// Where the columns between two, or the rows, are all alike, one stays.
void join(Bitmap& bitmap, bool isAcross, double& begin, double& end, int noise) {
  const int first = static_cast<int>(begin);
  const int last = static_cast<int>(end) - 1;
  if (last <= first) return;
  const int lines = isAcross ? bitmap.height : bitmap.width;
  for (int line = 0; line < lines; ++line) {
    const std::uint32_t pixel = isAcross ? bitmap.row(line)[first] : bitmap.row(first)[line];
    for (int i = first + 1; i <= last; ++i) {
      if (!isAlike(isAcross ? bitmap.row(line)[i] : bitmap.row(i)[line], pixel, noise)) return;
    }
  }
  const int gone = last - first;
  Bitmap joined(bitmap.width - (isAcross ? gone : 0), bitmap.height - (isAcross ? 0 : gone));
  for (int y = 0; y < joined.height; ++y) {
    const std::uint32_t* const from = bitmap.row(!isAcross && y > first ? y + gone : y);
    const int kept = isAcross ? first + 1 : joined.width;
    std::copy_n(from, kept, joined.row(y));
    if (kept < joined.width) std::copy_n(from + kept + gone, joined.width - kept, joined.row(y) + kept);
  }
  bitmap = std::move(joined);
  end = begin + 1;
}

bool isOpaque(const Bitmap& bitmap) {
  return std::ranges::all_of(bitmap.pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

}  // namespace

Rect PictureUse::partOf(Vector2 whole) const {
  const Vector2 size{std::abs(part.x), std::abs(part.y)};
  return size.x > 0 && size.y > 0 ? Rect(offset, offset + size) : Rect({}, whole);
}

Shared<Picture> decodePicture(const std::string& png) {
  auto bitmap = drawing::decodePng(png);
  if (!bitmap) return nullptr;
  const bool isWhole = isOpaque(*bitmap);
  return share(Picture{std::move(*bitmap), isWhole});
}

Shared<Picture> makePicture(const PictureUse& use, const Drawings& drawings, const Bitmap* given) {
  const bool isSliced = use.isSliced();
  Picture made = isSliced ? makeSliced(use, drawings, given) : Picture{makePlain(use, drawings, given)};
  mirror(made, use.isMirroredX != (use.part.x < 0), use.isMirroredY != (use.part.y < 0));
  Rect all({}, sizeOf(made.bitmap));
  Rect& even = isSliced ? made.middle : all;
  const int noise = isSliced ? 1 : 0;  // soft shadows have some, which would show as stripes
  join(made.bitmap, true, even.min.x, even.max.x, noise);
  join(made.bitmap, false, even.min.y, even.max.y, noise);
  made.isOpaque = isOpaque(made.bitmap);
  return share(std::move(made));
}

std::array<SliceCell, 9> cellsOf(const Picture& picture, Vector2 box, double unit) {
  const double scale = unit / picture.unit;
  using Cuts = std::array<double, 4>;
  const auto cut = [scale](double length, double head, double tail) {
    head *= scale, tail *= scale;
    if (const double both = head + tail; both > length) head *= length / both, tail = length - head;
    return Cuts{0, std::round(head), std::max(std::round(head), length - std::round(tail)), length};
  };
  const Vector2 size = sizeOf(picture.bitmap);
  const auto& [min, max] = picture.middle;
  const Cuts across = cut(box.x, min.x, size.x - max.x);
  const Cuts down = cut(box.y, min.y, size.y - max.y);
  const Cuts fromAcross = {0, min.x, max.x, size.x};
  const Cuts fromDown = {0, min.y, max.y, size.y};
  std::array<SliceCell, 9> cells;
  for (std::size_t i = 0; i < cells.size(); ++i) {
    const std::size_t x = i % 3;
    const std::size_t y = i / 3;
    cells[i] = {Rect(fromAcross[x], fromDown[y], fromAcross[x + 1], fromDown[y + 1]),
                Rect(across[x], down[y], across[x + 1], down[y + 1])};
  }
  return cells;
}

}  // namespace engine
