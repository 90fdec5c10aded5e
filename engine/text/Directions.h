#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// How deep each character lies in text that changes its direction: an odd one runs from right to left.
std::vector<std::uint8_t> directionLevels(std::u32string_view characters);

// From left to right: which of them stands where, once they share a line.
std::vector<std::size_t> visualOrder(const std::vector<std::uint8_t>& levels);

}  // namespace engine
