#include "engine/Object.h"

#include <algorithm>
#include <unordered_set>

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/input/Selection.h"
#include "engine/layout/Layouter.h"
#include "engine/motion/Scroll.h"
#include "engine/painting/Painter.h"
#include "engine/scene/Look.h"
#include "engine/text/TextEngine.h"

namespace {

constexpr std::array KIND_NAMES = {
    std::string_view("ScreenLayer"), std::string_view("Frame"),          std::string_view("TextLabel"),
    std::string_view("TextButton"),  std::string_view("ImageLabel"),     std::string_view("ImageButton"),
    std::string_view("TextBox"),     std::string_view("ScrollingFrame"), std::string_view("SceneView"),
    std::string_view("Folder"),      std::string_view("Model"),          std::string_view("Solid"),
    std::string_view("Attachment"),  std::string_view("Mesh"),           std::string_view("Decal"),
    std::string_view("Humanoid"),    std::string_view("Tool"),           std::string_view("Camera"),
    std::string_view("Animation"),   std::string_view("Track"),          std::string_view("Lighting"),
    std::string_view("SpotLight"),   std::string_view("Emitter"),        std::string_view("Accessory"),
    std::string_view("Value")};
static_assert(KIND_NAMES.size() == static_cast<std::size_t>(Kind::Count));

using Initials = std::array<Value, ATTRIBUTE_COUNT>;

Initials commonInitials() {
  Initials initials;
#define X(name, type) initials[static_cast<std::size_t>(AttributeId::name)] = toValue(type{});
  ENGINE_ATTRIBUTES(X)
  ENGINE_READINGS(X)
#undef X
  const auto set = [&](const Setting& setting) { initials[static_cast<std::size_t>(setting.id)] = setting.value; };
  set(Enabled = true);
  set(ZIndex = 1);
  set(Visible = true);
  set(Scale = 1);
  set(BackgroundColor = Color({}, 1));
  set(BorderColor = Color({}, 1));
  set(BorderSizePixel = 1);
  set(MaxSize = Vector2{HUGE_VAL, HUGE_VAL});
  set(CellSize = Length2(0, 100, 0, 100));
  set(TextSize = 14);
  set(TextXAlignment = Align::Center);
  set(TextYAlignment = Align::Center);
  set(MinTextSize = 1);
  set(MaxTextSize = 100);
  set(ImageColor = Color(1, 1, 1));
  set(SliceScale = 1);
  set(PressTint = true);
  set(PlaceholderColor = rgb(128, 128, 128));
  set(ClearTextOnFocus = true);
  set(ScrollAxis = Axis::XY);
  set(ScrollingEnabled = true);
  set(Elastic = Pull::WhenScrollable);
  set(ScrollBarThickness = 12);
  set(Extent = Vector3{4, 1, 2});
  set(Tint = rgb(163, 162, 165));
  set(FieldOfView = 70);
  set(LightDirection = Vector3{-0.5, -1, 1});
  set(LightColor = Color(1, 1, 1));
  set(Speed = 1);
  set(Duration = 1);
  return initials;
}

Initials initialsOf(Kind kind) {
  Initials initials = commonInitials();
  const auto set = [&](const Setting& setting) { initials[static_cast<std::size_t>(setting.id)] = setting.value; };
  const bool takesInput = isButton(kind) || kind == Kind::TextBox;
  set(Name = std::string(toText(kind)));
  set(Active = takesInput || kind == Kind::ScrollingFrame);
  set(Selectable = takesInput);
  set(ClipsDescendants = kind == Kind::ScrollingFrame);
  if (kind == Kind::Lighting) {
    set(Tint = Color{1, 1, 1});
    set(LightDirection = Vector3{0.35, -0.6, 0.7});
    set(AmbientColor = Color{0.72, 0.72, 0.72});
    set(SkyColor = Color{0.55, 0.7, 0.9});
    set(FogColor = Color{0.86, 0.9, 0.97});
  }
  if (kind == Kind::Emitter) {
    set(Extent = Vector3{1, 1, 1});
    set(Rate = 20);
  }
  if (kind == Kind::SpotLight) set(Brightness = 1);
  return initials;
}

}  // namespace

std::string_view toText(Kind kind) { return KIND_NAMES.at(static_cast<std::size_t>(kind)); }

