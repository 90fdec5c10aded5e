#pragma once

#include "app/games/GameSortView.h"
#include "common/configuration/Features.h"
#include "packages/uikivo/GridMetrics.h"

namespace app {

// One sort of games as a few rows under its title, with a way to all of them below.
class GameSortGrid : public GameSortView {
  void didMount() override {
    GameSortView::didMount();
    fillRows();
  }
  void didUpdate(const Props&, const vuxel::NoState&) override { fillRows(); }
  vuxel::Element render() override;
  vuxel::Element renderGrid();
  vuxel::Element renderSeeAll();
  uikivo::GridMetrics metrics() const;
  void fillRows();  // loads what they still lack

  const int _rows = flags::UniAppGameSortView::getInitialNumberOfRows();
};

}  // namespace app
