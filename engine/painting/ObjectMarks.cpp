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
#include "engine/layout/ScrollBar.h"
#include "engine/text/TextEngine.h"

namespace engine {

double opacityOf(const Color& color, double transparency) {
  return (1 - std::clamp(color.transparency, 0.0, 1.0)) * (1 - std::clamp(transparency, 0.0, 1.0));
}

namespace {

constexpr double PRESSED_SHADE = 0.82;
constexpr Pixel BLUR_TINT = 0x99000000;  // what lies below an overlay recedes
constexpr Color SELECTION_COLOR = rgb(0, 162, 255);

Pixel pixelOf(const Color& color, double transparency, double shade = 1) {
  const double opacity = opacityOf(color, transparency);
  const auto channel = [&](double value, int shift) {
    return static_cast<Pixel>(std::lround(std::clamp(value, 0.0, 1.0) * opacity * 255)) << shift;
  };
  return channel(color.b * shade, 0) | channel(color.g * shade, 8) | channel(color.r * shade, 16) | channel(1, 24);
}

Pixel faded(Pixel pixel, double opacity) {
  Pixel result = 0;
  for (const int shift : {0, 8, 16, 24}) {
    result |= static_cast<Pixel>(std::lround(static_cast<double>(pixel >> shift & 255) * opacity)) << shift;
  }
  return result;
}

// What a text box shows is drawn in this colour. A hint that is about as bright as typed text would be taken for it.
Pixel textPixel(const Object& box) {
  constexpr double ALIKE = 0.4;
  constexpr double FAINT = 0.44;
  const Color typed = box.get(TextColor);
  const double transparency = box.get(TextTransparency);
  if (box.kind() != Kind::TextBox || !box.peek(Text).empty()) return pixelOf(typed, transparency);
  Color hint = box.get(PlaceholderColor);
  const double difference =
      std::max({std::abs(hint.r - typed.r), std::abs(hint.g - typed.g), std::abs(hint.b - typed.b)});
  if (difference < ALIKE) hint.transparency = std::max(hint.transparency, FAINT);
  return pixelOf(hint, transparency);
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

  view.opacity *= opacityOf({}, box.get(Transparency));
  if (view.opacity <= 0) return;
  const View own{view.matrix.moved(position), view.clip, view.turnedClip, {}, view.opacity};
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
  if (view.opacity < 1) {
    mark.isOpaque = false;
    mark.color = faded(mark.color, view.opacity);
    mark.bottomColor = faded(mark.bottomColor, view.opacity);
    for (std::uint16_t& channel : mark.tint) channel = static_cast<std::uint16_t>(std::lround(channel * view.opacity));
  }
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
    const TextRange composed = _engine.input().editing().composed();
    for (const Rect& place : _engine.text().placesOf(box, composed.begin, composed.end))
      addBox(view, {place.min.x, place.max.y, place.max.x, place.max.y + 1}, color);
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
  addBox(view, {caret.min.x, caret.min.y - 1, caret.min.x + 1.5, caret.max.y + 1},
         pixelOf(box.get(TextColor), box.get(TextTransparency)));
}

void ObjectMarks::addScrollBars(const Object& box, const View& view) {
  for (const Axis axis : {Axis::Y, Axis::X}) {
    const std::optional<ScrollBar> bar = scrollBarOf(box, axis);
    if (!bar) continue;
    const Pixel color = pixelOf(box.get(ScrollBarColor), box.get(ScrollBarTransparency));
    addBox(view, bar->place, color, color, box.get(ScrollBarThickness) * view.matrix.scale() / 2);
  }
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
