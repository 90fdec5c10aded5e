/*
 * Lays out marked objects: sizes are asked for through `measure`, `fit` and `contentOf`, places
 * are handed down through `place`, `settle` and `arrangeChildren`. `run` starts at a top object
 * and descends where marks are set, clearing them on its way and noting changed boxes for the
 * reports. A parent needs its final size before its children are placed, since their fractions
 * count from it. `arrange` serves both measuring and placing, so that a fitted parent gets its
 * size by the rules that later place its children.
 */
#include "engine/layout/Placer.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/layout/LayoutReports.h"
#include "engine/layout/Padding.h"
#include "engine/layout/Reach.h"
#include "engine/text/TextEngine.h"

namespace engine {
namespace {

Vector2 smaller(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }

// MinSize is applied last and wins over a smaller MaxSize: at least 50 and at most 30 gives 50.
Vector2 limited(const Object& box, Vector2 size) { return larger(box.get(MinSize), smaller(box.get(MaxSize), size)); }

Vector2 proportioned(Vector2 size, double ratio) {  // fitted inside `size`
  if (ratio <= 0) return size;
  // With a ratio of 2, 200 x 50 becomes 100 x 50, and 60 x 50 becomes 60 x 30.
  return size.x > size.y * ratio ? Vector2{size.y * ratio, size.y} : Vector2{size.x, size.x / ratio};
}

// The smallest length at which the far edge of a box lies inside: place + (1 - anchor) * size, both with a fraction of
// that length.
double lengthAround(Length place, double anchor, Length size) {
  // Solves length = offset + fraction * length. A place of 10 and a size of 20 plus half the
  // length, with anchor 0, give 30 / 0.5 = 60, and indeed 10 + 20 + 30 = 60. If the fractions take
  // up the whole length or more, there is no such length and the box asks for 0.
  const double offset = place.offset + (1 - anchor) * size.offset;
  const double rest = 1 - place.scale - (1 - anchor) * size.scale;
  return rest > 0 ? std::max(0.0, offset / rest) : 0;
}

// The same for a size with limits.
double lengthAround(Length place, double anchor, Length size, double least, double most) {
  double length = lengthAround(place, anchor, size);
  // A box that stops growing needs less: with at most 30, the example above needs min(60, 10 + 30)
  // = 40. An infinite limit is left out, as with anchor 1 it would be multiplied by 0 and give
  // NaN.
  if (std::isfinite(most)) length = std::min(length, lengthAround(place, anchor, {0, most}));
  return std::max(length, lengthAround(place, anchor, {0, least}));
}

// Takes null and objects that are no boxes, so callers can pass `parent()` untested.
Arrange layoutOf(const Object* object) { return object && isBox(object->kind()) ? object->get(Layout) : Arrange::None; }

// Of a scrolling frame, before its content makes it larger.
Vector2 leastCanvas(const Object& frame, Axis growing) {
  const Vector2 window = frame.placement.size;
  // CanvasSize counts just on the axes that do not grow, and never makes the canvas smaller than
  // the window.
  return onAxes(growing, window, larger(window, frame.get(CanvasSize).of(window)));
}

Vector2 offsetOf(const Object& box, Vector2 size, Vector2 room) {
  const Vector2 anchor = box.get(AnchorPoint);
  // A Position of half a room of 200, with anchor 0.5 and size 40, gives 100 - 20 = 80.
  return box.get(Position).of(room) - Vector2{anchor.x * size.x, anchor.y * size.y};
}

// Stable, so boxes with equal LayoutOrder keep the order of the children. The test first spares
// lists that are in order already the sort.
void sortByOrder(std::vector<Placed>& boxes) {
  const auto before = [](const Placed& a, const Placed& b) {
    return a.box->get(LayoutOrder) < b.box->get(LayoutOrder);
  };
  if (!std::is_sorted(boxes.begin(), boxes.end(), before)) std::stable_sort(boxes.begin(), boxes.end(), before);
}

}  // namespace

bool followsContent(const Object& box) {
  // A table sizes its rows by their cells, so a row follows its content even without FitContent.
  return isBox(box.kind()) && (box.get(FitContent) != Axis::None || layoutOf(box.parent()) == Arrange::Table);
}

// The children that a layout places.
class Placer::Boxes {
 public:
  explicit Boxes(Placer& placer) : _placer(placer) {
    // One list for each level of nesting, kept for the next use. A parent still walks its list
    // while its children fill theirs, so the lists in use must keep their addresses when another
    // is added.
    if (placer._lists.size() == placer._depth) placer._lists.emplace_back();
    _list = &placer._lists[placer._depth++];
    _list->clear();
  }
  // The levels are given back in reverse order, which holds as long as each `Boxes` lives in a
  // scope.
  ~Boxes() { --_placer._depth; }
  Boxes(const Boxes&) = delete;
  Boxes& operator=(const Boxes&) = delete;
  std::vector<Placed>& operator*() const { return *_list; }

