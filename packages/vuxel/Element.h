#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "base/Pooled.h"
#include "engine/Object.h"

namespace vuxel {

struct Description;

// What shall be shown: immutable and cheap to copy. Equals only its own copies. It stays on the thread that made it.
class Element {
 public:
  Element() = default;
  explicit Element(const Description* made);  // a new one, which goes with its last element
  Element(const Element& other) noexcept;
  Element(Element&& other) noexcept : _description(std::exchange(other._description, nullptr)) {}
  Element& operator=(Element other) noexcept {
    std::swap(_description, other._description);
    return *this;
  }
  ~Element();
  explicit operator bool() const { return _description != nullptr; }
  const Description& operator*() const { return *_description; }
  const Description* operator->() const { return _description; }
  bool operator==(const Element&) const = default;

 private:
  const Description* _description = nullptr;
};

inline const Element nothing{};  // draws nothing, takes no room

struct Child {
  std::string key;
  Element element;
  bool operator==(const Child&) const = default;
};
using Children = std::vector<Child, PoolAllocator<Child>>;  // of two with one key the later counts; in the order in
                                                            // which they shall stand

// An engine object of one kind: `TextLabel({Text = "Hi"}, children)` describes it, `create(TextLabel, {Text = "Hi"})`
// makes one.
struct ObjectKind {
  Kind kind;
  Element operator()(Attributes attributes = {}, Children children = {}) const;
  constexpr operator Kind() const { return kind; }  // NOLINT
};
inline constexpr ObjectKind ScreenLayer{Kind::ScreenLayer}, Frame{Kind::Frame}, TextLabel{Kind::TextLabel},
    TextButton{Kind::TextButton}, ImageLabel{Kind::ImageLabel}, ImageButton{Kind::ImageButton}, TextBox{Kind::TextBox},
    ScrollingFrame{Kind::ScrollingFrame}, SceneView{Kind::SceneView};

// Frames whose children stand side by side, and one below the other. Unless it is given a `Size`, a row is as large as
// its content, a column as high as that and as wide as its parent.
Element Row(const Attributes& attributes = {}, Children children = {});
Element Column(const Attributes& attributes = {}, Children children = {});

Element Fragment(Children children);  // several elements without an object of their own
// Inside another object, one that stands already, with this place's providers.
Element Portal(ObjectRef parent, Children children);

template <class T>
Element Provide(T value, Children children);  // T for everything below, until a nearer one

// What stands behind an element. For the runtime.
struct Description : Pooled {
  enum class Type : std::uint8_t { Object, Component, Fragment, Portal, Provider };

  Description(Type what, std::uintptr_t which, Children&& below = {})
      : type(what), identity(which), children(std::move(below)) {}
  Description(const Description&) = delete;
  Description& operator=(const Description&) = delete;
  virtual ~Description() = default;

  const Type type;
  const std::uintptr_t identity;  // of two descriptions of one thing
  const Children children;

 private:
  friend class Element;
  mutable unsigned _elements = 0;
};

inline Element::Element(const Description* made) : _description(made) { ++made->_elements; }
inline Element::Element(const Element& other) noexcept : _description(other._description) {
  if (_description) ++_description->_elements;
}
inline Element::~Element() {
  if (_description && --_description->_elements == 0) delete _description;
}

struct ObjectDescription final : Description {
  ObjectDescription(Kind what, Attributes&& values, Children&& below)
      : Description(Type::Object, static_cast<std::uintptr_t>(what), std::move(below)),
        kind(what),
        attributes(std::move(values)) {}
  const Kind kind;
  const Attributes attributes;
};

struct PortalDescription final : Description {
  PortalDescription(ObjectRef above, Children below)
      : Description(Type::Portal, 0, std::move(below)), parent(std::move(above)) {}
  const ObjectRef parent;
};

struct ProviderDescription : Description {
  ProviderDescription(std::uintptr_t id, Children below) : Description(Type::Provider, id, std::move(below)) {}
  virtual const void* value() const = 0;
  virtual bool isSame(const ProviderDescription& other) const = 0;
};

template <class T>
std::uintptr_t contextId() {
  static constexpr char ID = 0;
  return reinterpret_cast<std::uintptr_t>(&ID);
}

template <class T>
Element Provide(T value, Children children) {
  struct Provided final : ProviderDescription {
    Provided(T given, Children below) : ProviderDescription(contextId<T>(), std::move(below)), kept(std::move(given)) {}
    const void* value() const override { return &kept; }
    bool isSame(const ProviderDescription& other) const override {
      if constexpr (requires(const T& a) { a == a; }) {
        return kept == static_cast<const Provided&>(other).kept;
      } else {
        return false;
      }
    }
    const T kept;
  };
  return Element(new Provided(std::move(value), std::move(children)));
}

}  // namespace vuxel
