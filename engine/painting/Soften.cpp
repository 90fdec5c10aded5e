#include "engine/painting/Soften.h"

#include <algorithm>
#include <cmath>

#pragma clang diagnostic ignored "-Wpsabi"
#pragma STDC FP_CONTRACT OFF

namespace engine {

namespace {

using Sums = std::int32_t __attribute__((vector_size(16)));
using Means = float __attribute__((vector_size(16)));

// Each pixel becomes the mean of those around it in its row, and rows become columns.
void softenRow(const drawing::Bitmap& from, int row, double radius, drawing::Bitmap& turned) {
  const int whole = static_cast<int>(radius);
  const auto part = static_cast<std::int32_t>((radius - whole) * 256);  // that the outermost two count for
  const float share = 1 / (static_cast<float>(2 * whole + 1) * 256 + 2 * static_cast<float>(part));
  const std::uint32_t* const pixels = from.row(row);
  const auto at = [&](int x) {
    const auto pixel = static_cast<std::int32_t>(pixels[std::clamp(x, 0, from.width - 1)]);
    return Sums{pixel, pixel >> 8, pixel >> 16, pixel >> 24} & 255;
  };
  Sums sum = {};
  for (int x = -whole; x <= whole; ++x) sum += at(x);
  for (int x = 0; x < from.width; ++x) {
    const Sums before = at(x - whole - 1), next = at(x + whole + 1);
    const Means mean = __builtin_convertvector(sum * 256 + (before + next) * part, Means) * share + 0.5F;
    const Sums mixed = __builtin_convertvector(mean, Sums);
    turned.row(x)[row] = static_cast<std::uint32_t>(mixed[0] | mixed[1] << 8 | mixed[2] << 16 | mixed[3] << 24);
    sum += next - at(x - whole);
  }
}

}  // namespace

void soften(drawing::Bitmap& picture, double radius, Workers& workers) {
  constexpr int TURNS = 4;  // twice across and down, so that no spot looks like a box
  constexpr int ROWS = 16;
  for (int turn = 0; turn < TURNS; ++turn) {
    drawing::Bitmap turned(picture.height, picture.width);
    workers.share((picture.height + ROWS - 1) / ROWS, [&](int part) {
      for (int row = part * ROWS; row < std::min(picture.height, (part + 1) * ROWS); ++row)
        softenRow(picture, row, radius / 2, turned);
    });
    picture = std::move(turned);
  }
}

}  // namespace engine
