#pragma once

#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace app {

struct GamesHubProps {  // from the store
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool isCompact = true;
  bool operator==(const GamesHubProps&) const = default;
};

// The Games tab: all its sorts.
class GamesHub : public vuxel::Component<GamesHubProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSorts();
};

}  // namespace app
