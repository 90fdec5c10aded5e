#pragma once

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <functional>
#include <iterator>
#include <vector>

// Stable, and safe with any `before`, also one that is no order: every item comes out once.
template <class T, class Before>
std::vector<T> sorted(std::vector<T> items, Before before) {
  std::vector<T> merged;
  merged.reserve(items.size());
  for (std::size_t run = 1; run < items.size(); run *= 2) {
    merged.clear();
    for (std::size_t from = 0; from < items.size(); from += 2 * run) {
      const auto at = [&](std::size_t index) {
        return std::make_move_iterator(items.begin() + static_cast<std::ptrdiff_t>(std::min(index, items.size())));
      };
      std::merge(at(from), at(from + run), at(from + run), at(from + 2 * run), std::back_inserter(merged),
                 [&before](const T& a, const T& b) { return before(a, b); });
    }
    items.swap(merged);
  }
  return items;
}

// Those of `now` that were there `before`, by their `id`, stand in the same order, and the others follow them. So what
// somebody is about to tap stays where it is.
template <class T, class Id = std::identity>
std::vector<T> keptInOrder(std::vector<T> now, const std::vector<T>& before, Id id = {}) {
  auto next = now.begin();
  for (const T& one : before) {
    const auto found = std::ranges::find(next, now.end(), std::invoke(id, one), id);
    if (found != now.end()) std::rotate(next++, found, found + 1);
  }
  return now;
}

inline long floorIndex(double value, long lowest, long highest) {  // floor, then clamp; NaN and infinity give `lowest`
  if (!std::isfinite(value) || value < static_cast<double>(lowest)) return lowest;
  return value >= static_cast<double>(highest) ? highest : static_cast<long>(std::floor(value));
}
