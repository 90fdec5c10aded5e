#include "common/images/ImageSet.h"

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"

namespace {

ImageSetData readTable(int scale) {
  const Table table = Table::read(builtFile("ImageSet/" + std::to_string(scale) + "x.tsv"));
  ImageSetData images;
  for (const Table::Row& row : table.rows()) {
    const auto number = [&](std::string_view column) { return toNumber<double>(row[column]).value_or(0); };
    images[std::string(row["image"])] = {
        {number("x"), number("y")}, {number("width"), number("height")}, std::string(row["sheet"])};
  }
  return images;
}

template <int SCALE>
std::pair<const ImageSetData&, int> tableOf() {
  static const ImageSetData TABLE = readTable(SCALE);
  return {TABLE, SCALE};
}

}  // namespace

std::pair<const ImageSetData&, int> GetImageSetData(double scale) {
  if (scale > 2.5) return tableOf<3>();
  if (scale > 1.5) return tableOf<2>();
  return tableOf<1>();
}

std::string GetImageSetPathPattern(std::string_view sheetName) {
  return "kvrasset://textures/ui/ImageSet/" + std::string(sheetName) + ".png";
}
