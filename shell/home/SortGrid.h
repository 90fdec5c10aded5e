#pragma once

#include <string>
#include <vector>

#include "packages/vuxel/Component.h"
#include "shell/games/Sorts.h"

namespace shell {

enum class GridLook : std::uint8_t {
  Column,  // one large game over two small ones
  Six,
  Eight,
};

struct SortGridProps {
  SortKind kind = SortKind::Featured;
  GridLook look = GridLook::Column;
  double left = 0;
  bool isLocked = false;        // its games cannot be reached before the user has played enough
  Shared<PlaceSort> sort = {};  // from the store; null: there is none
  bool operator==(const SortGridProps&) const = default;
};

// The first games of a list, and the way to all of them.
class SortGrid : public vuxel::Component<SortGridProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);
  static double widthOf(GridLook look);

 private:
  vuxel::Element render() override;
  vuxel::Element tile(std::size_t place);
  void openAll(SortKind kind) const;
};

}  // namespace shell
