#pragma once

#include <memory>
#include <typeindex>

namespace engine {

// The engine's own T: made on first use and gone with the engine. For what a program reads or makes once a run; nothing
// survives in a global.
template <class T>
T& local();

std::shared_ptr<void>& localSlot(std::type_index type);

template <class T>
T& local() {
  std::shared_ptr<void>& slot = localSlot(typeid(T));
  if (!slot) {
    auto made = std::make_shared<T>();  // its constructor may ask for other locals
    localSlot(typeid(T)) = made;
    return *made;
  }
  return *static_cast<T*>(slot.get());
}

}  // namespace engine
