#include "engine/input/HitTest.h"

#include <ranges>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Reach.h"

namespace engine {

namespace {

// The point as the layout sees it that `box` belongs to.
Vector2 unscaled(const Object& box, Vector2 point) {
  const double scale = box.get(Scale);
  if (scale == 1 || scale <= 0) return point;
  const Vector2 fixed = anchorOf(box);
  return fixed + (point - fixed) * (1 / scale);
}

template <class Visit>
bool visitBox(Object& box, Vector2 point, Visit& visit);

// Visits the boxes under the point from the front, until one visit says true.
template <class Visit>
bool visitChildren(Object& parent, Vector2 point, Visit& visit) {
  const Vector2 place = point - contentPositionOf(parent);
  for (Object* const box : shownChildren(parent, {place, place}) | std::views::reverse) {
    if (visitBox(*box, point, visit)) return true;
  }
  return false;
}

template <class Visit>
bool visitBox(Object& box, Vector2 point, Visit& visit) {
  if (box.get(Scale) <= 0) return false;
  point = unscaled(box, point);
  const Vector2 corner = positionOf(box);
  const bool isInside = Rect(corner, corner + box.placement.size).contains(point);
  if (!isInside && box.get(ClipsDescendants)) return false;
  return visitChildren(box, point, visit) || (isInside && visit(box));
}

template <class Visit>
void visitLayers(Engine& engine, Vector2 point, Visit visit) {
  engine.layouter().update();
  for (Object* const layer : shownLayers(engine) | std::views::reverse) {
    if (visitChildren(*layer, point, visit)) return;
  }
}

}  // namespace

bool Hit::isTaken() const { return stop && stop->get(Active); }

Hit hitTest(Engine& engine, Vector2 point) {
  Hit hit;
  visitLayers(engine, point, [&hit](Object& box) {
    hit.boxes.push_back(&box);
    if (!box.get(Active) && box.kind() != Kind::ScrollingFrame) return false;
    hit.stop = &box;
    return true;
  });
  for (Object* above = hit.stop ? hit.stop->parent() : nullptr; above && isBox(above->kind());
       above = above->parent()) {
    hit.boxes.push_back(above);
  }
  return hit;
}

double shownScale(const Object& box) {
  double scale = 1;
  for (const Object* next = &box; next && isBox(next->kind()); next = next->parent()) scale *= next->get(Scale);
  return scale;
}

Vector2 pointIn(const Object& box, Vector2 point) {
  std::vector<const Object*> boxes;  // from the inside
  for (const Object* next = &box; next && isBox(next->kind()); next = next->parent()) boxes.push_back(next);
  for (const Object* const next : boxes | std::views::reverse) point = unscaled(*next, point);
  return point - positionOf(box);
}

Vector2 pointFrom(const Object& box, Vector2 point) {
  point = point + positionOf(box);
  for (const Object* next = &box; next && isBox(next->kind()); next = next->parent()) {
    const Vector2 fixed = anchorOf(*next);
    point = fixed + (point - fixed) * next->get(Scale);
  }
  return point;
}

}  // namespace engine
