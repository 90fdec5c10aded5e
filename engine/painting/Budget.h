#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

namespace engine {

// Says what to forget when more is kept than there is room for: what has not been used for the longest time.
class Budget {
 public:
  explicit Budget(std::size_t most) : _most(most) {}

  void add(std::size_t bytes) { _bytes += bytes; }
  void remove(std::size_t bytes) { _bytes -= bytes; }

  // The frame such that what was last used in it or earlier shall go; none while there is room. `listAges` gives all
  // that is kept: the frame of its last use, and its bytes.
  using Ages = std::vector<std::pair<std::uint64_t, std::size_t>>;
  template <class ListAges>
  std::optional<std::uint64_t> lastToForget(ListAges listAges) const {
    if (_bytes <= _most) return std::nullopt;
    Ages ages = listAges();
    std::ranges::sort(ages);
    std::optional<std::uint64_t> last;
    std::size_t rest = _bytes;
    for (const auto& [lastUse, bytes] : ages) {
      if (rest <= _most / 4 * 3) break;  // the next picture shall find room too
      rest -= bytes;
      last = lastUse;
    }
    return last;
  }

 private:
  std::size_t _most;
  std::size_t _bytes = 0;
};

}  // namespace engine
