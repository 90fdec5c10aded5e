#include "engine/Layouter.h"

#include <algorithm>
#include <deque>

#include "engine/Arrangement.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/TextEngine.h"

namespace engine {
namespace {

constexpr std::array REPORTED_READINGS = {AbsoluteSize, AbsolutePosition, ContentSize, WindowSize, CanvasExtent};

Vector2 larger(Vector2 a, Vector2 b) {
  return {std::max(a.x, b.x), std::max(a.y, b.y)};
}
Vector2 smaller(Vector2 a, Vector2 b) {
  return {std::min(a.x, b.x), std::min(a.y, b.y)};
}

struct Padding {
  Length left, top, right, bottom;

  explicit Padding(const Object& box)
      : left(box.get(PaddingLeft)),
        top(box.get(PaddingTop)),
        right(box.get(PaddingRight)),
        bottom(box.get(PaddingBottom)) {}

  Vector2 corner(Vector2 size) const { return {left.of(size.x), top.of(size.y)}; }
  Vector2 inside(Vector2 size) const {
    return larger({}, size - corner(size) - Vector2{right.of(size.x), bottom.of(size.y)});
  }
  Vector2 around(Vector2 content) const { return {around(content.x, left, right), around(content.y, top, bottom)}; }

 private:
  static double around(double content, Length before, Length after) {  // its fractions count from the sum
    const double rest = 1 - before.scale - after.scale;
    return (content + before.offset + after.offset) / (rest > 0 ? rest : 1);
  }
};

Vector2 limited(const Object& box, Vector2 size) {
  return larger(box.get(MinSize), smaller(box.get(MaxSize), size));
}

Vector2 proportioned(Vector2 size, double ratio) {  // fitted inside `size`
  if (ratio <= 0) return size;
  return size.x > size.y * ratio ? Vector2{size.y * ratio, size.y} : Vector2{size.x, size.x / ratio};
}

// The smallest length at which the far edge of a box lies inside: place + (1 - anchor) * size, both with a fraction of
// that length.
double lengthAround(Length place, double anchor, Length size) {
  const double offset = place.offset + (1 - anchor) * size.offset;
  const double rest = 1 - place.scale - (1 - anchor) * size.scale;
  return rest > 0 ? std::max(0.0, offset / rest) : 0;
}

bool isShown(const Object& object) {
  return object.kind() == Kind::ScreenLayer ? object.get(Enabled) : !isBox(object.kind()) || object.get(Visible);
}

Arrange layoutOf(const Object* object) {
  return object && isBox(object->kind()) ? object->get(Layout) : Arrange::None;
}

// Whether its own size, or its parent's arrangement, follows from what is in it.
bool followsContent(const Object& box) {
  return isBox(box.kind()) && (box.get(FitContent) != Axis::None || layoutOf(box.parent()) == Arrange::Table);
}

void sortByOrder(std::vector<Placed>& boxes) {
  const auto before = [](const Placed& a, const Placed& b) {
    return a.box->get(LayoutOrder) < b.box->get(LayoutOrder);
  };
  if (!std::is_sorted(boxes.begin(), boxes.end(), before)) std::stable_sort(boxes.begin(), boxes.end(), before);
}

}  // namespace

struct Layouter::State {
  Engine& engine;
  std::vector<Object*> layers = {};    // live, in the order of joining
  std::vector<ObjectRef> toTell = {};  // listened to, and laid out since the last report
  std::vector<ObjectRef> toCut = {};   // scrolled frames whose window or canvas has changed
  std::vector<Connection> connections = {};
  bool isRunning = false;

  // Lists of boxes for each depth of the recursion, kept for the next layout.
  std::deque<std::vector<Placed>> lists = {};
  std::size_t depth = 0;

  class Boxes {  // the children that a layout places
   public:
    explicit Boxes(State& state) : _state(state) {
      if (_state.lists.size() == _state.depth) _state.lists.emplace_back();
      _list = &_state.lists[_state.depth++];
      _list->clear();
    }
    ~Boxes() { --_state.depth; }
    Boxes(const Boxes&) = delete;
    Boxes& operator=(const Boxes&) = delete;
    std::vector<Placed>& operator*() const { return *_list; }
    std::vector<Placed>* operator->() const { return _list; }

   private:
    State& _state;
    std::vector<Placed>* _list;
  };

  // Marks.

