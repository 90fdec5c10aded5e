#pragma once

#include <string_view>

#include "common/SharedNames.h"
#include "common/http/PerformFetch.h"

SHARED_NAMES(app)

namespace app::actions {

struct SetHomePageDataStatus {
  static constexpr std::string_view type = "SetHomePageDataStatus";
  RetrievalStatus status = RetrievalStatus::NotStarted;
};
struct SetGamesPageDataStatus {
  static constexpr std::string_view type = "SetGamesPageDataStatus";
  RetrievalStatus status = RetrievalStatus::NotStarted;
};

}  // namespace app::actions
