#include "engine/scene/Palette.h"

#include <map>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"

Color engine::paletteColor(std::int64_t number) {
  static const std::map<std::int64_t, Color> COLORS = [] {
    std::map<std::int64_t, Color> colors;
    const Table table = Table::read(dataFile("body_colors.tsv"));
    for (const Table::Row& row : table.rows()) {
      const long hex = std::stol(std::string(row["color"].substr(1)), nullptr, 16);  // "#D9CFC4"
      colors[toNumber<std::int64_t>(row["number"]).value()] = rgb(
          static_cast<double>(hex >> 16 & 0xFF), static_cast<double>(hex >> 8 & 0xFF), static_cast<double>(hex & 0xFF));
    }
    return colors;
  }();
  const auto found = COLORS.find(number);
  return found == COLORS.end() ? Color() : found->second;
}
