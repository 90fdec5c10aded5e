#include "engine/painting/Soften.h"

#include <algorithm>
#include <bit>
#include <vector>

#pragma clang diagnostic ignored "-Wpsabi"
#pragma STDC FP_CONTRACT OFF

namespace engine {

namespace {

using FourFloats = float __attribute__((vector_size(16)));
using FourBytes = std::uint8_t __attribute__((vector_size(4)));

// Each pixel becomes the mean of those around it in its row, and rows become columns.
void softenRow(const drawing::Bitmap& from, int row, double radius, drawing::Bitmap& turned) {
  const int whole = static_cast<int>(radius), reach = whole + 1;
  const float part = static_cast<float>(radius - whole);  // that the outermost two count for
  const float share = 1 / (static_cast<float>(2 * whole + 1) + 2 * part);
  thread_local std::vector<FourFloats> pixels;  // the first and the last go on outside
  pixels.resize(static_cast<std::size_t>(from.width + 2 * reach));
  for (int x = -reach; x < from.width + reach; ++x) {
    const auto bytes = std::bit_cast<FourBytes>(from.row(row)[std::clamp(x, 0, from.width - 1)]);
    pixels[static_cast<std::size_t>(x + reach)] = __builtin_convertvector(bytes, FourFloats);
  }
  FourFloats sum = {};  // of whole numbers: nothing is rounded
  for (int i = 1; i < 2 * reach; ++i) sum += pixels[static_cast<std::size_t>(i)];
  const FourFloats* first = pixels.data();
  for (int x = 0; x < from.width; ++x, ++first) {
    const FourFloats next = first[2 * reach];
    const FourFloats mean = (sum + (*first + next) * part) * share + 0.5F;
    turned.row(x)[row] = std::bit_cast<std::uint32_t>(__builtin_convertvector(mean, FourBytes));
    sum += next - first[1];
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
