#include "engine/painting/ObjectMarks.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Padding.h"
#include "engine/layout/Reach.h"
#include "engine/text/TextEngine.h"

namespace engine {

namespace {

constexpr double PRESSED_SHADE = 0.82;
constexpr Pixel BLUR_TINT = 0x99000000;  // what lies below an overlay recedes
constexpr Color SELECTION_COLOR = rgb(0, 162, 255);

std::uint16_t factor(double value) {
  return static_cast<std::uint16_t>(std::lround(std::clamp(value, 0.0, 1.0) * 256));
}

double opacityOf(const Color& color, double transparency) {
  return (1 - std::clamp(color.transparency, 0.0, 1.0)) * (1 - std::clamp(transparency, 0.0, 1.0));
}

Pixel pixelOf(const Color& color, double transparency, double shade = 1) {
  const double opacity = opacityOf(color, transparency);
  const auto channel = [&](double value, int shift) {
    return static_cast<Pixel>(std::lround(std::clamp(value, 0.0, 1.0) * opacity * 255)) << shift;
  };
  return channel(color.b * shade, 0) | channel(color.g * shade, 8) | channel(color.r * shade, 16) | channel(1, 24);
}

// What a text box shows is drawn in this colour. A hint that is about as bright as typed text would be taken for it.
Pixel textPixel(const Object& box) {
  constexpr double ALIKE = 0.4;
  constexpr double FAINT = 0.6;
  const Color typed = box.get(TextColor);
  const double transparency = box.get(TextTransparency);
  if (box.kind() != Kind::TextBox || !box.peek(Text).empty()) return pixelOf(typed, transparency);
  const Color hint = box.get(PlaceholderColor);
  const double difference =
      std::max({std::abs(hint.r - typed.r), std::abs(hint.g - typed.g), std::abs(hint.b - typed.b)});
  return pixelOf(hint, difference < ALIKE ? std::max(transparency, FAINT) : transparency);
}

void tint(Mark& mark, const Object& box, double shade) {
  const Color color = box.get(ImageColor);
  const double opacity = opacityOf(color, box.get(ImageTransparency));
  mark.tint[0] = factor(color.b * shade * opacity);
  mark.tint[1] = factor(color.g * shade * opacity);
  mark.tint[2] = factor(color.r * shade * opacity);
  mark.tint[3] = factor(opacity);
}

bool isFinite(Vector2 value) { return std::isfinite(value.x + value.y); }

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

Marks ObjectMarks::collect(const PixelRect& screen) {
  _focused = _engine.input().focusedBox().get();
  _selected = _engine.selection().get().get();
  const double scale = _engine.host().screen.scale.get();
  const Vector2 corner = _engine.layouter().area().min * scale;
  const View view{{.xx = scale, .yy = scale, .x = corner.x, .y = corner.y}, screen, nullptr, {}};
  const bool isBlurred = _engine.host().screen.blur.get();
  std::vector<Object*> above;
  for (Object* const layer : shownLayers(_engine)) {
    isBlurred && layer->get(AboveBlur) ? above.push_back(layer) : addChildren(*layer, view);
  }
  if (isBlurred) {
    _marks.marks.push_back({.seen = screen, .place = screen, .color = BLUR_TINT, .bottomColor = BLUR_TINT});
    for (const Object* const layer : above) addChildren(*layer, view);
  }
  return std::move(_marks);
}

void ObjectMarks::addChildren(const Object& parent, const View& view) {
  if (parent.children().empty()) return;
  const Rect seen = view.matrix.moved(view.origin).placesIn(view.clip);
  for (const Object* const child : shownChildren(parent, seen)) add(*child, view);
}

// `view` is the parent's, with places as the layout gave them. Below, the box's own top left corner is the origin.
void ObjectMarks::add(const Object& box, View view) {
  const Vector2 size = box.placement.size;
  const Vector2 position = view.origin + box.layout.offset;
  const double scale = box.get(Scale);
  const double rotation = box.get(Rotation);
  if (scale <= 0) return;
  if (scale != 1) {
    const Vector2 fixed = anchorOf(box);
    view.matrix = view.matrix.moved(fixed).scaled(scale).moved(Vector2() - fixed);
  }
  if (rotation != 0) {
    const Vector2 centre = position + size * 0.5;
    view.matrix = view.matrix.moved(centre).turned(rotation).moved(Vector2() - centre);
  }

  const View own{view.matrix.moved(position), view.clip, view.turnedClip, {}};
  if (!own.matrix.isFinite() || !isFinite(size)) return;  // it stands nowhere
  const PixelRect cover = own.matrix.cover({{}, size});
  const double shade = isButton(box.kind()) && box.get(PressTint) && _engine.input().isTinted(box) ? PRESSED_SHADE : 1;
  addBackground(box, own, shade);
  if (!cut(cover, own.clip).isEmpty() && isImage(box.kind())) addPicture(box, own, shade);
  if (box.kind() == Kind::SceneView) addScene(box, own);
  if (isText(box.kind())) addText(box, own);

  View inner = view;
  inner.origin = position;
  if (box.get(ClipsDescendants)) {
    inner.clip = cut(inner.clip, cover);
    if (own.matrix.isAskew()) {
      inner.turnedClip = std::make_shared<TurnedClip>(TurnedClip{own.matrix, size, view.turnedClip});
    }
  }
  if (box.kind() == Kind::ScrollingFrame) {
    inner.origin = position - box.get(CanvasPosition);
    if (view.matrix.isStraight()) {
      // What scrolls moves by whole pixels, so that its parts keep their distances.
      const Vector2 scrolled = box.get(CanvasPosition) * view.matrix.scale();
      inner.matrix.x += scrolled.x - nearestPixel(scrolled.x);
      inner.matrix.y += scrolled.y - nearestPixel(scrolled.y);
    }
  }
  if (!inner.clip.isEmpty()) addChildren(box, inner);
  if (box.kind() == Kind::ScrollingFrame) addScrollBars(box, own);
  if (&box == _selected) addHighlight(box, own);
}

void ObjectMarks::addMark(const View& view, Mark mark) {
  mark.clip = view.turnedClip;
  mark.isOpaque = mark.isOpaque && !mark.clip;
  _marks.marks.push_back(std::move(mark));
}

void ObjectMarks::addBox(const View& view, const Rect& box, Pixel color, Pixel bottomColor, double radius) {
  if (color >> 24 == 0 && bottomColor >> 24 == 0) return;
  Mark mark{.isStraight = view.matrix.isStraight(),
            .place = view.matrix.cover(box),
            .radius = radius,
            .color = color,
            .bottomColor = bottomColor};
  mark.seen = cut(mark.place, view.clip);
  if (mark.seen.isEmpty()) return;
  mark.isOpaque = mark.isStraight && radius <= 0 && color >> 24 == 255 && bottomColor >> 24 == 255;
  if (!mark.isStraight || radius > 0) mark.matrix = view.matrix.moved(box.min), mark.size = box.size();
  addMark(view, std::move(mark));
}

void ObjectMarks::addBackground(const Object& box, const View& view, double shade) {
  const Vector2 size = box.placement.size;
  const Color color = box.get(BackgroundColor);
  const Color borderColor = box.get(BorderColor);
  if ((color.transparency >= 1 && borderColor.transparency >= 1) || size.x <= 0 || size.y <= 0) return;
  const double transparency = box.get(BackgroundTransparency);
  const Fade fade = box.get(BackgroundFade);
  const bool isFading = fade != Fade();
  if (const double line = box.get(BorderSizePixel); line > 0 && !isFading) {
    const Pixel border = pixelOf(borderColor, transparency, shade);
    if (opacityOf(color, transparency) >= 1) {  // it covers the middle, and no gap shows when the box is turned
      addBox(view, {-line, -line, size.x + line, size.y + line}, border);
    } else {
      addBox(view, {-line, -line, size.x + line, 0}, border);
      addBox(view, {-line, size.y, size.x + line, size.y + line}, border);
      addBox(view, {-line, 0, 0, size.y}, border);
      addBox(view, {size.x, 0, size.x + line, size.y}, border);
    }
  }
  addBox(view, {{}, size}, pixelOf(color, isFading ? fade.top : transparency, shade),
         pixelOf(color, isFading ? fade.bottom : transparency, shade));
}

void ObjectMarks::addPicture(const Object& box, const View& view, double shade) {
  const std::string& address = box.peek(Image);
  const Vector2 size = box.placement.size;
  if (address.empty() || size.x <= 0 || size.y <= 0) return;
  if (opacityOf(box.get(ImageColor), box.get(ImageTransparency)) <= 0) return;
  PictureUse use{.address = address,
                 .offset = box.get(ImageRectOffset),
                 .part = box.get(ImageRectSize),
                 .isMirroredX = box.placement.mirroredX,
                 .isMirroredY = box.placement.mirroredY};
  const PictureFit fit = box.get(ScaleType);
  const Rect slice = box.get(SliceCenter);
  if (!isFinite(use.offset) || !isFinite(use.part)) return;
  Mark mark{.kind = Mark::Kind::Picture, .isStraight = view.matrix.isStraight()};
  tint(mark, box, shade);
  if (slice.max != Vector2() && slice.size().x >= 0) {
    const double unit = box.get(SliceScale) * view.matrix.scale();
    if (!isFinite(slice.min) || !isFinite(slice.max) || !(unit > 0 && unit < HUGE_VAL)) return;
    use.slice = slice;
    use.size = {unit, unit};
    return addSlices(view, size, std::move(use), std::move(mark));
  }

  Rect room({}, size);
  Vector2 share{1, 1};  // of the picture that is seen, about its middle
  if (fit == PictureFit::Fit || fit == PictureFit::Crop) {
    const Vector2 own = use.partOf(_pictures.sizeOf(address)).size();
    if (own.x <= 0 || own.y <= 0) return;
    const Vector2 scale{size.x / own.x, size.y / own.y};
    if (fit == PictureFit::Fit) {
      const double fitting = std::min(scale.x, scale.y);
      room.min = (size - own * fitting) * 0.5;
      room.max = room.min + own * fitting;
    } else {
      const double filling = std::max(scale.x, scale.y);
      share = {scale.x / filling, scale.y / filling};
    }
  }
  mark.place = view.matrix.cover(room);
  mark.seen = cut(mark.place, view.clip);
  if (mark.seen.isEmpty()) return;

  const double scale = view.matrix.scale();
  const auto pixels = [&](double length) { return std::max(1, pixelAt(nearestPixel(length * scale))); };
  int width = mark.isStraight ? mark.place.width() : pixels(room.size().x);
  int height = mark.isStraight ? mark.place.height() : pixels(room.size().y);
  Vector2 glide;
  if (mark.isStraight) {
    // One whose edges nobody sees glides by parts of a pixel. Its size is taken as it is, not as its edges happen to
    // fall.
    const Vector2 corner = view.matrix.of(room.min);
    const int left = pixelAt(corner.x);
    const int top = pixelAt(corner.y);
    const PixelRect gliding{left, top, left + pixels(room.size().x), top + pixels(room.size().y)};
    if (PixelRect{left + 1, top + 1, gliding.right, gliding.bottom}.contains(view.clip)) {
      mark.place = gliding;
      width = gliding.width();
      height = gliding.height();
      glide = Vector2{corner.x - left, corner.y - top};
    }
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
  mark.picture = _scenes.get(box, width, height);
  if (!mark.picture) return;
  tint(mark, box, 1);
  addMark(view, std::move(mark));
}

void ObjectMarks::addText(const Object& box, View view) {
  if (view.matrix.isStraight()) {  // it moves with its box, which stands on whole pixels, and does not tremble in it
    view.matrix.x = nearestPixel(view.matrix.x);
    view.matrix.y = nearestPixel(view.matrix.y);
  }
  if (&box == _focused && _showsCaret) addCaret(box, view);
  const Pixel color = textPixel(box);
  if (color >> 24 == 0) return;
  const std::shared_ptr<const TextBlock> block = _engine.text().blockOf(box);
  if (const Axis axes = _engine.text().scrolledAxes(box, *block); axes != Axis::None) {
    constexpr double FAR = 1e5;
    const Padding padding(box);
    const Vector2 corner = padding.corner(box.placement.size);
    view.clip =
        cut(view.clip, view.matrix.cover({onAxes(axes, corner, {-FAR, -FAR}),
                                          onAxes(axes, corner + padding.inside(box.placement.size), {FAR, FAR})}));
  }
  if (&box == _focused) {
    constexpr double SEE_THROUGH = 0.6;
    const TextRange selected = _engine.input().editing().selection();
    for (const Rect& place : _engine.text().placesOf(box, selected.begin, selected.end))
      addBox(view, place, pixelOf(SELECTION_COLOR, SEE_THROUGH));
  }

  for (std::size_t i = 0; i < block->lines.size(); ++i) {
    const TextLine& line = block->lines[i];
    const auto [left, top] = _engine.text().cornerOf(box, *block, i);
    Mark mark{.kind = Mark::Kind::Text, .color = color, .bottomColor = color, .firstGlyph = _marks.glyphs.size()};
    const PixelRect reach = view.matrix.cover(
        {left - block->size, top - block->size, left + line.width + block->size, top + 2 * block->size});
    const Vector2 farthest = Vector2{2, 2} * (block->em * view.matrix.scale());  // that a glyph's ink can be
    if (!cut(reach, view.clip).isEmpty()) {
      for (const Glyph& glyph : line.glyphs) {
        const Vector2 origin = view.matrix.of({left + glyph.x, top + block->ascent + glyph.y});
        const Rect around(origin - farthest, origin + farthest);
        if (cut(Matrix().cover(around), view.clip).isEmpty()) continue;
        const PlacedGlyph placed = _glyphs.place(glyph.font, glyph.id, origin, block->em, view.matrix);
        const PixelRect ink{placed.x, placed.y, placed.x + placed.mask->width, placed.y + placed.mask->height};
        if (cut(ink, view.clip).isEmpty()) continue;
        mark.seen = join(mark.seen, cut(ink, view.clip));
        _marks.glyphs.push_back(placed);
      }
      mark.glyphCount = _marks.glyphs.size() - mark.firstGlyph;
      if (mark.glyphCount > 0) addMark(view, std::move(mark));
    }
  }
}

void ObjectMarks::addCaret(const Object& box, const View& view) {
  const Rect caret = _engine.text().caretAt(box, _engine.input().editing().caret());
  addBox(view, {caret.min.x, caret.min.y - 1, caret.min.x + 1.5, caret.max.y + 1}, pixelOf(box.get(TextColor), 0));
}

void ObjectMarks::addScrollBars(const Object& box, const View& view) {
  const Placement& placed = box.placement;
  const double thickness = box.get(ScrollBarThickness);
  const Pixel color = pixelOf(box.get(ScrollBarColor), box.get(ScrollBarTransparency));
  if (thickness <= 0 || color >> 24 == 0 || !box.get(ScrollingEnabled)) return;
  const Vector2 position = box.get(CanvasPosition);
  const auto add = [&](Axis axis, double window, double canvas, double at, auto rect) {
    if (!has(box.get(ScrollAxis), axis) || canvas <= window || window <= 0) return;
    const double length = std::max(window * window / canvas, std::min(window, 2 * thickness));
    const double start = std::clamp(at / (canvas - window), 0.0, 1.0) * (window - length);
    addBox(view, rect(start, start + length), color, color, thickness * view.matrix.scale() / 2);
  };
  add(Axis::Y, placed.window.y, placed.canvas.y, position.y,
      [&](double from, double to) { return Rect(placed.size.x - thickness, from, placed.size.x, to); });
  add(Axis::X, placed.window.x, placed.canvas.x, position.x,
      [&](double from, double to) { return Rect(from, placed.size.y - thickness, to, placed.size.y); });
}

void ObjectMarks::addHighlight(const Object& box, const View& view) {
  if (const ObjectRef own = box.get(Highlight)) {
    if (own->parent() || !isBox(own->kind()) || !own->get(Visible)) return;  // or it belongs to another place
    _engine.layouter().placeIn(*own, box);
    return add(*own, view);
  }
  constexpr double GAP = 2;
  constexpr double LINE = 3;
  const Vector2 size = box.placement.size;
  const Pixel color = pixelOf(SELECTION_COLOR, 0);
  const double far = GAP + LINE;
  addBox(view, {-far, -far, size.x + far, -GAP}, color);
  addBox(view, {-far, size.y + GAP, size.x + far, size.y + far}, color);
  addBox(view, {-far, -GAP, -GAP, size.y + GAP}, color);
  addBox(view, {size.x + GAP, -GAP, size.x + far, size.y + GAP}, color);
}

}  // namespace engine
