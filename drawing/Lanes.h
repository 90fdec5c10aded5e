#pragma once

#include <array>
#include <cstdint>
#include <cstring>

namespace drawing {

// Two pixels at a time, a channel in each lane.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Lanes = std::uint16_t __attribute__((vector_size(16)));
constexpr int STEP = 2;

inline Bytes load(const std::uint32_t* from) {
  Bytes bytes;
  std::memcpy(&bytes, from, sizeof bytes);
  return bytes;
}
inline void store(std::uint32_t* to, Bytes bytes) { std::memcpy(to, &bytes, sizeof bytes); }

// Where a row ends with a single pixel.
inline Bytes loadLast(const std::uint32_t* from) {
  Bytes bytes = {};
  std::memcpy(&bytes, from, sizeof *from);
  return bytes;
}
inline void storeLast(std::uint32_t* to, Bytes bytes) { std::memcpy(to, &bytes, sizeof *to); }

inline Bytes both(std::uint32_t pixel) {
  const std::array<std::uint32_t, STEP> same = {pixel, pixel};
  return load(same.data());
}
inline Lanes widen(Bytes bytes) { return __builtin_convertvector(bytes, Lanes); }
inline Bytes narrow(Lanes lanes) { return __builtin_convertvector(lanes, Bytes); }

}  // namespace drawing
