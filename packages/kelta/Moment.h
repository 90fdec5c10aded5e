#pragma once

#include <vector>

#include "packages/kelta/State.h"

namespace kelta {

// Which slices a store mounts, and where.
struct Plan {
  static constexpr std::size_t NONE = ~std::size_t{0};
  std::vector<const AnySlice*> slices;
  std::vector<std::size_t> slots;  // by the slice's number

  std::size_t slotOf(const AnySlice& slice) const { return slice.number < slots.size() ? slots[slice.number] : NONE; }
};

struct State::Moment {
  std::shared_ptr<const Plan> plan;
  std::vector<AnySlice::Value> values;
};

}  // namespace kelta
