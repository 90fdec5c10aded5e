#pragma once

#include <cstddef>

#include "packages/vuxel/Element.h"

namespace widgets {

// For lists whose items come, go and change places. A cell is named after its place, but belongs to what it shows, by
// the item's key, and goes along with that: a press never acts on something else that comes under the finger.
void addCell(vuxel::Children& cells, std::size_t place, const vuxel::Child& item, const Attributes& attributes = {});

}  // namespace widgets
