#pragma once

#include "base/Shared.h"
#include "common/games/GameSort.h"
#include "common/screen/ScreenShape.h"
#include "packages/vuxel/Component.h"

namespace app {

struct HomeFTUEGameGridProps {
  double margin = 24;  // of the page
  // From the store.
  GameSort sort = {};
  Shared<GameSortContents> contents = {};
  FormFactor formFactor = FormFactor::UNKNOWN;
  bool operator==(const HomeFTUEGameGridProps&) const = default;
};

// Games for somebody who is new: the first rows of the only sort that Home has then.
class HomeFTUEGameGrid : public vuxel::Component<HomeFTUEGameGridProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
