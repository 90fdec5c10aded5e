#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Element.h"

namespace widgets {

struct TextTableProps {
  std::vector<std::vector<std::string>> table = {};  // rows of cells
  std::vector<Attributes> majorAxisProps = {};       // of the cells of each row
  std::vector<Attributes> minorAxisProps = {};       // of the cells of each column, which win
  Attributes attributes = {};
};

// Texts in rows and columns that share its room.
vuxel::Element TextTable(const TextTableProps& props);

}  // namespace widgets
