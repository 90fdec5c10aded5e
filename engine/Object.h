#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "base/Pooled.h"
#include "engine/Attributes.h"
#include "engine/Owner.h"
#include "engine/layout/Placement.h"

enum class Kind : std::uint8_t {
  ScreenLayer,
  Frame,
  TextLabel,
  TextButton,
  ImageLabel,
  ImageButton,
  TextBox,
  ScrollingFrame,
  SceneView,
  Folder,
  Model,  // from here on the 3D scene
  Solid,
  Attachment,
  Mesh,
  Decal,
  Humanoid,
  Tool,
  Camera,
  Animation,
  Track,
  Lighting,   // of the world: sun, sky, fog, and what is done to the finished picture
  SpotLight,  // shines down from the solid that it stands in
  Emitter,    // lets out soft spots all over the solid that it stands in
  Accessory,  // worn on a figure
  Value,      // a number that belongs to what it stands in
  Count
};
std::string_view toText(Kind kind);

constexpr bool isBox(Kind kind) { return kind >= Kind::Frame && kind <= Kind::SceneView; }
constexpr bool isText(Kind kind) {
  return kind == Kind::TextLabel || kind == Kind::TextButton || kind == Kind::TextBox;
}
constexpr bool isImage(Kind kind) { return kind == Kind::ImageLabel || kind == Kind::ImageButton; }
constexpr bool isButton(Kind kind) { return kind == Kind::TextButton || kind == Kind::ImageButton; }

const Value& initialValue(AttributeId id, Kind kind);

// What a part of the engine keeps with an object: a text's lines, a scrolling frame's motion, a picture's state.
class ObjectPart {
 public:
  virtual ~ObjectPart() = default;
};

// One object of the engine's tree. A parent keeps its children; an object without a parent lives until it is destroyed
// or the engine ends.
class Object final : public Owner, public Pooled {
 public:
  Object(Kind kind, class Engine& engine);
  ~Object();

  Kind kind() const { return _kind; }
  ObjectRef ref() const { return _self; }
  Engine& engine() const { return _engine; }

  template <class T>
  T get(Attribute<T> attribute) const {
    return fromValue<T>(value(attribute.id));
  }
  template <class T>
  T get(Reading<T> reading) const {
    return fromValue<T>(read(reading.id));
  }
  const std::string& peek(Attribute<std::string> attribute) const {  // without a copy: until the next write
    return std::get<std::string>(value(attribute.id));
  }
  const Value& value(AttributeId id) const {
    if (const Value* own = _attributes.find(id)) return *own;
    return id == AttributeId::Name && _name ? *_name : _initials[static_cast<std::size_t>(id)];
  }
  Value read(AttributeId id) const;

  // Writing an equal value does nothing. Another one is stored, and `changed` fires inside the write.
  template <class... Settings>
  void set(Settings&&... settings) {
    (write(settings.id, std::move(settings.value)), ...);
  }
  void set(const Attributes& attributes);  // handlers connect first, for good; a ValueSource is followed
  void setValues(const Attributes& attributes, std::string_view name = {});  // without handlers; its name unless given
  void write(AttributeId id, Value&& value);
  void write(AttributeId id, const Value& value) { write(id, Value(value)); }
  bool store(AttributeId id, Value&& value);  // tells nobody: who changes several together does so afterwards
  void reset(AttributeId id) { write(id, _initials[static_cast<std::size_t>(id)]); }

  template <class... Args, class F>
  [[nodiscard]] Connection on(Event<Args...> event, F handler) {
    return connect(event.id, Event<Args...>::adapt(std::move(handler)));
  }
  [[nodiscard]] Connection connect(EventId event, Handler handler);
  template <class... Args>
  void fire(Event<Args...> event, const Args&... args) {  // listeners are guarded, one from another
    if (!_events && !_handlers) return;
    const std::tuple<const Args&...> packed(args...);
    fireEvent(event.id, &packed);
  }
  void call(EventId event, const Handler& handler, const void* packed);  // its error tells where it came from
  bool hasListeners(EventId event) const;
  // Whoever describes the object keeps these and replaces them as a whole. They come before those that are connected.
  void setHandlers(const HandlerSettings* handlers);

  Object* parent() const { return _parent; }
  const std::vector<Object*>& children() const { return _children; }
  void setParent(Object* parent);
  void sortChildren(const std::vector<Object*>& order);  // these take this order, in the places that they have together
  Object* find(std::string_view path) const;             // a child, or "A/B"
  Promise<ObjectRef> child(std::string name);            // waits without limit for one that is still to come
  Object* findBelow(std::string_view name) const;        // depth first, parents before children
  Object* above(std::string_view name) const;            // the nearest ancestor of that name
  Object* above(Kind kind) const;
  bool isInside(const Object& other) const;
  bool isLive() const;       // below one of the engine's roots
  std::string path() const;  // names joined with "."
  ObjectRef clone() const;   // deep, same order; no parent, no connections; what names an object below names its copy
  void destroy();            // twice is harmless; what is written afterwards is dropped

  // For the parts of the engine.
  Placement placement;
  engine::LayoutMemory layout;
  std::unique_ptr<ObjectPart> textPart, imagePart, scrollPart;

 private:
  friend class Engine;
  void fireEvent(EventId event, const void* packed);
  const Handler* findHandler(EventId event) const;
  void attach(bool live);
  void valueStored(AttributeId id);  // what follows from it, before anybody hears of it
  void emptyRef();
  Object& counterpart(const Object& original, const Object& object);

  struct Events;
  Engine& _engine;
  ObjectRef _self;
  Attributes _attributes;
  std::optional<Value> _name;  // given by its place in a description; its own attribute wins
  const Value* _initials;      // of its kind, by attribute
  std::unique_ptr<Events> _events;
  const HandlerSettings* _handlers = nullptr;
  Object* _parent = nullptr;
  std::vector<Object*> _children;
  std::size_t _number = 0;  // among the engine's objects
  Kind _kind;
  bool _live = false;
  bool _destroyed = false;
};

// Handlers connect first, then attributes are written in their order, then the children join.
ObjectRef create(Kind kind, const Attributes& attributes = {}, const std::vector<ObjectRef>& children = {});
