#include "engine/scene/Palette.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"
#include "engine/scene/Thing.h"

namespace engine {

namespace {

struct Swatch {
  std::int64_t number;
  std::string name;
  Color color;
};

const std::vector<Swatch>& palette() {
  static const std::vector<Swatch> ALL = [] {
    std::vector<Swatch> all;
    const Table table = Table::read(dataFile("body_colors.tsv"));
    for (const Table::Row& row : table.rows())
      all.push_back({toNumber<std::int64_t>(row["number"]).value(), std::string(row["name"]), colorOf(row["color"])});
    return all;
  }();
  return ALL;
}

}  // namespace

Color paletteColor(std::int64_t number) {
  const auto found = std::ranges::find(palette(), number, &Swatch::number);
  return found == palette().end() ? Color() : found->color;
}

std::optional<std::int64_t> paletteNumber(std::string_view name) {
  const auto found = std::ranges::find(palette(), name, &Swatch::name);
  return found == palette().end() ? std::nullopt : std::optional(found->number);
}

}  // namespace engine
