#pragma once

#include <cstddef>

namespace immo {

// Hears what is read of maps while it listens. So a store knows which entries a component depends on.
class Reads {
 public:
  virtual void entry(const void* map, std::size_t keyHash) = 0;
  virtual void whole(const void* map) = 0;

  static constinit inline thread_local Reads* listening = nullptr;

 protected:
  ~Reads() = default;
};

}  // namespace immo