  void markDirty(Object& object) {
    for (Object* next = &object; next && !next->layout.isDirty; next = next->parent()) next->layout.isDirty = true;
  }
  void rearrange(Object& parent) {
    parent.layout.mustArrange = true;
    markDirty(parent);
    if (followsContent(parent)) resize(parent);
  }
  void resize(Object& box) {
    box.layout.measuredCount = 0;
    replace(box);
  }
  void replace(Object& box) {
    if (box.layout.isStale) return;
    box.layout.isStale = true;
    markDirty(box);
    if (box.parent()) rearrange(*box.parent());
  }

  // Sizes.

  // What a box measures when fractions of its size count from `base`.
  Vector2 measure(Object& box, Vector2 base) {
    LayoutMemory& memory = box.layout;
    for (std::size_t i = 0; i < memory.measuredCount; ++i) {
      const LayoutMemory::Measured& known = memory.measured[i];
      if ((!memory.countsWidth || known.base.x == base.x) && (!memory.countsHeight || known.base.y == base.y)) {
        return known.size;
      }
    }

    const UDim2 wanted = box.get(Size);
    const Side side = box.get(SizeFrom);
    const Vector2 from{side == Side::Height ? base.y : base.x, side == Side::Width ? base.x : base.y};
    Vector2 size = wanted.of(from);
    if (isImage(box.kind())) {
      box.placement.mirroredX = size.x < 0;
      box.placement.mirroredY = size.y < 0;
      size = {std::abs(size.x), std::abs(size.y)};
    }
    size = larger({}, size);
    if (const Axis fitted = box.get(FitContent); fitted != Axis::None) size = fit(box, size, fitted);
    size = limited(box, proportioned(size, box.get(AspectRatio)));

    const bool countsX = wanted.x.scale != 0;
    const bool countsY = wanted.y.scale != 0;
    memory.countsWidth = (countsX && side != Side::Height) || (countsY && side == Side::Width);
    memory.countsHeight = (countsY && side != Side::Width) || (countsX && side == Side::Height);
    memory.measured[1] = memory.measured[0];
    memory.measured[0] = {base, size};
    memory.measuredCount = static_cast<std::uint8_t>(std::min<std::size_t>(memory.measuredCount + 1, 2));
    return size;
  }

  Vector2 fit(Object& box, Vector2 size, Axis fitted) {
    const Padding padding(box);
    const bool isWidthFitted = has(fitted, Axis::X);
    const bool isHeightFitted = has(fitted, Axis::Y);
    if (isText(box.kind())) {
      const Vector2 room = padding.inside(isWidthFitted ? box.get(MaxSize) : size);
      const Vector2 extent = engine.text().fittingSize(box, box.get(TextWrap) ? room.x : 0);
      const Vector2 whole = padding.around(extent);
      return {isWidthFitted ? whole.x : size.x, isHeightFitted ? whole.y : size.y};
    }
    // The width comes first: texts below may wrap at it.
    if (isWidthFitted) {
      const Vector2 room = padding.inside({0, isHeightFitted ? 0 : size.y});
      size.x = padding.around(contentOf(box, {room, fitted})).x;
    }
    if (isHeightFitted) {
      const Vector2 room = padding.inside({limited(box, size).x, 0});
      size.y = padding.around(contentOf(box, {room, Axis::Y})).y;
    }
    return size;
  }

  Vector2 contentOf(Object& parent, const Room& room) {
    if (parent.get(Layout) != Arrange::None) {
      const Boxes boxes(*this);
      return arrange(parent, room, *boxes, nullptr);
    }
    Vector2 extent;
    for (Object* const child : parent.children()) {
      if (!isBox(child->kind()) || !child->get(Visible)) continue;
      const Vector2 size = measure(*child, room.size);
      const UDim2 place = child->get(Position);
      const Vector2 anchor = child->get(AnchorPoint);
      const UDim2 wanted = child->get(Size);
      const bool isFree = child->get(SizeFrom) == Side::Both && child->get(AspectRatio) <= 0;
      const auto lengthOf = [&](Axis axis, Length own, double measured) {
        return isFree && own.scale != 0 && !has(child->get(FitContent), axis) ? own : Length{0, measured};
      };
      extent = larger(extent, {lengthAround(place.x, anchor.x, lengthOf(Axis::X, wanted.x, size.x)),
                               lengthAround(place.y, anchor.y, lengthOf(Axis::Y, wanted.y, size.y))});
    }
    return extent;
  }

  // Places.

