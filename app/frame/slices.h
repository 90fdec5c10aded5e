#pragma once

#include "common/SharedNames.h"
#include "common/http/PerformFetch.h"

SHARED_NAMES(app)

namespace app {

struct PageDataStatuses {  // of the tabs that load their data when they are first seen
  RetrievalStatus HomePageDataStatus = RetrievalStatus::NotStarted, GamesPageDataStatus = RetrievalStatus::NotStarted;
  bool operator==(const PageDataStatuses&) const = default;
};

namespace slices {
extern const kelta::Slice<PageDataStatuses> Startup;
}

}  // namespace app
