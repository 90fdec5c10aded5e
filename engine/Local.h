#pragma once

#include <memory>

namespace engine {

// The engine's own T: made on first use and gone with the engine. For what a program reads or makes once a run; nothing
// survives in a global.
template <class T>
T& local();

std::shared_ptr<void>& localSlot(const void* type);

template <class T>
inline constexpr char TYPE_MARK = 0;  // its address stands for the type

template <class T>
T& local() {
  std::shared_ptr<void>& slot = localSlot(&TYPE_MARK<T>);
  if (!slot) {
    auto made = std::make_shared<T>();  // its constructor may ask for other locals
    localSlot(&TYPE_MARK<T>) = made;
    return *made;
  }
  return *static_cast<T*>(slot.get());
}

}  // namespace engine
