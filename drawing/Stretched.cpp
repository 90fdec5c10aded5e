/*
 * Resamples a part of a bitmap to a new width and height, one row at a time. `mix` turns an index
 * on either axis into source pixels and their weights. The constructor does this once for the
 * columns and picks the cheapest way to apply them, while `row` does it for the row it is asked
 * for. `row` then gets source rows, already stretched, from `across` and blends them. The pointer
 * it gives may lead into the bitmap or into a buffer that later calls overwrite.
 */
#include "drawing/Stretched.h"

#include <algorithm>
#include <cmath>

#include "base/Sorted.h"
#include "drawing/Lanes.h"

namespace drawing {

namespace {

// A channel's weighted sum is at most 255 * 256 = 65280, or 65408 with the half added for
// rounding. It fits into 16 bits as long as the weights make up exactly 256.
constexpr int WHOLE = 256;  // of together a pixel's weights

using Channels = std::uint16_t __attribute__((vector_size(8)));  // of one pixel
using Channel = std::uint8_t __attribute__((vector_size(4)));

Channels channelsOf(std::uint32_t pixel) {
  Channel bytes;
  std::memcpy(&bytes, &pixel, sizeof bytes);
  return __builtin_convertvector(bytes, Channels);
}
std::uint32_t mixed(Channels sum) {
  // The added half rounds to the nearest value, and a lone pixel with weight 256 comes back
  // unchanged.
  const Channel bytes = __builtin_convertvector((sum + WHOLE / 2) >> 8, Channel);
  std::uint32_t pixel = 0;
  std::memcpy(&pixel, &bytes, sizeof bytes);
  return pixel;
}

void mixRows(const std::uint32_t* a, const std::uint32_t* b, int weightOfB, int count, std::uint32_t* result) {
  const auto weightA = static_cast<std::uint16_t>(WHOLE - weightOfB);
  const auto weightB = static_cast<std::uint16_t>(weightOfB);
  const auto mix = [&](Bytes x, Bytes y) { return narrow((widen(x) * weightA + widen(y) * weightB + WHOLE / 2) >> 8); };
  int x = 0;
  for (; x + STEP <= count; x += STEP) store(result + x, mix(load(a + x), load(b + x)));
  if (x < count) storeLast(result + x, mix(loadLast(a + x), loadLast(b + x)));
}

}  // namespace

Stretched::Stretched(const Bitmap& bitmap, const Stretch& across, const Stretch& down, int first, int count)
    : _bitmap(bitmap), _down(down), _count(count) {
  prepareColumns(across, first);
}

void Stretched::mix(const Stretch& stretch, int limit, int index, Mix& result) {
  const double step = (stretch.to - stretch.from) / stretch.length;
  const auto [low, high] = std::minmax(stretch.from, stretch.to);
  // The first and the last pixel that the part touches, within the bitmap: 0.5 to 3 gives 0 and 2.
  // Both cases below stay between them, which keeps the part's neighbours out of its edges.
  const auto lowest = static_cast<int>(floorIndex(low, 0, limit - 1));
  const auto highest = static_cast<int>(floorIndex(std::ceil(high) - 1, lowest, limit - 1));
  result.weights.clear();
  if (std::abs(step) <= 1) {
    // The halves turn pixel edges into centres. Two pixels enlarged to four have a step of 0.5:
    // index 1 lies at 0.75 - 0.5 = 0.25, so pixel 0 gets 192 and pixel 1 gets 64. Index 0 would
    // lie at -0.25 and is held at 0.
    const double middle = std::clamp<double>(stretch.from + (index + 0.5) * step - 0.5, lowest, highest);
    result.first = static_cast<int>(floorIndex(middle, lowest, highest));
    const auto part = static_cast<std::uint16_t>(std::lround((middle - result.first) * WHOLE));
    // A middle just short of the next pixel, such as 0.999, rounds to 256, and then that next
    // pixel counts alone.
    if (part == WHOLE) ++result.first;
    result.weights = {WHOLE};
    if (part > 0 && part < WHOLE) result.weights = {static_cast<std::uint16_t>(WHOLE - part), part};
    return;
  }
  const double edge = stretch.from + index * step;
  const double from = std::max<double>(std::min(edge, edge + step), lowest);
  const double to = std::min<double>(std::max(edge, edge + step), highest + 1);
  result.first = static_cast<int>(floorIndex(from, lowest, highest));
  int given = 0;
  for (int pixel = result.first; given < WHOLE; ++pixel) {
    const bool isLast = pixel >= highest || pixel + 1 >= to;
    // Rounds the running total and not each share, so the weights add up to 256 however many there
    // are. With three pixels reduced to two, index 0 covers 0 to 1.5: the total goes to 171, then
    // 256, and the weights are 171 and 85.
    const int until = isLast ? WHOLE : static_cast<int>(std::lround((pixel + 1 - from) / (to - from) * WHOLE));
    result.weights.push_back(static_cast<std::uint16_t>(until - given));
    given = until;
  }
}

void Stretched::prepareColumns(const Stretch& across, int first) {
  const auto add = [&](int x, Mix made = {}) {
    mix(across, _bitmap.width, x, made);
    _columns.push_back({made.first, static_cast<int>(made.weights.size()), _weights.size()});
    _weights.insert(_weights.end(), made.weights.begin(), made.weights.end());
  };
  const bool isSameSize = across.to - across.from == across.length && across.from == std::floor(across.from);
  // The range has to lie inside the bitmap because `across` will point straight into its row. One
  // column is then enough, as the others follow it pixel by pixel.
  if (isSameSize && across.from + first >= 0 && across.from + first + _count <= _bitmap.width) {
    _way = Way::Plain;
    return add(first);
  }
  for (int x = first; x < first + _count; ++x) add(x);
  const Column& start = _columns.front();
  // Whether each column starts `step` pixels after the one before it, with the same weights.
  // Comparing the first weight is enough for one or two of them, since the second is what remains
  // of 256.
  const auto isEach = [&](int step) {
    int next = start.first - step;
    return std::ranges::all_of(_columns, [&](const Column& column) {
      next += step;
      return column.first == next && column.count == start.count && _weights[column.weights] == _weights[start.weights];
    });
  };
  if (start.count == 1 && isEach(0)) {
    _way = Way::Even;
  } else if (start.count <= 2 && isEach(1)) {
    _way = start.count == 1 ? Way::Plain : Way::Gliding;
  }
}

const std::uint32_t* Stretched::across(int row) {
  const std::uint32_t* const source = _bitmap.row(row);
  if (_way == Way::Plain) return source + _columns.front().first;
  // Neighbouring rows land in different slots, so `row` can hold one while it fetches the other.
  // The bitmap must not change in the meantime, or a kept row would be out of date.
  Kept& kept = _kept[static_cast<std::size_t>(row) % _kept.size()];
  if (std::exchange(kept.row, row) == row) return kept.pixels.data();
  kept.pixels.resize(static_cast<std::size_t>(_count));
  if (_way == Way::Gliding) {
    const std::uint32_t* const from = source + _columns.front().first;
    // Every new pixel is the same blend of a pixel and its right neighbour, so the row is mixed
    // with itself, shifted by one.
    mixRows(from, from + 1, _weights[1], _count, kept.pixels.data());
    return kept.pixels.data();
  }
  if (_way == Way::Even) {
    std::ranges::fill(kept.pixels, source[_columns.front().first]);
    return kept.pixels.data();
  }
  std::uint32_t* result = kept.pixels.data();
  for (const Column& column : _columns) {
    const std::uint32_t* const from = source + column.first;
    const std::uint16_t* const weights = _weights.data() + column.weights;
    Channels sum = channelsOf(from[0]) * weights[0];
    for (int i = 1; i < column.count; ++i) sum += channelsOf(from[i]) * weights[i];
    *result++ = mixed(sum);
  }
  return kept.pixels.data();
}

const std::uint32_t* Stretched::row(int y) {
  mix(_down, _bitmap.height, y, _rows);
  if (_rows.weights.size() == 1) return across(_rows.first);
  _result.resize(static_cast<std::size_t>(_count));
  if (_rows.weights.size() == 2) {
    const std::uint32_t* const upper = across(_rows.first);
    mixRows(upper, across(_rows.first + 1), _rows.weights[1], _count, _result.data());
    return _result.data();
  }
  _sums.assign(static_cast<std::size_t>(_count), Channels{});
  for (std::size_t i = 0; i < _rows.weights.size(); ++i) {
    // Added up before the next `across`, because from the third row on a slot is used again.
    const std::uint32_t* const pixels = across(_rows.first + static_cast<int>(i));
    for (std::size_t x = 0; x < _sums.size(); ++x) _sums[x] += channelsOf(pixels[x]) * _rows.weights[i];
  }
  std::ranges::transform(_sums, _result.begin(), mixed);
  return _result.data();
}

Bitmap stretched(const Bitmap& bitmap, const Stretch& across, const Stretch& down) {
  Bitmap result(across.length, down.length);
  Stretched rows(bitmap, across, down, 0, result.width);
  // Copied at once, as the next call may reuse the memory.
  for (int y = 0; y < result.height; ++y) std::copy_n(rows.row(y), result.width, result.row(y));
  return result;
}

}  // namespace drawing
