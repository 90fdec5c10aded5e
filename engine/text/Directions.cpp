/*
 * Works out how text of mixed directions is laid out, with ICU's bidirectional algorithm.
 * directionLevels gives a level per character, odd ones running right to left, and visualOrder
 * turns such levels into an order for display.
 */
#include "engine/text/Directions.h"

#include <unicode/ubidi.h>

#include <algorithm>
#include <memory>
#include <numeric>
#include <string>

#include "base/Error.h"

namespace engine {

namespace {

struct CloseText {
  void operator()(UBiDi* text) const { ubidi_close(text); }
};

bool isRightToLeft(char32_t character) {
  const UCharDirection direction = u_charDirection(static_cast<UChar32>(character));
  return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
}

}  // namespace

std::vector<std::uint8_t> directionLevels(std::u32string_view characters) {
  // Without such a character everything is at level 0.
  if (std::ranges::none_of(characters, isRightToLeft)) return std::vector<std::uint8_t>(characters.size());
  // One unit for each character: of those that would take two, only the direction matters.
  constexpr char16_t NEUTRAL = 0xFFFC;
  constexpr char16_t ALEF = 0x05D0;
  std::u16string units;
  for (const char32_t character : characters) {
    // One unit each keeps unit i at character i, where a surrogate pair would shift the rest.
    // U+1F600 becomes NEUTRAL, U+10800 ALEF.
    units += character <= 0xFFFF ? static_cast<char16_t>(character) : isRightToLeft(character) ? ALEF : NEUTRAL;
  }
  const std::unique_ptr<UBiDi, CloseText> text(ubidi_open());
  UErrorCode status = U_ZERO_ERROR;
  const auto length = static_cast<int32_t>(units.size());
  // The first strong character sets the base direction, left to right if there is none.
  ubidi_setPara(text.get(), units.data(), length, UBIDI_DEFAULT_LTR, nullptr, &status);
  const UBiDiLevel* const levels = ubidi_getLevels(text.get(), &status);
  if (U_FAILURE(status)) throw Failure("Cannot find the directions of a text");
  // The levels belong to `text`, so they are copied before it closes.
  return {levels, levels + length};
}

// Entry i is the character shown at place i: levels {0, 1, 1} give {0, 2, 1}.
std::vector<std::size_t> visualOrder(const std::vector<std::uint8_t>& levels) {
  std::vector<std::size_t> order(levels.size());
  std::iota(order.begin(), order.end(), 0);
  if (std::ranges::all_of(levels, [](std::uint8_t level) { return level == 0; })) return order;
  std::vector<int32_t> places(levels.size());
  ubidi_reorderVisual(levels.data(), static_cast<int32_t>(levels.size()), places.data());
  std::ranges::copy(places, order.begin());
  return order;
}

}  // namespace engine
