#pragma once

#include <memory>
#include <optional>

#include "packages/kelta/Slice.h"

namespace kelta {

// One moment of a store; cheap to copy. Asked for a slice, it answers in every program that mounts it.
class State {
 public:
  State() = default;  // of no store

  template <class T>
  const T& operator[](const Slice<T>& slice) const& {  // throws for a slice that the program does not mount
    return *static_cast<const T*>(get(slice));
  }
  template <class T>
  T operator[](const Slice<T>& slice) const&& {  // a copy: this moment may be over
    return *static_cast<const T*>(get(slice));
  }
  template <class T>
  const T* find(const Slice<T>& slice) const& {  // null then
    return static_cast<const T*>(lookUp(slice));
  }
  template <class T>
  std::optional<T> find(const Slice<T>& slice) const&& {
    const T* const value = find(slice);
    return value ? std::optional<T>(*value) : std::nullopt;
  }
  bool operator==(const State& other) const;

 private:
  friend class Store;
  friend class Readers;
  struct Moment;
  explicit State(std::shared_ptr<const Moment> moment) : _moment(std::move(moment)) {}
  const void* get(const AnySlice& slice) const;
  const void* lookUp(const AnySlice& slice) const;

  std::shared_ptr<const Moment> _moment;
};

}  // namespace kelta