  // Lists the boxes of a layout in their order, and says how much room they take together.
  Vector2 arrange(Object& parent, const Room& room, std::vector<Placed>& boxes, std::vector<Row>* table) {
    for (Object* const child : parent.children()) {
      if (isBox(child->kind()) && child->get(Visible)) boxes.push_back({child, {}, {}});
    }
    sortByOrder(boxes);
    switch (parent.get(Layout)) {
      case Arrange::Grid:
        return arrangeGrid(parent, room, boxes);
      case Arrange::Table: {
        std::vector<Row> rows;
        for (const Placed& box : boxes) {
          Row& row = rows.emplace_back(Row{box, {}});
          for (Object* const cell : box.box->children()) {
            if (isBox(cell->kind()) && cell->get(Visible)) row.cells.push_back({cell, measure(*cell, {}), {}});
          }
          sortByOrder(row.cells);
        }
        const Vector2 content = arrangeTable(parent, room, rows);
        if (table) *table = std::move(rows);
        return content;
      }
      default:
        for (Placed& box : boxes) box.size = measure(*box.box, room.size);
        return arrangeList(parent, room, boxes);
    }
  }

  // Places every child of a box or layer.
  void arrangeChildren(Object& parent) {
    Placement& placement = parent.placement;
    const Placement previous = placement;
    const Padding padding(parent);
    Room room;
    placement.window = placement.canvas = {};
    if (parent.kind() == Kind::ScrollingFrame) {
      room.growing = parent.get(FitCanvas);
      placement.window = placement.canvas = placement.size;
      const Vector2 canvas = larger(placement.size, parent.get(CanvasSize).of(placement.size));
      if (!has(room.growing, Axis::X)) placement.canvas.x = canvas.x;
      if (!has(room.growing, Axis::Y)) placement.canvas.y = canvas.y;
    }
    const Vector2 size = parent.kind() == Kind::ScrollingFrame ? placement.canvas : placement.size;
    const Vector2 corner = padding.corner(size);
    room.size = padding.inside(size);

    const Boxes boxes(*this);
    std::vector<Row> table;
    const Arrange layout = layoutOf(&parent);
    Vector2 needed;  // from the parent's corner, with padding
    if (layout != Arrange::None) {
      placement.contentSize = arrange(parent, room, *boxes, &table);
      needed = padding.around(placement.contentSize);
    } else {
      placement.contentSize = {};
      for (Object* const child : parent.children()) {
        if (!isBox(child->kind())) continue;
        const Vector2 measured = measure(*child, room.size);
        const Vector2 anchor = child->get(AnchorPoint);
        const Vector2 offset =
            child->get(Position).of(room.size) - Vector2{anchor.x * measured.x, anchor.y * measured.y};
        boxes->push_back({child, measured, offset});
        if (child->get(Visible)) placement.contentSize = larger(placement.contentSize, corner + offset + measured);
      }
      needed = padding.around(larger({}, placement.contentSize - corner));
    }
    if (has(room.growing, Axis::X)) placement.canvas.x = std::max(placement.canvas.x, needed.x);
    if (has(room.growing, Axis::Y)) placement.canvas.y = std::max(placement.canvas.y, needed.y);
    if (placement != previous) noteChange(parent, previous);

    const Vector2 origin = originOf(parent);
    for (const Placed& box : *boxes) {
      if (layout != Arrange::Table) place(*box.box, box.size, corner + box.offset, origin);
    }
    for (const Row& row : table) placeRow(row, corner, origin);
    for (Object* const child : parent.children()) {
      if (!isBox(child->kind())) {
        placeTop(*child);
      } else if (layout != Arrange::None && !child->get(Visible)) {
        place(*child, measure(*child, room.size), corner, origin);
      }
    }
  }

  void placeRow(const Row& row, Vector2 corner, Vector2 origin) {
    Object& box = *row.row.box;
    put(box, row.row.size, corner + row.row.offset, origin);
    const Placement previous = box.placement;
    box.placement.contentSize = row.row.size;
    if (box.kind() == Kind::ScrollingFrame) box.placement.window = box.placement.canvas = row.row.size;
    if (previous != box.placement) noteChange(box, previous);
    const Vector2 inside = originOf(box);
    for (const Placed& cell : row.cells) place(*cell.box, cell.size, cell.offset, inside);
    for (Object* const child : box.children()) {
      if (!isBox(child->kind())) {
        placeTop(*child);
      } else if (!child->get(Visible)) {
        place(*child, measure(*child, row.row.size), {}, inside);
      }
    }
    box.layout.mustArrange = box.layout.hasScrolled = box.layout.isDirty = false;
  }

  static Vector2 originOf(const Object& parent) {
    const Vector2 corner = parent.placement.position;
    return parent.kind() == Kind::ScrollingFrame ? corner - parent.get(CanvasPosition) : corner;
  }

