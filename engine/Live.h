#pragma once

#include <utility>

#include "base/Signal.h"

// A value of the device or the host that changes while the program runs.
template <class T>
class Live {
 public:
  explicit Live(T value) : _value(std::move(value)) {}
  const T& get() const { return _value; }
  void set(T value) {
    if (value == _value) return;
    _value = std::move(value);
    changed.fireGuarded();
  }
  Signal<> changed;  // one for life

 private:
  T _value;
};
