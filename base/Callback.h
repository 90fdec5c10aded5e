#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "base/Pooled.h"

template <class Signature>
class Callback;

// A function that equals only its own copies, so that props which hold one can be compared. Empty: a call does nothing
// and gives R().
template <class R, class... Args>
class Callback<R(Args...)> {
 public:
  Callback() = default;
  template <class F>
  requires(!std::is_same_v<std::decay_t<F>, Callback> && std::is_invocable_r_v<R, F&, Args...>) Callback(F function)
      : _function(std::allocate_shared<std::function<R(Args...)>>(PoolAllocator<char>(), std::move(function))) {
  }  // NOLINT

  R operator()(Args... args) const {
    if (!_function) return R();
    const auto function = _function;  // the call may replace the callback that it came from
    return (*function)(std::forward<Args>(args)...);
  }
  explicit operator bool() const { return _function != nullptr; }
  bool operator==(const Callback&) const = default;

 private:
  std::shared_ptr<std::function<R(Args...)>> _function;
};
