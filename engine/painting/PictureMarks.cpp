#include "engine/Object.h"
#include "engine/painting/ObjectMarks.h"

namespace engine {

namespace {

std::uint16_t factor(double value) {
  return static_cast<std::uint16_t>(std::lround(std::clamp(value, 0.0, 1.0) * 256));
}

void tint(Mark& mark, const Object& box, double shade) {
  const Color color = box.get(ImageColor);
  const double opacity = opacityOf(color, box.get(ImageTransparency));
  mark.tint[0] = factor(color.b * shade * opacity);
  mark.tint[1] = factor(color.g * shade * opacity);
  mark.tint[2] = factor(color.r * shade * opacity);
  mark.tint[3] = factor(opacity);
}

// Where a picture stands in its box, and how much of it is seen about its middle.
struct Fitting {
  Rect room;
  Vector2 share{1, 1};
};
Fitting fittingOf(PictureFit fit, Vector2 box, Vector2 picture) {
  if (fit == PictureFit::Stretch) return {Rect({}, box)};
  const Vector2 scale{box.x / picture.x, box.y / picture.y};
  if (fit == PictureFit::Crop) {
    const double filling = std::max(scale.x, scale.y);
    return {Rect({}, box), {scale.x / filling, scale.y / filling}};
  }
  const Vector2 size = picture * std::min(scale.x, scale.y);
  const Vector2 corner = (box - size) * 0.5;
  return {Rect(corner, corner + size)};
}

// Which pixels of a bitmap fill `length` pixels of the screen: a share of them about the middle, moved on by parts of a
// pixel. Those of one that is as long as it is `wanted` are kept whole.
struct Side {
  double from, to;
};
Side sideOf(int pixels, double wanted, double share, int length, double glide) {
  const double step = pixels == wanted ? 1 : pixels * share / length;
  const double start = pixels * (1 - share) / 2;
  const double from = (pixels == wanted ? std::round(start) : start) - glide * step;
  return {from, from + step * length};
}

}  // namespace

void ObjectMarks::addPicture(const Object& box, const View& view, double shade) {
  const std::string& address = box.peek(Image);
  const Vector2 size = box.placement.size;
  if (address.empty() || size.x <= 0 || size.y <= 0) return;
  if (opacityOf(box.get(ImageColor), box.get(ImageTransparency)) <= 0) return;
  PictureUse use{.address = address,
                 .offset = box.get(ImageRectOffset),
                 .part = box.get(ImageRectSize),
                 .isMirroredX = box.placement.mirroredX,
                 .isMirroredY = box.placement.mirroredY,
                 .slice = box.get(SliceCenter)};
  if (!isFinite(use.offset) || !isFinite(use.part) || !isFinite(use.slice.min) || !isFinite(use.slice.max)) return;
  Mark mark{.kind = Mark::Kind::Picture, .isStraight = view.matrix.isStraight()};
  tint(mark, box, shade);
  const double scale = view.matrix.scale();
  if (use.isSliced()) {
    const double unit = box.get(SliceScale) * scale;
    use.size = {unit, unit};
    if (unit > 0 && isFinite(use.size)) addSlices(view, size, std::move(use), std::move(mark));
    return;
  }

  const PictureFit fit = box.get(ScaleType);
  const Vector2 own = fit == PictureFit::Stretch ? Vector2{1, 1} : use.partOf(_pictures.sizeOf(address)).size();
  if (own.x <= 0 || own.y <= 0) return;
  const auto [room, share] = fittingOf(fit, size, own);
  mark.place = view.matrix.cover(room);
  mark.seen = cut(mark.place, view.clip);
  if (mark.seen.isEmpty()) return;

  // Its size as it is, not as its edges happen to fall.
  const auto pixels = [&](double length) { return std::max(1, pixelAt(nearestPixel(length * scale))); };
  int width = pixels(room.size().x);
  int height = pixels(room.size().y);
  Vector2 glide;
  if (mark.isStraight) {
    // One whose edges nobody sees glides by parts of a pixel.
    const Vector2 corner = view.matrix.of(room.min);
    const int left = pixelAt(corner.x);
    const int top = pixelAt(corner.y);
    if (PixelRect{left + 1, top + 1, left + width, top + height}.contains(view.clip)) {
      mark.place = {left, top, left + width, top + height};
      glide = {corner.x - left, corner.y - top};
    }
    width = mark.place.width();
    height = mark.place.height();
  } else {
    mark.matrix = view.matrix.moved(room.min);
    mark.size = room.size();
  }

  use.size = {std::round(width / share.x), std::round(height / share.y)};
  mark.picture = _pictures.get(use);
  if (!mark.picture) return;
  const drawing::Bitmap& bitmap = mark.picture->bitmap;
  const Side across = sideOf(bitmap.width, use.size.x, share.x, width, glide.x);
  const Side down = sideOf(bitmap.height, use.size.y, share.y, height, glide.y);
  mark.part = Rect(across.from, down.from, across.to, down.to);
  mark.isOpaque = mark.isStraight && mark.picture->isOpaque && mark.tint[3] == 256;
  addMark(view, std::move(mark));
}

// The parts of a nine-slice are marks of their own, so that its even middle costs no more than a box.
void ObjectMarks::addSlices(const View& view, Vector2 size, PictureUse use, Mark mark) {
  mark.place = view.matrix.cover({{}, size});
  mark.seen = cut(mark.place, view.clip);
  if (mark.seen.isEmpty()) return;
  mark.picture = _pictures.get(use);
  if (!mark.picture) return;
  const Picture& picture = *mark.picture;
  if (!mark.isStraight) {
    mark.matrix = view.matrix;
    mark.size = size;
    mark.sliceUnit = use.size.x;
    return addMark(view, std::move(mark));
  }
  const PixelRect place = mark.place;
  for (const auto& [from, to] : cellsOf(picture, {double(place.width()), double(place.height())}, use.size.x)) {
    mark.place = {place.left + pixelAt(to.min.x), place.top + pixelAt(to.min.y), place.left + pixelAt(to.max.x),
                  place.top + pixelAt(to.max.y)};
    mark.seen = cut(mark.place, view.clip);
    if (mark.seen.isEmpty()) continue;
    const bool isEven = from.size() == Vector2{1, 1};
    const Pixel pixel = picture.bitmap.row(pixelAt(from.min.y))[pixelAt(from.min.x)];
    if (isEven && pixel == 0) continue;
    mark.part = from;
    mark.isOpaque = mark.tint[3] == 256 && (picture.isOpaque || (isEven && pixel >> 24 == 255));
    addMark(view, mark);
  }
}

void ObjectMarks::addScene(const Object& box, const View& view) {
  constexpr double LONGEST = 4096;  // a larger one is stretched
  const Vector2 size = box.placement.size;
  const double scale = view.matrix.scale();
  const auto pixels = [&](double length) { return static_cast<int>(std::lround(std::min(length * scale, LONGEST))); };
  const int width = pixels(size.x);
  const int height = pixels(size.y);
  if (width <= 0 || height <= 0 || box.get(ImageTransparency) >= 1) return;
  Mark mark{.kind = Mark::Kind::Picture,
            .isStraight = view.matrix.isStraight(),
            .place = view.matrix.cover({{}, size}),
            .part = Rect(0, 0, width, height)};
  if (!mark.isStraight) {
    mark.matrix = view.matrix;
    mark.size = size;
  } else if (width < LONGEST && height < LONGEST) {  // the same picture wherever it glides to
    mark.place.right = mark.place.left + width;
    mark.place.bottom = mark.place.top + height;
  }
  mark.seen = cut(mark.place, view.clip);
  if (mark.seen.isEmpty()) return;
  const ObjectRef camera = box.get(SceneCamera);
  if (!camera) return;
  mark.picture = _scenes.get(box, *camera, {box.get(LightDirection), box.get(LightColor)}, width, height);
  tint(mark, box, 1);
  addMark(view, std::move(mark));
}

}  // namespace engine
