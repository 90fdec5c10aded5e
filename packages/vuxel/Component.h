#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/Owner.h"
#include "packages/kelta/Readers.h"
#include "packages/kelta/Store.h"
#include "packages/vuxel/Element.h"

namespace vuxel {

class Runtime;
struct Instance;
template <class P, class S>
struct ElementOf;

// What every component has. Whatever it runs, listens to or delays ends with it (engine/Owner.h); so does a coroutine
// that is its member.
class ComponentBase : public Owner, public Pooled {
 public:
  ~ComponentBase() override = default;

  template <class T>
  const T* findContext() const {  // from the nearest provider; null without one
    return static_cast<const T*>(findValue(contextId<T>()));
  }
  template <class T>
  const T& context() const {  // throws without one
    const T* const value = findContext<T>();
    if (!value) throwNoContext(typeid(T));
    return *value;
  }
  template <class T>
  T& service() const {
    return *context<T*>();
  }

  template <kelta::IsAction Action>
  void dispatch(const Action& action) const {
    service<kelta::Store>().dispatch(action);
  }
  template <class... Args, std::invocable<kelta::Store&, Args...> Thunk>
  auto dispatch(Thunk thunk, Args&&... args) const {  // thunk(store, args...)
    return thunk(service<kelta::Store>(), std::forward<Args>(args)...);
  }

  static const ComponentBase& rendering();  // throws unless one renders
  void renderAgain();                       // before the frame is drawn, though neither props nor state differ

 protected:
  virtual void init() {}
  virtual Element render() = 0;
  virtual void didMount() {}
  virtual void willUnmount() {}

  bool isGone() const;

 private:
  friend class Runtime;
  template <class, class>
  friend class Component;
  template <class, class>
  friend struct ElementOf;

  struct StoreReader final : kelta::Reader {
    explicit StoreReader(ComponentBase& owner) : component(owner) {}
    ~StoreReader() = default;
    void stateChanged() override;
    using kelta::Reader::forget;
    ComponentBase& component;
  };

  void stateSet();
  void readStore(const std::function<void(const kelta::State&)>& read);
  const void* findValue(std::uintptr_t id) const;
  [[noreturn]] void throwNoContext(const std::type_info& type) const;
  void end();

  Instance* _instance = nullptr;
  StoreReader _storeReader{*this};
};

struct NoState {
  bool operator==(const NoState&) const = default;
};

// A piece of the picture with props, state and a life of its own. It renders again when its props or its state differ.
template <class P, class S = NoState>
class Component : public ComponentBase {
  static_assert(
      std::equality_comparable<P> && std::equality_comparable<S>,
      "Props and state are compared: give them `bool operator==(const X&) const = default;`, and their members "
      "one that works");

 public:
  using Props = P;
  static void mapState(const kelta::State&, Props&) {}  // redeclared by components that read the store

 protected:
  Props props;  // replaced between willUpdate and render
  S state;      // changed by setState only

  template <class F>
  void setState(F change) {  // change(S&), at once; the render follows before the frame is drawn
    if (isGone()) return;
    change(state);
    stateSet();
  }
  template <class T, class Value>
  void setState(T S::*field, Value&& value) {  // setState(&PageState::isOpen, true)
    setState([&](S& now) { now.*field = std::forward<Value>(value); });
  }
  virtual void willUpdate(const Props& /*next*/) {}
  virtual void didUpdate(const Props& /*previous*/, const S& /*previousState*/) {}

 private:
  friend struct ElementOf<P, S>;
  struct Drawn {
    P props;
    S state;
  };
  [[no_unique_address]] S _drawnState;
  std::unique_ptr<Drawn> _previous;  // until didUpdate
};

// What the runtime asks of a component. It stands here, so that the component's own class has these names for itself.
struct ComponentDescription : Description {
  using Create = std::unique_ptr<ComponentBase> (*)();
  explicit ComponentDescription(Create maker)
      : Description(Type::Component, reinterpret_cast<std::uintptr_t>(maker)), create(maker) {}
  const Create create;

  virtual void giveProps(ComponentBase& component) const = 0;
  // The component takes what its element, the store and itself have made of it; false: there is nothing new to render.
  virtual bool update(ComponentBase& component, const Description& previous, bool hasStoreChanged,
                      bool mustRender) const = 0;
  virtual Element render(ComponentBase& component) const = 0;
  virtual void tellUpdated(ComponentBase& component) const = 0;
};

template <class P, class S>
struct ElementOf final : ComponentDescription {
  using MapState = void (*)(const kelta::State&, P&);
  ElementOf(Create maker, MapState map, P&& given)
      : ComponentDescription(maker), mapState(map), props(std::move(given)) {}
  const MapState mapState;  // null: reads no store
  const P props;

 private:
  using Made = Component<P, S>;

  P propsFor(Made& made) const {
    P next = props;
    if (mapState) made.readStore([&](const kelta::State& store) { mapState(store, next); });
    return next;
  }
  void giveProps(ComponentBase& component) const override {
    auto& made = static_cast<Made&>(component);
    made.props = propsFor(made);
  }
  bool update(ComponentBase& component, const Description& previous, bool hasStoreChanged,
              bool mustRender) const override {
    auto& made = static_cast<Made&>(component);
    const bool isAsked = &previous != this && !(static_cast<const ElementOf&>(previous).props == props);
    P next = isAsked || hasStoreChanged ? propsFor(made) : made.props;
    if (!mustRender && next == made.props && made.state == made._drawnState) return false;
    made.willUpdate(next);
    made._previous = std::make_unique<typename Made::Drawn>(
        typename Made::Drawn{std::exchange(made.props, std::move(next)), made._drawnState});
    return true;
  }
  Element render(ComponentBase& component) const override {
    auto& made = static_cast<Made&>(component);
    made._drawnState = made.state;
    return component.render();
  }
  void tellUpdated(ComponentBase& component) const override {
    auto& made = static_cast<Made&>(component);
    if (const auto previous = std::exchange(made._previous, nullptr)) made.didUpdate(previous->props, previous->state);
  }
};

template <class C, class P, class S>
Element makeElement(P&& props, const Component<P, S>*) {
  constexpr auto CREATE = [] { return std::unique_ptr<ComponentBase>(new C); };
  constexpr typename ElementOf<P, S>::MapState MAP = &C::mapState;
  constexpr bool READS_STORE = MAP != &Component<P, S>::mapState;
  return Element(new ElementOf<P, S>(CREATE, READS_STORE ? MAP : nullptr, std::move(props)));
}

// An element of the component C: make<FriendTile>({.userId = id}). A pointer, and not a function, so that the compiler
// names a prop that does not fit.
template <class C>
inline constexpr Element (*make)(typename C::Props) =
    [](typename C::Props props) { return makeElement<C>(std::move(props), static_cast<const C*>(nullptr)); };

// For plain functions that are used while rendering.
template <class T>
const T& context() {
  return ComponentBase::rendering().context<T>();
}

}  // namespace vuxel
