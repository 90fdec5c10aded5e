/*
 * Finds the boxes under a point, front to back, by walking layers and children in reverse of their
 * shown order. hitTest() gathers them down to the first that stops the search, frontmostBox()
 * takes the first alone, and both share one walk that ends when a visit returns true.
 */
#include "engine/HitTest.h"

#include <ranges>

#include "engine/Engine.h"
#include "engine/Layouter.h"
#include "engine/Object.h"

namespace engine {

namespace {

template <class Visit>
bool visitBox(Object& box, Vector2 point, Visit& visit);

// Visits the boxes under the point from the front, until one visit says true.
template <class Visit>
bool visitChildren(Object& parent, Vector2 point, Visit& visit) {
  for (Object* const box : shownChildren(parent) | std::views::reverse) {
    if (visitBox(*box, point, visit)) return true;
  }
  return false;
}

template <class Visit>
bool visitBox(Object& box, Vector2 point, Visit& visit) {
  const Placement& placed = box.placement;
  if (const double scale = box.get(Scale); scale != 1) {
    if (scale <= 0) return false;
    const Vector2 anchor = box.get(AnchorPoint);
    const Vector2 fixed = placed.position + Vector2{placed.size.x * anchor.x, placed.size.y * anchor.y};
    // Maps the point into unscaled space, for the children too. With position (100, 100), size
    // (200, 100), anchor (0.5, 0.5) and scale 2, the fixed point is (200, 150) and the point (300,
    // 150) becomes (250, 150).
    point = fixed + (point - fixed) * (1 / scale);
  }
  const bool isInside = Rect(placed.position, placed.position + placed.size).contains(point);
  if (!isInside && box.get(ClipsDescendants)) return false;
  return visitChildren(box, point, visit) || (isInside && visit(box));
}

template <class Visit>
void visitLayers(Engine& engine, Vector2 point, Visit visit) {
  // Placements are read below, so the layout is brought up to date first.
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
  // Children are visited before their parent, so the walk stopped short of these ancestors; they
  // are added even where the point lies outside them.
  for (Object* above = hit.stop ? hit.stop->parent() : nullptr; above && isBox(above->kind());
       above = above->parent()) {
    hit.boxes.push_back(above);
  }
  return hit;
}

Object* frontmostBox(Engine& engine, Vector2 point) {
  Object* front = nullptr;
  visitLayers(engine, point, [&front](Object& box) {
    front = &box;
    return true;
  });
  return front;
}

}  // namespace engine
