/*
 * Turns changes into marks and leaves the work to the placer until `update` is called. Marks
 * climb: a box to be placed anew makes its parent arrange its children, and a parent whose size
 * follows its content passes this on to its own parent. `isDirty` leads from the top to the marked
 * objects, so an update can skip the other branches. Positions are added up from offsets when
 * asked for, hence a box that moves or scrolls leaves the offsets in it as they are.
 */
#include "engine/layout/Layouter.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/layout/LayoutReports.h"
#include "engine/layout/Placer.h"
#include "engine/layout/Reach.h"

namespace engine {
namespace {

// Stops at the first dirty object, which relies on the rule that whatever stands above a dirty
// object is dirty too.
void markDirty(Object& object) {
  for (Object* next = &object; next && !next->layout.isDirty; next = next->parent()) next->layout.isDirty = true;
}

void resize(Object& box);

// Calls itself by way of `resize` and `replace`: a new text in a fitted label marks the label,
// then a fitted frame around it, then the frame's parent, and ends at the first parent that does
// not follow its content.
void rearrange(Object& parent) {
  parent.layout.mustArrange = true;
  markDirty(parent);
  if (followsContent(parent)) resize(parent);
}

void replace(Object& box) {  // its parent has to place it anew
  // The parent has been told already; `Placer` clears the flag when it places the box.
  if (box.layout.isStale) return;
  box.layout.isStale = true;
  markDirty(box);
  if (box.parent()) rearrange(*box.parent());
}

void resize(Object& box) {
  // Has to precede `replace`, which returns early for a stale box: one that is stale because of
  // its Position may still hold measured sizes, now outdated.
  box.layout.measuredCount = 0;
  replace(box);
}

}  // namespace

struct Layouter::State {
  explicit State(Engine& owner) : engine(owner) {}