const Value& initialValue(AttributeId id, Kind kind) {
  static const auto ALL = [] {
    std::array<Initials, static_cast<std::size_t>(Kind::Count)> all;
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = initialsOf(static_cast<Kind>(i));
    return all;
  }();
  return ALL[static_cast<std::size_t>(kind)][static_cast<std::size_t>(id)];
}

struct ObjectRef::Pair : Cell {
  Pair(ObjectRef first, ObjectRef second) : a(std::move(first)), b(std::move(second)) { isPair = true; }
  const ObjectRef a, b;
};

ObjectRef ObjectRef::both(const ObjectRef& a, const ObjectRef& b) { return ObjectRef(new Pair(a, b)); }

void ObjectRef::freeBoth() const { delete static_cast<Pair*>(_cell); }

void ObjectRef::fillBoth(Object* object) const {
  static_cast<Pair*>(_cell)->a.fill(object);
  static_cast<Pair*>(_cell)->b.fill(object);
}

void ObjectRef::leave(const Object* object) const {
  if (get() != object) return;
  _cell->object = nullptr;
  if (!_cell->isPair) return;
  static_cast<Pair*>(_cell)->a.leave(object);
  static_cast<Pair*>(_cell)->b.leave(object);
}

Object* ObjectRef::operator->() const {
  if (Object* const object = get()) return object;
  throw Error("The object is gone, or was never made");
}

struct Object::Events {
  using Fired = Signal<Object&, const void*>;
  std::vector<std::pair<EventId, std::unique_ptr<Fired>>> signals;

  Fired* find(EventId event) const {
    for (const auto& [id, signal] : signals) {
      if (id == event) return signal.get();
    }
    return nullptr;
  }
};

Object::Object(Kind kind, Engine& engine)
    : _engine(engine), _self(ObjectRef::slot()), _initials(&initialValue(AttributeId{0}, kind)), _kind(kind) {
  _self.fill(this);
  engine.add(*this);
}

Object::~Object() { _self.fill(nullptr); }

Value Object::read(AttributeId id) const {
  switch (id) {
    case AttributeId::SizeOnScreen: _engine.layouter().update(*this); return placement.size;
    case AttributeId::PositionOnScreen: _engine.layouter().update(*this); return engine::positionOf(*this);
    case AttributeId::ContentSize: _engine.layouter().update(*this); return placement.contentSize;
    case AttributeId::WindowSize: _engine.layouter().update(*this); return placement.window;
    case AttributeId::CanvasExtent: _engine.layouter().update(*this); return placement.canvas;
    case AttributeId::ScrollVelocity: return _engine.scrolling().velocity(*this);
    case AttributeId::TextExtent:
    case AttributeId::TextFitsBox:
    case AttributeId::ShownText: return _engine.text().read(*this, id);
    case AttributeId::IsLoaded: return _engine.painter().isLoaded(*this);
    case AttributeId::IsFocused: return _engine.input().focusedBox().get() == this;
    default: return value(id);
  }
}

void Object::set(const Attributes& attributes) {
  for (const HandlerSetting& handler : attributes.handlers()) keep(connect(handler.id, handler.handler));
  setValues(attributes);
}

void Object::setValues(const Attributes& attributes, std::string_view name) {
  const auto isOfChange = [](const HandlerSetting& handler) { return handler.id < ATTRIBUTE_COUNT; };
  const bool isHeard = _events || (_handlers && std::any_of(_handlers->begin(), _handlers->end(), isOfChange));
  if (_attributes.isEmpty() && !isHeard && !_destroyed && !attributes.hasSources()) {
    _attributes.assign(attributes);  // new, and nobody listens: all at once
    if (!name.empty()) _name = std::string(name);
    _attributes.each([this](AttributeId id, const Value&) { valueStored(id); });
    return;
  }
  if (!name.empty() && !attributes.find(AttributeId::Name)) write(AttributeId::Name, std::string(name));
  attributes.each([this](AttributeId id, const Value& value) {
    const auto* const source = std::get_if<std::shared_ptr<ValueSource>>(&value);
    if (!source) return write(id, value);
    write(id, (*source)->current());
    listen((*source)->changed, [this, id, source = *source] { write(id, source->current()); });
  });
}

void Object::write(AttributeId id, Value&& value) {
  if (store(id, std::move(value)) && (_events || _handlers)) fireEvent(static_cast<EventId>(id), nullptr);
}

