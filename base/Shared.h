#pragma once

#include <memory>
#include <type_traits>
#include <utility>

// An immutable record. The same pointer means "unchanged".
template <class T>
using Shared = std::shared_ptr<const T>;

// A new record, equal to no earlier one.
template <class T>
Shared<std::decay_t<T>> share(T&& value) {
  return std::make_shared<std::decay_t<T>>(std::forward<T>(value));
}
