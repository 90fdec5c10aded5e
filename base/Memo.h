#pragma once

#include <functional>
#include <optional>
#include <tuple>

template <class Signature>
class Memo;

// Computes again only when an argument is another one (`==`) than in the last call. Records compare by pointer; NaN
// always misses.
template <class R, class... Args>
class Memo<R(Args...)> {
 public:
  explicit Memo(std::function<R(const Args&...)> compute) : _compute(std::move(compute)) {}

  const R& operator()(const Args&... args) {
    if (!_last || _last->first != std::tie(args...)) {
      R result = _compute(args...);
      _last.emplace(std::tuple<Args...>(args...), std::move(result));
    }
    return _last->second;
  }

 private:
  std::function<R(const Args&...)> _compute;
  std::optional<std::pair<std::tuple<Args...>, R>> _last;
};