bool Object::store(AttributeId id, Value&& value) {
  if (_destroyed) return false;
  if (id == AttributeId::CanvasPosition) value = _engine.scrolling().cut(*this, std::get<Vector2>(value));
  if (this->value(id) == value) return false;
  if (id == AttributeId::Ref) emptyRef();
  _attributes.set(id, std::move(value));
  valueStored(id);
  return true;
}

void Object::valueStored(AttributeId id) {
  if (id == AttributeId::Ref) get(Ref).fill(this);
  _engine.layouter().attributeChanged(*this, id);
  _engine.painter().attributeChanged(*this, id);
  if (isText(_kind)) _engine.text().attributeChanged(*this, id);
}

Connection Object::connect(EventId event, Handler handler) {
  if (!_events) _events = std::make_unique<Events>();
  Events::Fired* signal = _events->find(event);
  if (!signal) signal = _events->signals.emplace_back(event, std::make_unique<Events::Fired>()).second.get();
  _engine.layouter().listenedTo(*this, event);
  return signal->connect([event, handler = std::move(handler)](Object& object, const void* packed) {
    object.call(event, handler, packed);
  });
}

void Object::setHandlers(const HandlerSettings* handlers) {
  _handlers = handlers && !handlers->empty() ? handlers : nullptr;
  if (!_handlers) return;
  for (const HandlerSetting& handler : *_handlers) _engine.layouter().listenedTo(*this, handler.id);
}

const Handler* Object::findHandler(EventId event) const {
  if (!_handlers) return nullptr;
  for (const HandlerSetting& setting : *_handlers) {
    if (setting.id == event) return &setting.handler;
  }
  return nullptr;
}

bool Object::hasListeners(EventId event) const {
  if (findHandler(event)) return true;
  const Events::Fired* const signal = _events ? _events->find(event) : nullptr;
  return signal && signal->size() > 0;
}

void Object::fireEvent(EventId event, const void* packed) {
  static const std::tuple<> NOTHING;
  if (!packed) packed = &NOTHING;
  if (const Handler* const found = findHandler(event)) {
    const Handler handler = *found;  // it may bring others in its place
    guarded([&] { call(event, handler, packed); });
  }
  if (const Events::Fired* const signal = _events ? _events->find(event) : nullptr) signal->fireGuarded(*this, packed);
}

void Object::call(EventId event, const Handler& handler, const void* packed) {
  inNameOf([&] { return eventName(event) + " of " + path(); }, [&] { handler(*this, packed); });
}

void Object::setParent(Object* parent) {
  if (_destroyed || parent == _parent) return;
  if (parent && (parent == this || (!_children.empty() && parent->isInside(*this))))
    throw Error("An object cannot stand inside itself");
  if (parent && parent->_destroyed) throw Error("The parent has been destroyed");

  Object* const previous = std::exchange(_parent, parent);
  if (previous) {
    previous->_children.erase(std::find(previous->_children.begin(), previous->_children.end(), this));
    _engine.layouter().childrenChanged(*previous);
  }
  if (parent) {
    constexpr std::size_t USUAL = 4;
    if (parent->_children.capacity() == 0) parent->_children.reserve(USUAL);
    parent->_children.push_back(this);
    _engine.layouter().childrenChanged(*parent);
  }
  _engine.layouter().parentChanged(*this);
  _engine.painter().invalidate();

  const bool live = parent && parent->_live;
  if (live != _live) attach(live);
  fire(ParentChanged, parent ? parent->_self : ObjectRef());
  if (previous) previous->fire(ChildRemoved, _self);
  if (parent) parent->fire(ChildAdded, _self);
}

void Object::sortChildren(const std::vector<Object*>& order) {
  if (order == _children) return;
  const std::unordered_set<const Object*> sorted(order.begin(), order.end());
  auto next = order.begin();
  for (Object*& child : _children) {
    if (sorted.contains(child) && next != order.end()) child = *next++;
  }
  _engine.layouter().childrenChanged(*this);
  _engine.painter().invalidate();
}

void Object::emptyRef() {
  if (const Value* const ref = _attributes.find(AttributeId::Ref)) std::get<ObjectRef>(*ref).leave(this);
}