  void place(Object& box, Vector2 size, Vector2 offset, Vector2 origin) { settle(box, put(box, size, offset, origin)); }

  bool put(Object& box, Vector2 size, Vector2 offset, Vector2 origin) {  // says whether it has moved
    box.layout.isStale = false;
    box.layout.offset = offset;
    const Vector2 position = origin + offset;
    const bool hasMoved = box.placement.position != position;
    const bool isResized = box.placement.size != size;
    if (!hasMoved && !isResized) return false;
    const Placement previous = box.placement;
    box.placement.position = position;
    box.placement.size = size;
    box.layout.mustArrange |= isResized;
    noteChange(box, previous);
    return hasMoved;
  }

  // Brings what is below an object up to date.
  void settle(Object& object, bool hasMoved) {
    LayoutMemory& memory = object.layout;
    hasMoved |= memory.hasScrolled;
    const bool mustArrange = memory.mustArrange;
    const bool isDirty = memory.isDirty;
    memory.mustArrange = memory.hasScrolled = memory.isDirty = false;
    if (mustArrange) {
      arrangeChildren(object);
    } else if (hasMoved) {
      const Vector2 origin = originOf(object);
      for (Object* const child : object.children()) {
        if (isBox(child->kind())) {
          place(*child, child->placement.size, child->layout.offset, origin);
        } else if (child->layout.isDirty) {
          placeTop(*child);
        }
      }
    } else if (isDirty) {
      for (Object* const child : object.children()) {
        if (!child->layout.isDirty) continue;
        isBox(child->kind()) ? settle(*child, false) : placeTop(*child);
      }
    }
  }

  // A layer, a folder, or a box that stands in neither.
  void placeTop(Object& object) {
    if (object.kind() == Kind::ScreenLayer) {
      place(object, object.isLive() ? area().size() : Vector2{}, {}, {});
    } else if (isBox(object.kind())) {
      const Vector2 size = measure(object, {});
      const UDim2 position = object.get(Position);
      const Vector2 anchor = object.get(AnchorPoint);
      place(object, size, position.of({}) - Vector2{anchor.x * size.x, anchor.y * size.y}, {});
    } else {
      object.layout.isStale = object.layout.mustArrange = object.layout.isDirty = false;
      for (Object* const child : object.children()) {
        if (child->layout.isDirty) placeTop(*child);
      }
    }
  }

  void run(Object& top) {
    if (isRunning || !top.layout.isDirty) return;
    isRunning = true;
    placeTop(top);
    isRunning = false;
  }

  Rect area() const {
    const Vector2 viewport = engine.host().screen.viewport.get();
    const Insets inset = engine.host().screen.inset.get();
    return {inset.left, inset.top, std::max(inset.left, viewport.x - inset.right),
            std::max(inset.top, viewport.y - inset.bottom)};
  }

  // Reports.

  void noteChange(Object& box, const Placement& previous) {
    if (box.layout.reported) queue(box);
    if (box.kind() == Kind::ScrollingFrame && box.get(CanvasPosition) != Vector2{} &&
        (previous.window != box.placement.window || previous.canvas != box.placement.canvas)) {
      toCut.push_back(box.ref());
    }
  }
  void queue(Object& box) {
    if (std::exchange(box.layout.reported->isQueued, true)) return;
    toTell.push_back(box.ref());
  }

  bool cutCanvases() {
    bool hasCut = false;
    for (const ObjectRef& frame : std::exchange(toCut, {})) {
      if (!frame) continue;
      const Vector2 position = frame->get(CanvasPosition);
      frame->set(CanvasPosition = position);
      hasCut |= frame && frame->get(CanvasPosition) != position;
    }
    return hasCut;
  }

  bool tell(const ObjectRef& box) {
    bool hasTold = false;
    for (const Reading<Vector2> reading : REPORTED_READINGS) {
      if (!box || !box->isLive()) break;  // since a handler ran
      if (!box->hasListeners(changed(reading).id)) continue;
      const Vector2 value = box->get(reading);
      Reported& reported = *box->layout.reported;
      Vector2& known = reported.placement.*memberOf(reading.id);
      const bool isFirst =
          reading.id == AttributeId::AbsolutePosition && !std::exchange(reported.hasToldPosition, true);
      if (std::exchange(known, value) == value && !isFirst) continue;
      box->fire(changed(reading));
      hasTold = true;
    }
    return hasTold;
  }