  Engine& engine;
  // Declared before `placer`, which takes a reference to it when it is constructed.
  LayoutReports reports;
  Placer placer{engine, reports};
  std::vector<Object*> layers;  // live, in the order of joining
  std::vector<Connection> connections;
};

Layouter::Layouter(Engine& engine) : _state(new State(engine)) {
  const auto follow = [this](Signal<>& signal) {
    _state->connections.push_back(signal.connect([this] { areaChanged(); }));
  };
  follow(engine.host().screen.viewport.changed);
  follow(engine.host().screen.inset.changed);
}

// Defined here because `State` is incomplete in the header, and `unique_ptr` needs the whole type
// to delete it.
Layouter::~Layouter() = default;

void Layouter::attributeChanged(Object& object, AttributeId id) {
  switch (id) {
    case AttributeId::Size:
    case AttributeId::SizeFrom:
    case AttributeId::FitContent:
    case AttributeId::MinSize:
    case AttributeId::MaxSize:
    case AttributeId::AspectRatio: return resize(object);
    // The measured size still holds; just the place is another one.
    case AttributeId::Position:
    case AttributeId::LayoutOrder: return replace(object);
    case AttributeId::AnchorPoint: reachChanged(object); return replace(object);
    case AttributeId::Visible:
      if (object.parent()) shownChildrenChanged(*object.parent());
      return replace(object);
    // None of these changes a size or an offset in the layout, so no box has to be placed anew.
    case AttributeId::ZIndex:
    case AttributeId::ClipsDescendants:
    case AttributeId::Rotation:
    case AttributeId::Scale:
    case AttributeId::BorderSizePixel:
    case AttributeId::Highlight: return reachChanged(object);
    case AttributeId::Layout:
    case AttributeId::FillDirection:
    case AttributeId::Gap:
    case AttributeId::HorizontalAlignment:
    case AttributeId::VerticalAlignment:
    case AttributeId::CellSize:
    case AttributeId::CellGap:
    case AttributeId::CellsPerLine:
    case AttributeId::PaddingLeft:
    case AttributeId::PaddingTop:
    case AttributeId::PaddingRight:
    case AttributeId::PaddingBottom:
    case AttributeId::CanvasSize:
    case AttributeId::FitCanvas: return rearrange(object);
    // Scrolling leaves the offsets alone, as `contentPositionOf` subtracts CanvasPosition on
    // reading. Those who listen to positions still have to hear of it.
    case AttributeId::CanvasPosition:
      if (!object.get(ClipsDescendants)) reachChanged(object);
      return _state->reports.noteMove();
    default: return;
  }
}

void Layouter::textChanged(Object& object) {
  // Readings such as TextExtent may differ even if the box keeps its size.
  _state->reports.note(object);
  reachChanged(object);
  if (followsContent(object)) resize(object);
}

void Layouter::childrenChanged(Object& parent) {
  shownChildrenChanged(parent);
  rearrange(parent);
}

void Layouter::parentChanged(Object& object) {
  // Set directly and not by `replace`, so the new parent is not told here; `childrenChanged` marks
  // that one.
  object.layout.isStale = true;
  markDirty(object);
}

void Layouter::objectJoined(Object& object) {
  _state->reports.note(object);
  if (object.kind() != Kind::ScreenLayer) return;
  _state->layers.push_back(&object);
  markDirty(object);
}

void Layouter::objectLeft(Object& object) {
  if (object.kind() != Kind::ScreenLayer) return;
  std::erase(_state->layers, &object);
  markDirty(object);
}

void Layouter::areaChanged() {
  // The mark is enough: the next `update` brings the new area, and `Placer::put` has a layer's
  // children arranged if its size differs.
  for (Object* const layer : _state->layers) markDirty(*layer);
}

void Layouter::listenedTo(Object& object, EventId event) { _state->reports.listenedTo(object, event); }

void Layouter::update() { _state->placer.run(_state->engine.root(), area().size()); }

void Layouter::update(const Object& object) {
  // A tree that is not live is laid out from its own top, with a size of zero for layers. The cast
  // is needed because a reading writes the remembered layout.
  if (object.isLive()) return update();
  const Object* top = &object;
  while (top->parent()) top = top->parent();
  _state->placer.run(const_cast<Object&>(*top), {});
}

void Layouter::placeIn(Object& guest, const Object& box) { _state->placer.placeIn(guest, box); }

bool Layouter::report() { return _state->reports.tell(); }

Rect Layouter::area() const {
  const Vector2 viewport = _state->engine.host().screen.viewport.get();
  const Insets inset = _state->engine.host().screen.inset.get();
  // Insets wider than the viewport give an empty area and no negative one: 60 on both sides of 100
  // puts the right edge at 60, not 40.
  return {inset.left, inset.top, std::max(inset.left, viewport.x - inset.right),
          std::max(inset.top, viewport.y - inset.bottom)};
}

std::vector<Object*> shownLayers(Engine& engine) {
  std::vector<Object*> shown;
  for (Object* const layer : engine.layouter()._state->layers) {
    if (isShown(*layer)) shown.push_back(layer);
  }
  const bool isBlurred = engine.host().screen.blur.get();
  // While the screen is blurred, layers above the blur come last, whatever their DisplayOrder.
  // Equal layers keep the order of joining.
  std::stable_sort(shown.begin(), shown.end(), [isBlurred](const Object* a, const Object* b) {
    const bool isAboveA = isBlurred && a->get(AboveBlur);
    const bool isAboveB = isBlurred && b->get(AboveBlur);
    return isAboveA != isAboveB ? isAboveB : a->get(DisplayOrder) < b->get(DisplayOrder);
  });
  return shown;
}

// Climbs to the nearest ancestor that is no box, which counts as (0, 0). In a scrolling frame at
// 100, scrolled by 30, a child with offset 10 stands at 80.
Vector2 positionOf(const Object& box) {
  if (!isBox(box.kind())) return {};
  return box.parent() ? contentPositionOf(*box.parent()) + box.layout.offset : box.layout.offset;
}

Vector2 contentPositionOf(const Object& parent) {
  const Vector2 corner = positionOf(parent);
  return parent.kind() == Kind::ScrollingFrame ? corner - parent.get(CanvasPosition) : corner;
}

// A layer hides by Enabled and a box by Visible; other kinds, such as folders, hide nothing.
bool isShown(const Object& object) {
  for (const Object* next = &object; next; next = next->parent()) {
    if (next->kind() == Kind::ScreenLayer ? !next->get(Enabled) : isBox(next->kind()) && !next->get(Visible))
      return false;
  }
  return object.isLive();
}

Vector2 anchorOf(const Object& box) {
  const Vector2 anchor = box.get(AnchorPoint);
  return positionOf(box) + Vector2{box.placement.size.x * anchor.x, box.placement.size.y * anchor.y};
}

}  // namespace engine
