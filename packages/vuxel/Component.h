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

struct ComponentDescription : Description {
  using Create = std::unique_ptr<class ComponentBase> (*)();
  explicit ComponentDescription(Create maker)
      : Description(Type::Component, reinterpret_cast<std::uintptr_t>(maker)), create(maker) {}
  const Create create;
};

// What every component has. Whatever it runs, listens to or delays ends with it (engine/Owner.h); so does a coroutine
// that is its member.
class ComponentBase : public Owner, public Pooled, private kelta::Reader {
 public:
  virtual ~ComponentBase() = default;

  template <class T>
  const T* findContext() const {  // from the nearest provider; null without one
    return static_cast<const T*>(findValue(contextId<T>()));
  }
  template <class T>
  const T& context() const {  // throws without one
    const T* const value = findContext<T>();
    if (!value) throwNoContext(typeid(T).name());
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
  void stateSet();
  void readStore(const std::function<void(const kelta::State&)>& read);

 private:
  friend class Runtime;
  virtual void begin(const Description& element) = 0;
  // Takes what its element, the store and itself have made of it; false: there is nothing new to render.
  virtual bool take(const Description& previous, const Description& element, bool hasStoreChanged, bool mustRender) = 0;
  virtual Element draw() = 0;
  virtual void updated() = 0;

  const void* findValue(std::uintptr_t id) const;
  [[noreturn]] static void throwNoContext(const char* type);
  void stateChanged() final;
  void end() {
    endWork();
    forget();
  }

  Instance* _instance = nullptr;
};

struct NoState {
  bool operator==(const NoState&) const = default;
};

template <class P>
struct PropsDescription final : ComponentDescription {
  using MapState = void (*)(const kelta::State&, P&);
  PropsDescription(Create maker, MapState map, P given)
      : ComponentDescription(maker), mapState(map), props(std::move(given)) {}
  const MapState mapState;  // null: reads no store
  const P props;
};

// A piece of the picture with props, state and a life of its own. It renders again when its props or its state differ.
template <class P, class S = NoState>
class Component : public ComponentBase {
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
  using Described = PropsDescription<P>;
  struct Drawn {
    P props;
    S state;
  };

  P read(const Described& element) {
    P next = element.props;
    if (element.mapState) readStore([&](const kelta::State& store) { element.mapState(store, next); });
    return next;
  }
  void begin(const Description& element) final { props = read(static_cast<const Described&>(element)); }
  bool take(const Description& previous, const Description& element, bool hasStoreChanged, bool mustRender) final {
    const auto& described = static_cast<const Described&>(element);
    const bool isAsked = &previous != &element && !(static_cast<const Described&>(previous).props == described.props);
    P next = isAsked || hasStoreChanged ? read(described) : props;
    if (!mustRender && next == props && state == _drawnState) return false;
    willUpdate(next);
    _previous = std::make_unique<Drawn>(Drawn{std::exchange(props, std::move(next)), _drawnState});
    return true;
  }
  Element draw() final {
    _drawnState = state;
    return render();
  }
  void updated() final {
    if (const auto previous = std::exchange(_previous, nullptr)) didUpdate(previous->props, previous->state);
  }

  [[no_unique_address]] S _drawnState;
  std::unique_ptr<Drawn> _previous;  // until didUpdate
};

// An element of the component C.
template <class C>
Element make(typename C::Props props) {
  using Props = typename C::Props;
  constexpr auto CREATE = [] { return std::unique_ptr<ComponentBase>(new C); };
  constexpr typename PropsDescription<Props>::MapState MAP = &C::mapState;
  constexpr bool READS_STORE = MAP != &C::Component::mapState;
  return Element(new PropsDescription<Props>(CREATE, READS_STORE ? MAP : nullptr, std::move(props)));
}

// For plain functions that are used while rendering.
template <class T>
const T& context() {
  return ComponentBase::rendering().context<T>();
}

}  // namespace vuxel