 private:
  Placer& _placer;
  std::vector<Placed>* _list;
};

void Placer::run(Object& top, Vector2 layerSize) {
  if (_isRunning || !top.layout.isDirty) return;  // a text may ask while it is measured
  // Resets the flag on every way out, also when an exception leaves the layout.
  struct Running {
    bool& flag;
    explicit Running(bool& on) : flag(on) { flag = true; }
    ~Running() { flag = false; }
  } const running(_isRunning);
  _reports.noteMove();
  _layerSize = layerSize;
  placeTop(top);
}

// The fractions count from the box's whole size; its padding and layout play no part.
void Placer::placeIn(Object& guest, const Object& box) {
  const Vector2 room = box.placement.size;
  const Vector2 size = measure(guest, room);
  place(guest, size, offsetOf(guest, size, room));
}

// A layer, a folder, or a box that stands in neither.
void Placer::placeTop(Object& object) {
  if (object.kind() == Kind::ScreenLayer) {
    place(object, object.isLive() ? _layerSize : Vector2{}, {});
  } else if (isBox(object.kind())) {
    // Without a box around it there is nothing for fractions to count from, so they come to 0.
    const Vector2 size = measure(object, {});
    place(object, size, offsetOf(object, size, {}));
  } else {
    // Has no size or place of its own; clears its marks and passes on to the dirty children.
    object.layout.isStale = object.layout.mustArrange = object.layout.isDirty = false;
    for (Object* const child : object.children()) {
      if (child->layout.isDirty) placeTop(*child);
    }
  }
}

void Placer::settle(Object& object) {
  // Cleared before the descent, so a mark that is set meanwhile is not lost.
  const bool isDirty = std::exchange(object.layout.isDirty, false);
  if (std::exchange(object.layout.mustArrange, false)) {
    arrangeChildren(object);
  } else if (isDirty) {
    for (Object* const child : object.children()) {
      // The parent need not arrange, so a child box keeps its size and offset, and the marks below
      // it are followed.
      if (child->layout.isDirty) isBox(child->kind()) ? settle(*child) : placeTop(*child);
    }
  }
}

// Gives every child its size and place.
void Placer::arrangeChildren(Object& parent) {
  Placement& placement = parent.placement;
  const bool isScrolling = parent.kind() == Kind::ScrollingFrame;
  // An empty parent still goes on if it has an old content size to reset, or a canvas to work out.
  if (parent.children().empty() && placement.contentSize == Vector2{} && !isScrolling) return;

  const Placement previous = placement;
  const Arrange layout = layoutOf(&parent);
  const Padding padding(parent);
  const Axis growing = isScrolling ? parent.get(FitCanvas) : Axis::None;
  const Vector2 whole = isScrolling ? leastCanvas(parent, growing) : placement.size;
  const Vector2 corner = padding.corner(placement.size);
  const Vector2 padded = padding.both(placement.size);
  // Padding larger than the box leaves a room of 0, not a negative one.
  const Room room{larger({}, whole - padded), growing};

  const Boxes boxes(*this);
  std::vector<Row> table;
  if (layout == Arrange::None) {
    placement.contentSize = spread(parent, room, corner, *boxes);
  } else {
    placement.contentSize = arrange(parent, room, *boxes, &table);
  }
  if (isScrolling) {
    // `spread` counts from the parent's corner and `arrange` from the inner area, so the corner
    // comes off before the padding is added. With 10 on each side, a child that ends at 310 gives
    // 300 + 20 = 320 for the canvas.
    const Vector2 content = layout == Arrange::None ? placement.contentSize - corner : placement.contentSize;
    placement.window = placement.size;
    placement.canvas = onAxes(growing, larger(whole, content + padded), whole);
  }
  if (placement != previous) _reports.note(parent);
  if (placement.window != previous.window || placement.canvas != previous.canvas) _reports.noteCanvas(parent);

  // The boxes of a table are its rows, which `placeRow` handles below with the sizes that the
  // table gave them.
  if (layout != Arrange::Table) {
    for (const Placed& box : *boxes) place(*box.box, box.size, corner + box.offset);
  }
  for (const Row& row : table) placeRow(row, corner);
  for (Object* const child : parent.children()) {
    if (!isBox(child->kind())) {
      placeTop(*child);
    } else if (layout != Arrange::None && !child->get(Visible)) {
      place(*child, measure(*child, room.size), corner);
    }
  }
}

void Placer::place(Object& box, Vector2 size, Vector2 offset) {
  // A former table row has children where the table put them, so they are arranged anew even if
  // its size is the same.
  if (std::exchange(box.layout.isRow, false)) box.layout.mustArrange = true;
  // Taken from the last call of `measure`, which therefore has to come before.
  box.placement.mirroredX = box.layout.isMirroredX;
  box.placement.mirroredY = box.layout.isMirroredY;
  put(box, size, offset);
  settle(box);
}

void Placer::put(Object& box, Vector2 size, Vector2 offset) {
  box.layout.isStale = false;
  const bool hasMoved = std::exchange(box.layout.offset, offset) != offset;
  const bool isResized = std::exchange(box.placement.size, size) != size;
  // The children's fractions count from this size. A mere move needs no new arrangement, since
  // their offsets are relative.
  box.layout.mustArrange |= isResized;
  if (isResized) _reports.note(box);
  if (isResized || hasMoved) reachChanged(box);
}

// Places the cells directly: the row's own Layout and padding are not consulted.
void Placer::placeRow(const Row& row, Vector2 corner) {
  Object& box = *row.row.box;
  put(box, row.row.size, corner + row.row.offset);
  if (std::exchange(box.placement.contentSize, row.row.size) != row.row.size) _reports.note(box);
  if (box.kind() == Kind::ScrollingFrame) {
    box.placement.window = box.placement.canvas = row.row.size;
    _reports.noteCanvas(box);
  }
  for (const Placed& cell : row.cells) place(*cell.box, cell.size, cell.offset);
  for (Object* const child : box.children()) {
    if (!isBox(child->kind())) {
      placeTop(*child);
    } else if (!child->get(Visible)) {
      place(*child, measure(*child, row.row.size), {});
    }
  }
  // Has to come after `put`, which asks for an arrangement when the row is resized; the cells have
  // just been placed.
  box.layout.mustArrange = box.layout.isDirty = false;
  box.layout.isRow = true;
}

// Lists the boxes of a layout in their order, and says how much room they take together.
Vector2 Placer::arrange(Object& parent, const Room& room, std::vector<Placed>& boxes, std::vector<Row>* table) {
  for (Object* const child : parent.children()) {
    if (isBox(child->kind()) && child->get(Visible)) boxes.push_back({child, {}, {}});
  }
  sortByOrder(boxes);
  switch (parent.get(Layout)) {
    // Grid cells are not measured, as `arrangeGrid` gives them their size.
    case Arrange::Grid: return arrangeGrid(parent, room, boxes);
    case Arrange::Table: {
      std::vector<Row> rows;
      for (const Placed& box : boxes) {
        Row& row = rows.emplace_back(Row{box, {}});
        for (Object* const cell : box.box->children()) {
          // Measured without a base, so fractions in a cell's size come to 0; the table stretches
          // the cell afterwards.
          if (isBox(cell->kind()) && cell->get(Visible)) row.cells.push_back({cell, measure(*cell, {}), {}});
        }
        sortByOrder(row.cells);
      }
      const Vector2 content = arrangeTable(parent, room, rows);
      // Null when `contentOf` just wants the extent.
      if (table) *table = std::move(rows);
      return content;
    }
    default:
      for (Placed& box : boxes) box.size = measure(*box.box, room.size);
      return arrangeList(parent, room, boxes);
  }
}

// Lists the boxes of a parent without a layout, and says how far they reach from its own corner.
Vector2 Placer::spread(Object& parent, const Room& room, Vector2 corner, std::vector<Placed>& boxes) {
  Vector2 extent;
  for (Object* const child : parent.children()) {
    if (!isBox(child->kind())) continue;
    const Vector2 size = measure(*child, room.size);
    const Vector2 offset = offsetOf(*child, size, room.size);
    // Hidden boxes are listed too, because they need a place, but they do not add to the extent.
    boxes.push_back({child, size, offset});
    if (child->get(Visible)) extent = larger(extent, corner + offset + size);
  }
  return extent;
}

// What a box measures when fractions of its size count from `base`.
Vector2 Placer::measure(Object& box, Vector2 base) {
  LayoutMemory& memory = box.layout;
  for (std::size_t i = 0; i < memory.measuredCount; ++i) {
    const LayoutMemory::Measured& known = memory.measured[i];
    // A side of the base on which the size does not depend may differ. A width of half the base,
    // measured for (200, 0), also answers (200, 80) if the height is fixed. Attributes that change
    // the size have to empty this memory through `resize` in the layouter.
    if ((!memory.countsWidth || known.base.x == base.x) && (!memory.countsHeight || known.base.y == base.y)) {
      memory.isMirroredX = known.isMirroredX;
      memory.isMirroredY = known.isMirroredY;
      return known.size;
    }
  }

  const Length2 wanted = box.get(Size);
  const Side side = box.get(SizeFrom);
  // With SizeFrom at Width both fractions count from the width: halves of a base of 200 x 100 give
  // 100 x 100.
  const Vector2 from{side == Side::Height ? base.y : base.x, side == Side::Width ? base.x : base.y};
  Vector2 size = wanted.of(from);
  // A negative size mirrors a picture and keeps its absolute length; for other boxes it becomes 0.
  memory.isMirroredX = isImage(box.kind()) && size.x < 0;
  memory.isMirroredY = isImage(box.kind()) && size.y < 0;
  if (isImage(box.kind())) size = {std::abs(size.x), std::abs(size.y)};
  size = larger({}, size);
  if (const Axis fitted = box.get(FitContent); fitted != Axis::None) size = fit(box, size, fitted);
  // The limits come after the proportion and may break it.
  size = limited(box, proportioned(size, box.get(AspectRatio)));

  const bool countsX = wanted.x.scale != 0;
  const bool countsY = wanted.y.scale != 0;
  // The width matters if the box's width is a fraction of it, or if its height is one by way of
  // SizeFrom; the next line is the same for the height.
  memory.countsWidth = (countsX && side != Side::Height) || (countsY && side == Side::Width);
  memory.countsHeight = (countsY && side != Side::Width) || (countsX && side == Side::Height);
  memory.measured[1] = memory.measured[0];
  memory.measured[0] = {base, size, memory.isMirroredX, memory.isMirroredY};
  memory.measuredCount = static_cast<std::uint8_t>(std::min<std::size_t>(memory.measuredCount + 1, 2));
  return size;
}

// Replaces the fitted sides of `size` by what text and children need, and leaves the others.
Vector2 Placer::fit(Object& box, Vector2 size, Axis fitted) {
  const Padding padding(box);
  const bool isWidthFitted = has(fitted, Axis::X);
  const bool isHeightFitted = has(fitted, Axis::Y);
  Vector2 text;
  if (isText(box.kind())) {
    constexpr double UNLIMITED = 1e6;
    // A fitted width is not known yet, so the text may run up to MaxSize; else it has the width
    // that the box will get.
    const double width = isWidthFitted ? std::min(box.get(MaxSize).x, UNLIMITED) : limited(box, size).x;
    const double room = padding.inside({width, 0}).x;
    text = padding.around(_engine.text().fittingSize(box, box.get(TextWrap) ? room : 0));
    // Without a layout the text alone decides and the children do not count.
    if (box.get(Layout) == Arrange::None) return onAxes(fitted, text, size);
  }
  // The width comes first: texts below may wrap at it.
  if (isWidthFitted) {
    // Sides still to be found enter as 0, so `contentOf` asks for the least that the children
    // need.
    const Vector2 room = padding.inside({0, isHeightFitted ? 0 : size.y});
    size.x = std::max(text.x, padding.around(contentOf(box, {room, fitted})).x);
  }
  if (isHeightFitted) {
    // Uses the width after its limits, since children must be measured at the width that the box
    // really gets.
    const Vector2 room = padding.inside({limited(box, size).x, 0});
    size.y = std::max(text.y, padding.around(contentOf(box, {room, Axis::Y})).y);
  }
  return size;
}

// How large a parent's inside must be for its children.
Vector2 Placer::contentOf(Object& parent, const Room& room) {
  if (parent.get(Layout) != Arrange::None) {
    const Boxes boxes(*this);
    return arrange(parent, room, *boxes, nullptr);
  }
  Vector2 extent;
  for (Object* const child : parent.children()) {
    if (!isBox(child->kind()) || !child->get(Visible)) continue;
    const Vector2 size = measure(*child, room.size);
    const Length2 place = child->get(Position);
    const Vector2 anchor = child->get(AnchorPoint);
    const Length2 wanted = child->get(Size);
    const Vector2 least = child->get(MinSize);
    const Vector2 most = child->get(MaxSize);
    // With SizeFrom or an aspect ratio one side depends on the other, so the length can't be
    // solved for each axis alone and the measured size is taken as fixed.
    const bool isFree = child->get(SizeFrom) == Side::Both && child->get(AspectRatio) <= 0;
    const auto lengthAlong = [&](Axis axis, double Vector2::*side, Length at, Length own) {
      const bool follows = isFree && own.scale != 0 && !has(child->get(FitContent), axis);
      // A child of fixed size 40, centred by a Position of one half and anchor 0.5, needs 20 / 0.5
      // = 40.
      return follows ? lengthAround(at, anchor.*side, own, least.*side, most.*side)
                     : lengthAround(at, anchor.*side, {0, size.*side});
    };
    extent = larger(extent, {lengthAlong(Axis::X, &Vector2::x, place.x, wanted.x),
                             lengthAlong(Axis::Y, &Vector2::y, place.y, wanted.y)});
  }
  return extent;
}

}  // namespace engine
