/*
 * Reads a table of picture descriptions once, splits each into parts with their words and colours,
 * and keeps them by name. Drawing looks the name up, settles the scale and hands the parts to
 * drawParts with a fresh bitmap.
 */
#include "drawing/Drawings.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>
#include <vector>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "drawing/Parts.h"

namespace drawing {

namespace {

struct Drawing {
  Drawings::Size size;
  std::vector<Part> parts;
};

std::vector<std::string_view> split(std::string_view text, char by) {
  std::vector<std::string_view> parts;
  // The bound is inclusive so that an empty text or a trailing separator still gives an empty
  // piece; the result therefore has at least one.
  for (std::size_t from = 0; from <= text.size();) {
    const std::size_t to = std::min(text.find(by, from), text.size());
    parts.push_back(text.substr(from, to - from));
    from = to + 1;
  }
  return parts;
}

Colour readColour(std::string_view text) {  // "#RRGGBB" or "#RRGGBBAA"
  const auto channel = [&](std::size_t at) {
    int value = 255;
    // Missing digits leave a channel full: "#102030" has 7 characters, so alpha, at 7, stays 255.
    if (at + 2 <= text.size()) std::from_chars(text.data() + at, text.data() + at + 2, value, 16);
    return value / 255.0;
  };
  return {channel(1), channel(3), channel(5), channel(7)};
}

std::vector<Part> readParts(std::string_view drawing, std::string_view colours) {
  const auto shades = split(colours, '+');
  std::vector<Part> parts;
  for (const std::string_view text : split(drawing, '+')) {
    auto words = split(text, ':');
    const std::string_view kind = words.front();
    words.erase(words.begin());
    // The last colour serves all further parts: with two colours, the third part takes index
    // min(2, 1) = 1.
    parts.push_back({kind, std::move(words), readColour(shades[std::min(parts.size(), shades.size() - 1)])});
  }
  return parts;
}

}  // namespace

struct Drawings::State {
  Table table = Table::read(dataFile("images.tsv"));
  // Names and words are views, so the text they point into must live as long as this map.
  std::unordered_map<std::string_view, Drawing> drawings;
  PartFonts fonts;

  State() {
    for (const Table::Row& row : table.rows()) {
      const auto number = [&](std::string_view column) { return toNumber<double>(row[column]).value_or(0); };
      drawings[row["image"]] = {{number("width"), number("height")}, readParts(row["drawing"], row["colour"])};
    }
  }
};

Drawings::Drawings() : _state(std::make_unique<State>()) {}
Drawings::~Drawings() = default;

const Drawings::Size* Drawings::find(std::string_view name) const {
  const auto found = _state->drawings.find(name);
  return found == _state->drawings.end() ? nullptr : &found->second.size;
}

Bitmap Drawings::draw(std::string_view name, int width, int height, double unit) const {
  const Drawing& drawing = _state->drawings.at(name);
  Bitmap bitmap(width, height);
  // The tighter side decides: a 100 x 50 picture drawn at 200 x 80 gets min(2, 1.6) = 1.6.
  if (unit <= 0) unit = std::min(width / drawing.size.width, height / drawing.size.height);
  drawParts(drawing.parts, unit, _state->fonts, bitmap);
  return bitmap;
}

}  // namespace drawing
