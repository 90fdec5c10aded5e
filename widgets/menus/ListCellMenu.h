#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Element.h"

namespace widgets {

struct CellItem {
  std::string text = {}, displayIcon = {};  // for the state that the cell is in
  bool checked = false;                     // something that is on: a favourite, a game that one follows
  bool disabled = false;                    // looks like it, and still calls
  Callback<void()> onActivated = {};
  bool operator==(const CellItem&) const = default;
};

// A menu of large rows in a round box, in the app theme's colours.
vuxel::Element ListCellMenu(const std::vector<CellItem>& items, const Attributes& attributes = {});

}  // namespace widgets
