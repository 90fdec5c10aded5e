#include "widgets/frames/TextTable.h"

#include "common/style/AppStyleProvider.h"

namespace widgets {

using namespace vuxel;

Element TextTable(const TextTableProps& props) {
  const auto at = [](const std::vector<Attributes>& list, std::size_t index) {
    return index < list.size() ? list[index] : Attributes{};
  };
  Children rows;
  for (std::size_t row = 0; row < props.table.size(); ++row) {
    Children cells;
    for (std::size_t column = 0; column < props.table[row].size(); ++column) {
      cells.push_back(
          {std::to_string(column + 1),
           TextLabel({textLook(font().Body, theme().TextDefault), Text = props.table[row][column],
                      FitContent = Axis::XY, at(props.majorAxisProps, row), at(props.minorAxisProps, column)})});
    }
    rows.push_back({std::to_string(row + 1), Frame({}, std::move(cells))});
  }
  return Frame({Layout = Arrange::Table, Size = WHOLE, props.attributes}, std::move(rows));
}

}  // namespace widgets
