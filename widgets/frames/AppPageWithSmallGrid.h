#pragma once

#include <cstddef>
#include <string>

#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct AppPageWithSmallGridProps {
  std::string title = {};
  RetrievalStatus dataStatus = RetrievalStatus::Done;
  Callback<Promise<Done>()> onRetry = {};
  std::size_t count = 0;
  Callback<vuxel::Child(std::size_t index)> renderItem = {};  // fills its card; the key is what it shows, if known
  Callback<double(double cardWidth)> getHeight = {};
  std::string noItemText = {};  // in place of no cards
  double screenWidth = 0;       // from the store
  bool operator==(const AppPageWithSmallGridProps&) const = default;
};

// A whole page of small cards.
class AppPageWithSmallGrid : public vuxel::Component<AppPageWithSmallGridProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
