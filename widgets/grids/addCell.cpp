#include "widgets/grids/addCell.h"

#include <algorithm>
#include <string>

namespace widgets {

using namespace vuxel;

void addCell(Children& cells, std::size_t place, const Child& item, const Attributes& attributes) {
  const std::string name = std::to_string(place);
  // Services tell some things twice, and what is still to come has no key.
  const bool isRepeated = std::ranges::find(cells, item.key, &Child::key) != cells.end();
  cells.push_back(
      {isRepeated ? item.key + "." + name : item.key, Frame({Name = name, attributes}, {{"Item", item.element}})});
}

}  // namespace widgets
