#include "engine/layout/Reach.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/Object.h"
#include "engine/layout/Padding.h"

namespace engine {
namespace {

constexpr double AROUND = 6;           // a selected box has its frame here
constexpr double WIDEST_LETTER = 1.5;  // for each of its bytes, in text sizes
constexpr std::size_t FEW = 32;

Rect grown(const Rect& rect, Vector2 by) { return {rect.min - by, rect.max + by}; }
Rect moved(const Rect& rect, Vector2 by) { return {rect.min + by, rect.max + by}; }
Rect joined(const Rect& a, const Rect& b) {
  return {std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y), std::max(a.max.x, b.max.x),
          std::max(a.max.y, b.max.y)};
}
bool touches(const Rect& a, const Rect& b) {
  return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.y <= b.max.y && b.min.y <= a.max.y;
}

// How far a text may hang over its box, and its letters over their lines.
Vector2 overhangOf(const Object& box) {
  const std::string& text = box.peek(Text).empty() ? box.peek(PlaceholderText) : box.peek(Text);
  const double size = std::max(0.0, box.get(FitText) ? box.get(MaxTextSize) : box.get(TextSize));
  const double length = static_cast<double>(text.size()) * WIDEST_LETTER * size;
  const double width = Padding(box).inside(box.placement.size).x;
  const bool isWrapped = box.get(TextWrap) && width > 0;
  double lines = 1 + static_cast<double>(std::ranges::count(text, '\n'));
  if (isWrapped) lines += 2 * length / width;  // any two together are wider than the room
  const Vector2 extent{isWrapped ? width : length, lines * size};
  return larger({}, extent - box.placement.size) + Vector2{size, size};
}

// What is drawn of the box itself, from its corner.
Rect drawnOf(const Object& box) {
  const double border = AROUND + std::max(0, box.get(BorderSizePixel));
  Vector2 around{border, border};
  if (box.get(Highlight)) around = around + box.placement.size;
  if (isText(box.kind())) around = around + overhangOf(box);
  return grown({{}, box.placement.size}, around);
}

Rect turned(const Rect& rect, Vector2 centre) {  // by whatever angle
  const Vector2 far{std::max(centre.x - rect.min.x, rect.max.x - centre.x),
                    std::max(centre.y - rect.min.y, rect.max.y - centre.y)};
  const double radius = std::hypot(far.x, far.y);
  return grown({centre, centre}, {radius, radius});
}

Rect reachOf(Object& box) {
  LayoutMemory& memory = box.layout;
  if (std::exchange(memory.isReachKnown, true)) return memory.reach;

  const Vector2 size = box.placement.size;
  Rect reach = drawnOf(box);
  if (!box.get(ClipsDescendants)) {
    const Vector2 scrolled = box.kind() == Kind::ScrollingFrame ? box.get(CanvasPosition) : Vector2{};
    for (Object* const child : box.children()) {
      if (!isBox(child->kind()) || !child->get(Visible)) continue;
      reach = joined(reach, moved(reachOf(*child), Vector2{} - scrolled));
    }
  }
  if (box.get(Rotation) != 0) reach = turned(reach, size * 0.5);
  if (const double scale = box.get(Scale); scale != 1) {
    const Vector2 anchor = box.get(AnchorPoint);
    const Vector2 fixed{size.x * anchor.x, size.y * anchor.y};
    reach = {fixed + (reach.min - fixed) * scale, fixed + (reach.max - fixed) * scale};
  }
  return memory.reach = moved(reach, memory.offset);
}

DrawingOrder drawingOrderOf(const Object& parent) {
  DrawingOrder order{shownChildren(parent), {}};
  for (std::size_t i = 0; i < order.boxes.size(); ++i) {
    const Rect reach = reachOf(*order.boxes[i]);
    if (i % FEW == 0) order.reaches.push_back(reach);
    order.reaches.back() = joined(order.reaches.back(), reach);
  }
  return order;
}

}  // namespace

std::vector<Object*> shownChildren(const Object& parent) {
  std::vector<Object*> shown;
  shown.reserve(parent.children().size());
  for (Object* const child : parent.children()) {
    if (isBox(child->kind()) && child->get(Visible)) shown.push_back(child);
  }
  const auto before = [](const Object* a, const Object* b) { return a->get(ZIndex) < b->get(ZIndex); };
  if (!std::is_sorted(shown.begin(), shown.end(), before)) std::stable_sort(shown.begin(), shown.end(), before);
  return shown;
}

std::vector<Object*> shownChildren(const Object& parent, const Rect& area) {
  const auto isOutside = [&area](Object* child) { return !touches(reachOf(*child), area); };
  if (parent.children().size() <= FEW) {
    std::vector<Object*> shown = shownChildren(parent);
    std::erase_if(shown, isOutside);
    return shown;
  }

  std::unique_ptr<DrawingOrder>& order = const_cast<Object&>(parent).layout.drawingOrder;
  if (!order) order = std::make_unique<DrawingOrder>(drawingOrderOf(parent));
  std::vector<Object*> shown;
  for (std::size_t i = 0; i < order->reaches.size(); ++i) {
    if (!touches(order->reaches[i], area)) continue;
    const std::span some = std::span(order->boxes).subspan(i * FEW);
    std::ranges::remove_copy_if(some.first(std::min(FEW, some.size())), std::back_inserter(shown), isOutside);
  }
  return shown;
}

Rect cut(const Rect& a, const Rect& b) {
  return {larger(a.min, b.min), {std::min(a.max.x, b.max.x), std::min(a.max.y, b.max.y)}};
}

void reachChanged(Object& box) {
  if (std::exchange(box.layout.isReachKnown, false) && box.parent()) shownChildrenChanged(*box.parent());
}

void shownChildrenChanged(Object& parent) {
  parent.layout.drawingOrder.reset();
  if (!parent.get(ClipsDescendants)) reachChanged(parent);
}

}  // namespace engine