void Object::attach(bool live) {
  if (live == _live) return;
  _live = live;
  if (live) {
    _engine.layouter().objectJoined(*this);
  } else {
    _engine.layouter().objectLeft(*this);
    _engine.input().objectLeft(*this);
  }
  live ? fire(Attached) : fire(Detached);
  for (std::size_t i = 0; i < _children.size();) {
    const Object* const child = _children[i];
    _children[i]->attach(_live);
    i = i < _children.size() && _children[i] == child ? i + 1 : 0;  // a handler may change them
  }
}

Object* Object::find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  const std::string_view name = path.substr(0, slash);
  for (Object* const child : _children) {
    if (child->peek(Name) != name) continue;
    return slash == std::string_view::npos ? child : child->find(path.substr(slash + 1));
  }
  return nullptr;
}

Promise<ObjectRef> Object::child(std::string name) {
  if (const Object* const found = find(name)) return Promise<ObjectRef>::resolve(found->ref());
  return Promise<ObjectRef>::create([&](const Resolver<ObjectRef>& resolver) {
    const auto waiting = std::make_shared<Connection>();
    *waiting = on(ChildAdded, [this, name, resolver, waiting](const ObjectRef&) {
      const Object* const found = find(name);
      if (!found) return;
      const Connection ended = std::move(*waiting);
      resolver.resolve(found->ref());
    });
  });
}

Object* Object::findBelow(std::string_view name) const {
  for (Object* const child : _children) {
    if (child->peek(Name) == name) return child;
    if (Object* const found = child->findBelow(name)) return found;
  }
  return nullptr;
}

Object* Object::above(std::string_view name) const {
  Object* object = _parent;
  while (object && object->peek(Name) != name) object = object->_parent;
  return object;
}

Object* Object::above(Kind kind) const {
  Object* object = _parent;
  while (object && object->_kind != kind) object = object->_parent;
  return object;
}

bool Object::isInside(const Object& other) const {
  const Object* object = _parent;
  while (object && object != &other) object = object->_parent;
  return object != nullptr;
}

bool Object::isLive() const { return _live; }

std::string Object::path() const {
  std::string path = get(Name);
  const auto isRoot = [](const Object& object) { return !object._parent && object._live; };
  for (const Object* object = _parent; object && !isRoot(*object); object = object->_parent) {
    path = object->get(Name) + "." + path;
  }
  return path;
}

// What stands here where `object` stands in `original`.
Object& Object::counterpart(const Object& original, const Object& object) {
  if (&object == &original) return *this;
  const std::vector<Object*>& siblings = object._parent->_children;
  const auto place = std::find(siblings.begin(), siblings.end(), &object) - siblings.begin();
  return *counterpart(original, *object._parent)._children[static_cast<std::size_t>(place)];
}

ObjectRef Object::clone() const {
  Object* const copy = new Object(_kind, _engine);
  copy->_name = _name;
  _attributes.each([copy](AttributeId id, const Value& value) {
    if (id != AttributeId::Ref) copy->write(id, value);
  });
  if (_kind == Kind::Solid) engine::setLook(*copy, engine::lookOf(*this));
  for (const Object* const child : _children) child->clone()->setParent(copy);
  _attributes.each([this, copy](AttributeId id, const Value& value) {
    const ObjectRef* const ref = std::get_if<ObjectRef>(&value);
    if (!ref || !*ref || id == AttributeId::Ref || !(*ref)->isInside(*this)) return;
    copy->write(id, copy->counterpart(*this, **ref)._self);
  });
  return copy->_self;
}

void Object::destroy() {
  while (!_destroyed && (_parent || !_children.empty())) {  // a handler may bring either back
    _children.empty() ? setParent(nullptr) : _children.front()->destroy();
  }
  if (_destroyed) return;  // before, or by one of its handlers
  _destroyed = true;
  _handlers = nullptr;
  endWork();
  if (_events) {
    for (const auto& [id, signal] : _events->signals) signal->disconnectAll();
  }
  _engine.selection().objectLeft(*this);
  _engine.bury(*this);
  emptyRef();
  _self.fill(nullptr);
}

ObjectRef create(Kind kind, const Attributes& attributes, const std::vector<ObjectRef>& children) {
  Object* const object = new Object(kind, engine::current());
  const ObjectRef ref = object->ref();
  object->set(attributes);
  for (const ObjectRef& child : children) {
    if (child) child->setParent(object);
  }
  return ref;
}