  static Vector2 Placement::*memberOf(AttributeId id) {
    switch (id) {
      case AttributeId::AbsoluteSize:
        return &Placement::size;
      case AttributeId::AbsolutePosition:
        return &Placement::position;
      case AttributeId::ContentSize:
        return &Placement::contentSize;
      case AttributeId::WindowSize:
        return &Placement::window;
      default:
        return &Placement::canvas;
    }
  }
};

Layouter::Layouter(Engine& engine) : _state(new State{engine}) {
  const auto follow = [this](Signal<>& signal) {
    _state->connections.push_back(signal.connect([this] { areaChanged(); }));
  };
  follow(engine.host().screen.viewport.changed);
  follow(engine.host().screen.inset.changed);
}

Layouter::~Layouter() = default;

void Layouter::attributeChanged(Object& object, AttributeId id) {
  switch (id) {
    case AttributeId::Size:
    case AttributeId::SizeFrom:
    case AttributeId::FitContent:
    case AttributeId::MinSize:
    case AttributeId::MaxSize:
    case AttributeId::AspectRatio:
      return _state->resize(object);
    case AttributeId::Position:
    case AttributeId::AnchorPoint:
    case AttributeId::LayoutOrder:
    case AttributeId::Visible:
      return _state->replace(object);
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
    case AttributeId::FitCanvas:
      return _state->rearrange(object);
    case AttributeId::CanvasPosition:
      object.layout.hasScrolled = true;
      return _state->markDirty(object);
    case AttributeId::Text:
    case AttributeId::Font:
    case AttributeId::TextSize:
    case AttributeId::TextWrap:
      return textChanged(object);
    default:
      return;
  }
}

void Layouter::textChanged(Object& object) {
  if (followsContent(object)) _state->resize(object);
}

void Layouter::childrenChanged(Object& parent) {
  _state->rearrange(parent);
}

void Layouter::parentChanged(Object& object) {
  object.layout.isStale = true;
  _state->markDirty(object);
}

void Layouter::objectJoined(Object& object) {
  if (object.layout.reported) _state->queue(object);
  if (object.kind() != Kind::ScreenLayer) return;
  _state->layers.push_back(&object);
  _state->markDirty(object);
}

void Layouter::objectLeft(Object& object) {
  if (object.kind() != Kind::ScreenLayer) return;
  std::erase(_state->layers, &object);
  _state->markDirty(object);
}

void Layouter::areaChanged() {
  for (Object* const layer : _state->layers) _state->markDirty(*layer);
}

void Layouter::listenedTo(Object& object, EventId event) {
  if (event < static_cast<EventId>(AttributeId::AbsoluteSize) ||
      event > static_cast<EventId>(AttributeId::CanvasExtent))
    return;
  if (!object.layout.reported) object.layout.reported = std::make_unique<Reported>();
  if (object.isLive()) _state->queue(object);
}

void Layouter::update() {
  _state->run(_state->engine.root());
}

void Layouter::update(const Object& object) {
  const Object* top = &object;
  while (top->parent()) top = top->parent();
  _state->run(const_cast<Object&>(*top));
}

bool Layouter::report() {
  bool hasTold = _state->cutCanvases();
  update();

  std::vector<std::pair<int, ObjectRef>> byDepth;  // children before parents
  for (ObjectRef& box : std::exchange(_state->toTell, {})) {
    if (!box) continue;
    box->layout.reported->isQueued = false;
    int depth = 0;
    for (const Object* above = box->parent(); above; above = above->parent()) ++depth;
    byDepth.emplace_back(depth, std::move(box));
  }
  std::stable_sort(byDepth.begin(), byDepth.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
  for (const auto& [depth, box] : byDepth) hasTold |= _state->tell(box);
  return hasTold;
}

Rect Layouter::area() const {
  return _state->area();
}

std::vector<Object*> shownLayers(Engine& engine) {
  std::vector<Object*> shown;
  for (Object* const layer : engine.layouter()._state->layers) {
    const Object* above = layer;
    while (above && isShown(*above)) above = above->parent();
    if (!above) shown.push_back(layer);
  }
  const bool isBlurred = engine.host().screen.blur.get();
  std::stable_sort(shown.begin(), shown.end(), [isBlurred](const Object* a, const Object* b) {
    const bool isAboveA = isBlurred && a->get(AboveBlur);
    const bool isAboveB = isBlurred && b->get(AboveBlur);
    return isAboveA != isAboveB ? isAboveB : a->get(DisplayOrder) < b->get(DisplayOrder);
  });
  return shown;
}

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

}  // namespace engine
